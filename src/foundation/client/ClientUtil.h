#pragma once

#include <string>
#include <string_view>

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "foundation/client/ClientPictures.h"
#include "foundation/client/ClientStages.h"

namespace Client {

// What every screen uses: panels from templates, pictures, colours, texts and small rules of the game.
class ClientUtil : public ClientPictures, public ClientStages {
public:
    // --- panels; the path is that of the template. None, and a line in the log, when there is none.

    static bool HasTemplate(const std::string& path);
    // Stretched over the main canvas, or over the object with the given tag.
    static Engine::Ref<Engine::Object> CreateUIPanel(const std::string& path,
                                                     std::string_view canvasTag = "MainUICanvas");
    static Engine::Ref<Engine::Object> CreateOverlayUIPanel(const std::string& path);
    // Over the top bar of the hall.
    static Engine::Ref<Engine::Object> CreateTopUIPanel(const std::string& path);
    // On the upper edge of the main canvas.
    static Engine::Ref<Engine::Object> CreateTopUI(const std::string& path);
    // Anything else, at its parent's origin.
    static Engine::Ref<Engine::Object> Create(const std::string& path,
                                              const Engine::Ref<Engine::Object>& parent = nullptr);
    // Mode 0 blends width and height by the weight, 1 shows the whole reference size.
    static void SetCanvasScreenMatchMode(int matchMode, float widthOrHeight);

    // --- texts

    // As players see it: characters outside ASCII, and question marks, count two.
    static int GetCharacterLength(std::string_view text);
};

} // namespace Client

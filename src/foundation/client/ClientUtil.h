#pragma once

#include <string>
#include <string_view>

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"

namespace Client {

// What every screen uses: panels from templates, pictures, colours, texts and small rules of the game.
class ClientUtil {
public:
    // --- panels; the path is that of the template. None, and a line in the log, when there is none.

    static bool HasTemplate(const std::string& path);
    // Stretched over the main canvas, or over the object with the given tag.
    static Engine::Ref<Engine::Object> CreateUIPanel(const std::string& path,
                                                     std::string_view canvasTag = "MainUICanvas");
    static Engine::Ref<Engine::Object> CreateOverlayUIPanel(const std::string& path);
    // Mode 0 blends width and height by the weight, 1 shows the whole reference size.
    static void SetCanvasScreenMatchMode(int matchMode, float widthOrHeight);

    // --- texts

    // As players see it: characters outside ASCII, and question marks, count two.
    static int GetCharacterLength(std::string_view text);
};

} // namespace Client

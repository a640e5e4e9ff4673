#pragma once

#include <string>
#include <string_view>

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "ui/helpers/ClientBattles.h"
#include "ui/helpers/ClientItems.h"
#include "ui/helpers/ClientPictures.h"
#include "ui/helpers/ClientStages.h"
#include "ui/helpers/ClientTexts.h"
#include "ui/helpers/ClientTimes.h"
#include "ui/helpers/ClientUnits.h"

namespace Client {

namespace UI::Common {
class CommonIconController;
}
namespace UI::Garage {
class TankCardItemController;
}

// What every screen uses: panels from templates, pictures, colours, texts and small rules of the game.
class ClientUtil : public ClientPictures,
                   public ClientStages,
                   public ClientItems,
                   public ClientBattles,
                   public ClientUnits,
                   public ClientTimes,
                   public ClientTexts {
public:
    // --- panels; the path is that of the template. None, and a line in the log, when there is none.

    static bool HasTemplate(const std::string& path);
    // Creates a panel that is stretched over the main canvas, or over the object with the given tag.
    static Engine::Ref<Engine::Object> CreateUIPanel(const std::string& path,
                                                     std::string_view canvasTag = "MainUICanvas");
    static Engine::Ref<Engine::Object> CreateOverlayUIPanel(const std::string& path);
    // Creates a panel over the top bar of the hall.
    static Engine::Ref<Engine::Object> CreateTopUIPanel(const std::string& path);
    // Creates a panel on the upper edge of the main canvas.
    static Engine::Ref<Engine::Object> CreateTopUI(const std::string& path);
    // Creates anything else, at its parent's origin.
    static Engine::Ref<Engine::Object> Create(const std::string& path,
                                              const Engine::Ref<Engine::Object>& parent = nullptr);
    // Mode 0 blends width and height by the weight, 1 shows the whole reference size.
    static void SetCanvasScreenMatchMode(int matchMode, float widthOrHeight);

    // --- cells, to be filled by their controllers

    static Engine::Ref<UI::Garage::TankCardItemController>
    CreateTankCard(const Engine::Ref<Engine::Object>& parent);
    static Engine::Ref<UI::Common::CommonIconController>
    CreateCommonIcon(const Engine::Ref<Engine::Object>& parent);
    // A filled icon, with the frame of its quality.
    static Engine::Ref<Engine::Object> CreateCommonIcon(const Engine::Ref<Engine::Object>& parent,
                                                        const Ptr<ItemPrototype>& item, std::int32_t count);
};

} // namespace Client

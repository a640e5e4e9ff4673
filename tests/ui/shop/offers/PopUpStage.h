#pragma once

#include <string>
#include <vector>

#include "data/config/NoticeConfigs.h"
#include "engine/ui/Text.h"
#include "fixtures/PanelPictures.h"
#include "foundation/util/Json.h"
#include "program/GameImageLoaderManager.h"
#include "session/player/PopUpData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/shop/offers/PopUpWindowController.h"

// Shows pop-ups of the test's own in their window. Stage is one with a signed-in player.
template <class Stage>
class PopUpStage : public Stage {
protected:
    using Window = Client::UI::PopUpBox::PopUpWindowController;

    PopUpStage() { this->stage.world.Create("Loader")->template Add<Client::GameImageLoaderManager>(); }
    ~PopUpStage() override { Client::UI::MainUIMenuManager::Instance().Clear(); }

    // Adds a pop-up that is due from now on, once a day. The change is made to its property.
    template <class Change>
    Ptr<PopupPrototype> Add(PopupType type, const std::string& layout, Change change) {
        PopupConfig& config = *this->tables.PopupConfigMgr;
        const auto property = MakePtr<PopupPropertyPrototype>();
        property->Id = 100 + static_cast<std::int32_t>(config.Popups.size());
        property->Type = type;
        property->Template = layout;
        change(*property);
        config.PopupPropertyDict.Set(property->Id, property);
        const auto popup = MakePtr<PopupPrototype>();
        popup->EndAt = this->Now() + 365ll * 24 * 3'600'000;
        popup->PopupPropertyId = property->Id;
        popup->PopupWay = PopupWay::Daily;
        config.Popups.push_back(popup);
        return popup;
    }
    void Show(const Ptr<PopupPrototype>& popup) {
        this->panel = Window::ShowPopUpWindow(popup, [this] { ++closes; })->GetObject();
        this->stage.Step(2);
    }

    int closes = 0;
};

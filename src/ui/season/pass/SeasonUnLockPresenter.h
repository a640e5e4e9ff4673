/*
 * Describes the screen for a new level or an opened premium pass: the caller packs everything into
 * a View, and Show writes it to the widgets in one go.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::SeasonUI {

class SeasonUnLockPresenter : public PanelPresenter {
public:
    struct View {
        bool isPremium = false; // the premium pass was opened; otherwise the level has risen
        std::int32_t level = 0;
        // The number of items, not of levels.
        std::int32_t rewards = 0;
        std::int32_t seasonId = 0;
    };
    void Show(const View& view);

    void OnCloseClick() { Send("close"); }

private:
    Engine::Ref<Engine::Object> unLockObj, levelUpObj;
    Engine::Ref<Engine::Text> levelTxt, seasonDesTxt, unlockDesTxt, seasonNumTxt;
};

} // namespace Client::UI::SeasonUI

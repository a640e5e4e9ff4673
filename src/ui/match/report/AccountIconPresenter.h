/*
 * Shows a player's name, level, cups, stars and best-player badge, and offers the place where the
 * controller hangs the tank card.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::BattleReport {

class AccountIconPresenter : public PanelPresenter {
public:
    void ShowPlayer(const std::string& name, bool isMvp) {
        playerNameTxt->SetText(name);
        bottomMvpObj->SetActive(isMvp);
    }
    void ShowTank(std::int32_t level, std::int32_t cups) {
        levelTxt->SetText(std::to_string(level));
        cupsTxt->SetText(std::to_string(cups));
    }
    // The number is written even when the stars are hidden, so a reused row never holds the count
    // of its former player.
    void ShowStars(bool show, std::int32_t count) {
        starObj->SetActive(show);
        starNumTxt->SetText(std::to_string(count));
    }
    // The controller creates the card under this object.
    const Engine::Ref<Engine::Object>& TankParent() const { return tankParent; }

    void OnIconClick() { Send("IconClick"); }

private:
    Engine::Ref<Engine::Text> playerNameTxt;
    Engine::Ref<Engine::Object> tankParent, bottomMvpObj, starObj;
    Engine::Ref<Engine::Text> starNumTxt, levelTxt, cupsTxt;
};

} // namespace Client::UI::BattleReport

#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/BattlePlayer.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// The line over a tank: its name, its points, its buffs.
class HUDModeInfoPresenter : public PanelPresenter {
public:
    void ShowModeHUD(std::int32_t mode); // doesn't reset points and buffs, which may have come before
    void SetTankName(const std::string& name, const Engine::Color& color, bool belowPlayerName,
                     std::int32_t level);
    void SetTankBattery(std::int32_t count);
    void SetStar(std::int32_t count);
    void SetBuffImg(const BattlePlayer::PbBuffs& changed); // flashes the first one if it is harmful
    const Engine::Ref<Engine::Object>& BuffParentTran() const { return tankBuffParent; }

private:
    Engine::Ref<Engine::Object> batteryObj;
    Engine::Ref<Engine::Text> batteryNumTxt;
    Engine::Ref<Engine::Object> tankStarParent1, tankBuffParent, huntModeObj;
    Engine::Ref<Engine::Image> buffImg;
    Engine::Ref<Engine::Text> tankNameTxt, starNumText;
};

} // namespace Client::UI::Battle

#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/BattlePlayer.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class SurvivalHeadPresenter : public PanelPresenter {
public:
    using Object = Engine::Object;

    void SetName(const std::string& name);
    void SetHeadData(const BattlePlayer& player); // does nothing for a player without a living tank
    void SetHeadTeamFlag(std::int64_t playerId);
    // Until the next SetHeadData the health is hidden; then it fills up.
    void SetResurgenceDownTime(std::int32_t seconds, std::int64_t moment);

private:
    void FlushPlayerHp(float current, float most);
    void DownTime();
    void SetWaiting(bool waiting);

    Engine::Ref<Engine::Text> headNameTxt;
    Engine::Ref<ImageScale> headImgScale;
    Engine::Ref<Engine::Image> maskImg; // empties until he is back
    Engine::Ref<Engine::Image> teamImg;
    Engine::Ref<Engine::Image> hpFillImg;
    Engine::Ref<Engine::NumberTween> hpTwTxt; // his health now,
    Engine::Ref<Engine::Text> hpTxt;          // and behind it his full health
    Engine::Ref<Object> batteryObj, starParent, deadTimeObj;
    Engine::Ref<Engine::Text> batteryNumTxt, starNum, downTimeTxt;
    std::vector<Ptr<Engine::Sprite>> teamArr; // leader, member

    bool isRebirth = false; // the next health is that after a respawn
    std::int64_t respawnAt = 0;
    std::int32_t downTime = 0; // seconds until then
};

} // namespace Client::UI::Battle

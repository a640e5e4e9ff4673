#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/BattlePlayer.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class BossModeTeamIconPresenter : public PanelPresenter {
public:
    void InitTeamIconData(const BattlePlayer& player);
    void FlushPlayerHp(const BattlePlayer& player); // does nothing without a tank on the field
    void SetHeadTeamFlag(std::int64_t playerId);

    void SetRebirthTime(std::int64_t respawnAt); // grey until then; ms on the server's clock
    void RebirthSuccess(const BattlePlayer& player);

private:
    void SetIconGray(bool isGray);
    void DownTime();

    Engine::Ref<Engine::Image> tankTypeImg, teamImg, playerImg;
    Engine::Ref<ImageScale> imgScaleImg; // of the player's picture
    Engine::Ref<Engine::Text> playerNameTxt, downTimeTxt, hpTxt;
    Engine::Ref<Engine::Image> hpSldImg;
    Engine::Ref<Engine::Object> downTimeObj;
    Engine::Ref<Engine::Image> downFillImg;
    std::vector<Ptr<Engine::Sprite>> teamArr; // leader, member
    std::int64_t downTime = 0;
};

} // namespace Client::UI::Battle

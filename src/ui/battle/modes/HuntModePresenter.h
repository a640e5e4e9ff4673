#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/BattlePlayer.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class HuntModePresenter : public PanelPresenter {
public:
    using Object = Engine::Object;

    void Initialize() override { initBattleTime(); }
    void initBattleTime();

    void SetAvatar(std::int32_t avatarId);
    void SetPlayerName(const std::string& name) { playerNameText->SetText(name); }

    // A sign for each tank. Those that are there already only change their colour.
    void RefreshTankTypeIcons(const std::vector<Ptr<BattlePlayer>>& players);
    void RefreshTankTypeState(const BattlePlayer& player);

    // Keeps the scores until they are shown.
    void FlushKillModelTopInfo(std::int32_t own, std::int32_t enemy);
    void ShowKillNums();
    void SetKillNumTxtScale(bool isOwnSide); // shows both scores, and lets the star of this side pulse

private:
    Engine::Ref<Engine::Text> leftTimeTxt, rightTimeTxt;
    Engine::Ref<Engine::Text> selfKillNumTxt, enemyKillNumTxt;
    Engine::Ref<Object> selfStarTran, enemyStarTran;
    Engine::Ref<Engine::Image> avatar;
    Engine::Ref<Engine::Text> playerNameText;
    Engine::Ref<Object> allianeGrid, enemyGrid, tankTypeGo;
    Engine::Color allianceColor, enemyColor, deadColor;

    Engine::OrderedMap<std::int64_t, Engine::Ref<Engine::Image>> tankIconDic; // by player
    std::int32_t selfKillNum = 0, enemyKillNum = 0;
};

} // namespace Client::UI::Battle

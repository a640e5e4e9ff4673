#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/battles/BattlePrototype.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/BattlePlayer.h"
#include "ui/battle/score/BattleFieldData.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// A row of the scoreboard. It has two looks, for the own side and for the other one, each with widgets of its
// own; both are always filled.
class BattleFieldIconPresenter : public PanelPresenter {
public:
    using Object = Engine::Object;

    void SetBattleFieldData(const BattlePlayer& player, bool isTeam, std::int32_t mode);
    void FlushFieldIconData(const BattleFieldData& score, const BattlePlayer& player);

private:
    using Text = Engine::Ref<Engine::Text>;
    using Image = Engine::Ref<Engine::Image>;

    void SetHeadTeamFlag(const BattlePlayer& player);
    void SetTank(const BattlePlayer& player);
    void InitKillNum();
    void ShowKillNum(std::int64_t first) const;
    void ShowSurvival(const BattleFieldData& score);

    void ShowDownTime(std::int64_t spawnAt); // counts the seconds until he is back
    void DownTime();
    void SetWaiting(bool waiting);

    void StartEnterCircleTime(std::int64_t enterCircleTime, std::int32_t circleTime);
    void AddCircleTime();

    Engine::Ref<Object> teamObj, oppentObj;
    Engine::Ref<Object> blackObj; // darkens the row of a dead player
    Image teamImg, team2Img;
    Text teamIndexTxt, teamIndex2Txt;
    Text playerNameTxt, playerName2Txt;
    Image tankTypeImg, tankType2Img;
    Text tankNameTxt, tankName2Txt;
    Text killNumTxt, killNum2Txt;   // the first column
    Text deathNumTxt, deathNum2Txt; // the second
    Text hurtNumTxt, hurtNum2Txt;   // damage to the base, in place of both
    Engine::Ref<Object> deadObj, dead2Obj;
    Text deadTimeTxt, deadTime2Txt;
    std::vector<Ptr<Engine::Sprite>> teamArr; // leader and member of the own team, other teams

    std::int32_t battleModeId = BattleModeId::Base;
    std::int32_t addTime = 0, initTime = 0; // seconds in circles, since the last change and before
    std::int64_t downTime = 0;              // when he is back, ms on the server's clock
};

} // namespace Client::UI::Battle

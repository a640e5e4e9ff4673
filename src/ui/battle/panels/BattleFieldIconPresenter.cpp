/*
 * Turns a player and his score into the texts, pictures and timers of a row. SetBattleFieldData
 * has to come first: it stores the mode, by which FlushFieldIconData later picks the values for
 * the columns. A flush also drives two delayed calls, "DownTime" for the wait until the respawn
 * and "AddCircleTime" for the time in circles. Both read their starting values from members, which
 * the next flush overwrites.
 */
#include "ui/battle/panels/BattleFieldIconPresenter.h"

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/Enumerations.h"
#include "data/records/battles/Survival.h"
#include "engine/core/Format.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "ui/battle/panels/PlayerName.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

namespace {

std::string Number(std::int64_t number) { return Engine::Format("{0}", number); }

void Write(const Engine::Ref<Engine::Text>& one, const Engine::Ref<Engine::Text>& two,
           const std::string& text) {
    one->SetText(text);
    two->SetText(text);
}

void Write(const Engine::Ref<Engine::Image>& one, const Engine::Ref<Engine::Image>& two,
           const Ptr<Engine::Sprite>& sprite) {
    for (const auto& image : {one, two}) {
        image->SetSprite(sprite);
        // The size comes from the sprite, so this has to follow SetSprite.
        image->SetNativeSize();
    }
}

} // namespace

void BattleFieldIconPresenter::SetBattleFieldData(const BattlePlayer& player, bool isTeam,
                                                  std::int32_t mode) {
    // InitKillNum, called below, already depends on it.
    battleModeId = mode;
    teamObj->SetActive(isTeam);
    oppentObj->SetActive(!isTeam);
    // In survival isTeam is true for each row of the single list, so the colour of the name has to
    // be decided by the alliance.
    const bool isAlly =
        IsSurvival(mode) ? player.Alliance == BattleManager::Instance->PlayerAlliacne() : isTeam;
    Write(playerNameTxt, playerName2Txt,
          PlayerName::Colored(player, ClientUtil::GetPlayerNameColor(player.PlayerId(), isAlly)));
    SetHeadTeamFlag(player);
    InitKillNum();
    SetTank(player);
}

void BattleFieldIconPresenter::SetTank(const BattlePlayer& player) {
    // Without a tank its name and type are left as they were.
    if (!player.Tank) return;
    const TankPrototype& tank = *player.Tank->TankPrototype;
    Write(tankTypeImg, tankType2Img, ClientUtil::GetSprite("tanktype", tank.SubFamily->Keyname));
    Write(tankNameTxt, tankName2Txt,
          ConfigManager::Instance()->GetLocalization(tank.GetI18NName(player.Tank->Tank->level())));
    for (const Text& name : {tankNameTxt, tankName2Txt})
        name->SetColor(ClientUtil::GetBgColor(tank.Quality));
}

void BattleFieldIconPresenter::SetHeadTeamFlag(const BattlePlayer& player) {
    const bool hasTeam = player.Info->has_joined_team();
    teamImg->GetObject()->SetActive(hasTeam);
    team2Img->GetObject()->SetActive(hasTeam);
    if (!hasTeam) return;
    // Being on the same side is not enough: he must also be found among the members of the own
    // team, since a side can hold players from elsewhere.
    const bool isOwnTeam = player.Alliance == BattleManager::Instance->PlayerAlliacne() &&
                           PlayerData::Instance().TeamData->GetPbTeamMember(player.PlayerId());
    const bool isLeader =
        player.Info->joined_team().team_role() == static_cast<std::int32_t>(TeamRole::Leader);
    // Picks from teamArr: the leader of the own team gets 0, another member of it 1, and anybody
    // else 2, even if he leads his own team. The array therefore needs three sprites, or at()
    // throws. Only the third kind also shows the number of the team.
    const std::size_t sign = !isOwnTeam ? 2 : isLeader ? 0 : 1;
    Write(teamImg, team2Img, teamArr.at(sign));
    Write(teamIndexTxt, teamIndex2Txt, isOwnTeam ? "" : Number(player.TeamIndex));
}

// --- columns

void BattleFieldIconPresenter::InitKillNum() {
    // Sets the columns before the first score arrives. Base leaves the first two blank and starts
    // the damage at 0, Newbie leaves all three blank, and the other modes start the first two at
    // 0.
    const bool isBase = battleModeId == BattleModeId::Base;
    const std::string counted = isBase || battleModeId == BattleModeId::Newbie ? "" : "0";
    Write(killNumTxt, killNum2Txt, counted);
    Write(deathNumTxt, deathNum2Txt, counted);
    Write(hurtNumTxt, hurtNum2Txt, isBase ? "0" : "");
}

void BattleFieldIconPresenter::ShowKillNum(std::int64_t first) const {
    Write(killNumTxt, killNum2Txt, Number(first));
}

// Base has a single column and returns early. The other handled modes write the first column in
// their case, choose "second", and share the end, which writes it and deals with the respawn. A
// mode without a case keeps what InitKillNum wrote.
void BattleFieldIconPresenter::FlushFieldIconData(const BattleFieldData& score, const BattlePlayer& player) {
    std::int32_t second = 0;
    switch (battleModeId) {
    case BattleModeId::Base:
        Write(hurtNumTxt, hurtNum2Txt, Number(score.totleKillNum));
        ShowDownTime(score.spawnAt);
        return;
    case BattleModeId::Hunt:
        ShowKillNum(score.totleKillNum);
        second = score.totleDeadNum;
        break;
    case BattleModeId::SurvivalSolo:
    case BattleModeId::Survival:
        ShowKillNum(score.totleKillNum);
        // The points are kept with the player, not in the score.
        second = player.Point;
        break;
    case BattleModeId::Boss:
        ShowKillNum(score.bossHurt);
        second = score.totleKillNum;
        break;
    case BattleModeId::Capture:
        StartEnterCircleTime(score.enterCircleTime, score.circleTime);
        second = score.totleKillNum;
        break;
    default: return;
    }
    Write(deathNumTxt, deathNum2Txt, Number(second));
    if (IsSurvival(battleModeId))
        ShowSurvival(score);
    else
        ShowDownTime(score.spawnAt);
}

// The row of a player who is out stays dark.
void BattleFieldIconPresenter::ShowSurvival(const BattleFieldData& score) {
    // A negative spawnAt means out in both survival modes. In the solo mode one death is enough,
    // whatever spawnAt says.
    const bool isOut =
        score.spawnAt < 0 || (battleModeId == BattleModeId::SurvivalSolo && score.totleDeadNum >= 1);
    ShowDownTime(isOut ? 0 : score.spawnAt);
    // Must follow ShowDownTime, which gets 0 for a player who is out and so switches the dark
    // cover off.
    if (isOut) blackObj->SetActive(true);
}

// --- the respawn

void BattleFieldIconPresenter::SetWaiting(bool waiting) {
    for (const Engine::Ref<Object>& object : {deadObj, dead2Obj, blackObj})
        object->SetActive(waiting);
}

// Cancels the pending step first, or an older countdown would run on beside the new one. A time of
// 0 or one already past clears the text and lights the row again.
void BattleFieldIconPresenter::ShowDownTime(std::int64_t spawnAt) {
    CancelCalls("DownTime");
    downTime = spawnAt;
    const bool isWaiting = spawnAt >= 1 && OnlineManager::ServerNowTimestamp() < spawnAt;
    SetWaiting(isWaiting);
    if (!isWaiting) {
        Write(deadTimeTxt, deadTime2Txt, "");
        return;
    }
    DownTime();
}

// Writes the seconds left and books itself again for the next step. Once less than one second is
// left it books nothing more and ends the waiting look.
void BattleFieldIconPresenter::DownTime() {
    const std::int32_t seconds = ClientUtil::GetEndSecond(downTime);
    Write(deadTimeTxt, deadTime2Txt, Number(seconds));
    if (seconds >= 1)
        CallLater("DownTime", ClientUtil::GetNextStep(downTime), [this] { DownTime(); });
    else
        SetWaiting(false);
}

// --- the time in circles

void BattleFieldIconPresenter::StartEnterCircleTime(std::int64_t enterCircleTime, std::int32_t circleTime) {
    // No entry time means that he is in no circle now: the ticking stops and the sum so far
    // stands.
    if (enterCircleTime <= 0) {
        CancelCalls("AddCircleTime");
        ShowKillNum(circleTime);
        return;
    }
    // Both members are reset together, as the tick shows their sum. With 30 seconds collected and
    // an entry 4500 ms ago, initTime becomes 34 and the next tick shows 35. A repeating call that
    // is already running simply goes on from the new values.
    addTime = 0;
    initTime = circleTime +
               static_cast<std::int32_t>((OnlineManager::ServerNowTimestamp() - enterCircleTime) / 1000);
    // The score may change more than once a second; restarting the count each time would stop it.
    if (!IsCallPending("AddCircleTime")) CallRepeatedly("AddCircleTime", 1, 1, [this] { AddCircleTime(); });
}

void BattleFieldIconPresenter::AddCircleTime() { ShowKillNum(initTime + ++addTime); }

} // namespace Client::UI::Battle

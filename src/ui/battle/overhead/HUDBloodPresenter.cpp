/*
 * Draws the health and the name over one tank. SetPlayerName comes first: it stores the teammate,
 * survival, boss and name flags that the later calls read, and sets isTeam through SetTeamData.
 * New health goes through SetHp, which keeps the slider, the boss bar and the number in step,
 * while reduceHpImg trails behind after a hit.
 */
#include "ui/battle/overhead/HUDBloodPresenter.h"

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/battles/Survival.h"
#include "engine/core/Format.h"
#include "engine/draw/TextLayout.h"
#include "engine/tween/Tweens.h"
#include "foundation/events/NotificationCenter.h"
#include "ui/battle/panels/TeamMark.h"
#include "ui/helpers/ClientUtil.h"

using Client::AttackKillType;
using Client::ClientUtil;
using Engine::Tweens;

namespace {

// Gives None for a player without data, so such a hit is never taken for one between opponents.
AttackKillType KindOf(std::int64_t playerId) {
    const Ptr<BattlePlayer> player = BattleManager::Instance->GetPlayerData(playerId);
    return player ? ClientUtil::GetAttackKillType(playerId, player->Alliance) : AttackKillType::None;
}

// A total of 0 gives an empty bar instead of a division by zero.
float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }

} // namespace

void HUDBloodPresenter::SetPlayerName(const std::string& name, bool isRobot, bool teammate,
                                      std::int64_t playerId, bool survivalTeam, bool boss, bool showName) {
    // The name is escaped before the colour is added, so that markup inside a name shows as plain
    // text and the colour still works.
    playerNameStr =
        Engine::TextLayout::Escaped(isRobot ? ConfigManager::Instance()->GetLocalization(name) : name);
    playerNameStrWithColor = ClientUtil::SetTextColor(teammate ? "00ccff" : "fe4052", playerNameStr);
    isTeammate = teammate;
    isSurvivalTeam = survivalTeam;
    isBoss = boss;
    isShowName = showName;
    playerNameText->SetText(isShowName ? playerNameStrWithColor : "");
    bossBloodObj->SetActive(isBoss);
    bloodSlider->GetObject()->SetActive(!isBoss);
    SetTeamData(playerId);
}

void HUDBloodPresenter::SetTeamData(std::int64_t playerId) {
    isTeam = Client::UI::Battle::TeamMark::Show(teamIcon, {teamSpArr.at(1), teamSpArr.at(0)}, playerId);
}

void HUDBloodPresenter::SetGrade(std::int32_t level) { gradeText->SetText(Engine::Format("{0}", level)); }

void HUDBloodPresenter::ShowPlayerNameWithColor(bool withColor) {
    if (isShowName) playerNameText->SetText(withColor ? playerNameStrWithColor : playerNameStr);
}

void HUDBloodPresenter::SetTeamNameActive(bool active) {
    // For other tanks the name shows only over a teammate: always when isTeam is set, else while
    // active is. An opponent's name is hidden either way.
    if (isSurvivalTeam || isBoss) return;
    playerNameText->GetObject()->SetActive(isTeammate && (isTeam || active));
}

void HUDBloodPresenter::SetHUDAllience(bool ownSide) {
    const std::size_t side = ownSide ? 0 : 1;
    barImg->SetSprite(TeamBloodArr.at(side));
    hpFillImg->SetSprite(bloodImgArr.at(side));
}

void HUDBloodPresenter::ShowActive(bool active, bool dead) {
    if (isBoss) return;
    // A living survival team's tank keeps its bar even when inactive.
    const bool shown = active || (isSurvivalTeam && !dead);
    bloodSlider->GetObject()->SetActive(shown);
    tankCurHpTxt->GetObject()->SetActive(shown);
    playerNameText->GetObject()->SetActive(shown);
}

void HUDBloodPresenter::InitTankBlood(float durability, float total) {
    // A slide left from an earlier hit would go on moving the bar away from the value set here.
    Tweens::Stop(reduceHpImg);
    reduceHpImg->SetValue(Share(durability, total));
    SetHp(durability, total);
}

void HUDBloodPresenter::SetHp(float durability, float total) {
    bloodSlider->SetValue(Share(durability, total));
    bossBloodFillImg->SetFill(Share(durability, total));
    tankCurHpTxt->SetText(Engine::Format("{0}/{1}", Engine::ToInteger(durability), Engine::ToInteger(total)));
}

bool HUDBloodPresenter::SetBlood(float durability, float total, const Pb::DamagePacket& hit,
                                 std::int32_t mode) {
    SetHp(durability, total);
    Tweens::Stop(reduceHpImg);
    reduceHpImg->GetObject()->SetActive(true);
    // From 800 to 600 of 1000, the slider stands at 0.6 at once, while this bar needs half a
    // second to get there from 0.8.
    Tweens::Slide(reduceHpImg, Share(durability, total),
                  {.seconds = 0.5f, .atEnd = [bar = reduceHpImg] { bar->GetObject()->SetActive(false); }});

    const AttackKillType attacker = KindOf(hit.attack_player_id()),
                         victim = KindOf(hit.under_attack_player_id());
    // The health is already updated here; a hit between opponents only goes without the new sprite
    // and the notification.
    if (attacker == AttackKillType::Opponent && victim == AttackKillType::Opponent && !IsSurvival(mode))
        return false;
    // The attacker is tested first, so a hit of the player on himself takes entry 0.
    hpFillImg->SetSprite(bloodBgArr.at(attacker == AttackKillType::MySelf ? 0
                                       : victim == AttackKillType::MySelf ? 1
                                                                          : 2));
    if (isSurvivalTeam) NotificationCenter::DefaultCenter().PostNotification("SurvivalModeTeamHurt");
    return true;
}

/*
 * Draws the two scores and one coloured icon for each tank. FlushKillModelTopInfo changes only the
 * stored numbers, so ShowKillNums or SetKillNumTxtScale has to follow before the player sees them.
 */
#include "ui/battle/modes/HuntModePresenter.h"

#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tweens.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;
using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Battle {

void HuntModePresenter::initBattleTime() {
    leftTimeTxt->SetText("");
    rightTimeTxt->SetText("");
    selfKillNumTxt->SetText("0");
    enemyKillNumTxt->SetText("0");
}

void HuntModePresenter::SetAvatar(std::int32_t avatarId) {
    avatar->SetSprite(ClientUtil::GetAvatarSprite(avatarId));
}

// --- who is alive

void HuntModePresenter::RefreshTankTypeIcons(const std::vector<Ptr<BattlePlayer>>& players) {
    for (const Ptr<BattlePlayer>& player : players)
        RefreshTankTypeState(*player);
}

void HuntModePresenter::RefreshTankTypeState(const BattlePlayer& player) {
    // A player without a tank gets no icon yet; a later call can add it.
    if (!player.Tank) return;
    const bool isAlly = player.Alliance == BattleManager::Instance->PlayerAlliacne();
    // A reference into the map: the icon made below is stored through it, so the next call for
    // this player only sets the colour.
    Ref<Engine::Image>& icon = tankIconDic[player.PlayerId()];
    if (!icon) {
        const Ref<Object> copy = Engine::Instantiate(tankTypeGo, isAlly ? allianeGrid : enemyGrid);
        copy->SetActive(true);
        icon = copy->Get<Engine::Image>();
        icon->SetSprite(ClientUtil::GetSprite("tanktype", player.Tank->TankPrototype->SubFamily->Keyname));
    }
    // Destroyed goes before the side, so a dead ally gets deadColor, and allianceColor again once
    // a call finds the tank alive.
    icon->SetColor(player.Tank->Destroyed ? deadColor : isAlly ? allianceColor : enemyColor);
}

// --- the score

void HuntModePresenter::FlushKillModelTopInfo(std::int32_t own, std::int32_t enemy) {
    selfKillNum = own;
    enemyKillNum = enemy;
}

void HuntModePresenter::ShowKillNums() {
    selfKillNumTxt->SetText(Engine::Format("{0}", selfKillNum));
    enemyKillNumTxt->SetText(Engine::Format("{0}", enemyKillNum));
}

void HuntModePresenter::SetKillNumTxtScale(bool isOwnSide) {
    const Ref<Object> star = isOwnSide ? selfStarTran : enemyStarTran;
    // Ends a pulse that still runs, or two kills in a row would scale the same star at once.
    Tweens::Stop(star);
    Tweens::Scale(star, Vector3(1.5f), {.seconds = 0.05f, .atEnd = [star] {
                                            Tweens::Scale(star, Vector3(1), {.seconds = 0.05f});
                                        }});
    ShowKillNums();
}

} // namespace Client::UI::Battle

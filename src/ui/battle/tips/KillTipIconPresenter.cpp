/*
 * Draws one kill with names, avatars and points or stars, then fades out and reports the end.
 * SetAttackTipsData fills the panel, makes it visible at once and plans the late calls: FlyStars
 * after 1 second, except for a storm, and ShowDownTime after 3. ShowDownTime fades for 1 second,
 * then hides the object and runs the handler. A new kill before that end replaces the content, the
 * handler and the planned calls.
 */
#include "ui/battle/tips/KillTipIconPresenter.h"

#include <utility>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Layout.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/TimerManager.h"
#include "ui/battle/panels/PlayerName.h"
#include "ui/battle/panels/StarRow.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;
using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Battle {

namespace {

bool IsOwnSide(const BattlePlayer& player) {
    return player.Alliance == BattleManager::Instance->PlayerAlliacne();
}

std::string ColoredName(const BattlePlayer& player) {
    return PlayerName::Colored(player, IsOwnSide(player) ? "00ccff" : "fe4052");
}

void SetHeight(const Ref<Engine::Text>& text, float height) {
    const Ref<Engine::Object> object = text->GetObject();
    object->SetLocalPosition({object->LocalPosition().x, height, 0});
}

} // namespace

void KillTipIconPresenter::OnCreate() {
    // Read before SetPoints can move the names, since it puts them back to this height.
    initNamePos = killNameTxt->GetObject()->LocalPosition().y;
    horizontalLayoutGroup = star2Parent->Get<Engine::Layout>();
}

Ptr<Engine::Sprite> KillTipIconPresenter::GetSpriteName(AttackKillType type) const {
    // The own player and teammates share the first frame and the rest take the second, so frameArr
    // needs two entries.
    return frameArr.at(type == AttackKillType::MySelf || type == AttackKillType::Teammate ? 0 : 1);
}

void KillTipIconPresenter::SetAttackTipsData(const Player& attacker, const Player& victim,
                                             std::int32_t victimPoints, Pb::DeadReason reason,
                                             std::function<void()> hidden) {
    attackIsPlayer = attacker && IsOwnSide(*attacker);
    SetNames(attacker, victim);
    SetPoints(attacker, victimPoints);
    // Comes after SetPoints, so that the killer's new stars are in star1ObjList when the alpha is
    // set.
    SetIconAlpha(0, 1);
    backFunc = std::move(hidden);
    // Without this, the countdown of an earlier kill would hide the panel in the middle of the new
    // one.
    TimerManager::Instance().Remove(despawnTimeKey);
    CancelCalls("ShowDownTime");
    CancelCalls("FlyStars");
    CallLater("ShowDownTime", 3, [this] { ShowDownTime(); });
    // A death in the storm has no winner for the stars to fly to.
    if (reason != Pb::StormCircle) CallLater("FlyStars", 1, [this] { FlyStars(); });
}

void KillTipIconPresenter::SetNames(const Player& attacker, const Player& victim) {
    killNameTxt->SetText(attacker ? ColoredName(*attacker)
                                  : ClientUtil::SetTextColor(
                                        "fe4052", ConfigManager::Instance()->GetLocalization("L284-Storm")));
    killImgScale->SetImageScale(attacker ? ClientUtil::GetBattleTankAvatar(*attacker)
                                         : ClientUtil::GetSprite("avatar", "systemavatar"));
    underKillNameTxt->SetText(ColoredName(*victim));
    underKillImgScale->SetImageScale(ClientUtil::GetBattleTankAvatar(*victim));
}

void KillTipIconPresenter::SetPoints(const Player& attacker, std::int32_t victimPoints) {
    const std::int32_t mode = ClientUtil::GetSpproximateBattleModeId(BattleManager::Instance->GetModeId());
    const bool survival = mode == BattleModeId::Survival;
    attackBatteryImg->GetObject()->SetActive(survival);
    underAttackBatteryImg->GetObject()->SetActive(survival);
    // Both names share one height: 0 in Base mode, otherwise the one stored from the killer's
    // name.
    for (const auto& name : {killNameTxt, underKillNameTxt})
        SetHeight(name, mode == BattleModeId::Base ? 0 : initNamePos);
    if (survival) {
        attackBatteryNumTxt->SetText(std::to_string(attacker ? attacker->Point : 0));
        underAttackBatteryNumTxt->SetText(std::to_string(victimPoints));
    }
    // Without an attacker both rows get 0 stars, even in Hunt.
    const bool hunt = mode == BattleModeId::Hunt && attacker;
    CreateStar(star1Parent, star1ObjList, hunt ? attacker->Point : 0);
    // FlyStars switches the layout off, so it must be on again before the victim's new stars are
    // made and lined up.
    horizontalLayoutGroup->SetEnabled(true);
    CreateStar(star2Parent, star2ObjList, hunt ? victimPoints : 0);
}

void KillTipIconPresenter::CreateStar(const Ref<Engine::Object>& row, Stars& stars, std::int32_t count) {
    StarRow::Show(stars, count, starObj, row);
}

// The victim's stars leave their row for the winner's side.
void KillTipIconPresenter::FlyStars() {
    // An active layout could pull the stars back into their row while they fly.
    horizontalLayoutGroup->SetEnabled(false);
    NotificationCenter::DefaultCenter().PostNotification("StarFlyAnim", star2ObjList, attackIsPlayer, 0.5f);
}

void KillTipIconPresenter::SetIconAlpha(float seconds, float alpha) {
    std::vector<Ref<Engine::Graphic>> graphics{killHead,
                                               underKillHead,
                                               killIconImg,
                                               killTipsIconBgImg,
                                               killTipsIcon2,
                                               attackBatteryImg,
                                               underAttackBatteryImg,
                                               killNameTxt,
                                               underKillNameTxt,
                                               attackBatteryNumTxt,
                                               underAttackBatteryNumTxt};
    // Only the killer's stars fade here; the victim's are handed over with the StarFlyAnim
    // notification.
    for (const auto& star : star1ObjList)
        graphics.push_back(star->Get<Engine::Image>());
    for (const auto& graphic : graphics) {
        Tweens::Stop(graphic);
        Tweens::Alpha(graphic, alpha, {.seconds = seconds, .unscaled = true});
    }
}

void KillTipIconPresenter::ShowDownTime() {
    SetIconAlpha(1, 0);
    TimerManager::Instance().Restart(despawnTimeKey, this, 1000, [this] {
        // Switched off first, so the handler finds the panel already out of sight.
        GetObject()->SetActive(false);
        if (backFunc) backFunc();
    });
}

} // namespace Client::UI::Battle

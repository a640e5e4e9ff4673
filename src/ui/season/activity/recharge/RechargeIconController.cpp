/*
 * Extends the base reward icon with an effect for rewards that can be claimed. The base draws the
 * item and keeps the callback's path; this part only follows the state.
 */
#include "ui/season/activity/recharge/RechargeIconController.h"

#include <utility>

#include "ui/helpers/ClientUtil.h"
#include "ui/season/activity/RewardIcons.h"

using Engine::Ref;

namespace Client::UI::Activity {

Ref<RechargeIconController>
RechargeIconController::CreateActivityBaseIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Activity/RechargeIcon", parent)->Get<RechargeIconController>();
}

void RechargeIconController::FlushItemData(const Pb::PlayerItem& item, ActivityState activityState,
                                           ClickItem callback) {
    ActivityBaseIconController::FlushItemData(item, activityState, std::move(callback));
    const bool canGet = activityState == ActivityState::CanGetAward;
    // Set on each flush, so an icon that goes from CanGetAward to Finished loses its effect. The
    // parent is switched on before the effect plays.
    effectParent->SetActive(canGet);
    if (canGet) PlayEffect(freeFx, canGetEff, effectParent);
}

} // namespace Client::UI::Activity

/*
 * Shows lock, buff and skill notices by handing the fields of the tip to the presenter method that
 * fits its type. When the time is over, the presenter calls back, and OnTimeEnd leads to HideTips,
 * the same way out as for a notice that is hidden early.
 */
#include "ui/battle/tips/IconTextTipsController.h"

#include "engine/scene/Object.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"

namespace Client::UI::Battle {

void IconTextTipsController::OnCreate() {
    presenter = Get<IconTextTipsPresenter>();
    presenter->RegisterIController(this);
}

void IconTextTipsController::ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd,
                                      eSeatType place, std::int32_t times) {
    BaseBattleTips::ShowTips(tip, std::move(atEnd), place, times);
    const auto end = [this] { OnTimeEnd(); };
    switch (tip->Type) {
    case BattleTipsManager::TipType::LockTank:
        return presenter->SetTankLockTipsData(tip->describe, tip->iconName, tip->describe2, tip->iconName2,
                                              end);
    case BattleTipsManager::TipType::BuffBegin: {
        const auto buff = static_cast<std::int32_t>(tip->data.at(0).As<Ptr<Buff>>()->Id());
        return presenter->ShowBuffTips(tip->describe, tip->iconName, SkillManager::IsDebuff(buff), end);
    }
    case BattleTipsManager::TipType::ReleaseSkill:
        return presenter->ShowSkillTips(tip->describe, tip->iconName, end);
    default: break;
    }
}

void IconTextTipsController::HideTips() {
    // Cancel comes first, so that no pending end calls HideTips again for a notice that is already
    // hidden.
    presenter->Cancel();
    BaseBattleTips::HideTips();
}

} // namespace Client::UI::Battle

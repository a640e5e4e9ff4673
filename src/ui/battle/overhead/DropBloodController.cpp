/*
 * Sorts the ticks of buffs into losses and gains and remembers which buffs cause them, so that
 * each number can go when its last buff ends.
 */
#include "ui/battle/overhead/DropBloodController.h"

#include "rules/SkillManager.h"

namespace Client::UI::Battle {

void DropBloodController::SetBuffBlood(const BuffDamagePacket& tick) {
    const auto id = static_cast<std::int32_t>(tick.buff->Id());
    if (SkillManager::IsDebuff(id)) {
        debuffIdList.insert(id);
        Presenter().SetReduceBlood(tick.Damage, Presenter().GetSprite(3), true);
    } else {
        buffIdList.insert(id);
        Presenter().SetIncrBlood(tick.Damage);
    }
}

void DropBloodController::RemoveBuff(const Buff& buff) {
    const auto id = static_cast<std::int32_t>(buff.Id());
    debuffIdList.erase(id);
    buffIdList.erase(id);
    // With two debuffs, the end of the first leaves one id here and the number stays.
    if (debuffIdList.empty()) Presenter().HideReduceBlood();
    if (buffIdList.empty()) Presenter().HideIncrBlood();
}

} // namespace Client::UI::Battle

/*
 * Changes the owner's health or anger while a buff lasts. The health handlers ask the buff how
 * many periods have passed and multiply the amount for one period by that number, while the drone
 * handler gives its amount once a call.
 */
#include "rules/buffs/HealthBuffs.h"

#include "engine/core/Math.h"
#include "foundation/logging/Log.h"
#include "rules/BattlePlayer.h"
#include "rules/buffs/Buff.h"

namespace Corvane::Ironvale::Common {

void DebuffFireHandler::OnUpdate(Buff& buff, std::int64_t now) {
    BattlePlayer& owner = *buff.Owner;
    TankObject& tank = *owner.Tank;
    buff.Damage = 0; // the last update's damage may still be in it
    if (tank.Destroyed || owner.BuffExist(BuffId::BuffInvincible) || !buff.HasData(2)) return;
    const auto periods = static_cast<float>(buff.PassedPeriods(now, buff.Data()[1]));
    std::int32_t damage = Engine::ToInteger(buff.Data()[0] * periods);
    // With the skill, a deadly loss leaves one point: 60 damage at 50 health becomes 49.
    if (damage >= tank.Health && owner.Skills->HasInvincibleSkill(owner, now)) damage = tank.Health - 1;
    buff.Damage = tank.DecrHealth(damage, now);
}

void DebuffFireHandler::OnEnd(Buff& buff, std::int64_t) {
    const BattlePlayer& owner = *buff.Owner;
    logger->InfoFormat("player:{0}/{1} fire end, cur_health:{2}", owner.PlayerId(), owner.PlayerName(),
                       owner.Tank->Health);
}

void BloodLossHandler::OnEnd(Buff&, std::int64_t) {}

std::int32_t IncrHealthHandler::ChangeHealth(const Buff& buff) {
    if (!buff.HasData(3)) return 0;
    const float amount = buff.Data()[1];
    if (Engine::ToInteger(buff.Data()[0]) != 0) return Engine::ToInteger(amount);
    // An amount of 0.1 at 1234 initial health gives 123.4 + 0.5, so 123 a period.
    return Engine::ToInteger(amount * buff.Owner->Tank->GetInitProperty(TankPropertyId::Health) + 0.5F);
}

void IncrHealthHandler::OnUpdate(Buff& buff, std::int64_t now) {
    TankObject& tank = *buff.Owner->Tank;
    if (tank.Destroyed || !buff.HasData(3)) return;
    const auto periods = static_cast<double>(buff.PassedPeriods(now, buff.Data()[2]));
    // One period's gain is rounded before it is multiplied: three periods of 123.4 give 369, not
    // 370.
    tank.IncrHealth(Engine::ToInteger(ChangeHealth(buff) * periods));
}

void BuffDroneHandler::OnUpdate(Buff& buff, std::int64_t now) {
    // Without a drone the buff expires now, which leaves its removal to the usual expiry.
    if (!buff.Owner->ExistSlaveNpc(TankType::Drone))
        buff.SetExpiredAt(now);
    else if (buff.HasData(1))
        buff.Owner->IncrAnger(Engine::ToInteger(buff.Data()[0]));
}

} // namespace Corvane::Ironvale::Common

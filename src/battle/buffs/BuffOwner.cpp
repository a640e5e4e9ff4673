/*
 * Finds the tank that stands for a buff's owner and passes the buff's changes on to it. The tank
 * is looked up afresh through TankOf on each call, so nothing is held between calls, and without a
 * battle or a tank the Apply methods and Blur do nothing.
 */
#include "battle/buffs/BuffOwner.h"

#include "battle/session/BattleManager.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"

namespace Client::Battle {

using Engine::Ref;

Ref<Tank::GameTank> BuffOwner::TankOf(const Buff& buff) {
    const Ref<BattleManager> battle = BattleManager::Instance;
    return battle ? battle->GetTankOrSummonNPC(buff.Owner->PlayerId()) : nullptr;
}

// Compares ids only, so it can be true while the owner has no tank yet; IsPlayerTank needs the
// tank.
bool BuffOwner::IsLocal(const Buff& buff) {
    return BattleManager::Instance && buff.Owner->PlayerId() == PlayerData::OwnId();
}

bool BuffOwner::IsPlayerTank(const Buff& buff) {
    const Ref<Tank::GameTank> tank = TankOf(buff);
    return tank && tank->IsPlayerTank;
}

void BuffOwner::ApplyTurretAndGun(const Buff& buff) {
    const Ref<Tank::GameTank> tank = TankOf(buff);
    if (tank && tank->FireCtrl()) tank->ApplyTurretAndGunProperties();
}

void BuffOwner::ApplyEngine(const Buff& buff) {
    const Ref<Tank::GameTank> tank = TankOf(buff);
    if (tank && tank->Engine()) tank->ApplyEngineProperties();
}

void BuffOwner::ApplyAll(const Buff& buff) {
    const Ref<Tank::GameTank> tank = TankOf(buff);
    if (tank && tank->FireCtrl() && tank->Engine()) tank->ApplyAllProperties();
}

void BuffOwner::ApplyRadar(const Buff& buff) {
    const Ref<Tank::GameTank> tank = TankOf(buff);
    if (tank && tank->Radar()) tank->ApplyRadarProperties();
}

void BuffOwner::Blur(const Buff& buff, bool on) {
    if (!IsPlayerTank(buff) || TankOf(buff)->IsDestroyed()) return; // the player watches somebody else
    // The buff's own id is left out, so the answer is the same whether or not the owner still
    // lists it.
    const auto isLeft = [&](BuffId id) { return id != buff.Id() && buff.Owner->BuffExist(id); };
    // Switching on is unconditional, switching off waits for the other cause: if blinding ends
    // during a device breakdown, nothing is posted and the blur stays.
    if (on || !(isLeft(BuffId::DebuffLaserBlinding) || isLeft(BuffId::DebuffDeviceBreakdown)))
        NotificationCenter::DefaultCenter().PostNotification("SetGameBlur", on, false);
}

} // namespace Client::Battle

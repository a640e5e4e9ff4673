/*
 * Turns the start and end of breakdowns and stuns into state on the owner's tank. Each method runs
 * the BreakdownHandler step first and then does the client's part: breakdowns set or clear a flag
 * on the drive or fire controller, while a stun only affects the camera and sound for the player's
 * own tank. If the tank isn't there, its controllers are skipped but the log lines are still
 * written.
 */
#include "battle/buffs/ClientBreakdownBuffs.h"

#include "battle/buffs/BuffOwner.h"
#include "battle/cameras/CameraManager.h"
#include "engine/core/EngineLog.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/UIAudioName.h"
#include "rules/BattlePlayer.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"

namespace Client::Battle {

using Engine::EngineLog;
using Engine::Ref;

namespace {

// Any id but the left one gives "R", so this suits only the two suspension buffs.
const char* SideOf(const Buff& buff) {
    return buff.Id() == BuffId::DebuffLeftSuspensionBreakdown ? "L" : "R";
}

// Both tracks share this one flag, so whoever clears it must know that neither is broken. An
// engine controller of another type is left as it is.
void SetSuspensionBreakdown(Tank::GameTank& tank, bool broken) {
    if (const auto drive = tank.Engine().As<TankDriveEngineController>())
        drive->IsSuspensionBreakdown = broken;
}

// The part is a pointer to a setter of the fire controller, so gun, rotator and device share one
// lookup: with &TankBaseFireController::SetGunBreakdown, this calls SetGunBreakdown(broken) on the
// owner's controller.
void SetFireControl(const Buff& buff, void (TankBaseFireController::*part)(bool), bool broken) {
    const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff);
    if (const auto fire = tank ? tank->FireCtrl() : nullptr) (fire.Get()->*part)(broken);
}

// SetEngineBreakdown is called on the engine controller as it is, without the cast that the
// suspension flag needs.
void SetEngine(const Buff& buff, bool broken) {
    const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff);
    if (tank && tank->Engine()) tank->Engine()->SetEngineBreakdown(broken);
}

} // namespace

void ClientSuspensionBreakdownHandler::OnStart(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnStart(buff, now);
    if (const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff)) {
        // With the second track broken too, this sets the flag again without harm, while the
        // effect below is started for this side.
        SetSuspensionBreakdown(*tank, true);
        tank->FXCtrl()->OnTrackBroken(SideOf(buff));
    }
    if (!buff.Owner->IsRobot)
        EngineLog::Error("{0} {1}suspension breakdown", buff.Owner->PlayerId(), SideOf(buff));
}

void ClientSuspensionBreakdownHandler::OnEnd(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnEnd(buff, now);
    const BattlePlayer& owner = *buff.Owner;
    const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff);
    // The effect belongs to one side and is repaired at once, even if the other track is still
    // broken; only the drive's flag has to wait.
    if (tank) tank->FXCtrl()->RepairTrack(SideOf(buff));
    if (!owner.IsRobot) EngineLog::Error("{0} {1}suspension RepairTrack", owner.PlayerId(), SideOf(buff));
    // Counts on the ended buff being gone from the owner's list by now, since both sides are asked
    // for. If the left track is repaired while the right is broken, the method stops here; when
    // the right one ends as well, it goes on and clears the flag.
    if (owner.BuffExist(BuffId::DebuffLeftSuspensionBreakdown) ||
        owner.BuffExist(BuffId::DebuffRightSuspensionBreakdown))
        return;
    if (!owner.IsRobot) EngineLog::Error("{0} all suspension repaired", owner.PlayerId());
    if (tank) SetSuspensionBreakdown(*tank, false);
}

void ClientGunbreakdownBreakdownHandler::OnStart(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnStart(buff, now);
    SetFireControl(buff, &TankBaseFireController::SetGunBreakdown, true);
    EngineLog::Error("gun breakdown");
}

void ClientGunbreakdownBreakdownHandler::OnEnd(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnEnd(buff, now);
    SetFireControl(buff, &TankBaseFireController::SetGunBreakdown, false);
    EngineLog::Error("{0} gun repaired", buff.Owner->PlayerId());
}

void ClientEngineBreakdownHandler::OnStart(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnStart(buff, now);
    SetEngine(buff, true);
    EngineLog::Error("{0} engine breakdown", buff.Owner->PlayerId());
}

void ClientEngineBreakdownHandler::OnEnd(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnEnd(buff, now);
    SetEngine(buff, false);
    EngineLog::Error("{0} engine repaired", buff.Owner->PlayerId());
}

void ClientRotatorBreakdownHandler::OnStart(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnStart(buff, now);
    SetFireControl(buff, &TankBaseFireController::SetRotatorBreakdown, true);
    EngineLog::Error("{0} rotator breakdown", buff.Owner->PlayerId());
}

void ClientRotatorBreakdownHandler::OnEnd(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnEnd(buff, now);
    SetFireControl(buff, &TankBaseFireController::SetRotatorBreakdown, false);
    EngineLog::Error("{0} rotator repaired", buff.Owner->PlayerId());
}

void ClientDeviceBreakdownHandler::OnStart(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnStart(buff, now);
    SetFireControl(buff, &TankBaseFireController::SetDeviceBreakdown, true);
    EngineLog::Error("{0} device breakdown", buff.Owner->PlayerId());
    // Blur checks for itself whether this is the player's own living tank, so the call needs no
    // condition here.
    BuffOwner::Blur(buff, true);
}

void ClientDeviceBreakdownHandler::OnEnd(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnEnd(buff, now);
    SetFireControl(buff, &TankBaseFireController::SetDeviceBreakdown, false);
    EngineLog::Error("{0} device repaired", buff.Owner->PlayerId());
    // The picture stays blurred if the owner is still blinded by a laser, because Blur looks for
    // that buff before it switches off.
    BuffOwner::Blur(buff, false);
}

void ClientStunHandler::OnStart(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnStart(buff, now);
    EngineLog::Error("{0} tank stun start! ", buff.Owner->PlayerId());
    // Past this line the tank is known to exist, which is why TankOf can be used below without
    // another test.
    if (!BuffOwner::IsPlayerTank(buff)) return;
    CustomCamera::CameraManager::OpenGlitchPostprocessingEffect(true);
    BuffOwner::TankOf(buff)->GetWorld().Part<Engine::Sounds>().Play(UIAudioName::TankStuned);
}

void ClientStunHandler::OnEnd(Buff& buff, std::int64_t now) {
    BreakdownHandler::OnEnd(buff, now);
    EngineLog::Error("{0} tank stun end!", buff.Owner->PlayerId());
    if (BuffOwner::IsPlayerTank(buff)) CustomCamera::CameraManager::OpenGlitchPostprocessingEffect(false);
}

} // namespace Client::Battle

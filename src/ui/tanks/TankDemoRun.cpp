// The hall's demo run: the tank drives onto its turntable, raises its gun and fires.

#include <algorithm>
#include <utility>

#include "battle/projectiles/Missile.h"
#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "rules/tank/TankGunModule.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "tank/fire/Turret_Horizontal_CS.h"
#include "ui/helpers/ClientUnits.h"
#include "ui/tanks/TankModelStage.h"

using namespace Engine;

namespace Client::UI {

using Corvane::Ironvale::Common::WeaponType;

namespace {

// The middle is at x 0 and z 0. Over 12.69 in z this yaw moves x by about 4.31, which all but
// cancels the -4.29.
constexpr float kStartX = -4.29f, kStartZ = -12.69f, kStartYaw = 18.77f; // straight to the middle
constexpr float kRocketSeconds = 0.2f;                                   // between two launches

// How a gun comes up: to the first pitch, on to the second one, and a moment until it fires.
struct Raise {
    float firstSeconds, secondSeconds, firstPitch, secondPitch, wait;
};
// The gun rises a little too far, to -2 degrees, and settles at -1.5. It fires after 0.4 + 0.4 +
// 0.4 = 1.2 seconds.
constexpr Raise kGun{0.4f, 0.4f, -2, -1.5f, 0.4f};
// The same with a larger swing; the shot comes after 1 + 0.2 + 0.6 = 1.8 seconds.
constexpr Raise kMissileTruck{1, 0.2f, -20, -18, 0.6f};

} // namespace

// Reads from the sub-tank nearest to the level on show, so the run follows that level's values.
float TankModelStage::Property(ComponentType part, std::int32_t property) const {
    return tankProto->NearestSubTank(currentTankLevel)->GetComponentProperty(part, property);
}

// Finds the first gun that isn't secondary. Null means no tank, a hidden one or no such gun, and
// the firing steps take that as the end of the run.
Ref<Tank::Cannon_Fire_CS> TankModelStage::Gun() const {
    if (!currentTankGo || !currentTankGo->IsActiveInScene()) return nullptr;
    const auto guns = currentTankGo->GetAllInChildren<Tank::Cannon_Fire_CS>(true);
    const auto gun = std::ranges::find_if(guns, [](const auto& each) { return !each->IsSecondary(); });
    return gun == guns.end() ? nullptr : *gun;
}

void TankModelStage::PlayTankAnimation() {
    if (!currentTankGo) return;
    // Must come before the flags are set, because it clears both of them and cancels the calls of
    // an earlier run.
    StopPlayTankAnimation();
    currentTankGo->SetActive(false); // forgets what is left of an earlier run
    currentTankGo->SetActive(true);
    IsPlayTankAnimation = isMove = true;

    planeTransform->SetLocalRotation(kNoRotation);
    currentTankGo->SetLocalPosition({kStartX, GroundHeight(), kStartZ});
    currentTankGo->SetLocalEuler({0, kStartYaw, 0});
    // Comes after the tank is placed and turned, since the starting velocity follows its
    // Forward().
    ApplyDriveProperties();
}

void TankModelStage::ApplyDriveProperties() const {
    const auto drive = Drive();
    const auto body = currentTankGo->Get<Body>();
    if (!drive || !body) return;
    const float maxSpeed =
        ClientUnits::GetGameVelocityByWorld(Property(ComponentType::General, TankPropertyId::SpeedLimit));
    drive->ApplyProperties(
        maxSpeed,
        ClientUnits::GetGameVelocityByWorld(Property(ComponentType::General, TankPropertyId::ReversingSpeed)),
        ClientUnits::GetGamePowerByHorsePower(Property(ComponentType::Engine, TankPropertyId::Power)),
        Property(ComponentType::Suspension, TankPropertyId::TraverseSpeed),
        Property(ComponentType::General, TankPropertyId::AccelerationTime));
    body->SetKinematic(false); // a tank that has come to rest is held in place
    // The tank enters at its top speed instead of building it up from rest.
    body->SetVelocity(currentTankGo->Forward() * maxSpeed);
    body->SetMass(ClientUnits::GetGameMassByWorld(Property(ComponentType::Hull, TankPropertyId::Weight)));
    // The drive value of 1 stays in force until DriveIn or StopPlayTankAnimation sets it back to
    // 0.
    drive->SetValues(0, 1);
}

// One step of the tank's way in; the last one brings it to rest.
void TankModelStage::DriveIn() {
    const float z = currentTankGo->LocalPosition().z;
    const auto body = currentTankGo->Get<Body>();
    // Far from the middle the drive is left alone; braking starts at z = -FACTORDISTANCE.
    if (z < -FACTORDISTANCE || !body) return;
    // Each step moves the velocity part of the way towards Forward(), a speed of 1 and not 0, so
    // the tank slows down but still creeps over z = 0.
    body->SetVelocity(Lerp(body->Velocity(), currentTankGo->Forward(), kPhysicsStep * FACTOR));
    if (z < 0) return;
    StandStill();
    if (const auto drive = Drive()) drive->SetValues(0, 0);
    // From here on a stop leaves the tank where it stands, as it no longer counts as on its way.
    isMove = false;
    RaiseGun();
}

// --- the gun

void TankModelStage::LevelTurret() {
    // The tween has to stop first, or it would go on turning the axis that is levelled below.
    gunTurn.Stop();
    const auto turret = currentTankGo->GetInChildren<Tank::Turret_Horizontal_CS>(true);
    if (!turret) return;
    turret->GetObject()->SetLocalRotation(kNoRotation);
    if (const auto axis = turret->GetObject()->Descendant("[CannonAxis]"))
        axis->SetLocalRotation(kNoRotation);
}

void TankModelStage::RaiseGun() {
    const bool tilts = tankProto->Type() == TankType::MissileTruck && tankProto->Keyname != "89";
    const Raise& raise = tilts ? kMissileTruck : kGun;
    // The inner callback runs after this method has returned. Its reference stays valid because
    // raise refers to one of the two constants at the top, not to a local copy.
    TurnGun(raise.firstPitch, raise.firstSeconds,
            [this, &raise] { TurnGun(raise.secondPitch, raise.secondSeconds); });
    // Timed by the clock and not by the end of the turn, so a model without a [CannonAxis] fires
    // as well.
    CallLater("Fire", raise.firstSeconds + raise.secondSeconds + raise.wait, [this] { Fire(); });
}

void TankModelStage::TurnGun(float pitch, float seconds, std::function<void()> atEnd) {
    const Ref<Object> axis = currentTankGo->Descendant("[CannonAxis]");
    if (!axis) return;
    const float now = axis->LocalEuler().x;
    // Angles are read back from 0 to 360, so a pitch of -2 comes as 358. Taking off 360 lets the
    // second turn go from -2 to -1.5 instead of nearly a full circle.
    gunTurn = Tweens::Value(axis, now > 300 ? now - 360 : now, pitch,
                            [axis](float angle) { axis->SetLocalEuler({angle, 0, 0}); },
                            {.seconds = seconds, .atEnd = std::move(atEnd)});
}

// Chooses how the run ends: three launches for missiles and rockets, five shots for a machine gun,
// one shot for the rest.
void TankModelStage::Fire() {
    const Ref<Tank::Cannon_Fire_CS> gun = Gun();
    if (!gun) return EndAnimation("Fire");
    fireCount = 5;
    rocketFireCount = 3;
    const auto kind =
        static_cast<WeaponType>(ToInteger(Property(ComponentType::Gun, TankPropertyId::GunType)));
    if (kind == WeaponType::GunshotMissile || kind == WeaponType::Rocket) {
        CallRepeatedly("ContinueRocketFire", kRocketSeconds, kRocketSeconds,
                       [this] { ContinueRocketFire(); });
    } else if (kind == WeaponType::MachineGun) {
        // FireRate serves as the seconds between two shots. The lower limit keeps a rate of 0 from
        // asking for calls without a pause.
        const float pause = std::max(Property(ComponentType::Gun, TankPropertyId::FireRate), kPhysicsStep);
        CallRepeatedly("ContinueFire", pause, pause, [this] { ContinueFire(); });
    } else {
        gun->FakeFire();
        EndAnimation("Fire");
    }
}

// Ends the run by cancelling the named call, which for the repeated ones is what stops the
// repetition.
void TankModelStage::EndAnimation(std::string_view call) {
    CancelCalls(call);
    IsPlayTankAnimation = false;
}

void TankModelStage::ContinueFire() {
    const Ref<Tank::Cannon_Fire_CS> gun = Gun();
    // The count drops before the test: from 5 it passes 4 to 0 with a shot each, and the sixth
    // call finds -1 and ends the run.
    if (--fireCount < 0 || !gun) return EndAnimation("ContinueFire");
    gun->FakeFire();
}

void TankModelStage::ContinueRocketFire() {
    const Ref<Tank::Cannon_Fire_CS> gun = Gun();
    if (--rocketFireCount < 0 || !gun) return EndAnimation("ContinueRocketFire");
    gun->FakeFire();
    // FakeFire alone launches no projectile from here, so the rocket is made separately.
    LaunchRocket();
}

void TankModelStage::LaunchRocket() const {
    // Relies on ContinueRocketFire having just found a gun; Gun() isn't tested again.
    const Ref<Object> muzzle = Gun()->WeaponPoint();
    if (!muzzle) return;
    const auto kind =
        static_cast<WeaponType>(ToInteger(Property(ComponentType::Gun, TankPropertyId::GunType)));
    const char* const name = kind == WeaponType::GunshotMissile ? "Missile"
                             : tankProto->Keyname == "M270"     ? "Rocket03"
                                                                : "Rocket04";
    const Ref<Object> made = Instantiate(Template::Load(Format("Projectiles/{0}", name)), muzzle);
    const auto shot = made ? made->Get<Battle::ProjectileBase>() : nullptr;
    if (!shot) return;
    // The projectile is a child of the muzzle, so a zero position and no rotation put it right
    // there, pointing the same way.
    made->SetLocalPosition(Vector3(0));
    made->SetLocalRotation(kNoRotation);
    const auto shell =
        static_cast<ShellType>(ToInteger(Property(ComponentType::Gun, TankPropertyId::DefaultShellType)));
    shot->WeaponType = kind;
    // The speed is looked up by the gun's default shell type. It is set before Launch(), like the
    // other fields.
    shot->Velocity = Property(ComponentType::Gun, TankGunModule::GetShellSpeedId(shell));
    // A missile has no target here, so it climbs for as long as it flies.
    if (const auto missile = shot.As<Battle::Missile>()) {
        missile->IsAntiTankMissile = true;
        missile->ClimbTime = missile->LifeTime + 1;
    }
    shot->Launch();
}

// Can be called in any phase, also without a tank. It doesn't ask which of the three calls is
// waiting but cancels them by name.
void TankModelStage::StopPlayTankAnimation() {
    for (const char* const call : {"Fire", "ContinueFire", "ContinueRocketFire"})
        CancelCalls(call);
    IsPlayTankAnimation = false;
    // The old value is kept because the flag is cleared here but still decides below whether the
    // tank is moved.
    const bool wasOnItsWay = std::exchange(isMove, false);
    if (!currentTankGo) return;
    LevelTurret();
    // Only a tank on its way is put on the ground: one that has arrived has sunk into its springs.
    if (wasOnItsWay) currentTankGo->SetPosition({0, GroundHeight(), 0});
    StandStill();
    if (const auto drive = Drive()) drive->SetValues(0, 0);
}

} // namespace Client::UI

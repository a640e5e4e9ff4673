/*
 * Flies a missile in two parts, first without gravity and then falling, so that it comes down on
 * TargetPos. Launch computes the moment of the change and shows the warning; Gravity then compares
 * the engine time with it. At the end, effects for caught tanks move from a reserve to a playing
 * list, and Despawn moves them back for the next flight.
 */
#include "battle/projectiles/BallisticMissile.h"

#include <cmath>

#include "data/config/ConfigManager.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "foundation/effects/UIAudioName.h"
#include "ui/battle/BallisticMissileWarnCircle.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/helpers/ClientUnits.h"

using namespace Engine;

namespace Client::Battle {

using UI::Battle::BallisticMissileWarnCircle;
using UI::Battle::BattleTipsManager;

void BallisticMissile::Launch() {
    Initialize();
    // A fixed limit in seconds; LifeTime isn't used here.
    WaitForDespawn(10);
    noGravityTime =
        CalculateNoGravityTime(GetObject()->Position(), TargetPos, GetObject()->Euler().x, Velocity);
    launchAt = GetWorld().Time();
    ShowWarning();
}

float BallisticMissile::Gravity() const {
    const bool falls = GetWorld().Time() - launchAt > noGravityTime; // never, when the time is NaN
    return falls ? ClientUnits::BallisticMissileGravity() : 0;
}

void BallisticMissile::ShowWarning() {
    // Made at the first launch and kept, so later launches of this pooled object only move and
    // show it again.
    if (!warnCircle)
        if (const auto circle = Instantiate(Template::Load("Effect/BallisticMissleWarnCircle")))
            warnCircle = circle->GetInChildren<BallisticMissileWarnCircle>(true);
    if (warnCircle) {
        warnCircle->GetObject()->SetActive(true);
        warnCircle->SetRadius(ExplosoinRadius);
        warnCircle->SetColor(IsFromOwnSide());
        warnCircle->GetObject()->SetPosition(TargetPos);
    }
    BattleTipsManager::Instance().AddBattleTipsInQuene(
        BattleTipsManager::TipType::GenerealText,
        {ConfigManager::Instance()->GetLocalization("L411-BallisticMissileWarn")});
    GetWorld().Part<Sounds>().Play(UIAudioName::BallisticMissileWarning);
}

// --- how it flies

float BallisticMissile::CalculateNoGravityTime(const Vector3& start, const Vector3& target, float pitch,
                                               float speed) {
    const float angle = -pitch * kDegreesToRadians;
    // Gravity acts on the height alone, so the horizontal speed is constant and this is the time
    // of the entire flight, straight part and fall together.
    const float whole =
        glm::length(Vector2(target.x - start.x, target.z - start.z)) / (std::cos(angle) * speed);
    // The height still missing at the target after straight flight, below 0 when the missile has
    // to fall. Say gravity is -10, the pitch 0, the speed 100 and the target 500 away and 20
    // lower: whole is 5 s, fall is -20, the drop takes 2 s, and 3 s of straight flight remain. A
    // negative result means falling from the start.
    const float fall = target.y - start.y - std::sin(angle) * speed * whole;
    return whole - std::sqrt(2 * fall / ClientUnits::BallisticMissileGravity());
}

float BallisticMissile::CalculateNearestRange(float pitch, float speed, float height) {
    const float angle = -pitch * kDegreesToRadians, gravity = ClientUnits::BallisticMissileGravity();
    const float up = std::sin(angle) * speed;
    // The later of the two times at which a path that falls from the start passes this height;
    // gravity is negative, hence the minus before the root. With up 50, gravity -10 and height 80
    // the root is 30 and the time 8 s. Above 125 the path never gets there, the root is NaN and
    // the range 0.
    const float seconds = (-up - std::sqrt(up * up + 2 * gravity * height)) / gravity;
    return std::isnan(seconds) ? 0 : std::cos(angle) * speed * seconds;
}

// --- its end

void BallisticMissile::OnExploed(const Vector3& point, const Ref<Object>& armor, int triangle) {
    playingBoomTankFxs.clear();
    Rocket::OnExploed(point, armor, triangle);
}

void BallisticMissile::OnTargetCaught(const Ref<Object>& target) {
    Ref<ParticleFX> effect;
    // Takes from the reserve until a reference still holds an effect; emptied ones are dropped. A
    // new effect is made only when none is left.
    while (!effect && !boomTankFxsQueue.empty()) {
        effect = boomTankFxsQueue.back();
        boomTankFxsQueue.pop_back();
    }
    if (!effect) effect = MakeFX(BoomTankFXName);
    if (!effect) return;
    effect->GetObject()->SetParent(nullptr, false);
    effect->GetObject()->SetPosition(target->Position());
    effect->GetObject()->SetRotation(LookRotation(target->Position() - GetObject()->Position()));
    playingBoomTankFxs.push_back(effect);
    effect->Play();
}

// Without an effect the missile is still hidden and stopped, and its circle goes out.
void BallisticMissile::PlayFX(const Ref<ParticleFX>& effect) {
    if (warnCircle) warnCircle->GetObject()->SetActive(false);
    if (effect) {
        effect->GetObject()->SetParent(nullptr, false);
        effect->GetObject()->SetPosition(hitPoint);
        effect->Play();
    }
    HideMesh();
    MakeProjectileStill();
}

void BallisticMissile::Despawn() {
    Rocket::Despawn();
    // Repeated here because a missile can despawn without having played an impact effect.
    if (warnCircle) warnCircle->GetObject()->SetActive(false);
    for (const auto& effect : playingBoomTankFxs) {
        RecoverFX(effect);
        boomTankFxsQueue.push_back(effect);
    }
    playingBoomTankFxs.clear();
}

} // namespace Client::Battle

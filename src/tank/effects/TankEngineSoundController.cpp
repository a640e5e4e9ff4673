/*
 * Plays one looping engine sound that follows the tank, and moves its volume and pitch with the
 * tank's speed. Use is the one place that changes soundInstance, be it for the tank's own sound, a
 * replacement by name, or none at the end. OnFrame eases currentRate towards a target taken from
 * the speed and sets both values from it.
 */
#include "tank/effects/TankEngineSoundController.h"

#include <algorithm>

#include "engine/sound/Sounds.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankSyncController.h"

using namespace Engine;

namespace Client::Tank {

void TankEngineSoundController::OnStart() {
    Initialize();
    HotfixHook();
}

void TankEngineSoundController::Initialize() {
    if (!GameManager::IsInBattle()) return;
    tank = GetObject()->GetInParents<GameTank>();
    // OnStart and OnEnable both get here, so a sound that exists is kept. A replacement thus
    // survives hiding the tank, too.
    if (!soundInstance) RecoverEngnineSound();
}

void TankEngineSoundController::ReplaceEngineSound(const std::string& name) {
    Use(GetWorld().Part<Sounds>().Grab(name));
}

void TankEngineSoundController::RecoverEngnineSound() { Use(GetWorld().Part<Sounds>().Grab(audioClip)); }

// The sound starts silent. The next frame gives it its volume.
void TankEngineSoundController::Use(const Ptr<Sound>& sound) {
    if (soundInstance) soundInstance->Release();
    soundInstance = sound;
    if (!sound) return;
    sound->SetVolume(0);
    sound->SetLoop(true);
    sound->Follow(GetObject());
    sound->Play();
}

// A hidden tank gets no frames that would turn the sound down.
void TankEngineSoundController::OnDisable() {
    if (soundInstance) soundInstance->SetVolume(0);
}

float TankEngineSoundController::Speed() const {
    const Ref<TankSyncController> sync = tank->SyncCtrl();
    return glm::length(sync && !sync->isMine() ? sync->RemoteVelocity() : tank->Rigid()->Velocity());
}

void TankEngineSoundController::OnFrame() {
    if (!soundInstance) return;
    if (!GameManager::IsInBattle()) return soundInstance->SetVolume(0);
    const float fastest = tank->Engine()->MaxSpeed();
    // At full speed the target is 0.5, not 1: the volume then settles at 0.6 and the pitch at 1.5.
    // An engine without a highest speed idles instead of dividing by zero.
    targetRate = fastest > 0 ? Speed() * 0.5f / fastest : 0;
    const float most = (targetRate > currentRate ? accelerationRate : decelerationRate) * kPhysicsStep;
    currentRate += std::clamp(targetRate - currentRate, -most, most);
    soundInstance->SetVolume(Lerp(0.2f, 1, currentRate));
    soundInstance->SetPitch(Lerp(1, 2, currentRate));
}

} // namespace Client::Tank

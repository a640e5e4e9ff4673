#include "foundation/effects/BattlePlaySound.h"

#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/GameSoundManager.h"

void BattlePlaySound::PlayBattleSound(float volumeFactor) {
    const float volume = Client::GameSoundManager::Instance().GetEffectVolume() * volumeFactor;
    GetWorld().Part<Engine::Sounds>().PlayAt(audioClip, GetObject()->Position(), volume, 1, delay);
}

/*
 * Hands the clip, the object's present position and the delay to the world's sounds.
 */
#include "foundation/effects/BattlePlaySound.h"

#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"

void BattlePlaySound::PlayBattleSound(float volumeFactor) {
    GetWorld().Part<Engine::Sounds>().PlayAt(audioClip, GetObject()->Position(), volumeFactor, 1, delay);
}

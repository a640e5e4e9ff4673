#pragma once

#include <string>

#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/sound/Sound.h"

namespace Client::Tank {

class GameTank;

// The sound of a tank's engine during a battle: the faster the tank, the louder and higher.
class TankEngineSoundController : public Engine::Component {
public:
    void Initialize();
    void ReplaceEngineSound(const std::string& name); // while a buff pushes the engine
    void RecoverEngnineSound();

protected:
    void OnStart() override;
    void OnEnable() override { Initialize(); }
    void OnDisable() override;
    void OnFrame() override;
    void OnDestroy() override { Use(nullptr); }

private:
    void HotfixHook() {}
    void Use(const Ptr<Engine::Sound>& sound);
    float Speed() const;

    int audioClip = 1; // the tank's own engine in the sound banks
    float currentRate = 0, targetRate = 0;
    float accelerationRate = 2, decelerationRate = 0.75f; // a second
    Engine::Ref<GameTank> tank;
    Ptr<Engine::Sound> soundInstance;
};

} // namespace Client::Tank

using Client::Tank::TankEngineSoundController;

#pragma once

#include <vector>

#include "battle/projectiles/Rocket.h"

namespace Client::UI::Battle {
class BallisticMissileWarnCircle;
}

namespace Client::Battle {

// Flies straight for just so long that its fall then ends on the aimed point, where a circle warns of it.
class BallisticMissile : public Rocket {
public:
    void Launch() override;
    void PlayFX(const Engine::Ref<ParticleFX>& effect) override; // plays it out of sight, too
    void Despawn() override;
    void OnExploed(const Engine::Vector3& point, const Engine::Ref<Engine::Object>& armor,
                   int triangle) override;

    // Seconds of straight flight. The pitch is that of the launcher in degrees, below 0 when it is raised.
    // Not a number when the target lies above the straight line.
    static float CalculateNoGravityTime(const Engine::Vector3& start, const Engine::Vector3& target,
                                        float pitch, float speed);
    // The shortest distance at which it can land, on ground that is so much higher than the launcher.
    static float CalculateNearestRange(float pitch, float speed, float height);

    std::string BoomTankFXName; // on each tank that it catches

protected:
    float Gravity() const override;
    void OnTargetCaught(const Engine::Ref<Engine::Object>& target) override;

private:
    void ShowWarning();

    Engine::Ref<UI::Battle::BallisticMissileWarnCircle> warnCircle;
    std::vector<Engine::Ref<ParticleFX>> playingBoomTankFxs, boomTankFxsQueue;
    float noGravityTime = 0;
    double launchAt = 0; // engine time
};

} // namespace Client::Battle

using Client::Battle::BallisticMissile;

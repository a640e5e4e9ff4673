#pragma once

#include "battle/field/FellingProp.h"

namespace Client::Battle {

// A tree that falls away from the tank or the explosion that hit it, and stays lying.
class TreeTrigger : public FellingProp {
public:
    void Explosion(const Engine::Vector3& place);
    Engine::Routine AutoDestroy(); // takes the tree away after Duration

protected:
    void OnFrame() override;
    void Hit(const Engine::Object& tank) override;

private:
    void Fall(const Engine::Vector3& from, float speed);

    float Duration = 5; // seconds
    Engine::Vector3 rotateAxis{0};
    float velocity = 0; // in units of 12 degrees a second
};

} // namespace Client::Battle

using Client::Battle::TreeTrigger;

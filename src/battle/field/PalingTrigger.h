#pragma once

#include "battle/field/FellingProp.h"

namespace Client::Battle {

// A fence that breaks. Without particles its looks stay as they are.
class PalingTrigger : public FellingProp {
public:
    void PlayDestroyedAnimation(const Engine::Vector3& direction);

protected:
    void OnFrame() override;
    void Hit(const Engine::Object& tank) override { PlayDestroyedAnimation(AwayFrom(tank.Position())); }

private:
    Engine::Ref<Engine::Object> ObjNoraml, ObjDestroy; // whole and broken; the second may be none
};

} // namespace Client::Battle

using Client::Battle::PalingTrigger;

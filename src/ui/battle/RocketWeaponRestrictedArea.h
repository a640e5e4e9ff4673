#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"

namespace Client::UI::Battle {

// The sector on the ground that a rocket weapon reaches. The client itself shows none.
class RocketWeaponRestrictedArea : public Engine::Component {
public:
    static Engine::Ref<RocketWeaponRestrictedArea> Create(); // visible from the start

    void SetData(float radius, float angle); // degrees
    void SetPositionAndRotation(const Engine::Vector3& position, const Engine::Quaternion& rotation);
    void Show(bool show);

private:
    Engine::Ref<Engine::Image> image;
};

} // namespace Client::UI::Battle

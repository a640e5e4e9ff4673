/*
 * Makes the sector from a template, then shapes it by the image's fill and the object's scale.
 */
#include "ui/battle/RocketWeaponRestrictedArea.h"

#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Battle {

Ref<RocketWeaponRestrictedArea> RocketWeaponRestrictedArea::Create() {
    const Ref<Engine::Object> made = ClientUtil::Create("Effect/RocketWeaponRestrictedArea");
    // Callers have to expect null when the template can't be made.
    if (!made) return nullptr;
    made->SetActive(true);
    return made->Get<RocketWeaponRestrictedArea>();
}

void RocketWeaponRestrictedArea::SetData(float radius, float angle) {
    // Half the angle of turn lets the sector open evenly to both sides: an angle of 90 turns the
    // image by 45 and fills a quarter of it.
    image->GetObject()->SetLocalRotation(Engine::FromEuler({-90, 0, angle / 2}));
    image->SetFill(angle / 360);
    // Radius 50 gives scale 1, as for an image 100 across.
    GetObject()->SetLocalScale(Engine::Vector3(2 * radius / 100));
}

void RocketWeaponRestrictedArea::SetPositionAndRotation(const Engine::Vector3& position,
                                                        const Engine::Quaternion& rotation) {
    GetObject()->SetPosition(position);
    GetObject()->SetRotation(rotation);
}

void RocketWeaponRestrictedArea::Show(bool show) {
    if (GetObject()->IsActive() != show) GetObject()->SetActive(show);
}

} // namespace Client::UI::Battle

// What the mode puts on the field: drops and the circles that sides take.

#include "battle/field/CapturePoint.h"
#include "battle/field/DropOutTrigger.h"
#include "battle/objects/VLCreater.h"
#include "engine/physics/Physics.h"
#include "engine/templates/ObjectPool.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::Battle {

using namespace Engine;

namespace {

constexpr float kAboveGround = 2;

// Takes an object from the pool and puts it a little above the ground under the point.
template <class T>
Ref<T> Place(std::string_view pool, std::string_view name, Vector3 position) {
    const Ref<Object> object = World::Current().Part<ObjectPools>()[pool].Spawn(name);
    if (!object) return nullptr;
    ClientExtensions::ResetUI(object);
    if (const auto ground = VLCreater::GroundHeight(position, Layers::kGround))
        position.y = *ground + kAboveGround;
    object->SetPosition(position);
    const Ref<T> found = object->Get<T>();
    return found ? found : object->Add<T>();
}

} // namespace

Ref<DropOutTrigger> VLCreater::CreateItem(const Vector3& position, const Vector3& /*rotation*/,
                                          std::uint32_t objectId, std::int32_t itemId, std::int32_t count) {
    const Ref<DropOutTrigger> drop = Place<DropOutTrigger>("DropOut", "battery01tx", position);
    if (drop) drop->SetDropOutData(objectId, itemId, count, drop->GetObject()->Position());
    return drop;
}

Ref<CapturePoint> VLCreater::CreateCapturePointItem(const Vector3& position, std::int32_t number,
                                                    float radius) {
    const Ref<CapturePoint> circle = Place<CapturePoint>("CapturePool", "capture", position);
    if (circle) circle->SetCapturePointData(number, radius);
    return circle;
}

} // namespace Client::Battle

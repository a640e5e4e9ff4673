#include "battle/NotYet.h"
#include "battle/objects/VLCreater.h"

namespace Client::Battle {

using namespace Engine;

Ref<Object> VLCreater::CreateProjectile(const Vector3&, const Quaternion&, float, std::int64_t, std::int64_t,
                                        std::int32_t, std::int32_t) {
    NotYet("VLCreater.CreateProjectile");
    return nullptr;
}

Ref<Object> VLCreater::CreateBallisticMissile(const Vector3&, const Quaternion&, float, std::int64_t,
                                              std::int64_t, std::int32_t, std::int32_t, const Vector3&) {
    NotYet("VLCreater.CreateBallisticMissile");
    return nullptr;
}

Ref<Object> VLCreater::CreateMissile(const Vector3&, const Quaternion&, float, std::int64_t, std::int64_t,
                                     std::int32_t, std::int32_t, const Vector3&, std::int64_t) {
    NotYet("VLCreater.CreateMissile");
    return nullptr;
}

Ref<Object> VLCreater::CreateSmokeGrenade(const Vector3&, const Quaternion&, std::int64_t, std::int32_t) {
    NotYet("VLCreater.CreateSmokeGrenade");
    return nullptr;
}

} // namespace Client::Battle

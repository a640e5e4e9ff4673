#include "battle/objects/VLCreater.h"

#include "battle/NotYet.h"

namespace Client::Battle {

using namespace Engine;

Ref<Object> VLCreater::CreateGameObject(const Pb::PbGameObject&, bool) {
    NotYet("VLCreater.CreateGameObject");
    return nullptr;
}

Ref<Object> VLCreater::CreateBuilderObject(const Pb::PbGameObject&) {
    NotYet("VLCreater.CreateBuilderObject");
    return nullptr;
}

Vector3 VLCreater::CalculateBornPosition(const Ref<Object>&, const Vector3& position) {
    NotYet("VLCreater.CalculateBornPosition");
    return position;
}

} // namespace Client::Battle

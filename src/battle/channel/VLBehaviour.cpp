/*
 * Links a component to its VLObject and marks that object's call list as outdated when the
 * component is enabled.
 */
#include "battle/channel/VLBehaviour.h"

#include "battle/channel/VLObject.h"
#include "engine/scene/Object.h"

const Engine::Ref<VLObject>& VLBehaviour::tno() const {
    if (!mTNO) mTNO = GetObject()->GetInParents<VLObject>();
    return mTNO;
}

void VLBehaviour::DestroySelf() {
    if (tno()) tno()->DestroySelf();
}

void VLBehaviour::OnEnable() {
    if (tno()) tno()->rebuildMethodList = true;
}

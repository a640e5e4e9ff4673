#pragma once

#include <span>

#include "battle/channel/RemoteCall.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

class VLObject;

// Base of whatever belongs to an object that all clients of a battle know under the same id.
class VLBehaviour : public Engine::Component {
public:
    const Engine::Ref<VLObject>& tno() const; // of this object or the nearest above; looked up once

    virtual void DestroySelf();

    // What other clients can call here; see RemoteCall.
    virtual std::span<const RemoteCall> RemoteCalls() const { return {}; }

protected:
    // Has the object collect its remote calls anew.
    void OnEnable() override;

private:
    mutable Engine::Ref<VLObject> mTNO;
};

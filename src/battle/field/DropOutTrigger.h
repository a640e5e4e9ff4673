#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "engine/physics/Contact.h"
#include "engine/scene/Component.h"

// A drop on the map: as many models above each other as it has units. It tells the battle server which tanks
// of this client drive into it, and stays until the server takes it away.
class DropOutTrigger : public Engine::Component, public Engine::TriggerListener {
public:
    void SetDropOutData(std::uint32_t object, std::int32_t item, std::int32_t count,
                        const Engine::Vector3& place);
    const Engine::Vector3& TriggerPos() const { return pos; }
    void TellWhoIsInside(); // reports them once more
    void HideTrans();       // back into the pool

    void OnTriggerEnter(Engine::Ref<Engine::Collider> other) override;
    void OnTriggerExit(Engine::Ref<Engine::Collider> /*other*/) override {}

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    void AddModel(const std::string& name, std::int32_t index);
    void TakeColors(const Engine::Object& model) const;

    std::uint32_t objectId = 0;
    std::int32_t itemId = 0;
    std::int32_t itemCount = 0;
    Engine::Vector3 pos{0};
    std::int64_t triggerTime = 0; // of the last report, ms on the server's clock
};

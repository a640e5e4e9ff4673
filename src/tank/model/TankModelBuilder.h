#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "data/records/tanks/SubTankPrototype.h"
#include "engine/core/Math.h"
#include "engine/scene/Object.h"

namespace Client {

// Makes the model of a tank at one of its levels: hull, turret and gun. Battles, stages and screens show the
// same one; none, and an error in the log, when there is no such level or no template of its hull. The
// callbacks get it in a later frame, so that a screen can open first, and none in the same cases; they aren't
// called when the host has gone by then.
class TankModelBuilder {
public:
    using Model = Engine::Ref<Engine::Object>;
    using Callback = std::function<void(const Model&)>;

    static Model CreateTankModel(const std::string& tankKey, const SubTankPrototype& tank,
                                 const Engine::Vector3& position, const Engine::Quaternion& rotation);
    static void CreateAsynchronousTankModel(Engine::Component& host, const std::string& tankKey,
                                            const Ptr<SubTankPrototype>& tank,
                                            const Engine::Vector3& position,
                                            const Engine::Quaternion& rotation, const Callback& callback);

    // Of the template of its hull. Summons have nothing else.
    static std::string HullPath(const std::string& tankKey, const SubTankPrototype& tank);

    // With its paint: 0 for the tank's own. Levels count from 1.
    static Model CreateTank(std::int32_t tankId, std::int32_t level, std::int32_t decorationId,
                            const Engine::Vector3& position, const Engine::Quaternion& rotation);
    static void AsyncCreateTank(Engine::Component& host, std::int32_t tankId, std::int32_t level,
                                std::int32_t decorationId, const Engine::Vector3& position,
                                const Engine::Quaternion& rotation, const Callback& callback = nullptr);
};

} // namespace Client

using Client::TankModelBuilder;

#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "data/records/tanks/SubTankPrototype.h"
#include "engine/core/Math.h"
#include "engine/scene/Object.h"

namespace Client {

// Makes the model of a tank at one of its levels: hull, turret and gun. Battles, stages and screens all show
// this model. The result is none, with an error in the log, when there is no such level or no template of the
// hull. The callbacks get it in a later frame, so that a screen can open first. They aren't called when the
// host has gone by then.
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

    // The path of the hull's template. Summons have no other part.
    static std::string HullPath(const std::string& tankKey, const SubTankPrototype& tank);

    // Makes the tank with its paint: decoration 0 is the tank's own. Levels count from 1.
    static Model CreateTank(std::int32_t tankId, std::int32_t level, std::int32_t decorationId,
                            const Engine::Vector3& position, const Engine::Quaternion& rotation);
    static void AsyncCreateTank(Engine::Component& host, std::int32_t tankId, std::int32_t level,
                                std::int32_t decorationId, const Engine::Vector3& position,
                                const Engine::Quaternion& rotation, const Callback& callback = nullptr);
};

} // namespace Client

using Client::TankModelBuilder;

/*
 * Builds a tank's model from templates: the hull comes first, then turret and gun are put on it.
 * CreateTank looks the tank up by id, picks the sub-tank for the level, lets CreateTankModel
 * assemble the parts and paints the result. The two asynchronous methods run the same code later
 * through CallLater on the host. A missing tank or hull template gives a null model, so callers
 * have to test what they get.
 */
#include "tank/model/TankModelBuilder.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/model/TankBuildUpController.h"

namespace Client {

using Engine::Quaternion;
using Engine::Vector3;

namespace {

// The result is tested for null by CreateTank, and a new caller has to do the same.
Ptr<TankPrototype> FindTank(std::int32_t id) {
    return ConfigManager::Instance()->GetItem(id).As<TankPrototype>();
}

} // namespace

// The hull's key name is both folder and file name: tank key "A" with hull "B" gives
// "A/Hulls/B/Prefab/B".
std::string TankModelBuilder::HullPath(const std::string& tankKey, const SubTankPrototype& tank) {
    return Engine::Format("{0}/Hulls/{1}/Prefab/{1}", tankKey,
                          tank.GetComponent(ComponentType::Hull)->Keyname);
}

TankModelBuilder::Model TankModelBuilder::CreateTankModel(const std::string& tankKey,
                                                          const SubTankPrototype& tank,
                                                          const Vector3& position,
                                                          const Quaternion& rotation) {
    const std::string path = HullPath(tankKey, tank);
    const Ptr<Engine::Template> hull = Engine::Template::Load(path);
    if (!hull) {
        Engine::EngineLog::Error("path: {0} not found", path);
        return nullptr;
    }
    // Declared outside the lambda, which fills it by reference. The return below relies on the
    // lambda having run when Together comes back.
    Model model;
    // The hull's components look for turret and gun when they are made.
    Engine::World::Current().Together([&] {
        model = Instantiate(hull, position, rotation);
        const auto parts = model->Add<Tank::TankBuildUpController>();
        parts->EquipTurret(tankKey, tank.GetComponent(ComponentType::Turret)->Keyname);
        parts->EquipGun(tankKey, tank.GetComponent(ComponentType::Gun)->Keyname);
        // This is the key of the tank itself, not of the sub-tank. The hull's template must carry
        // a GameBaseObject.
        model->Get<GameBaseObject>()->ProtoKeyname = tankKey;
    });
    return model;
}

void TankModelBuilder::CreateAsynchronousTankModel(Engine::Component& host, const std::string& tankKey,
                                                   const Ptr<SubTankPrototype>& tank, const Vector3& position,
                                                   const Quaternion& rotation, const Callback& callback) {
    // The capture copies the arguments, because the caller's strings and vectors may be gone when
    // the call comes. The callback must hold a function here, whereas AsyncCreateTank accepts an
    // empty one.
    host.CallLater("CreateAsynchronousTankModel", 0,
                   [=] { callback(CreateTankModel(tankKey, *tank, position, rotation)); });
}

TankModelBuilder::Model TankModelBuilder::CreateTank(std::int32_t tankId, std::int32_t level,
                                                     std::int32_t decorationId, const Vector3& position,
                                                     const Quaternion& rotation) {
    const Ptr<TankPrototype> tank = FindTank(tankId);
    if (!tank) {
        Engine::EngineLog::Error("There is no tank {0}", tankId);
        return nullptr;
    }
    const Model model = CreateTankModel(tank->Keyname, *tank->NearestSubTank(level), position, rotation);
    if (!model) return nullptr;
    const auto looks = model->GetInChildren<Tank::TankFXController>(true);
    // With id 0, or when GetItem returns null, paint stays null and the tank gets its
    // DefaultDecoration below.
    const Ptr<ItemPrototype> paint =
        decorationId ? ConfigManager::Instance()->GetItem(decorationId) : nullptr;
    if (paint)
        looks->SetDecoration(paint);
    else
        looks->SeGeneraltDecoration(tank->DefaultDecoration);
    return model;
}

void TankModelBuilder::AsyncCreateTank(Engine::Component& host, std::int32_t tankId, std::int32_t level,
                                       std::int32_t decorationId, const Vector3& position,
                                       const Quaternion& rotation, const Callback& callback) {
    host.CallLater("AsyncCreateTank", 0, [=] {
        const Model model = CreateTank(tankId, level, decorationId, position, rotation);
        // After a failure the callback still runs, with a null model.
        if (callback) callback(model);
    });
}

} // namespace Client

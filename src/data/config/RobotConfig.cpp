/*
 * Sorts robots and the tanks they may drive into look-up maps while it is constructed, then hands
 * out robots by id or at random. Robots are grouped by mode alone and also by mode together with
 * room level, and the two random draws each use one of these groupings. One draw shuffles a copy
 * of its lists, the other the stored list.
 */
#include "data/config/RobotConfig.h"

#include "data/config/ConfigReader.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common {

RobotConfig::RobotConfig(const RecordList<TankPrototype>& aiTanks) {
    ConfigReader::LoadRobotPrototypes(Robots, RobotByMode, RobotTankById);
    for (const Ptr<TankPrototype>& tank : aiTanks) {
        if (!tank->CanbeRobot) continue;
        AiTankByType[tank->Type()].push_back(tank);
        AiTanks.push_back(tank);
    }
    // The keys are read after the map is complete, so a type with many tanks still appears once.
    for (const auto& [type, tanks] : AiTankByType)
        AiTankTypes.push_back(static_cast<std::int32_t>(type));
    for (const Ptr<BattleRobot>& robot : Robots) {
        _robotById.Set(robot->Id, robot);
        const std::string key = ModelRobots::GetKey(robot->BattleModeId, robot->RoomLevel);
        // The first robot of a mode and room level creates the group, and later ones join it.
        // Look-ups have to build their key with the same GetKey.
        ModelRobots& model = _robotsByModeBattleCnt[key];
        model.Key = key;
        model.ModelId = robot->BattleModeId;
        model.RoomLevel = robot->RoomLevel;
        model.AddRobot(robot);
    }
}

Ptr<BattleRobot> RobotConfig::GetRobot(std::int32_t id) const {
    return Util::GetValueOrDefault(_robotById, id);
}

std::vector<std::string> RobotConfig::GetRobotNames(std::int32_t count) const {
    return Util::Sample(RobotNames, count);
}

const std::unordered_set<TankType>* RobotConfig::GetModelAiTankTypes(std::int32_t modelId,
                                                                     std::int32_t roomLevel) const {
    const ModelRobots* model = _robotsByModeBattleCnt.Find(ModelRobots::GetKey(modelId, roomLevel));
    // The pointer leads into this config's own map, so it must not outlive the config.
    return model ? &model->AiTankTypes : nullptr;
}

RobotConfig::ByType RobotConfig::RandomRobots(std::int32_t modelId, std::int32_t roomLevel) const {
    const ModelRobots* model = _robotsByModeBattleCnt.Find(ModelRobots::GetKey(modelId, roomLevel));
    if (!model) return {};
    // Copying the map keeps the stored order as it is; the robots in the copied lists are still
    // the shared records.
    ByType robots = model->RobotbyType;
    for (auto& [type, list] : robots)
        Util::Shuffle(list);
    return robots;
}

RecordList<BattleRobot> RobotConfig::NewRandomRobots(std::int32_t modelId, std::int64_t count) {
    RecordList<BattleRobot> chosen;
    RecordList<BattleRobot>* robots = RobotByMode.Find(modelId);
    if (!robots) {
        logger->ErrorFormat("GetBattleRobots Failed, invalid modeId:[{0}]", modelId);
        return chosen;
    }
    // This reorders the stored list itself, so the method can't be const. Taking entries from the
    // front afterwards never picks the same entry twice.
    Util::Shuffle(*robots);
    for (const Ptr<BattleRobot>& robot : *robots) {
        if (static_cast<std::int64_t>(chosen.size()) >= count) break;
        // The copy carries just these three fields, and the rest keep their defaults. Setting a
        // field of the copy doesn't change the stored robot.
        const Ptr<BattleRobot> copy = MakePtr<BattleRobot>();
        copy->Id = robot->Id;
        copy->I18NName = robot->I18NName;
        copy->RobotTank = robot->RobotTank;
        chosen.push_back(copy);
    }
    return chosen;
}

} // namespace Corvane::Ironvale::Common

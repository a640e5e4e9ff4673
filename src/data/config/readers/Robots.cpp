// The participants that no player drives, with their tanks, and random names.
#include "data/config/BaseConfigManager.h"
#include "data/config/ConfigReader.h"
#include "data/config/JsonReading.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Protobuf.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// Each entry is [part, property, kind of change, value] and works on what the tank has on this level.
Pb::PbTankModules ReadProperties(const Json& changes, const TankPrototype& tank, std::int32_t level) {
    // Changes are first gathered by part, so that the message gets one module for each type.
    // Entries for types 1, 2 and 1 again give two modules, and the first of them has two
    // properties.
    Pb::PbTankModules modules;
    OrderedMap<std::int32_t, Pb::PbModuleProperty> byType;
    for (const Json& change : changes) {
        const std::int32_t type = JsonWhole(change, 0);
        const std::int32_t id = JsonWhole(change, 1);
        // The base is read from the level in question, so the same change can give different
        // values on different levels. The tank must have that level.
        const float base = tank.GetSubTank(level)->GetProperty(type, id);
        const ModifyValue modify(static_cast<ValueType>(JsonWhole(change, 2)), JsonFloat(JsonAt(change, 3)));
        Pb::PbModuleProperty& module = byType[type];
        module.set_type(type);
        Pb::TankProperty& property = *module.add_properties();
        property.set_id(id);
        // What is stored is the finished value, not the change, so a reader of the message needs
        // no knowledge of the base.
        property.set_value(modify.GetModifyValue(base, base));
    }
    // Copies the gathered modules into the message once they are complete.
    for (const auto& [type, module] : byType)
        *modules.add_modules() = module;
    return modules;
}

// Each seat is [index, crew id, level], so [0, 501, 3] puts crew 501 on level 3 at index 0. The
// crews are appended to those that the tank has.
void ReadCrew(const Json& seats, Pb::PlayerTank& tank) {
    for (const Json& seat : seats) {
        Pb::TankCrew& crew = *tank.add_crews();
        crew.set_index(JsonWhole(seat, 0));
        crew.set_crew_id(JsonWhole(seat, 1));
        crew.set_level(JsonWhole(seat, 2));
    }
}

} // namespace

// Runs in two passes: the first builds robot tanks with their levels, the second builds robots
// that refer to them, so the order can't be turned round. The results are added to the caller's
// collections, which are not cleared first. The tank prototypes must be available from
// BaseConfigManager before the call.
void ConfigReader::LoadRobotPrototypes(RecordList<BattleRobot>& robots,
                                       RecordGroups<BattleRobot>& robotByMode,
                                       RecordsById<RobotTank>& robotTankById) {
    DbWhileRead("SelectRobotProperty", [&](Row& row) {
        const std::int32_t tankId = GetInt(row, "tank_id");
        const Ptr<TankPrototype> prototype = BaseConfigManager::Instance()->GetTank(tankId);
        // Rows for an unknown tank are skipped without a message. If a robot tank loses all its
        // rows this way, the robots that name it are reported in the second pass.
        if (!prototype) return;
        const std::int32_t id = GetInt(row, "robot_id");
        Ptr<RobotTank>& tank = robotTankById[id];
        // Tank and type are set by the first row of an id. Further rows with that id only add
        // levels.
        if (!tank) {
            tank = MakePtr<RobotTank>();
            tank->Id = id;
            tank->TankId = tankId;
            tank->TankType = prototype->Type();
        }
        const Ptr<RobotTankLevel> level = MakePtr<RobotTankLevel>();
        const std::int32_t number = GetInt(row, "level");
        level->Level = number;
        level->DecorationId = GetInt(row, "decoration_id");
        level->BattleTank = MakePtr<Pb::PbBattleTank>();
        Pb::PlayerTank& playerTank = *level->BattleTank->mutable_player_tank();
        // The id of the player tank is that of the robot tank, while the kind of tank goes into
        // the prototype id.
        playerTank.set_id(id);
        playerTank.set_prototype_id(tankId);
        playerTank.set_level(number);
        playerTank.set_decoration(static_cast<std::int32_t>(level->DecorationId));
        ReadCrew(GetList(row, "crew"), playerTank);
        // The changed properties are kept twice: as a message in the level, and serialized inside
        // the battle tank. Without changes the battle tank's field stays unset.
        level->OverridedProperties = ReadProperties(GetList(row, "properties"), *prototype, number);
        if (!level->OverridedProperties.modules().empty())
            level->BattleTank->set_properties(Protobuf::Serialize(level->OverridedProperties));
        tank->SubTanks.push_back(level);
    });
    DbWhileRead("SelectBattleRobots", [&](Row& row) {
        const Ptr<BattleRobot> robot = MakePtr<BattleRobot>();
        robot->Id = GetInt(row, "id");
        robot->I18NName = GetString(row, "name");
        robot->BattleModeId = GetInt(row, "battle_mode_id");
        robot->RoomLevel = GetInt(row, "room_level");
        robot->Cups = GetInt(row, "cups");
        // Zero means a robot without a tank of its own, and such a robot is kept.
        if (const std::int32_t tankId = GetInt(row, "robot_tank_id"); tankId != 0) {
            const Ptr<RobotTank>* tank = robotTankById.Find(tankId);
            // Leaves before the robot is added anywhere, so one with an unknown tank is missing
            // from both the list and the groups by mode.
            if (!tank) return logger->ErrorFormat("robotTankId={0} not found", tankId);
            robot->RobotTank = *tank;
        }
        // The same object goes into the list and into the group of its battle mode.
        robots.push_back(robot);
        robotByMode[robot->BattleModeId].push_back(robot);
    });
}

std::vector<std::string> ConfigReader::LoadRobotNames() {
    std::vector<std::string> names;
    DbWhileRead("SelectRobotNames", [&](Row& row) { names.push_back(GetString(row, "i18n_name")); });
    return names;
}

Ptr<RandomNamePrototype> ConfigReader::LoadRandomNamePrototypes() {
    const Ptr<RandomNamePrototype> names = MakePtr<RandomNamePrototype>();
    DbWhileRead("SelectRandomNamePrototypes", [&](Row& row) {
        // The two columns are independent lists that merely share a table. An empty cell is
        // skipped, so the lists can differ in length and equal positions don't belong together.
        if (std::string name = GetString(row, "sur_name"); !name.empty())
            names->SurName.push_back(std::move(name));
        if (std::string name = GetString(row, "last_name"); !name.empty())
            names->LastName.push_back(std::move(name));
    });
    return names;
}

} // namespace Corvane::Ironvale::Common::Prototype

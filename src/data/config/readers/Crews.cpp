// Crew members with their levels, and equipment.
#include "data/config/ConfigReader.h"
#include "data/config/ItemConfig.h"
#include "data/config/JsonReading.h"
#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common::Prototype {

// Completes crew items that LoadItems created, so ItemDict must be filled first. It also fills
// CrewDict, which LoadSubCrews searches, so that method has to run after this one.
RecordList<CrewPrototype> ConfigReader::LoadCrews(ItemConfig& configManager) {
    return DbReadList("SelectCrews", [&](Row& row) {
        const std::int32_t id = GetInt(row, "id");
        const Ptr<CrewPrototype> crew = Named(configManager.ItemDict, id).As<CrewPrototype>();
        // An item of another class ends the load with an exception, for its row can't be stored in
        // a crew member.
        if (!crew) throw std::invalid_argument("the item is no crew member");
        crew->Nation = GetInt(row, "nation_id");
        crew->Status = GetText(row, "status");
        crew->UpgradeMaterial = GetInt(row, "upgrade_material");
        crew->Keyname = GetText(row, "keyname");
        crew->I18NFeatures = GetText(row, "i18n_features");
        crew->I18NAbstract = GetText(row, "i18n_abstract");
        crew->UnlockSkillStr = GetString(row, "init_skills", "[]");
        configManager.CrewDict.Set(id, crew);
        return crew;
    });
}

RecordList<SubCrewPrototype> ConfigReader::LoadSubCrews(ItemConfig& configManager) {
    return DbReadList("SelectSubCrews", [&](Row& row) {
        const std::int32_t crewId = GetInt(row, "crew_id");
        const Ptr<CrewPrototype>* crew = configManager.CrewDict.Find(crewId);
        // A level of a crew that is not in CrewDict is passed over without a log line. The empty
        // pointer is spelled out with its type because both returns of the lambda must have the
        // same one.
        if (!crew) return Ptr<SubCrewPrototype>();
        // The level is shared by its crew's UpgradeableCrews and the returned list. Both keep the
        // order of the rows; nothing is sorted by level here.
        const Ptr<SubCrewPrototype> level = MakePtr<SubCrewPrototype>();
        level->CrewId = crewId;
        level->Level = GetInt(row, "level");
        level->CrewIcon = GetText(row, "icon");
        level->I18NName = GetString(row, "i18n_name");
        level->I18NDesc = GetString(row, "i18n_desc");
        level->I18NUpgrade = GetString(row, "i18n_upgrade");
        level->Attributes = GetString(row, "attributes", "[]");
        level->UnlockableSkillStr = GetString(row, "unlock_skills", "[]");
        (*crew)->UpgradeableCrews.push_back(level);
        return level;
    });
}

RecordList<EquipmentPrototype> ConfigReader::LoadEquipments(ItemConfig& configs) {
    return DbReadList("SelectEquipments", [&](Row& row) {
        const std::int32_t id = GetInt(row, "id");
        const Ptr<EquipmentPrototype> equipment = Named(configs.ItemDict, id).As<EquipmentPrototype>();
        if (!equipment) throw std::invalid_argument("the item is no equipment");
        // Each entry starts with the slot, followed by the tanks that can use the equipment in it.
        // [2, 101, 102] gives the pairs {2, 101} and {2, 102}.
        for (const Json& entry : GetList(row, "equiped_ships")) {
            const auto slot = static_cast<EquipmentSlotType>(JsonWhole(entry, 0));
            for (std::size_t i = 1; i < entry.size(); ++i) {
                const std::int32_t tankId = JsonWhole(entry, i);
                // Looks in ItemDict, so all items have to be loaded before equipment. An unknown
                // id is logged and left out, and the remaining ids of the entry still count.
                if (configs.ItemDict.Contains(tankId))
                    equipment->UsableEquipedShips.push_back({slot, tankId});
                else
                    logger->ErrorFormat("Load Equipment:{0} 配置了非法坦克：{1}", id, tankId);
            }
        }
        configs.EquipmentDict.Set(id, equipment);
        return equipment;
    });
}

} // namespace Corvane::Ironvale::Common::Prototype

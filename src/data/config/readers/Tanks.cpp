// Tanks with their levels and parts.
#include "data/config/ConfigReader.h"
#include "data/config/ItemConfig.h"
#include "data/records/crews/DecorationPrototype.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// What the tank as a whole is on one level. Its id is "30", the level and the tank's id, written one after
// the other.
Ptr<TankComponentPrototype> GeneralComponent(const SubTankPrototype& level, std::string properties) {
    const Ptr<TankComponentPrototype> general = MakePtr<TankComponentPrototype>();
    // For level 2 of tank 1005 the pieces "30", "2" and "1005" give the id 3021005. It is made up
    // here and comes from no row of the component table, so the digits together must fit the type
    // of the id.
    general->Id = ParseInt("30" + std::to_string(level.Level) + std::to_string(level.TankId));
    general->Type = static_cast<std::int32_t>(ComponentType::General);
    // The name contains the id, which therefore has to be set before: "Tank_General_3021005" for
    // level 2 of tank 1005.
    general->Keyname = "Tank_General_" + std::to_string(general->Id);
    general->PropertieSrc = std::move(properties);
    return general;
}

// Puts a component into both the ordered list and the index by type, and keeps the rule that a
// level has at most one component of a type. When it throws, the list already holds the second
// one, so the level mustn't be used any further.
void AddComponent(SubTankPrototype& level, const Ptr<TankComponentPrototype>& component) {
    level.Components.push_back(component);
    if (!level.ComponentDict.Add(component->ComponentType(), component))
        throw std::invalid_argument("two components are of the type " + std::to_string(component->Type));
}

} // namespace

RecordList<PropertyPrototype> ConfigReader::LoadTankProperties(RecordsById<PropertyPrototype>& dictionary) {
    return DbReadList("SelectTankProperties", [&](Row& row) {
        const Ptr<PropertyPrototype> property = MakePtr<PropertyPrototype>();
        property->Id = GetInt(row, "id");
        property->Keyname = GetText(row, "keyname");
        property->Name = GetText(row, "name");
        property->Type = GetText(row, "type");
        property->DefaultValue = Getfloat(row, "default_value");
        property->Order = GetInt(row, "order");
        property->Hide = GetFlag(row, "hide");
        property->Unit = GetText(row, "unit");
        property->CapacityFactor = Getfloat(row, "capacity_factor");
        property->MaxValue = Getfloat(row, "max");
        property->LargeSmall = GetInt(row, "large_small");
        // The index by id and the returned list share the record.
        dictionary.Set(property->Id, property);
        return property;
    });
}

RecordList<TankNation> ConfigReader::LoadTankNations() {
    return DbReadList("SelectTankNations", [](Row& row) {
        const Ptr<TankNation> nation = MakePtr<TankNation>();
        nation->Id = GetInt(row, "id");
        nation->Keyname = GetText(row, "keyname");
        nation->Name = GetText(row, "name");
        nation->I18NName = GetText(row, "i18n_name");
        return nation;
    });
}

OrderedMap<TankType, Ptr<TankPackagePrototype>> ConfigReader::LoadTankPackagePrototypes() {
    using Type = TankPackageModule::Type;
    OrderedMap<TankType, Ptr<TankPackagePrototype>> packages;
    // Each of the three texts is parsed with the module type it belongs to, so the types and the
    // columns must stay paired. The finished package is filed under its tank type.
    DbWhileRead("SelectTankPackages", [&](Row& row) {
        const Ptr<TankPackagePrototype> package = MakePtr<TankPackagePrototype>();
        package->TankType = GetEnum<TankType>(row, "tank_type");
        package->Attack = TankPackageModule::Parse(Type::Attack, GetText(row, "attack_properties"));
        package->Defense = TankPackageModule::Parse(Type::Defense, GetText(row, "defense_properties"));
        package->Maneuver = TankPackageModule::Parse(Type::Maneuver, GetText(row, "maneuver_properties"));
        packages.Set(package->TankType, package);
    });
    return packages;
}

RecordList<TankPrototype> ConfigReader::LoadTanks(ItemConfig& configManager) {
    // The ids of these items contain that of their tank.
    RecordList<DecorationPrototype> decorations;
    RecordList<BattleExpressionPrototype> expressions;
    // The items must be loaded before the tanks. They are sorted out once, ahead of the query, so
    // that each tank only goes through decorations and expressions and not through all items
    // again.
    for (const Ptr<ItemPrototype>& item : configManager.Items) {
        if (item->IsDecoration()) decorations.push_back(item.As<DecorationPrototype>());
        if (item->IsBattleExpression()) expressions.push_back(item.As<BattleExpressionPrototype>());
    }
    return DbReadList("SelectTanks", [&](Row& row) {
        const std::int32_t id = GetInt(row, "id");
        // No new record is made: the tank is already among the items, and the row adds what only
        // tanks have. Whoever holds the item sees these fields too.
        const Ptr<TankPrototype> tank = Named(configManager.ItemDict, id).As<TankPrototype>();
        // The cast gives an empty pointer when the id belongs to some other kind of item. Stopping
        // here keeps the lines below from writing through it.
        if (!tank) throw std::invalid_argument("the item is no tank");
        tank->Nation = GetInt(row, "nation_id");
        tank->Status = GetText(row, "status");
        tank->UpgradeMaterial = GetInt(row, "upgrade_material");
        tank->Keyname = GetText(row, "keyname");
        tank->CanbeRobot = GetYesNo(row, "can_be_robot");
        tank->ShowInTree = GetYesNo(row, "show_in_tree");
        tank->I18NFeatures = GetText(row, "i18n_features");
        tank->I18NAbstract = GetText(row, "i18n_abstract");
        // The key must match the column name exactly as it is spelled there; changing it on this
        // side alone would break the lookup.
        tank->DefaultDecoration = GetText(row, "defualt_decoration");
        tank->LinkGoodId = GetInt(row, "link_good_id");
        tank->UnlockCrews = GetIntList(row, "unlock_crews");
        // LoadSubTanks finds its tanks in this dictionary, so it has to run after this method.
        configManager.TankDict.Set(id, tank);
        for (const Ptr<DecorationPrototype>& decoration : decorations) {
            // A decoration belongs to a single tank. AiDecorations, filled below, is always a part
            // of Decorations.
            if (decoration->TankId() != id) continue;
            tank->Decorations.push_back(decoration->Id);
            if (decoration->CanAiUse) tank->AiDecorations.push_back(decoration->Id);
        }
        // A tank id of 0 means that the expression fits every tank. With tanks 30 and 31, an
        // expression for 30 goes to the first only and one for 0 goes to both, provided that it
        // can be previewed.
        for (const Ptr<BattleExpressionPrototype>& expression : expressions)
            if ((expression->TankId() == id || expression->TankId() == 0) && expression->CanPreview())
                tank->BattleExpressions.push_back(expression->Id);
        return tank;
    });
}

RecordsById<TankComponentPrototype> ConfigReader::LoadTankComponents() {
    RecordsById<TankComponentPrototype> components;
    DbWhileRead("SelectTankComponents", [&](Row& row) {
        const Ptr<TankComponentPrototype> component = MakePtr<TankComponentPrototype>();
        component->Id = GetInt(row, "id");
        component->Type = GetInt(row, "type");
        component->Name = GetText(row, "name");
        component->Icon = GetString(row, "icon");
        component->Keyname = GetText(row, "keyname");
        component->I18NName = GetText(row, "i18n_name");
        component->I18NDesc = GetText(row, "i18n_desc");
        component->Extend = GetText(row, "extend");
        component->ModuleSrc = GetText(row, "module_properties");
        component->PropertieSrc = GetText(row, "properties");
        row.At("id");
        // Unlike Set, Add reports an id that is already taken. Levels refer to components by id,
        // so a second row with the same id ends in an error instead of leaving two candidates.
        if (!components.Add(component->Id, component)) throw std::invalid_argument("the id is there already");
    });
    return components;
}

// Needs TankDict and TankComponenDict filled. Besides building the list of levels, it extends the
// tanks themselves with their levels and the skills to unlock.
RecordList<SubTankPrototype> ConfigReader::LoadSubTanks(ItemConfig& configManager) {
    return DbReadList("SelectSubTanks", [&](Row& row) {
        const std::int32_t tankId = GetInt(row, "tank_id");
        const Ptr<TankPrototype>* tank = configManager.TankDict.Find(tankId);
        // A level whose tank wasn't loaded gives an empty pointer, and nothing is attached to any
        // tank.
        if (!tank) return Ptr<SubTankPrototype>();
        const Ptr<SubTankPrototype> level = MakePtr<SubTankPrototype>();
        level->TankId = tankId;
        level->Level = GetInt(row, "level");
        level->TankIcon = GetText(row, "icon");
        level->I18NName = GetString(row, "i18n_name");
        level->I18NDesc = GetString(row, "i18n_desc");
        level->I18NUpgrade = GetString(row, "i18n_upgrade");
        level->Grades = GetFloatList(row, "grades");
        // The general component takes its id from TankId and Level, which are set above. It goes
        // in first, so it is always the first entry of Components, and a listed component of the
        // General type would clash with it.
        AddComponent(*level, GeneralComponent(*level, GetText(row, "properties")));
        level->ComponentIds = GetIntList(row, "component_ids");
        // ComponentIds has only the listed ids, without the general component: two ids make three
        // entries in Components. Levels that list the same id share one component object.
        for (const std::int32_t id : level->ComponentIds)
            AddComponent(*level, Named(configManager.TankComponenDict, id));
        const std::vector<std::int32_t> skills = GetIntList(row, "unlock_skills");
        // The skills are a flat list of pairs, each stored together with the level. At level 3,
        // [5,100,6,200] gives {3,5,100} and {3,6,200}. With an odd count the pairs can't be told
        // apart, so none is taken.
        if (skills.size() % 2 == 0)
            for (std::size_t i = 0; i < skills.size(); i += 2)
                (*tank)->UnlockableSkills.push_back({level->Level, skills[i], skills[i + 1]});
        (*tank)->UpgradeableTanks.push_back(level);
        // The tank's UpgradeableTanks holds this same object, in the order of the rows.
        return level;
    });
}

} // namespace Corvane::Ironvale::Common::Prototype

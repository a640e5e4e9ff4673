/*
 * Loads the tables of all that can be owned, in one run of the constructor, and logs counts and
 * times on the way. The readers get the half-built object itself, so they find what earlier steps
 * have stored, and an exception from one of them means that no ItemConfig comes into being. The
 * groupings by family, sub-family and skill are derived from Items later, at their first use.
 */
#include "data/config/ItemConfig.h"

#include "data/config/ConfigReader.h"
#include "data/config/Stopwatch.h"
#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common {

namespace {

// Keeps the order of the list within each group and leaves out items without a sub-family. The
// groups hold pointers to the items of the list, so a change to an item shows in both.
template <class KeyOf>
RecordGroups<ItemPrototype> Grouped(const RecordList<ItemPrototype>& items, KeyOf keyOf) {
    RecordGroups<ItemPrototype> groups;
    for (const Ptr<ItemPrototype>& item : items)
        if (item->SubFamily) groups[keyOf(*item->SubFamily)].push_back(item);
    return groups;
}

// If two materials are for the same skill, the later one counts.
RecordsById<SkillMaterialPrototype> MaterialsBySkill(const ItemConfig& config) {
    RecordsById<SkillMaterialPrototype> materials;
    // Finds nothing when there is no item of this sub-family, and the result is then empty.
    if (const auto* items = config.ItemsBySubFamily->Find(ItemSubFamilyId::SkillMaterial))
        for (const Ptr<ItemPrototype>& item : *items) {
            // Relies on the table: an item of this sub-family has to be a SkillMaterialPrototype
            // with a linked skill.
            const Ptr<SkillMaterialPrototype> material = item.As<SkillMaterialPrototype>();
            materials.Set(material->GetLinkedSkill()->Id, material);
        }
    return materials;
}

} // namespace

// The functions given to the Lazy members run after the constructor. Used before Items is filled,
// they would keep groups of an empty list.
ItemConfig::ItemConfig()
    : UnlockItemPrompts(ConfigReader::LoadUnlockItemPrompts),
      ItemsBySubFamily([this] { return Grouped(Items, [](const ItemSubFamily& of) { return of.Id; }); }),
      ItemsByFamily([this] { return Grouped(Items, [](const ItemSubFamily& of) { return of.FamilyId; }); }),
      MaterialBySkillId([this] { return MaterialsBySkill(*this); }) {
    // Each table needs some of those before it.
    Stopwatch watch;
    Families = ConfigReader::LoadItemFamilies(FamilyDict);
    watch.Lap();
    SubFamilies = ConfigReader::LoadItemSubFamilies(FamilyDict, SubFamilyDict);
    logger->InfoFormat("load Familiy:{0} SubFamily:{1} time:{2}", Families.size(), SubFamilies.size(),
                       watch.Lap());
    TankNations = ConfigReader::LoadTankNations();
    logger->InfoFormat("load TankNations:{0} time:{1}", TankNations.size(), watch.Lap());
    ItemUpgradeCosts = ConfigReader::LoadItemUpgradeCosts();
    logger->InfoFormat("load ItemUpgradeCosts count:{0} time:{1}", ItemUpgradeCosts.size(), watch.Lap());
    // Families, sub-families, nations and upgrade costs are in place for this step. The tank and
    // crew readers below complete items that it creates.
    Items = ConfigReader::LoadItems(*this);
    logger->InfoFormat("load item count:{0}/{1} time:{2}", Items.size(), ItemDict.size(), watch.Lap());
    Tanks = ConfigReader::LoadTanks(*this);
    logger->InfoFormat("load tank count:{0}/{1} time:{2}", Tanks.size(), TankDict.size(), watch.Lap());
    TankComponenDict = ConfigReader::LoadTankComponents();
    logger->InfoFormat("load tank componens:{0} time:{1}", TankComponenDict.size(), watch.Lap());
    SubTanks = ConfigReader::LoadSubTanks(*this);
    logger->InfoFormat("load sub tank count:{0} time:{1}", SubTanks.size(), watch.Lap());
    Crews = ConfigReader::LoadCrews(*this);
    logger->InfoFormat("load crew count:{0}/{1} time:{2}", Crews.size(), CrewDict.size(), watch.Lap());
    SubCrews = ConfigReader::LoadSubCrews(*this);
    logger->InfoFormat("load sub crew count:{0} time:{1}", SubCrews.size(), watch.Lap());
    FixedChests = ConfigReader::LoadFixedChestInfo(*this);
    logger->InfoFormat("load fixed chest count:[{0}] time:{1}", FixedChests.size(), watch.Lap());
    RandomChests = ConfigReader::LoadRandomChestInfo(*this);
    logger->InfoFormat("load random chest count:[{0}] time:{1}", RandomChests.size(), watch.Lap());
    VantaroChests = ConfigReader::LoadVantaroChestPrototypes(*this);
    logger->InfoFormat("load vantaro chest count:[{0}] time:{1}", VantaroChests.size(), watch.Lap());
}

} // namespace Corvane::Ironvale::Common

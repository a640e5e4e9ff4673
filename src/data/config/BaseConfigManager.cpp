/*
 * Holds the one set of game tables and answers look-ups in them. LoadData fills the eager tables
 * in a fixed order, while the Lazy members keep a loader and read or derive their content at first
 * use. A look-up goes to a map by id, searches a list from the front, or uses the rank helpers,
 * which count on lists that ascend by threshold. LoadData must run before the item and battle
 * look-ups, since these dereference ItemConfigMgr and BattleConfigMgr without a test.
 */
#include "data/config/BaseConfigManager.h"

#include <algorithm>

#include "data/config/ConfigReader.h"
#include "data/config/Stopwatch.h"
#include "engine/core/Sandbox.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common {

namespace {

// The holder is made at the first call, so it doesn't depend on the order in which static objects
// of other files are set up. The getter and the setter share it through this reference.
Ptr<BaseConfigManager>& TheInstance() {
    static Ptr<BaseConfigManager> instance;
    return Engine::Sandbox::Own(instance);
}

// The first record of a list with a key.
template <class Record, class Key, class KeyOf>
Ptr<Record> First(const RecordList<Record>& records, const Key& key, KeyOf keyOf) {
    // Searches from the front, so among duplicate keys the record that comes first in the list
    // wins. Records are dereferenced without a test: a list must not hold empty pointers.
    const auto found = std::ranges::find_if(records, [&](const auto& r) { return (*r).*keyOf == key; });
    return found == records.end() ? nullptr : *found;
}

// A miss gives one shared empty list instead of a null, so callers can loop over the result
// directly. A hit is a reference into the groups and lasts only as long as they do.
const RecordList<ItemPrototype>& Group(const RecordGroups<ItemPrototype>& groups, std::int32_t id) {
    static const RecordList<ItemPrototype> none;
    const auto* items = groups.Find(id);
    return items ? *items : none;
}

// The last record whose threshold is not above the value.
template <class Record>
Ptr<Record> Reached(const RecordList<Record>& ranks, std::int32_t value, std::int32_t Record::* threshold) {
    // With thresholds 0, 100 and 300 a value of 99 gives the first record, 100 and 150 the second,
    // and 1000 the third. A value of -1 reaches none of them.
    const auto* rank = Util::GetRank(ranks, value, [&](const auto& r) { return (*r).*threshold; });
    return rank ? *rank : nullptr;
}

// The way back from a rank to a field of its record. A rank is taken as a position counted from 1,
// so the list must hold the ranks in order and without gaps. With three records, rank 2 reads
// index 1, and rank 5 is cut to 3 and reads index 2.
template <class Record>
std::int32_t OfRank(const RecordList<Record>& ranks, std::int32_t rank, std::int32_t Record::* field) {
    // Has to come before the cast below: a negative rank would become a huge unsigned number and
    // pass for the last rank. The test for an empty list keeps the index from wrapping below zero.
    if (ranks.empty() || rank < 1) return 0;
    return (*ranks[std::min(static_cast<std::size_t>(rank), ranks.size()) - 1]).*field;
}

// Wraps a table's default constructor in a plain function that a Lazy member can hold until the
// table is needed.
template <class Table>
Table Read() {
    return Table();
}

// Within a quality the records keep the order of the list. A quality that no record has gets no
// group at all, so a reader must expect a miss.
template <class Record>
RecordGroups<Record> ByQuality(const RecordList<Record>& records) {
    RecordGroups<Record> qualities;
    for (const Ptr<Record>& record : records)
        qualities[record->Quality].push_back(record);
    return qualities;
}

} // namespace

// The loaders are only stored here, not run. Those that capture this look up ItemConfigMgr when
// they are called, so the first use of such a member must come after LoadData has set it.
BaseConfigManager::BaseConfigManager()
    : TaskConfigMgr(Read<TaskConfig>),
      PopupConfigMgr(Read<PopupConfig>),
      RandomNameConfigMgr(Read<RandomNameConfig>),
      LocalPushConfigMgr(Read<LocalPushConfig>),
      TankTree([this] {
          // Works on a copy of the list, so that the erasing leaves the item table whole.
          RecordList<TankPrototype> tanks = ItemConfigMgr->Tanks;
          std::erase_if(tanks, [](const auto& tank) { return !tank->ShowInTree; });
          return tanks;
      }),
      ChestTanks([this] {
          // Starts from TankTree, which is built now if nobody has used it yet. A chest tank must
          // therefore be shown in the tree as well as have the chest origin.
          RecordList<TankPrototype> tanks = *TankTree;
          std::erase_if(tanks, [](const auto& tank) { return tank->Origin != OriginType::Chest; });
          return tanks;
      }),
      ChestQualityTanks([this] { return ByQuality(*ChestTanks); }),
      ChestCrews([this] { return ItemConfigMgr->Crews; }),
      ChestQualityCrews([this] { return ByQuality(*ChestCrews); }),
      NewbieSteps(ConfigReader::LoadNewbieSteps),
      TankPackageByType(ConfigReader::LoadTankPackagePrototypes),
      RobotConfig([this] { return Common::RobotConfig(*TankTree); }),
      RandomNames([this] { return RandomNameConfigMgr->RandomNames; }) {}

const Ptr<BaseConfigManager>& BaseConfigManager::Instance() { return TheInstance(); }

// Also takes null, which is how ConfigManager's Release lets go of the tables.
void BaseConfigManager::InitInstance(Ptr<BaseConfigManager> instance) { TheInstance() = std::move(instance); }

// The instance must be set before this call, because the table readers use it. An exception from a
// reader ends the load at that point and leaves the later tables unset, so the object can't be
// used after a failure.
void BaseConfigManager::LoadData() {
    // Covers the whole load for the last log line, while the second watch is read after each
    // table.
    Stopwatch whole;
    *I18NLanguages; // first of all: it says which language is the default
    Stopwatch watch;
    PlayerRanks = ConfigReader::LoadPlayerRanks();
    logger->InfoFormat("load Player Ranks:{0} time:{1}", PlayerRanks.size(), watch.Lap());
    // Takes the last record as the highest, which holds because the ranks ascend by experience.
    // Without records the limit is 0.
    MaxPlayerExperience = PlayerRanks.empty() ? 0 : PlayerRanks.back()->Experience;
    MilitaryRanks = ConfigReader::LoadMilitaryRanks();
    logger->InfoFormat("load Military Ranks:{0} time:{1}", MilitaryRanks.size(), watch.Lap());
    TankHonorRanks = ConfigReader::LoadTankHonorRanks();
    logger->InfoFormat("load TankHonorRank:{0} time:{1}", TankHonorRanks.size(), watch.Lap());
    ItemConfigMgr = MakePtr<ItemConfig>();
    logger->InfoFormat("load ItemConfigMgr time:{0}", watch.Lap());
    BattleConfigMgr = MakePtr<BattleConfig>();
    logger->InfoFormat("load BattleConfigMgr time:{0}", watch.Lap());
    SeasonConfigMgr = MakePtr<SeasonConfig>();
    logger->InfoFormat("load SeasonConfigMgr time:{0}", watch.Lap());
    GrowthConfig = ConfigReader::LoadGrowthPrototypes();
    logger->InfoFormat("load GrowthConfig time:{0}", watch.Lap());
    RankConfigMgr = MakePtr<RankConfig>();
    logger->InfoFormat("load RankConfigMgr time:{0}", watch.Lap());
    ShopConfigMgr = MakePtr<ShopConfig>();
    logger->InfoFormat("load ShopConfigMgr time:{0}", watch.Lap());
    MarqueeConfigMgr = MakePtr<MarqueeConfig>();
    logger->InfoFormat("load MarqueeConfigMgr time:{0}", watch.Lap());
    logger->InfoFormat("load all config time:{0}", whole.Lap());
}

// For ids that ought to exist: a miss leaves a line in the log. Where an unknown id is an ordinary
// case, TryGetItem does the same look-up silently.
Ptr<ItemPrototype> BaseConfigManager::GetItem(std::int32_t itemId) const {
    const Ptr<ItemPrototype> item = TryGetItem(itemId);
    if (!item) logger->ErrorFormat("GetItem faild, invalid item id:[{0}]", itemId);
    return item;
}

Ptr<ItemPrototype> BaseConfigManager::TryGetItem(std::int32_t id) const {
    return Util::GetValueOrDefault(ItemConfigMgr->ItemDict, id);
}

Ptr<TankPrototype> BaseConfigManager::GetTank(std::int32_t shipid) const {
    return Util::GetValueOrDefault(ItemConfigMgr->TankDict, shipid);
}

Ptr<CrewPrototype> BaseConfigManager::GetCrew(std::int32_t crewId) const {
    return Util::GetValueOrDefault(ItemConfigMgr->CrewDict, crewId);
}

Ptr<TankComponentPrototype> BaseConfigManager::GetComponent(std::int32_t componentId) const {
    return Util::GetValueOrDefault(ItemConfigMgr->TankComponenDict, componentId);
}

Ptr<EquipmentPrototype> BaseConfigManager::GetEquipment(std::int32_t itemId) const {
    return Util::GetValueOrDefault(ItemConfigMgr->EquipmentDict, itemId);
}

// The groups are Lazy, so the first call may have to build them. The result refers to the table's
// own list and must not outlive ItemConfigMgr.
const RecordList<ItemPrototype>& BaseConfigManager::GetItemsBySubFamily(std::int32_t id) const {
    return Group(*ItemConfigMgr->ItemsBySubFamily, id);
}

const RecordList<ItemPrototype>& BaseConfigManager::GetItemsByFamily(std::int32_t familyId) const {
    return Group(*ItemConfigMgr->ItemsByFamily, familyId);
}

Ptr<ItemSubFamily> BaseConfigManager::GetSubFamily(std::int32_t subFamilyId) const {
    return First(ItemConfigMgr->SubFamilies, subFamilyId, &ItemSubFamily::Id);
}

// Matches Keyname, whereas GetSubFamilyByName below matches Name. Both compare the whole text
// exactly, upper and lower case included.
Ptr<ItemSubFamily> BaseConfigManager::GetSubFamilyByKeyName(const std::string& keyName) const {
    return First(ItemConfigMgr->SubFamilies, keyName, &ItemSubFamily::Keyname);
}

Ptr<ItemSubFamily> BaseConfigManager::GetSubFamilyByName(const std::string& name) const {
    return First(ItemConfigMgr->SubFamilies, name, &ItemSubFamily::Name);
}

Ptr<AvatarPrototype> BaseConfigManager::GetAvatar(std::int32_t avatarId) const {
    return First(ItemConfigMgr->HeadPortrait, avatarId, &AvatarPrototype::Id);
}

// The key is the pair of family and quality, which First can't express, hence the loop of its own.
// Should a pair occur twice, the earlier entry wins.
Ptr<ItemUpgradedConfig> BaseConfigManager::GetUpgradeConfig(std::int32_t itemFamilyId,
                                                            std::int32_t quality) const {
    for (const Ptr<ItemUpgradedConfig>& config : ItemConfigMgr->ItemUpgradeCosts)
        if (config->ItemFamilyId == itemFamilyId && config->Quality == quality) return config;
    return nullptr;
}

Ptr<UnlockItemPromptPrototype> BaseConfigManager::GetUnlockItemPrompt(std::int32_t itemId) const {
    return Util::GetValueOrDefault(*ItemConfigMgr->UnlockItemPrompts, itemId);
}

// Takes the id of the skill, not that of the material; ConfigManager's GetSkillMaterialItem goes
// by the item id.
Ptr<SkillMaterialPrototype> BaseConfigManager::GetSkillMaterial(std::int32_t skillId) const {
    const Ptr<SkillMaterialPrototype> material =
        Util::GetValueOrDefault(*ItemConfigMgr->MaterialBySkillId, skillId);
    if (!material) logger->ErrorFormat("GetSkillMaterial failed, invalid skill id:[{0}]", skillId);
    return material;
}

Ptr<TankPackagePrototype> BaseConfigManager::GetTankPackage(TankType type) const {
    return Util::GetValueOrDefault(*TankPackageByType, type);
}

// The keys must run from 1 to the number of chests without a gap, as the count is wrapped into
// that range. With three chests, counts 0, 1 and 2 give keys 1, 2 and 3, and count 3 gives key 1
// again.
std::int32_t BaseConfigManager::GetTokenChestId(std::int32_t alreadyOpenCount) const {
    const OrderedMap<std::int32_t, std::int32_t>& chests = ItemConfigMgr->TokenChestOpen;
    // Without this test the remainder below would divide by zero.
    if (chests.empty()) throw std::out_of_range("no opening gives a chest");
    return chests.At(alreadyOpenCount % static_cast<std::int32_t>(chests.size()) + 1);
}

// Filters a copy, so the caller owns the list and the crew table keeps its other members.
RecordList<CrewPrototype> BaseConfigManager::OriginCrews() const {
    RecordList<CrewPrototype> crews = ItemConfigMgr->Crews;
    std::erase_if(crews, [](const auto& crew) { return crew->Origin != OriginType::Init; });
    return crews;
}

std::vector<std::int32_t> BaseConfigManager::OriginBattleExpressions() const {
    std::vector<std::int32_t> ids;
    for (const Ptr<ItemPrototype>& item : GetItemsBySubFamily(ItemSubFamilyId::BattleExpression))
        if (item->Origin == OriginType::Init) ids.push_back(item->Id);
    return ids;
}

// Parameters are prepared at the first look-up of a battle and stay in its record, so later calls
// skip that work. A battle taken straight from BattleDict may still lack them.
Ptr<BattlePrototype> BaseConfigManager::GetBattle(std::int32_t battleId) const {
    const Ptr<BattlePrototype> battle = Util::GetValueOrDefault(BattleConfigMgr->BattleDict, battleId);
    if (battle && !battle->BattleParameters) battle->InitBattleParameters();
    return battle;
}

Ptr<BattleScenePrototype> BaseConfigManager::GetScene(std::int32_t sceneId) const {
    return Util::GetValueOrDefault(BattleConfigMgr->BattleSceneDict, sceneId);
}

Ptr<BattleModePrototype> BaseConfigManager::GetMode(std::int32_t modeId) const {
    return First(BattleConfigMgr->BattleModes, modeId, &BattleModePrototype::Id);
}

Ptr<BattleModePrototype> BaseConfigManager::GetMode(const std::string& mode) const {
    return First(BattleConfigMgr->BattleModes, mode, &BattleModePrototype::KeyName);
}

Ptr<BattleModeSlotPrototype> BaseConfigManager::GetModeSlotPrototype(std::int32_t slotId) const {
    const Ptr<BattleModeSlotPrototype> slot =
        Util::GetValueOrDefault(BattleConfigMgr->BattleModeSlots, slotId);
    if (!slot) logger->ErrorFormat("GetModeSlotPrototype failed, invalid slot id:[{0}]", slotId);
    return slot;
}

// Returns the Rank field of the record found, while GetPlayerRankExperience goes by position. The
// two only undo each other if the record at index 0 has rank 1, the next one rank 2, and so on.
std::int32_t BaseConfigManager::GetPlayerRank(std::int32_t experience) const {
    const auto rank = Reached(PlayerRanks, experience, &PlayerRankPrototype::Experience);
    return rank ? rank->Rank : 0;
}

Ptr<MilitaryRankPrototype> BaseConfigManager::GetMilitary(std::int32_t cups) const {
    return Reached(MilitaryRanks, cups, &MilitaryRankPrototype::Cups);
}

// Rank 0 stands for too few cups for the first military rank, the case in which GetMilitary gives
// none.
std::int32_t BaseConfigManager::GetMilitaryRank(std::int32_t cups) const {
    const Ptr<MilitaryRankPrototype> rank = GetMilitary(cups);
    return rank ? rank->Rank : 0;
}

std::int32_t BaseConfigManager::GetTankHonorRank(std::int32_t cups) const {
    const auto rank = Reached(TankHonorRanks, cups, &TankHonorPrototype::Cups);
    return rank ? rank->Rank : 0;
}

// Finds the highest step that the cups have reached. GetGrowthPrototype instead needs an exact
// reward id and doesn't look at cups.
Ptr<GrowthPrototype> BaseConfigManager::GetGrowthConfig(std::int32_t mostCups) const {
    return Reached(GrowthConfig, mostCups, &GrowthPrototype::Cups);
}

Ptr<GrowthPrototype> BaseConfigManager::GetGrowthPrototype(std::int32_t rewardId) const {
    return First(GrowthConfig, rewardId, &GrowthPrototype::RewardId);
}

std::int32_t BaseConfigManager::GetPlayerRankExperience(std::int32_t rank) const {
    return OfRank(PlayerRanks, rank, &PlayerRankPrototype::Experience);
}

// Asking for the rank after the last gives the last one's cups again. ConfigManager's
// GetHonorProcess relies on this to notice that there is no next rank.
std::int32_t BaseConfigManager::GetTankHonorRankCups(std::int32_t rank) const {
    return OfRank(TankHonorRanks, rank, &TankHonorPrototype::Cups);
}

std::int32_t BaseConfigManager::GetTankHonorPoint(std::int32_t rank) const {
    return OfRank(TankHonorRanks, rank, &TankHonorPrototype::HonorPoint);
}

} // namespace Corvane::Ironvale::Common

/*
 * Declares the static functions that turn game tables into records. The class declares no data of
 * its own, so each result lives with the caller, as a return value, in a map or in a config object
 * passed by reference. ItemConfig runs the item, tank and crew readers one after another in its
 * constructor and hands itself over half filled, which makes the order of those calls part of the
 * contract. ConfigSettings and some members of ItemConfig instead wrap a reader in a Lazy, so its
 * table is read at the first use and a broken one shows up then.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/config/TableFrame.h"
#include "data/records/LanguageRecords.h"
#include "data/records/NewbieStepPrototype.h"
#include "data/records/battles/BattleLocations.h"
#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattleModeSlotPrototype.h"
#include "data/records/battles/BattlePrototype.h"
#include "data/records/battles/BattleScenePrototype.h"
#include "data/records/chests/ChestPrototypes.h"
#include "data/records/crews/CrewPrototype.h"
#include "data/records/crews/EquipmentPrototype.h"
#include "data/records/items/ItemKinds.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "data/records/notices/NoticeRecords.h"
#include "data/records/ranks/LeaderboardRecords.h"
#include "data/records/ranks/RankRecords.h"
#include "data/records/robots/RobotRecords.h"
#include "data/records/seasons/SeasonRecords.h"
#include "data/records/shops/ShopPrototype.h"
#include "data/records/skills/BuffPrototype.h"
#include "data/records/skills/EffectPrototype.h"
#include "data/records/skills/SkillPrototype.h"
#include "data/records/tanks/TankPrototype.h"
#include "data/records/tanks/TankTables.h"
#include "data/records/tasks/TaskRecords.h"
#include "proto/common.pb.h"

// Stands in the global namespace, unlike the classes declared below; moved into one of theirs, the
// name would mean a different type.
struct ActivityPrototype;

namespace Corvane::Ironvale::Common {

// The names are enough here, as the readers mention these classes just in parameters and return
// types. A source that passes or fills such an object has to include its header.
class BattleConfig;
class ItemConfig;

namespace Prototype {

class ActivityConfig;
class LocalPushConfig;
class MarqueeConfig;
class PopupConfig;
class SeasonConfig;
class ShopConfig;
class TaskConfig;

// Reads each game table into its records. Called by the managers that keep them; every call reads anew. A
// reader that takes a manager or a map fills it, and must be called after those above it in its group. The
// readers stand in readers/, a file for each topic.
class ConfigReader : public TableFrame {
public:
    // Options, languages, texts
    static std::unordered_map<std::string, std::int64_t> LoadOptions();
    static std::unordered_map<std::string, std::string> LoadStringOptions();
    // The result is keyed by names such as en_US. That entry has to be in the table, since
    // ConfigSettings::GetClientLanguageId falls back on it.
    static OrderedMap<std::string, Ptr<I18NLanguagePrototype>> LoadI18NLanguages();
    // Gives the texts of a single language. ConfigSettings passes CurrentLanguageId as it stands
    // at the first use of a text, so the id has to be set before that.
    static std::unordered_map<std::string, std::string> LoadIi18NTranslations(std::int32_t languageId);
    static Pb::I18NLanguage GetI18nLanguage(std::string_view json);

    // Items
    static RecordList<ItemFamily> LoadItemFamilies(RecordsById<ItemFamily>& dict);
    // The families are const here and just looked up, so LoadItemFamilies must have filled them
    // first. The list comes back as the result, while dict receives the records by id.
    static RecordList<ItemSubFamily> LoadItemSubFamilies(const RecordsById<ItemFamily>& familiesDict,
                                                         RecordsById<ItemSubFamily>& dict);
    static Ptr<ItemPrototype> CreateItem(const ItemSubFamily& subFamily); // empty, of the sub-family's kind
    static RecordList<ItemUpgradedConfig> LoadItemUpgradeCosts();
    // ItemConfig assigns the result to Items after the return, so whatever runs inside the call
    // still finds that list empty. Its lazy groups must not be asked for here either, or they
    // would be built from the empty list.
    static RecordList<ItemPrototype> LoadItems(ItemConfig& configManager);
    // ItemConfig doesn't call this in its constructor but at the first use of UnlockItemPrompts.
    static RecordsById<UnlockItemPromptPrototype> LoadUnlockItemPrompts();
    // The three chest readers that take an ItemConfig come last in its constructor, when items,
    // tanks and crew members are in place.
    static RecordList<FixedChestPrototype> LoadFixedChestInfo(ItemConfig& configManager);
    static RecordList<RandomChestPrototype> LoadRandomChestInfo(ItemConfig& configManager);
    static RecordList<VantaroChestPrototype> LoadVantaroChestPrototypes(ItemConfig& configManager);
    // Not called by the constructor of ItemConfig, whose VantaroChestBanks stays empty; the same
    // goes for LoadTokenChestOpen and LoadEquipments.
    static RecordsById<VantaroChestBankPrototype> LoadVantaroChestBanks();
    static OrderedMap<std::int32_t, std::int32_t> LoadTokenChestOpen();

    // Tanks and crew members; readers that take an ItemConfig complete items that it has already
    static RecordList<PropertyPrototype> LoadTankProperties(RecordsById<PropertyPrototype>& dictionary);
    static RecordList<TankNation> LoadTankNations();
    static OrderedMap<TankType, Ptr<TankPackagePrototype>> LoadTankPackagePrototypes();
    // Must follow LoadItems, because the tanks it completes are created there. LoadCrews depends
    // on it in the same way.
    static RecordList<TankPrototype> LoadTanks(ItemConfig& configManager);
    // Takes no ItemConfig and so can't complete anything in one. It is still called before
    // LoadSubTanks, so the components are there when the sub-tanks are read.
    static RecordsById<TankComponentPrototype> LoadTankComponents();
    static RecordList<SubTankPrototype> LoadSubTanks(ItemConfig& configManager);
    static RecordList<CrewPrototype> LoadCrews(ItemConfig& configManager);
    static RecordList<SubCrewPrototype> LoadSubCrews(ItemConfig& configManager);
    static RecordList<EquipmentPrototype> LoadEquipments(ItemConfig& configs);

    // Battles
    static RecordList<BattleScenePrototype> LoadBattleScenes(RecordsById<BattleScenePrototype>& dict);
    static RecordsById<BattleSceneCapture> LoadSceneCatpures();
    // One id can have several zones here, and several locations in the next reader, whereas
    // GetRepawnLocations has one record for an id.
    static OrderedMap<std::int32_t, std::vector<CombatZone>> GetCombatZones();
    static OrderedMap<std::int32_t, std::vector<AiSearchLocation>> GetAiSearchLocations();
    static RecordsById<RespawnLocations> GetRepawnLocations();
    // Unlike ReadLocation, which throws for a short list, this reports one by an empty pointer, so
    // the caller has to test the result before using it.
    static Ptr<Pb::PbLocation> GetPbLocation(const Json& point); // none for a list that is too short
    static RecordList<BattleModePrototype> LoadBattleModes();
    static RecordsById<BattleModeSlotPrototype> LoadBattleModeSlots(BattleConfig& cfgMgr);
    // Scenes, modes and slots come before the battles, so cfgMgr must hold them when this is
    // called.
    static RecordList<BattlePrototype> LoadBattles(BattleConfig& cfgMgr);
    static OrderedMap<BuffId, Ptr<BuffPrototype>> LoadBuffes();
    static RecordsById<SkillPrototype> LoadSkills();
    static RecordsById<EffectPrototype> LoadEffects();
    // Returns nothing because it fills three containers in one call: the plain list, the robots
    // grouped by mode, and the robot tanks by id. The caller owns all three.
    static void LoadRobotPrototypes(RecordList<BattleRobot>& robots, RecordGroups<BattleRobot>& robotByMode,
                                    RecordsById<RobotTank>& robotTankById);
    static std::vector<std::string> LoadRobotNames();
    static Ptr<RandomNamePrototype> LoadRandomNamePrototypes();

    // Progress
    static RecordList<NewbieStepPrototype> LoadNewbieSteps();
    static RecordList<PlayerRankPrototype> LoadPlayerRanks();
    static RecordList<MilitaryRankPrototype> LoadMilitaryRanks();
    static RecordList<TankHonorPrototype> LoadTankHonorRanks();
    static RecordList<TankHonorPointPrototype> LoadTankHonorPointPrototypes();
    static RecordList<GrowthPrototype> LoadGrowthPrototypes();
    static RecordList<SeasonPrototype> LoadSeasonPrototypes(RecordsById<SeasonPrototype>& dict);
    static RecordList<BattlePassLevelPrototype> LoadBattlePassLevelPrototypes(SeasonConfig& config);
    static RecordsById<BattlePassPrototype> LoadBattlePassPrototypes();
    static RecordGroups<SeasonSummarizePrototype> LoadSeasonSummarize();
    // Takes two look-ups, first by a number and then by TaskType. What is found is a list, so
    // rewards that agree in both keys stand side by side and don't replace each other.
    static OrderedMap<std::int32_t, RecordGroups<SeasonWeekTaskReward, TaskType>> LoadSeasonTaskRewards();
    static RecordGroups<TaskReward> LoadTaskRewards();
    static RecordList<SeasonTaskPrototype> LoadTaskPrototypes(TaskConfig& config);
    static RecordList<RankCategoryPrototype>
    LoadRankCategoryPrototypes(RecordsById<RankCategoryPrototype>& dict);
    // An id in dict leads to a list of records, one in proDict to a single record.
    static void LoadRankPrototypes(RecordGroups<RankPrototype>& dict, RecordsById<RankPrototype>& proDict);
    static void LoadRankRewardPrototypes(RecordGroups<RankRewardPrototype>& dict);

    // Shops, activities, notices
    static RecordList<ShopNavigationPrototype> LoadShopNavigationPrototypes();
    static RecordList<ShopPrototype> LoadShopPrototypes(ShopConfig& config);
    // The goods go nowhere but into config, which must have its shops from LoadShopPrototypes by
    // then.
    static void LoadGoodPrototypes(ShopConfig& config);
    // Creates the object that the three activity readers below take by reference, so it comes
    // before them.
    static Ptr<ActivityConfig> LoadActivityConfig();
    static RecordList<ActivityPrototype> LoadActivityPrototypes(ActivityConfig& config);
    static void LoadActivityTaskPrototypes(ActivityConfig& config);
    static void LoadActivitySignPrototypes(ActivityConfig& config);
    static RecordList<PopupPrototype> LoadPopupPrototypes();
    static RecordList<PopupPropertyPrototype> LoadPopupPropertyPrototypes(PopupConfig& config);
    static RecordList<MarqueePrototype> LoadMarquees(MarqueeConfig& config);
    static RecordList<LocalPushPrototype> LoadLocalPushPrototypes(LocalPushConfig& config);

private:
    // "a, b,,c": the words without blanks and empty pieces.
    static std::vector<std::string> GetWords(Row& row, std::string_view field);
    static Ptr<EventCondition> GetCondition(Row& row); // of a task
    static Ptr<SeasonTaskPrototype> GetTask(Row& row); // without its rewards
};

} // namespace Prototype
} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::Prototype::ConfigReader;

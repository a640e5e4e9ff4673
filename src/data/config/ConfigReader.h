#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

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
#include "data/records/tanks/TankPrototype.h"
#include "data/records/tanks/TankTables.h"
#include "data/records/tasks/TaskRecords.h"
#include "proto/common.pb.h"
#include "rules/records/EffectPrototype.h"
#include "rules/records/SkillPrototype.h"

struct ActivityPrototype;

namespace Corvane::Ironvale::Common {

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

// Reads each game table into its records. Called by the managers that keep them; every call reads anew. A reader that
// takes a manager or a map fills it, and needs what stands above it in its group.
class ConfigReader : public TableFrame {
public:
    template <class T>
    using List = std::vector<Ptr<T>>;
    template <class T>
    using ById = OrderedMap<std::int32_t, Ptr<T>>;

    // Options, languages, texts
    static std::unordered_map<std::string, std::int64_t> LoadOptions();
    static std::unordered_map<std::string, std::string> LoadStringOptions();
    static OrderedMap<std::string, Ptr<I18NLanguagePrototype>> LoadI18NLanguages();
    static std::unordered_map<std::string, std::string> LoadIi18NTranslations(std::int32_t languageId);
    static Pb::I18NLanguage GetI18nLanguage(std::string_view json);

    // Items
    static List<ItemFamily> LoadItemFamilies(ById<ItemFamily>& dict);
    static List<ItemSubFamily> LoadItemSubFamilies(const ById<ItemFamily>& familiesDict, ById<ItemSubFamily>& dict);
    static Ptr<ItemPrototype> CreateItem(const ItemSubFamily& subFamily); // empty, of the sub-family's kind
    static List<ItemUpgradedConfig> LoadItemUpgradeCosts();
    static List<ItemPrototype> LoadItems(ItemConfig& configManager);
    static ById<UnlockItemPromptPrototype> LoadUnlockItemPrompts();
    static List<FixedChestPrototype> LoadFixedChestInfo(ItemConfig& configManager);
    static List<RandomChestPrototype> LoadRandomChestInfo(ItemConfig& configManager);
    static List<VantaroChestPrototype> LoadVantaroChestPrototypes(ItemConfig& configManager);
    static ById<VantaroChestBankPrototype> LoadVantaroChestBanks();
    static OrderedMap<std::int32_t, std::int32_t> LoadTokenChestOpen();

    // Tanks and crew members; all but the first two groups complete items
    static List<PropertyPrototype> LoadTankProperties(ById<PropertyPrototype>& dictionary);
    static List<TankNation> LoadTankNations();
    static OrderedMap<TankType, Ptr<TankPackagePrototype>> LoadTankPackagePrototypes();
    static List<TankPrototype> LoadTanks(ItemConfig& configManager);
    static ById<TankComponentPrototype> LoadTankComponents();
    static List<SubTankPrototype> LoadSubTanks(ItemConfig& configManager);
    static List<CrewPrototype> LoadCrews(ItemConfig& configManager);
    static List<SubCrewPrototype> LoadSubCrews(ItemConfig& configManager);
    static List<EquipmentPrototype> LoadEquipments(ItemConfig& configs);

    // Battles
    static List<BattleScenePrototype> LoadBattleScenes(ById<BattleScenePrototype>& dict);
    static ById<BattleSceneCapture> LoadSceneCatpures();
    static OrderedMap<std::int32_t, std::vector<CombatZone>> GetCombatZones();
    static OrderedMap<std::int32_t, std::vector<AiSearchLocation>> GetAiSearchLocations();
    static ById<RespawnLocations> GetRepawnLocations();
    static Ptr<Pb::PbLocation> GetPbLocation(const Json& point); // none for a list that is too short
    static List<BattleModePrototype> LoadBattleModes();
    static ById<BattleModeSlotPrototype> LoadBattleModeSlots(BattleConfig& cfgMgr);
    static List<BattlePrototype> LoadBattles(BattleConfig& cfgMgr);
    static OrderedMap<BuffId, Ptr<BuffPrototype>> LoadBuffes();
    static ById<SkillPrototype> LoadSkills();
    static ById<EffectPrototype> LoadEffects();
    static void LoadRobotPrototypes(List<BattleRobot>& robots,
                                    OrderedMap<std::int32_t, List<BattleRobot>>& robotByMode,
                                    ById<RobotTank>& robotTankById);
    static std::vector<std::string> LoadRobotNames();
    static Ptr<RandomNamePrototype> LoadRandomNamePrototypes();

    // Progress
    static List<NewbieStepPrototype> LoadNewbieSteps();
    static List<PlayerRankPrototype> LoadPlayerRanks();
    static List<MilitaryRankPrototype> LoadMilitaryRanks();
    static List<TankHonorPrototype> LoadTankHonorRanks();
    static List<TankHonorPointPrototype> LoadTankHonorPointPrototypes();
    static List<GrowthPrototype> LoadGrowthPrototypes();
    static List<SeasonPrototype> LoadSeasonPrototypes(ById<SeasonPrototype>& dict);
    static List<BattlePassLevelPrototype> LoadBattlePassLevelPrototypes(SeasonConfig& config);
    static ById<BattlePassPrototype> LoadBattlePassPrototypes();
    static OrderedMap<std::int32_t, List<SeasonSummarizePrototype>> LoadSeasonSummarize();
    static OrderedMap<std::int32_t, OrderedMap<TaskType, List<SeasonWeekTaskReward>>> LoadSeasonTaskRewards();
    static OrderedMap<std::int32_t, List<TaskReward>> LoadTaskRewards();
    static List<SeasonTaskPrototype> LoadTaskPrototypes(TaskConfig& config);
    static List<RankCategoryPrototype> LoadRankCategoryPrototypes(ById<RankCategoryPrototype>& dict);
    static void LoadRankPrototypes(OrderedMap<std::int32_t, List<RankPrototype>>& dict, ById<RankPrototype>& proDict);
    static void LoadRankRewardPrototypes(OrderedMap<std::int32_t, List<RankRewardPrototype>>& dict);

    // Shops, activities, notices
    static List<ShopNavigationPrototype> LoadShopNavigationPrototypes();
    static List<ShopPrototype> LoadShopPrototypes(ShopConfig& config);
    static void LoadGoodPrototypes(ShopConfig& config);
    static Ptr<ActivityConfig> LoadActivityConfig();
    static List<ActivityPrototype> LoadActivityPrototypes(ActivityConfig& config);
    static void LoadActivityTaskPrototypes(ActivityConfig& config);
    static void LoadActivitySignPrototypes(ActivityConfig& config);
    static List<PopupPrototype> LoadPopupPrototypes();
    static List<PopupPropertyPrototype> LoadPopupPropertyPrototypes(PopupConfig& config);
    static List<MarqueePrototype> LoadMarquees(MarqueeConfig& config);
    static List<LocalPushPrototype> LoadLocalPushPrototypes(LocalPushConfig& config);
};

} // namespace Prototype
} // namespace Corvane::Ironvale::Common

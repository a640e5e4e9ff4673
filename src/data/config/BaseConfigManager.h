#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/ActivityConfig.h"
#include "data/config/BattleConfig.h"
#include "data/config/ConfigSettings.h"
#include "data/config/ItemConfig.h"
#include "data/config/NoticeConfigs.h"
#include "data/config/RankConfig.h"
#include "data/config/RobotConfig.h"
#include "data/config/SeasonConfig.h"
#include "data/config/ShopConfig.h"
#include "data/config/TaskConfig.h"
#include "data/records/NewbieStepPrototype.h"
#include "engine/core/Lazy.h"
#include "proto/hotfix.pb.h"

namespace Corvane::Ironvale::Common {

// The way to all game tables. LoadData reads most of them; those that are Lazy wait for their first use. A
// look-up by an unknown id gives none, or an empty list, and where it says "logs", a line in the log. Main
// thread only.
class BaseConfigManager : public ConfigSettings {
public:
    BaseConfigManager();

    // None until it is set. The readers of the tables use it too.
    static const Ptr<BaseConfigManager>& Instance();
    static void InitInstance(Ptr<BaseConfigManager> instance);
    // Throws for a table that can't be read.
    void LoadData();

    // --- items, tanks, crew members

    const RecordsById<ItemPrototype>& ItemDict() const { return ItemConfigMgr->ItemDict; }
    const RecordList<TankPrototype>& Tanks() const { return ItemConfigMgr->Tanks; }
    const RecordList<CrewPrototype>& Crews() const { return ItemConfigMgr->Crews; }
    Ptr<ItemPrototype> GetItem(std::int32_t itemId) const; // logs
    Ptr<ItemPrototype> TryGetItem(std::int32_t id) const;
    bool ContainsItem(std::int32_t id) const { return ItemConfigMgr->ItemDict.Contains(id); }
    Ptr<TankPrototype> GetTank(std::int32_t shipid) const;
    Ptr<CrewPrototype> GetCrew(std::int32_t crewId) const;
    Ptr<TankComponentPrototype> GetComponent(std::int32_t componentId) const;
    Ptr<EquipmentPrototype> GetEquipment(std::int32_t itemId) const;
    const RecordList<ItemPrototype>& GetItemsBySubFamily(std::int32_t id) const;
    const RecordList<ItemPrototype>& GetItemsByFamily(std::int32_t familyId) const;
    Ptr<ItemSubFamily> GetSubFamily(std::int32_t subFamilyId) const;
    Ptr<ItemSubFamily> GetSubFamilyByKeyName(const std::string& keyName) const;
    Ptr<ItemSubFamily> GetSubFamilyByName(const std::string& name) const;
    Ptr<AvatarPrototype> GetAvatar(std::int32_t avatarId) const;
    Ptr<ItemUpgradedConfig> GetUpgradeConfig(std::int32_t itemFamilyId, std::int32_t quality) const;
    Ptr<UnlockItemPromptPrototype> GetUnlockItemPrompt(std::int32_t itemId) const;
    Ptr<SkillMaterialPrototype> GetSkillMaterial(std::int32_t skillId) const; // logs
    Ptr<TankPackagePrototype> GetTankPackage(TankType type) const;
    // The chest that the next opening gives; after the last one the first comes again. Throws
    // std::out_of_range without any.
    std::int32_t GetTokenChestId(std::int32_t alreadyOpenCount) const;
    RecordList<CrewPrototype> OriginCrews() const; // what every player has from the start
    std::vector<std::int32_t> OriginBattleExpressions() const;

    // --- battles

    // Throws std::invalid_argument for broken parameters.
    Ptr<BattlePrototype> GetBattle(std::int32_t battleId) const;
    Ptr<BattleScenePrototype> GetScene(std::int32_t sceneId) const;
    Ptr<BattleModePrototype> GetMode(std::int32_t modeId) const;
    Ptr<BattleModePrototype> GetMode(const std::string& mode) const;              // by key name
    Ptr<BattleModeSlotPrototype> GetModeSlotPrototype(std::int32_t slotId) const; // logs

    // --- ranks; below the first threshold a rank is 0 and a record none. A rank above the last counts as the
    // last.

    std::int32_t GetPlayerRank(std::int32_t experience) const;
    Ptr<MilitaryRankPrototype> GetMilitary(std::int32_t cups) const;
    std::int32_t GetMilitaryRank(std::int32_t cups) const;
    std::int32_t GetTankHonorRank(std::int32_t cups) const;
    Ptr<GrowthPrototype> GetGrowthConfig(std::int32_t mostCups) const;
    Ptr<GrowthPrototype> GetGrowthPrototype(std::int32_t rewardId) const;
    std::int32_t GetPlayerRankExperience(std::int32_t rank) const;
    std::int32_t GetTankHonorRankCups(std::int32_t rank) const;
    std::int32_t GetTankHonorPoint(std::int32_t rank) const;

    // --- changes by the server (TablePatches.cpp)

    // Applies a patch to the tables, whole or not at all. Throws std::invalid_argument for a broken one.
    void UpdateConfig(const Ptr<Pb::PbUpdatePrototypes>& config);
    // Applies the patch's texts again, after I18NTranslations has forgotten them.
    void LoadUpdateTranslations();

    Ptr<ItemConfig> ItemConfigMgr;
    Ptr<BattleConfig> BattleConfigMgr;
    Ptr<SeasonConfig> SeasonConfigMgr;
    Ptr<RankConfig> RankConfigMgr;
    Ptr<ShopConfig> ShopConfigMgr;
    Ptr<MarqueeConfig> MarqueeConfigMgr;
    Ptr<ActivityConfig> ActivityConfigMgr; // none until the server has sent it
    Lazy<TaskConfig> TaskConfigMgr;
    Lazy<PopupConfig> PopupConfigMgr;
    Lazy<RandomNameConfig> RandomNameConfigMgr;
    Lazy<LocalPushConfig> LocalPushConfigMgr;

    RecordList<PlayerRankPrototype> PlayerRanks;
    RecordList<MilitaryRankPrototype> MilitaryRanks;
    RecordList<TankHonorPrototype> TankHonorRanks;
    RecordList<GrowthPrototype> GrowthConfig;
    std::int32_t MaxPlayerExperience = 0;

    Lazy<RecordList<TankPrototype>> TankTree;
    Lazy<RecordList<TankPrototype>> ChestTanks;
    Lazy<RecordGroups<TankPrototype>> ChestQualityTanks;
    Lazy<RecordList<CrewPrototype>> ChestCrews;
    Lazy<RecordGroups<CrewPrototype>> ChestQualityCrews;
    Lazy<RecordList<NewbieStepPrototype>> NewbieSteps;
    Lazy<OrderedMap<TankType, Ptr<TankPackagePrototype>>> TankPackageByType;
    Lazy<Common::RobotConfig> RobotConfig;
    Lazy<Ptr<RandomNamePrototype>> RandomNames;

    Ptr<Pb::PbUpdatePrototypes> UpdatedPrototypes; // the last patch
    RecordsById<ItemPrototype> ReplacedChests;     // the original ones that the patch replaces
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BaseConfigManager;

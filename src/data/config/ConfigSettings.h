#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/config/OptionConfig.h"
#include "data/records/IntTuple.h"
#include "data/records/LanguageRecords.h"
#include "data/records/Settings.h"
#include "engine/core/Lazy.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common {

// What options tune, and the texts of the player's language. Part of BaseConfigManager.
class ConfigSettings {
public:
    ConfigSettings();
    virtual ~ConfigSettings() = default;
    ConfigSettings(const ConfigSettings&) = delete;
    ConfigSettings& operator=(const ConfigSettings&) = delete;

    std::int32_t GetOption(const std::string& keyname, std::int32_t def) const;
    std::string GetStringOption(const std::string& keyname, const std::string& def) const;
    SwitchStatus GetSwitchStatus(SystemSwitch modelSwitch) const;
    bool IsSystemModelOpen(SystemSwitch modelSwitch) const {
        return GetSwitchStatus(modelSwitch) == SwitchStatus::On;
    }
    std::int32_t GetChanageGroupNameCost(std::int32_t updateTimes) const; // after so many earlier changes
    // The id of the game's language for one of the phone; that of en_US when none fits.
    std::int32_t GetClientLanguageId(const std::string& key) const;

    std::string DefaultLanguage;
    std::int32_t CurrentLanguageId = 0; // after a change I18NTranslations has to forget its texts
    Lazy<OrderedMap<std::string, Ptr<I18NLanguagePrototype>>> I18NLanguages; // by key name
    Lazy<std::unordered_map<std::string, std::string>> I18NTranslations;

    // What things are worth, by quality from white on.
    Lazy<std::vector<float>> TankToMaterialFactor;
    Lazy<std::vector<float>> TankToGoldFactor;
    Lazy<std::vector<float>> CrewToMaterialFactor;
    Lazy<std::vector<float>> CrewToGoldFactor;
    Lazy<std::vector<float>> SkillToGoldFactor;
    Lazy<std::vector<float>> DecorationGoldFactor;
    Lazy<std::vector<float>> TankMaterialToGoldFactor;
    Lazy<std::vector<float>> CrewMaterialToGoldFactor;
    Lazy<ItemList> InviteCodeRewards;
    Lazy<ItemList> GrowthFundPrice;
    Lazy<std::vector<std::int32_t>> GroupMemberCups;
    Lazy<std::vector<IntTuple>> GroupChangeNameCosts; // number of changes from which the cost applies, cost
    Lazy<Fcm> FcmConfig;
    Lazy<Common::AdConfig> AdConfig;

private:
    Lazy<OptionConfig> _optionConfig;
    Lazy<std::unordered_map<SystemSwitch, SwitchStatus>> _systemSwitches;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::ConfigSettings;

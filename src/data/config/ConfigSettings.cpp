/*
 * Turns the texts of options into typed settings. The constructor reads no option; it gives each
 * Lazy member a function that fetches and converts the value at its first use. For most settings
 * the way leads from Option through GetStringOption to _optionConfig and then to one of the Read
 * functions, which throw for a wrong form. The getters at the end look things up in what was read.
 * The stored functions hold the address of the object, so it has to stay where it was built.
 */
#include "data/config/ConfigSettings.h"

#include <algorithm>

#include "data/config/ConfigReader.h"
#include "data/config/JsonReading.h"
#include "foundation/logging/Log.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/StringUtils.h"
#include "foundation/util/Util.h"
#include "rules/records/GameTool.h"

namespace Corvane::Ironvale::Common {

namespace {

// Reads a value from an option at its first use. An option whose text is wrong counts as not set.
template <class Read>
auto Option(const ConfigSettings* options, const char* name, const char* otherwise, Read read) {
    // Captures by value because the function outlives this call. The pointers it copies stay
    // valid: name and otherwise are literals, and options is the object that owns the Lazy.
    return [=] {
        try {
            return read(options->GetStringOption(name, otherwise));
        } catch (const std::exception& wrong) {
            logger->ErrorFormat("option {0}: {1}", name, wrong.what());
            // Stands outside the try, so an exception from the default text reaches whoever uses
            // the setting.
            return read(otherwise);
        }
    };
}

// The place in the list is the quality: with [1, 3, 6, 24, 120] the third quality has the factor
// 6. The number of entries isn't checked, and the defaults themselves have one or five.
std::vector<float> ReadFactors(const std::string& option) { return Util::ToFloatList(ParseJsonList(option)); }

std::vector<std::int32_t> ReadNumbers(const std::string& option) {
    return Util::ToIntList(ParseJsonList(option));
}

// Pairs that name no switch or status, and repeated ones, are left out.
std::unordered_map<SystemSwitch, SwitchStatus> ReadSwitches(const std::string& option) {
    std::unordered_map<SystemSwitch, SwitchStatus> switches;
    for (const Json& pair : ParseJsonList(option)) {
        // The size is tested before the elements are touched. Further elements of a pair are
        // ignored.
        const bool isPair = pair.is_array() && pair.size() >= 2 && pair[0].is_string() && pair[1].is_string();
        const auto feature = isPair ? EnumFromText<SystemSwitch>(JsonText(pair[0])) : std::nullopt;
        const auto status = isPair ? EnumFromText<SwitchStatus>(JsonText(pair[1])) : std::nullopt;
        // The insertion comes last in the condition, so it runs for known names alone. It doesn't
        // overwrite: if a feature is listed twice, the first status stays and the second pair is
        // logged.
        if (!feature || !status || !switches.emplace(*feature, *status).second)
            logger->ErrorFormat("option model_switch: {0} is unknown or stands twice", pair.dump());
    }
    return switches;
}

Common::AdConfig ReadAdConfig(const std::string& option) {
    const Json value = ParseJsonObject(option);
    Common::AdConfig config;
    // Both members are required; JsonAt throws if one is missing.
    config.Cd = StringUtils::ParseDuration(JsonText(JsonAt(value, "cd")));
    // DeserializeItems wants text, so the part that is already parsed is written out again.
    config.Rewards = GameTool::DeserializeItems(JsonAt(value, "rewards").dump());
    return config;
}

Fcm ReadFcm(const std::string& option) {
    const Json value = ParseJsonObject(option);
    // The test has to come first, as [] on a const object must not be asked for a member that is
    // absent.
    return {value.contains("shop_random_chest_limit") ? JsonWhole(value["shop_random_chest_limit"]) : 0};
}

// Stricter than ReadSwitches: one pair that is too short or holds no numbers throws, and Option
// then drops the whole list for the default.
std::vector<IntTuple> ReadPairs(const std::string& option) {
    std::vector<IntTuple> pairs;
    for (const Json& pair : ParseJsonList(option))
        pairs.push_back({JsonWhole(pair, 0), JsonWhole(pair, 1)});
    return pairs;
}

} // namespace

ConfigSettings::ConfigSettings()
    : I18NLanguages(ConfigReader::LoadI18NLanguages),
      I18NTranslations([this] { return ConfigReader::LoadIi18NTranslations(CurrentLanguageId); }),
      TankToMaterialFactor(Option(this, "tank_to_material_factor", "[1, 3, 6, 24, 120]", ReadFactors)),
      TankToGoldFactor(Option(this, "tank_to_gold_factor", "[1, 3, 6, 24, 120]", ReadFactors)),
      CrewToMaterialFactor(Option(this, "crew_to_material_factor", "[1, 3, 6, 24, 120]", ReadFactors)),
      CrewToGoldFactor(Option(this, "crew_to_gold_factor", "[1, 8, 40, 200, 1000]", ReadFactors)),
      SkillToGoldFactor(Option(this, "skill_to_gold_factor", "[1, 1.5, 3, 12, 60]", ReadFactors)),
      DecorationGoldFactor(Option(this, "decoration_to_gold_factor", "[1, 1, 2, 8, 40]", ReadFactors)),
      TankMaterialToGoldFactor(Option(this, "tank_material_to_gold_factor", "[1, 1, 1, 1, 1]", ReadFactors)),
      CrewMaterialToGoldFactor(Option(this, "crew_material_to_gold_factor", "[1]", ReadFactors)),
      InviteCodeRewards(Option(this, "invite_code_rewards", "", GameTool::DeserializeItems)),
      GrowthFundPrice(Option(this, "growth_fund_price", "", GameTool::DeserializeItems)),
      GroupMemberCups(Option(this, "group_member_cups_setting", "[]", ReadNumbers)),
      GroupChangeNameCosts(Option(this, "group_update_name_cost", "[]", ReadPairs)),
      FcmConfig(Option(this, "fcm", "{}", ReadFcm)),
      AdConfig(Option(this, "ad_config", "", ReadAdConfig)),
      _optionConfig([] { return OptionConfig(); }),
      _systemSwitches(Option(this, "model_switch", "[]", ReadSwitches)) {}

std::int32_t ConfigSettings::GetOption(const std::string& keyname, std::int32_t def) const {
    return _optionConfig->GetOption(keyname, def);
}

std::string ConfigSettings::GetStringOption(const std::string& keyname, const std::string& def) const {
    return _optionConfig->GetStringOption(keyname, def);
}

SwitchStatus ConfigSettings::GetSwitchStatus(SystemSwitch modelSwitch) const {
    // A feature that model_switch doesn't mention is on, so the option has to list just those with
    // another status.
    return Util::GetValueOrDefault(*_systemSwitches, modelSwitch, SwitchStatus::On);
}

std::int32_t ConfigSettings::GetChanageGroupNameCost(std::int32_t updateTimes) const {
    // With [[1, 100], [3, 300]], a group that has changed its name twice pays 100, and after three
    // changes 300. Where no entry applies the change is free.
    const IntTuple* cost = Util::GetRank(*GroupChangeNameCosts, updateTimes, &IntTuple::Item1);
    return cost ? cost->Item2 : 0;
}

std::int32_t ConfigSettings::GetClientLanguageId(const std::string& key) const {
    // Compares the key with the ClientKeys of a language, not with its name. If two languages list
    // the same key, the one that comes first in the map wins.
    for (const auto& [name, language] : *I18NLanguages)
        if (std::ranges::find(language->ClientKeys, key) != language->ClientKeys.end()) return language->Id;
    return I18NLanguages->At("en_US")->Id;
}

} // namespace Corvane::Ironvale::Common

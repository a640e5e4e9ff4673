#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "data/config/BaseConfigManager.h"
#include "data/records/Enumerations.h"

namespace Client::Manager {

// The game tables with what only the client needs: texts in the player's language and the server's table
// patches.
class ConfigManager : public BaseConfigManager {
public:
    ConfigManager();

    // None until Init has run.
    static const Ptr<ConfigManager>& Instance();
    // Reads the tables and applies the stored patch, unless that is done already. Throws for tables that
    // can't be read; the next call tries again.
    static void Init();
    // Gives the plain rules to every buff that has no handler of the client's own.
    static void RegistBuffHandlers();
    // Registers what the client does for released skills, and which ones it may ask for.
    static void RegistSkillHandlers();
    // Lets the tables go: at the end of the program, and when there are newer ones.
    static void Release();

    // The text of a key with its line breaks; the key itself when it has none.
    std::string GetLocalization(const std::string& key) const;
    // The text as it is stored; empty when the key has none.
    std::string GetSpecialLocalization(const std::string& key) const;
    std::string GetErrorLocalization(std::int32_t error) const;
    std::string GetSkillLevelDesc(const SkillPrototype& skill, std::int32_t level) const;
    // The type is that of a component or module.
    std::string GetModelPropertyName(std::int32_t modelType, std::int32_t propetyId) const;
    bool IsHideProperty(std::int32_t id) const;

    float GetHonorProcess(std::int32_t cups) const; // within the tank's honour rank, 0 to 1
    // None for an unknown id. Throws std::invalid_argument for an item of another kind.
    Ptr<SkillMaterialPrototype> GetSkillMaterialItem(std::int32_t itemId) const;
    std::int32_t GetResourceDistanceByTankType(std::int32_t typeid_) const; // 0 for a type that isn't listed
    bool IsSlidableWeaponType(WeaponType mytype) const { return SlidableWeaponTypes->contains(mytype); }

    // Applies a patch of the server soon and keeps it for the next start. The last of several stays.
    void SetHotfixConfig(const Pb::PbHotfixConfig& hotfixConfig);
    void LoadLocalHotfixConfig();

    std::string HotfixConfigVersion; // of the patch in force, "0" for none
    Lazy<std::unordered_set<WeaponType>> SlidableWeaponTypes;

private:
    Lazy<std::unordered_map<std::int32_t, std::int32_t>> dicTypeDistance; // by tank type
    std::int64_t patchInForce = 0; // its number in the order of arrival
};

} // namespace Client::Manager

using Client::Manager::ConfigManager;

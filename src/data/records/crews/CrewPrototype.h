#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/IntTuple.h"
#include "data/records/Levels.h"
#include "data/records/items/ItemPrototype.h"
#include "data/records/tanks/ModifyValue.h"

namespace Corvane::Ironvale::Common::Prototype {

// A crew member's seat: the sub-family of his item.
enum class CrewType : std::int32_t { CrewConductor = 70, CrewGunner = 71, CrewDriver = 72, CrewLoader = 73 };

// One level of a crew member. Skill and changes are read from the table's texts when somebody first asks.
struct SubCrewPrototype {
    // Skill id and skill level; none when the level has no skill. Throws std::invalid_argument when the text
    // is wrong.
    Ptr<IntTuple> UnlockableSkill() const;
    const std::vector<PropertyModifier>& Modifiers() const; // none, and a line in the log, for a wrong text

    std::int32_t CrewId = 0;
    std::int32_t Level = 0;
    std::string CrewIcon;
    std::string I18NName;
    std::string I18NDesc;
    std::string I18NUpgrade;
    std::string Attributes;
    std::string UnlockableSkillStr;

private:
    void InitSkill() const;
    void InitAttributes() const;

    mutable Ptr<IntTuple> unlockableSkill;
    mutable Ptr<std::vector<PropertyModifier>> modifiers;
};

class CrewPrototype : public ItemPrototype {
public:
    CrewType Type() const { return static_cast<CrewType>(SubFamily->Id); }
    // The level at which his skill unlocks and its id; none for a crew member without a skill. Throws
    // std::invalid_argument when the table's text is wrong.
    Ptr<IntTuple> UnlockSkillLevel() const;
    // Levels count from 1. Throws std::out_of_range for one that isn't there.
    Ptr<SubCrewPrototype> GetSubCrew(std::int32_t level) const;
    // For levels that services name: for an unknown one these give the nearest.
    const Ptr<SubCrewPrototype>& NearestSubCrew(std::int32_t level) const {
        return NearestLevel(UpgradeableCrews, level);
    }
    const std::string& GetI18NName(std::int32_t level) const { return NearestSubCrew(level)->I18NName; }
    const std::string& GetI18NDesc(std::int32_t level) const { return NearestSubCrew(level)->I18NDesc; }
    // The crew level that brings the skill one level above this one; 0 when none does.
    std::int32_t GetUpgradeSkillLevel(std::int32_t skillLevel) const;

    std::int32_t Nation = 0;
    std::string Status;
    std::int32_t UpgradeMaterial = 0; // item id
    std::string I18NAbstract;
    std::string I18NFeatures;
    std::string Keyname;
    std::string UnlockSkillStr;
    std::vector<Ptr<SubCrewPrototype>> UpgradeableCrews; // level 1 first

private:
    void InitUnlockSkillLevel() const;

    mutable Ptr<IntTuple> unlockSkillLevel;
};

// No table fills it.
struct CrewNation {
    std::int32_t Id = 0;
    std::string Keyname;
    std::string Name;
    std::string I18NName;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::CrewNation;
using Corvane::Ironvale::Common::Prototype::CrewPrototype;
using Corvane::Ironvale::Common::Prototype::CrewType;
using Corvane::Ironvale::Common::Prototype::SubCrewPrototype;

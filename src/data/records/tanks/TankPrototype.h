#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/Levels.h"
#include "data/records/items/ItemPrototype.h"
#include "data/records/tanks/SubTankPrototype.h"
#include "data/records/tanks/TankTypes.h"

namespace Corvane::Ironvale::Common::Prototype {

struct UnlockableSkillInfo {
    std::int32_t TankLevel = 0;
    std::int32_t SkillPos = 0; // its slot
    std::int32_t SkillId = 0;
};

class TankPrototype : public ItemPrototype {
public:
    TankType Type() const { return static_cast<TankType>(SubFamily->Id); }
    // Levels count from 1. Throws std::out_of_range for one that the tank doesn't have.
    Ptr<SubTankPrototype> GetSubTank(std::int32_t level) const;
    // For levels that services name: for an unknown one these give the nearest.
    const Ptr<SubTankPrototype>& NearestSubTank(std::int32_t level) const {
        return NearestLevel(UpgradeableTanks, level);
    }
    const std::string& GetI18NName(std::int32_t level) const { return NearestSubTank(level)->I18NName; }
    const std::string& GetI18NDesc(std::int32_t level) const { return NearestSubTank(level)->I18NDesc; }
    // The skills that the tank has from level 1 on; 0 when its first skill comes later.
    std::int32_t GetInitSkillId() const;
    std::vector<std::int32_t> GetInitSkillIds() const;

    std::int32_t Nation = 0;
    std::string Status;
    bool CanbeRobot = false;
    bool ShowInTree = false;
    std::int32_t UpgradeMaterial = 0; // item id
    std::string I18NAbstract;
    std::string I18NFeatures;
    std::string Keyname; // folder of its model
    std::string DefaultDecoration;
    std::int32_t LinkGoodId = 0;
    std::vector<std::int32_t> Decorations;   // item ids
    std::vector<std::int32_t> AiDecorations; // those of them that computer players use
    std::vector<std::int32_t> UnlockCrews;   // the crew types that have a seat
    std::vector<std::int32_t> BattleExpressions;
    std::vector<UnlockableSkillInfo> UnlockableSkills;   // by rising level
    std::vector<Ptr<SubTankPrototype>> UpgradeableTanks; // level 1 first
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::TankPrototype;
using Corvane::Ironvale::Common::Prototype::UnlockableSkillInfo;

/*
 * Turns the server's text options into the tables and limits by which hits are worked out. Init
 * hands the work to ReadOptions, which goes through the shell types first, then the single numbers
 * and the collision pairs, with a small parser for each shape of text. A shell whose option is
 * empty gets no table entry; the other values have defaults written here. An error on the way is
 * logged and passed on to the caller.
 */
#include "data/config/BaseConfigManager.h"
#include "engine/core/Math.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Json.h"
#include "foundation/util/Util.h"
#include "rules/hits/BattleCalculator.h"

namespace Corvane::Ironvale::Common {

namespace {

std::string Option(const std::string& name, const std::string& otherwise = {}) {
    return BaseConfigManager::Instance()->GetStringOption(name, otherwise);
}

std::vector<float> Numbers(const std::string& name, const std::string& otherwise = {}) {
    return Util::ToFloatList(std::string_view(Option(name, otherwise)));
}

float Number(const std::string& name, const std::string& otherwise) {
    return Json::parse(Option(name, otherwise)).get<float>();
}

BattleCalculator::CollisionDamageParams Collision(const std::string& name, const std::string& otherwise) {
    // The threshold speed comes first, then the divisor: "[2, 10]" means no harm below a speed of
    // 2 and a tenth of the raw damage from there on. With fewer than two numbers at() throws.
    const std::vector<float> numbers = Numbers(name, otherwise);
    return {numbers.at(0), numbers.at(1)};
}

// [[component, factor by BreakdownType...], ...]
BattleCalculator::DamageParams Factors(const std::string& text) {
    BattleCalculator::DamageParams params;
    for (const Json& list : Json::parse(text)) {
        std::vector<float> numbers = Util::ToFloatList(list);
        const auto component = static_cast<ComponentType>(Engine::ToInteger(numbers.at(0)));
        // With the component taken off the front, the index is the BreakdownType: [3, 1, 0.5]
        // becomes component 3 with factor 1 for type 0 and 0.5 for type 1. A component listed
        // twice keeps its last list.
        numbers.erase(numbers.begin());
        params.DamamageFactorsByComp[component] = {component, std::move(numbers)};
    }
    return params;
}

} // namespace

void BattleCalculator::Init() {
    try {
        ReadOptions();
    } catch (const std::exception& error) {
        logger->ErrorFormat("Init Battle Calculator:{0}-{1}", error.what(), typeid(error).name());
        throw;
    }
}

void BattleCalculator::ReadOptions() {
    const std::pair<ShellType, const char*> shells[] = {
        {ShellType::KineticShell, "kinetic"},
        {ShellType::ExplosiveShell, "explosive"},
        {ShellType::RangeShell, "range"},
    };
    for (const auto& [shell, name] : shells) {
        if (const std::string text = Option(name + std::string("_damage_params")); !text.empty()) {
            logger->Error(text);
            _damageParamsByType[shell] = Factors(text);
        }
        if (shell == ShellType::RangeShell) continue; // it can't ricochet
        const std::vector<float> ricochet = Numbers(name + std::string("_jumpbomb_params"));
        // Without an entry the shell never ricochets. An entry needs three numbers in this order:
        // angle, percent, ratio.
        if (!ricochet.empty())
            _jumpbombParams[shell] = {Engine::ToInteger(ricochet.at(0)), Engine::ToInteger(ricochet.at(1)),
                                      ricochet.at(2)};
    }
    _minRangeFactor = Number("min_range_damage_factor", "0.2");
    _temmateDamageFactor = Number("temmate_damage_factor", "0.1");
    _collisionDamage = Collision("collision_damage_params", "[2, 10]");
    _collisionSuspensionDamage = Collision("collision_suspensiondamage_params", "[2, 1.5]");
}

} // namespace Corvane::Ironvale::Common

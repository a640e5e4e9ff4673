/*
 * Keeps the player's luck for each random chest and works out the odds shown for a chest. Records
 * come in whole through SetChestData, and ChangeLucky then adjusts the luck in them. For the odds,
 * JudgeType first drops outputs of which the player already owns everything, using his tanks,
 * crews and items. GetChestProbability shares the dropped weight among the rest, applies the luck
 * and gives what remains to gold material, and GetAllChestProbability turns the result into texts.
 */
#include "session/player/shop/ChestData.h"

#include <algorithm>
#include <cmath>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "foundation/util/Numbers.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"

namespace {

constexpr std::int32_t kLastOutput = static_cast<std::int32_t>(ChestOutputType::BattlePassExp);
// A float, so that dividing a weight by it gives a fraction.
constexpr auto kTotal = static_cast<float>(RandomChestPrototype::TotalWeight);

// The player's record of a chest; none before he has opened one.
Ptr<Pb::PlayerRandomChest> Find(const RecordList<Pb::PlayerRandomChest>& chests, std::int32_t id) {
    return FindRecord(chests, [&](const auto& chest) { return chest->random_chest_id() == id; });
}

float FourDecimals(float chance) { return std::round(chance * 10'000) / 10'000; }

// Whether the player owns everything of this quality that comes from chests.
template <class T, class IsOwned>
bool IsComplete(const RecordList<T>& all, std::int32_t quality, const IsOwned& isOwned) {
    // Also true when no record of this quality comes from chests, so an output with nothing behind
    // it is dropped as well.
    return std::ranges::none_of(all, [&](const Ptr<T>& one) {
        return one->Origin == OriginType::Chest && one->Quality == quality && !isOwned(one->Id);
    });
}

bool HasSkillToLearn(const TankEntity& tank) {
    const Ptr<TankPrototype> prototype = tank.Prototype();
    return prototype &&
           std::ranges::any_of(prototype->UnlockableSkills, [&](const UnlockableSkillInfo& skill) {
               // Skills listed for level 1 are left out. Any other counts once the tank has
               // reached its level and it isn't unlocked yet.
               return skill.TankLevel != 1 && skill.TankLevel <= tank.Level() &&
                      !tank.SkillIsUnlock(skill.SkillId);
           });
}

bool HasDecorationToGet(const TankEntity& tank) {
    const Ptr<TankPrototype> prototype = tank.Prototype();
    return prototype && std::ranges::any_of(prototype->Decorations, [](std::int32_t id) {
               const Ptr<ItemPrototype> decoration = ConfigManager::Instance()->TryGetItem(id);
               return decoration && decoration->Origin == OriginType::Chest &&
                      PlayerData::Instance().ItemEntities->GetItemCount(id) == 0;
           });
}

// False for a player without tanks, so JudgeType then reports skills and decorations as not to be
// had.
bool AnyTank(bool (*test)(const TankEntity&)) {
    return std::ranges::any_of(PlayerData::Instance().ItemEntities->TankDict(),
                               [&](const auto& entry) { return test(*entry.second); });
}

} // namespace

void ChestData::SetChestData(const Ptr<Pb::PlayerRandomChests>& chests) {
    // Without a message the records stay as they were; an empty message clears them.
    if (chests) myRandomListChest = PartsOf(chests, chests->mutable_chests());
}

void ChestData::ChangeLucky(const Pb::ItemChanged& changed) {
    for (const Pb::RandomChestChanged& change : changed.random_chests()) {
        Ptr<Pb::PlayerRandomChest> chest = Find(myRandomListChest, change.chest_id());
        if (!chest) {
            chest = MakePtr<Pb::PlayerRandomChest>();
            chest->set_random_chest_id(change.chest_id());
            chest->set_open_count(change.open_count_alter());
            myRandomListChest.push_back(chest);
        }
        // The message carries a difference, not the new value, and luck never falls below 0: 5
        // changed by -8 gives 0. A record just made starts from 0.
        chest->set_lucky(std::max(0, SaturatingSum(chest->lucky(), change.lucky_alter())));
    }
}

std::int32_t ChestData::GetLucky(const RandomChestPrototype& chest) const {
    const Ptr<Pb::PlayerRandomChest> own = Find(myRandomListChest, chest.Id);
    return own ? own->lucky() : 0;
}

bool ChestData::JudgeType(ChestOutputType type) {
    const PlayerData& player = PlayerData::Instance();
    const auto number = static_cast<std::int32_t>(type);
    // The numbers of the outputs follow the qualities: a tank's quality is its number less 1, a
    // crew's is its number less 6. The order of ChestOutputType must therefore stay in step with
    // the quality values.
    if (type >= ChestOutputType::WhiteTank && type <= ChestOutputType::OrangeTank)
        return IsComplete(*ConfigManager::Instance()->TankTree, number - 1,
                          [&](std::int32_t id) { return player.ItemEntities->TankDict().Contains(id); });
    if (type >= ChestOutputType::WhiteCrew && type <= ChestOutputType::OrangeCrew)
        return IsComplete(ConfigManager::Instance()->Crews(), number - 6, [&](std::int32_t id) {
            return player.CrewData->GetPlayerCrewDataById(id) != nullptr;
        });
    if (type == ChestOutputType::Skill) return !AnyTank(HasSkillToLearn);
    if (type == ChestOutputType::Decoration) return !AnyTank(HasDecorationToGet);
    // Every other output can be won without end and is never dropped.
    return false;
}

ChestData::Chances ChestData::GetChestProbability(const RandomChestPrototype& chest) {
    // The member is filled anew for each chest, so nothing of the previous one may be left in it.
    outputWeightDic.Clear();
    std::int64_t removed = 0;
    for (const Ptr<ChestOutput>& output : chest.SpecialOutputs1) {
        if (output->Weight < 1) continue;
        if (JudgeType(output->Type))
            removed += output->Weight;
        else
            outputWeightDic.Set(output->Type, output->Weight);
    }

    const auto lucky = static_cast<float>(GetLucky(chest));
    const std::int64_t kept = RandomChestPrototype::TotalWeight - removed;
    Chances chances;
    float rest = 1;
    for (const auto& [type, weight] : outputWeightDic) {
        auto value = static_cast<float>(weight);
        if (chest.WeightRepartition) {
            // The dropped weight is divided in proportion to each weight, rounded down. With
            // weight 300, 1000 removed and 9000 kept, the share is 33. Nothing kept would mean a
            // division by zero, hence the check.
            const std::int64_t share = kept == 0 ? 0 : weight * removed / kept;
            // The search always succeeds, because the types in outputWeightDic were taken from
            // this same list. That is why the result is used without a check.
            const auto output = std::ranges::find(chest.SpecialOutputs1, type,
                                                  [](const Ptr<ChestOutput>& one) { return one->Type; });
            // Luck can raise a chance but never lower it. With parameters 0.01 and 0.5, a luck of
            // 20 gives 0.7, which counts as 1, and a luck of 100 gives 1.5.
            value = static_cast<float>(weight + share) *
                    std::max(1.0f, (*output)->LuckyParams1 * lucky + (*output)->LuckyParams2);
        }
        const float chance = FourDecimals(value / kTotal);
        chances.Set(type, chance);
        // The rounded chance is subtracted, so that the numbers shown add up to 1.
        rest -= chance;
    }
    chances.Set(ChestOutputType::GoldMaterial, FourDecimals(rest));
    return chances;
}

std::vector<std::string> ChestData::GetAllChestProbability(const RandomChestPrototype& chest) {
    const Chances chances = GetChestProbability(chest);
    std::vector<std::string> texts;
    for (std::int32_t type = 0; type <= kLastOutput; ++type) {
        const float* chance = chances.Find(static_cast<ChestOutputType>(type));
        // The position in the list is the output's number, so types without a chance need a text,
        // too. A remainder below 0 is shown as 0: 0.125 gives 12.50%, -0.02 gives 0.00%.
        texts.push_back(chance ? Engine::Format("{0:#0.00}%", std::max(0.0f, *chance * 100)) : "0%");
    }
    return texts;
}

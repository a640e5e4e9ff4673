#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/chests/ChestOutputs.h"
#include "data/records/items/ItemList.h"
#include "data/records/items/ItemPrototype.h"

namespace Corvane::Ironvale::Common::Prototype {

// A chest that always gives the same.
class FixedChestPrototype : public ItemPrototype {
public:
    enum class FixedChestType : std::int32_t { Normal = 1, SimpleShow = 2 };

    // The content is read from the table's text at the first call, which throws std::invalid_argument if it
    // is wrong.
    const ItemList& Items() const;
    const ItemList& Open() const { return Items(); }

    FixedChestType Type{};
    std::string I18NChestDetail;
    mutable std::string ItemStr;

private:
    mutable ItemList items;
};

// A chest that gives something of each kind of output, by weight and luck.
class RandomChestPrototype : public ItemPrototype {
public:
    enum class ShowType : std::int32_t { Normal = 1, SimpleShow = 2 };
    static constexpr std::int32_t TotalWeight = 100'000;

    std::string I18NChestDetail;
    ShowType Show{};
    bool WeightRepartition = false;
    bool HasLucky = false;
    std::int32_t AddLucky = 0;
    std::vector<std::int32_t> ExcludeTanks;
    std::int32_t OutputCount = 0;
    std::int32_t SpecialCount = 0;
    OrderedMap<ChestOutputType, Ptr<ChestOutput>> Outputs;
    std::vector<Ptr<ChestOutput>> SpecialOutputs1; // tanks, crew members, skill, decoration
    std::vector<Ptr<ChestOutput>> SpecialOutputs2; // credits, token doublers, pass experience
};

struct VantaroDrawRule {
    std::int32_t BankId = 0;
    std::int32_t Number = 0;
};

// A chest that gives items drawn from banks.
class VantaroChestPrototype : public ItemPrototype {
public:
    RandomChestPrototype::ShowType Show{};
    std::string I18NChestDetail;
    std::vector<VantaroDrawRule> DrawRules; // no table fills it
};

struct VantaroChestBankItem {
    std::int32_t ItemId = 0;
    std::int32_t ItemValue = 0;
    std::int32_t Weight = 0;
    std::int32_t DisableCount = 0;
    std::int32_t HitCount = 0;
    ItemList Items1;
    ItemList Items2;
    ItemList Items3;
};

struct VantaroChestBankPrototype {
    std::int32_t Id = 0;
    std::vector<VantaroChestBankItem> Items;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::FixedChestPrototype;
using Corvane::Ironvale::Common::Prototype::RandomChestPrototype;
using Corvane::Ironvale::Common::Prototype::VantaroChestBankItem;
using Corvane::Ironvale::Common::Prototype::VantaroChestBankPrototype;
using Corvane::Ironvale::Common::Prototype::VantaroChestPrototype;
using Corvane::Ironvale::Common::Prototype::VantaroDrawRule;

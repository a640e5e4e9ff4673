/*
 * Describes a decoration item, whose kind and tank follow from its ids, while its flags and
 * modifiers are there once InitialData has run.
 */
#pragma once

#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "data/records/tanks/ModifyValue.h"

namespace Corvane::Ironvale::Common::Prototype {

enum class DecorationType : std::int32_t { Skin = 60, Appearance = 61 };

// Changes a tank's looks, and some of its properties.
class DecorationPrototype : public ItemPrototype {
public:
    void InitialData() override;

    // Casts without a check: SubFamily must be set, and an id other than 60 or 61 gives a value
    // without an enumerator.
    DecorationType Type() const { return static_cast<DecorationType>(SubFamily->Id); }
    // The last four digits of the item id: 60022000 gives tank 2000.
    std::int32_t TankId() const { return Id % 10'000; }

    bool CanPreview = false;
    bool CanAiUse = false;
    bool IsCommon = false;
    std::vector<PropertyModifier> Modifiers;

private:
    void GetSplitExtra();
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::DecorationPrototype;
using Corvane::Ironvale::Common::Prototype::DecorationType;

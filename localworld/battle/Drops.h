#pragma once

#include <cstdint>
#include <map>

#include "data/records/items/ItemKinds.h"
#include "localworld/battle/BattleField.h"

namespace LocalWorld {

// What lies on the field for the first tank that drives over it: energy, and things that help for a while.
// Some time after one was taken, another one appears.
class Drops {
public:
    explicit Drops(BattleField& field) : field(field) {}

    void Begin(); // does nothing in a battle without drops
    void PickUp(Fighter& fighter, std::uint32_t object);
    // In a storm the victim leaves some of his energy behind. Called after the clients were told of his
    // death.
    void OnDeath(const Fighter& victim);
    Pb::PbItemObjects Lying() const;

private:
    bool IsStorm() const { return field.prototype->StormCircleConfig != nullptr; }
    void AddNext(); // where the storm hasn't come yet
    void Show(std::int32_t item, std::int32_t count, const Pb::PbLocation& place,
              Pb::PbItemObject::CreateReason reason);
    void Gain(Fighter& fighter, std::int32_t energy);
    void TellPoints(const Fighter& fighter) const;
    // Each buff is a BuffId with its numbers.
    void Give(const Fighter& fighter, const std::vector<std::vector<float>>& buffs, float strength = 1);

    BattleField& field;
    std::map<std::uint32_t, Pb::PbItemObject> lying;
    std::uint32_t lastObject = 0;
    std::int32_t made = 0; // by the field, not by deaths
};

} // namespace LocalWorld

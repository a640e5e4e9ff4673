#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/chests/ChestPrototypes.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/chest.pb.h"
#include "proto/inventory.pb.h"

// The player's luck with random chests, and the odds that it gives him. They are only shown: the server draws
// the rewards. Main thread only.
class ChestData {
public:
    using Chances = OrderedMap<ChestOutputType, float>; // shares of 1, with four decimals

    void SetChestData(const Ptr<Pb::PlayerRandomChests>& chests);
    void ChangeLucky(const Pb::ItemChanged& changed);
    std::int32_t GetLucky(const RandomChestPrototype& chest) const;

    // The chances of what the player can still get. Gold material has the rest, which may be below 0.
    Chances GetChestProbability(const RandomChestPrototype& chest);
    // "12.50%" for every ChestOutputType, 0 to 16.
    std::vector<std::string> GetAllChestProbability(const RandomChestPrototype& chest);

private:
    static bool JudgeType(ChestOutputType type); // true for what the player can't get any more

    RecordList<Pb::PlayerRandomChest> myRandomListChest;
    OrderedMap<ChestOutputType, std::int32_t> outputWeightDic;
};

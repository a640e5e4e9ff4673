#pragma once

#include <cstdint>

// The tanks that the player got and hasn't opened in the garage yet. This device keeps them, for each player.
class NewTanks {
public:
    static void Add(std::int32_t tankId);
    static bool Has(std::int32_t tankId);
    static bool HasAny();
    static void MarkSeen(std::int32_t tankId);
};

/*
 * Answers lookups on a battle mode and works out which battle a mode slot offers at a given time.
 * The mode's lookups scan its rooms and sections in order and take the first whose range fits. For
 * the slot, Periods counts the finished intervals since RefreshBeginAt, and the battle choice and
 * the next refresh time are built on that count.
 */
#include <stdexcept>

#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattleModeSlotPrototype.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Numbers.h"

namespace Corvane::Ironvale::Common::Prototype {

std::string BattleModePrototype::GetOption(const std::string& key, const std::string& def) const {
    const std::string* option = Options.Find(key);
    return option ? *option : def;
}

// The default serves a missing option only; one that is there but malformed throws.
std::int32_t BattleModePrototype::GetOption(const std::string& key, std::int32_t def) const {
    const std::string* option = Options.Find(key);
    return option ? ParseInt(*option) : def;
}

Ptr<ModeRoomPrototype> BattleModePrototype::GetMatchRoomPrototype(std::int32_t honor) const {
    for (const auto& [level, room] : Rooms)
        if (room->MinTankCups <= honor && honor <= room->MaxTankCups) return room;
    logger->ErrorFormat("get match room prototype, mode:[{0}], honor:[{1}]", Id, honor);
    return nullptr;
}

std::int32_t BattleModePrototype::GetMatchSection(std::int32_t cups) const {
    for (const MatchSection& section : MatchSections)
        if (section.MinCups <= cups && (section.MaxCups == 0 || cups <= section.MaxCups)) return section.Id;
    logger->ErrorFormat("get match section failed, mode:[{0}], cups:[{1}]", Id, cups);
    return 0;
}

std::int64_t BattleModeSlotPrototype::Periods(std::int64_t now) const {
    return RefreshInterval == 0 ? 0 : (now - RefreshBeginAt) / RefreshInterval;
}

std::int32_t BattleModeSlotPrototype::Current(const std::vector<std::int32_t>& battles,
                                              std::int64_t now) const {
    if (battles.empty()) return 0;
    const auto count = static_cast<std::int32_t>(battles.size());
    // Three battles and seven finished periods give 7 % 3 = 1, the second battle.
    const std::int32_t index = static_cast<std::int32_t>(Periods(now)) % count;
    // Before the first period begins, the index is below 0.
    return battles[static_cast<std::size_t>(index < 0 ? index + count : index)];
}

std::int64_t BattleModeSlotPrototype::GetRefreshAt(std::int64_t now) const {
    // With begin 1000, interval 100 and now 1250, the current battle began at 1250 - 50 = 1200.
    return RefreshInterval == 0 ? RefreshBeginAt : now - (now - RefreshBeginAt) % RefreshInterval;
}

std::int64_t BattleModeSlotPrototype::GetNextRefreshAt(std::int64_t now) const {
    // For the same numbers, the next one begins at 1000 + 100 * (2 + 1) = 1300.
    return RefreshInterval == 0 ? RefreshBeginAt : RefreshBeginAt + RefreshInterval * (Periods(now) + 1);
}

} // namespace Corvane::Ironvale::Common::Prototype

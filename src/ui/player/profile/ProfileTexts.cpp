/*
 * Writes a day of joining in local time and the name of a player's group, both with looked-up
 * phrases.
 */
#include "ui/player/profile/ProfileTexts.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/timing/Date.h"

using Engine::Phrases;

namespace Client::UI::GrowthRoad {

std::string JoinedOn(std::int64_t createdAt) {
    const DateTime day = Date::ToLocalTime(createdAt);
    return Engine::Format(Phrases::Get("L209-TourTime"), day.Year(), day.Month(), day.Day());
}

std::string GroupNameOf(const Pb::PlayerInfo& player) {
    // For an unset message protobuf gives an empty default, so a player in no group ends up here
    // with an empty name.
    const std::string& name = player.joined_group().group_name();
    return name.empty() ? Phrases::Get("L55-NoFleet") : name;
}

} // namespace Client::UI::GrowthRoad

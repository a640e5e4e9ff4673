/*
 * Lays the tables' dates onto the present, so that seasons and periodic activities go on without
 * end. CurrentSeason works out the season from the tables and the clock; FollowCalendar compares
 * it and each periodic activity's round with what the world holds, to see what has to be renewed.
 * UseOwnZone rewrites the activities' times in place, so it has to run before rounds are worked
 * out from them. FollowActivities and SetWebHost pack the activity config again after their
 * changes, since clients are sent the packed bytes.
 */
#include "localworld/world/Calendar.h"

#include <algorithm>
#include <string>

#include "data/config/BaseConfigManager.h"
#include "foundation/timing/Date.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"

namespace LocalWorld {

namespace {

// Never below 0.
std::int64_t Remainder(std::int64_t value, std::int64_t period) { return (value % period + period) % period; }

// Tables know no zone: they write the time on the service's clock as if it were UTC.
std::int64_t FromTables(std::int64_t time) { return Date::UnixTimestamp(Date::ToUtcTime(time)); }

void FollowSeason(World& world) {
    const Pb::Season season = CurrentSeason();
    // The start tells two seasons apart even where numbers take turns and the same one comes back.
    if (season.start_at() == world.seasonStart) return;
    world.seasonStart = season.start_at();
    RenewResidents(world);
    // The same id in every run, since clients remember which notices were read.
    PostNotice(world, season.start_at(), "Local_Season", "Local_SeasonText");
    // The notice is as old as the season, also in a world that has just been opened.
    std::ranges::find(*world.notices.mutable_n_data(), season.start_at(), &Pb::NoticeData::notice_id)
        ->set_create_at(season.start_at());
}

// Clients know no periods: they are given the dates of the present round.
void FollowActivities(World& world) {
    const std::int64_t now = World::Now();
    bool isChanged = false;
    for (const Ptr<ActivityPrototype>& activity : world.activities->Activitys) {
        const std::int64_t period = activity->ResetPeriod;
        if (period <= 0 || activity->TimeType != ActivityTimeType::SpecifiedTime) continue;
        // The latest begin that is a whole number of periods from the old one: with begin 100,
        // period 50 and now 230, the remainder is 30 and the round began at 200.
        const std::int64_t begin = now - Remainder(now - activity->BeginTime, period);
        if (activity->BeginTime == begin && activity->EndTime == begin + period) continue;
        activity->ShowTime = activity->BeginTime = begin;
        activity->EndTime = begin + period;
        isChanged = true;
    }
    // An empty version means that nothing has been packed yet, so the first call goes on even if
    // no date has moved.
    if (!isChanged && !world.activities->Version.empty()) return;
    world.activities->LoadPbActivityConfig();
    for (auto& [id, player] : world.players)
        ForgetOldRounds(world, player);
}

} // namespace

Pb::Season CurrentSeason() {
    const SeasonConfig& tables = *BaseConfigManager::Instance()->SeasonConfigMgr;
    const RecordList<SeasonPrototype>& rows = tables.Seasons;
    Pb::Season season;
    if (rows.empty()) return season;
    const std::int64_t first = FromTables(rows[0]->BeginAt);
    // From one start to the next, breaks included. A single row has no next start, so its own
    // duration is used. The length has to be above 0, since it divides below.
    const std::int64_t length = (rows.size() > 1 ? rows[1]->BeginAt : rows[0]->EndAt) - rows[0]->BeginAt;
    const auto numberAt = [&](std::int64_t time) {
        const std::int64_t place = (time - first) / length;
        // Before the first season, places -1 and -2 give 1 and 0, so the numbers are Id + 1 and Id
        // in turn.
        return rows[0]->Id + static_cast<std::int32_t>(place < 0 ? Remainder(place, 2) : place);
    };
    const std::int64_t now = World::Now();
    const std::int64_t start = now - Remainder(now - first, length);
    const Ptr<SeasonPrototype> row = tables.GetSeasonPrototype(numberAt(start));
    if (row->Status != "enable") return season;
    season.set_season_id(numberAt(start));
    season.set_last_season_id(numberAt(start - length));
    season.set_start_at(start);
    // The row's own duration, which may be shorter than the length; then there is a break until
    // refresh_at.
    season.set_end_at(start + row->EndAt - row->BeginAt);
    season.set_refresh_at(start + length);
    season.set_status(row->Status);
    return season;
}

void UseOwnZone(World& world) {
    Date::SetServerZone();
    for (const Ptr<ActivityPrototype>& activity : world.activities->Activitys)
        if (activity->TimeType == ActivityTimeType::SpecifiedTime)
            for (std::int64_t* const time : {&activity->ShowTime, &activity->BeginTime, &activity->EndTime})
                *time = FromTables(*time);
}

void FollowCalendar(World& world) {
    FollowSeason(world);
    FollowActivities(world);
}

void SetWebHost(World& world, const std::string& host) {
    const std::string name = "LOCALWORLD";
    // Only the first LOCALWORLD in each address is replaced. Once it is gone, a later call with
    // another host leaves that address as it is.
    for (const Ptr<ActivityPrototype>& activity : world.activities->Activitys)
        for (std::string* const address : {&activity->PicUrl, &activity->LinkUrl})
            if (const std::size_t place = address->find(name); place != std::string::npos)
                address->replace(place, name.size(), host);
    world.activities->LoadPbActivityConfig();
}

} // namespace LocalWorld

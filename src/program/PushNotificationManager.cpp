/*
 * Plans the phone's notices when the game is paused or quits, and withdraws them when it comes
 * back. AddNotification clears the old plan, walks the push table by condition and hands the rows
 * to the Send methods, which work out moments and texts from the player's data. Daily notices pass
 * through SendRepeatsNotification, single ones through SendOnDay and SendNotification. Both ways
 * end in Plan, which drops the hours of the night and gives the rest to the device.
 */
#include "program/PushNotificationManager.h"

#include <algorithm>
#include <limits>

#include "data/config/ConfigManager.h"
#include "data/config/NoticeConfigs.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/device/Device.h"
#include "engine/scene/KeepFirst.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/team/TeamData.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Device;

namespace {

constexpr std::int64_t kHour = 3'600'000; // ms
constexpr int kFirstHour = 8, kLastHour = 22;

std::string Localized(const std::string& key) { return ConfigManager::Instance()->GetLocalization(key); }

DateTime In(std::int64_t seconds) { return Date::ToLocalTime(Date::NowTimestamp() + seconds * 1000); }

// Judges the hour alone, on the phone's clock: 8:00 and 22:59 pass, while 7:59 and 23:00 are
// dropped without a word to the caller.
void Plan(const std::string& title, const std::string& text, const DateTime& delivery, bool daily) {
    if (delivery.Hour() < kFirstHour || delivery.Hour() > kLastHour) return;
    // A daily notification whose time is over for today would be shown at once.
    const bool isOver = daily && Date::LocalUnixTimestamp(delivery) <= Date::NowTimestamp();
    // A daily 9:00 planned at 15:00 starts tomorrow at 9:00. A single notice keeps its moment, so
    // its caller has to see that it lies ahead.
    const DateTime first = isOver ? delivery.AddDays(1) : delivery;
    Device::Current().PlanNotice({title, text, Date::LocalUnixTimestamp(first), daily});
}

} // namespace

Engine::Ref<PushNotificationManager> PushNotificationManager::Instance;

void PushNotificationManager::OnCreate() { Engine::KeepFirst(Instance, *this); }

void PushNotificationManager::OnApplicationPause(bool paused) {
    Engine::EngineLog::Error("{0}!!!!!!!!!!!!!!!!!!!!!!!", paused ? "True" : "False");
    if (paused)
        AddNotification();
    else
        CancelAllNotification();
}

void PushNotificationManager::CancelAllNotification() { Device::Current().CancelNotices(); }

void PushNotificationManager::AddNotification() {
    // Pausing and then quitting plans twice; without this the second round would add to the first.
    CancelAllNotification();
    const PlayerData& player = PlayerData::Instance();
    if (!player.ItemEntities) return;
    const Ptr<Pb::Season>& season = player.SeasonData->seasonData();
    for (const auto& [condition, rows] :
         ConfigManager::Instance()->LocalPushConfigMgr->PushDictByConditionType) {
        if (condition == PushConditionType::ModeRefresh) {
            SendModeRefresh(); // one notification for all rows
            continue;
        }
        for (const Ptr<Row>& row : rows) {
            switch (condition) {
            case PushConditionType::Reward: SendRewards(*row); break;
            case PushConditionType::Token: SendTokens(*row); break;
            case PushConditionType::Offline: SendOffline(*row); break;
            case PushConditionType::TodayNotLogin: SendTodayNotLogin(*row); break;
            // The last two arguments count days around the season's moment. For a row number of 3,
            // SeasonBegin gives three days before refresh_at, Season two days after start_at (3 -
            // 1), and SeasonEnd two days before end_at (-3 + 1).
            case PushConditionType::SeasonBegin:
                if (season) SendOfSeason(*row, season->refresh_at(), -1, 0);
                break;
            case PushConditionType::Season:
                if (season) SendOfSeason(*row, season->start_at(), 1, -1);
                break;
            case PushConditionType::SeasonEnd:
                if (season) SendOfSeason(*row, season->end_at(), -1, 1);
                break;
            default: break;
            }
        }
    }
}

// --- delivery

DateTime PushNotificationManager::GetPlanDateTime(const DateTime& date, std::int32_t time) {
    // The integer division drops the seconds: 30,659,000 ms is 510 whole minutes, hence 8:30.
    return Date::SafeAddMilliseconds(date.Date(), time / 60'000 * 60'000);
}

bool PushNotificationManager::JudegeTime(const DateTime& time) {
    return time.Hour() >= kFirstHour && time.Hour() < kLastHour;
}

void PushNotificationManager::SendRepeatsNotification(const std::string& title, const std::string& text,
                                                      const DateTime& delivery, std::int64_t hours) {
    // A step of zero or less would keep the loops below from ending. 24 leaves one notice a day.
    const int step = static_cast<int>(std::clamp<std::int64_t>(hours, 1, 24));
    int first = delivery.Hour();
    // Goes back to the earliest hour of the series, then plans forwards: 14:20 with a step of 5
    // gives 4:20, 9:20, 14:20 and 19:20, of which Plan drops the first.
    while (first - step > 0)
        first -= step;
    for (int at = first; at < 24; at += step)
        Plan(title, text, GetPlanDateTime(delivery, (at * 60 + delivery.Minute()) * 60'000), true);
}

void PushNotificationManager::SendNotification(const std::string& title, const std::string& text,
                                               const DateTime& delivery) {
    Plan(title, text, delivery, false);
}

// --- every day

void PushNotificationManager::SendRewards(const Row& row) {
    const PlayerData& player = PlayerData::Instance();
    if (player.SeasonData->SeasonRedDot() <= 0 && player.Tokens() <= 99 && player.StarTokens() <= 9) return;
    for (const std::int32_t time : row.Time)
        SendRepeatsNotification(Localized(row.I18NTitle), Localized(row.I18NContent),
                                GetPlanDateTime(In(0), time), 24);
}

void PushNotificationManager::SendTokens(const Row& row) {
    const Pb::ObtainableTokenInfo& tokens = PlayerData::Instance().ExtraData->obtainable_tokens();
    std::int64_t wait = 0; // seconds until the tokens are full
    // Full tokens leave wait at 0. Otherwise the next renewal comes first and whole intervals
    // follow: with 45 missing and 20 a renewal, 45 / 20 adds two intervals. The test for zero
    // guards the division.
    if (const std::int32_t missing = tokens.max_obtainable_tokens() - tokens.obtainable_tokens()) {
        wait = Client::ClientUtil::GetEndSecond(tokens.renew_tokens_at());
        if (tokens.renew_tokens() != 0)
            wait += std::int64_t{missing / tokens.renew_tokens()} *
                    ConfigManager::Instance()->GetOption("tokens_restore_interval", 0);
    }
    // Cd is in milliseconds and is cut to whole hours. It is both the delay when the tokens are
    // full and the step between repeats.
    const std::int64_t pause = row.Cd / kHour;
    const DateTime delivery = In(wait != 0 ? wait : pause * 3600);
    if (JudegeTime(delivery))
        SendRepeatsNotification(Localized(row.I18NTitle), Localized(row.I18NContent), delivery, pause);
}

void PushNotificationManager::SendModeRefresh() {
    const PlayerData& player = PlayerData::Instance();
    constexpr std::int64_t kNever = std::numeric_limits<std::int64_t>::max();
    std::int64_t next = kNever;
    // Finds the earliest refresh among the modes that pass ModelSlotIsDelock. If there is none,
    // next stays at kNever and nothing is planned.
    for (const Pb::PlayerModeSlot& slot : player.ExtraData->mode_slots().slots()) {
        const Ptr<BattleModeSlotPrototype> mode =
            ConfigManager::Instance()->GetModeSlotPrototype(slot.mode_slot_id());
        if (!mode)
            Log::GetLogger("DEF ")->ErrorFormat("ModeSlotId数据查找不到:{0}", slot.mode_slot_id());
        else if (player.TeamData->ModelSlotIsDelock(mode->Id))
            next = std::min(next, slot.battle_next_refresh_at());
    }
    if (next != kNever)
        SendRepeatsNotification(Localized("PM_Name_19"), Localized("PM_Content_19"),
                                In(Client::ClientUtil::GetEndSecond(next)), 12);
}

// --- once

void PushNotificationManager::SendOnDay(const Row& row, const DateTime& day, const std::string& text) {
    if (row.Time.empty()) return;
    // Time[0] is read on the server's clock. The moment is then turned into the phone's time, so
    // that Plan judges the hour where the player is.
    const std::int64_t moment = Date::UnixTimestamp(GetPlanDateTime(day, row.Time[0]));
    if (moment > Date::NowTimestamp())
        SendNotification(Localized(row.I18NTitle), text, Date::ToLocalTime(moment));
}

void PushNotificationManager::SendOfSeason(const Row& row, std::int64_t moment, int days, int offset) {
    // The hour of the moment doesn't matter: SendOnDay keeps the day and puts the row's own time
    // in its place.
    for (const std::int32_t count : row.Condition)
        SendOnDay(
            row,
            Date::SafeAddHours(Date::FromUnixTimestamp(moment), 24 * (std::int64_t{days} * count + offset)),
            Engine::Format(Localized(row.I18NContent), count));
}

// Counted from now and planned anew whenever the game is paused, so the days run from the last
// visit.
void PushNotificationManager::SendOffline(const Row& row) {
    for (const std::int32_t days : row.Condition)
        SendOnDay(row, Date::SafeAddHours(Date::ServerNow(), 24 * std::int64_t{days}),
                  Engine::Format(Localized(row.I18NContent), days));
}

// Plans the notification for tomorrow, but only while its time of day is still to come today.
void PushNotificationManager::SendTodayNotLogin(const Row& row) {
    const DateTime now = Date::ServerNow();
    if (!row.Time.empty() && GetPlanDateTime(now, row.Time[0]) > now)
        SendOnDay(row, now.AddDays(1), Localized(row.I18NContent));
}

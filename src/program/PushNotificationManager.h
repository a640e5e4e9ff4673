#pragma once

#include <cstdint>
#include <string>

#include "data/records/notices/NoticeRecords.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "foundation/timing/DateTime.h"

// Reminds the player of the game while it isn't in front of him: of rewards that wait, full tokens, new
// battles, the season. What there is to say stands in the tables; the phone shows it. The first one stays for
// the whole run. Times of day are the phone's unless it says otherwise.
class PushNotificationManager : public Engine::Component {
public:
    static Engine::Ref<PushNotificationManager> Instance;

    // Plans everything anew. Nothing while nobody is signed in.
    void AddNotification();
    void CancelAllNotification();

    // Every day at this time, and every so many hours (at least one) before and after it on that day, as long
    // as people are awake.
    void SendRepeatsNotification(const std::string& title, const std::string& text, const DateTime& delivery,
                                 std::int64_t hours);
    // Once, if people are awake then.
    void SendNotification(const std::string& title, const std::string& text, const DateTime& delivery);

    // On that day, at these milliseconds after midnight, to the minute.
    static DateTime GetPlanDateTime(const DateTime& date, std::int32_t time);
    static bool JudegeTime(const DateTime& time);

protected:
    void OnCreate() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override { AddNotification(); }

private:
    using Row = LocalPushPrototype;

    void SendRewards(const Row& row);
    void SendTokens(const Row& row);
    void SendModeRefresh();
    void SendOffline(const Row& row);
    void SendTodayNotLogin(const Row& row);
    // Once for each day of the row's condition: on the server's day that lies "days * condition + offset"
    // after the moment.
    void SendOfSeason(const Row& row, std::int64_t moment, int days, int offset);
    // At the row's time of the server's day, unless that is over.
    void SendOnDay(const Row& row, const DateTime& day, const std::string& text);
};

#pragma once

#include <cstdint>
#include <string>

#include "data/records/notices/NoticeRecords.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "foundation/timing/DateTime.h"

// Reminds the player of the game while it isn't in front of him: of rewards that wait, full tokens, new
// battles, the season. The texts stand in the tables, and the phone shows them. The first instance stays for
// the whole run. Times of day are the phone's, except where the server's are named.
class PushNotificationManager : public Engine::Component {
public:
    static Engine::Ref<PushNotificationManager> Instance;

    // Plans all notifications anew. Plans none while nobody is signed in.
    void AddNotification();
    void CancelAllNotification();

    // Shows the notification every day at this time, and every "hours" hours (at least one) before and after
    // it, but only while people are awake.
    void SendRepeatsNotification(const std::string& title, const std::string& text, const DateTime& delivery,
                                 std::int64_t hours);
    // Shows the notification once, if people are awake at that time.
    void SendNotification(const std::string& title, const std::string& text, const DateTime& delivery);

    // The moment "time" milliseconds after midnight of that day, cut to the minute.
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
    // Plans a notification for each number in the row's condition: on the server's day that comes
    // "days * number + offset" days after the moment.
    void SendOfSeason(const Row& row, std::int64_t moment, int days, int offset);
    // Plans the notification for the row's time on that day of the server, unless it is over.
    void SendOnDay(const Row& row, const DateTime& day, const std::string& text);
};

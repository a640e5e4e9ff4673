/*
 * Checks which notices the phone is asked to show while the game is away. A test leaves a single
 * row in the push configuration, signs a player in with the state that matters and sends the game
 * to the background, where the manager plans its notices. The phone turns each of them into a
 * short text in its own local time, so a whole plan can be compared at a glance. Day and hour come
 * from the test clock, which starts at nine in the morning in the zone +8.
 */
#include "data/config/NoticeConfigs.h"
#include "engine/core/Format.h"
#include "engine/device/Device.h"
#include "foundation/timing/Date.h"
#include "program/PushNotificationManager.h"
#include "session/player/fixture/SignedIn.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr std::int64_t kMinute = 60'000, kHour = 60 * kMinute;
constexpr std::int64_t kNewYear = 1'704'038'400'000; // Monday, 2024-01-01, midnight in the zone +8

// Writes down what the phone is to show, by its own clock: "1. 12:30 daily New maps".
class Phone : public Engine::Device {
public:
    Phone() { Install(this); }
    ~Phone() override { Install(nullptr); }
    void PlanNotice(const Notice& notice) override {
        const DateTime time = Date::ToLocalTime(notice.utcMilliseconds);
        notices.push_back(
            Engine::Format("{0}. {1}{2}", time.Day(), time.ToText("HH:mm"), notice.daily ? " daily" : ""));
        texts.push_back(notice.text);
    }
    // Takes back the notices but not their texts. Those pile up over several plans, so a test that
    // compares them starts fresh or clears them itself.
    void CancelNotices() override { notices.clear(); }

    std::vector<std::string> notices, texts;
};

class Reminders : public SignedIn {
protected:
    Reminders() {
        // Changed before Load, so that the loaded options hold it. The times expected below count
        // 1800 as half an hour.
        files.Change("UPDATE common_options SET value = 1800 WHERE keyname = 'tokens_restore_interval'");
        files.Load();
        clock.SetZone(8 * 60);
        At(9 * kHour);
        manager = stage.world.Create("Reminders")->Add<PushNotificationManager>();
    }

    void At(std::int64_t timeOfDay) { clock.SetUtc(kNewYear + timeOfDay); }
    // Replaces all rows by one for this condition. The row stays in the configuration, so what a
    // test sets through the returned reference counts at the next Leave.
    LocalPushPrototype& Only(PushConditionType condition) {
        auto& rows = ConfigManager::Instance()->LocalPushConfigMgr->PushDictByConditionType;
        const auto row = MakePtr<LocalPushPrototype>();
        row->I18NTitle = "PM_Name_1";
        row->I18NContent = "PM_Content_2";
        rows = {{condition, {row}}};
        return *row;
    }
    std::vector<std::string> Leave() { // the game goes to the background
        stage.world.Pause(true);
        return phone.notices;
    }

    Phone phone;
    Engine::Ref<PushNotificationManager> manager;
};

} // namespace

TEST_F(Reminders, TellWhenTheTokensAreFull) {
    Only(PushConditionType::Token).Cd = 5 * kHour;
    // The next renewal is due ten minutes and half a second from now.
    const auto tokens = [&](int obtainable, int step) {
        SignIn(Engine::Format(
            "extra_data {{ obtainable_tokens {{ obtainable_tokens: {0} max_obtainable_tokens: 10 "
            "renew_tokens: {1} renew_tokens_at: {2} }} }}",
            obtainable, step, Now() + 600'500));
    };
    tokens(3, 2);
    // Seven tokens are missing, which takes four renewals of 2: one after ten minutes and three
    // more at half an hour each, so 10:40. Cd repeats it every five hours, and 01:40 is left out
    // as night.
    EXPECT_THAT(Leave(), ElementsAre("1. 10:40 daily", "1. 15:40 daily", "1. 20:40 daily"));
    tokens(3, 0); // no number that anything can be divided by
    // A step of 0 can't fill the store, so the first renewal counts as the time.
    EXPECT_THAT(Leave(), ElementsAre("1. 09:10 daily", "1. 14:10 daily", "1. 19:10 daily"));
    tokens(10, 2);
    // Already full, so it starts from now. 09:00 isn't ahead any more and moves to the next day.
    EXPECT_THAT(Leave(), ElementsAre("2. 09:00 daily", "1. 14:00 daily", "1. 19:00 daily"));
}

TEST_F(Reminders, KeepToThePhonesHoursInEveryZone) {
    Only(PushConditionType::Token).Cd = 12 * kHour;
    SignIn("extra_data { }");
    clock.SetZone(0); // one o'clock for the player, and the delivery at 13:00
    EXPECT_THAT(Leave(), ElementsAre("1. 13:00 daily"));
    // Texts outlive a cancelled notice, so a single one shows that the notice for the night was
    // not even planned.
    EXPECT_EQ(phone.texts.size(), 1u);
    clock.SetZone(-3 * 60); // 22:00, and 10:00
    // Here it is 22:00 on the evening before. That moment has come, so the notice falls on the
    // first, after the one at 10:00.
    EXPECT_THAT(Leave(), ElementsAre("1. 10:00 daily", "1. 22:00 daily"));
}

TEST_F(Reminders, SpeakOfRewardsOnlyWhenSomeWait) {
    Only(PushConditionType::Reward).Time = {static_cast<int>(7.5 * kHour), 12 * kHour, 20 * kHour};
    // 99 and 9 are both too few. One more token is enough for a notice.
    Own(ItemId::Tokens, 99);
    Own(ItemId::StarTokens, 9);
    EXPECT_THAT(Leave(), IsEmpty());
    Own(ItemId::Tokens, 100);
    At(13 * kHour);
    // At 13:00 the noon notice has to wait for tomorrow, and 07:30 is too early in the day to be
    // used.
    EXPECT_THAT(Leave(), ElementsAre("2. 12:00 daily", "1. 20:00 daily"));
    stage.world.Pause(false);
    // Back in the game, the player needs no reminder, so the plan is withdrawn.
    EXPECT_THAT(phone.notices, IsEmpty());
}

TEST_F(Reminders, AnnounceNewMapsTwiceADay) {
    Only(PushConditionType::ModeRefresh);
    const auto slots = [&](const char* more) {
        // Format reads single braces as places to fill, so those that belong to the message are
        // doubled.
        SignIn(Engine::Format("player_data {{ info {{ cups: 0 }} }} extra_data {{ mode_slots {{ "
                              "slots {{ mode_slot_id: 5 battle_next_refresh_at: 1 }} {0} }} }}",
                              more));
    };
    slots(""); // that mode is locked
    EXPECT_THAT(Leave(), IsEmpty());
    slots(Engine::Format("slots {{ mode_slot_id: 1 battle_next_refresh_at: {0} }}",
                         kNewYear + 9 * kHour + 15 * kMinute)
              .c_str());
    // The open mode changes at 09:15, and the second notice comes twelve hours later. The locked
    // one adds nothing.
    EXPECT_THAT(Leave(), ElementsAre("1. 09:15 daily", "1. 21:15 daily"));
}

TEST_F(Reminders, SpeakOnceOfTheSeasonAndOfAbsence) {
    SignIn(Engine::Format(
        "season_data {{ season {{ season_id: 5 start_at: {0} end_at: {1} refresh_at: {2} }} }}", kNewYear,
        kNewYear + 10 * 24 * kHour, kNewYear + 12 * 24 * kHour));
    struct Case {
        PushConditionType condition;
        std::vector<int> days;
        int time;
        std::vector<std::string> notices;
    };
    const int evening = 18 * kHour;
    // The season starts on the 1st, ends on the 11th and is followed on the 13th. SeasonBegin
    // counts back from the 13th, so 1 and 3 give the 12th and the 10th. Season counts its days
    // from 1, so 0 gives nothing. SeasonEnd takes the 11th itself as 1. Offline counts on from
    // today, so 3 is the 4th.
    for (const Case& one : {Case{PushConditionType::SeasonBegin, {1, 3}, evening, {"12. 18:00", "10. 18:00"}},
                            Case{PushConditionType::Season, {0, 1, 4}, evening, {"1. 18:00", "4. 18:00"}},
                            Case{PushConditionType::SeasonEnd, {1, 3}, evening, {"11. 18:00", "9. 18:00"}},
                            Case{PushConditionType::Offline, {3, 7}, evening, {"4. 18:00", "8. 18:00"}},
                            Case{PushConditionType::Offline, {3}, 7 * kHour, {}},
                            Case{PushConditionType::TodayNotLogin, {}, evening, {"2. 18:00"}},
                            Case{PushConditionType::TodayNotLogin, {}, 8 * kHour, {}}}) {
        LocalPushPrototype& row = Only(one.condition);
        row.Condition = one.days;
        row.Time = {one.time};
        EXPECT_EQ(Leave(), one.notices) << static_cast<int>(one.condition);
    }
    // The cases above have left their texts here.
    phone.texts.clear();
    LocalPushPrototype& row = Only(PushConditionType::Offline);
    row.Condition = {3};
    Leave();
    EXPECT_THAT(phone.texts, IsEmpty()); // a row without any time of day
    row.Time = {evening};
    Leave();
    EXPECT_THAT(phone.texts, ElementsAre("Days without a battle: 3. Shall we drive out?"));
}

TEST_F(Reminders, AreTakenBackWhenNobodyIsSignedIn) {
    PlayerData::Clear();
    // Put there by hand, so that an empty list proves the cancelling and not merely that nothing
    // was planned.
    phone.notices = {"an old one"};
    EXPECT_THAT(Leave(), IsEmpty());
}

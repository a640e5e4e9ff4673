// What the passing of time brings, and what players are told without asking.

#include <algorithm>
#include <set>

#include "data/records/ErrorCode.h"
#include "engine/core/Files.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "localworld/fixture/WorldTest.h"
#include "localworld/world/Calendar.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"

using namespace std::chrono_literals;

namespace {

// Moves the clock over hours, seasons and decades, and checks what then changes by itself and what
// is pushed to clients. Wait lets time pass, so that what falls due in it happens, while SetUtc
// sets a date at once, as for someone who comes back much later. Ann is connected before the body
// of a test runs; Ask and ErrorOf send her requests, Pushed and PushCount read what came unasked.
// Fight ends a made-up battle and returns the rewards as Ann is told them.
class CalendarTest : public WorldTest {
protected:
    std::unique_ptr<Guest> ann = Enter(1);
    // The number of the last made-up battle, raised by Fight and used again to acknowledge its
    // report.
    std::int64_t lastBattle = 0;

    Pb::Season Season() { return ann->Ask<Pb::GetSeasonResponse>("Season.GetSeason")->season(); }
    // Ends a battle of Ann's, and gives the rewards in the report that she is sent.
    Pb::PbBattleRewards Fight(Pb::BattleResult result, std::int32_t tokens,
                              const std::vector<std::int32_t>& parts = {}) {
        Pb::PbBattleReport report;
        // The counter serves as number and as time of the end, so a later battle is also a newer
        // one.
        report.mutable_channel()->set_battle_instance_id(++lastBattle);
        report.mutable_channel()->set_end_at(lastBattle);
        report.mutable_channel()->set_model_slot_id(1);
        report.mutable_channel()->set_battle_id(201);
        report.mutable_personal()->set_result(result);
        *report.mutable_personal()->mutable_rewards()->add_items() =
            LocalWorld::Amount(ItemId::Tokens, tokens);
        for (const std::int32_t part : parts)
            report.mutable_personal()->mutable_rewards()->add_bonus_tokens()->set_bonus(part);
        With(1, [&](auto& player) { LocalWorld::EndBattle(services.world, player, report); });
        // Read from the push, since the pay can differ from what was put in: 25 medals come out as
        // 10 when only 10 are left to win.
        return ann->Pushed<Pb::PbBattleReport>("Game.NotifySummarize")->personal().rewards();
    }
};

} // namespace

TEST_F(CalendarTest, EverySeasonIsAnnouncedUnderItsName) {
    const ConfigManager& game = *ConfigManager::Instance();
    constexpr std::int64_t kHour = 3'600'000;
    // Begins an hour into a season and goes on by 56 days, the length of one, so each season in
    // the range is looked at once.
    for (std::int64_t now = 1'792'972'800'000 + kHour; now < 2'500'000'000'000; now += 56 * 24 * kHour) {
        clock.SetUtc(now);
        std::set<std::string> titles, themes;
        themes.insert(
            game.SeasonConfigMgr->GetSeasonPrototype(LocalWorld::CurrentSeason().season_id())->Theme);
        // Gathers the titles of the season popups that are open at this moment. The sets are equal
        // only if the season's own is among them and no other stands beside it.
        for (const Ptr<PopupPrototype>& popup : game.PopupConfigMgr->Popups) {
            const auto property = game.PopupConfigMgr->GetPopupProperty(popup->PopupPropertyId);
            if (popup->BeginAt <= now && now <= popup->EndAt && property->Type == PopupType::Season)
                titles.insert(property->I18NTitle);
        }
        EXPECT_EQ(titles, themes) << now;
    }
}

TEST_F(CalendarTest, EveryDateHasASeasonALastSeasonAndActivities) {
    const BaseConfigManager& game = *BaseConfigManager::Instance();
    // These lie before, at the edges of and long after the seasons in the tables, where a season
    // has to be reckoned instead of looked up.
    const std::int64_t dates[] = {
        400'000'000,       // January 1970
        1'700'000'000'000, // 2023
        1'792'972'799'999, // just before the first season of the tables
        1'797'800'000'000, // its last day
        1'807'488'000'000, // the end of their last
        2'000'000'000'000, // 2033
        5'000'000'000'000, // 2128
    };
    // A new player for each date, so nothing is carried over from the one before.
    std::int64_t id = 1;
    for (const std::int64_t now : dates) {
        SCOPED_TRACE(now);
        services.world.service.Run([&] { clock.SetUtc(now); });
        ann = Enter(++id, LocalWorld::PlayerKind::Veteran);
        const auto login = ann->Ask<Pb::LoginResponse>("Player.Login", MakePtr<Pb::LoginRequest>());
        const Pb::Season season = login->season_data().season();
        EXPECT_LE(season.start_at(), now);
        // The start belongs to a season and the end doesn't, so no moment has two: at
        // 1'807'488'000'000 the next one has already begun.
        EXPECT_LT(now, season.end_at());
        EXPECT_EQ(season.end_at(), season.refresh_at());
        const std::int32_t last =
            ann->Ask<Pb::ReadyResponse>("Player.Ready")->last_season().season_data().season_instance_id();
        // With the same number in both, a client could not tell that one season has ended and
        // another runs.
        EXPECT_NE(last, season.season_id());

        // What a client looks up for them.
        for (const std::int32_t each : {season.season_id(), last})
            EXPECT_TRUE(game.SeasonConfigMgr->GetSeasonPrototype(each) &&
                        game.SeasonConfigMgr->GetBattlePassPrototype(each));
        // Tasks are set for single weeks of a season, so there must be at least one for the week
        // that it is now.
        EXPECT_TRUE(std::ranges::any_of(
            game.TaskConfigMgr->GetSeasonTasks(season.season_id()),
            [&](const auto& task) { return task->WeekOfSeason == SeasonConfig::GetWeekOfSeason(season); }));
        // The config comes as a compressed message inside the answer, so it is unpacked and then
        // parsed before its activities can be asked.
        const ActivityConfig activities(*Protobuf::Deserialize<Pb::PbActivityConfig>(Util::DecompressBytes(
            ann->Ask<Pb::PbActivityConfigResponse>("Activity.GetActivityConfig")->config())));
        for (const std::int32_t each : {1, 4, 5}) {
            EXPECT_TRUE(activities.GetActivityPrototypeById(each)->IsShowing(now, 0)) << each;
            EXPECT_TRUE(activities.GetActivityPrototypeById(each)->IsProgressing(now, 0)) << each;
        }
        // It must have begun less than 7 days, or 604'800'000 milliseconds, ago, however far off
        // the date is.
        EXPECT_GT(activities.GetActivityPrototypeById(1)->BeginTime, now - 7 * 86'400'000)
            << "the sign-in's week";
        EXPECT_GE(login->shop_data().shop_infos().shops(0).goods_size(), 4)
            << "five places, of which one was still empty in 1970";
        const std::int64_t refresh = login->extra_data().mode_slots().slots(0).battle_next_refresh_at();
        EXPECT_TRUE(now < refresh && refresh <= now + 86'400'000);
    }
}

// Only with the next number does a running client keep the old season, whose rewards can still be fetched.
TEST_F(CalendarTest, EachSeasonIsAnnouncedAndHasTheNextNumber) {
    const auto all = ann->Ask<Pb::NoticeDatas>("Notice.GetNoticeList");
    // A season's notice bears the season's start as its id, and is found by it here.
    const auto first = std::ranges::find(all->n_data(), Season().start_at(), &Pb::NoticeData::notice_id);
    ASSERT_NE(first, all->n_data().end());
    EXPECT_EQ(first->create_at(), Season().start_at()) << "not as new as this world";
    // Six turns lead on from season 2 past the last one in the tables, so the numbers must go on
    // without a gap there, too.
    for (int i = 0; i < 6; ++i) {
        const Pb::Season old = Season();
        ann->ForgetPushes();
        // Stops one millisecond short of the turn, and the next Wait crosses it, so the notice may
        // be neither early nor late.
        Wait(std::chrono::milliseconds(old.refresh_at() - clock.UtcMilliseconds() - 1));
        EXPECT_EQ(ann->PushCount("Notice.NotifyNewNotice"), 0u);
        Wait(1ms);
        const auto notice = ann->Pushed<Pb::NoticeData>("Notice.NotifyNewNotice");
        EXPECT_EQ(ann->Ask<Pb::NoticeDatas>("Notice.GetNoticeList")->n_data().rbegin()->title(),
                  notice->title());
        const Pb::Season next = Season();
        EXPECT_EQ(next.start_at(), old.refresh_at());
        EXPECT_EQ(next.last_season_id(), old.season_id());
        EXPECT_EQ(next.season_id(), old.season_id() + 1);
    }
}

TEST_F(CalendarTest, WhoComesBackMuchLaterFindsHisLastSeason) {
    std::int32_t last = 2;
    // A number is 1 plus the whole stretches of 56 days since 1'792'972'800'000. For 2031 that is
    // 132'019'200'000 / 4'838'400'000, or 27.3, which gives 28; for 2040 it is 85.98, which gives
    // 86.
    for (const auto& [date, number] : {std::pair(1'807'488'000'000, 4), // the end of the table's last one
                                       {1'924'992'000'000, 28},         // 2031
                                       {2'208'988'800'000, 86}}) {      // 2040
        SCOPED_TRACE(number);
        // Given before the clock jumps, so these points belong to the season that is over
        // afterwards.
        Stock(1, ItemId::BattlePassExp, 300);
        services.world.service.Run([&] { clock.SetUtc(date); });
        ann = Enter(1);
        const auto login = ann->Ask<Pb::LoginResponse>("Player.Login", MakePtr<Pb::LoginRequest>());
        EXPECT_EQ(login->season_data().season().season_id(), number);
        EXPECT_EQ(login->season_data().season_data().season_instance_id(), last) << "its client ends it";
        ann->Send("Player.GetSocialData");
        EXPECT_EQ(CountOf(1, ItemId::BattlePassExp), 0);
        EXPECT_EQ(
            ann->Ask<Pb::ReadyResponse>("Player.Ready")->last_season().season_data().season_instance_id(),
            last);
        // The rewards of the season that has ended are still fetched by its number: its 300 points
        // bring two.
        EXPECT_EQ(ann->Ask<Pb::SeasonOneClickPassResponse>("Season.OneClickBattlePass", Int32(last))
                      ->standard_rewards_size(),
                  2);
        last = number;
    }
}

// As on a machine whose clock was wrong and has been set right. His client can't see that the season is
// another one.
TEST_F(CalendarTest, ASeasonWithTheNumberOfAnEarlierOneBeginsAtNothing) {
    const std::int64_t present = clock.UtcMilliseconds();
    services.world.service.Run([&] { clock.SetUtc(1'703'462'400'000); }); // 2023, before the first of all
    ann = Enter(2);
    // This is 2 as well, though years earlier, so the number alone can't tell the two seasons
    // apart.
    EXPECT_EQ(Season().season_id(), 2);
    Stock(2, ItemId::BattlePassExp, 300);
    services.world.service.Run([&] { clock.SetUtc(present); });
    ann = Enter(2);
    EXPECT_EQ(CountOf(2, ItemId::BattlePassExp), 0);
    EXPECT_EQ(Season().season_id(), 2);
    With(2, [](auto& player) {
        // 0 means that no last season is kept for him. The one task below has begun anew and
        // counts only today's login.
        EXPECT_EQ(player.lastSeason.season_instance_id(), 0);
        ASSERT_EQ(player.tasks.tasks_size(), 1);
        EXPECT_EQ(player.tasks.tasks(0).event_data().current_val(), 1) << "days with a login";
    });
}

TEST_F(CalendarTest, ANewRoundOfAnActivityBeginsAtNothing) {
    const auto tenBattles = Make<Pb::ReceiveActivityRewardRequest>([](auto& request) {
        request.set_activity_id(4);
        request.set_activity_sub_id(401);
    });
    // The second round repeats the checks on what the first has left: a task whose reward was
    // fetched must be unfinished again.
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(ann->ErrorOf("Activity.ReceiveActivityReward", tenBattles),
                  ErrorCode::ErrActivityNotFinished);
        // Ten at once, which is all that this task asks for.
        With(1, [&](auto& player) {
            LocalWorld::Count(services.world, player, {.type = EventTriggerType::BattleResult, .value = 10});
        });
        EXPECT_EQ(ann->ErrorOf("Activity.ReceiveActivityReward", tenBattles), 0) << round;
        ann->ForgetPushes();
        Wait(24h * 56);
        const auto changed = ann->Pushed<Pb::PlayerActivitys>("Activity.ActivityChanged");
        const auto task = std::ranges::find(changed->activitys(), 401, &Pb::PlayerActivity::activity_sub_id);
        ASSERT_NE(task, changed->activitys().end());
        EXPECT_EQ(task->event_data().current_val(), 0);
    }
}

TEST_F(CalendarTest, TheMedalsOfBattlesRunOutAndComeBack) {
    const auto left = [&] { return ann->Pushed<Pb::ObtainableTokenInfo>("Player.ObtainableTokensChanged"); };
    const std::int64_t begin = clock.UtcMilliseconds();
    Stock(1, ItemId::Tokens, 0);
    // Of the 200 medals that can be won, this leaves 10.
    Fight(Pb::Lose, 190);
    EXPECT_EQ(left()->obtainable_tokens(), 10);
    Wait(1h);
    // Only 10 of the 25 can still be won. The parts are paid in their order: 8 in full, 2 of the
    // 12, and none of the 5.
    const Pb::PbBattleRewards last = Fight(Pb::Lose, 25, {8, 12, 5});
    EXPECT_EQ(last.items(0).value(), 10);
    const auto is = [](std::int32_t medals) { return testing::Property(&Pb::BonusToken::bonus, medals); };
    EXPECT_THAT(last.bonus_tokens(), testing::ElementsAre(is(8), is(2), is(0)));
    EXPECT_EQ(CountOf(1, ItemId::Tokens), 200);
    // The 4 hours run from the first battle and not from this one, an hour later.
    EXPECT_EQ(left()->renew_tokens_at(), begin + 4 * 3'600'000);

    Wait(3h - 1ms);
    EXPECT_EQ(ann->PushCount("Player.ObtainableTokensChanged"), 0u);
    // 20 come back every 4 hours: 20 at first, 60 after two more times. In 999 hours far more
    // would come, but it stops at 200.
    for (const auto& [time, tokens] :
         {std::pair<std::chrono::milliseconds, int>(1ms, 20), {8h, 60}, {999h, 200}}) {
        Wait(time);
        EXPECT_EQ(left()->obtainable_tokens(), tokens);
    }
    // It is full already, so there is no change to tell.
    Wait(4h);
    EXPECT_EQ(ann->PushCount("Player.ObtainableTokensChanged"), 0u);
}

// Medals are counted as on the page of the result.
TEST_F(CalendarTest, OneDoublerIsEnoughForAllMedalsOfABattle) {
    // Doublers held before and left after a battle of 20 medals. Three are used up and still make
    // 40 of them; of fifty, only 20 go.
    for (const auto& [held, left] : {std::pair(0, 0), {3, 0}, {50, 30}}) {
        Stock(1, ItemId::TokenDoublers, held);
        EXPECT_EQ(Fight(Pb::Lose, 20).items(0).value(), held > 0 ? 40 : 20);
        Wait(1h);
        EXPECT_EQ(CountOf(1, ItemId::TokenDoublers), held) << "until the report has reached her";
        // Acknowledged twice but charged once.
        for (int i = 0; i < 2; ++i)
            ann->Send("Game.AckSummarize", lastBattle);
        ann->Send("System.Timestamp"); // comes behind them
        EXPECT_EQ(CountOf(1, ItemId::TokenDoublers), left);
    }
}

TEST_F(CalendarTest, TheFirstWinOfADayBringsAStarMedal) {
    // These 23 hours and the one at the end of a round make a whole day, so both rounds start at
    // the same time of day.
    for (int day = 1; day <= 2; ++day, Wait(23h)) {
        ann->Send("Player.RefreshModeSlot",
                  Make<Pb::RefreshModeSlotRequest>([](auto& m) { m.set_mode_slot_id(1); }));
        // One item means the medals alone; a star medal would be a second.
        EXPECT_EQ(Fight(Pb::Lose, 5).items_size(), 1);
        EXPECT_EQ(Fight(Pb::Win, 5).items().rbegin()->id(), ItemId::StarTokens);
        EXPECT_EQ(Fight(Pb::Win, 5).items_size(), 1);
        EXPECT_EQ(CountOf(1, ItemId::StarTokens), day);
        const auto changed = ann->Pushed<Pb::StarTokenChanged>("Player.StarTokenChanged");
        EXPECT_EQ(changed->mode_slot_id(), 1);
        // 14 hours before midnight is 10:00, so the battle an hour later still falls on the same
        // day.
        EXPECT_EQ(changed->star_token_next_gain_at(),
                  clock.UtcMilliseconds() + 14 * 3'600'000); // midnight UTC
        Wait(1h);
        EXPECT_EQ(Fight(Pb::Win, 5).items_size(), 1) << "another battle, but the same day";
    }
}

// Whoever is in a battle or on its last page goes on to the new one, too, and so does a team with its leader.
TEST_F(CalendarTest, ModesHaveAnotherBattleEachHour) {
    const auto bob = Enter(2);
    const auto offered = [&] { return ann->Pushed<Pb::PlayerModeSlots>("Player.NotifyModeSlots"); };
    const auto reward = [&](std::int32_t slot) {
        return ann->ErrorOf(
            "Player.ReceiveModeSlotReward",
            Make<Pb::ModeSlotRewardRequest>([&](auto& request) { request.set_mode_slot_id(slot); }));
    };
    std::int32_t battle = 0;
    With(1, [&](auto& player) { battle = player.extra.mode_slots().slots(0).team_battle_id(); });
    ann->Ask<Pb::PbTeam>("Team.Create", Make<Pb::CreateTeamRequest>([&](auto& request) {
                             request.mutable_model()->set_model_slot_id(1);
                             request.mutable_model()->set_battle_id(battle);
                             *request.mutable_invitation() = *TeamInvitation(2);
                         }));
    bob->Ask<Pb::PbTeam>("Team.AgreeInvitation",
                         Make<Pb::AgreeTeamInvitationRequst>([](auto& r) { r.set_inviter_id(1); }));
    for (int hour = 0; hour < 3; ++hour) {
        // The reward is paid once for each battle: the second try is refused, and with the next
        // hour's battle the first one works again.
        EXPECT_EQ(reward(1), 0);
        EXPECT_EQ(reward(1), ErrorCode::ErrRefreshModeRewardAlreadyReceived);
        ann->ForgetPushes();
        // Nothing comes in 59 minutes and the change comes with the 60th, so the clock must stand
        // at a full hour when the test begins.
        Wait(59min);
        EXPECT_EQ(ann->PushCount("Player.NotifyModeSlots"), 0u);
        Wait(1min);
        const auto slots = offered();
        EXPECT_EQ(slots->slots_size(), 5);
        // exchange stores the new battle and hands back the old one. The assertion takes its
        // second argument by reference and reads it only when it compares, so old and new are
        // compared.
        EXPECT_NE(std::exchange(battle, slots->slots(0).team_battle_id()), battle);
        EXPECT_EQ(bob->Pushed<Pb::PbTeamModle>("Team.NotifyModleChanged")->battle_id(), battle);
        EXPECT_EQ(ann->Ask<Pb::PbTeam>("Team.GetTeam")->battle_id(), battle);
    }
}

TEST_F(CalendarTest, OnlyTheNewestReportsAreKept) {
    // Battles 1 to 32 are fought and 30 reports are kept, so the oldest left is number 3, and it
    // comes first.
    for (int i = 0; i < 32; ++i)
        Fight(Pb::Lose, 1);
    const auto reports = ann->Ask<Pb::GetBattleReportsResponse>("Game.GetBattleReports");
    ASSERT_EQ(reports->reports_size(), 30);
    EXPECT_EQ(
        Protobuf::Deserialize<Pb::PbBattleReport>(reports->reports(0).data())->channel().battle_instance_id(),
        3);
    EXPECT_EQ(ann->ErrorOf("Player.Ready"), 0) << "it repeats those that weren't acknowledged";
}

TEST_F(CalendarTest, AChosenBattleStaysInItsSlot) {
    services.world.service.Run([&] { LocalWorld::ChooseBattle(services.world, 1, 702); });
    EXPECT_EQ(ann->Pushed<Pb::PlayerModeSlots>("Player.NotifyModeSlots")->slots(0).solo_battle_id(), 702);
    // The other battles change by the hour, so a whole day shows that this slot is passed over.
    Wait(24h);
    const auto slot = Make<Pb::RefreshModeSlotRequest>([](auto& request) { request.set_mode_slot_id(1); });
    EXPECT_EQ(ann->Ask<Pb::RefreshModeSlotResponse>("Player.RefreshModeSlot", slot)->team_battle_id(), 702);
    // Someone who first appears after the choice gets the chosen battle as well.
    With(2, [](auto& newcomer) { EXPECT_EQ(newcomer.extra.mode_slots().slots(0).solo_battle_id(), 702); });
}

TEST_F(CalendarTest, AChangedPatchOfTheTablesReachesEverybody) {
    // Returns how many pushes Ann has not read yet, after a second in which the change of the file
    // can be noticed.
    const auto write = [&](const std::string& text) {
        Engine::Files::Write(resources / "patch.json", text);
        Wait(1s);
        return ann->PushCount("System.NotifyHotfixConfigChanged");
    };
    const std::string patch = R"({"chests": [{"id": 8009, "sub_family_id": 80, "effect": "[[3, 7]]"}]})";
    // Counting uses nothing up, so the number stays at 1 as long as the repeated text and the
    // broken one bring no push of their own.
    EXPECT_EQ(write(patch), 1u);
    EXPECT_EQ(write(patch), 1u);
    EXPECT_EQ(write("{\"chests\": 5"), 1u) << "a broken one";
    const auto pushed = ann->Pushed<Pb::PbHotfixConfig>("System.NotifyHotfixConfigChanged");
    EXPECT_NE(pushed->version(), "0");
    EXPECT_EQ(Protobuf::Deserialize<Pb::PbUpdatePrototypes>(pushed->prototypes())->chests(0).id(), 8009);
    // Asking with version 0 stands for having no patch, and so the newcomer is sent the same one.
    EXPECT_EQ(Enter(2)->Ask<Pb::PbHotfixConfig>("System.GetHotfixConfig", "0")->prototypes(),
              pushed->prototypes());
    With(1, [](auto&) {
        EXPECT_TRUE(BaseConfigManager::Instance()->ContainsItem(8009)) << "the service's own";
    });

    // The earlier push has been read, so this one is new: an emptied file takes everybody back to
    // version 0.
    EXPECT_EQ(write(""), 1u);
    EXPECT_EQ(ann->Pushed<Pb::PbHotfixConfig>("System.NotifyHotfixConfigChanged")->version(), "0");
}

// The activities that pay for what players do, from the hall and with the services behind them.

#include "data/inventory/ItemEntityData.h"
#include "data/records/ErrorCode.h"
#include "data/records/items/ItemIds.h"
#include "fixtures/Reveal.h"
#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"

namespace {

// Both helpers read the PlayerData singleton, so the tests see what the client itself holds. Each
// test makes its own WholeClient and enters the hall before it plays a script.
class WholeRewards : public testing::Test {
protected:
    static std::int32_t Count(std::int32_t item) {
        return PlayerData::Instance().ItemEntities->GetItemCount(item);
    }
    // The red dot is a number here, and the tests read it as the rewards that wait to be claimed:
    // it goes down by one with a claim, and a refused claim leaves it as it was.
    static std::int32_t Waiting(std::int32_t activity) {
        return PlayerData::Instance().ActivityData->GetActivityRedDotById(activity);
    }
    static constexpr std::int32_t kRow = 5, kFund = 7, kSpending = 8,
                                  kStreak = 9; // as the tables number them
};

} // namespace

TEST_F(WholeRewards, TheFundIsBoughtAndWhatItCostCounts) {
    WholeClient game;
    game.EnterHall();
    game.Play(R"(
        tap Activity
        wait ActivityUI
        tap "Growth fund"
        wait GrowthFund
        wait 0.5
        picture GrowthFund.png)");
    const std::int32_t diamonds = Count(ItemId::Diamonds);
    EXPECT_EQ(Waiting(kFund), 0);
    game.Play(R"(
        tap offer/buy
        wait ConfirmPanel
        picture GrowthFundBuy.png
        tap send
        wait gone offer
        wait 2
        picture GrowthFundBought.png)");
    EXPECT_EQ(Count(ItemId::Diamonds), diamonds - 300);
    // The test doesn't fix how many levels are open at once. It asks for at least one, and then
    // for exactly one fewer after the claim.
    const std::int32_t levels = Waiting(kFund);
    ASSERT_GT(levels, 0);
    game.Play("tap claim");
    LeaveReveal(game);
    EXPECT_EQ(Waiting(kFund), levels - 1);
    EXPECT_GT(Count(ItemId::Diamonds), diamonds - 300);

    // Of all that the test does, the 300 diamonds paid for the fund are what counts here: they
    // leave two rewards in this activity and one in the streak further down.
    ASSERT_EQ(Waiting(kSpending), 2);
    game.Play(R"(
        wait GrowthFund
        drag tabs by 0,0.5
        wait 1
        tap "Diamond rush"
        wait AccumulateRecharge
        wait 0.5
        picture DiamondRush.png
        tap claim)");
    LeaveReveal(game);
    EXPECT_EQ(Waiting(kSpending), 1);

    ASSERT_EQ(Waiting(kStreak), 1);
    game.Play(R"(
        wait AccumulateRecharge
        drag tabs by 0,0.5
        wait 1
        tap "Six bright days"
        wait ContinuityRecharge
        wait 0.5
        picture BrightDays.png
        tap days/ContinuityRechargeIcon/claim)");
    LeaveReveal(game);
    EXPECT_EQ(Waiting(kStreak), 0);
}

// From begin_time to end_time are 864,000,000 ms, which is ten days of 86,400,000 ms. The clock is
// then skipped by 1, 7 and 10 days, which leads from day 1 to day 2, to day 9 and past the end.
TEST_F(WholeRewards, DaysPassWhileTheCampIsOpen) {
    // It began today, and runs for ten days.
    WholeClient game({.sql = "UPDATE activities SET time_type = 1, show_time = 1799467200000,"
                             " begin_time = 1799467200000, end_time = 1800331200000 WHERE id = 3"});
    game.EnterHall();
    game.Play(R"(
        tap Activity
        wait ActivityUI
        tap "Training camp"
        wait TrainingCamp
        wait 0.5
        picture TrainingCamp.png
        tap "Day 2"
        wait 0.5)");
    EXPECT_TRUE(game.Sees("\"Fight 3 battles\"")) << "tomorrow isn't open yet";
    game.Skip(std::chrono::hours(24));
    // Nothing is tapped between the skip and the wait for the task of day 2: the open panel, on
    // which "Day 2" was tapped before, has to follow the clock by itself.
    game.Play(R"(
        wait 2
        wait "Open a chest"
        tap "Day 1"
        wait "Fight 3 battles")");
    game.Skip(std::chrono::hours(24 * 7));
    game.Play("wait 2 \n wait \"Day 9\" \n wait \"Win 4 battles\" \n picture CampDay9.png");
    game.Skip(std::chrono::hours(24 * 10));
    game.Play(R"(
        wait 2
        wait gone "Training camp"
        picture CampOver.png)");
}

TEST_F(WholeRewards, RefusalsChangeNothing) {
    WholeClient game;
    game.EnterHall();
    // One error reply is scripted for each command before the panels are used, so that the
    // purchase, the claim and the friend's code are each turned down.
    for (const char* command :
         {"Activity.ReceiveActivityReward", "Activity.BuyGrowthFund", "Player.InviteCode"})
        game.GameService().Run([&] {
            game.GameService().commands.Script(command,
                                               {LocalWorld::Reply::Error(ErrorCode::ErrActivityNotFinished)});
        });
    const std::int32_t days = Waiting(kRow);
    ASSERT_GT(days, 0);
    game.Play(R"(
        tap Activity
        wait ActivityUI
        tap "Growth fund"
        tap offer/buy
        tap send
        wait 1
        wait offer
        tap "Day by day"
        tap days/ContinuityRechargeIcon/claim
        wait 1
        tap "Bring a friend"
        wait RecommendCode
        wait 0.5
        picture Friends.png
        tap enter
        wait ConfirmInputDialog
        type window/input "NOBODY"
        tap window/send
        wait 1
        wait "Enter a friend's code")");
    EXPECT_EQ(Waiting(kRow), days);
}

TEST_F(WholeRewards, FitWidePhonesAndShortTexts) {
    WholeClient game({.language = "zh_CN", .width = 1560});
    game.EnterHall();
    // The tabs are found by their Chinese names, so a changed translation stops the script. The
    // drag by -0.5 undoes the first one and brings back the tabs that it moved away.
    PlayWithRoomForTexts(game, R"(
        tap Activity
        wait ActivityUI
        tap "成长基金"
        wait 0.5
        picture GrowthFund-wide.png
        drag tabs by 0,0.5
        wait 1
        tap "钻石狂欢"
        wait 0.5
        picture DiamondRush-wide.png
        drag tabs by 0,-0.5
        wait 1
        tap "天天向上"
        wait 0.5
        picture DayByDay-wide.png
        tap "邀请好友"
        wait 0.5
        picture Friends-wide.png)");
}

/*
 * Runs a game client's session frame by frame against a scripted service and checks which commands
 * reach it, in what order, and what the player sees: toasts, dialogs, scenes, events and the sign
 * of waiting. A test usually scripts an answer with Answer, acts through OnlineManager or
 * ServiceUtil, lets frames run in Until and moves the clock with Pass. The session, the player's
 * data and the open purchase are reached through shared instances, so loops that start several
 * sessions clear up after each pass. The first tests cover login and refused requests, the later
 * ones cuts, reconnects and purchases whose answer was lost, and the last ones the server's clock.
 */
#include <future>
#include <thread>

#include "battle/channel/VLManager.h"
#include "data/config/ConfigManager.h"
#include "data/inventory/ItemEntityData.h"
#include "data/records/ErrorCode.h"
#include "data/records/items/ItemIds.h"
#include "engine/scene/Object.h"
#include "foundation/timing/Date.h"
#include "proto/system.pb.h"
#include "session/net/ErrorCodes.h"
#include "session/player/FriendData.h"
#include "session/service/OpenPurchase.h"
#include "session/service/ServiceUtil.h"
#include "session/service/fixture/SessionStage.h"

using Assets::Scripts::Service::OpenPurchase;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

class SessionTest : public testing::Test, protected SessionStage {
protected:
    // Runs frames until the client has planned its next reconnect.
    bool PlansToReconnect() {
        // The log is cleared afterwards, so a second call waits for a new plan and isn't satisfied
        // by the old line. Whatever else was logged before is gone too, which callers use to look
        // only at what follows.
        const bool plans = Until([this] { return stage.log.Contains("reconnect client"); });
        stage.log.Clear();
        return plans;
    }
    // Without a connection the answer is false, so this can be asked before the first Connect as
    // well.
    static bool IsAuthed() {
        const Ptr<ServiceConnection> connection = OnlineManager::ShareManager().Connection();
        return connection && connection->IsAuthed();
    }
};

TEST_F(SessionTest, LogsInStepByStepAndSendsWhatWaited) {
    Listen({"OnLoginSuccess"});
    Connect();
    ASSERT_TRUE(Until(&OnlineManager::IsConnected));
    // Being connected isn't being logged in. The request is accepted here but must wait for the
    // login, which is why it stands behind Player.Login in the list below.
    EXPECT_TRUE(OnlineManager::RequestAsync("Player.GetPlayersStatistics", nullptr));
    EXPECT_TRUE(IsWaiting());
    ASSERT_TRUE(Until([this] { return IsAsked("System.GetHotfixConfig"); }));
    // The order is the point: the login opens the session, then comes what waited, then the
    // client's own questions.
    EXPECT_THAT(Asked(),
                ElementsAre("Player.Login token: \"secret\" account_id: 0 udid: \"phone\"",
                            StartsWith("Player.GetPlayersStatistics"), StartsWith("System.Timestamp"),
                            StartsWith("Player.GetSocialData"), "System.GetHotfixConfig 0"));
    EXPECT_THAT(events, ElementsAre("OnLoginSuccess"));
    EXPECT_TRUE(Until([this] { return !scenes.empty() && !IsWaiting(); }));
    EXPECT_THAT(scenes, ElementsAre("InterimScene"));
    EXPECT_EQ(PlayerData::Instance().Info()->name(), "Ann");
    // The token does go to the service, as the Player.Login line above shows, but must not be
    // written to the log.
    EXPECT_FALSE(stage.log.Contains("secret"));
}

// Each failure ends in a dialog that leads back to the start.
TEST_F(SessionTest, EndsALoginThatFails) {
    // Besides plain errors there are two answers that arrive without an error and still can't be
    // used: one with only a notice and one with only the success flag. Both end like a failed
    // connection. The last two rows let the login itself pass and fail a later step.
    const struct {
        const char* command;
        Reply reply;
        int code;
    } failures[] = {
        {"Player.Login", Reply::Error(1010, "whatever"), 1010},
        {"Player.Login", Filled<Pb::LoginResponse>([](auto& login) { login.set_notice("closed"); }),
         ErrorCode::ErrConnectFailed},
        {"Player.Login", Filled<Pb::LoginResponse>([](auto& login) { login.set_success(true); }),
         ErrorCode::ErrConnectFailed},
        {"System.Timestamp", Reply::Error(1001), 1001},
        {"Player.GetSocialData", Reply::Error(1011), 1011},
    };
    for (const auto& failure : failures) {
        SCOPED_TRACE(std::string(failure.command) + " " + std::to_string(failure.code));
        Answer(failure.command, failure.reply);
        Connect();
        ASSERT_TRUE(Until([this] { return !Dialog().empty(); }));
        EXPECT_EQ(Dialog(), Error(failure.code));
        // The warning would come up with some delay, so a few frames must run before its absence
        // means anything.
        Frames(5);
        EXPECT_FALSE(WarnsOfNetwork()) << "covers the dialog";
        // Only scenes opened by the tap may count, since a login that failed late may have opened
        // one already.
        scenes.clear();
        TapDialog();
        EXPECT_THAT(scenes, ElementsAre("Loading"));
        // The next row needs a client without a session and a service without this row's failure.
        OnlineManager::Clear();
        AnswerAsUsual();
    }
}

TEST_F(SessionTest, AHostWithoutAddressEndsTheLogin) {
    // The name can't be resolved, so no connection comes about. The player gets the same dialog as
    // for an unusable login answer.
    OnlineManager::ShareManager().ConnectWithToken({kPlayer, "no host", 80, "secret", ""});
    EXPECT_TRUE(Until([this] { return Dialog() == Error(ErrorCode::ErrConnectFailed); }));
}

TEST_F(SessionTest, RequestsNeedAConnection) {
    // The refusal is immediate: the toast is there without a frame having run, and no sign of
    // waiting is left for an answer that can't come.
    EXPECT_FALSE(OnlineManager::RequestAsync("Player.Ready", nullptr));
    EXPECT_EQ(Toast(), Error(ErrorCode::NetworkAnomaly));
    EXPECT_FALSE(IsWaiting());
}

TEST_F(SessionTest, ASignOutEndsTheWaitingToo) {
    LogIn();
    // With no answer on its way, only the sign out can end the waiting.
    AnswerNothing();
    ServiceUtil::SendGiftCode("x");
    EXPECT_TRUE(IsWaiting());
    OnlineManager::Clear();
    Frames(5);
    EXPECT_FALSE(IsWaiting());
}

// Screens ask every few seconds while the player taps, so no sign of waiting may get in his way.
TEST_F(SessionTest, AsksForNewsOfOthersWithoutASign) {
    LogIn();
    Answer("Player.GetPlayersInfo", Reply::Drop());
    ServiceUtil::GetPlayersInfo({5});
    EXPECT_FALSE(IsWaiting());
    ASSERT_TRUE(Until([this] { return IsAsked("Player.GetPlayersInfo"); }));
    // The dropped request has now run out of time, and the next one finds the connection closed.
    // Either would normally bring a toast, but not for this command.
    Pass(12001);
    OnlineManager::CloseConnection();
    ServiceUtil::GetPlayersInfo({5});
    Frames(2);
    EXPECT_EQ(Toast(), "");
}

TEST_F(SessionTest, TellsWhyARequestFailed) {
    LogIn();
    // The message names another code than the reply does. The one in the message wins, so 2101 is
    // shown and not 2100.
    Answer("Player.GiftCode", Reply::Error(2100, "ERROR_CODE_2101"));
    ServiceUtil::SendGiftCode("x");
    EXPECT_TRUE(IsWaiting());
    ASSERT_TRUE(Until([this] { return !Toast().empty(); }));
    EXPECT_EQ(Toast(), Error(2101));
    EXPECT_FALSE(IsWaiting());

    // Without a message the reply's own code is shown.
    Answer("Player.GiftCode", Reply::Error(2100));
    ServiceUtil::SendGiftCode("x");
    EXPECT_TRUE(Until([this] { return Toast() == Error(2100); })) << Toast();

    Answer("Player.GiftCode", Reply::Drop());
    ServiceUtil::SendGiftCode("x");
    // The third gift code has to reach the service before the clock moves, so that what runs out
    // is the wait for its answer.
    Until([this] { return Asked().size() == 3; });
    Pass(12001);
    EXPECT_TRUE(Until([this] { return Toast() == Error(Tidewire::Common::Net::RequestTimeout); })) << Toast();

    ServiceUtil::ShareSuccess(); // nobody answers it
    EXPECT_FALSE(IsWaiting());
}

// An application that the group has already isn't refused: it goes on waiting there.
TEST_F(SessionTest, TellsWhenAnArmyGroupRefusesAnApplication) {
    LogIn();
    Listen({"GroupApplyRefused"});
    // The order of the codes matters. The check at the top of the second pass proves that
    // GroupApplyed raised no event, and the one after the loop that GroupJoined raised exactly
    // one.
    for (const std::uint16_t code : {ErrorCode::GroupApplyed, ErrorCode::GroupJoined}) {
        EXPECT_THAT(events, testing::IsEmpty());
        Answer("Group.ApplyJoinGroup", Reply::Error(code));
        ServiceUtil::ApplyJoinGroup(8, "");
        ASSERT_TRUE(Until([&] { return Toast() == Error(code); })) << Toast();
    }
    EXPECT_THAT(events, ElementsAre("GroupApplyRefused"));
}

// The service's pushes may have been lost. The player must not be stuck in something that is over.
TEST_F(SessionTest, ARefusalEndsWhatTheServiceKnowsNothingOf) {
    LogIn();
    const std::int32_t board =
        ConfigManager::Instance()->RankConfigMgr->GetRankId(Pb::PlayerCups, Pb::GlobalType, Pb::SeasonType);
    // Each row holds a command, the code it is refused with, the call that sends it and the events
    // that must follow in exactly this order.
    const struct {
        const char* command;
        std::uint16_t code;
        std::function<void()> ask;
        std::vector<std::string> events;
    } refusals[] = {
        {"Team.Leave",
         ErrorCode::ErrTeamNotExist,
         [] { ServiceUtil::LeaveTeam(); },
         {"TeamStateChange", "TeamDissolve"}},
        {"Team.CancelInvitation",
         ErrorCode::ErrTeamInvitationNotExist,
         [] { ServiceUtil::CancelTeamInvitation(5); },
         {"CancleRequestTeam"}},
        {"Team.CancelApplicaton",
         ErrorCode::ErrTeamApplicationNotExist,
         [] { ServiceUtil::CancelTeamApplicaton(5); },
         {"CancleApplyJoinTeam"}},
        {"Group.SendGroupNotice",
         ErrorCode::GroupNotJoined,
         [] { ServiceUtil::SendGroupNotice("hello"); },
         {"QuitGroup", "FlushGroupNotice", "FlushSocialRedDot"}},
        {"Group.GetGroupDetail",
         ErrorCode::GroupNotExist,
         [] { ServiceUtil::GetGroupDetail(9); },
         {"QuitGroup", "FlushGroupNotice", "FlushSocialRedDot"}},
        {"Group.HandleGroupApply",
         ErrorCode::GroupApplyHandled, // so what is left is asked for
         [] { ServiceUtil::HandleGroupApply(9, 1, 5, true); },
         {"FlushGroupNotice", "FlushSocialRedDot"}},
        {"Friend.HandleInvitation",
         ErrorCode::ErrFriendInvalidInvite,
         [] { ServiceUtil::SendHandleInvitation(5, Pb::Accept); },
         {"HandleInvitation"}},
        {"Rank.GetRank",
         ErrorCode::ErrRankShutdown,
         [=] { ServiceUtil::GetRank(board, 0); },
         {"GetRankDataSuccess"}},
    };
    Listen({"TeamStateChange", "TeamDissolve", "CancleRequestTeam", "CancleApplyJoinTeam", "QuitGroup",
            "FlushGroupNotice", "FlushSocialRedDot", "HandleInvitation", "GetRankDataSuccess"});
    for (const auto& refusal : refusals) {
        // A row may take the player out of his group or team, so both are set again before each
        // one. Otherwise a later row would find them gone already.
        Pb::PlayerInfo& own = *PlayerData::Instance().Info();
        own.mutable_joined_group()->set_group_id(9);
        own.mutable_joined_team()->set_team_id(8);
        events.clear();
        Answer(refusal.command, Reply::Error(refusal.code));
        refusal.ask();
        // The result isn't checked here, because the comparison below also shows which events are
        // missing or too many.
        Until([&] { return events.size() >= refusal.events.size(); });
        EXPECT_EQ(events, refusal.events) << refusal.command;
        // Only the refusal that denies the team itself removes it. A refused invitation or
        // application leaves the team alone.
        EXPECT_EQ(own.has_joined_team(), refusal.code != ErrorCode::ErrTeamNotExist);
        // The group is left exactly in the rows that begin with QuitGroup. GroupApplyHandled
        // refreshes the notices but keeps the group.
        EXPECT_EQ(own.has_joined_group(), refusal.events.front() != "QuitGroup");
    }
}

TEST_F(SessionTest, ARequestForFriendshipIsOpenOnlyWhenTheServiceHasIt) {
    LogIn();
    const FriendData& friends = *PlayerData::Instance().FriendData;
    for (const auto& [code, isOpen] : {std::pair(ErrorCode::ErrFriendOtherReachLimit, false),
                                       std::pair(ErrorCode::ErrFriendAlreadyInvite, true)}) {
        Answer("Friend.SendInvitation", Reply::Error(code));
        ASSERT_TRUE(ServiceUtil::SendInvitation(5, Pb::Team));
        // The request counts as open from the moment it is sent. The answer then decides: a full
        // friend list on the other side takes it back, while an invitation the service already has
        // leaves it open.
        EXPECT_TRUE(friends.IsAddInRequest(5));
        ASSERT_TRUE(Until([&] { return Toast() == Error(code); })) << Toast();
        EXPECT_EQ(friends.IsAddInRequest(5), isOpen);
    }
}

TEST_F(SessionTest, ComesBackAfterACutWithTheSameToken) {
    LogIn();
    // The address is compared later: a reconnect must keep this very object, since a new one would
    // lose what the player has loaded.
    const PlayerData* const before = &PlayerData::Instance();
    service.Cut();
    ASSERT_TRUE(Until([this] { return WarnsOfNetwork(); }));
    // The pause between reconnects is 2000 ms, so one millisecond more lets the next one begin.
    Pass(2001);
    ASSERT_TRUE(Until([this] { return IsAsked("System.Timestamp"); }));
    // The session is taken up again with the token instead of a new Player.Login, and this comes
    // before any other question.
    EXPECT_EQ(Asked().front(), "Player.RecheckSession token: \"secret\"");
    EXPECT_FALSE(WarnsOfNetwork());
    EXPECT_EQ(&PlayerData::Instance(), before);

    // When the service refuses the token, trying further is pointless: the connection is dropped
    // and the dialog shown.
    Answer("Player.RecheckSession", Reply::Error(1007));
    service.Cut();
    ASSERT_TRUE(Until([this] { return WarnsOfNetwork(); }));
    Pass(2001);
    EXPECT_TRUE(Until([this] { return Dialog() == Text("L115-BadNetworkTips"); }));
    EXPECT_FALSE(OnlineManager::ShareManager().Connection()) << "nothing goes on behind the dialog";
    Frames(5);
    EXPECT_FALSE(WarnsOfNetwork());
}

// A page's request may be the first to notice that the connection is dead.
TEST_F(SessionTest, AsksAgainWhatGotLostWithItsLine) {
    LogIn();
    AwaitService(); // a line on which something comes isn't dead
    // In the first pass nobody cuts the line, and the requests must run out of time before the
    // client gives it up. In the second the cut is noticed directly, and only the pause before the
    // reconnect has to pass.
    for (const bool isNoticed : {false, true}) {
        SCOPED_TRACE(isNoticed);
        for (const char* const command : {"Player.GetPlayersStatistics", "Friend.GetRecommend",
                                          "Player.ChangeHallScene", "Player.GiftCode"})
            Answer(command, Reply::Drop());
        ServiceUtil::GetPlayersStatistics();
        ServiceUtil::SendRecommendFriend();
        ServiceUtil::ChangeHallScene(1); // its button waits
        ServiceUtil::SendGiftCode("x");  // which isn't sent a second time
        ASSERT_TRUE(Until([&] { return IsAsked("Player.GiftCode"); }));
        // From here on the list holds only what is asked a second time, and those questions are
        // answered.
        Forget();
        AnswerAsUsual();
        if (isNoticed) service.Cut();
        Pass(isNoticed ? 2001 : 12'001);
        ASSERT_TRUE(Until([&] { return IsAsked("Player.GetPlayersStatistics") && !IsWaiting(); }));
        EXPECT_TRUE(Until([&] { return IsAsked("Friend.GetRecommend"); })) << "whichever found it out";
        EXPECT_TRUE(Until([&] { return IsAsked("Player.ChangeHallScene"); }));
        EXPECT_FALSE(IsAsked("Player.GiftCode"));
    }
}

// Adds what the purchase tests need: a balance, an upgrade whose answer is lost, and a reconnect.
// A purchase that the service made unheard is played by lowering the golds after Upgrade, say from
// 100 to 50. The client takes that drop as proof of payment. The helpers work on the player's data
// and the running session, so LogIn comes first.
class PurchaseTest : public SessionTest {
protected:
    // Sets what the player has, as the service tells it.
    static void Have(std::int32_t count, ItemId::Id what = ItemId::Golds) {
        // An item the player doesn't have yet is entered with its id alone, and the count is set
        // afterwards in both cases. Nothing is sent, so the change looks like news from the
        // service.
        Pb::PbItemEntity item;
        item.set_prototype_id(what);
        if (!PlayerData::Instance().ItemEntities->GetItem(what))
            PlayerData::Instance().ItemEntities->AddItemEntity(item);
        PlayerData::Instance().SetItemValue(what, count);
    }
    // Buys an upgrade whose answer never comes.
    void Upgrade() {
        AwaitService();
        Answer("Player.UpgradeItem", Reply::Drop());
        ServiceUtil::UpgradeItem(kTank);
        ASSERT_TRUE(Until([this] { return IsAsked("Player.UpgradeItem"); }));
        // Only the upgrade stays unanswered. The questions of a later reconnect must get their
        // answers, or nobody could tell whether the purchase was made.
        AnswerAsUsual();
    }
    // Goes second by second instead of in one jump, so that a toast which comes and goes in
    // between is noticed. A failed assertion leaves only this helper, not the test that called it.
    void StayQuiet(int seconds) {
        for (int second = 0; second < seconds; ++second) {
            Pass(1000);
            ASSERT_EQ(Toast(), "") << second;
        }
    }
    // Cuts the line and returns when the client has come back and asked for its data. Forgetting
    // first makes sure that the Player.GetSocialData seen is the one of this reconnect.
    void ComeBack() {
        Forget();
        service.Cut();
        Pass(2001);
        ASSERT_TRUE(Until([this] { return IsAsked("Player.GetSocialData"); }));
        AwaitService();
    }
};

TEST_F(PurchaseTest, NoneFollowsUntilItIsKnownWhetherTheLastWasMade) {
    LogIn();
    Upgrade();
    // While the recheck is unanswered the client can't know the balance, so the sign of waiting
    // must stay and keep the player from buying again.
    Answer("Player.RecheckSession", Reply::Drop());
    Pass(12'001); // only this request finds the connection dead
    ASSERT_TRUE(Until([this] { return IsAsked("Player.RecheckSession"); }));
    EXPECT_TRUE(IsWaiting());
}

TEST_F(PurchaseTest, OneThatWasMadeUnheardIsNoLongerWaitedFor) {
    LogIn();
    Listen({"UpgradeItemSuccess"});
    Have(100);
    Upgrade();
    // The upgrade was paid for, though its answer never came. After the reconnect the lower
    // balance alone must raise the success event.
    Have(50);
    ComeBack();
    EXPECT_THAT(events, ElementsAre("UpgradeItemSuccess"));
    Forget();
    ServiceUtil::UpgradeItem(kTank);
    ASSERT_TRUE(Until([this] { return IsAsked("Player.UpgradeItem") && !IsWaiting(); }));
    // Time enough for the first upgrade to run out, had it stayed open beside the second, which
    // was answered.
    Pass(12'001);
    Frames(5);
    EXPECT_EQ(Toast(), "");
}

// The purchase's own request finds out that the connection is dead.
TEST_F(PurchaseTest, OneThatWasMadeOnADeadLineIsNotAskedForAgain) {
    LogIn();
    Listen({"UpgradeItemSuccess"});
    Have(100);
    Upgrade();
    Have(50);
    Pass(12'001);
    ASSERT_TRUE(Until([this] {
        // Checked at every look and not just at the end, because a toast could be gone again by
        // then.
        EXPECT_EQ(Toast(), "");
        return IsAsked("Player.GetSocialData");
    }));
    AwaitService();
    EXPECT_THAT(events, ElementsAre("UpgradeItemSuccess"));
    EXPECT_EQ(Toast(), "");
}

TEST_F(PurchaseTest, NobodyAsksForItAgainBeforeTheServiceHasToldWhetherItWasMade) {
    LogIn();
    Upgrade();
    Answer("Player.RecheckSession", Reply::Drop()); // as on a slow line
    service.Cut();
    Pass(2001);
    ASSERT_TRUE(Until([this] { return IsAsked("Player.RecheckSession"); }));
    // Together with the 2001 ms above this makes 12 001 ms since the upgrade, just past its time.
    // Still nothing may be shown, as the recheck hasn't been answered.
    Pass(10'000);
    Frames(5);
    EXPECT_EQ(Toast(), "") << "its time has run out";
}

// The service takes used doublers away a while after the battle.
TEST_F(PurchaseTest, UsedDoublersAreNoPayment) {
    LogIn();
    Listen({"UpgradeItemSuccess"});
    Have(100);
    Have(20, ItemId::TokenDoublers);
    Upgrade();
    // The doublers fall from 20 to 5 while the golds stay at 100. So the purchase counts as not
    // made, and the player is told that it timed out.
    Have(5, ItemId::TokenDoublers);
    ComeBack();
    EXPECT_THAT(events, testing::IsEmpty());
    EXPECT_EQ(Toast(), Error(Tidewire::Common::Net::RequestTimeout));
}

TEST_F(PurchaseTest, WhoTriesAgainIsNotAskedToOnceMore) {
    LogIn();
    Have(100);
    Upgrade();
    ComeBack();
    // The golds are still 100, so the reconnect reports the first upgrade as failed. That toast
    // has to go before a new one could be told from it.
    ASSERT_TRUE(Until([this] { return Toast().empty(); }));
    ServiceUtil::UpgradeItem(kTank);
    ASSERT_TRUE(Until([this] { return IsAsked("Player.UpgradeItem") && !IsWaiting(); }));
    Pass(12'001);
    Frames(5);
    EXPECT_EQ(Toast(), "") << "the first one's time has run out";
}

TEST_F(PurchaseTest, ANewSessionKnowsNothingOfTheLastOnes) {
    LogIn();
    Have(100);
    Upgrade();
    // Clearing the session must also drop the open purchase, or the reconnect below would settle
    // it in the name of the new session.
    OnlineManager::Clear();
    LogIn();
    Listen({"UpgradeItemSuccess"});
    ComeBack();
    EXPECT_THAT(events, testing::IsEmpty());
}

// The next connection is lost, too, with all that was asked after the first reconnect.
TEST_F(PurchaseTest, HeWaitsUntilItIsKnownAndHearsOfItOnce) {
    LogIn();
    Listen({"UpgradeItemSuccess"});
    Have(100);
    Upgrade();
    Have(50);
    // The first reconnect asks its questions but hears nothing, so it can't settle the purchase.
    // Only the second one, with the usual answers, can.
    for (const char* const command :
         {"System.Timestamp", "Player.GetPlayersInfo", "Player.GetPlayerProfile", "Player.GetSocialData"})
        Answer(command, Reply::Drop());
    ComeBack();
    EXPECT_TRUE(IsWaiting()) << "he could buy it once more";
    AnswerAsUsual();
    ComeBack();
    EXPECT_THAT(events, ElementsAre("UpgradeItemSuccess"));
    EXPECT_TRUE(Until([this] { return !IsWaiting(); }));
    // Longer than the 12 seconds a request has, so a late toast for the purchase already reported
    // would show up.
    StayQuiet(15);
}

TEST_F(PurchaseTest, OneThatBeginsBehindTheReconnectIsNotLost) {
    LogIn();
    Have(100);
    ComeBack();
    Upgrade();
    // Those answers describe the time before this upgrade. An unchanged balance in them proves
    // nothing, so the purchase must stay open and no failure may be shown.
    OpenPurchase::Instance().FollowUp(); // what was asked before it is answered
    Frames(2);
    EXPECT_EQ(Toast(), "");
    EXPECT_TRUE(OpenPurchase::Instance().IsOpen());
}

// The phone wakes up when the time of both purchases has run out.
TEST_F(PurchaseTest, TwoThatWereMadeUnheardAreToldOnceEach) {
    LogIn();
    Listen({"UpgradeItemSuccess"});
    Have(100);
    Upgrade();
    Have(50);
    ComeBack();
    Forget();
    Upgrade();
    Have(20);
    Forget();
    // One jump past the time of both upgrades. The first was settled by the reconnect and must not
    // be told again. The second, seen in the fall from 50 to 20, still has to be told.
    clock.Advance(20'000);
    StayQuiet(20);
    EXPECT_THAT(events, ElementsAre("UpgradeItemSuccess", "UpgradeItemSuccess"));
    EXPECT_FALSE(IsWaiting());
}

TEST_F(SessionTest, AsksOnlyTwiceWhatNobodyAnswers) {
    constexpr const char* kQuestion = "Player.GetPlayersStatistics";
    LogIn();
    Answer(kQuestion, Reply::Drop());
    ServiceUtil::GetPlayersStatistics();
    ASSERT_TRUE(Until([&] { return IsAsked(kQuestion); }));
    // The first time-out isn't shown to the player. It makes the client check the session and ask
    // once more, and only when that runs out too does the toast appear.
    Pass(12'001);
    ASSERT_TRUE(Until([this] { return IsAsked("Player.RecheckSession"); }));
    EXPECT_EQ(Toast(), "");
    Pass(12'001);
    EXPECT_TRUE(Until([this] { return Toast() == Error(Tidewire::Common::Net::RequestTimeout); })) << Toast();
    // A third attempt would have had ample time to show up in the count below.
    Pass(30'000);
    EXPECT_EQ(std::ranges::count_if(Asked(), [&](const auto& line) { return line.starts_with(kQuestion); }),
              2);
}

TEST_F(SessionTest, GivesUpAfterFiveReconnects) {
    LogIn();
    service.Refuse(true);
    service.Cut();
    ASSERT_TRUE(Until([this] { return WarnsOfNetwork(); }));
    int tries = 0;
    // The limit of 20 only keeps the loop from running forever if the dialog never comes.
    while (Dialog().empty() && tries < 20) {
        ++tries;
        Pass(2001);
        Frames(20);
    }
    // A pass of the loop needn't match one reconnect exactly, hence a range around five.
    EXPECT_GE(tries, 5);
    EXPECT_LE(tries, 7);
    EXPECT_EQ(Dialog(), Text("L115-BadNetworkTips"));
}

TEST_F(SessionTest, AnOpeningThatACutSwallowedDoesNotEndTheNextSession) {
    // The order matters: the first pass has no session and starts with a login, and the session it
    // leaves behind lets the second pass begin with a cut and a recheck.
    for (const char* opening : {"Player.Login", "Player.RecheckSession"}) {
        SCOPED_TRACE(opening);
        Answer(opening, Reply::Drop());
        if (IsAuthed())
            service.Cut();
        else
            Connect();
        ASSERT_TRUE(Until([&] { return IsAsked(opening); }));
        AnswerAsUsual();
        stage.log.Clear();
        service.Cut();
        ASSERT_TRUE(PlansToReconnect());
        Pass(2000);
        ASSERT_TRUE(Until(
            [this] { return stage.log.Contains("ServerTimeZone") && !scenes.empty() && !IsWaiting(); }));
        // By now the swallowed opening is 14 000 ms old. Its time-out must not reach the session
        // that has taken its place.
        Pass(12'000);
        Frames(5);
        EXPECT_EQ(Dialog(), "");
        ASSERT_TRUE(IsAuthed());
    }
}

TEST_F(SessionTest, ACutRightBehindAnAnswerEndsTheLogin) {
    const std::pair<const char*, PacketBody> steps[] = {
        {"Player.Login", Player()}, {"System.Timestamp", MakePtr<Pb::TimestampResponse>()}};
    for (const auto& [command, body] : steps) {
        SCOPED_TRACE(command);
        // Carries the answer out of the service's handler as a function, so that the test decides
        // when it is sent. The handler itself drops the request. A promise can be fulfilled only
        // once, so each pass has its own.
        std::promise<std::function<void()>> answer;
        auto asked = answer.get_future();
        service.Run([&] {
            service.commands.On(command, [&](LocalWorld::Visitor& visitor, const ServicePacket& request) {
                answer.set_value(
                    [peer = visitor.Connection(), request, reply = body] { peer->Response(request, reply); });
                return Reply::Drop();
            });
        });
        Connect();
        // Looks without blocking, because the client gets no further unless frames run meanwhile.
        ASSERT_TRUE(
            Until([&] { return asked.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }));
        // The answer and the cut come between two frames.
        service.Run(asked.get());
        service.Cut();
        // Waits without running a frame. Until would let the client handle the answer before the
        // cut, which is not the case tested here.
        while (OnlineManager::ShareManager().ClientManager->IsConnected())
            std::this_thread::yield();
        ASSERT_TRUE(Until([this] { return !Dialog().empty(); }));
        EXPECT_EQ(Dialog(), Error(ErrorCode::ErrConnectFailed));
        Frames(5);
        EXPECT_FALSE(WarnsOfNetwork());
        TapDialog();
        OnlineManager::Clear();
        // Puts a plain answer in place of the handler, which refers to the promise of this pass.
        service.Run([&] { service.commands.Script(command, {Reply(body)}); });
    }
}

TEST_F(SessionTest, ALoginThatTimesOutBetweenReconnectsLeavesNoWarning) {
    Answer("Player.Login", Reply::Drop());
    Connect();
    ASSERT_TRUE(Until([this] { return IsAsked("Player.Login"); }));
    // These 11 000 ms and the 1000 after the cut add up to the 12 000 at which the login runs out,
    // while the client is still trying to come back.
    Pass(11'000);
    service.Cut();
    ASSERT_TRUE(Until([this] { return WarnsOfNetwork(); }));
    Pass(1000);
    ASSERT_TRUE(Until([this] { return !Dialog().empty(); }));
    EXPECT_FALSE(WarnsOfNetwork());
}

TEST_F(SessionTest, GivesUpAServiceThatTakesConnectionsOnlyToCloseThem) {
    LogIn();
    Answer("Player.RecheckSession", Reply::Cut());
    service.Cut();
    ASSERT_TRUE(PlansToReconnect()); // at once
    // The first reconnect has happened without any waiting, so one recheck is counted in the first
    // pass. Each pass then adds one more: after four there have been five, and the client gives
    // up.
    for (std::size_t tries = 1; tries < 5; ++tries) {
        // This also clears the log, so the check below sees only connections begun during the
        // pause.
        ASSERT_TRUE(PlansToReconnect());
        // One millisecond short of the pause of 2000. Nothing may begin yet, and the last
        // millisecond below sets off the next try.
        Pass(1999);
        Frames(5);
        ASSERT_FALSE(stage.log.Contains("begin to connect"));
        EXPECT_EQ(Asked().size(), tries);
        Pass(1);
    }
    ASSERT_TRUE(Until([this] { return Dialog() == Text("L115-BadNetworkTips"); }));
    stage.log.Clear();
    Pass(60'000);
    Frames(5);
    EXPECT_EQ(Asked().size(), 5u);
    EXPECT_FALSE(stage.log.Contains("begin to connect") || stage.log.Contains("OnNetworkBrokened"));
    EXPECT_FALSE(WarnsOfNetwork());
}

TEST_F(SessionTest, AKickedPlayerHearsWhyAndNothingElse) {
    LogIn();
    // Unanswered, so the sign of waiting would stay if the logout didn't end it.
    Answer("Player.Ready", Reply::Drop());
    OnlineManager::RequestAsync("Player.Ready", nullptr); // its sign of waiting must not stay over the dialog
    Push("Player.NotifyLogout", MakePtr<Pb::NotifyLogout>());
    ASSERT_TRUE(Until([this] { return !Dialog().empty(); }));
    EXPECT_EQ(Dialog(), Text("E_KICKOFF"));
    EXPECT_TRUE(Until([this] { return !IsWaiting(); }));
    Frames(5);
    EXPECT_FALSE(WarnsOfNetwork());
    // The client itself has closed the connection and must not take that for a network failure,
    // which would warn and reconnect.
    EXPECT_FALSE(OnlineManager::ShareManager().ClientManager->IsConnected());
}

TEST_F(SessionTest, SetsTheServersClockByTheMiddleOfTheWay) {
    // The server's time is held against the middle between sending and receiving. For the first
    // row that is (1000 + 1200) / 2 = 1100, and 5000 - 1100 = 3900. For the second the middle is
    // 1001 after rounding down, and 1000 - 1001 = -1.
    const struct {
        std::int64_t sent, received, server, difference;
    } exchanges[] = {{1000, 1200, 5000, 3900}, {1001, 1002, 1000, -1}};
    LogIn();
    for (const auto& exchange : exchanges) {
        clock.SetUtc(exchange.sent);
        // Notes the time of sending. The answer is handed over by hand below with no frame in
        // between, so the clock's values are exactly those of the row.
        ServiceUtil::ServerTimestamp([](const auto&) {});
        clock.SetUtc(exchange.received);
        Pb::TimestampInfo time;
        time.set_utc_offset(3);
        time.set_timestamp(exchange.server);
        ServiceUtil::SeverTimestampResp(time);
        EXPECT_EQ(Date::TimestampDiffWithServer(), exchange.difference);
        EXPECT_EQ(Date::ServerUtcOffset(), 3);
        EXPECT_EQ(OnlineManager::ServerNowTimestamp(), exchange.received + exchange.difference);
    }
    stage.world.Create()->Add<VLManager>(); // the battle server's clock counts while it is connected
    // Nothing connects the VLManager here, so the session's clock still counts: 1002 - 1 = 1001.
    EXPECT_EQ(OnlineManager::ServerNowTimestamp(), 1001);
}

TEST_F(SessionTest, AsksAgainForATimeThatCameInItsSleep) {
    LogIn();
    Answer("System.Timestamp", Reply::Drop());
    ServiceUtil::ServerTimestamp();
    ASSERT_TRUE(Until([this] { return IsAsked("System.Timestamp"); }));
    Forget();
    AnswerAsUsual();
    const std::int64_t before = Date::TimestampDiffWithServer();
    Pb::TimestampInfo time;
    time.set_timestamp(clock.UtcMilliseconds());
    // An hour lies between question and answer. Its middle would put the clock half an hour off,
    // so the answer is thrown away, the old difference kept and the time asked for again.
    clock.Advance(3'600'000);
    ServiceUtil::SeverTimestampResp(time);
    EXPECT_EQ(Date::TimestampDiffWithServer(), before);
    EXPECT_TRUE(Until([this] { return IsAsked("System.Timestamp"); }));
}

TEST_F(SessionTest, TakesNoTimeThatNoClockShows) {
    const std::int64_t now = clock.UtcMilliseconds();
    // An offset of 14 hours either way is still taken, 15 isn't. The extreme values also cover
    // arithmetic that would overflow: INT32_MIN, for one, has no positive counterpart.
    const struct {
        std::int64_t timestamp;
        std::int32_t zone;
        bool isTaken;
    } times[] = {{INT64_MAX, 0, false}, {253'402'300'800'000, 0, false} /* the year 10000 */,
                 {now, 15, false},      {now, INT32_MIN, false},
                 {now, 14, true},       {now, -14, true}};
    ServiceUtil::ServerTimestamp();
    for (const auto& [timestamp, zone, isTaken] : times) {
        // No row uses 8, so finding it afterwards means that the answer was refused.
        Date::SetServerClock(8, 0);
        Pb::TimestampInfo time;
        time.set_utc_offset(zone);
        time.set_timestamp(timestamp);
        ServiceUtil::SeverTimestampResp(time);
        EXPECT_EQ(Date::ServerUtcOffset(), isTaken ? zone : 8) << timestamp << " " << zone;
    }
}

} // namespace

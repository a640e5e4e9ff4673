// The hall's main screen, without its stage and with a game service that only takes notes.

#include <limits>

#include "data/records/ErrorCode.h"
#include "data/records/items/ItemIds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/patch/QuillManager.h"
#include "proto/inventory.pb.h"
#include "session/player/BattleReportData.h"
#include "session/player/FriendData.h"
#include "session/player/MailData.h"
#include "session/player/UiNoticeData.h"
#include "session/player/chat/ChatData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/team/TeamData.h"
#include "session/service/callbacks/TeamCallback.h"
#include "session/service/fixture/SessionStage.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/main/MainController.h"

using namespace Client::UI;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Drives the hall's main screen through its widgets and notifications and checks what it shows and
// what it sends. The constructor logs a player in and gives him a quiet state: one mode slot, 1000
// cups and no reward left to take. A test then changes PlayerData, calls Open, and taps, posts or
// lets time pass before it reads labels or the noted requests. Time moves by a fake clock, and the
// answers of the fake service have to be awaited. PlayerData, the configuration and the menu
// manager are singletons, so tests work on shared state.
class HallTest : public testing::Test, protected SessionStage {
protected:
    HallTest() {
        LogIn();
        ConfigManager::Instance()->PopupConfigMgr->Popups.clear(); // they would lie over the hall
        Pb::PlayerModeSlots& slots = *PlayerData::Instance().ExtraData->mutable_mode_slots();
        slots.clear_slots();
        AddSlot(1, 3'600'000);
        // The three cup values agree, so no rise or loss of cups is pending unless a test sets
        // one.
        Info().set_cups(1000);
        PlayerData::Instance().Data->set_most_cups(1000);
        PlayerData::Instance().GetAwardCups = 1000;
        // Marks the growth rewards up to 1000 cups as taken. A reached reward that still waits
        // would hold the road at full, and tests that watch it grow would see no change.
        for (const auto& step : ConfigManager::Instance()->GrowthConfig)
            if (step->Cups <= 1000) PlayerData::Instance().ExtraData->add_growth_rewarded(step->RewardId);
    }

    // Data must be prepared before this call, since many tests check what the hall reads or sends
    // while opening. The hall stays open afterwards; a test that opens a second one destroys the
    // first itself.
    void Open() {
        hall = stage.Open("UI/MainScene/Main");
        Frames(2);
        AwaitService();
    }
    // What was sent with this command since the last call.
    std::vector<std::string> Sent(const std::string& command) {
        // Requests still under way have to be noted before the notes are read.
        AwaitService();
        std::vector<std::string> lines;
        // Compares the beginning of the line, so a longer command with the same start matches too.
        // What follows the first space is kept: "Team.SetStatus value: 0" becomes "value: 0".
        for (const std::string& line : Asked())
            if (line.starts_with(command)) lines.push_back(line.substr(line.find(' ') + 1));
        // Forgets the notes of other commands as well, so a later call for another command sees
        // just what was sent after this one.
        Forget();
        return lines;
    }
    // A second here is 30 steps of 33 ms, which is 990 ms. Longer waits fall short by one percent:
    // Seconds(80) is 79.2 s and Seconds(13) is 12.87 s.
    void Seconds(int count) {
        for (int second = 0; second < count; ++second) {
            for (int i = 0; i < 30; ++i) {
                clock.Advance(33);
                stage.Step();
            }
            AwaitService(); // or its answers come late by this clock
        }
    }
    Pb::PlayerInfo& Info() { return *PlayerData::Instance().Info(); }
    // The refresh time is given in milliseconds from the server's present time. With seen left at
    // true the slot's refresh reward counts as received, so the hall has no reason to ask for it.
    static void AddSlot(std::int32_t id, std::int64_t refreshIn, bool seen = true) {
        Pb::PlayerModeSlot& slot = *PlayerData::Instance().ExtraData->mutable_mode_slots()->add_slots();
        slot.set_mode_slot_id(id);
        slot.set_solo_battle_id(201);
        slot.set_team_battle_id(201);
        slot.set_battle_next_refresh_at(OnlineManager::ServerNowTimestamp() + refreshIn);
        slot.set_battle_refresh_rewarded(seen);
    }
    // Sets the count and doesn't add to it. The entity's id is derived from the item's id, so a
    // second call for the same item finds the entity of the first and updates it.
    static void Own(std::int32_t itemId, std::int32_t count) {
        Pb::PbItemEntity item;
        item.set_id(900'000 + itemId);
        item.set_prototype_id(itemId);
        item.set_count(count);
        ItemEntityData& items = *PlayerData::Instance().ItemEntities;
        if (!items.UpdateItemEntity(item)) items.AddItemEntity(item);
    }
    // The leader comes first. If he is another player, the second member is the logged-in one:
    // leader 500 with two members gives 500 and kPlayer. If kPlayer leads a team of three, the
    // others are 501 and 502. With another leader, members must be at least 2, or the player isn't
    // in his own team.
    void JoinTeam(std::int64_t leader, int members, std::int32_t battle) {
        PlayerData::Instance().TeamData->JoinedTeam(Filled<Pb::PbTeam>([&](auto& team) {
            team.set_id(9);
            team.set_battle_id(battle);
            team.set_model_slot_id(1);
            team.add_members()->set_id(leader);
            for (int i = 1; i < members; ++i)
                team.add_members()->set_id(leader == kPlayer || i > 1 ? 500 + i : kPlayer);
        }));
    }
    Ref<Object> Find(const char* name) { return hall->Descendant(name); }
    std::string TextOf(const Ref<Object>& object) { return object->Get<Engine::Text>()->GetText(); }
    float Road() { return Find("road")->Get<Engine::Image>()->Fill(); }
    void Post(const char* key) { NotificationCenter::DefaultCenter().PostNotification(key); }
    void Tap(const Ref<Object>& object) {
        // Waits for pending requests to end, so that the tap meets a screen that isn't waiting.
        // The step after the tap lets its effects reach the widgets.
        Until([this] { return !IsWaiting(); });
        stage.Tap(object);
        stage.Step();
    }
    void Tap(const char* name) { Tap(Find(name)); }

    Ref<Object> hall;
};

// --- The clock of new battles ---

TEST_F(HallTest, AsksForTheSlotsThatRefreshFirst) {
    // The clock shows the earliest time, cut to whole seconds: 90'000 ms gives 1 min 30 s, 89'600
    // ms gives 1 min 29 s. Slots that share the earliest time are asked for together.
    const struct {
        std::vector<std::int64_t> refreshIn; // of slots 1, 2, ...
        const char* clock;
        std::vector<std::string> asked;
    } cases[] = {
        {{90'500, 90'000, 90'000}, "1 min 30 s", {"mode_slot_id: 2", "mode_slot_id: 3"}},
        {{90'500, 90'000, 90'000, 89'600}, "1 min 29 s", {"mode_slot_id: 4"}},
    };
    Answer("Player.RefreshModeSlot", Reply::Drop()); // each answer would show the clock anew
    for (const auto& [refreshIn, text, asked] : cases) {
        PlayerData::Instance().ExtraData->mutable_mode_slots()->clear_slots();
        for (std::size_t i = 0; i < refreshIn.size(); ++i)
            AddSlot(static_cast<std::int32_t>(i) + 1, refreshIn[i]);
        Open();
        EXPECT_EQ(TextOf(Find("clock")), text);
        // 79.2 s have gone, so even the slot at 89.6 s isn't due.
        Seconds(80);
        EXPECT_THAT(Sent("Player.RefreshModeSlot"), IsEmpty());
        // Now 92.07 s have gone. Slot 1 with its 90.5 s is past its time too, yet the expected
        // list holds just the earliest slots, whose answers are still outstanding.
        Seconds(13);
        EXPECT_EQ(Sent("Player.RefreshModeSlot"), asked);
        // The next round opens its own hall, and two of them would both send requests.
        hall->DestroyNow();
    }
}

TEST_F(HallTest, ItsClocksAreRightAfterASleep) {
    Pb::ObtainableTokenInfo& left = *PlayerData::Instance().ExtraData->mutable_obtainable_tokens();
    left.set_max_obtainable_tokens(200);
    left.set_renew_tokens_at(OnlineManager::ServerNowTimestamp() + 7'200'000);
    Open();
    // Half an hour passes in one jump without a frame between. Clocks that counted frames would be
    // far off; from the server's time, 1 h 29 min 58 s and 29 min 58 s are left after the 1.98 s
    // that follow.
    clock.Advance(1'800'000);
    Seconds(2);
    EXPECT_THAT(TextOf(Find("renewal")), testing::HasSubstr("1 h 29 min"));
    EXPECT_THAT(TextOf(Find("clock")), testing::StartsWith("29 min 5"));
}

TEST_F(HallTest, DueSlotIsAskedForOnceASecondWhileTheServersClockIsBehind) {
    const std::int64_t due = OnlineManager::ServerNowTimestamp() - 1;
    PlayerData::Instance().ExtraData->mutable_mode_slots()->mutable_slots(0)->set_battle_next_refresh_at(due);
    // The answer repeats the time that has already passed, so the slot is due again as soon as it
    // arrives. Without a limit the hall would ask in each frame.
    Answer("Player.RefreshModeSlot", Filled<Pb::RefreshModeSlotResponse>([&](auto& answer) {
               answer.set_mode_slot_id(1);
               answer.set_solo_battle_id(201);
               answer.set_next_refresh_at(due);
           }));
    Open();
    // 90 steps of 33 ms are 2.97 s. The bounds of 2 and 4 leave room for where the first and last
    // request fall.
    for (int i = 0; i < 90; ++i) { // three seconds
        clock.Advance(33);
        AwaitService();
    }
    const std::size_t sent = Sent("Player.RefreshModeSlot").size();
    EXPECT_GE(sent, 2u);
    EXPECT_LE(sent, 4u);

    AnswerNothing(); // one is on its way, and no other follows
    for (int i = 0; i < 10; ++i) {
        Post("FlushModelSelectUI");
        clock.Advance(1000);
        stage.Step();
    }
    EXPECT_LE(Asked().size(), 1u);
}

TEST_F(HallTest, BearsWhatIsMissing) {
    PlayerData::Instance().ExtraData->mutable_mode_slots()->mutable_slots(0)->set_mode_slot_id(99);
    // Its time runs out within the three seconds below, so a hall that minded a slot the player
    // can't enter would send a request.
    AddSlot(5, 1000); // for better players
    PlayerData::Instance().ModelSlotId(5);
    Info().set_cups(10);
    PlayerData::Instance().Data->set_most_cups(10);
    Open();
    EXPECT_EQ(TextOf(Find("modeName")), "Hunt");
    EXPECT_EQ(TextOf(Find("clock")), "");
    EXPECT_EQ(TextOf(Find("seasonProgress")), "") << "without a season";
    EXPECT_TRUE(Find("seasonLock")->IsActive());
    Seconds(3);
    EXPECT_THAT(Sent("Player.RefreshModeSlot"), IsEmpty());
    EXPECT_THAT(Sent("Season.GetSeason"), IsEmpty());
}

// Starting from the smallest 32-bit number, taking off a gain of 1 or working out 200 minus the
// count leaves the range of the type. The room for more medals is then huge, so the renewal must
// still be the plain 30.
TEST_F(HallTest, BearsTheLeastNumbersThereAre) {
    constexpr std::int32_t kLeast = std::numeric_limits<std::int32_t>::min();
    PlayerData& player = PlayerData::Instance();
    Info().set_cups(kLeast);
    player.Data->set_most_cups(kLeast);
    Pb::ObtainableTokenInfo& left = *player.ExtraData->mutable_obtainable_tokens();
    left.set_obtainable_tokens(kLeast);
    left.set_max_obtainable_tokens(200);
    left.set_renew_tokens(30);
    left.set_renew_tokens_at(OnlineManager::ServerNowTimestamp() + 7'200'000);
    for (const std::int32_t item : {ItemId::Tokens, ItemId::StarTokens, ItemId::HonorPoint})
        Own(item, kLeast);
    // Pending gains make the counters start below the current values, which are already the least
    // there are.
    player.ReportData->TankCups = player.ReportData->ShowAwardCups = player.ReportData->FirstAward = 1;
    Open();
    Seconds(3);
    EXPECT_THAT(TextOf(Find("renewal")), testing::HasSubstr("30"));
}

// --- Into battles ---

TEST_F(HallTest, BattleButtonStartsAloneAndGetsReadyInATeam) {
    Open();
    // Battle 401 takes two members but not three, and 301 refuses this team of two. A refusal is
    // decided before sending: the toast appears and no Team.SetStatus goes out.
    const struct {
        std::int32_t battle;
        int members;
        const char* told;
    } cases[] = {{202, 3, ""}, {401, 2, ""}, {401, 3, "L461-MaxNum"}, {301, 2, "L434-JoinFail"}};
    for (const auto& [battle, members, told] : cases) {
        JoinTeam(kPlayer, members, battle);
        EXPECT_EQ(TextOf(Find("battle")->ChildByName("label")), "Ready");
        // Drops what joining may have sent, so the count below belongs to the tap.
        Forget();
        Tap("battle");
        EXPECT_EQ(Toast(), *told ? Text(told) : "") << battle;
        EXPECT_EQ(Sent("Team.SetStatus").size(), *told ? 0u : 1u) << battle;
        // A player who was ready before the leader chose this mode can take that back.
        PlayerData::Instance().TeamData->SetMemberStatus(kPlayer, true);
        Tap("battle");
        EXPECT_THAT(Sent("Team.SetStatus"), ElementsAre("value: 0")) << battle;
    }

    PlayerData::Instance().TeamData->TeamDismissed();
    EXPECT_EQ(TextOf(Find("battle")->ChildByName("label")), "Battle");
    // Alone, the same button queues at once, with the battle of the player's own slot 1 and not
    // the last one of the team.
    Tap("battle");
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::MatchUI);
    EXPECT_THAT(Sent("Game.Queue"), ElementsAre("model_slot_id: 1 battle_id: 201 player_tank_id: 77"));
}

TEST_F(HallTest, NobodyWaitsForABattleThatWasRefused) {
    Open();
    Answer("Game.Queue", Reply::Error(ErrorCode::ErrCanNotMatchQueue));
    Tap("battle");
    // The refusal comes with the service's answer, so the toast has to be awaited. The menu must
    // then be the main one again, with the hall still shown.
    EXPECT_TRUE(Until([this] { return Toast() == Error(ErrorCode::ErrCanNotMatchQueue); }));
    EXPECT_TRUE(hall->IsActive());
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::Main);
}

TEST_F(HallTest, OnlyTheLeaderChoosesTheMode) {
    Open();
    JoinTeam(500, 2, 202);
    Tap("Pattern");
    EXPECT_EQ(Toast(), Text("L366-Matching"));
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::Main);
    // The same team id now has the player as its leader, which is the one difference that lets the
    // tap through.
    JoinTeam(kPlayer, 2, 202);
    Tap("Pattern");
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::BattlePatternUI);
}

TEST_F(HallTest, TheLeaderSeesTheModeThatHeHasChosen) {
    Open();
    JoinTeam(kPlayer, 2, 101);
    Post("FlushModelSelectUI"); // his own choice is another one, so he tells the team of it
    const std::string old = TextOf(Find("modeName"));
    // The result isn't checked here; if the name doesn't change in time, the comparison of the
    // battle id decides.
    Until([&] { return TextOf(Find("modeName")) != old; });
    EXPECT_EQ(PlayerData::Instance().TeamData->BattleId(), 201);
}

TEST_F(HallTest, AMemberAsksOnceForTheRewardOfTheMode) {
    PlayerData::Instance().ExtraData->mutable_mode_slots()->clear_slots();
    // Replaces the constructor's slot, whose refresh reward counts as received, by one whose
    // reward is still open.
    AddSlot(1, 3'600'000, false);
    PlayerData::Instance().ExtraData->mutable_mode_slots()->mutable_slots(0)->set_star_token_next_gain_at(
        OnlineManager::ServerNowTimestamp() + 7'200'000); // he has won there today
    JoinTeam(500, 2, 201);
    // The first request stays pending, so a repeat caused by either notification below would show
    // up as a second line.
    AnswerNothing();
    Open();
    Post("FlushModelSelectUI");
    Post("FlushModelSelectUI");
    EXPECT_THAT(Sent("Player.ReceiveModeSlotReward"), ElementsAre("mode_slot_id: 1"));
}

TEST_F(HallTest, KnowsHisGroupMatesBeforeTheirPageIsOpened) {
    Info().mutable_joined_group()->set_group_id(7);
    Open();
    EXPECT_THAT(Sent("Group.GetGroupDetail"), ElementsAre("value: 7"));
}

TEST_F(HallTest, BackFromTheTankLeadsToTheGarage) {
    Open();
    Tap("tank");
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::GarageInfo);
    // One step back from the tank's page has to end at Garage, though the player came straight
    // from the hall.
    MainUIMenuManager::Instance().Back();
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::Garage);
}

// --- Medals ---

struct Chest {
    const char *name, *tip;
    std::int32_t item, size;
    const char* index;
};
class Chests : public HallTest, public testing::WithParamInterface<Chest> {};

// One item short, a tap shows the tip and sends nothing; at exactly the chest's size it sends the
// request with that chest's index.
TEST_P(Chests, OpenOnlyWhenTheyAreFull) {
    const Chest& chest = GetParam();
    Own(chest.item, chest.size - 1);
    Open();
    // Searched from the canvas and not from the hall, so that one lookup serves both chests.
    const Ref<Object> button = stage.canvas->Descendant(chest.name);
    Forget();
    Tap(button);
    EXPECT_TRUE(Find(chest.tip)->IsActive());
    EXPECT_THAT(Sent("Player.OpenTokenChest"), IsEmpty());
    Own(chest.item, chest.size);
    // Listening has to begin before the tap, or a menu change right after it would be missed.
    Listen({"OnMainMenuChanged"});
    Tap(button);
    EXPECT_THAT(Sent("Player.OpenTokenChest"), ElementsAre(chest.index));
    EXPECT_TRUE(Until([this] { return !events.empty(); }))
        << "the reveal opens; with nothing in it, it goes again";
}

INSTANTIATE_TEST_SUITE_P(HallTest, Chests,
                         testing::Values(Chest{"bluechest", "medalTip", ItemId::Tokens, 100, "index: 1"},
                                         Chest{"goldchest", "starTip", ItemId::StarTokens, 10, "index: 0"}),
                         [](const auto& info) { return info.param.name; });

TEST_F(HallTest, TellsWhenMoreMedalsCanBeWon) {
    Pb::ObtainableTokenInfo& left = *PlayerData::Instance().ExtraData->mutable_obtainable_tokens();
    left.set_obtainable_tokens(190);
    left.set_max_obtainable_tokens(200);
    left.set_renew_tokens(20);
    left.set_renew_tokens_at(OnlineManager::ServerNowTimestamp() + 7'200'000);
    Open();
    EXPECT_EQ(TextOf(Find("obtainable")), "190/200");
    // The promise is limited by the room that is left: 20 would be renewed, but 200 - 190 allows
    // 10.
    EXPECT_EQ(TextOf(Find("renewal")), "+10 in 2 h 0 min");
    Seconds(1);
    // Under an hour the text changes from hours and minutes to minutes and seconds. The
    // notification redraws it at once, without waiting for the next tick.
    left.set_renew_tokens_at(OnlineManager::ServerNowTimestamp() + 3'599'000);
    Post("FlushTokenCnt");
    EXPECT_EQ(TextOf(Find("renewal")), "+10 in 59 min 59 s");
}

TEST_F(HallTest, NamesTheModeThatIsFoughtNext) {
    Open();
    const std::string own = TextOf(Find("modeName"));
    JoinTeam(500, 2, 602);
    Post("FlushModelSelectUI");
    const std::string teams = TextOf(Find("modeName"));
    EXPECT_NE(teams, own);
    Tap("modeInfo");
    EXPECT_EQ(TextOf(stage.overlay->Descendant("ModelInfoUI")->Descendant("name")), teams);
    // The hall returns to the player's own mode on the dismissal itself; no FlushModelSelectUI is
    // posted for it.
    PlayerData::Instance().TeamData->TeamDismissed();
    EXPECT_EQ(TextOf(Find("modeName")), own);
}

// An answer that was lost with the connection isn't waited for.
TEST_F(HallTest, AsksAgainForARewardThatNeverCame) {
    AddSlot(2, 3'600'000, false);
    JoinTeam(500, 2, 201);
    // JoinTeam has put the team on slot 1, whose reward is taken, so the team is moved to slot 2.
    PlayerData::Instance().TeamData->ModelSlotId(2);
    Answer("Player.ReceiveModeSlotReward", Reply::Drop());
    Open();
    Post("FlushModelSelectUI");
    EXPECT_THAT(Sent("Player.ReceiveModeSlotReward"), ElementsAre("mode_slot_id: 2"));
    // Within these 12.87 s the hall gives up on the lost answer and asks exactly once more.
    Seconds(13);
    EXPECT_THAT(Sent("Player.ReceiveModeSlotReward"), ElementsAre("mode_slot_id: 2"));

    // The service has given the reward already: only its answer was lost.
    Answer("Player.ReceiveModeSlotReward", Reply::Error(ErrorCode::ErrRefreshModeRewardAlreadyReceived));
    // One more repeat goes out, and this time it gets the error. From then on the reward counts as
    // received, so neither time nor a notification brings another request.
    Seconds(13);
    EXPECT_THAT(Sent("Player.ReceiveModeSlotReward"), ElementsAre("mode_slot_id: 2"));
    Seconds(13);
    Post("FlushModelSelectUI");
    EXPECT_THAT(Sent("Player.ReceiveModeSlotReward"), IsEmpty());
}

TEST_F(HallTest, ShowsTheQueueThatTheTeamEnteredWithoutHim) {
    JoinTeam(kPlayer, 2, 201);
    PlayerData::Instance().ReportData->SetPlayerAwardCups(40);
    for (const bool cancelled : {true, false}) {
        // The callback lives for one round and is told of the queue before a hall exists. The hall
        // must therefore find the queue in kept state when it opens, and a dequeue must have
        // cleared it.
        Assets::Scripts::Service::Callbacks::TeamCallback team;
        team.NotifyQueue(nullptr); // nobody hears it between the results and the hall
        if (cancelled) team.NotifyDequeue(nullptr);
        Open();
        EXPECT_EQ(MainUIMenuManager::Instance().CheckUIActive(MenuType::MatchUI), !cancelled);
        // Destroyed before its medals have landed, this hall leaves the gain of 40 pending for the
        // second round.
        if (cancelled) hall->DestroyNow();
    }
    EXPECT_FALSE(stage.canvas->ChildByName("TokenAward")->IsActive()); // the medals wait for the hall
    EXPECT_EQ(PlayerData::Instance().ReportData->ShowAwardCups, 40);
}

// --- Gains ---

TEST_F(HallTest, GainsFlyIntoCountersThatEndAtTheServersValues) {
    Own(ItemId::Tokens, 130);
    Own(ItemId::StarTokens, 12);
    BattleReportData& gains = *PlayerData::Instance().ReportData;
    gains.SetPlayerAwardCups(40);
    gains.SetPlayerStarTokensCups(3);
    gains.SetTankCups(12);
    Open();
    const Ref<Object> medals = stage.canvas->Descendant("bluechest"), stars = Find("goldchest");
    const auto have = [&](const Ref<Object>& chest) { return TextOf(chest->ChildByName("have")); };
    // Counters start at the server's value less the gain: 130 - 40 = 90 medals, 12 - 3 = 9 stars
    // and 1000 - 12 = 988 cups.
    EXPECT_EQ(have(medals), "90");
    EXPECT_EQ(have(stars), "9");
    EXPECT_EQ(TextOf(Find("cups")), "988");
    const float road = Road();

    Seconds(15);
    // Full chests are taken off the count: 130 medals are one chest of 100 and 30 more, 12 stars
    // are one of 10 and 2 more.
    EXPECT_EQ(have(medals), "30");
    EXPECT_EQ(have(stars), "2");
    EXPECT_EQ(TextOf(Find("cups")), "1000");
    EXPECT_GT(Road(), road);
    EXPECT_TRUE(medals->ChildByName("chests")->IsActive());
    // Gains that were shown are cleared, or the next hall would play them again.
    EXPECT_EQ(gains.ShowAwardCups + gains.FirstAward + gains.TankCups, 0);
}

// A new level brings gold.
TEST_F(HallTest, GoldRisesFromWhatHeHad) {
    Own(ItemId::Golds, 1500);
    PlayerData::Instance().ReportData->SetGoldNum(500);
    // Opened without Open(), which would also wait for the service. The counter has to be read
    // after two frames, while it is still near 1500 - 500 = 1000.
    hall = stage.Open("UI/MainScene/Main");
    Frames(2);
    const auto gold = [&] { return std::stoi(TextOf(Find("GoldBtn")->ChildByName("number"))); };
    EXPECT_GE(gold(), 1000);
    EXPECT_LT(gold(), 1200);
    Seconds(2);
    EXPECT_EQ(gold(), 1500);
}

TEST_F(HallTest, LostCupsAreGoneAtOnce) {
    // Treated like a gain, a loss of 12 would start the counter at 1000 + 12 = 1012 and roll it
    // down.
    PlayerData::Instance().ReportData->SetTankCups(-12);
    Open();
    Seconds(2);
    EXPECT_EQ(TextOf(Find("cups")), "1000");
}

// Hiding the hall and destroying it end differently. A hidden hall stops the flight and counts the
// gain as shown, while a destroyed one leaves it pending.
TEST_F(HallTest, LeavingDuringAFlightLeavesNothingBehind) {
    Own(ItemId::Tokens, 50);
    for (const bool destroyed : {false, true}) {
        // Set anew in each round, because the hidden hall of the first one uses the gain up.
        PlayerData::Instance().ReportData->SetPlayerAwardCups(40);
        Open();
        Seconds(1);
        if (destroyed) {
            for (const Ref<Object>& panel : stage.canvas->Children())
                panel->DestroyNow();
            Seconds(3);
            // Nobody has seen these gains, so they fly the next time.
            EXPECT_EQ(PlayerData::Instance().ReportData->ShowAwardCups, 40);
        } else {
            hall->SetActive(false);
            Seconds(3);
            EXPECT_FALSE(stage.canvas->ChildByName("TokenAward")->IsActive());
            EXPECT_EQ(PlayerData::Instance().ReportData->ShowAwardCups, 0);
            hall->DestroyNow();
        }
    }
    EXPECT_FALSE(stage.log.Contains("none"));
}

TEST_F(HallTest, RoadOfCupsShowsTheWayToTheNextReward) {
    auto& rows = ConfigManager::Instance()->GrowthConfig;
    // A copy, because the rows are replaced in the shared configuration and have to be put back at
    // the end for other tests.
    const auto all = rows;
    rows.clear();
    for (const std::int32_t cups : {60, 100, 200}) {
        const auto row = MakePtr<GrowthPrototype>();
        row->Cups = cups;
        row->RewardId = static_cast<std::int32_t>(rows.size()) + 1;
        // The rewards are borrowed from a real row, so the hall can still find a picture for them.
        row->BasicRewards = all.front()->BasicRewards;
        rows.push_back(row);
    }
    Info().set_cups(130);
    PlayerData::Instance().GetAwardCups = 150; // he has lost some since
    PlayerData::Instance().Data->set_most_cups(130);
    auto& taken = *PlayerData::Instance().ExtraData->mutable_growth_rewarded();
    taken.Clear();
    taken.Add(1);
    PlayerData::Instance().ReportData->SetTankCups(20);
    Open();
    // The step at 100 cups is reached but its reward 2 isn't taken, so the road is full.
    EXPECT_EQ(Road(), 1);
    taken.Add(2);
    Post("OnAttributesChanged");
    // The road now runs from 100 to 200. The cups shown start at 130 - 20 = 110, which makes (110
    // - 100) / 100 = 0.1; when the gain has played, 130 gives 0.3.
    EXPECT_FLOAT_EQ(Road(), 0.1f);
    Seconds(6);
    EXPECT_FLOAT_EQ(Road(), 0.3f);
    // The remembered 150 is brought down to the present cups as well.
    EXPECT_EQ(PlayerData::Instance().GetAwardCups, 130);

    Info().set_cups(200); // nothing is left to reach
    taken.Add(3);
    Post("OnAttributesChanged");
    EXPECT_EQ(Road(), 1);
    EXPECT_TRUE(Find("reward")->Get<Engine::Image>()->GetSprite());
    EXPECT_FALSE(Find("rewardReady")->IsActive());
    rows = all;
}

TEST_F(HallTest, BeginsWithTheLinesThatCameDuringTheBattle) {
    const auto lines = MakePtr<Pb::TextMessages>();
    Pb::TextMessage& line = *lines->add_messages();
    line.mutable_channel()->set_channel(static_cast<std::int32_t>(ChannelKind::P2P));
    line.set_sender_id(5);
    line.set_receiver_id(kPlayer);
    PlayerData::Instance().FriendData->AddNewFriend(
        Filled<Pb::PlayerInfo>([](auto& writer) { writer.set_id(5); }));
    PlayerData::Instance().ChatData->AddMessages(lines);
    PlayerData::Instance().Ready = true; // no history is asked for a second time
    const Ref<Object> bar = stage.Open("UI/TopMenu/TopMenu");
    Open();
    // Both badges were created after the line had arrived, so they must take the count from
    // ChatData and not from a notification.
    for (const Ref<Object>& each : {Find("top"), bar})
        EXPECT_EQ(TextOf(each->Descendant("chat")->Descendant("label")), "1");
}

TEST_F(HallTest, KnowsAfterABattleHowMuchNewsIsUnread) {
    // Set without a notification, so the badge has to read the count when the hall opens.
    PlayerData::Instance().NoticeData->unReadNoticeCount = 3;
    Open();
    EXPECT_EQ(TextOf(Find("Announcement")->Descendant("point")->Descendant("label")), "3");
}

TEST_F(HallTest, AsksWhichFriendsAreOnline) {
    const auto friends = MakePtr<Pb::PbFriendData>();
    friends->add_friends(5);
    PlayerData::Instance().FriendData->SetFriendData(friends);
    Open();
    EXPECT_THAT(Sent("Friend.GetPlayerInfos"), ElementsAre("values: 5"));
}

TEST_F(HallTest, MailBadgeCanBePatched) {
    Open();
    const Ref<Object> badge = Find("mail")->ChildByName("point");
    // This notification carries the unread count itself. The badge shows that number, and a count
    // of 0 hides it.
    NotificationCenter::DefaultCenter().PostNotification("OnRefreshMailRedPoint", 3);
    EXPECT_EQ(TextOf(badge->ChildByName("label")), "3");
    Client::Manager::QuillManager::Instance().LoadLuaStringForDebug();
    NotificationCenter::DefaultCenter().PostNotification("OnRefreshMailRedPoint", 12);
    EXPECT_TRUE(stage.log.Contains("the mail badge is patched"));
    EXPECT_EQ(TextOf(badge->ChildByName("label")), "12");
    NotificationCenter::DefaultCenter().PostNotification("OnRefreshMailRedPoint", 0);
    EXPECT_FALSE(badge->IsActive());
    // Changes the data without a mail notification, so the badge can't get the 5 from a number
    // that was sent along.
    PlayerData::Instance().MailData->unReadMailCount = 5;
    Post("FlushTankCupsCnt"); // as a patch may
    EXPECT_EQ(TextOf(badge->ChildByName("label")), "5");
    // The manager is a singleton, so a patch left in place would also act on halls opened by later
    // tests in the same process.
    Client::Manager::QuillManager::Instance().LoadHotFixLuaScript(
        R"(patch("Client.UI.MainScene.MainPresenter", "SetMailRedPoint", nil))");
}

} // namespace

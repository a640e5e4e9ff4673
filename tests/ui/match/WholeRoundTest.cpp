/*
 * Plays whole rounds with a client and a local server: into the hall, through a battle, past its
 * results, and back to the hall or on to another battle. The steps are small scripts for Play, one
 * command a line, that wait for widgets, tap them and save pictures, while Until waits for a state
 * of the client. Some numbers on the screens are compared with the player's records on the server,
 * which OnServer reads. The battle's manager and the player's data are global, and the tests watch
 * them to tell one battle from the next.
 */
#include "battle/session/BattleManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/physics/Physics.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/WholeBattle.h"
#include "localworld/world/Topics.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "ui/match/pattern/MatchPeople.h"

namespace {

// Has no condition, so all rows of mode_rooms get the same timeout. Each test here passes it to
// its client.
constexpr const char* kQuick = "UPDATE mode_rooms SET timeout = 1000";

struct Phone {
    std::string language;
    int width, notch;
};

class WholeRound : public testing::TestWithParam<Phone> {};

// The last argument names the runs by the first two letters of the language, en and zh. Such names
// have to be unique within a suite, so a second phone with a language that begins alike would need
// a longer name.
INSTANTIATE_TEST_SUITE_P(Phones, WholeRound,
                         testing::Values(Phone{"en_US", 1280, 0}, Phone{"zh_CN", 1560, 70}),
                         [](const auto& each) { return each.param.language.substr(0, 2); });

TEST_P(WholeRound, LeadsFromTheBattleThroughItsResultsToTheHall) {
    const Phone& phone = GetParam();
    WholeClient game({.language = phone.language, .width = phone.width, .notch = phone.notch, .sql = kQuick});
    // Begins with the command itself, so that a script can start with this and the rest of the
    // file name.
    const std::string name = "picture Round-" + phone.language.substr(0, 2);
    game.EnterHall();
    WholeBattle::Win(game, 201);
    game.Play("wait MVPUI/first/WinerIcon \n wait 1");
    game.Play(name + "-best.png \n wait 20 \n tap continue"); // the service takes the doublers meanwhile
    game.Play("wait emblem \n wait 2.5");
    game.Play(name + "-end.png \n tap continue");
    game.Play("wait exit \n wait 0.5");
    game.Play(name + "-settlement.png");
    std::int32_t doublers = 0;
    // The player's id is taken in the capture, before the function is handed over, and the count
    // comes back by reference. The check below therefore relies on OnServer having run the
    // function when it returns.
    game.OnServer([&, player = PlayerData::OwnId()](LocalWorld::World& world) {
        doublers = world.Of(player).items.GetItemCount(ItemId::TokenDoublers);
    });
    EXPECT_EQ(game.TextOf("held"), std::to_string(doublers));
    game.Play("tap exit \n wait log \"Scene MainUIScene\" \n wait 1");
    game.Play(name + "-hall.png \n wait 8 \n tap ObtainAward/window/close"); // a step of the road
    EXPECT_FALSE(BattleManager::Instance);
    const std::int64_t own = PlayerData::OwnId();
    std::int32_t cups = 0, medals = 0;
    game.OnServer([&](LocalWorld::World& world) {
        const LocalWorld::Player& player = world.Of(own);
        cups = player.data.info().cups();
        // With 230 medals the hall is expected to show 30.
        medals = player.items.GetItemCount(ItemId::Tokens) % 100; // beyond whole chests
    });
    EXPECT_EQ(game.TextOf("cups"), std::to_string(cups));
    EXPECT_EQ(game.TextOf("bluechest/have"), std::to_string(medals));

    game.Play("tap buttonmenue \n tap ReportBtn \n wait emblem \n wait 0.5");
    game.Play(name + "-reports.png");
    EXPECT_EQ(game.TextOf("cups/number"), "+10");
    EXPECT_FALSE(game.log.Contains("receive useless paramter"));
}

// Through the results to the settlement with its buttons.
void Settle(WholeClient& game) {
    // Needs a battle that is over or ends soon, as the first tap waits within 60. It stops with
    // the exit in sight and untapped, so the caller is free to leave or to play again.
    game.Play("tap continue within 60 \n wait emblem \n tap continue \n wait exit");
}

// 0 stands for no battle. Callers keep the number and recognise the next battle by a greater one.
std::int64_t Assigned() {
    const Ptr<Pb::GameGo>& battle = PlayerData::Instance().GameGo;
    return battle ? battle->channel().battle_instance_id() : 0;
}

// The order of the waits matters. First a battle with a greater id is assigned, then the old
// manager goes, and only then is a started one looked for. Without the wait in the middle the old
// battle, still marked as started, could pass for the new one.
void FightAnother(WholeClient& game, std::int64_t last) {
    game.Until([last] { return Assigned() > last; }, 60s);
    game.Until([] { return !BattleManager::Instance; });
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
}

TEST(AfterBattle, OfAStormOrABossShowsItsEndAtOnce) {
    WholeClient game({.width = 1560, .notch = 70, .sql = kQuick});
    game.EnterHall();
    for (const std::string battle : {"301", "601"}) {
        WholeBattle::Begin(game, std::stoi(battle));
        WholeBattle::EndNow(game);
        game.Play("wait continue within 60 \n wait 2");
        // Neither battle shows the panel of the best player, and the board of both sides is
        // expected for 601 only.
        EXPECT_FALSE(game.Sees("MVPUI"));
        EXPECT_EQ(game.Sees("VSUI"), battle == "601");
        game.Play("picture Round-" + battle + "-end.png \n tap continue \n wait exit \n wait 0.5");
        game.Play("picture Round-" + battle +
                  "-settlement.png \n tap exit \n wait log \"Scene MainUIScene\"");
    }
}

// All buttons that lead on lie in one place, and so does the hall's button for the next battle.
TEST(AfterBattle, IsLeftByWhoTapsOnInOnePlace) {
    WholeClient game({.sql = kQuick});
    game.EnterHall();
    auto& input = game.World().Part<Engine::TouchInput>();
    double time = 0;
    for (const int battle : {201, 301}) {
        WholeBattle::Begin(game, battle);
        WholeBattle::EndNow(game);
        game.Play("wait continue within 60");
        // Measured once for each battle and then tapped again and again, whatever lies there by
        // that time.
        const Engine::Vector2 place = Engine::Rectangle::Need(*game.Find("continue")).ScreenArea().Center();
        // The result of Sees is subtracted as 1 or 0, so the count falls only after taps that find
        // the hall's button in sight. Three of these end the loop, which means that the tapping
        // goes on in the hall for a while.
        for (int left = 3; left > 0; left -= game.Sees("battle/label")) {
            // The time grows with each event, by 0.2, and frames follow each one so that the
            // client can handle it.
            input.Send({0, Engine::TouchPhase::Began, place, time += 0.2});
            game.Frames(5);
            input.Send({0, Engine::TouchPhase::Ended, place, time += 0.2});
            game.Frames(5);
            // A tap takes 0.4 of this time, so the test gives up after about 250 taps if the hall
            // does not come. The time runs on through both battles.
            ASSERT_LT(time, 100);
            // The hall's button lies under the same finger, yet these taps must not start the wait
            // for another battle.
            ASSERT_FALSE(game.Sees("waiting")) << battle;
        }
    }
}

TEST(AfterBattle, GoesOnWithTheNextOne) {
    WholeClient game({.sql = kQuick});
    game.EnterHall();
    WholeBattle::Win(game, 201);
    Settle(game);
    // Read before the tap, so that FightAnother can tell the next battle from this one.
    const std::int64_t first = Assigned();
    PlayerData::Instance().BattleId = 602; // as if he had fought for a team that is gone
    game.Play("tap again \n wait waiting \n wait 1 \n picture Round-again.png");
    // The mode has to follow the battle just fought, 201, and not the 602 set above.
    EXPECT_EQ(game.TextOf("modeName"), "Hunt");
    // This object has to be there during the wait; the panel itself has to be gone when the next
    // battle has started, which is checked last.
    EXPECT_TRUE(game.World().Find("AccountLogic"));
    FightAnother(game, first);
    EXPECT_FALSE(game.World().Find("AccountUI"));
}

TEST(AfterBattle, GoesOnWithATeamThatAgrees) {
    WholeClient game({.sql = kQuick});
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);
    ServiceUtil::SetTeamStatus(1);
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play("wait 6");
    WholeBattle::EndNow(game);
    game.Play("tap continue within 60 \n wait emblem \n wait 1 \n picture Round-team-end.png");
    game.Play("tap continue \n wait exit \n picture Round-team-settlement.png");
    const std::int64_t first = Assigned();
    game.Play("tap again \n wait waiting within 20 \n wait 1 \n picture Round-team-again.png");
    FightAnother(game, first);
}

// In the storm for two a third one has joined them while they fought.
TEST(AfterBattle, TellsATeamThatItHasBecomeTooLarge) {
    WholeClient game({.sql = kQuick});
    game.EnterHall();
    PlayerData::Instance().ModelSlotId(3);
    PlayerData::Instance().ModeType(
        static_cast<std::int32_t>(Client::UI::BattlePatternUI::MatchPeople::DoublePerson));
    WholeBattle::FormTeam(game, 401);
    const TeamData& team = *PlayerData::Instance().TeamData;
    // Brings the team down to two, the number for a pair. The battle is started only after the
    // client has learned of it.
    ServiceUtil::KickTeamMember(9002);
    game.Until([&] { return team.teamMembers().size() == 2; });
    game.Play("wait 3 \n tap battle");
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    // Invited back while the battle runs. The test waits for the third member before it ends the
    // battle, so that the tap on "again" meets a team of three.
    ServiceUtil::SendTeamInvitation(9002, "", 0, 0, 0);
    game.Until([&] { return team.teamMembers().size() == 3; });
    game.Play("wait 6");
    WholeBattle::EndNow(game);
    game.Play(R"(
        tap continue within 60
        tap again
        wait "Your team is too large*"
        picture Round-team-large.png
        tap exit
        wait log "Scene MainUIScene"
        wait "Ready")");
}

// Counts the object itself too, so one without children gives 1.
std::size_t ObjectsBelow(const Engine::Object& object) {
    std::size_t count = 1;
    for (const Engine::Ref<Engine::Object>& child : object.Children())
        count += ObjectsBelow(*child);
    return count;
}

TEST(AfterBattle, LeavesTheHallAsItWas) {
    WholeClient game({.sql = kQuick});
    game.EnterHall();
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    std::size_t objects = 0, keys = 0;
    for (int round = 1; round <= 3; ++round) {
        WholeBattle::Win(game, 201);
        Settle(game);
        game.Play("tap exit \n wait log \"Scene MainUIScene\" \n wait 8");
        std::size_t left = 0;
        for (const Engine::Ref<Engine::Object>& root : game.World().Roots())
            left += ObjectsBelow(*root);
        // What a round leaves behind shows as growth. The first two rounds are not judged, since
        // things that are made once and then kept may still be added there; the third has to end
        // with as many objects and observed keys as the second.
        if (round == 3) {
            EXPECT_EQ(left, objects);
            EXPECT_EQ(events.KeyCount(), keys);
        }
        objects = left, keys = events.KeyCount();
    }
    // Events that only tanks and shells observe reach nobody any more.
    game.log.Clear();
    for (const char* key : {"ManualReload", "OnFireButtonClicked", "ProjectileHitTank"})
        events.PostNotification(key);
    EXPECT_FALSE(game.log.Contains("observer has been destroyed"));
}

TEST(AfterBattle, CanBeLeftAtAnyMoment) {
    struct Moment {
        std::string way, sight; // what is tapped until this widget is in sight
        bool isKicked;
    };
    WholeClient game({.sql = kQuick});
    // One client goes through all four, entering the hall anew after each time it was thrown out.
    // The moments lead from the first panel of the results to the wait for another battle, and
    // both values of isKicked take turns.
    for (const Moment& moment :
         {Moment{"", "MVPUI", true}, Moment{"tap continue", "BattleEnd", false},
          Moment{"tap continue \n wait emblem \n tap continue", "experience", true},
          Moment{"tap continue \n wait emblem \n tap continue \n tap again", "waiting", false}}) {
        SCOPED_TRACE(moment.sight);
        game.EnterHall();
        const std::int64_t own = PlayerData::OwnId();
        WholeBattle::Win(game, 201);
        // An empty way leaves a blank line in the script, and the first panel is then the sight
        // itself.
        game.Play("wait MVPUI within 60 \n " + moment.way + " \n wait " + moment.sight);
        WholeBattle::ThrowOut(game, moment.isKicked);
        // In the last case "again" has been tapped, so the player may still stand in the server's
        // queue, and a battle from there could reach into what follows.
        game.OnServer([&](LocalWorld::World& world) { LocalWorld::Dequeue(world, world.Of(own)); });
        game.Play("wait 8");
        EXPECT_EQ(game.World().GetScenes().ActiveName(), "Loading");
        // None of the panels may outlive the return to Loading, and below gravity must be normal
        // and no sound may play on.
        for (const char* panel : {"MVPUI", "VSUI", "BattleEnd", "AccountUI", "TankMiNiStage"})
            EXPECT_FALSE(game.World().Find(panel)) << panel;
        EXPECT_EQ(game.World().Part<Engine::Physics>().Gravity(), Engine::kNormalGravity);
        EXPECT_TRUE(game.World().Part<Engine::Sounds>().Playing().empty());
    }
}

} // namespace

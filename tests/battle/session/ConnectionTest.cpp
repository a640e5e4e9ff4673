// How a client comes into its battle, and back.

#include <array>

#include "battle/channel/VLManager.h"
#include "battle/channel/VLObject.h"
#include "battle/fixture/BattleSceneTest.h"
#include "engine/templates/Template.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"

using Volley::Packet;
using Code = VolleyPacket::Packet;

namespace {

// Drives a client through joining its battle, losing the connection and coming back, and compares
// the bytes the server hears with the expected ones. Assign fills the seats, Begin and Frame start
// the client and let time pass, and the test answers as the server: Welcome after the
// introduction, ResponseJoinChannel after the request to join. HeardOfBattle hands over what the
// battle sent since it was last asked, packets parted by '|', so tests empty it before the step
// they check. JoinedAt spells the message with which the battle reports itself: 01, then eight
// bytes of time.
std::string JoinedAt(std::int64_t time) {
    std::string bytes;
    BinaryWriter(bytes).Write<std::int64_t>(time);
    return "01 " + ToHex(bytes);
}

TEST_F(BattleSceneTest, IntroducesThePlayerAndJoinsHisChannel) {
    Assign(101, {{own, 1}, {-9999, 2}});
    Begin();
    Frame();
    server.Settle();
    Frame();
    // The first four bytes are the length of the rest, lowest byte first: 15 means 21 bytes. The
    // 74 6B in it is the text "tk", and the 70 77 in the request to join is "pw"; the log is
    // searched for both at the end.
    EXPECT_EQ(server.Heard(), "15 00 00 00 03 0C 00 00 00 E9 03 00 00 00 00 00 00 03 41 6E 6E 02 74 6B 00");
    const std::int64_t before = OnlineManager::ServerNowTimestamp();
    server.Welcome(own, Volley::Now() + 5000);
    // No time may pass in this frame, or the clock would be ahead by more than the 5000 of the
    // welcome.
    Frame(0);
    EXPECT_EQ(OnlineManager::ServerNowTimestamp(), before + 5000); // the battle server's clock counts now
    EXPECT_EQ(server.Heard(), "02 00 00 00 13 01 "                 // no delay
                              "14 00 00 00 06 4D 00 00 00 02 70 77 00 00 FF FF 00 00 00 00 00 00 00 00");
    server.Say(Packet::ResponseJoinChannel, "\1");
    Frame();
    EXPECT_EQ(server.HeardOfBattle(), JoinedAt(0));
    for (const Engine::LogLine& line : log.Lines())
        EXPECT_TRUE(line.text.find("tk") == line.text.npos && line.text.find("pw") == line.text.npos)
            << line.text;
}

// The answer takes two and a half seconds. The client doesn't introduce the player again before it can be
// there.
TEST_F(BattleSceneTest, WaitsForTheAnswerOfADistantServer) {
    Assign(101, {{own, 1}});
    Begin();
    Frame();
    server.Settle();
    Frame();
    // Asking also empties what was heard, so the next check sees only what is sent during the
    // wait.
    EXPECT_NE(server.Heard(), "");
    for (int tenths = 0; tenths < 25; ++tenths)
        Frame(100);
    EXPECT_EQ(server.Heard(), "");
    server.Welcome(own, Volley::Now());
    Frame();
    EXPECT_TRUE(VLManager::isConnected());
    EXPECT_THAT(server.Heard(), testing::HasSubstr("14 00 00 00 06 4D")) << "he joins the battle";
}

TEST_F(BattleSceneTest, BuildsOneObjectAFrameTheOwnFirst) {
    Assign(101, {{11, 1}, {12, 1}, {own, 1}, {13, 2}});
    Join();
    std::vector<Engine::Ref<PlainTank>> tanks;
    Pb::PbGameObjects objects;
    // Each bit is a position in the mask, not a value. 0 and 3 give 1 + 8 = 9, the second 3
    // changes nothing, and neither 17 nor the 5 of the unknown object may show up.
    const std::uint32_t bits[] = {0, 3, 3, 17};
    for (const std::int64_t id : {std::int64_t{11}, std::int64_t{12}, own, std::int64_t{13}}) {
        tanks.push_back(AddTank(id));
        *objects.add_objects() = ObjectOf(id, static_cast<std::uint32_t>(100 + tanks.size()), id);
        objects.mutable_objects()->rbegin()->set_verify_bit(bits[tanks.size() - 1]);
    }
    *objects.add_objects() = ObjectOf(99, 99); // nobody knows him
    objects.mutable_objects()->rbegin()->set_verify_bit(5);
    server.Say(Code::CreateObjects, objects);
    server.HeardOfBattle();
    Frame();
    // The frame that read the message has already built the own tank, the third in the list. The
    // others follow in the order of the list, one, two and three frames later. The client reports
    // with 02 only in the fifth frame after this one.
    const std::uint64_t first = world->FrameNumber();
    EXPECT_EQ(battle->Verification, 9);
    for (int i = 0; i < 4; ++i)
        Frame();
    EXPECT_EQ(server.HeardOfBattle(), "");
    Frame();
    EXPECT_EQ(server.HeardOfBattle(), "02");
    const std::uint64_t order[] = {1, 2, 0, 3};
    for (std::size_t i = 0; i < 4; ++i)
        EXPECT_EQ(tanks[i]->notes, " set " + std::to_string(first + order[i]));

    // The report is repeated after two seconds for as long as no answer names the own player.
    Frame(2000);
    Frame(2000);
    EXPECT_EQ(server.HeardOfBattle(), "02|02");
    Pb::PlayerReadyStatus status;
    status.set_player_id(11);
    server.Say(Code::Ready, status);
    Frame(2000);
    EXPECT_EQ(server.HeardOfBattle(), "02"); // the answer was for somebody else
    status.set_player_id(own);
    server.Say(Code::Ready, status);
    Frame();
    // Drops whatever went out in the frame that brought the answer, so that the last check sees
    // only the time after it.
    server.HeardOfBattle();
    Frame(2000);
    EXPECT_EQ(server.HeardOfBattle(), "");
}

// The connection is lost while the client still loads its first objects.
TEST_F(BattleSceneTest, LoadsForTheNewestConnectionAlone) {
    Seats seats{{own, 1}};
    for (std::int64_t id = 11; id < 20; ++id)
        seats.emplace_back(id, id % 2 + 1);
    Assign(101, seats);
    Join();
    std::vector<Engine::Ref<PlainTank>> tanks;
    Pb::PbGameObjects objects;
    for (const auto& [id, side] : seats) {
        tanks.push_back(AddTank(id));
        *objects.add_objects() = ObjectOf(id, static_cast<std::uint32_t>(tanks.size()), id);
    }
    server.Say(Code::CreateObjects, objects);
    Frame();
    Frame();
    // Two of the ten tanks at most are built by now, so the rest of the first list is still
    // waiting when the connection goes.
    server.HangUp();
    Frame();
    LetIn();
    // With the notes emptied, a leftover of the first list would show as a second "set" or as one
    // in the wrong frame.
    for (const auto& tank : tanks)
        tank->notes.clear();
    server.HeardOfBattle();
    server.Say(Code::CreateObjects, objects);
    Frame();
    const std::uint64_t first = world->FrameNumber();
    // Eleven frames: nine for the tanks after the first, and two more until the client reports
    // that it is ready.
    for (std::size_t i = 0; i <= tanks.size(); ++i)
        Frame();
    for (std::size_t i = 0; i < tanks.size(); ++i)
        EXPECT_EQ(tanks[i]->notes, " set " + std::to_string(first + i));
    EXPECT_EQ(server.HeardOfBattle(), "02") << "it is ready once";
}

TEST_F(BattleSceneTest, ComesBackAfterACut) {
    Assign(101, {{own, 1}, {12, 1}, {13, 2}});
    Join();
    // Without having heard of the start the client would join again with time 0, which is ruled
    // out below.
    server.Say(Code::Start, Pb::ChannelSchedule());
    Frame();
    const std::int64_t joinedAt = battle->LastJointAt;
    EXPECT_GT(joinedAt, 0);
    const auto mine = AddTank(own, 1), robot = AddTank(12, 2);
    // Both tanks get an owner by hand: the own one is simulated here before the cut, so that its
    // handover can be seen.
    mine->tno()->ownerID(own);
    robot->tno()->ownerID(13);
    server.HangUp();
    Frame();
    EXPECT_EQ(mine->tno()->ownerID(), 13); // the last of the other players simulates it now
    LetIn();
    EXPECT_EQ(server.HeardOfBattle().find(JoinedAt(0)), std::string::npos);
    EXPECT_GT(battle->LastJointAt, joinedAt);
}

TEST_F(BattleSceneTest, TellsThatTheServerIsSilentUntilItTalks) {
    const auto indicator = Engine::Instantiate(Engine::Template::Load("UI/Loading/LoadingIndicator"));
    Assign(101, {{own, 1}, {12, 2}});
    Join();
    std::string warnings;
    for (int second = 0; second < 20; ++second) {
        // The warning comes with the seventh silent second, seconds 6 to 13 in the string. This
        // message takes it away in second 14, and the six seconds left are too few to bring it
        // back.
        if (second == 14) server.Say(Packet::Custom, "\1");
        Frame(1000);
        warnings += indicator->ChildByName("warning")->IsActive() ? '!' : '.';
    }
    EXPECT_EQ(warnings, "......!!!!!!!!......");
}

TEST_F(BattleSceneTest, LeavesNoWarningBehindWhenHeSleepsPastTheEnd) {
    const auto indicator = Engine::Instantiate(Engine::Template::Load("UI/Loading/LoadingIndicator"));
    const auto isWarned = [&] { return indicator->ChildByName("warning")->IsActive(); };
    Assign(101, {{own, 1}, {12, 2}});
    // Assign has to come before this, as it provides the channel, and Join after it, so that the
    // battle starts with this end.
    Pb::ChannelSchedule& schedule = *PlayerData::Instance().GameGo->mutable_channel()->mutable_schedule();
    schedule.set_end_at(clock.UtcMilliseconds() + 60'000);
    Join();
    world->Pause(true);
    Frame();
    EXPECT_TRUE(isWarned());
    // The clock moves without a frame, as on a sleeping device, so the first frame after the pause
    // already finds the end behind it.
    clock.Advance(60'000);
    world->Pause(false);
    for (int i = 0; i < 3; ++i)
        Frame(1000);
    EXPECT_TRUE(log.Contains("[Tank] channel is end !"));
    EXPECT_FALSE(isWarned());
}

// Until the client has heard of the start, earlier messages of the server may have been lost.
TEST_F(BattleSceneTest, SendsTheTimeOfTheJoinBeforeOnceItHasHeardOfTheStart) {
    Assign(101, {{own, 1}, {12, 1}});
    Join();
    // The false case must come first: both rounds use the same battle, and what it has heard of
    // the start stays with it.
    for (const bool hasHeard : {false, true}) {
        battle->HasReady = true;
        if (hasHeard) server.Say(Code::Start, Pb::ChannelSchedule());
        server.Say(Code::SceneStateNotify, Pb::PbSceneState());
        Frame();
        const std::int64_t joinedAt = battle->LastJointAt;
        server.HeardOfBattle();
        server.HangUp();
        Frame();
        LetIn();
        EXPECT_EQ(server.HeardOfBattle(), JoinedAt(hasHeard ? joinedAt : 0));
        // A client that joins with time 0 has to get ready anew, one that names its last join
        // stays ready.
        EXPECT_EQ(battle->HasReady, hasHeard);
    }
}

// Two players come back at the same moment. The second one gets his tank back right after the snapshot, which
// still says otherwise.
TEST_F(BattleSceneTest, WhatFollowsASnapshotIsNewer) {
    Assign(101, {{own, 1}, {12, 1}, {13, 2}});
    Join();
    Pb::PbSceneState state;
    std::vector<Engine::Ref<PlainTank>> tanks;
    for (const std::int64_t id : {own, std::int64_t{12}, std::int64_t{13}}) {
        tanks.push_back(AddTank(id, static_cast<std::uint32_t>(tanks.size() + 1)));
        *state.mutable_objects()->add_objects() = ObjectOf(id, tanks.back()->tno()->uid(), own);
    }
    battle->HasReady = true;
    Pb::ControlRobot control;
    control.set_player_id(13);
    control.set_controller_id(13);
    // Both messages wait for the same frame, and their order is the point: if the snapshot were
    // applied later than the message behind it, tank 13 would go back to the own player.
    server.Say(Code::SceneStateNotify, state);
    server.Say(Code::ControlRobot, control);
    // More frames than the snapshot has objects, so that one applied bit by bit would be through.
    for (int i = 0; i < 5; ++i)
        Frame();
    // Shows that the snapshot was applied at all; without this the next check could pass for the
    // wrong reason.
    EXPECT_EQ(tanks[1]->tno()->ownerID(), own);
    EXPECT_EQ(tanks[2]->tno()->ownerID(), 13);
}

TEST_F(BattleSceneTest, GivesUpWithTheSixthAttempt) {
    Assign(101, {{own, 1}});
    server.CloseDoor();
    PlayerData::Instance().GameGo->mutable_server()->set_port(1);
    Begin(); // the first attempt
    const auto hasGivenUp = [this] { return log.Contains("[Tank] TryReconnect Failed"); };
    const auto pass = [this](int seconds) {
        for (int i = 0; i < seconds * 10; ++i)
            Frame(100);
    };
    pass(5);
    Client::GameManager::Instance()->ApplicationPaused = true;
    pass(60); // the time in the background doesn't count
    EXPECT_FALSE(hasGivenUp());
    Client::GameManager::Instance()->ApplicationPaused = false;
    // With the 5 seconds before the pause this makes 9 that count, and the next 3 make 12. The
    // client has to give up between the two.
    pass(4);
    EXPECT_FALSE(hasGivenUp());
    pass(3);
    EXPECT_TRUE(hasGivenUp());
}

// What follows the request to join: no answer, a refusal, a cut, an acceptance with nothing after
// it, or an acceptance with objects and the start of the battle.
enum class Peer { Silent, Refusing, HangingUp, Empty, Fair };

// A server that lets everybody in, and what it does then.
class IntoNoBattle : public BattleSceneTest, public testing::WithParamInterface<Peer> {
protected:
    // Plays the server for one frame and returns true only when a fair one has just let the player
    // in. Heard empties itself, so both packets are looked for in one string. The patterns leave
    // out the first byte of the length, which depends on the texts in the packet.
    bool Answer() {
        const std::string heard = server.Heard();
        if (heard.find(" 00 00 00 03 0C ") != heard.npos) {
            ++connections;
            server.Welcome(own, Volley::Now());
        }
        if (heard.find(" 00 00 00 06 4D ") == heard.npos) return false;
        using namespace std::string_literals;
        switch (GetParam()) {
        case Peer::Silent: break;
        // The s makes a std::string of all four characters; as a plain C string it would end at
        // the leading zero. That zero refuses, and 2 is the length of "no".
        case Peer::Refusing: server.Say(Packet::ResponseJoinChannel, "\0\2no"s); break;
        case Peer::HangingUp: server.HangUp(); break;
        case Peer::Empty:
        case Peer::Fair: server.Say(Packet::ResponseJoinChannel, "\1"); break;
        }
        return GetParam() == Peer::Fair;
    }

    int connections = 0;
};

TEST_P(IntoNoBattle, NobodyIsHeld) {
    Assign(101, {{own, 1}});
    Begin();
    Frame();
    AddTank(own, 1);
    int tenths = 0;
    // At most 90 seconds in steps of 100 ms. For the fair server the loop has to run to its end,
    // as the log line must not come.
    for (; tenths < 900 && !log.Contains("VLManager.Brokened"); ++tenths) {
        Frame(100);
        if (!Answer()) continue;
        Pb::PbGameObjects objects;
        *objects.add_objects() = ObjectOf(own, 1);
        server.Say(Code::CreateObjects, objects);
        server.Say(Code::Start, Pb::ChannelSchedule());
    }
    EXPECT_LE(connections, 6);
    // A refusal or a cut tells the client at once that it failed, so 15 seconds must do. Silence
    // it has to wait out, for which it gets 65.
    const bool isSoon = GetParam() == Peer::Refusing || GetParam() == Peer::HangingUp;
    EXPECT_LE(tenths, GetParam() == Peer::Fair ? 900 : isSoon ? 150 : 650);
    EXPECT_EQ(log.Contains("VLManager.Brokened"), GetParam() != Peer::Fair);
    EXPECT_EQ(VLManager::isConnected(), GetParam() == Peer::Fair) << "nothing goes on under the dialog";
}

// A new kind of peer has to be added here, to the switch in Answer and, if it fails quickly, to
// isSoon.
INSTANTIATE_TEST_SUITE_P(Peers, IntoNoBattle,
                         testing::Values(Peer::Silent, Peer::Refusing, Peer::HangingUp, Peer::Empty,
                                         Peer::Fair));

TEST_F(BattleSceneTest, LeavesABattleThatIsOverOnce) {
    Assign(101, {{own, 1}});
    PlayerData::Instance().GameGo->mutable_channel()->mutable_schedule()->set_end_at(clock.UtcMilliseconds() -
                                                                                     1);
    int halls = 0;
    // Counts how often the hall is asked for and hands back an empty builder, so no real scene is
    // loaded.
    world->GetScenes().SetSource([&](Engine::World&, const std::string& name) {
        halls += name == "InterimScene";
        return [] {};
    });
    Begin();
    battle->GetObject()->KeepAcrossScenes(); // as while the hall is still loading
    // The battle is over in each of these hundred frames, but may ask for the hall only in one.
    for (int i = 0; i < 100; ++i)
        Frame(100);
    EXPECT_EQ(halls, 1);
}

TEST_F(BattleSceneTest, TellsItsPingsWhenItEnds) {
    // Averages are cut, not rounded: 350 / 3 gives 116 and 1199 / 5 gives 239. In the last case 99
    // is still excellent and 100 already good. Without pings the least and the most keep their
    // starting values, and the average is 0 instead of a division by zero.
    const struct {
        std::vector<std::int32_t> pings;
        std::array<std::int32_t, 8> told; // least, most, average, then how many of each class
    } cases[] = {
        {{}, {INT32_MAX, INT32_MIN, 0, 0, 0, 0, 0, 0}},
        {{50, 150, 150}, {50, 150, 116, 1, 2, 0, 0, 0}},
        {{99, 100, 200, 300, 500}, {99, 500, 239, 1, 1, 1, 1, 1}},
    };
    Assign(101, {{own, 1}});
    for (const auto& each : cases) {
        Join();
        server.HeardOfBattle();
        for (const std::int32_t ping : each.pings)
            controller->OnPing(ping);
        server.Say(Packet::Custom, "\6");
        Frame();
        const std::string heard = FromHex(server.HeardOfBattle());
        // The first byte is the code of the message. The reader looks into heard, which therefore
        // has to outlive it.
        BinaryReader reader(std::string_view(heard).substr(1));
        const auto info = VolleyPacket::ReceiveProto<Pb::PbPingInfo>(reader);
        EXPECT_EQ(each.told, (std::array{info->min_ping(), info->max_ping(), info->avg_ping(),
                                         info->excellent_pings(), info->good_pings(), info->normal_pings(),
                                         info->poor_pings(), info->very_poor_pings()}));
        EXPECT_TRUE(battle->GameEnd);
        EXPECT_TRUE(VLManager::isConnected());
        // The connection outlasts the end for a moment, in which the report can still leave, and
        // is closed shortly after.
        Frame(300);
        Frame();
        EXPECT_FALSE(VLManager::isConnected());
        // The next round joins again and needs a battle with no pings counted yet.
        battle->GetObject()->DestroyNow();
    }
}

} // namespace

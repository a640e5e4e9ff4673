/*
 * Stops and restarts the service over one folder and checks what comes back from it. Most tests
 * change a player, start again, let him enter and compare, often with the clock set to another
 * zone or date in between. One test runs the real program and kills it, and another damages the
 * files and expects the start to fail without touching them. A restart ends the old service before
 * the new one opens the folder, because two worlds may not share it.
 */
#include <algorithm>
#include <csignal>
#include <cstdio>

#include "engine/core/Files.h"
#include "localworld/fixture/WorldTest.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "proto/friend.pb.h"
#include "proto/rank.pb.h"
#include "proto/reward.pb.h"

using testing::HasSubstr;
using namespace std::chrono_literals;

namespace {

Ptr<Pb::GiftCodeRequest> Gift(const char* code) {
    return Make<Pb::GiftCodeRequest>([&](auto& request) { request.set_code(code); });
}

class KeepingTest : public WorldTest {
protected:
    KeepingTest() { Start(); }

    // emplace destroys the running service before it builds the next, which is what frees the
    // folder. Guests from before belong to the old service, so a test has to Enter again after
    // this.
    void Start() { started.emplace(ClientProtocol(), resources.Path(), LocalWorld::Ports(), Folder()); }
    std::filesystem::path Folder() const { return resources / "kept"; }
    // Starts the service anew in this zone, so long after a certain Monday has begun there.
    std::unique_ptr<Guest> Begin(std::int64_t player, int zone, std::chrono::minutes time) {
        // Midnight in UTC at the start of a Monday, in milliseconds.
        constexpr std::int64_t kMonday = 1'799'625'600'000;
        started.reset(); // before it sees the new date
        clock.SetZone(zone * 60);
        // Midnight comes earlier in UTC the further east the zone lies, hence the subtraction: 36h
        // in zone 2 is noon on Tuesday there and 34 hours after kMonday in UTC.
        clock.SetUtc(kMonday + std::chrono::milliseconds(time - zone * 1h).count());
        Start();
        return Enter(player);
    }
};

// The program itself, with new players of a kind and one token.
class Program {
public:
    Program(const std::filesystem::path& folder, const std::string& kind) {
        // The shell prints its own process number and exec then puts the program in its place
        // under the same number, so the first line of output names the process to kill.
        const std::string command =
            "echo $$; TMPDIR='" + folder.string() + "' exec '" + (BuildDir() / "localworld").string() +
            "' --port 0 --player secret=7 --players " + kind + " --assets '" +
            (ProjectDir() / "assets").string() + "' --keep '" + (folder / "kept").string() + "'";
        output = popen(command.c_str(), "r");
        char line[200];
        // Waits until the program has told its port, so that a guest can connect as soon as the
        // constructor is done. If the output ends first, the port stays 0.
        for (int number = 0; port == 0 && std::fgets(line, sizeof line, output); ++number) {
            const std::string text = line;
            if (number == 0) process = std::stoi(text);
            if (text.starts_with("game service on")) port = std::stoi(text.substr(text.rfind(':') + 1));
        }
    }
    ~Program() {
        // SIGKILL leaves the program no chance to save anything on its way out. It has to come
        // before pclose, which waits for the process to end. With a process number of 0, kill
        // would hit the whole process group of the test.
        if (process > 0) kill(process, SIGKILL);
        pclose(output);
    }
    // A copy would kill the process and close the pipe a second time.
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    std::uint16_t Port() const { return static_cast<std::uint16_t>(port); }

private:
    std::FILE* output = nullptr;
    pid_t process = 0;
    int port = 0;
};

} // namespace

TEST(KeptProgram, APlayerOutlastsAKill) {
    const GameTables tables; // for their folders
    const TemporaryFolder folder;
    const auto login = Make<Pb::LoginRequest>([](auto& request) { request.set_token("secret"); });
    std::optional<Program> program(std::in_place, folder.Path(), "veteran");
    Guest before(program->Port());
    before.Ask<Pb::LoginResponse>("Player.Login", login);
    EXPECT_EQ(before.ErrorOf("Player.GiftCode", Gift("TANKS")), 0);

    // Stands for a write that the kill cut short. The next start has to clear it away.
    const std::filesystem::path halfWritten = folder / "kept/world.cbor.123.new";
    Engine::Files::Write(halfWritten, "");
    // The first program is killed here before the second starts. The new one is told to make fresh
    // players, so finding several tanks below means that the veteran was read from the folder.
    program.emplace(folder.Path(), "fresh");
    EXPECT_FALSE(std::filesystem::exists(halfWritten));
    Guest after(program->Port());
    EXPECT_GT(after.Ask<Pb::LoginResponse>("Player.Login", login)->tanks().tanks_size(), 1);
    EXPECT_EQ(after.ErrorOf("Player.GiftCode", Gift("TANKS")), ErrorCode::ErrCodeAlreadyUsed);
}

TEST_F(KeepingTest, APlayerFindsAllAsHeLeftIt) {
    std::int64_t group = 0;
    // Puts all answers into one text, so a difference in any of them fails the comparison. The
    // questions are built at each call because `group` is only known once the player has entered.
    const auto everything = [&](Guest& guest) {
        // Addresses in them name the port of this run.
        With(1, [&](auto&) { services.world.notices.Clear(); });
        const std::pair<const char*, PacketBody> questions[] = {
            {"Player.Login", MakePtr<Pb::LoginRequest>()},
            {"Player.GetSocialData", nullptr},
            {"Player.Ready", nullptr},
            {"Player.GetPlayersStatistics", nullptr},
            {"Player.GetPlayerProfile", Int64(LocalWorld::firstResident)},
            {"Game.GetBattleReports", nullptr},
            {"Group.GetGroupProfile", Int64(group)},
            {"Group.GetGroupNotices", Int64(group)},
            {"Chat.GetMessages", Pull(ChannelKind::Group, 0, group)},
        };
        std::string answers;
        for (const auto& [command, body] : questions)
            answers += guest.Send(command, body)->Body.As<google::protobuf::Message>()->DebugString();
        return answers;
    };
    auto ann = Enter(1, LocalWorld::PlayerKind::Veteran);
    With(1, [&](auto& player) { group = player.Info().joined_group().group_id(); });
    // The gift and the purchase come before the first set of answers, so the folder has to keep
    // more than what a veteran begins with.
    EXPECT_EQ(ann->ErrorOf("Player.GiftCode", Gift("CHEST")), 0);
    EXPECT_EQ(ann->ErrorOf("Player.BuyGood", Make<Pb::BuyGoodRequest>([](auto& request) {
                               request.set_good_id(201);
                               request.set_count(1);
                           })),
              0);
    const std::string before = everything(*ann);
    std::int64_t lastId = 0;
    With(1, [&](auto&) { lastId = services.world.lastId; });

    Start();
    With(1, [&](auto& player) {
        EXPECT_FALSE(player.IsOnline());
        EXPECT_GE(services.world.lastId, lastId) << "ids would be given twice";
        EXPECT_EQ(services.world.groups.size(), 3u);
    });
    ann = Enter(1);
    EXPECT_EQ(everything(*ann), before);
}

TEST_F(KeepingTest, ASeasonGoesOnInAnotherZone) {
    Enter(1);
    Stock(1, ItemId::BattlePassExp, 300);
    Wait(1s);
    clock.SetZone(8 * 60);
    Start();
    Enter(1)->Send("Player.GetSocialData");
    EXPECT_EQ(CountOf(1, ItemId::BattlePassExp), 300);
}

// Summer time moves the midnights at which days and weeks begin. The service follows it when it starts.
TEST_F(KeepingTest, AWeekGoesOnWhenTheClocksChange) {
    std::int64_t id = 0;
    // Each pair is the zone before and after the change, in hours, once in either direction.
    for (const auto& [before, after] : {std::pair(2, 1), {1, 2}, {-4, -5}, {-5, -4}, {11, 10}, {10, 11}})
        for (const bool isThereAtMidnight : {false, true}) { // the last one before the change
            SCOPED_TRACE(testing::Message() << before << " to " << after << " " << isThereAtMidnight);
            // A new player for each round, since the clock goes back to the same Monday and the
            // days of the last round must not count.
            ++id;
            auto ann = Begin(id, before, 30min);
            With(id, [&](auto& player) { player.CountCups(LocalWorld::World::Now(), 2000, 10); });
            // Begin made Monday the first day, and these four waits bring Tuesday to Friday, each
            // at half past midnight.
            for (int day = 1; day < 5; ++day) {
                Wait(24h);
                ann = Enter(id);
            }
            // Saturday, half an hour before midnight: the sixth day. Whoever stays for the hour
            // sees Sunday begin in the old zone and then enters at noon on Sunday in the new one.
            // That must count once, so both cases end with seven days.
            ann = Begin(id, before, 5 * 24h + 23h + 30min);
            if (isThereAtMidnight) Wait(1h);
            ann = Begin(id, after, 6 * 24h + 12h);
            With(id, [&](auto& player) {
                EXPECT_EQ(player.data.total_login_days(), 7);
                EXPECT_EQ(std::ranges::count_if(player.activities.activitys(),
                                                [](const auto& held) {
                                                    return held.activity_id() == 1 &&
                                                           held.event_data().status() == Pb::finished;
                                                }),
                          7);
            });
            const auto week = ann->Ask<Pb::RankResponse>(
                "Rank.GetRank", Make<Pb::RankRequest>([](auto& request) { request.set_rank_id(310); }));
            // The cups counted on Monday are still in the ranking, so the week did not begin anew
            // with the change of zone.
            EXPECT_EQ(week->r_infos().score(), 10);
        }
}

TEST_F(KeepingTest, AGiftOfTheDayIsHisOnceWhenTheClocksChange) {
    const auto take = [](const std::unique_ptr<Guest>& guest) {
        return guest->ErrorOf("Player.BuyGood", Make<Pb::BuyGoodRequest>([](auto& request) {
                                  request.set_good_id(201);
                                  request.set_count(1);
                              }));
    };
    // Player 1 takes his gift on Monday at 23:30 and may take another at noon on Tuesday, though
    // midnight has moved.
    EXPECT_EQ(take(Begin(1, 1, 23h + 30min)), 0);
    EXPECT_EQ(take(Begin(1, 2, 36h)), 0) << "that was yesterday's";
    // Player 2 takes his on Tuesday at 00:30 in zone 2, which is still Monday 23:30 in zone 1. It
    // counts for the date he saw, so noon on Tuesday in zone 1 brings him no second one.
    EXPECT_EQ(take(Begin(2, 2, 24h + 30min)), 0);
    EXPECT_NE(take(Begin(2, 1, 36h)), 0);
}

// Midnight in London is early in the evening in New York.
TEST_F(KeepingTest, TheShopsDayIsThatOfTheServicesZone) {
    constexpr int kNewYork = -5;
    const auto gift = [](const std::unique_ptr<Guest>& guest) {
        const auto shops = guest->Ask<Pb::ShopInfos>(
            "Player.GetShopInfo",
            Make<Pb::GetShopInfoRequest>([](auto& request) { request.add_shop_ids(2); }));
        return shops->shops(0).goods(0);
    };
    const Pb::PbGood first = gift(Begin(1, kNewYork, 12h));
    // In this zone midnight in UTC falls at 19:00, so the times on either side of it must show the
    // same offer as noon did. Only 24h, the local midnight, moves its begin and end by one day of
    // 86'400'000 milliseconds.
    for (const auto& [time, days] :
         {std::pair(18h + 59min, 0), {19h + 1min, 0}, {23h + 59min, 0}, {24h, 1}}) {
        const Pb::PbGood now = gift(Begin(1, kNewYork, time));
        EXPECT_EQ(now.begin_at(), first.begin_at() + days * 86'400'000) << time.count();
        EXPECT_EQ(now.end_at(), first.end_at() + days * 86'400'000) << time.count();
    }
}

// Clients remember by its number what they have heard.
TEST_F(KeepingTest, AWorldThatBeginsAnewHasOtherNumbers) {
    const auto numberOfALine = [&] {
        return Enter(1)
            ->Ask<Pb::TextMessages>("Chat.SendMessage", Line(ChannelKind::World, 0, 0, "hello"))
            ->messages(0)
            .msg_cached_id();
    };
    const std::int64_t first = numberOfALine();
    // The service has to let go of the folder before it is removed.
    started.reset();
    std::filesystem::remove_all(Folder());
    // Nothing of the first world is left on disk to count on from, yet the numbers of the second
    // must be higher. Time passes between the two.
    clock.Advance(60'000);
    Start();
    EXPECT_GT(numberOfALine(), first);
}

// Westward over the line where a date begins, Tuesday comes twice.
TEST_F(KeepingTest, ADateCountsOnceForWhoeverTravels) {
    const auto days = [&] {
        std::int32_t count = 0;
        With(1, [&](auto& player) { count = player.data.total_login_days(); });
        return count;
    };
    // The guest that Begin returns is dropped at once, so these are short visits: Monday at 9:00,
    // then Tuesday at 8:00.
    Begin(1, 12, 9h);
    Begin(1, 12, 24h + 8h);
    EXPECT_EQ(days(), 2);
    // Only eight hours after the last visit, but Monday 18:00 here. This guest is kept, so the
    // player is still connected while the waits below bring Tuesday and then Wednesday.
    const auto ann = Begin(1, -10, 18h);
    EXPECT_EQ(days(), 2) << "Monday again";
    Wait(12h);
    EXPECT_EQ(days(), 2) << "Tuesday again";
    Wait(24h);
    EXPECT_EQ(days(), 3);
    // The visit forty days ahead counts as the fourth day. The right date after it, a Thursday,
    // must still count as the fifth and not be refused for lying before the last one.
    Begin(1, -10, 24h * 40); // his clock was wrong
    Begin(1, -10, 24h * 3 + 12h);
    EXPECT_EQ(days(), 5);
}

TEST_F(KeepingTest, ASeasonKeepsWhatWasWonUnderItsFormerNumber) {
    Wait(24h * 56 * 2);
    auto ann = Enter(1, LocalWorld::PlayerKind::Veteran);
    // Asks through whichever guest `ann` holds at the time, so after the restart it shows what the
    // new service has read.
    const auto season = [&] {
        return ann->Ask<Pb::LoginResponse>("Player.Login", MakePtr<Pb::LoginRequest>());
    };
    const std::string before = season()->tasks().DebugString();
    EXPECT_THAT(before, HasSubstr("season_id: 4"));
    Stock(1, ItemId::BattlePassExp, 300);
    // The fourth season has the number 2 in that way of counting. The ids of the task events are
    // shifted as well, so the start has to put back both before the tasks match `before` again.
    With(1, [](auto& player) { // as seasons were once counted: 1, 2, 3, 2, 1
        player.season.set_season_instance_id(2);
        player.Info().set_season_id(2);
        for (Pb::PlayerTask& task : *player.tasks.mutable_tasks()) {
            task.set_season_id(2);
            task.mutable_event_data()->set_id(task.event_data().id() + 10'000);
        }
    });
    Wait(1s);

    Start();
    ann = Enter(1);
    const auto login = season();
    EXPECT_EQ(login->season_data().season_data().season_instance_id(), 4);
    EXPECT_EQ(login->player_data().info().season_id(), 4);
    EXPECT_EQ(login->tasks().DebugString(), before);
    ann->Send("Player.GetSocialData");
    EXPECT_EQ(CountOf(1, ItemId::BattlePassExp), 300);
}

TEST_F(KeepingTest, WhoIsNoFriendAnyMoreIsHeardNoMore) {
    const auto ann = Enter(1), bob = Enter(2);
    for (const std::int64_t other : {2, 3}) {
        // The friendship is written on both sides by hand, without invitations.
        With(1, [&](auto& player) { player.friends.add_friends(other); });
        With(other, [](auto& player) { player.friends.add_friends(1); });
        ann->Send("Chat.SendMessage", Line(ChannelKind::P2P, 1, other, "hello"));
    }
    const auto heard = [&] {
        return ann->Ask<Pb::TextMessages>("Chat.GetMessages", Pull(ChannelKind::P2P, 0))->messages_size();
    };
    EXPECT_EQ(heard(), 2);
    // It is Bob who ends the friendship, yet Ann's own list must lose the line between them. The
    // one to player 3 stays.
    bob->Send("Friend.RemoveFriend",
              Make<Pb::RemoveFriendRequest>([](auto& request) { request.set_player_id(1); }));
    EXPECT_EQ(heard(), 1);
}

TEST_F(KeepingTest, WhatWasUnderWayGoesOnButTeamsEnd) {
    const std::int64_t marta = LocalWorld::firstResident;
    auto ann = Enter(1);
    With(2, [](auto& bob) { bob.friends.add_friends(1); });
    With(1, [](auto& player) { player.friends.add_friends(2); });
    ann->Ask<Pb::TextMessages>("Chat.SendMessage", Line(ChannelKind::P2P, 1, 2, "for later"));
    ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(marta));
    ann->Send("Friend.SendInvitation",
              Make<Pb::SendInvitationRequest>([&](auto& request) { request.set_player_id(marta); }));

    Start();
    With(1, [&](auto& player) {
        EXPECT_FALSE(player.Info().has_joined_team());
        // No request from a client leads to this mail, so it shows whether such changes are kept
        // too.
        LocalWorld::SendMail(services.world, player, "By no command", "", {});
    });
    Wait(1s);

    Start();
    EXPECT_EQ(Enter(2)->Ask<Pb::TextMessages>("Chat.GetMessages", Pull(ChannelKind::P2P, 0))->messages_size(),
              1);
    With(1, [&](auto& player) {
        // The invitation sent before the first restart has been accepted by now, so Marta follows
        // player 2 in the list.
        EXPECT_THAT(player.friends.friends(), testing::ElementsAre(2, marta));
        EXPECT_EQ(player.mails.size(), 2u);
    });
}

TEST_F(KeepingTest, AFolderThatIsInUseOrDamagedIsLeftAlone) {
    Enter(1);
    // The service of the fixture still runs and holds the folder, so a second world there must
    // refuse to start.
    EXPECT_THAT([&] { LocalWorld::World(ClientProtocol(), 0, {.kept = Folder(), .tablePatch = {}}); },
                testing::ThrowsMessage<std::runtime_error>(HasSubstr("another world")));
    started.reset();
    const std::string whole = Engine::Files::Read(Folder() / "world.cbor").value();
    // No damage is undone before the next. accounts.json stays wrong in the later rounds, and the
    // error must name world.cbor all the same.
    const std::pair<const char*, std::string> damages[] = {{"accounts.json", "{}"},
                                                           {"world.cbor", whole.substr(0, whole.size() / 2)},
                                                           {"world.cbor", "\x01"},
                                                           {"world.cbor", ""}};
    for (const auto& [file, content] : damages) {
        Engine::Files::Write(Folder() / file, content);
        EXPECT_THAT([&] { Start(); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(file)));
        // A start that fails must leave the file as it was, not write an empty world over it.
        EXPECT_EQ(Engine::Files::Read(Folder() / file), content);
    }
}

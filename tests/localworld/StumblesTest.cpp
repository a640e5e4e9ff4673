// Something throws in the middle of the services' Tick. That may end the battle that it belongs to, and
// nothing else.

#include <algorithm>
#include <stdexcept>

#include "data/records/ErrorCode.h"
#include "fixtures/WholeBattle.h"
#include "localworld/fixture/BattleTest.h"
#include "session/player/PlayerData.h"

using LocalWorld::Make;

namespace {

// The log check further down spells this number out as text, so the two have to change together.
constexpr std::int32_t kNoBattle = 999;

class Stumbles : public BattleTest {
protected:
    // Counts the lines of the error log that contain the text, so a test can tell one report from
    // a repeated one.
    std::ptrdiff_t Told(const std::string& what) const {
        return std::ranges::count_if(log.Lines(Engine::LogChannel::Error),
                                     [&](const std::string& line) { return line.find(what) != line.npos; });
    }
};

// Throws in each Tick of the battle from now on.
class Failure {
public:
    // The function holds a pointer to this object and a reference to the battle's field, so both
    // have to be there whenever it runs.
    void Begin(LocalWorld::Battle& battle) {
        again = [this, &field = battle.Field()] {
            // Planned anew before the throw, as nothing after the throw would run and the battle
            // would stumble only once.
            field.After(0, again);
            throw std::runtime_error("out of step");
        };
        battle.Field().After(0, again);
    }

private:
    std::function<void()> again;
};

} // namespace

// Two battles run side by side and only Ann's fails. Hers has to end properly, with one notice, a
// report and a free place in the queue, while Bob's is still being fought.
TEST_F(Stumbles, OfABattleEndItAndNoOther) {
    Failure failure;
    const auto guests = Fight(hunt, {ann});
    const auto others = Fight(101, {bob});
    failure.Begin(*services->battles.BattleOf(ann));
    Step(5'000);
    EXPECT_EQ(guests[0]->Count(Packet::EndNotify), 1u);
    EXPECT_FALSE(services->battles.BattleOf(ann));
    EXPECT_TRUE(Player(ann).gameGo.empty()) << "he may queue again";
    EXPECT_TRUE(ReportOf(ann));
    // The battle may survive some failed ticks before it is given up, but a failure that repeats
    // must not fill the log.
    EXPECT_THAT(Told("out of step"), testing::AllOf(testing::Ge(1), testing::Le(20)));
    EXPECT_TRUE(services->battles.BattleOf(bob)->IsFought());
}

TEST_F(Stumbles, OfTheWorldStopNothing) {
    int done = 0;
    for (int beat = 0; beat < 3; ++beat) {
        // Thrower and counter are due at the same moment. The count reaches 3 only if a throw
        // doesn't take the other work of its moment with it.
        services->world.After(beat * 100, [] { throw std::runtime_error("out of order"); });
        services->world.After(beat * 100, [&] { ++done; });
    }
    services->world.After(0, [] { throw LocalWorld::Refusal{ErrorCode::ErrPlayerNotFound}; });
    Step(500);
    EXPECT_EQ(done, 3);
    // Four throws leave two entries, one for the text that came three times and one for the
    // refusal.
    EXPECT_EQ(services->world.failures.size(), 2u);
    services->world.failures.clear(); // as no other test expects them
    EXPECT_EQ(Told("out of order"), 1);
}

// A battle id that doesn't exist is tried in two ways, through a team request, which is refused,
// and in an entry that already waits in the queue. Bob has to get his battle all the same.
TEST_F(Stumbles, OfWhoWaitsForNoBattleLeaveTheOthersTheirs) {
    Queue(bob, hunt);
    const auto formsTeam = [&](std::int32_t battle) {
        services->world.Act(Player(ann), "Team.Create", Make<Pb::CreateTeamRequest>([&](auto& request) {
                                request.mutable_model()->set_battle_id(battle);
                                request.mutable_invitation()->mutable_player()->set_id(bob);
                            }));
        return Player(ann).data.info().has_joined_team();
    };
    EXPECT_FALSE(formsTeam(kNoBattle));
    EXPECT_TRUE(formsTeam(hunt));
    // She has to be out of the team before she queues alone.
    services->world.Act(Player(ann), "Team.Leave");

    Queue(ann, hunt);
    services->world.queue.at(ann).battleId = kNoBattle;
    Step(20'000);
    EXPECT_FALSE(Player(bob).gameGo.empty());
    EXPECT_FALSE(services->world.queue.contains(ann));
    // One line in all, so neither the refused request nor further ticks have added another.
    EXPECT_EQ(Told("There is no battle 999"), 1);
}

TEST(WholeStumbles, BringThePlayerBackToHisHall) {
    // Declared before the game and so destroyed after it, because the battle's field is given a
    // function that points here.
    Failure failure;
    WholeClient game({.sql = "UPDATE mode_rooms SET timeout = 5000"});
    game.EnterHall();
    game.ExpectException("There is no battle");
    game.Play("tap battle \n wait waiting \n wait 1");
    // The id is read here, when the lambda is made, and not when the server runs it.
    game.OnServer(
        [own = PlayerData::OwnId()](LocalWorld::World& world) { world.queue.at(own).battleId = kNoBattle; });
    game.Play("wait battle \n wait gone waiting");

    game.ExpectException("out of step");
    WholeBattle::Begin(game, 201);
    WholeBattle::OnField(game, [&](LocalWorld::Battle& battle) { failure.Begin(battle); });
    game.Play(R"(
        tap continue within 60
        wait emblem
        tap continue
        tap exit
        wait log "Scene MainUIScene")");
}

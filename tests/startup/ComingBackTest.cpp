// The phone sleeps, or its connections are lost, at each moment of the game. A player who comes back finds
// everything as it is: the client knows what the service knows, and leads on.

#include <algorithm>
#include <functional>

#include "battle/session/BattleManager.h"
#include "engine/play/Spot.h"
#include "engine/ui/Toggle.h"
#include "fixtures/Buttons.h"
#include "fixtures/SamePicture.h"
#include "fixtures/WholeBattle.h"
#include "localworld/battle/BattleServer.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "session/player/FriendData.h"
#include "session/player/MailData.h"
#include "session/player/PlayerData.h"
#include "session/player/UiNoticeData.h"
#include "session/player/chat/ChatDBManager.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ShopData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"

using Client::UI::MainUIMenuManager;

namespace {

// --- the moments

using Act = void (*)(WholeClient& game);
// What happens at the service while he is away.
using Event = void (*)(WholeClient& game, LocalWorld::World& world, LocalWorld::Player& player);

// Runs the event at the service for each player who isn't a resident. It is called from within the
// loop over the players, so it may change them but must not add or remove any.
void AtTheService(WholeClient& game, Event event) {
    game.OnServer([&](LocalWorld::World& world) {
        for (auto& [id, player] : world.players)
            if (!LocalWorld::IsResident(id)) event(game, world, player);
    });
}

// Goes through the service's own command instead of changing its data by hand. T has to be the
// request type that the command expects; fill sets its fields.
template <class T, class Fill>
void ActAs(LocalWorld::World& world, std::int64_t who, const char* command, Fill fill) {
    world.Act(world.Of(who), command, LocalWorld::Make<T>(fill));
}

// The event of the moments that name no other. It touches mail, notices, items and friends
// together, so a client that catches up on only one of them isn't enough.
void Gift(WholeClient&, LocalWorld::World& world, LocalWorld::Player& player) {
    LocalWorld::SendMail(world, player, "News", "Much has happened.", {});
    LocalWorld::PostNotice(world, 77, "News", "Much has happened.");
    LocalWorld::Deal deal(world, player, Pb::GmOperating);
    deal.Receive(ItemId::Golds, 100);
    deal.Receive(2101, 1); // a tank
    deal.Answer(nullptr);
    if (player.friends.friends().empty()) return;
    // The id is copied before the friend removes himself, because friends(0) may be somebody else
    // afterwards, or nobody. Both requests name the player: he ends with one friend less and one
    // invitation more.
    const std::int64_t lost = player.friends.friends(0);
    const auto toPlayer = [&](auto& request) { request.set_player_id(player.Id()); };
    ActAs<Pb::RemoveFriendRequest>(world, lost, "Friend.RemoveFriend", toPlayer);
    ActAs<Pb::SendInvitationRequest>(world, lost, "Friend.SendInvitation", toPlayer);
}

// If the player is in the queue, he has waited long enough.
void MatchFound(WholeClient&, LocalWorld::World& world, LocalWorld::Player& player) {
    // Only the time since when he waits is changed; making the match is left to the service.
    // Somebody who isn't queued stays untouched.
    if (const auto place = world.queue.find(player.Id()); place != world.queue.end()) place->second.since = 1;
}

// Moves the end of the battle to now. A player without a battle is left alone, which lets GoHome
// call this in each of its rounds.
void BattleOver(WholeClient& game, LocalWorld::World&, LocalWorld::Player& player) {
    if (LocalWorld::Battle* const battle = game.BattleServer().BattleOf(player.Id()))
        battle->Field().endAt = LocalWorld::BattleField::Now();
}

// The player must be in a group: at() throws for an id that isn't among the world's groups.
LocalWorld::Group& GroupOf(LocalWorld::World& world, const LocalWorld::Player& player) {
    return world.groups.at(player.data.info().joined_group().group_id());
}

// For a group or a team the key is its id and the receiver is 0. For P2P the key is the writer's
// own id and the receiver is the other one.
void Write(LocalWorld::World& world, std::int64_t who, ChannelKind kind, std::int64_t key,
           std::int64_t receiver) {
    Pb::ChatChannel channel;
    channel.set_channel(static_cast<std::int32_t>(kind));
    channel.set_channel_key(key);
    LocalWorld::Chat(world, who, channel, receiver, "Where are you?");
}

// Needs a player who has a group and at least one friend, as neither is checked.
void FriendsWrite(WholeClient&, LocalWorld::World& world, LocalWorld::Player& player) {
    const LocalWorld::Group& group = GroupOf(world, player);
    Write(world, group.info.leader_id(), ChannelKind::Group, group.info.id(), 0);
    Write(world, player.friends.friends(0), ChannelKind::P2P, player.friends.friends(0), player.Id());
}

// 9001 writes and stays while 9002 goes, so the client has to learn of a new line in the team's
// chat and of a smaller team.
void MateLeaves(WholeClient&, LocalWorld::World& world, LocalWorld::Player& player) {
    Write(world, 9001, ChannelKind::Team, player.data.info().joined_team().team_id(), 0);
    world.Act(world.Of(9002), "Team.Leave");
}

void TeamEnds(WholeClient& game, LocalWorld::World& world, LocalWorld::Player& player) {
    MateLeaves(game, world, player);
    world.Act(world.Of(9001), "Team.Leave");
}

// The player can let others into his group now, and somebody wants to come in.
void IsPromoted(WholeClient&, LocalWorld::World& world, LocalWorld::Player& player) {
    LocalWorld::Group& group = GroupOf(world, player);
    // With approval needed, the application below waits for a decision instead of being granted at
    // once.
    group.info.set_status(Pb::NeedApproval);
    ActAs<Pb::AppointGroupMemberRequest>(world, group.info.leader_id(), "Group.AppointGroupMember",
                                         [&](auto& request) {
                                             request.set_type(Pb::Promotion);
                                             request.set_member_id(player.Id());
                                             request.set_role(Pb::DeputyLeader);
                                         });
    // The first player without a group applies, and the return ends the search, so there is one
    // application at most.
    for (auto& [id, other] : world.players)
        if (!other.data.info().has_joined_group())
            return ActAs<Pb::ApplyJoinGroupRequest>(world, id, "Group.ApplyJoinGroup", [&](auto& request) {
                request.set_group_id(group.info.id());
            });
}

void IsSentAway(WholeClient&, LocalWorld::World& world, LocalWorld::Player& player) {
    ActAs<Pb::PbInt64>(world, GroupOf(world, player).info.leader_id(), "Group.KickGroupMember",
                       [&](auto& request) { request.set_value(player.Id()); });
}

void IsTakenInElsewhere(WholeClient& game, LocalWorld::World& world, LocalWorld::Player& player) {
    // Must be read before he is sent away, since GroupOf relies on the group that he has joined.
    const std::int64_t last = GroupOf(world, player).info.id();
    IsSentAway(game, world, player);
    for (auto& [id, group] : world.groups) {
        if (id == last) continue;
        // Opens the first other group to everybody and drops its limit on cups, so that he gets in
        // at once, however few he has.
        group.info.set_status(Pb::FreeAccession);
        group.info.set_member_cups(0);
        return ActAs<Pb::ApplyJoinGroupRequest>(world, player.Id(), "Group.ApplyJoinGroup",
                                                [&](auto& request) { request.set_group_id(id); });
    }
}

// A dead connection is only noticed when the client asks for something.
void LookAtStatistics(WholeClient&) { ServiceUtil::GetPlayersStatistics(); }

void Queue(WholeClient& game) {
    game.EnterHall();
    game.Play("tap battle \n wait members \n wait 1");
}

void Team(WholeClient& game) {
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);
}

void ArmyGroup(WholeClient& game) {
    game.EnterHall();
    game.Play("tap Social \n wait members");
}

// The test calls come, then meanwhile during the disturbance, then next. Rows are filled by
// position: one that gives only a name and come gets Gift and does nothing more on return.
struct Moment {
    const char* name;
    Act come;
    Event meanwhile = Gift;
    Act next = [](WholeClient&) {}; // what he does when he is back
};

// googletest finds this by the type of its argument and prints the name; otherwise it would show a
// failing parameter as raw bytes.
void PrintTo(const Moment& moment, std::ostream* out) { *out << moment.name; }

// The lambdas capture nothing, which is what lets them become plain Act pointers. What a row needs
// has to come through the game.
const Moment kMoments[] = {
    // The sign-in, step by step. Answers are on their way.
    {"Splash", [](auto& game) { game.Play("wait log \"Scene SplashScene\""); }},
    {"Updating", [](auto& game) { game.Play("wait log \"Scene Loading\""); }},
    {"BeforeTheSignIn", [](auto& game) { game.Play("wait accepted"); }},
    {"AsksForTheToken", [](auto& game) { game.Play("tap accepted \n tap enter"); }},
    {"Connected",
     [](auto& game) { game.Play("tap accepted \n tap enter \n wait log \"Online Server Connected\""); }},
    {"AsksForFriends", [](auto& game) { game.Play("tap accepted \n tap enter \n wait log \"Init Data\""); }},
    {"OnTheWay",
     [](auto& game) { game.Play("tap accepted \n tap enter \n wait log \"Scene InterimScene\""); }},

    {"Hall", [](auto& game) { game.EnterHall(); }, Gift, LookAtStatistics},
    {"Queue", Queue, MatchFound},
    {"MailInTheQueue",
     [](auto& game) {
         // Without an event of its own this row gets Gift, so new mail arrives while the mailbox
         // is open, and his place in the queue isn't touched.
         Queue(game);
         game.Play("tap mail \n wait take");
     }},
    {"OpenChat",
     [](auto& game) {
         // FriendsWrite then adds one line to the channel that is open and one to a channel that
         // isn't.
         game.EnterHall();
         game.Play("tap chat \n tap Group \n wait groupTalk/input");
     },
     FriendsWrite},
    {"Team", Team, MateLeaves, LookAtStatistics},
    {"EndedTeam", Team, TeamEnds, LookAtStatistics},
    {"ArmyGroup", ArmyGroup, IsPromoted},
    {"LostArmyGroup", ArmyGroup, IsSentAway},
    {"OtherArmyGroup", ArmyGroup, IsTakenInElsewhere},
    {"Results",
     [](auto& game) {
         game.EnterHall();
         WholeBattle::Begin(game, 201);
     },
     BattleOver},
};

// --- the disturbances

using Meanwhile = std::function<void()>;

// Cuts everything that the phone is connected to.
void Cut(WholeClient& game, const Meanwhile& meanwhile, int seconds, bool isNoticed) {
    // Refusing comes first. Otherwise a client that connects again at once could be back before
    // the event.
    game.WebService().Refuse(true);
    game.GameService().Refuse(true);
    game.BattleServer().Refuse(true);
    // After an unnoticed cut the client finds out only by using the connection. The battle's
    // connection is cut openly in both cases.
    isNoticed ? game.GameService().Cut() : game.GameService().CutUnnoticed();
    game.BattleServer().Cut();
    // Runs when nothing is connected any longer, so that no push can tell the client what has
    // changed.
    meanwhile();
    // The client goes on running while it is refused: 40 s are 40 * kFramesPerSecond frames in
    // which it can try again and fail.
    game.Frames(seconds * Engine::kFramesPerSecond);
    game.WebService().Refuse(false);
    game.GameService().Refuse(false);
    game.BattleServer().Refuse(false);
}

// Unlike in Cut, the client can't react: its world is paused before the event, and the time is
// skipped instead of played frame by frame.
void Sleep(WholeClient& game, const Meanwhile& meanwhile, std::chrono::milliseconds time) {
    game.World().Pause(true);
    meanwhile();
    game.Skip(time);
    game.World().Pause(false);
}

// Each happen has to call meanwhile, or the event doesn't take place. That one is a std::function
// because the test's lambda captures the game.
struct Disturbance {
    const char* name;
    void (*happen)(WholeClient& game, const Meanwhile& meanwhile);
};

void PrintTo(const Disturbance& disturbance, std::ostream* out) { *out << disturbance.name; }

const Disturbance kDisturbances[] = {
    {"CutFor1s", [](auto& game, auto& meanwhile) { Cut(game, meanwhile, 1, true); }},
    {"CutFor1sUnnoticed", [](auto& game, auto& meanwhile) { Cut(game, meanwhile, 1, false); }},
    {"CutFor40s", [](auto& game, auto& meanwhile) { Cut(game, meanwhile, 40, true); }},
    {"CutFor40sUnnoticed", [](auto& game, auto& meanwhile) { Cut(game, meanwhile, 40, false); }},
    {"AsleepFor30s", [](auto& game, auto& meanwhile) { Sleep(game, meanwhile, 30s); }},
    {"AsleepForAnHour", [](auto& game, auto& meanwhile) { Sleep(game, meanwhile, 1h); }},
};

// --- the way on

// Presses the buttons that lead on from where the player is.
void GoHome(WholeClient& game) {
    // Tells whether it has pressed anything, so that the loop below stops at the first button that
    // can be touched.
    const auto press = [&](const char* name) {
        if (!Engine::Spot::Touchable(game.World(), Engine::PlayTarget::Read(name))) return false;
        // The consent is a toggle. Tapping it while it is on would take it back, and the loop
        // would switch it to and fro without getting to "enter".
        if (name == std::string("accepted") && game.Find(name)->Get<Engine::Toggle>()->IsOn()) return false;
        game.Play(std::string("tap ") + name);
        return true;
    };
    // At most 400 rounds with 15 frames after each, so a client that is stuck fails below instead
    // of hanging.
    for (int i = 0; i < 400 && !IsHome(game.World()); ++i) {
        // A battle that he has got into meanwhile would otherwise have to run its full time.
        AtTheService(game, BattleOver);
        for (const char* const name : {"action", "accepted", "enter", "continue", "home", "exit", "close"})
            if (press(name)) break;
        game.Frames(15);
    }
    // A failed ASSERT leaves only this function; the test still makes its last comparison.
    ASSERT_TRUE(IsHome(game.World()));
    game.Frames(2 * Engine::kFramesPerSecond);
}

class ComingBack : public testing::TestWithParam<std::tuple<Moment, Disturbance>> {};

// Each of the 17 moments meets each of the 6 disturbances, which makes 102 tests.
INSTANTIATE_TEST_SUITE_P(, ComingBack,
                         testing::Combine(testing::ValuesIn(kMoments), testing::ValuesIn(kDisturbances)),
                         [](const auto& each) {
                             // googletest wants names that are unique and made of letters, digits
                             // and underscores, so both tables have to keep to that. "Hall" and
                             // "CutFor1s" give Hall_CutFor1s.
                             return std::string(std::get<0>(each.param).name) + "_" +
                                    std::get<1>(each.param).name;
                         });

TEST_P(ComingBack, FindsEverythingAsItIs) {
    const auto& [moment, disturbance] = GetParam();
    WholeClient game;
    // Late answers leave a gap between a request and its answer, into which the moments of the
    // sign-in can fall.
    game.GameService().Delay(200ms);
    moment.come(game);
    disturbance.happen(game, [&, event = moment.meanwhile] { AtTheService(game, event); });
    moment.next(game);
    game.Frames(30 * Engine::kFramesPerSecond);
    // Compared twice: first where he came back, before he is led anywhere, and then at home, after
    // the way there has changed things again.
    ExpectSamePicture(game);
    GoHome(game);
    ExpectSamePicture(game);
}

// He has done something, and the connection is lost before he hears of it.
TEST(LostAnswers, AreMadeUpFor) {
    WholeClient game;
    game.EnterHall();
    game.Play("tap mail \n wait take");
    // The requests are made in his name at the service while the connection is down. To the client
    // this is as if they had got through and only the answers were lost.
    Cut(
        game,
        [&] {
            AtTheService(game, [](WholeClient&, LocalWorld::World& world, LocalWorld::Player& player) {
                const std::int64_t own = player.Id();
                ActAs<Pb::NameNation>(world, own, "Player.UpdateNickName",
                                      [](auto& request) { request.set_name("Renamed"); });
                for (const auto& [id, tank] : player.items.TankDict())
                    if (id != player.data.equiped_tank().tank_id())
                        ActAs<Pb::SetEquippedTankRequest>(world, own, "Player.SetEquippedTank",
                                                          [&](auto& request) { request.set_tank_id(id); });
                for (const auto& [id, mail] : player.mails)
                    if (mail.head.enclosure_state() == Pb::EnclosureStateNew)
                        ActAs<Pb::MailIds>(world, own, "Mail.OpenMailEnclosure",
                                           [&](auto& request) { request.add_ids(id); });
                Write(world, own, ChannelKind::P2P, own, player.friends.friends(0));
            });
        },
        1, true);
    // Nobody taps here. The button has to go because the client learns that the enclosures have
    // been taken.
    game.Play("wait gone take within 20");
    ExpectSamePicture(game);
    const std::int64_t receiver = PlayerData::Instance().FriendData->GetFriendData().front();
    // His own line and the friend's reply to it, neither of which the client was connected to see.
    EXPECT_EQ(ChatDBManager::Instance().FriencChatMessageCount(receiver), 2) << "with the answer";
    GoHome(game);
    EXPECT_EQ(game.TextOf("player/name"), "Renamed");
}

// What the player has paid for is there when he comes back. Nothing tells him of the rest, so it is offered
// once more, and the service then says that he has it.
TEST(LostAnswers, AreLearntByAskingAgain) {
    constexpr auto kWeekly = static_cast<std::int32_t>(TaskType::SeasonWeek);
    constexpr std::int32_t kOnce = 108; // a good
    const auto hasCountReward = [] {
        return PlayerData::Instance().SeasonData->IsGetExtraAward(3, 1, kWeekly);
    };
    // isKnown looks at the client's data, not at the service. isPaidFor marks what has to be known
    // without asking a second time.
    const struct {
        const char* name;
        std::function<void()> ask;
        std::function<bool()> isKnown;
        bool isPaidFor = false;
    } requests[] = {
        {"invite code", [] { ServiceUtil::GetInviteCodeAward("P9001"); },
         [] { return !PlayerData::Instance().ExtraData->used_invite_code().empty(); }},
        {"growth fund", &ServiceUtil::BuyGrowthFund,
         [] { return PlayerData::Instance().ExtraData->growth_fund_buy_at() != 0; }, true},
        {"good", [] { ServiceUtil::BuyGoods(kOnce, 1); },
         [] { return PlayerData::Instance().ShopData->GetGoodbuyTimes(kOnce) == 1; }, true},
        {"reward for tasks", [] { ServiceUtil::GetExtraBoxAward(3, 1, kWeekly); }, hasCountReward},
        {"all such rewards", &ServiceUtil::SeasonTaskOneKeyGet, hasCountReward},
    };
    for (const auto& [name, ask, isKnown, isPaidFor] : requests) {
        SCOPED_TRACE(name);
        WholeClient game;
        game.EnterHall();
        // Credits for the requests that cost something. They are given before the answers are
        // delayed, and two frames let them arrive.
        AtTheService(game, [](WholeClient&, LocalWorld::World& world, LocalWorld::Player& player) {
            LocalWorld::Deal deal(world, player, Pb::GmOperating);
            deal.Receive(ItemId::Credits, 10'000);
            deal.Answer(nullptr);
        });
        game.Frames(2);
        game.GameService().Delay(200ms);
        ask();
        // Lets the request reach the service while the answer is still held back. The delay is
        // lifted only after the cut, or the answer could slip through.
        game.Frames(6);
        game.GameService().Cut();
        game.GameService().Delay(0ms);
        game.Play("wait 15");
        // Checks both ways: what is paid for must be known by now, and the rest must not be, or
        // asking again would prove nothing.
        EXPECT_EQ(isKnown(), isPaidFor);
        if (!isPaidFor) ask();
        game.Until(isKnown);
    }
}

} // namespace

// He leaves during a battle, which then ends while he is signed out. The client must take over the
// service's numbers and not add the outcome a second time.
TEST(SigningInAgain, FindsTheBattleThatEndedMeanwhileCountedOnce) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::Begin(game, 201);
    WholeBattle::Destroy(game, *WholeBattle::AnyEnemy(), *BattleManager::Instance->PlayerGameTank());
    const std::int32_t before = PlayerData::Instance().Info()->cups();
    game.Restart();
    AtTheService(game, BattleOver);
    game.Frames(2 * Engine::kFramesPerSecond);
    game.EnterHall();
    game.Frames(2 * Engine::kFramesPerSecond);
    ExpectSamePicture(game);
    // If the cups hadn't changed, the comparison above would hold even for a battle that was never
    // counted.
    EXPECT_NE(PlayerData::Instance().Info()->cups(), before) << "there was nothing to count";
}

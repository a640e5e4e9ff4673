// Two players and what ties them. Each act is done by either of them, and afterwards the player's screens
// show what the service knows: the one that is open at once, and again when it is opened anew.

#include "engine/core/Format.h"
#include "fixtures/WholeClient.h"
#include "localworld/world/Topics.h"
#include "proto/friend.pb.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"

using LocalWorld::Make;

namespace {

constexpr std::int64_t kOtto = 20'001;

// `own` stays 0 until the test has entered the hall, so no act that names the player may run
// before that.
struct Sides {
    WholeClient game;
    std::int64_t own = 0;

    // Otto, the other player, has no client: the service is told what he does.
    template <class T, class Fill>
    void Otto(const char* command, Fill fill) {
        As<T>(kOtto, command, fill);
    }
    template <class T, class Fill>
    void As(std::int64_t who, const char* command, Fill fill) {
        // The inner function holds `who`, `command` and `fill` by reference, so this relies on
        // OnServer having run it by the time it returns.
        game.OnServer([&](LocalWorld::World& world) { world.Act(world.Of(who), command, Make<T>(fill)); });
    }
    bool Shows(const std::string& widget) { return game.Sees(widget); }
    // A widget that isn't there reads as empty text instead of failing, so a vanished badge or
    // seat can be compared like any other. The texts built from the service's knowledge leave the
    // same places empty.
    std::string Text(const std::string& widget) { return Shows(widget) ? game.TextOf(widget) : ""; }
};

struct Act {
    const char* name;
    void (*act)(Sides& sides);
};

// One tie is one run of the test. `shown` and `known` have to build the same sentence letter by
// letter, separators included, so a change to one needs the same change in the other. The acts
// build on each other: each starts from what the one before has left.
struct Tie {
    const char* name;
    const char* open; // the way from the hall to the screen
    std::string (*shown)(Sides& sides);
    std::string (*known)(LocalWorld::World& world, LocalWorld::Player& own, LocalWorld::Player& other);
    std::vector<Act> acts;
};

// GoogleTest finds this by its name and argument types when it prints the parameter; without it
// the bytes of the struct would be printed.
void PrintTo(const Tie& tie, std::ostream* out) { *out << tie.name; }

// --- friends

void OttoAsks(Sides& sides) {
    sides.Otto<Pb::SendInvitationRequest>("Friend.SendInvitation",
                                          [&](auto& request) { request.set_player_id(sides.own); });
}
void OttoAccepts(Sides& sides) {
    sides.Otto<Pb::HandleInvitationRequest>("Friend.HandleInvitation", [&](auto& request) {
        request.set_player_id(sides.own);
        request.set_type(Pb::Accept);
    });
}
void OttoEndsIt(Sides& sides) {
    sides.Otto<Pb::RemoveFriendRequest>("Friend.RemoveFriend",
                                        [&](auto& request) { request.set_player_id(sides.own); });
}
void Ask(Sides&) { ServiceUtil::SendInvitation(kOtto, Pb::Team); }
void Accept(Sides&) { ServiceUtil::SendHandleInvitation(kOtto, Pb::Accept); }

std::string FriendsShown(Sides& sides) {
    return sides.Text("\"Friends */100\"") + ", requests " + sides.Text("requests/*/label");
}
std::string FriendsKnown(LocalWorld::World&, LocalWorld::Player& own, LocalWorld::Player&) {
    const int requests = own.friends.recv_invitations_size();
    // The count is one above the stored friends, and no requests give an empty text, since a
    // missing label reads as one. One friend and no request make "Friends 2/100, requests "; no
    // friend and one request make "Friends 1/100, requests 1".
    return Engine::Format("Friends {0}/100, requests {1}", own.friends.friends_size() + 1,
                          requests == 0 ? "" : std::to_string(requests));
}

// --- a team

Ptr<Pb::PbPlayerProfile> Card(std::int64_t id) {
    return Make<Pb::PbPlayerProfile>([&](auto& card) { card.set_id(id); });
}
void OttoInvites(Sides& sides) {
    sides.Otto<Pb::CreateTeamRequest>("Team.Create", [&](auto& request) {
        request.mutable_model()->set_model_slot_id(1);
        request.mutable_model()->set_battle_id(201);
        *request.mutable_invitation()->mutable_player() = *Card(sides.own);
    });
}
void Agree(Sides& sides) { sides.game.Play("tap Agree"); }
void OttoLeaves(Sides& sides) {
    sides.Otto<Pb::PbInt64>("Team.Leave", [](auto&) {});
}
void Invite(Sides& sides) {
    const auto invitation = MakePtr<Pb::PbTeamInvitation>();
    *invitation->mutable_player() = *Card(kOtto);
    invitation->mutable_player()->set_name("Otto");
    Pb::PbTeamModle mode;
    mode.set_model_slot_id(1);
    mode.set_battle_id(201);
    Pb::PbTeamMember leader;
    leader.set_id(sides.own);
    ServiceUtil::CreateTeam(mode, invitation, leader);
}
void OttoGoes(Sides& sides) {
    sides.game.OnServer([](LocalWorld::World& world) { LocalWorld::Leave(world, world.Of(kOtto)); });
}
void OttoComes(Sides& sides) {
    sides.game.OnServer([](LocalWorld::World& world) {
        world.Of(kOtto).Info().set_status(static_cast<std::int32_t>(PlayerStatus::Online));
    });
}
void Leave(Sides&) { ServiceUtil::LeaveTeam(); }
void Apply(Sides&) { ServiceUtil::ApplyTeamJoin(kOtto, "Otto", 0, 0, 0); }

std::string TeamShown(Sides& sides) {
    std::string seats = sides.Shows("leave") ? "in a team" : "alone";
    for (const char* const seat : {"0", "1"}) {
        // What a seat doesn't show adds nothing. With Otto in seat 0 and nobody in seat 1 the
        // result is "in a team, Otto, ".
        seats += ", " + sides.Text(std::string("title") + seat + "/*/player");
        seats += sides.Text(std::string("asked") + seat + "/state");
    }
    return seats;
}
std::string TeamKnown(LocalWorld::World& world, LocalWorld::Player& own, LocalWorld::Player& other) {
    const auto team = world.teams.find(own.data.info().joined_team().team_id());
    const auto his = world.teams.find(other.data.info().joined_team().team_id());
    // Without a team the id finds nothing here. Then the only thing to tell is an application to
    // Otto's team, and `his` is checked before it is looked into, since Otto may have none either.
    if (team == world.teams.end()) {
        const bool applies = his != world.teams.end() && his->second.applicants.contains(own.Id());
        return std::string("alone, ") + (applies ? "Application sent" : "") + ", ";
    }
    // `team` is a real entry by now, so the two are equal only when both players are in the same
    // team. Being a mate goes before being invited, and the last ", " stands for seat 1, which no
    // act fills.
    const bool isMate = team == his;
    return std::string("in a team, ") +
           (isMate                                 ? "Otto"
            : team->second.invited.contains(kOtto) ? "Invited"
                                                   : "") +
           ", ";
}

// --- an army group

void OttoJoins(Sides& sides) {
    // The group is taken from the client's data in the capture, before the request is filled in on
    // the service's side.
    sides.Otto<Pb::ApplyJoinGroupRequest>(
        "Group.ApplyJoinGroup",
        [group = PlayerData::Instance().GroupId()](auto& request) { request.set_group_id(group); });
}
void Appoint(Sides& sides, std::int64_t who, std::int32_t role) {
    // The appointment is made in the leader's name, so his id is looked up first. That lookup is
    // over before As starts, which calls OnServer itself.
    std::int64_t leader = 0;
    sides.game.OnServer([&](LocalWorld::World& world) {
        leader = world.groups.at(world.Of(sides.own).data.info().joined_group().group_id()).info.leader_id();
    });
    sides.As<Pb::AppointGroupMemberRequest>(leader, "Group.AppointGroupMember", [&](auto& request) {
        request.set_type(Pb::Promotion);
        request.set_member_id(who);
        request.set_role(role);
    });
}
void BecomeDeputy(Sides& sides) { Appoint(sides, sides.own, Pb::DeputyLeader); }
void BecomeMember(Sides& sides) { Appoint(sides, sides.own, Pb::Member); }
// Goes out in the player's own name, so in the list he rises to deputy before it.
void Kick(Sides&) { ServiceUtil::KickGroupMember(kOtto); }
void OttoQuits(Sides& sides) {
    sides.Otto<Pb::PbInt64>("Group.QuitGroup", [](auto&) {});
}

std::string GroupShown(Sides& sides) {
    return sides.Text("member/label") + (sides.Shows("setting") ? ", settings" : "");
}
std::string GroupKnown(LocalWorld::World& world, LocalWorld::Player& own, LocalWorld::Player&) {
    const Pb::PbPlayerGroup& joined = own.data.info().joined_group();
    // Roles up to DeputyLeader in number see the settings. `at` throws for an unknown id, so the
    // player has to stay in his group throughout.
    return Engine::Format("Members {0}/30", world.groups.at(joined.group_id()).members.size()) +
           (joined.role() <= Pb::DeputyLeader ? ", settings" : "");
}

// The order of the acts matters: a request has to be there before it can be accepted, and a
// friendship before it can end. The team needs no tap, as its seats are in the hall itself, and
// free1 can be waited for each time because nobody takes seat 1.
const Tie kTies[] = {
    {"Friends",
     "tap Friend \n wait \"Friends */100\"",
     FriendsShown,
     FriendsKnown,
     {{"Otto asks", OttoAsks},
      {"he is accepted", Accept},
      {"Otto ends it", OttoEndsIt},
      {"he is asked", Ask},
      {"he asks, too", OttoAsks},
      {"Otto accepts", OttoAccepts},
      {"Otto ends it again", OttoEndsIt},
      {"he is asked once more", Ask},
      {"and accepts", OttoAccepts}}},
    {"Team",
     "wait free1",
     TeamShown,
     TeamKnown,
     {{"Otto invites", OttoInvites},
      {"he is accepted", Agree},
      {"Otto leaves", OttoLeaves},
      {"he is invited", Invite},
      {"Otto goes offline", OttoGoes},
      {"he comes back", OttoComes},
      {"the team is left", Leave},
      {"Otto has a team", OttoInvites},
      {"he is asked for a place", Apply},
      {"Otto leaves it", OttoLeaves}}},
    {"ArmyGroup",
     "tap Social \n wait members",
     GroupShown,
     GroupKnown,
     {{"Otto joins", OttoJoins},
      {"the player rises", BecomeDeputy},
      {"Otto is sent away", Kick},
      {"Otto joins again", OttoJoins},
      {"the player falls", BecomeMember},
      {"Otto quits", OttoQuits}}},
};

class BothSides : public testing::TestWithParam<Tie> {};

// The tie's name becomes part of the test's name, so it has to be unique and may hold only
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, BothSides, testing::ValuesIn(kTies),
                         [](const auto& each) { return std::string(each.param.name); });

} // namespace

TEST_P(BothSides, SeeTheSameAfterEachAct) {
    const Tie& tie = GetParam();
    Sides sides;
    WholeClient& game = sides.game;
    game.EnterHall();
    sides.own = PlayerData::OwnId();
    game.OnServer([&](LocalWorld::World& world) {
        world.Of(kOtto).Info().set_name("Otto");
        LocalWorld::Player& own = world.Of(sides.own);
        LocalWorld::Group& group = world.groups.at(own.data.info().joined_group().group_id());
        // Open to all and with no cups asked for, so that Otto's application alone can make him a
        // member.
        group.info.set_status(Pb::FreeAccession);
        group.info.set_member_cups(0);
    });
    OttoComes(sides);
    game.Play(tie.open);
    for (const Act& act : tie.acts) {
        SCOPED_TRACE(act.name);
        act.act(sides);
        game.Play("wait 0.7");
        std::string known;
        const auto ask = [&](LocalWorld::World& world) {
            known = tie.known(world, world.Of(sides.own), world.Of(kOtto));
        };
        // Asked once, after the wait, and used for both comparisons: opening the screen anew must
        // not change the answer.
        game.OnServer(ask);
        EXPECT_EQ(tie.shown(sides), known) << "at once";
        // The hall has no home button to tap, so for the team only the wait in `open` is repeated.
        if (game.Sees("panel/home")) game.Play("tap panel/home \n wait ways");
        game.Play(tie.open);
        game.Play("wait 0.3");
        EXPECT_EQ(tie.shown(sides), known) << "opened anew";
    }
}

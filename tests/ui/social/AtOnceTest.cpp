// Three players in their halls. Two or three of them do something in the same moment, each what his own
// screens offer him, and nobody has heard of the others yet. Afterwards each knows what the service knows.

#include <cstdlib>
#include <random>

#include "fixtures/SamePicture.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "session/player/FriendData.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/Own.h"
#include "session/player/group/GroupData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"

using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;

namespace {

// Teams and single players use the same battle, in Invite as well as in OfferQueue.
constexpr std::int32_t kHunt = 201;

// The words go into the trace of a failed round. The act runs later than the code that offers it,
// so it has to hold copies of its locals; references are kept only to data that outlives the list.
struct Choice {
    std::string what;
    std::function<void()> act;
};
using Choices = std::vector<Choice>;

// --- What the screens of this client offer him now ---

void OfferAnswers(Choices& choices) {
    TeamData& team = Own::Team();
    // Requests for a place come before invitations, and only the first of a list can be answered.
    // While a request waits, no invitation is offered.
    if (!team.PlayerProfiles().empty()) {
        const std::int64_t who = team.PlayerProfiles().front()->id();
        // Agreeing stands in the list twice, so it's drawn twice as often as refusing. More teams
        // come about that way.
        for (const bool agrees : {true, true, false})
            choices.push_back({agrees ? "lets in" : "keeps out", [=, &team] {
                                   // The answer is sent first, then the request is taken off the
                                   // player's own list, which would otherwise offer it again.
                                   ServiceUtil::HandleTeamApplicaton(who, agrees);
                                   team.RemoveTeamApplication(who);
                               }});
    } else if (!team.InvitaList().empty()) {
        const std::int64_t who = team.InvitaList().front()->id();
        // The inner lambda copies who and send, since both are gone by the time the choice is
        // made. Only the team is held by reference.
        const auto answer = [&](const char* what, auto send) {
            choices.push_back({what, [=, &team] {
                                   send(who);
                                   team.RemoveInvitation(who);
                               }});
        };
        // Twice for the weight, as with the requests above: two chances to accept against one to
        // decline.
        for (int i = 0; i < 2; ++i)
            answer("accepts", [](std::int64_t who) {
                ServiceUtil::AgreeTeamInvitation(who, PlayerData::Instance().Data->equiped_tank());
            });
        answer("declines", [](std::int64_t who) { ServiceUtil::RefuseTeamInvitation(who, false); });
    }
}

void Invite(const Pb::PlayerInfo& who) {
    // Whoever is in a team sends a plain invitation. Otherwise the team is founded first, and the
    // invitation travels with that call.
    if (Own::IsInTeam()) {
        ServiceUtil::SendTeamInvitation(who.id(), who.name(), 0, who.avatar(), who.cups());
        return;
    }
    const auto invitation = MakePtr<Pb::PbTeamInvitation>();
    invitation->mutable_player()->set_id(who.id());
    invitation->mutable_player()->set_name(who.name());
    Pb::PbTeamModle mode;
    mode.set_model_slot_id(1);
    mode.set_battle_id(kHunt);
    Pb::PbTeamMember self;
    self.set_id(PlayerData::OwnId());
    ServiceUtil::CreateTeam(mode, invitation, self);
}

void OfferTeam(Choices& choices, std::int64_t other) {
    const TeamData& team = Own::Team();
    const auto& players = PlayerData::Instance().LinkedPlayerMgr->OnlinePlayers;
    const Ptr<Pb::PlayerInfo>* const found = players.Find(other);
    // There has to be room for one more among three, and open invitations take up places too: two
    // members and one open invitation make 3, so nobody else is offered a place. A player who
    // waits for an answer to his own request doesn't invite or ask either.
    const bool isFree = team.ApplyList().empty() && !team.CheckInciteIdIsInclude(other) &&
                        team.teamMembers().size() + team.InvilistList().size() <= 2;
    // For someone already in the team there is only sending away, and only for the leader. Anyone
    // else gets nothing from this chain.
    if (team.GetPbTeamMember(other)) {
        if (team.IsLeader()) choices.push_back({"sends away", [=] { ServiceUtil::KickTeamMember(other); }});
    } else if (found && isFree) {
        const Ptr<Pb::PlayerInfo>& player = *found;
        // Who is in no team can be invited, by a leader or by someone without a team. Who is in
        // one with fewer than three can be asked for a place, but only by a player with no team
        // and no open invitations.
        if (!player->has_joined_team() && (team.teamMembers().empty() || team.IsLeader()))
            choices.push_back({"invites", [=] { Invite(*player); }});
        else if (player->has_joined_team() && player->joined_team().member_count() < 3 &&
                 team.teamMembers().empty() && team.InvilistList().empty())
            choices.push_back({"asks for a place", [=] { ServiceUtil::ApplyTeamJoin(other, "", 0, 0, 0); }});
    }
    // These two stand outside the chain above, because an open invitation or request can be
    // withdrawn whatever else has happened to the other player since.
    if (team.CheckInciteIdIsInclude(other))
        choices.push_back({"takes the invitation back", [=] { ServiceUtil::CancelTeamInvitation(other); }});
    if (team.CheckIsIncludeId(other))
        choices.push_back({"needs no place", [=] { ServiceUtil::CancelTeamApplicaton(other); }});
}

void OfferFriendship(Choices& choices, std::int64_t other) {
    const FriendData& friends = *PlayerData::Instance().FriendData;
    // Four states: friends, asked by the other, not asked yet, and already asked. The last one
    // offers nothing until an answer comes.
    if (friends.IsFriend(other)) {
        choices.push_back({"ends the friendship", [=] { ServiceUtil::SendRemoveFriend(other); }});
    } else if (friends.CheckPlayerIsInFriendInvitation(other)) {
        for (const auto answer : {Pb::Accept, Pb::Reject})
            choices.push_back({answer == Pb::Accept ? "makes friends" : "wants no friend",
                               [=] { ServiceUtil::SendHandleInvitation(other, answer); }});
    } else if (!friends.IsAddInRequest(other)) {
        choices.push_back({"asks to be friends", [=] { ServiceUtil::SendInvitation(other, Pb::Team); }});
    }
}

void OfferGroup(Choices& choices, std::int64_t other) {
    const PlayerData& own = PlayerData::Instance();
    const Ptr<Pb::PlayerInfo> self = own.Info();
    GroupData& group = *own.GroupData;
    // Without a group he can apply to the other's or found one. Act calls this once for each of
    // the two others, so founding is in the list twice, and so is leaving further down.
    if (!self->has_joined_group()) {
        const Ptr<Pb::PlayerInfo> record = own.FriendData->GetPlayerInfoByPlayerId(other);
        const std::int64_t his = record ? record->joined_group().group_id() : 0;
        // An id of 0 means that the other has no group or isn't known here. A group that has been
        // applied to already isn't offered again.
        if (his && !group.CheckIsEnterGroup(his))
            choices.push_back({"applies to the group", [=] {
                                   // The application is noted in the player's own data only if the
                                   // service took it. After a refusal it can be offered again.
                                   if (ServiceUtil::ApplyJoinGroup(his, "")) {
                                       const auto applied = MakePtr<Pb::Longs>();
                                       applied->add_values(his);
                                       PlayerData::Instance().GroupData->SetGroupApplyIdList(applied);
                                   }
                               }});
        const std::string name = "Group " + std::to_string(OnlineManager::ServerNowTimestamp());
        choices.push_back(
            {"founds a group", [=] { ServiceUtil::CreateGroup(name, 120001, "", Pb::FreeAccession, 0); }});
        return;
    }
    const std::int64_t id = own.GroupId();
    const std::int32_t role = self->joined_group().role();
    // A leader can leave only when nobody else is in the group.
    if (role != Pb::Leader || group.GetGroupPlayerIds().size() == 1)
        choices.push_back({"leaves the group", [=] { ServiceUtil::QuitGroup(id); }});
    const Ptr<Pb::PlayerInfo> member = group.GetPlayerInfobyId(other);
    // A smaller number is a higher rank. Only the leader and the deputies get past this, and only
    // towards members of a lower rank than their own.
    if (!member || role > Pb::DeputyLeader || member->joined_group().role() <= role) return;
    choices.push_back({"bans from the group", [=] { ServiceUtil::KickGroupMember(other); }});
    // One rank up at a time. If that would make the member a leader, the promotion isn't offered.
    const std::int32_t higher = member->joined_group().role() - 1;
    if (higher > Pb::Leader)
        choices.push_back(
            {"promotes", [=] { ServiceUtil::AppointGroupMember(Pb::Promotion, id, other, higher); }});
}

void OfferQueue(Choices& choices) {
    TeamData& team = Own::Team();
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    // In the queue, leaving it is the only thing offered here. Act skips the offers about other
    // players then as well.
    if (menus.CheckUIActive(MenuType::MatchUI)) {
        // The flag is cleared before the menu changes. Whether a team or a single player leaves is
        // asked when the choice is carried out.
        choices.push_back({"leaves the queue", [&] {
                               team.isQueued = false;
                               Own::IsInTeam() ? ServiceUtil::TeamDequeue() : ServiceUtil::Dequeue();
                               menus.ChangeToMainTabMenu(MainTabMenu::Main);
                           }});
    } else if (Own::IsInTeam()) {
        // The number is the new status to send. Someone who isn't ready gets the choice twice (0
        // and 1), someone who is ready gets it once, so teams tend towards being ready.
        const std::int32_t ready = team.IsReady() ? 0 : 1;
        for (int i = 0; i <= ready; ++i)
            choices.push_back(
                {ready ? "gets ready" : "isn't ready", [=] { ServiceUtil::SetTeamStatus(ready); }});
        choices.push_back({"leaves the team", [] { ServiceUtil::LeaveTeam(); }});
    } else {
        // BattleId is set before the change to MatchUI, so it's right when that menu opens. The
        // request to the service comes last.
        choices.push_back({"queues", [&] {
                               PlayerData::Instance().BattleId = kHunt;
                               menus.ChangeToMainTabMenu(MainTabMenu::MatchUI);
                               ServiceUtil::Queue(1, kHunt);
                           }});
    }
}

// --- What ties him to another one, as he knows it and as the service does ---

std::string Words(std::initializer_list<std::pair<const char*, bool>> ties) {
    // Both sides are compared as text, so KnownTies and TiesAtTheService have to use the same
    // words in the same order. A new tie has to be added to both.
    std::string words;
    for (const auto& [word, is] : ties)
        if (is) words += std::string(word) + ", ";
    return words;
}

// True if the map has an entry for from and it points to to. A missing entry is simply false, and
// the map isn't changed by asking.
template <class Map>
bool Leads(const Map& map, std::int64_t from, std::int64_t to) {
    const auto found = map.find(from);
    return found != map.end() && found->second == to;
}

// What the client believes, read from its own data. It has to run inside Do of the player in
// question, as Own and PlayerData stand for whoever is acting.
std::string KnownTies(std::int64_t other) {
    const TeamData& team = Own::Team();
    const auto has = [&](const auto& list) {
        return std::ranges::any_of(list, [&](const auto& each) { return each->id() == other; });
    };
    const PlayerData& own = PlayerData::Instance();
    return Words({{"friendship asked for", own.FriendData->IsAddInRequest(other)},
                  {"invited", team.CheckInciteIdIsInclude(other)},
                  {"invited by him", has(team.InvitaList())},
                  {"asked for a place", team.CheckIsIncludeId(other)},
                  {"asked by him", has(team.PlayerProfiles())},
                  {"he is ready", team.MemberState(other)},
                  {"in his group", !!own.GroupData->GetPlayerInfobyId(other)}});
}

// The same ties from the tables of the service, seen from own towards other.
std::string TiesAtTheService(LocalWorld::World& world, std::int64_t own, std::int64_t other) {
    const auto teamOf = [&](std::int64_t who) {
        // A player whose team isn't in the world gets an empty Team. It has no members, guests or
        // applicants, so all ties that come from a team are false.
        const auto team = world.teams.find(world.Of(who).data.info().joined_team().team_id());
        return team == world.teams.end() ? LocalWorld::Team() : team->second;
    };
    const auto groupOf = [&](std::int64_t who) {
        return world.Of(who).data.info().joined_group().group_id();
    };
    const LocalWorld::Team ours = teamOf(own), his = teamOf(other);
    const auto& asked = world.Of(own).friends.send_invitations();
    const auto& members = ours.team.members();
    // In invited the key is the guest and the value is who invited him; in applicants the key is
    // who asks and the value is who was asked. If Ann has invited Bob, ours.invited leads from Bob
    // to Ann as Ann sees it, and for Bob the same entry is found in his.invited. Two players
    // without a group both have the id 0, which must not count as sharing one.
    return Words({{"friendship asked for", std::ranges::find(asked, other) != asked.end()},
                  {"invited", Leads(ours.invited, other, own)},
                  {"invited by him", Leads(his.invited, own, other)},
                  {"asked for a place", Leads(his.applicants, own, other)},
                  {"asked by him", Leads(ours.applicants, other, own)},
                  {"he is ready",
                   std::ranges::any_of(
                       members, [&](const auto& each) { return each.id() == other && each.is_ready(); })},
                  {"in his group", groupOf(own) != 0 && groupOf(own) == groupOf(other)}});
}

// Three clients on one service, with Ann's as the one that the others join. Act lets one of them
// do something at random, and ids, players and names share the same order, so one index stands for
// the same player in all three.
class AtOnce : public testing::Test {
protected:
    // By default nobody finds a battle.
    explicit AtOnce(std::string sql = "UPDATE mode_rooms SET timeout = 3600000")
        : ann({.sql = std::move(sql)}) {
        // The same seed gives the same draws, so AT_ONCE_SEED can bring back a run or try another
        // one. Without it the seed is 1.
        const char* const seed = std::getenv("AT_ONCE_SEED");
        random.seed(seed ? std::stoul(seed) : 1);
        ann.EnterHall();
        for (WholeClient* const client : {&bob, &cyd}) {
            client->EnterHall();
            ids.push_back(client->Do(&PlayerData::OwnId));
        }
        // Ann's id goes to the front, as Bob's and Cyd's are already in the list. Without this the
        // indexes of ids and players would not match.
        ids.insert(ids.begin(), ann.Do(&PlayerData::OwnId));
    }

    // Lets the player do something that he is offered, and says what; empty when there is nothing.
    std::string Act(std::size_t who) {
        // Everything runs inside Do, where the singletons belong to this player. The choices are
        // collected and the draw is made in the same call, so he acts on what his screens offer at
        // that moment.
        return players[who]->Do([&]() -> std::string {
            Choices choices;
            OfferAnswers(choices);
            OfferQueue(choices);
            if (!MainUIMenuManager::Instance().CheckUIActive(MenuType::MatchUI))
                for (const std::int64_t other : ids) {
                    if (other == ids[who]) continue;
                    OfferTeam(choices, other);
                    OfferFriendship(choices, other);
                    OfferGroup(choices, other);
                }
            if (choices.empty()) return "";
            const Choice& choice = choices[random() % choices.size()];
            choice.act();
            return names[who] + (" " + choice.what);
        });
    }

    // Has to stand before bob and cyd, which take its address when they are made. Members are
    // destroyed in reverse order, so ann also outlives them.
    WholeClient ann;
    WholeClient bob{{.with = &ann}}, cyd{{.with = &ann}};
    WholeClient* const players[3] = {&ann, &bob, &cyd};
    static constexpr const char* names[] = {"Ann", "Bob", "Cyd"};
    std::vector<std::int64_t> ids;
    // The standard fixes the sequence of this generator, and the draws are taken with % and not
    // through a distribution, whose results may differ between libraries.
    std::minstd_rand random{1};
};

// A battle is found after a second here instead of an hour, so a team can be sent off while a
// third player is still joining.
class LateMate : public AtOnce {
protected:
    LateMate() : AtOnce("UPDATE mode_rooms SET timeout = 1000") {}

    // The battle that the service has for him; 0 for none.
    std::int64_t BattleOf(std::size_t who) {
        std::int64_t battle = 0;
        ann.OnServer([&](LocalWorld::World& world) {
            // gameGo holds a compressed message with the battle. While it's empty there is nothing
            // to unpack, and the answer stays 0.
            const std::string& go = world.Of(ids[who]).gameGo;
            if (!go.empty())
                battle = Protobuf::Deserialize<Pb::GameGo>(Util::DecompressBytes(go))
                             ->channel()
                             .battle_instance_id();
        });
        return battle;
    }
};

} // namespace

// Ann and Bob queue, and find a battle in a second. About then Cyd accepts their invitation, while Ann may
// leave or all lines are cut. Either those two fight now, or all three together when they are ready.
TEST_F(LateMate, FightsWithTheOthersOrAfterThem) {
    const auto get = [&](std::size_t who, bool ready) {
        players[who]->Do([&] { ServiceUtil::SetTeamStatus(ready); });
    };
    // Waits until the invitation has reached this player, then accepts it with the tank he has
    // equipped and takes it off his list.
    const auto accept = [&](std::size_t who) {
        ann.Until([&] { return players[who]->Do([] { return !Own::Team().InvitaList().empty(); }); });
        players[who]->Do([&] {
            ServiceUtil::AgreeTeamInvitation(ids[0], PlayerData::Instance().Data->equiped_tank());
            Own::Team().RemoveInvitation(ids[0]);
        });
    };
    // Called outside Do, so it's Ann who invites. The id is all she needs of the guest here.
    const auto invite = [&](std::size_t who) {
        Pb::PlayerInfo guest;
        guest.set_id(ids[who]);
        Invite(guest);
    };
    invite(1);
    accept(1);
    // The second invitation has to wait for this. The first one founds the team, and the next
    // should go out from the team that Bob has joined.
    ann.Until([] { return Own::Team().teamMembers().size() == 2; });
    invite(2);
    ann.Frames(30);
    get(0, true);
    get(1, true);
    // A delay of 0 to 199 ms and a wait of 0 to 89 frames move Cyd's answer to before, during or
    // after the moment when the battle is found.
    ann.GameService().Delay(std::chrono::milliseconds(random() % 200));
    ann.Frames(static_cast<int>(random() % 90));
    accept(2);
    // 1 makes Ann leave the queue and 2 cuts the lines. 0 and 3 do nothing, so half of the draws
    // go undisturbed.
    const int trouble = static_cast<int>(random() % 4);
    ann.Frames(static_cast<int>(random() % 4));
    // Ann can leave only while she is in the queue, so with 1 drawn nothing happens if she isn't
    // or is no longer there.
    if (trouble == 1 && MainUIMenuManager::Instance().CheckUIActive(MenuType::MatchUI)) {
        Own::Team().isQueued = false;
        ServiceUtil::TeamDequeue();
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Main);
    }
    if (trouble == 2) ann.GameService().Cut();
    ann.Frames(600);
    SCOPED_TRACE(trouble);
    // Also holds when neither has a battle. What must not happen is that only one of them is sent
    // off, or that Cyd is sent with them.
    EXPECT_EQ(BattleOf(0), BattleOf(1));
    EXPECT_EQ(BattleOf(2), 0);
    const bool fights = BattleOf(0) != 0;
    for (std::size_t who = 0; who < 3; ++who) {
        SCOPED_TRACE(names[who]);
        players[who]->Do([&] {
            const std::string scene = Engine::World::Current().GetScenes().ActiveName();
            // Cyd is in the hall in either case, and the other two are there only if they don't
            // fight. The team has to count three members for everyone, those in battle included.
            EXPECT_EQ(scene == "MainUIScene", who == 2 || !fights) << scene;
            EXPECT_EQ(Own::Team().teamMembers().size(), 3u);
            if (scene == "MainUIScene") ExpectSamePicture(*players[who]);
        });
    }
    std::cout << "trouble " << trouble << (fights ? ", they fight" : ", they wait") << std::endl;
    if (fights) return;
    // Some may still be ready from before, and only the others are asked to get ready. Then all
    // three have to land in the same battle.
    for (std::size_t who = 0; who < 3; ++who)
        if (!players[who]->Do([] { return Own::Team().IsReady(); })) get(who, true);
    ann.Until([&] { return BattleOf(2) != 0; });
    EXPECT_EQ(BattleOf(0), BattleOf(2));
    EXPECT_EQ(BattleOf(1), BattleOf(2));
}

TEST_F(AtOnce, PlayersDoWhatTheirScreensOffer) {
    const char* const rounds = std::getenv("AT_ONCE_ROUNDS");
    // Longer than the few frames between two acts are meant to last, so that the second player
    // acts before he has heard of the first.
    ann.GameService().Delay(200ms);
    std::string before;
    // Stops after the first round that fails, since later rounds would start from a state that is
    // already wrong.
    for (int round = rounds ? std::stoi(rounds) : 40; round > 0 && !HasFailure(); --round) {
        std::string now;
        // Goes round from a random player: with first = 2 the order is Cyd, Ann, Bob. The third
        // one acts in only half of the rounds.
        for (std::size_t i = 0, first = random() % 3; i < 3; ++i) {
            if (i == 2 && random() % 2 == 0) break;
            now += Act((first + i) % 3) + ", ";
            ann.Frames(static_cast<int>(random() % 4));
        }
        // Time for the answers and the news to reach everyone before the comparison.
        ann.Frames(60);
        // The round before is named too, as a failure may have its cause there.
        SCOPED_TRACE(before + "then " + now);
        for (std::size_t who = 0; who < 3; ++who) {
            SCOPED_TRACE(names[who]);
            players[who]->Do([&] {
                ExpectSamePicture(*players[who]);
                for (const std::int64_t other : ids) {
                    std::string known;
                    // The ties at the service are fetched for each pair and each direction, as
                    // most of them look different from the other side. A player's tie to himself
                    // isn't compared.
                    ann.OnServer(
                        [&](LocalWorld::World& world) { known = TiesAtTheService(world, ids[who], other); });
                    if (other != ids[who]) EXPECT_EQ(KnownTies(other), known) << other;
                }
            });
        }
        before = now;
    }
}

/*
 * Checks how the residents, characters that the world plays itself, behave towards a real player.
 * A test enters a guest, sends what a client would, moves the clock so that the residents can act,
 * and then reads the pushes or the world's own state. Their answers come with a delay, so one
 * looked for without such a wait would be missing.
 */
#include "localworld/world/Residents.h"

#include <cctype>

#include "foundation/util/Protobuf.h"
#include "localworld/fixture/WorldTest.h"
#include "proto/rank.pb.h"

using LocalWorld::firstResident;
using LocalWorld::IsResident;
using namespace std::chrono_literals;

namespace {

constexpr std::int64_t kMarta = firstResident;
constexpr std::int64_t kTom = firstResident + 1;
// Stands for a resident who can't come: inviting him to a team must fail, where Marta and Tom
// join.
constexpr std::int64_t kInBattle = firstResident + 4;

class ResidentsTest : public WorldTest {
protected:
    // Waits long enough for the residents to take a few steps.
    void GiveThemTime() {
        // An answer such as the one to a friend's invitation takes a full second, so three waits
        // leave room for a few steps that follow from each other.
        for (int i = 0; i < 3; ++i)
            Wait(1s);
    }
    // Copies the info out while the world holds the player for the callback. The result is a
    // snapshot, so call it again after each wait.
    Pb::PlayerInfo InfoOf(std::int64_t id) {
        Pb::PlayerInfo info;
        With(id, [&](auto& player) { info = player.Info(); });
        return info;
    }
};

} // namespace

TEST_F(ResidentsTest, FillEveryBoardInEverySeason) {
    const auto ann = Enter(1, LocalWorld::PlayerKind::Veteran);
    const std::int64_t group = InfoOf(1).joined_group().group_id();
    const auto members = ann->Ask<Pb::PbGroup>("Group.GetGroupDetail", Int64(group));
    const auto& game = *BaseConfigManager::Instance();
    for (const std::int32_t season : {2, 3}) {
        for (const auto data : {Pb::PlayerCups, Pb::PlayerBattlePass, Pb::GroupCups, Pb::TankCups})
            for (const auto among : {Pb::GlobalType, Pb::GroupType})
                for (const Ptr<TankPrototype>& tank : *game.TankTree) {
                    // Groups are ranked among all groups but not within one, so this pair is left
                    // out and seven boards remain for each tank.
                    if (data == Pb::GroupCups && among != Pb::GlobalType) continue;
                    const auto request = MakePtr<Pb::RankRequest>();
                    request->set_rank_id(game.RankConfigMgr->GetRankId(data, among, Pb::SeasonType));
                    request->add_params(season);
                    request->add_params(tank->Id);
                    // Ann's own id is left out, so that the row wanted on a group's board must
                    // come from a resident and not from her.
                    for (const Pb::PlayerInfo& member : members->members())
                        if (IsResident(member.id())) request->add_ids(member.id());
                    EXPECT_GE(ann->Ask<Pb::RankResponse>("Rank.GetRank", request)->r_datas_size(),
                              among == Pb::GlobalType ? 3 : 1)
                        << "board " << request->rank_id() << ", tank " << tank->Id << ", season " << season;
                }
        const auto profile = ann->Ask<Pb::PlayerProfile>("Player.GetPlayerProfile", Int64(kMarta));
        EXPECT_EQ(profile->basic_info().info().season_id(), season) << "clients show no cups of another";
        EXPECT_EQ(profile->basic_info().info().cups(), 3120);
        // 56 days lead from season 2 to season 3, so the second round asks the same of a season
        // that has just turned.
        Wait(24h * 56);
    }
}

TEST_F(ResidentsTest, AreFoundAndBecomeFriends) {
    const auto ann = Enter(10'001);
    const auto bob = Enter(10'002);
    const auto recommended = ann->Ask<Pb::RecommendFriendResponse>("Friend.GetRecommend");
    ASSERT_EQ(recommended->players_size(), 10);
    EXPECT_EQ(Protobuf::Deserialize<Pb::PlayerInfo>(recommended->players(0).player())->id(), 10'002)
        << "players come first";
    const auto found = ann->Ask<Pb::SearchPlayerResponse>(
        "Player.Search", Make<Pb::SearchPlayerRequest>([](auto& request) { request.set_query("Marta"); }));
    ASSERT_EQ(found->players_size(), 1);

    GiveThemTime();
    ann->Send("Friend.SendInvitation",
              Make<Pb::SendInvitationRequest>([](auto& request) { request.set_player_id(kMarta); }));
    // The answer is due exactly one second after the invitation: nothing at 999 ms, and there with
    // one more millisecond.
    Wait(999ms);
    EXPECT_EQ(ann->PushCount("Friend.NotifyHandleInvitation"), 0u);
    Wait(1ms);
    const auto answer = ann->Pushed<Pb::NotifyHandleInvitation>("Friend.NotifyHandleInvitation");
    EXPECT_EQ(answer->type(), Pb::Accept);
    EXPECT_EQ(answer->player().status(), static_cast<std::int32_t>(PlayerStatus::Online));
    EXPECT_THAT(ann->Ask<Pb::PbFriendData>("Friend.GetFriends")->friends(), testing::ElementsAre(kMarta));
}

TEST_F(ResidentsTest, HaveGroupsWithDoorsOfThreeKinds) {
    const auto groups = Enter(9)->Ask<Pb::PbGroupAbstracts>("Group.GetRecommendGroups");
    // In the order of the recommended groups: the first takes a player at once, the second accepts
    // the application and lets him in a little later, and the third refuses for too few cups and
    // doesn't let him in afterwards either.
    const struct {
        int error;
        bool isInAtOnce, isInLater;
    } doors[] = {{0, true, true}, {0, false, true}, {ErrorCode::ErrCupsInsufficient, false, false}};
    ASSERT_EQ(groups->groups_size(), 3);
    for (int i = 0; i < 3; ++i) {
        EXPECT_GT(groups->groups(i).member_count(), 5);
        const auto apply = MakePtr<Pb::ApplyJoinGroupRequest>();
        apply->set_group_id(groups->groups(i).id());
        // Each group gets a player of its own, 1 to 3, as a joined one couldn't try the next. The
        // guest lives just for this statement, so the second group lets in a player whose guest is
        // already gone.
        EXPECT_EQ(Enter(i + 1)->ErrorOf("Group.ApplyJoinGroup", apply), doors[i].error) << i;
        EXPECT_EQ(InfoOf(i + 1).has_joined_group(), doors[i].isInAtOnce) << i;
        GiveThemTime();
        EXPECT_EQ(InfoOf(i + 1).has_joined_group(), doors[i].isInLater) << i;
    }
}

TEST_F(ResidentsTest, JoinATeamGetReadyAndPlayAgain) {
    const auto ann = Enter(1);
    ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(kMarta));
    ann->Send("Team.SendInvitation", TeamInvitation(kInBattle));
    GiveThemTime();
    EXPECT_EQ(ann->Pushed<Pb::PbTeamMember>("Team.NotifyMemberJoined")->id(), kMarta);
    EXPECT_EQ(ann->Pushed<Pb::TeamInvitationFailed>("Team.NotifyInvitationFailed")->player_id(), kInBattle);
    ann->Send("Team.SendInvitation", TeamInvitation(kTom));
    // The first wait of a round lets the residents get ready, for without them the team wouldn't
    // queue. After Dequeue they must get ready again, which the second SetStatus and then
    // ContinueQueue prove. Older pushes are dropped, so the one NotifyQueue belongs to this start.
    for (const char* const start : {"Team.SetStatus", "Team.SetStatus", "Team.ContinueQueue"}) {
        GiveThemTime();
        ann->ForgetPushes();
        ann->Send(start, Int32(1));
        GiveThemTime();
        EXPECT_EQ(ann->PushCount("Team.NotifyQueue"), 1u) << start;
        EXPECT_FALSE(ann->Ask<Pb::PbTeam>("Team.GetTeam")->members(1).is_ready()) << "while he queues";
        ann->Send("Team.Dequeue");
    }

    ann->Send("Team.Leave");
    GiveThemTime();
    // A resident left behind in the team would be lost to later invitations, so both must go once
    // Ann has left.
    for (const std::int64_t id : {kMarta, kTom})
        EXPECT_FALSE(InfoOf(id).has_joined_team()) << "nobody could invite him again";
}

TEST_F(ResidentsTest, TheStandingTeamTakesOneApplicantAfterTheOther) {
    // The team of two is asked through its leader and then through its partner, and grows to 3
    // with Ann. It queues as soon as she is ready, with no wait between. After she leaves it must
    // stop queueing, or the second round would find it busy.
    for (const std::int64_t asked : {LocalWorld::standingLeader, LocalWorld::standingPartner}) {
        const auto ann = Enter(1);
        ann->Ask<Pb::SimpleResponse>("Team.ApplyJoin", TeamApplication(asked));
        GiveThemTime();
        EXPECT_EQ(ann->Pushed<Pb::PbTeam>("Team.NotifyJoinedTeamOk")->members_size(), 3);
        ann->Send("Team.SetStatus", Int32(1));
        EXPECT_EQ(ann->PushCount("Team.NotifyQueue"), 1u);
        ann->Send("Team.Leave");
        GiveThemTime();
        EXPECT_EQ(InfoOf(asked).status(), static_cast<std::int32_t>(PlayerStatus::Online)) << "still queues";
    }
}

TEST_F(ResidentsTest, OneAnswersEachLineInItsChannelAndLanguage) {
    const auto ann = Enter(1, LocalWorld::PlayerKind::Veteran);
    // The key is the receiver for a friend, 0 for the world, and the id of the group or team for
    // the others. The team is created right here to get its id, and the wait below gives Tom time
    // to join it.
    const std::pair<ChannelKind, std::int64_t> channels[] = {
        {ChannelKind::P2P, 1},
        {ChannelKind::World, 0},
        {ChannelKind::Group, InfoOf(1).joined_group().group_id()},
        {ChannelKind::Team, ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(kTom))->id()}};
    GiveThemTime();
    for (const auto& [kind, key] : channels)
        for (const std::string said : {"hi, José…", "大家好"}) {
            SCOPED_TRACE(std::to_string(static_cast<int>(kind)) + " " + said);
            ann->ForgetPushes();
            const bool isToFriend = kind == ChannelKind::P2P;
            const bool isPlain = isToFriend || kind == ChannelKind::World;
            const Ptr<Pb::TextMessage> line = Line(kind, key, isToFriend ? kMarta : 0, said);
            // Group and team lines carry a message with the text and the members it names, while
            // the other two channels carry a plain string. The answer is unpacked by the same
            // split.
            if (!isPlain) {
                Pb::PbGroupMessage content;
                content.set_text(said);
                content.add_members()->set_name("Ann");
                line->set_content(Protobuf::Serialize(content));
            }
            ann->Ask<Pb::TextMessages>("Chat.SendMessage", line);
            GiveThemTime();
            // Exactly one push means that a single resident answers, however many are in the
            // channel, and that Ann's own line isn't pushed back to her.
            ASSERT_EQ(ann->PushCount("Chat.NotifyMessageAdded"), 1u);
            const Pb::TextMessage answer =
                ann->Pushed<Pb::TextMessages>("Chat.NotifyMessageAdded")->messages(0);
            EXPECT_TRUE(isToFriend ? answer.sender_id() == kMarta : IsResident(answer.sender_id()));
            EXPECT_EQ(answer.receiver_id(), isToFriend ? 1 : 0);
            EXPECT_EQ(answer.channel().channel(), static_cast<std::int32_t>(kind));
            const std::string text =
                isToFriend || kind == ChannelKind::World
                    ? Protobuf::Deserialize<Pb::PbString>(answer.content())->value()
                    : Protobuf::Deserialize<Pb::PbGroupMessage>(answer.content())->text();
            ASSERT_NE(text, "");
            // The first byte tells the language: an English answer begins with an ASCII letter, a
            // Chinese one in UTF-8 with a byte above 127, which isn't a letter in the C locale.
            // The accent and the ellipsis in the first line must not make it pass for Chinese. The
            // cast is needed because isalpha is undefined for negative values.
            EXPECT_EQ(std::isalpha(static_cast<unsigned char>(text[0])) == 0, said == "大家好") << text;
        }
}

TEST_F(ResidentsTest, TellTheWorldOfTheTanksThatTheyFind) {
    const auto ann = Enter(1);
    // Two rounds show that the news keeps coming, with one marquee line in each two minutes. Its
    // text has two params to be filled in.
    for (int i = 0; i < 2; ++i) {
        ann->ForgetPushes();
        Wait(2min);
        const auto pushed = ann->Pushed<Pb::TextMessages>("Chat.NotifyMessageAdded");
        ASSERT_EQ(pushed->messages_size(), 1);
        EXPECT_EQ(pushed->messages(0).channel().channel(), static_cast<std::int32_t>(ChannelKind::Marquee));
        const auto line = Protobuf::Deserialize<Pb::MarqueeMessage>(pushed->messages(0).content());
        EXPECT_EQ(line->params_size(), 2);
    }
}

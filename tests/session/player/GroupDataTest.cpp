/*
 * Feeds group details, member changes and notices to the group data as the server would send them,
 * then checks the lists, the requests sent and the events raised. The player's own entry in the
 * member list is the same object as his login record, so a change to one shows in the other. Full
 * details replace the list, while later changes edit it, which is why the fixture signs in first
 * and then sets the details. Notices have their own list and a separate count of new ones.
 */
#include "session/player/group/GroupData.h"

#include "engine/ui/Phrases.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Ann is a plain member of group 9, beside Bob (2) and Cid (3).
class GroupDataTest : public SignedIn {
protected:
    GroupDataTest() {
        SignIn("player_data { info { cups: 20 joined_group { group_id: 9 role: 3 } } }");
        // The cups differ on purpose: the login says 20 for the player and the group says 1. Which
        // number wins shows in his place in the list.
        Group().SetPlayerGroupData(FromText<Pb::PbGroup>(
            "info { id: 9 name: 'Nine' } members { id: 2 cups: 10 status: 1 joined_group { group_id: 9 } }"
            "members { id: 1001 cups: 1 } members { id: 3 cups: 30 status: 3 }"));
    }
    static GroupData& Group() { return *Player().GroupData; }
    static void Change(const std::string& text) {
        // In these messages type 1 adds a member, 2 removes one and 3 alters one.
        Group().NotifyMemberChanged(FromText<Pb::PbGroupMemberChanged>(text));
    }
    static std::vector<std::int64_t> Members() {
        std::vector<std::int64_t> ids;
        for (const auto& member : Group().PlayerInfoList())
            ids.push_back(member->id());
        return ids;
    }
    static void Notify(const std::string& text) {
        Group().AddGroupNotice(FromText<Pb::PbGroupNotices>(text));
    }
};

} // namespace

TEST_F(GroupDataTest, PlayersOwnRecordIsTheSharedOne) {
    // The list runs from most cups to fewest: 30, 20, 10. With the group's 1 cup the player would
    // come last.
    EXPECT_THAT(Members(), ElementsAre(3, 1001, 2));
    EXPECT_EQ(Group().GetPlayerInfobyId(1001), Player().Info());
    Requests requests;
    Change("type: 3 members { id: 1001 joined_group { group_id: 9 role: 1 } }"); // leads from now on
    // Gaining role 1 makes the client fetch the notices. The log is emptied by Take, so the later
    // check sees only what followed.
    EXPECT_THAT(requests.Take(), ElementsAre("Group.GetGroupNotices value: 0"));
    EXPECT_EQ(Group().GetPlayerInfobyId(1001), Player().Info());
    EXPECT_EQ(Player().Info()->joined_group().role(), 1);
    Change("type: 3 members { id: 1001 joined_group { group_id: 9 role: 0 } }");
    // Role 0 gives no reason to fetch notices.
    EXPECT_THAT(requests.Take(), IsEmpty());
}

TEST_F(GroupDataTest, PlayerHearsOfHisPostBeforeHeLooksAtHisGroup) {
    // A fresh login without group details leaves the member list empty, so the change has only the
    // login record to work on.
    SignIn("player_data { info { joined_group { group_id: 9 role: 3 } } }");
    Requests requests;
    Change("type: 3 members { id: 1001 joined_group { group_id: 9 role: 1 } }");
    EXPECT_EQ(Player().Info()->joined_group().role(), 1);
    EXPECT_THAT(requests.Take(), ElementsAre("Group.GetGroupNotices value: 0"));
    // One changed member must not pass for the whole list.
    EXPECT_THAT(Members(), IsEmpty());
}

TEST_F(GroupDataTest, NewDetailsLeaveOutWhoHasGoneUnheard) {
    Group().SetPlayerGroupData(FromText<Pb::PbGroup>("info { id: 9 } members { id: 3 status: 3 }"));
    // Bob is missing from the new details and is dropped, but the player stays although they leave
    // him out too.
    EXPECT_THAT(Group().GetGroupPlayerIds(), ElementsAre(3, 1001));
    // Bob was the one online with status 1; Cid's status 3 doesn't count as online.
    EXPECT_THAT(Player().LinkedPlayerMgr->OnlinePlayersIds(), IsEmpty());
}

TEST_F(GroupDataTest, MembersComeAndGo) {
    EventLog events({"CancelTeamMemberInvite", "QuitGroup"});
    Change("type: 1 members { id: 4 cups: 15 status: 1 }");
    Change("type: 1 members { id: 4 cups: 25 status: 1 }"); // told twice
    // The second telling replaces the first: 25 cups put him above the player's 20, where 15 would
    // have put him below, and he is listed once.
    EXPECT_THAT(Members(), ElementsAre(3, 4, 1001, 2));
    EXPECT_THAT(Player().LinkedPlayerMgr->OnlinePlayersIds(), ElementsAre(2, 4));
    Change("type: 2 members { id: 4 }");
    EXPECT_THAT(Members(), ElementsAre(3, 1001, 2));

    // The player himself is first in the message, so the group is gone before Bob's turn comes and
    // no event is raised for Bob.
    Change("type: 2 members { id: 1001 } members { id: 2 }");
    EXPECT_THAT(events.Take(), ElementsAre("CancelTeamMemberInvite 4 true",
                                           "CancelTeamMemberInvite 1001 true", "QuitGroup"));
    EXPECT_THAT(Members(), IsEmpty());
    EXPECT_THAT(Group().GetGroupPlayerIds(), IsEmpty());
    EXPECT_THAT(Player().LinkedPlayerMgr->OnlinePlayersIds(), IsEmpty());
    EXPECT_FALSE(Player().Info()->has_joined_group());
    EXPECT_FALSE(Group().isInit); // the next group's details are asked for again
}

TEST_F(GroupDataTest, ApplicationsCountUntilTheyAreDecided) {
    Notify(
        "notices { id: 1 type: 3 status: 1 text: 'let me in' members { id: 5 name: 'Eve' } created_at: 10 }"
        "notices { id: 2 type: 1 text: 'hello' created_at: 20 } notices { id: 3 type: 3 status: 2 }");
    // The application with status 1 and the greeting count; the third is an application already
    // decided, so it isn't listed.
    EXPECT_EQ(Group().GetNewNoticeCount(), 2);
    // The newest comes first: 20 before 10.
    EXPECT_EQ(Group().GetGroupNotices()[0]->noticeTxt, "hello");
    EXPECT_EQ(Group().GetGroupNotices()[0]->memberName, ""); // it names nobody
    EXPECT_EQ(Group().GetGroupNotices()[1]->memberName, "Eve");
    Group().ClearNewNoticeList();
    Notify("notices { id: 1 type: 3 status: 1 created_at: 10 }"); // told twice
    // After the clearing, the greeting no longer counts, but the undecided application does, and
    // only once.
    EXPECT_EQ(Group().GetNewNoticeCount(), 1);
    EXPECT_EQ(Group().GetGroupNotices().size(), 2u);
    Notify("notices { id: 1 type: 3 status: 3 }");
    // Status 3 settles it, which takes it out of both the count and the list.
    EXPECT_EQ(Group().GetNewNoticeCount(), 0);
    EXPECT_EQ(Group().GetGroupNotices().size(), 1u);
}

TEST_F(GroupDataTest, NewNoticesAreThoseThatCameSinceTheFirstList) {
    const auto fetch = [](const std::string& notices) {
        Group().SetGroupNotices(FromText<Pb::PbGroupNotices>(notices));
        return Group().GetNewNoticeCount();
    };
    const std::string first =
        "notices { id: 1 type: 5 created_at: 10 } notices { id: 2 type: 6 created_at: 10 }"
        "notices { id: 3 type: 6 created_at: 30 }";
    Notify("notices { id: 3 type: 6 created_at: 30 }"); // before the list is here
    // Of the three in the first list only notice 3 is new, because it was announced before the
    // list came; the other two are old stock.
    EXPECT_EQ(fetch(first), 1);
    std::string order;
    for (const auto& notice : Group().GetGroupNotices())
        order += std::to_string(notice->noticeId);
    // Notice 3 is the latest; 1 and 2 share a time, so the higher id goes first.
    EXPECT_EQ(order, "321");
    Group().ClearNewNoticeList();
    // Later lists are compared with what is known, so only notice 4 is new.
    EXPECT_EQ(fetch(first + "notices { id: 4 type: 6 created_at: 40 }"), 1) << "missed in a cut";
}

TEST_F(GroupDataTest, LinesNameWhomItBefellFirst) {
    const auto line = [](int type, const std::string& members, ChannelKind channel = ChannelKind::Group) {
        // The background is passed by reference, and this start value shows whether the call
        // touched it.
        std::string background = "as it was";
        // The message is held in a variable because the call reads its member list.
        const auto message = FromText<Pb::PbGroupMessage>(members);
        const std::string text = GroupData::GroupTips(static_cast<Pb::GroupMsgType>(type), message->members(),
                                                      background, channel);
        return text + "|" + background;
    };
    constexpr const char* kTwo = "members { name: 'Ann' } members { name: 'Bob' role: 1 }";
    EXPECT_EQ(line(6, kTwo), "Ann joined the army group.|Gbg");
    EXPECT_EQ(line(8, kTwo, ChannelKind::Team), "Ann removed Bob from the team.|Rbg");
    // The post's name is taken from the phrase table, so the check doesn't hang on its wording.
    EXPECT_EQ(line(9, kTwo), "Ann made Bob " + Engine::Phrases::Get("L244-DeputyLeader") + ".|Gbg");
    // A missing member leaves a gap, here two spaces, instead of an error.
    EXPECT_EQ(line(8, "members { name: 'Ann' }"), "Ann removed  from the army group.|Rbg");
    EXPECT_EQ(line(6, ""), " joined the army group.|Gbg");
    // A type without a line gives empty text and leaves the background alone.
    EXPECT_EQ(line(1, kTwo), "|as it was");
}

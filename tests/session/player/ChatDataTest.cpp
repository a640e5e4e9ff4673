/*
 * Checks the player's chat from the arrival of lines to what is shown, counted and stored.
 * Messages builds protobuf lines; they reach ChatData either live through AddMessages or as the
 * answer to a request through BeginHistory and GetMessages. From there they go into the lists per
 * channel, the unread counters, the queues of lines shown in passing and the SQLite store
 * PlayerDataDB. Enter signs the player in again and DB::ReleaseAllDb closes the store, so together
 * they stand for a restart of the client. Block lists and the read mark are kept in Preferences
 * under the player's id.
 */
#include "session/player/chat/ChatData.h"

#include "data/db/DB.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "proto/group.pb.h"
#include "session/player/FriendData.h"
#include "session/player/chat/ChatDBManager.h"
#include "session/player/fixture/SignedIn.h"

using Engine::Preferences;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// What a player writes in a channel; players are named by a letter: "Ann" is 'A'.
class ChatDataTest : public SignedIn {
protected:
    ChatDataTest() { Enter(); }

    // Signs in with group 9 and team 8. Called again with the same id it gives the same player a
    // new session, and with another id it changes the player; the stored lines remain in both
    // cases.
    void Enter(std::int64_t playerId = 1001) {
        SignIn("player_data { info { joined_group { group_id: 9 } joined_team { team_id: 8 } } }", playerId);
    }

    struct Line {
        const char* sender;
        const char* text;
        std::int64_t time;
        int type = 0; // of an event, whose first member is the sender
    };
    // The player's own channel of this kind.
    static Pb::ChatChannel Channel(ChannelKind kind) {
        // The keys are read from the signed-in player at the time of the call, so lines built
        // before a change of group still carry the old group's key.
        const Pb::PlayerInfo& own = *Player().Info();
        Pb::ChatChannel channel;
        channel.set_channel(static_cast<std::int32_t>(kind));
        if (kind == ChannelKind::Group) channel.set_channel_key(own.joined_group().group_id());
        if (kind == ChannelKind::Team) channel.set_channel_key(own.joined_team().team_id());
        return channel;
    }
    static Pb::TextMessage Message(ChannelKind channel, const Line& line) {
        Pb::TextMessage message;
        *message.mutable_channel() = Channel(channel);
        // The id depends on time and channel alone: time 10 in channel 1 gives 101. The same line
        // built twice therefore has the same id and is taken for a repeat, while lines of one
        // moment in different channels stay apart. Within one channel, different lines need
        // different times.
        message.set_msg_cached_id(line.time * 10 + static_cast<int>(channel));
        // The letter's character code is the id, so 'B' is 66. None of these is 1001; a test that
        // needs a line of the player's own has to set the sender itself.
        message.set_sender_id(line.sender[0]);
        // Only a private line has a receiver, and it is the player; a test that needs a line to a
        // friend changes it afterwards.
        message.set_receiver_id(channel == ChannelKind::P2P ? Player().Info()->id() : 0);
        message.set_timestamp(line.time);
        Pb::MessageSender sender;
        sender.set_name(line.sender);
        message.set_sender_info(Protobuf::Serialize(sender));
        // Group and team lines carry their text in a message with type and members, the other
        // channels in a plain string message. Both are serialized once more into the content
        // field.
        if (channel == ChannelKind::Group || channel == ChannelKind::Team) {
            Pb::PbGroupMessage content;
            content.set_type(line.type);
            content.set_text(line.text);
            content.add_members()->set_name(line.sender);
            message.set_content(Protobuf::Serialize(content));
        } else {
            Pb::PbString content;
            content.set_value(line.text);
            message.set_content(Protobuf::Serialize(content));
        }
        return message;
    }
    static Ptr<Pb::TextMessages> Messages(ChannelKind channel, const std::vector<Line>& lines) {
        const auto messages = MakePtr<Pb::TextMessages>();
        for (const Line& line : lines)
            *messages->add_messages() = Message(channel, line);
        return messages;
    }

    // Brings lines as the answer to a request for them does.
    static void Pull(ChannelKind channel, const std::vector<Line>& lines) {
        // Must come before GetMessages, so that the lines count as the history of this channel and
        // not as news, which matters for the read mark.
        Chat().BeginHistory(Channel(channel));
        Chat().GetMessages(Messages(channel, lines));
    }

    static std::vector<std::string> Texts(const ChatData::Lines& lines) {
        std::vector<std::string> texts;
        for (const auto& line : lines)
            texts.push_back(line->SenderContent);
        return texts;
    }
    // Looked up on each call, because the tests sign in again between calls.
    static ChatData& Chat() { return *Player().ChatData; }
};

} // namespace

TEST_F(ChatDataTest, LinesOfOnePersonAreShownTogether) {
    tables.I18NTranslations->insert_or_assign("GroupMsg_6", "joined");
    // The lines come unsorted and with "a" at 10 twice. In order of time they are a, b, joined, c
    // and d, with the repeat left out.
    Chat().AddMessages(Messages(ChannelKind::Group, {{"Bob", "d", 50},
                                                     {"Ann", "a", 10},
                                                     {"Ann", "b", 20},
                                                     {"Ann", "", 30, 6},
                                                     {"Ann", "c", 40},
                                                     {"Ann", "a", 10}}));
    const ChatData::Lines lines = Chat().GetGroupChatList();
    // An event of type 6 starts a new entry even though Ann wrote the one before, but her next
    // line joins it.
    EXPECT_THAT(Texts(lines), ElementsAre("a\nb", "joined\nc", "d"));
    // A merged entry takes the time of its last line: 20 for a and b, 40 for the event and c. The
    // second entry also stops being a system line once c has joined it.
    EXPECT_EQ(lines[0]->SenderTime, 20);
    EXPECT_EQ(lines[1]->SenderTime, 40);
    EXPECT_EQ(lines[1]->IsSys, 0);
}

TEST_F(ChatDataTest, BlockedPlayersAreNeitherShownNorCountedForATime) {
    const std::string until = std::to_string(Now() + 1000);
    // The block list is a JSON object under the player's id. It maps the blocked id to the end of
    // the block, which is quoted once more inside its string.
    Preferences::Current().SetText("1001", "{\"66\":\"\\\"" + until + "\\\"\"}"); // 'B'
    EventLog events({"NewMessageCount"});
    // Take hands out the events since the last Take, so at least one must have come between two
    // calls, or back() would have nothing to return.
    const auto count = [&] { return events.Take().back(); };
    Chat().AddMessages(Messages(ChannelKind::Team, {{"Bob", "x", 10}, {"Cid", "y", 20}}));
    EXPECT_THAT(Texts(Chat().GetTeamChatList()), ElementsAre("y"));
    EXPECT_EQ(count(), "NewMessageCount 1");
    // Reaches the end of the block exactly. Bob's line was held back, not thrown away, so both
    // lines are now unread.
    clock.Advance(1000);
    EXPECT_EQ(Chat().GetTeamNotRead().size(), 2u);
    Chat().ClearTeamNotReadList();
    EXPECT_EQ(count(), "NewMessageCount 0");

    // A block list that can't be parsed counts as empty, so Bob's line is shown.
    Preferences::Current().SetText("1001", "no list");
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), IsEmpty());
    EXPECT_THAT(Texts(Chat().GetTeamChatList()), ElementsAre("x", "y"));
}

TEST_F(ChatDataTest, NothingOfABlockedPlayerIsShownInPassing) {
    // Empties both queues, the chat lines first and then the world lines. A chat line is still the
    // raw message, so the sender's name has to be unpacked; a world line has it ready.
    const auto passing = [] {
        std::vector<std::string> texts;
        while (const auto line = Chat().GetNextChat())
            texts.push_back(Protobuf::Deserialize<Pb::MessageSender>(line->sender_info())->name());
        while (const auto line = Chat().GetNextWorldChat())
            texts.push_back(line->SenderName);
        return texts;
    };
    const auto say = [](std::int64_t time) {
        for (const ChannelKind channel :
             {ChannelKind::Group, ChannelKind::Team, ChannelKind::P2P, ChannelKind::World})
            Chat().AddMessages(Messages(channel, {{"Cid", "y", time}, {"Bob", "x", time + 1}}));
    };
    // This line already waits when Bob is blocked; blocking has to take it out of the queue as
    // well.
    Chat().AddMessages(Messages(ChannelKind::Group, {{"Bob", "waits", 1}}));
    Chat().Block('B', Now() + 1000);
    say(10);
    // Three of Cid's lines come from group, team and private chat and the fourth from the world
    // channel.
    EXPECT_THAT(passing(), ElementsAre("Cid", "Cid", "Cid", "Cid"));
    EXPECT_EQ(Chat().GetPlayerNotReadNum('B'), 1) << "what he writes to the player himself stays";
    clock.Advance(1000);
    say(20);
    // Six new chat lines have come in, of 20 and 21, and only three come out, all of them Bob's:
    // the newer time decides, not the order of the channels. Both world lines come out.
    EXPECT_THAT(passing(), ElementsAre("Bob", "Bob", "Bob", "Cid", "Bob"));
}

TEST_F(ChatDataTest, OnlyNewsIsShownInPassing) {
    const auto passing = [] {
        std::vector<std::int64_t> times;
        while (const auto line = Chat().GetNextChat())
            times.push_back(line->timestamp());
        return times;
    };
    for (const ChannelKind channel : {ChannelKind::Group, ChannelKind::Team, ChannelKind::P2P}) {
        const std::int64_t time = static_cast<int>(channel) * 100;
        Chat().AddMessages(Messages(channel, {{"Bob", "x", time}, {"Cid", "y", time + 1}}));
        // Reading takes lines out of the passing queue too. Of the private lines only Bob's are
        // marked as read here, so Cid's stays.
        Chat().ClearGroupNotReadList();
        Chat().ClearTeamNotReadList();
        Chat().DeleteFriendNotRead('B');
    }
    // The one line left is Cid's private one: channel 1 gives the time 100, and his line is one
    // later.
    EXPECT_THAT(passing(), ElementsAre(101)) << "he has read the others";

    // Whoever comes back to the hall late doesn't read all that he has missed. Lines that aren't shown take
    // no place: events, his own, and those of a blocked player.
    std::vector<Line> lines{{"Bob", "x", 1}, {"Bob", "x", 2}, {"Bob", "x", 3}, {"Bob", "x", 4}};
    Chat().AddMessages(Messages(ChannelKind::P2P, lines));
    Chat().Block('C', Now() + 1000);
    const auto others =
        Messages(ChannelKind::Team, {{"Cid", "x", 5}, {"Dan", "", 6, 6}, {"Ann", "x", 7}, {"Ann", "x", 8}});
    // Messages gives Ann's lines the sender 65; the player's own id makes them his own.
    for (const int own : {2, 3})
        others->mutable_messages(own)->set_sender_id(1001);
    Chat().AddMessages(others);
    // The lines at 5 to 8 are blocked, an event and two of his own. If they took places, they
    // would push out some of 2, 3 and 4.
    EXPECT_THAT(passing(), testing::IsSupersetOf({2, 3, 4}));
    Chat().AddMessages(Messages(ChannelKind::Team, {{"Dan", "x", 9}}));
    EXPECT_THAT(passing(), ElementsAre(9));
    Chat().AddMessages(Messages(ChannelKind::Group, {{"Dan", "x", 10}}));
    // Leaving the group must also empty the queue of its lines, not only the list.
    Chat().ClearGroupData();
    EXPECT_THAT(passing(), IsEmpty()) << "he has left them";
}

TEST_F(ChatDataTest, BlockingAndLeavingTakeLinesOffTheCounters) {
    EventLog events({"NewMessageCount"});
    const auto count = [&] { return events.Take().back(); };
    Chat().AddMessages(Messages(ChannelKind::Group, {{"Bob", "x", 10}, {"Cid", "y", 20}}));
    Chat().AddMessages(Messages(ChannelKind::Team, {{"Bob", "z", 30}}));
    EXPECT_EQ(count(), "NewMessageCount 3");
    // Takes Bob's group line and his team line off the total of 3, which leaves Cid's.
    Chat().Block('B', Now() + 1000);
    EXPECT_EQ(count(), "NewMessageCount 1");
    EXPECT_EQ(Chat().GroupNotReadNum(), 1);
    EXPECT_EQ(Chat().TeamNotReadNum(), 0);
    Chat().ClearGroupData();
    EXPECT_EQ(count(), "NewMessageCount 0");
}

TEST_F(ChatDataTest, HistoryOutlivesThePlayersSessionAndIsReadThen) {
    Pull(ChannelKind::Group, {{"Bob", "old", 10}});
    Enter(2002);
    // An empty answer still makes ChatData read the stored history, so the list is empty because
    // this player has none.
    Chat().GetMessages(nullptr);
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), IsEmpty()); // another player's
    Enter();
    // New lines may come before the history was asked for.
    Chat().AddMessages(Messages(ChannelKind::Team, {{"Cid", "hello", 30}}));
    Pull(ChannelKind::Group, {{"Cid", "new", 20}});
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), ElementsAre("old", "new"));
    // Group lines from the store count as read; only the line that came in this session is unread.
    EXPECT_THAT(Texts(Chat().GetGroupNotRead()), ElementsAre("new"));

    Chat().ClearGroupData();
    // The mark goes back to 0, so that a later request asks for the group's lines from the start.
    EXPECT_EQ(Preferences::Current().GetText("groupchattime_1001"), "0");
    // The same id as before is accepted again, so clearing has also removed the old line from the
    // store.
    Pull(ChannelKind::Group, {{"Bob", "old", 10}}); // he has joined again
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), ElementsAre("old"));
    Chat().ClearGroupData();
    Enter();
    Chat().GetMessages(nullptr);
    // The group's lines are gone from the store while the team's are still there.
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), IsEmpty());
    EXPECT_THAT(Texts(Chat().GetTeamChatList()), ElementsAre("hello"));
}

// After a cut the client asks for all lines behind the read mark, so newer ones must not move it first.
TEST_F(ChatDataTest, ReadMarkStaysInFrontOfAGap) {
    const auto mark = [] { return Preferences::Current().GetText("groupchattime_1001", "0"); };
    // Comes before the first history, so the mark stays at 0. Moved to 20, it would make the
    // client skip the line at 10, which it hasn't seen yet.
    Chat().AddMessages(Messages(ChannelKind::Group, {{"Bob", "before the hall", 20}}));
    EXPECT_EQ(mark(), "0");
    Pull(ChannelKind::Group, {{"Ann", "while away", 10}, {"Bob", "before the hall", 20}});
    EXPECT_EQ(mark(), "20");
    Chat().AddMessages(Messages(ChannelKind::Group, {{"Ann", "a", 30}}));
    EXPECT_EQ(mark(), "30");

    // Stands for a cut: from here on a live line doesn't move the mark until the history has
    // filled the gap. The line at 50 leaves it at 30, so that the one at 40 is still asked for.
    Chat().ExpectGaps();
    Chat().AddMessages(Messages(ChannelKind::Group, {{"Bob", "c", 50}}));
    EXPECT_EQ(mark(), "30");
    EventLog events({"ReciveChat"});
    Pull(ChannelKind::Group, {{"Cid", "b", 40}, {"Bob", "c", 50}});
    EXPECT_THAT(events.Take(), ElementsAre("ReciveChat")) << "for the open chat";
    EXPECT_EQ(mark(), "50");
    EXPECT_THAT(Texts(Chat().GetGroupNotRead()), ElementsAre("while away", "before the hall", "a", "b", "c"));
    // Five rows for the times 10 to 50: the lines at 20 and 50 came both live and with the history
    // but are stored once.
    EXPECT_EQ(DB::Get("PlayerDataDB")->Run("SELECT count(*) FROM chat_messages")->GetInt(0), 5);
    Pull(ChannelKind::Group, {});
    EXPECT_THAT(events.Take(), IsEmpty()) << "or a list that is read would jump";
}

TEST_F(ChatDataTest, LinesOfTheLastGroupStayThere) {
    Pull(ChannelKind::Group, {{"Bob", "old", 10}});
    // Has to be built before the group changes, as it takes its channel key, 9, from the player.
    const auto late = Messages(ChannelKind::Group, {{"Bob", "older still", 5}});
    Enter(); // while he was away, he has joined another group
    Player().Info()->mutable_joined_group()->set_group_id(10);
    Chat().AddMessages(late);
    Pull(ChannelKind::Group, {{"Cid", "new", 20}});
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), ElementsAre("new"));
    // Only the new line is stored: the late one was refused, and the old group's line has been
    // removed.
    EXPECT_EQ(DB::Get("PlayerDataDB")->Run("SELECT count(*) FROM chat_messages")->GetInt(0), 1);
}

TEST_F(ChatDataTest, LineThatCannotBeReadKeepsNoneAway) {
    const auto lines = Messages(ChannelKind::Group, {{"Bob", "a", 10}, {"Cid", "b", 20}});
    // A lone 0xff is a varint that breaks off, so the content can't be parsed. The line is skipped
    // with a log entry and the next one is taken in.
    lines->mutable_messages(0)->set_content("\xff");
    Chat().AddMessages(lines);
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), ElementsAre("b"));
    EXPECT_TRUE(stage.log.Contains("A chat line can't be taken in"));
}

TEST_F(ChatDataTest, ChannelsThePlayerIsNotInStayEmpty) {
    Player().Info()->clear_joined_group();
    // Without a group the key of the built line is 0, the same as the player's own missing group
    // id. An equal key alone must therefore not let the line in.
    Chat().AddMessages(Messages(ChannelKind::Group, {{"Bob", "a", 10}}));
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), IsEmpty());
    EXPECT_FALSE(Chat().GetNextChat());
}

TEST_F(ChatDataTest, RunningTextsKeepTheirOrderAndUnknownAnnouncementsAreSkipped) {
    const auto lines =
        Messages(ChannelKind::World, {{"Bob", "bob", 20}, {"\x01", "system", 5}, {"Ann", "own", 30}});
    const auto announce = [&](std::int32_t id) {
        Pb::TextMessage& message = *lines->add_messages();
        message.mutable_channel()->set_channel(static_cast<std::int32_t>(ChannelKind::Marquee));
        Pb::MarqueeMessage content;
        content.set_marquee_id(id);
        content.add_params("Dora");
        // Looks like a placeholder itself but has to go in as text; the announcement must come out
        // all the same.
        content.add_params("{9}%s");
        message.set_content(Protobuf::Serialize(content));
    };
    announce(999);
    announce(1);
    Chat().AddMessages(lines);
    std::vector<std::string> texts;
    while (const auto line = Chat().GetNextWorldChat())
        texts.push_back(line->SenderContent);
    // Five lines went in. Announcement 999 is unknown and leaves no gap or empty text behind.
    ASSERT_EQ(texts.size(), 4u);
    EXPECT_EQ(texts[0], "own");
    EXPECT_EQ(texts[1], "bob");
    EXPECT_NE(texts[2].find("Dora"), std::string::npos);
    EXPECT_EQ(texts[3], "system");

    // Whoever comes back to the hall late doesn't read all that he has missed.
    const auto news = Messages(ChannelKind::Marquee, {});
    for (int time = 1; time <= 30; ++time) {
        Pb::TextMessage& message = *news->add_messages();
        message.mutable_channel()->set_channel(static_cast<std::int32_t>(ChannelKind::Marquee));
        message.set_timestamp(time);
        Pb::MarqueeMessage content;
        content.set_marquee_id(1);
        // The full stop keeps No3. from being found in No30.
        content.add_params("No" + std::to_string(time) + ".");
        message.set_content(Protobuf::Serialize(content));
    }
    Chat().AddMessages(news);
    texts.clear();
    while (const auto line = Chat().GetNextWorldChat())
        texts.push_back(line->SenderContent);
    // Only the ten newest of the 30 are kept, No21 to No30, and they come out oldest first.
    ASSERT_EQ(texts.size(), 10u);
    EXPECT_NE(texts.front().find("No21."), std::string::npos);
    EXPECT_NE(texts.back().find("No30."), std::string::npos);
}

TEST_F(ChatDataTest, AnnouncesTheSeasonsEndOnItsDays) {
    const auto queued = [this](std::int64_t hoursLeft) {
        SignIn(Engine::Format("season_data {{ season {{ season_id: 2 end_at: {0} }} }}",
                              Now() + hoursLeft * 3'600'000));
        Chat().CheckSeasonLater();
        return static_cast<bool>(Chat().GetNextWorldChat());
    };
    // 95 hours are three whole days and are announced; 97 hours are four and are not yet.
    EXPECT_TRUE(queued(3 * 24 + 23));
    EXPECT_FALSE(queued(4 * 24 + 1));
    // Without season data there is no end to announce, and the check must cope with that.
    SignIn("");
    Chat().CheckSeasonLater();
    EXPECT_FALSE(Chat().GetNextWorldChat());
}

TEST_F(ChatDataTest, TalksArePagedFromTheNewestLine) {
    // All lines come within one moment of the clock, as after a pull.
    Chat().GetMessages(
        Messages(ChannelKind::P2P, {{"Bob", "1", 1}, {"Bob", "2", 2}, {"Bob", "3", 3}, {"Bob", "4", 4}}));
    EXPECT_EQ(Chat().GetPlayerNotReadNum('B'), 4);
    Chat().DeleteFriendNotRead('B');
    for (int i = 0; i < 2; ++i) { // the last line comes again, also after a restart
        // The line is recognised by its id and is neither stored nor counted again. The second
        // round runs with the store opened anew, so the id is found there and not just in memory.
        Chat().GetMessages(Messages(ChannelKind::P2P, {{"Bob", "4", 4}}));
        EXPECT_EQ(Chat().GetPlayerNotReadNum('B'), 0);
        EXPECT_EQ(ChatDBManager::Instance().FriencChatMessageCount('B'), 4);
        if (i == 0) DB::ReleaseAllDb();
    }
    // The arguments are the rows to skip, counted from the newest, the number to load, and the
    // friend. Asking for more than there are gives what there is.
    ChatDBManager::Instance().LoadFriendMessages(0, 9, 'B');
    EXPECT_THAT(Texts(*Chat().GetFriendChatContent('B')), ElementsAre("1\n2\n3\n4"));

    Enter(2002); // another player finds none of these lines
    EXPECT_EQ(ChatDBManager::Instance().FriencChatMessageCount('B'), 0);
    EXPECT_FALSE(Chat().GetFriendChatContent('B'));
    Enter();
    ChatDBManager& store = ChatDBManager::Instance();
    EXPECT_EQ(store.FriencChatMessageCount('B'), 4);
    // Makes the oldest line unreadable, to show that one bad row doesn't spoil its page.
    DB::Get("PlayerDataDB")->Run("UPDATE friend_messages SET message = 'zz' WHERE id = 1");
    store.LoadFriendMessages(0, 2, 'B');
    // Skips the two rows already loaded, 4 and 3, and brings 2 and the broken 1.
    store.LoadFriendMessages(store.GetFriendPullCount('B'), 2, 'B');
    // Lines of one person are merged within a page but not across its border, so 2 stands apart
    // from 3 and 4.
    EXPECT_THAT(Texts(*Chat().GetFriendChatContent('B')), ElementsAre("2", "3\n4"));
    // The unreadable row counts as pulled; otherwise the next offset would be one short and fetch
    // a row again.
    EXPECT_EQ(store.GetFriendPullCount('B'), 4);
}

TEST_F(ChatDataTest, WhatFriendsHaveWrittenIsUnreadUntilItIsReadAlsoAfterARestart) {
    // The new session starts without friends, so both writers have to be added again.
    const auto restart = [this] {
        DB::ReleaseAllDb();
        Enter();
        for (const char writer : {'B', 'C'})
            Player().FriendData->AddNewFriend(FromText<Pb::PlayerInfo>("id: " + std::to_string(writer)));
    };
    const auto unread = [](char writer) {
        const ChatData::Lines* const lines = Chat().GetPlayerNotRead(writer);
        return lines ? Texts(*lines) : std::vector<std::string>();
    };
    restart();
    Chat().AddMessages(Messages(ChannelKind::P2P, {{"Bob", "read", 1}, {"Cid", "a", 2}}));
    Chat().DeleteFriendNotRead('B');
    const auto answer = Messages(ChannelKind::P2P, {{"Ann", "own", 3}});
    // Turns the line into the player's own answer to Bob. It belongs to their talk but must never
    // count as unread.
    answer->mutable_messages(0)->set_sender_id(1001);
    answer->mutable_messages(0)->set_receiver_id('B');
    Chat().AddMessages(answer);
    Chat().AddMessages(Messages(ChannelKind::P2P, {{"Bob", "b", 4}, {"Bob", "c", 5}}));

    restart();
    EventLog events({"NewMessageCount"});
    Chat().GetMessages(nullptr); // nothing new
    // Bob's two lines after the answer and Cid's one; what was read before the restart stays read.
    EXPECT_EQ(events.Take().back(), "NewMessageCount 3");
    EXPECT_THAT(unread('B'), ElementsAre("b", "c"));
    EXPECT_THAT(unread('C'), ElementsAre("a"));
    Chat().DeleteFriendNotRead('B');

    restart();
    Chat().AddMessages(Messages(ChannelKind::P2P, {{"Cid", "d", 6}})); // before the history
    // The unread line from the store is put in front of the one that has just come, though no
    // history was asked for yet.
    EXPECT_THAT(unread('C'), ElementsAre("a", "d"));
    EXPECT_THAT(unread('B'), IsEmpty());
    Enter(2002);
    Chat().GetMessages(nullptr);
    EXPECT_THAT(unread('C'), IsEmpty()) << "another player's";
}

TEST_F(ChatDataTest, FriendsWithUnreadLinesComeFirstAmongThoseOnline) {
    FriendData& friends = *Player().FriendData;
    // The ids are the letters Ann, Bob and Cid.
    for (const char* text : {"id: 65 status: 1", "id: 66 status: 3", "id: 67 status: 6"})
        friends.AddNewFriend(FromText<Pb::PlayerInfo>(text));
    friends.UpdateFriendInfos({Player().Info()}); // he is ranked among his friends
    Chat().AddMessages(Messages(ChannelKind::P2P, {{"Bob", "x", 1}, {"Bob", "y", 2}, {"Cid", "z", 3}}));
    std::vector<std::int64_t> ids;
    for (const auto& info : Chat().GetChatFriendList())
        ids.push_back(info->id());
    // Cid is online and has an unread line, so he leads. Bob has two but comes last, behind Ann
    // who has none: his status 3 doesn't count as online. The player himself is left out of this
    // list.
    EXPECT_THAT(ids, ElementsAre(67, 65, 66));
    EXPECT_THAT(friends.GetFriendInfoList(), testing::Contains(Player().Info())) << "and stays there";
}

TEST_F(ChatDataTest, TalkIsInTheOrderOfItsTimes) {
    const auto lines = Messages(ChannelKind::P2P, {{"Bob", "answer", 20}, {"Ann", "question", 10}});
    // Messages addresses private lines to the player; with Bob as receiver this one belongs to the
    // talk with him.
    lines->mutable_messages(1)->set_receiver_id('B');
    Chat().AddMessages(lines);
    EXPECT_THAT(Texts(*Chat().GetFriendChatContent('B')), ElementsAre("question", "answer"));
}

TEST_F(ChatDataTest, ManyLinesAreStoredAndCountedOnce) {
    const auto lines = MakePtr<Pb::TextMessages>();
    for (std::int64_t time = 1; time <= 4; ++time)
        for (const ChannelKind channel : {ChannelKind::Group, ChannelKind::Team, ChannelKind::P2P})
            *lines->add_messages() = Message(channel, {time % 2 ? "Bob" : "Cid", "x", time});
    for (const char writer : {'B', 'C'})
        Player().FriendData->AddNewFriend(FromText<Pb::PlayerInfo>("id: " + std::to_string(writer)));
    EventLog events({"NewMessageCount"});
    Chat().AddMessages(lines);
    // The whole batch of 4 times in 3 channels raises one event with the final number, not one for
    // each line.
    EXPECT_THAT(events.Take(), ElementsAre("NewMessageCount 12"));
    // Four group and four team lines; the private ones are kept in friend_messages.
    EXPECT_EQ(DB::Get("PlayerDataDB")->Run("SELECT count(*) FROM chat_messages")->GetInt(0), 8);
}

TEST_F(ChatDataTest, DamagedStoreMakesRoomForANewOne) {
    const std::filesystem::path file = Engine::Folders::Current().data / "PlayerDataDB.sqlite3";
    for (int i = 0; i < 500; ++i) // a few pages
        Chat().AddMessages(Messages(ChannelKind::P2P, {{"Bob", "old", 1 + i}}));
    // Closes the store before its file is read, and again before it is overwritten below, so that
    // no open connection works on the replaced bytes.
    DB::ReleaseAllDb();
    const std::string sound = *Engine::Files::Read(file);
    std::string torn = sound; // behind its first page, which can still be read
    std::fill(torn.begin() + 4096, torn.end(), 'x');
    // The first file fails at its header, as SQLite finds no database in it. The second opens
    // normally and fails only when a later page is read, so damage must be noticed at both points.
    for (const std::string& damaged : {std::string(4096, 'x'), torn}) {
        DB::ReleaseAllDb();
        Engine::Files::Write(file, damaged);
        Enter();
        for (const ChannelKind channel : {ChannelKind::Group, ChannelKind::Team, ChannelKind::P2P})
            Chat().AddMessages(Messages(channel, {{"Bob", "hello", 1000}}));
        Chat().AddMessages(Messages(ChannelKind::Group, {{"Cid", "you", 2000}}));
        EXPECT_THAT(Texts(Chat().GetGroupChatList()), ElementsAre("hello", "you"));
        EXPECT_THAT(Texts(Chat().GetTeamChatList()), ElementsAre("hello"));
        EXPECT_THAT(Texts(*Chat().GetFriendChatContent('B')), ElementsAre("hello"));
        // The damaged file is set aside unchanged under a second name. The next round uses the
        // same name and replaces the copy of the first.
        EXPECT_EQ(Engine::Files::Read(file.string() + ".damaged"), damaged);

        DB::ReleaseAllDb();
        Enter();
        Chat().GetMessages(nullptr);
        EXPECT_THAT(Texts(Chat().GetGroupChatList()), ElementsAre("hello", "you")) << "at the next start";
    }
}

TEST_F(ChatDataTest, LinesThatCannotBeStoredAreShown) {
    for (const char* const table : {"friend_messages", "chat_messages"}) {
        // Called for its effect: the tables must exist before SQLite can create a trigger on them.
        ChatDBManager::Instance();
        DB::Get("PlayerDataDB")
            ->Run(Engine::Format("CREATE TRIGGER {0}_full BEFORE INSERT ON {0} BEGIN SELECT RAISE(ABORT, "
                                 "'database or disk is full'); END",
                                 table));
    }
    for (const ChannelKind channel : {ChannelKind::Group, ChannelKind::Team, ChannelKind::P2P})
        Chat().AddMessages(Messages(channel, {{"Bob", "hello", 10}}));
    EXPECT_TRUE(stage.log.Contains("disk is full"));
    // The lists are filled although nothing could be stored, so showing a line doesn't depend on
    // writing it.
    EXPECT_THAT(Texts(Chat().GetGroupChatList()), ElementsAre("hello"));
    EXPECT_THAT(Texts(Chat().GetTeamChatList()), ElementsAre("hello"));
    EXPECT_THAT(Texts(*Chat().GetFriendChatContent('B')), ElementsAre("hello"));
    // A failed insert isn't damage, so the store with its older lines must stay where it is.
    EXPECT_FALSE(std::filesystem::exists(Engine::Folders::Current().data / "PlayerDataDB.sqlite3.damaged"));
}

// The conversations with friends, and how a line of any conversation looks.

#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "fixtures/PanelPictures.h"
#include "session/player/chat/ChatDBManager.h"
#include "ui/social/chat/FriendChatIconController.h"
#include "ui/social/chat/PlayerHeadController.h"
#include "ui/social/chat/fixture/ChatStage.h"

using namespace Client::UI::Chat;
using Engine::Object;
using Engine::Ref;
using Engine::Vector2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Checks the tab with friends: the order of heads, unread counts, paging through stored lines,
// scrolling, and the size and look of single lines. The constructor enters, so a test starts with
// Befriend and Hear and then opens the tab; afterwards it taps heads, types or scrolls and
// compares what is shown with what ChatData holds. Heads are addressed by their place, which
// changes with online state and unread lines, so the same number can mean another friend later in
// a test. Two tests work without the tab, on a presenter built from markup and on the estimate of
// heights.
class FriendTalk : public ChatStage {
protected:
    FriendTalk() { Enter(); }

    Ref<Engine::ScrollView> Scroll() { return In("friendTab", "lines")->Get<Engine::ScrollView>(); }
    // Positions run from 0 at the newest line to 1 at the oldest one loaded. The steps give the
    // list time to follow before a test reads it.
    void ScrollTo(float position) {
        Scroll()->SetVerticalPosition(position);
        stage.Step(2);
    }
    bool IsShown(const char* name) { return In("friendTab", name)->IsActiveInScene(); }
    // Reads the names in the order in which the heads lie in the list, which is how tests check
    // the sorting.
    std::vector<std::string> Heads() {
        std::vector<std::string> names;
        for (const auto& head : In("friendTab", "heads")->GetAllInChildren<PlayerHeadController>())
            names.push_back(TextOf(head->GetObject()->Descendant("name")));
        return names;
    }
    // The place isn't checked against the number of heads, so it has to be below it.
    Ref<Object> Head(int place) {
        return In("friendTab", "heads")->GetAllInChildren<PlayerHeadController>()[place]->GetObject();
    }
    void PullOnce() { // as a finger at the top does, at most once a second
        // The steps before the drag let a second pass since the last pull, which would otherwise
        // be ignored. Those after it let the list settle.
        stage.Step(30);
        stage.Drag(In("friendTab", "lines"), {0, -200});
        stage.Step(30);
    }
    // Fills in only sender and text. A test that depends on the order of lines has to set
    // SenderTime itself.
    Ptr<ChatInfo> Info(std::int64_t sender, const std::string& text) {
        const auto line = MakePtr<ChatInfo>();
        line->SenderId = sender;
        line->SenderContent = text;
        return line;
    }
};

} // namespace

TEST_F(FriendTalk, BeginsWithWhoIsOnlineAndSaidMost) {
    Befriend({5, 6, 7});
    // With this status he counts as offline: his head is grey and goes to the end, though he has
    // more unread lines than the others.
    Player().FriendData->GetPlayerInfoByPlayerId(5)->set_status(3);
    Hear({Line(ChannelKind::P2P, 7, "Hi", 10), Line(ChannelKind::P2P, 5, "Bye", 20),
          Line(ChannelKind::P2P, 5, "Again", 30)});
    Open(ChatBtnType::FriendChat);
    EXPECT_THAT(Heads(), ElementsAre("P7", "P6", "P5"));
    // The first head is chosen on opening, and its line thereby counts as read. That is why the
    // label below says 2 and not 3.
    EXPECT_THAT(Shown("friendTab"), ElementsAre("Hi"));
    EXPECT_EQ(TextOf(Find("Friends")->Descendant("label")), "2"); // the unread lines of the other friend
    EXPECT_TRUE(Head(2)->Descendant("head")->Get<Engine::Image>()->IsGrey());
    EXPECT_EQ(TextOf(Head(2)->Descendant("label")), "2");

    stage.Tap(Head(2));
    EXPECT_THAT(Shown("friendTab"), ElementsAre("Bye\nAgain"));
    EXPECT_FALSE(Head(2)->Descendant("dot")->IsActive());
    EXPECT_FALSE(Find("Friends")->Descendant("dot")->IsActive());
    Hear({Line(ChannelKind::P2P, 6, "Me too", 40)}); // only his head tells of it
    EXPECT_THAT(Shown("friendTab"), ElementsAre("Bye\nAgain"));
    EXPECT_THAT(Heads(), ElementsAre("P6", "P7", "P5"));

    // Choosing 7 and then 6 makes 6 the open conversation. When 6 is removed below, the view has
    // to fall back to the first head, which is 7 again.
    stage.Tap(Head(1));
    stage.Tap(Head(0));
    EXPECT_THAT(Shown("friendTab"), ElementsAre("Me too"));
    Player().FriendData->RemoveFriend(6);
    stage.Step(2);
    EXPECT_THAT(Shown("friendTab"), ElementsAre("Hi"));

    // Takes the list down to nobody and then up to one friend, so that the choice has to recover
    // from being empty.
    Player().FriendData->RemoveFriend(7);
    Player().FriendData->RemoveFriend(5);
    NotificationCenter::DefaultCenter().PostNotification("UpdateLinkedPlayers");
    Befriend({8}); // the only friend, whose lines are shown without a tap
    NotificationCenter::DefaultCenter().PostNotification("UpdateLinkedPlayers");
    Hear({Line(ChannelKind::P2P, 8, "New here", 50)});
    stage.Step(2);
    EXPECT_THAT(Shown("friendTab"), ElementsAre("New here"));

    Befriend({8, 9});
    stage.Tap(Find("close"));
    Hear({Line(ChannelKind::P2P, 9, "Who is there?", 60)});
    // The open conversation was with 8, so 9 would move up into its place. With the window closed
    // this mustn't mark his line as read.
    Player().FriendData->RemoveFriend(8);
    EXPECT_EQ(Player().ChatData->GetPlayerNotReadNum(9), 1); // nobody has seen it
}

TEST_F(FriendTalk, LeadsToTheFriendsOutOfSight) {
    Befriend({5, 6, 7, 8, 9, 10, 11, 12});
    Open(ChatBtnType::FriendChat);
    const auto heads = In("friendTab", "heads")->Get<Engine::ScrollView>();
    SavePanelPictures(stage, "Chat-Friends-many");
    // Goes right first, since the list starts at its left end, where a tap on the left arrow would
    // prove nothing.
    for (const auto& [arrow, place] : {std::pair("right", 1), std::pair("left", 0)}) {
        stage.Tap(In("friendTab", arrow));
        stage.Step(2);
        EXPECT_FLOAT_EQ(heads->HorizontalPosition(), static_cast<float>(place));
    }
}

TEST_F(FriendTalk, SendsALineOnlyToWhomItWasWritten) {
    Befriend({5, 6, 7});
    Open(ChatBtnType::FriendChat);
    const auto input = In("friendTab", "input");
    stage.Tap(Head(1));
    stage.Type(input, "For you");
    // The update mustn't change the chosen friend or lose the text that is half written.
    Post("UpdateLinkedPlayers"); // as it comes every few seconds
    stage.Step(2);
    Requests requests;
    stage.Tap(In("friendTab", "send"));
    const std::vector<std::string> sent = requests.Take();
    ASSERT_EQ(sent.size(), 1u);
    // The content is itself a serialized message shown with octal escapes: \\n is the tag of its
    // first field and \\007 the length of \"For you\", 7 bytes.
    EXPECT_THAT(sent[0], testing::HasSubstr("receiver_id: 6 content: \"\\n\\007For you\""));

    // Another friend takes the place of one who has left, but doesn't get the line that was typed for him.
    stage.Type(input, "A secret");
    Player().FriendData->RemoveFriend(6);
    stage.Step(2);
    EXPECT_EQ(input->Get<Engine::TextInput>()->GetText(), "");
}

TEST_F(FriendTalk, KeepsWhatWasTypedUntilItIsSent) {
    Befriend({5});
    Open(ChatBtnType::FriendChat);
    const auto input = In("friendTab", "input")->Get<Engine::TextInput>();
    const auto send = In("friendTab", "send");
    stage.Type(input->GetObject(), " Hello there ");
    stage.Tap(send);
    EXPECT_EQ(Tip(), "No connection. Please try again.");
    // Unlike in the group's tab, the blanks at both ends are already gone from the field after the
    // refused attempt.
    EXPECT_EQ(input->GetText(), "Hello there");

    Requests requests;
    stage.Tap(send);
    const std::vector<std::string> sent = requests.Take();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_THAT(sent[0], testing::HasSubstr("channel { channel: 1 channel_key: 1001 }"));
    // \\013 is octal for 11, the length of \"Hello there\" without the blanks around it.
    EXPECT_THAT(sent[0], testing::HasSubstr("receiver_id: 5 content: \"\\n\\013Hello there\""));
    EXPECT_EQ(input->GetText(), "");
    stage.Type(input->GetObject(), "Wait");
    // Still within the pause after the line before, so the text has to stay until the steps below
    // have let it run out.
    stage.Tap(send);
    EXPECT_EQ(input->GetText(), "Wait");
    stage.Step(95);
    stage.Tap(send);
    EXPECT_EQ(requests.Take().size(), 1u);

    // 200 is the limit; characters outside ASCII count two.
    input->SetText(std::string(199, 'a'));
    input->SetText(std::string(200, 'a'));
    EXPECT_EQ(input->GetText().size(), 199u);
    std::string chinese;
    for (int i = 0; i < 100; ++i)
        chinese += "坦";
    // 100 characters count 200 and are refused. Without the first one, which takes 3 bytes in
    // UTF-8, 99 are left: they count 198 and take 297 bytes.
    input->SetText(chinese);
    EXPECT_EQ(input->GetText().size(), 199u);
    input->SetText(chinese.substr(3));
    EXPECT_EQ(input->GetText().size(), 297u);
}

// A view of 500 and lines 10 apart: a read one of 186, then 242, 186 and 314.
TEST_F(FriendTalk, MarksWhereTheUnreadLinesBegin) {
    // Builds just the presenter with the parts it needs, so that the heights can be chosen freely.
    // The inactive cell serves as the pattern for the items.
    const Ref<Object> tab = stage.Show(
        "<object name='tab'><component class='Client.UI.Chat.GroupChatPresenter' groupChatScroll='#list' "
        "groupnotReadObj='#unread' groupNotReadNumTxt='#unread' groupbottomReadObj='#end'/>"
        "<listView id='list' size='1385 500'><component class='QRVListView.USimpleDiffSizeListView' "
        "itemPrefab='#cell' "
        "spacing='0 10'/><panel id='cell' size='100 100' active='false'>"
        "<component class='QRVListView.IUListItemView'/></panel></listView>"
        "<text id='unread' text=''/><object id='end'/></object>");
    const auto presenter = tab->Get<GroupChatPresenter>();
    const auto list = tab->Descendant("list")->Get<QRVListView::IUListView>();
    list->SetData(
        QRVListView::MakeListData(std::vector<Vector2>{{1385, 186}, {1385, 242}, {1385, 186}, {1385, 314}}),
        QRVListView::RefreshItemIcon());
    // The texts are chosen so that their estimated heights match the list: 150 + 36 = 186 for an
    // own row, 170 + 2 * 36 = 242 and 170 + 4 * 36 = 314 for the other's.
    const std::string row(50, 'a');
    ChatData::Lines lines{Info(1001, row), Info(5, row + row), Info(1001, row),
                          Info(5, row + row + row + row)};
    for (std::size_t i = 0; i < lines.size(); ++i)
        lines[i]->SenderTime = 10 * static_cast<std::int64_t>(i);
    // Everything but the first line is unread: together 242 + 186 + 314 = 742, more than the view
    // of 500, so there is something to point to.
    const ChatData::Lines unread(lines.begin() + 1, lines.end());

    const UnreadLines found = presenter->FindUnread(*list, lines, &unread);
    EXPECT_EQ(found.oldest, lines[1]);
    EXPECT_EQ(found.count, 3);
    // Each line takes its height and a gap of 10, 968 in all. The first unread line ends at 186 +
    // 10 + 242 + 10 = 448, which puts the mark at about 0.537.
    EXPECT_FLOAT_EQ(found.position, 1 - 448.0f / 968);
    presenter->ShowUnread(found);
    // 0.53 is still below the mark and 0.54 is past it, so the hint goes away between the two.
    presenter->OnGroupScrollChanged({0, 0.53f});
    EXPECT_TRUE(tab->Descendant("unread")->IsActive());
    presenter->OnGroupScrollChanged({0, 0.54f});
    EXPECT_FALSE(tab->Descendant("unread")->IsActive());

    // Joined lines are as old as their newest text: the unread one may be their first.
    lines[1]->SenderTime = 15;
    const ChatData::Lines joined{MakePtr<ChatInfo>(*lines[1]), lines[2], lines[3]};
    // The unread text is from 12 and the joined line from 15, so it isn't the newest text in it.
    // The position is now the top of the line, 186 + 10 = 196, instead of its end.
    joined[0]->SenderTime = 12;
    EXPECT_FLOAT_EQ(presenter->FindUnread(*list, lines, &joined).position, 1 - 196.0f / 968);
    EXPECT_EQ(ConversationPresenter::IndexOf(lines, *joined[0]), 1);

    // Notices are lower than the lines that they were estimated as: these four fit into the view.
    list->SetData(QRVListView::MakeListData(std::vector<Vector2>(4, {1385, 80})),
                  QRVListView::RefreshItemIcon());
    // By the estimate the unread lines would need 742, but in the list four lines take 4 * (80 +
    // 10) = 360. The real heights decide.
    EXPECT_EQ(presenter->FindUnread(*list, lines, &unread).count, 0) << "all are in sight";

    const ChatData::Lines few(lines.begin() + 2, lines.end()); // 500: not more than fits
    EXPECT_EQ(presenter->FindUnread(*list, lines, &few).count, 0);
    // Without a list of unread lines the result is empty rather than an error.
    EXPECT_EQ(presenter->FindUnread(*list, lines, nullptr).oldest, nullptr);
}

TEST_F(FriendTalk, ReachesEveryStoredLineOnceAlsoAfterARestart) {
    Befriend({5});
    constexpr int kLines = 5000;
    const auto talk = [&](int from, int to) {
        std::vector<Pb::TextMessage> lines;
        for (int i = from; i < to; ++i) // in turns, so that none are joined
            lines.push_back(i % 2 ? Line(ChannelKind::P2P, 5, std::to_string(i), 1000 + i)
                                  : Line(ChannelKind::P2P, 1001, std::to_string(i), 1000 + i, 5));
        Hear(lines);
    };
    talk(0, kLines);
    // Signs in as somebody else and then enters again, so that what follows has to come from the
    // store and not from memory.
    SignIn("", 2002); // the store forgets what it had loaded
    ChatDBManager::Instance();
    Enter();
    Befriend({5});
    Open(ChatBtnType::FriendChat);
    const auto known = [&] {
        std::vector<std::string> texts;
        for (const auto& line : *Player().ChatData->GetFriendChatContent(5))
            texts.push_back(line->SenderContent);
        return texts;
    };
    // Only the newest page of 20 is loaded on opening.
    EXPECT_EQ(known().size(), 20u);
    EXPECT_EQ(Shown("friendTab").back(), "4999");

    ScrollTo(1);
    const std::vector<std::string> before = Shown("friendTab");
    PullOnce();
    EXPECT_EQ(known().size(), 40u);
    EXPECT_THAT(Shown("friendTab"), testing::Contains(before.front())); // the reader stays where he was

    // Until now 40 lines are loaded. With these ten it is 50 of 5010, and a page counted from the
    // end of the store would now overlap the last one by ten.
    talk(kLines, kLines + 10); // they move the place from which the next page is read
    // 4960 lines are left, which is 248 pages, and the loop makes 250 turns. The last two find
    // nothing more and mustn't add a line twice.
    for (int page = 0; page < kLines / 20; ++page) {
        // More than a second has to pass between two pages, or the next one isn't loaded.
        stage.world.Step(1.1f);
        ScrollTo(1);
    }
    std::vector<std::string> all;
    for (int i = 0; i < kLines + 10; ++i)
        all.push_back(std::to_string(i));
    // Compares the whole list, so a line that is lost, doubled or out of order fails the test.
    EXPECT_EQ(known(), all);
}

TEST_F(FriendTalk, FollowsNewLinesOnlyAtTheEnd) {
    Befriend({5, 6});
    for (int i = 0; i < 20; ++i)
        Hear({Line(ChannelKind::P2P, i % 2 ? 5 : 1001, std::to_string(i), 1000 + i, i % 2 ? 1001 : 5)});
    Open(ChatBtnType::FriendChat);
    EXPECT_FLOAT_EQ(Scroll()->VerticalPosition(), 0);
    Hear({Line(ChannelKind::P2P, 1001, "own", 2000, 5), Line(ChannelKind::P2P, 5, "his", 2001)});
    stage.Step(2);
    EXPECT_EQ(Shown("friendTab").back(), "his");
    ScrollTo(0.5f);
    EXPECT_TRUE(IsShown("end"));
    const std::vector<std::string> before = Shown("friendTab");
    Hear({Line(ChannelKind::P2P, 1001, "x", 2002, 5)}); // from another device
    // The friend's line comes directly after the own one. It is followed only because the own line
    // has already led to the end.
    Hear({Line(ChannelKind::P2P, 5, "more", 2003)});
    stage.Step(2);
    EXPECT_EQ(Shown("friendTab").back(), "more"); // an own line leads to the end
    ScrollTo(0.5f);
    const std::vector<std::string> middle = Shown("friendTab");
    Hear({Line(ChannelKind::P2P, 5, "even more", 2004)});
    stage.Step(2);
    EXPECT_EQ(Shown("friendTab"), middle);
    Hear({Line(ChannelKind::P2P, 1001, "own", 2005, 5)});
    // These lines are joined, so the last cell grows instead of new cells being added. The view
    // has to stay at the bottom all the same.
    for (int i = 0; i < 20; ++i) // one long line
        Hear({Line(ChannelKind::P2P, 5, std::to_string(i), 2006 + i)});
    stage.Step(2);
    EXPECT_FLOAT_EQ(Scroll()->VerticalPosition(), 0);
    ScrollTo(0.5f);
    stage.Tap(In("friendTab", "end"));
    // Gives the list more steps than elsewhere to reach the end before its position is read.
    stage.Step(20);
    EXPECT_FLOAT_EQ(Scroll()->VerticalPosition(), 0);
    EXPECT_FALSE(IsShown("end"));
    EXPECT_FALSE(Player().ChatData->GetNextChat()) << "he has read all of it";
    ScrollTo(0.5f);
    stage.Tap(Head(1));
    EXPECT_FALSE(IsShown("end")); // there is nothing to go back to
}

TEST_F(FriendTalk, EstimatesHowHighLinesGet) {
    const auto height = [&](std::int64_t sender, const std::string& text) {
        return FriendChatIconController::GetChatHight(*Info(sender, text));
    };
    // The base is 150 for an own line and 170 for one by others, and each row adds 36. An empty
    // text has no row.
    EXPECT_EQ(height(1001, ""), 150);
    EXPECT_EQ(height(5, ""), 170);
    // A row holds 50 characters: 50 give 170 + 36 = 206, and one more starts a second row, 170 + 2
    // * 36 = 242.
    EXPECT_EQ(height(5, std::string(50, 'a')), 206);
    EXPECT_EQ(height(5, std::string(51, 'a')), 242);
    // Two rows are added here, not three: 150 + 2 * 36 = 222.
    EXPECT_EQ(height(1001, "a\n\nb"), 222);
    EXPECT_EQ(height(1001, "坦克坦克坦克坦克坦克坦克坦克坦克坦克坦克坦克坦克坦克"), 222); // counts as 52
}

// Whatever players write is shown as it is, and stays inside its cell.
TEST_F(FriendTalk, ShowsNamesAndLinesAsTheyWereSent) {
    const std::vector<std::string> nasty{
        "<size=200>Big</size> <color=#ff0000>red</color> <b>",
        "{0} %s %n {1} \\n &amp; \"quoted\"",
        "😀🚜 坦克大战！ 你好",
        "one\ntwo\n\nfour",
        std::string(199, 'W'),
        "坦克大战坦克大战坦克大战坦克大战坦克大战坦克大战坦克大战坦克大战坦克大战坦克大战坦克大战坦克大战"};
    Befriend({5});
    Pb::MessageSender sender;
    int time = 1000;
    std::vector<Pb::TextMessage> lines;
    // Each text is used three ways: as a line of the friend, as the name sent with it, and as an
    // own line. That gives 12 lines.
    for (const std::string& text : nasty) {
        lines.push_back(Line(ChannelKind::P2P, 5, text, ++time));
        sender.set_name(text);
        lines.back().set_sender_info(Protobuf::Serialize(sender));
        lines.push_back(Line(ChannelKind::P2P, 1001, text, ++time, 5));
    }
    Hear(lines);
    Player().FriendData->GetPlayerInfoByPlayerId(5)->set_name(nasty[0]);
    Open(ChatBtnType::FriendChat);
    SavePanelPictures(stage, "Chat-Nasty");
    std::size_t seen = 0;
    // The list shows only a part of its cells at a time, so it is walked from the end to the top
    // in eleven places. Cells may be met more than once.
    for (int step = 0; step <= 10; ++step) {
        ScrollTo(static_cast<float>(step) / 10);
        for (const auto& cell : In("friendTab", "lines")->GetAllInChildren<FriendChatIconController>()) {
            const auto room = Engine::Rectangle::Need(*cell->GetObject()).Area();
            for (const auto& text : cell->GetObject()->GetAllInChildren<Engine::Text>()) {
                // Hidden texts have no meaningful area, and only the texts called words hold what
                // was written.
                if (!text->GetObject()->IsActiveInScene() || text->GetObject()->Name() != "words") continue;
                ++seen;
                EXPECT_THAT(nasty, testing::Contains(text->GetText()));
                const auto painted = text->PaintedArea();
                const Engine::Object& object = *text->GetObject();
                // The painted area is in the text's own coordinates. It goes through the world
                // into those of the cell, because only there can it be compared with the cell's
                // area.
                const Vector2 low(
                    cell->GetObject()->ToLocalPoint(object.ToWorldPoint({painted.x, painted.y, 0})));
                const Vector2 high(cell->GetObject()->ToLocalPoint(
                    object.ToWorldPoint({painted.Right(), painted.Top(), 0})));
                EXPECT_GE(low.x, room.x) << text->GetText();
                EXPECT_GE(low.y, room.y) << text->GetText();
                EXPECT_LE(high.x, room.Right()) << text->GetText();
                EXPECT_LE(high.y, room.Top()) << text->GetText();
                // What looks like a tag isn't taken for one: every character has its place.
                if (text->GetText() == nasty[0]) EXPECT_GT(text->Lines().Boxes()[0].width, 1);
            }
        }
    }
    // Guards against a test that passes because the loops found nothing to check.
    EXPECT_GT(seen, 2 * nasty.size());
}

// What the hall tells in passing: the bubble, the running band, and the chat line by itself.

#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Groups.h"
#include "fixtures/PanelPictures.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/social/chat/ChatItemController.h"
#include "ui/social/chat/fixture/ChatStage.h"

using namespace Client::UI::Chat;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;

namespace {

// stage.Step counts in these frames, so Step(4 * kFrames + 10) is 130 frames, a little over four
// seconds.
constexpr int kFrames = 30; // a second

// The tests keep their open panel in window and look for its parts with Find, so Bubble() or
// Band() has to run before the first Find.
class HallLines : public ChatStage {
protected:
    HallLines() { EnterGroupAndTeam(); }

    Ref<Object> Bubble() {
        window = stage.Open("UI/Chat/ChatMainUI");
        stage.Step();
        return Find("chat");
    }
    Ref<Object> Band() {
        window = stage.Open("UI/Chat/ChatRidingLantern");
        stage.Step();
        return Find("band");
    }
    // Sends an announcement as a line whose content is a serialized MarqueeMessage instead of
    // plain text. The message carries just the id and the parameters; wording and loop count stand
    // in the table entry with id 1, which is therefore written before the line is heard. The
    // parameter holds markup so that a test can see it escaped.
    void Announce(int loops) {
        tables.MarqueeConfigMgr->MarqueeById.At(1)->LoopCount = loops;
        tables.MarqueeConfigMgr->MarqueeById.At(1)->TemplateCN = "{0} has won";
        Pb::TextMessage line = Line(ChannelKind::Marquee, 1, "", 10);
        Pb::MarqueeMessage content;
        content.set_marquee_id(1);
        content.add_params("<b>Bo");
        line.set_content(Protobuf::Serialize(content));
        Hear({line});
    }
    // How often the band shows something until it rests.
    int Runs(const Ref<Object>& band) {
        // A run is counted when the tween goes from resting to playing, and one already under way
        // at the first look counts too. Watching the band as well keeps the count going through a
        // pause of the tween between two loops.
        const auto way = Find("text")->Get<Engine::MoveTween>();
        int runs = 0;
        for (bool was = false; band->IsActive() || way->IsPlaying(); stage.Step()) {
            if (way->IsPlaying() && !was) ++runs;
            was = way->IsPlaying();
        }
        return runs;
    }
};

} // namespace

TEST_F(HallLines, TheBubbleShowsOneLineAfterTheOther) {
    const Ref<Object> bubble = Bubble();
    // The own line in the middle is not expected in the bubble: the team line comes straight after
    // "<b>One". Markup and line break must come out as they were typed.
    Hear({Line(ChannelKind::P2P, 5, "<b>One", 10), Line(ChannelKind::P2P, 1001, "own", 15, 5),
          Line(ChannelKind::Team, 6, "two\n<size=9>", 20)});
    stage.Step();
    EXPECT_TRUE(bubble->IsActive());
    EXPECT_EQ(TextOf(Find("text")), "<b>One");
    EXPECT_EQ(TextOf(Find("name")), "P5");
    SavePanelPictures(stage, "Chat-Bubble");
    // After 130 more frames the first line is still there, and 15 further frames bring the next,
    // so the change falls between 130 and 145 frames after the first look.
    stage.Step(4 * kFrames + 10);
    EXPECT_EQ(TextOf(Find("text")), "<b>One"); // fading
    stage.Step(kFrames / 2);
    EXPECT_EQ(TextOf(Find("text")), "two\n<size=9>");
    stage.Step(5 * kFrames);
    EXPECT_FALSE(bubble->IsActive());

    // An event isn't told, and what follows waits for the next news.
    Pb::TextMessage event = Line(ChannelKind::Group, 1, "", 30);
    event.set_content(BytesOf<Pb::PbGroupMessage>("type: 6 members { id: 7 }"));
    Hear({event, Line(ChannelKind::Team, 6, "three", 40)});
    stage.Step(2);
    EXPECT_FALSE(bubble->IsActive());
    // A batch without any line is news enough to let the waiting one out.
    Hear({});
    stage.Step();
    EXPECT_EQ(TextOf(Find("text")), "three");
}

TEST_F(HallLines, TheBubbleBeginsWithWhatCameDuringABattle) {
    // This is said before the panel exists, so the bubble has to find the line among what was
    // kept.
    Hear({Line(ChannelKind::P2P, 5, "Where are you?", 10)});
    const Ref<Object> bubble = Bubble();
    stage.Step();
    EXPECT_TRUE(bubble->IsActive());
    EXPECT_EQ(TextOf(Find("text")), "Where are you?");
}

TEST_F(HallLines, TheBubbleRepeatsNothingThatWasRead) {
    const Ref<Object> bubble = Bubble();
    Hear({Line(ChannelKind::P2P, 5, "one", 10), Line(ChannelKind::Group, 6, "two", 20),
          Line(ChannelKind::Team, 7, "three", 30)});
    // One second is far less than a line's usual stay of over four, so the next text can appear
    // here just because the line before it was marked as read.
    for (const char* const text : {"one", "two", "three"}) {
        stage.Step(kFrames);
        EXPECT_EQ(TextOf(Find("text")), text);
        Player().ChatData->DeleteFriendNotRead(5);
        // The std::string makes this compare characters; two char pointers would compare
        // addresses.
        if (text == std::string("two")) Player().ChatData->ClearGroupNotReadList();
    }
    // No frame is stepped after this, so the bubble must close as soon as its last line is read.
    Player().ChatData->ClearTeamNotReadList();
    EXPECT_FALSE(bubble->IsActive());
}

TEST_F(HallLines, ALongLineEndsInsideTheBubble) {
    Bubble();
    std::string tale;
    for (int i = 0; i < 40; ++i)
        tale += "和平 and quiet ";
    Hear({Line(ChannelKind::P2P, 5, tale, 10)});
    stage.Step(3);
    const auto text = Find("text")->Get<Engine::Text>();
    // The beginning has to survive and an ellipsis has to mark the cut.
    EXPECT_THAT(text->GetText(),
                testing::AllOf(testing::StartsWith("和平 and quiet"), testing::EndsWith("…")));
    const auto height = [](const Ref<Object>& object) { return Engine::Rectangle::Need(*object).Size().y; };
    EXPECT_LE(height(Find("said")), height(window));
}

TEST_F(HallLines, TheBandRunsAsLongAsItsTextIs) {
    const Ref<Object> band = Band();
    const Ref<Object> text = Find("text");
    // With the fitter on, the width would follow the text; a fixed 650 gives the way and its
    // duration known values.
    text->Get<Engine::Fitter>()->SetEnabled(false);
    Engine::Rectangle::Need(*text).SetWidth(650);
    Hear({Line(ChannelKind::World, 5, "Hi\n<b>all", 10)});
    stage.Step(5);
    // The line break becomes a space, and the player's markup is escaped while the band's own
    // colour tag for the name is not.
    EXPECT_EQ(TextOf(text), "<color=#feea56>P5：</color>" + Engine::TextLayout::Escaped("Hi <b>all"));
    EXPECT_TRUE(Find("head")->IsActive());
    const auto way = text->Get<Engine::MoveTween>();
    EXPECT_EQ(way->To().x, -1630);
    int frames = 0;
    for (; way->IsPlaying(); ++frames)
        stage.Step();
    // 10.72 seconds are 321.6 frames, so 320 to 323 counted frames pass.
    EXPECT_NEAR(frames, 10.72 * kFrames, 2);
    stage.Step();
    EXPECT_FALSE(band->IsActive());
    // A line from sender 1 runs without the head that player 5's line had.
    Hear({Line(ChannelKind::World, 1, "From the makers", 20)});
    stage.Step(4 * kFrames);
    EXPECT_TRUE(band->IsActive());
    EXPECT_FALSE(Find("head")->IsActive());
    SavePanelPictures(stage, "Chat-Band");
}

TEST_F(HallLines, AnAnnouncementIsRepeatedOnlyInTheHall) {
    // The band isn't open yet, so the announcement must wait for it and then run once.
    Announce(1); // during the battle
    const Ref<Object> band = Band();
    EXPECT_EQ(Runs(band), 1);
    Announce(3);
    // The parameter is escaped before it goes into the template; the template's own words stay as
    // they are.
    EXPECT_EQ(TextOf(Find("text")), Engine::TextLayout::Escaped("<b>Bo") + " has won");
    EXPECT_EQ(Runs(band), 3);
    menus.ChangeToMainTabMenu(Client::UI::MainTabMenu::Info, MenuType::MailUI);
    // Three loops are asked for again, but outside the main tab one run is all that may be seen.
    Announce(3);
    EXPECT_EQ(Runs(band), 1);
    Announce(1);
    stage.Step(kFrames);
    EXPECT_FALSE(band->IsActive()); // waits in the queue
    menus.ChangeToMainTabMenu(Client::UI::MainTabMenu::Main);
    stage.Step();
    // The last announcement asks for one loop, yet three runs are due: 3 - 1 = 2 still owed by the
    // one before, plus 1.
    EXPECT_EQ(Runs(band), 3);
}

TEST_F(HallLines, AChatLineIsAsHighAsItsText) {
    window = stage.Open("UI/Chat/ChatItem");
    const auto cell = window->Get<ChatItemController>();
    // One cell is filled again and again, so anything left over from the line before would show in
    // the next size. The age is in milliseconds: 180'000 is 180 seconds, shown as "3 min 0 s ago".
    const auto show = [&](const std::string& name, int isSystem, std::int64_t age) {
        const auto line = MakePtr<ChatInfo>();
        line->SenderId = 5;
        line->SenderName = name;
        line->SenderContent = "Some <b>text";
        line->IsSys = isSystem;
        line->ImgBgName = isSystem ? "Gbg" : "";
        line->SenderTime = Now() - age;
        cell->SetChatItem(line);
        stage.Step(2);
        return Engine::Rectangle::Need(*window).Size();
    };
    EXPECT_EQ(show("Bo", 1, 0), Engine::Vector2(1385.8f, 66));
    const float row = Find("eventText")->Get<Engine::Text>()->PreferredHeight();
    EXPECT_GT(show("Bo", 0, 500).y, 160 + row);
    EXPECT_EQ(TextOf(Find("time")), "Just now");
    const float text = Find("said")->Descendant("words")->Get<Engine::Text>()->PreferredHeight();
    EXPECT_FLOAT_EQ(show("Bo", 0, 180'000).y, 160 + text);
    EXPECT_EQ(TextOf(Find("time")), "3 min 0 s ago");
    // The same words under the name Ann take 20 less in height than under Bo.
    EXPECT_FLOAT_EQ(show("Ann", 0, 0).y, 140 + text);
    // The size is asked for with an empty argument and must match the line set last.
    EXPECT_FLOAT_EQ(cell->GetItemSize({}).y, 140 + text);
}

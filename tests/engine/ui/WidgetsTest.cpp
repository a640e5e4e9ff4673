/*
 * Puts small interfaces on a stage, from markup or from layout files, plays fingers and keys on
 * them and reads the widgets back. A test goes from an object to its component, and from an input
 * to the state that must follow. Touches sent one by one with Send need a Step before their effect
 * is read, while the results of Tap, Drag and Type are read straight away. gtest builds the stage
 * anew for each test, but the language of the phrases isn't part of it, so the test that changes
 * it sets it back.
 */
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Minimap.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/PointerArea.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "fixtures/InterfaceStage.h"

namespace Engine {
namespace {

using testing::ElementsAre;

class Widgets : public testing::Test {
protected:
    // Looks through all levels below the panel. An unknown name gives null and no failure of its
    // own, so the names here must match the ids in the layout.
    template <class T>
    Ref<T> Find(const Ref<Object>& panel, std::string_view name) {
        const Ref<Object> object = panel->Descendant(name);
        return object ? object->Get<T>() : nullptr;
    }
    InterfaceStage stage;
};

TEST_F(Widgets, TheDemonstrationAnswersFingers) {
    const Ref<Object> panel = stage.Open("UI/Demo/Widgets");
    stage.Step();

    // The layout has to begin with the sound on: a single tap must leave it off and hide its mark.
    const Ref<Toggle> sound = Find<Toggle>(panel, "sound");
    stage.Tap(sound->GetObject());
    EXPECT_FALSE(sound->IsOn());
    EXPECT_FALSE(panel->Descendant("mark")->IsActive());

    // The bar and the dial are bound to the slider.
    const Ref<Slider> volume = Find<Slider>(panel, "volume");
    // The slider begins at 0.5 and has 640 - 56 = 584 units of travel, so 150 units add about
    // 0.257 and it ends near 0.757.
    stage.Drag(volume->GetObject(), {150, 0});
    EXPECT_NEAR(volume->GetValue(), 0.5f + 150 / (640.0f - 56), 0.01f);
    EXPECT_EQ(Find<Slider>(panel, "shown")->GetValue(), volume->GetValue());
    EXPECT_EQ(Find<Image>(panel, "dial")->Fill(), volume->GetValue());
    // Far more than the travel that is left: the value stops at exactly 1.
    stage.Drag(volume->GetObject(), {2000, 0});
    EXPECT_EQ(volume->GetValue(), 1);

    const Ref<TextInput> name = Find<TextInput>(panel, "name");
    // The limit counts characters, not bytes. The two Chinese ones take three bytes each in UTF-8,
    // so the 12 that are kept fill 16 bytes.
    stage.Type(name->GetObject(), "铁獾 and many more letters");
    EXPECT_EQ(name->GetText(), "铁獾 and many ") << "12 characters";
    EXPECT_EQ(Find<Text>(panel, "greeting")->GetText(), name->GetText());
    EXPECT_EQ(stage.world.Part<TouchInput>().Selected()->Name(), "name");

    const Ref<DropDown> quality = Find<DropDown>(panel, "quality");
    stage.Tap(quality->GetObject());
    ASSERT_TRUE(quality->IsOpen());
    const Ref<Object> list = quality->GetObject()->ChildByName("list");
    stage.Step();
    stage.world.Part<Screen>().SavePicture(PanelPicture("Demo-Widgets-open"));
    // With the original at index 0, index 3 is the third choice.
    stage.Tap(list->Child(3)); // the hidden original comes first
    EXPECT_FALSE(quality->IsOpen());
    EXPECT_EQ(quality->ChosenText(), "High  高");
    stage.Tap(quality->GetObject());
    stage.Tap(sound->GetObject());
    EXPECT_FALSE(quality->IsOpen()) << "a press elsewhere closes it";

    const Ref<ScrollView> view = Find<ScrollView>(panel, "players");
    // Position 1 is the top of the list. Pulling the content up lowers it, and pulling it down by
    // more than that takes it above 1.
    stage.Drag(view->GetObject(), {0, 200});
    EXPECT_LT(view->VerticalPosition(), 0.9f);
    // The last argument keeps the finger down, as the list springs back once it is let go. The
    // finger is lifted by hand below, and 60 steps give the list time to return.
    stage.Drag(view->GetObject(), {0, -900}, false);
    EXPECT_GT(view->VerticalPosition(), 1) << "it can be pulled past its end";
    stage.Send(0, TouchPhase::Ended, {0, 0});
    stage.Step(60);
    EXPECT_NEAR(view->VerticalPosition(), 1, 0.001f);
    EXPECT_THAT(stage.log.Lines(LogChannel::Error), ElementsAre());
}

TEST_F(Widgets, ADialWithoutPictureShowsItsShareOnly) {
    Texture picture{20, 20};
    const Ref<Image> dial = stage.world.Create("dial")->Add<Image>();
    dial->GetRectangle().SetSize({20, 20});
    dial->SetFillKind(SpriteFill::Kind::Radial, SpriteFill::From::Top);
    // The picture has 20 x 20 = 400 pixels, so a share of 0.25 must cover exactly 100 of them.
    for (const auto& [share, pixels] : {std::pair(0.0f, 0), std::pair(0.25f, 100), std::pair(1.0f, 400)}) {
        picture.Clear();
        dial->SetFill(share);
        Painter painter(picture);
        // The dial is painted around its own middle. Moved by half its size, it covers the whole
        // picture and none of it is cut off.
        painter.PushTransform({10, 10});
        dial->Paint(painter);
        // Clear leaves zeros, so whatever is no longer zero was painted: at a quarter 300 zeros
        // remain, and 400 - 300 = 100.
        EXPECT_EQ(400 - std::count(picture.Pixels(), picture.Pixels() + 400, 0u), pixels) << share;
    }
}

TEST_F(Widgets, RectanglesFollowTheirParents) {
    const Ref<Object> parent = stage.Show("<object size='400 200'><object id='a'/></object>");
    Rectangle& a = Rectangle::Need(*parent->Child(0));
    // The size is the delta plus the part of the parent between the anchors. In the last case that
    // is 0.5 * 400 + 20 = 220 by 200 - 100 = 100. The pivot at the right edge then sits at 0.75 *
    // 400 = 300, which puts the left edge at 300 - 220 = 80.
    struct Case {
        Vector2 min, max, pivot, position, delta;
        Vector2 size, lowerLeft; // from the parent's lower left corner
    };
    const Case cases[] = {
        {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {10, 20}, {100, 50}, {100, 50}, {160, 95}},
        {{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {0, 0}, {400, 200}, {0, 0}},
        {{0, 1}, {0, 1}, {0, 1}, {10, -20}, {100, 50}, {100, 50}, {10, 130}},
        {{0, 0}, {1, 0}, {0, 0}, {5, 0}, {-50, 40}, {350, 40}, {5, 0}},
        {{0.25f, 0}, {0.75f, 1}, {1, 0.5f}, {0, 0}, {20, -100}, {220, 100}, {80, 50}},
    };
    for (const Case& c : cases) {
        a.SetAnchors(c.min, c.max);
        a.SetPivot(c.pivot);
        a.SetAnchoredPosition(c.position);
        a.SetSizeDelta(c.delta);
        EXPECT_EQ(a.Size(), c.size);
        // LocalPosition counts from the middle of the parent and Area from the pivot of the
        // rectangle itself. Adding half of the parent's 400 x 200 moves the origin to its lower
        // left corner.
        const Vector2 corner =
            Vector2(a.LocalPosition()) + Vector2(a.Area().x, a.Area().y) + Vector2(200, 100);
        EXPECT_NEAR(glm::distance(corner, c.lowerLeft), 0, 1e-3f) << corner.x << " " << corner.y;
    }

    // Offsets are the distances of the corners from their anchors. The width is thus 0.95 * 400 -
    // 30 - 10 = 340, and once the parent is 800 wide it is 720. No step lies between the change
    // and the check, so sizes must not wait for one.
    a.SetOffsets({10, 20}, {-30, -40});
    a.SetAnchors({0.05f, 0}, {1, 1});
    EXPECT_EQ(a.OffsetMin(), Vector2(10, 20)) << "anchors leave the offsets alone";
    EXPECT_EQ(a.Size(), Vector2(400 * 0.95f - 40, 140));
    Rectangle::Need(*parent).SetSize({800, 200});
    EXPECT_EQ(a.Size(), Vector2(800 * 0.95f - 40, 140)) << "within the call";
}

TEST_F(Widgets, TheScalerFitsTheReferenceSize) {
    struct Case {
        int width, height;
        Canvas::Match match;
        float weight, scale;
    };
    // The reference size is 2435 x 1370. At 4870 x 1370 the width asks for 2 and the height for 1;
    // weight 0 takes the width, 1 the height, and 0.5 gives the square root of 2 * 1. Smaller
    // takes the lesser ratio, in the last case 685 / 1370 = 0.5.
    const Case cases[] = {
        {2435, 1370, Canvas::Match::Blend, 0.5f, 1},  {4870, 1370, Canvas::Match::Blend, 0, 2},
        {4870, 1370, Canvas::Match::Blend, 1, 1},     {4870, 1370, Canvas::Match::Blend, 0.5f, 1.41421f},
        {4870, 685, Canvas::Match::Smaller, 0, 0.5f},
    };
    const Ref<Canvas> canvas = stage.canvas->Get<Canvas>();
    const Ref<Canvas> inner = stage.Show("<canvas/>")->Get<Canvas>();
    for (const Case& c : cases) {
        stage.world.Part<Screen>().SetSize(c.width, c.height);
        canvas->SetScaler(c.match, c.weight);
        EXPECT_NEAR(canvas->Scale(), c.scale, 1e-4f);
        const Vector2 size = Rectangle::Need(*stage.canvas).Size();
        // The canvas measures itself in layout units, so its size times the scale must give the
        // pixels again. Half a pixel is allowed because the scales in the table are rounded.
        EXPECT_NEAR(size.x * c.scale, c.width, 0.5f);
        EXPECT_NEAR(size.y * c.scale, c.height, 0.5f);
        // A canvas within another one has to follow it at each change, without a step.
        EXPECT_EQ(inner->Size(), canvas->Size());
    }
}

TEST_F(Widgets, TouchesGoToTheTopmostGraphicAndUpToAHandler) {
    // Later siblings lie on top. The button reaches 300 units to each side of the middle, so both
    // the plain image around -150 and the blocker around 250 cover parts of it, and each tap below
    // hits just one of the three.
    const Ref<Object> panel = stage.Show(R"(
      <object anchor="fill">
        <button id="below" size="600 400"><image id="cover" size="100 100" touchable="true"/></button>
        <image size="300 300" at="-150 0"/>
        <touch id="blocker" size="100 400" at="250 0"/>
      </object>)");
    const Ref<Button> button = Find<Button>(panel, "below");
    std::vector<std::string> heard;
    // Each handler keeps its own copy of the name, as it runs long after the loop has ended.
    for (auto [event, name] :
         {std::pair{&button->down, "down"}, {&button->up, "up"}, {&button->click, "click"}})
        event->Add([&heard, name = std::string(name)] { heard.push_back(name); });
    TouchInput& input = stage.world.Part<TouchInput>();

    stage.Tap(panel->Descendant("cover"));
    EXPECT_THAT(heard, ElementsAre("down", "up", "click")) << "a picture in the button is part of it";
    EXPECT_EQ(input.Selected()->Name(), "below");
    heard.clear();

    stage.Tap(panel->ChildByName("image"));
    EXPECT_EQ(heard.size(), 3u) << "pictures that take no touches are passed through";
    heard.clear();

    stage.Tap(panel->ChildByName("blocker"));
    EXPECT_TRUE(heard.empty());
    // A press that ends at something else also takes the selection away from the button.
    EXPECT_FALSE(input.Selected());

    // Two fingers, of which one slides off before it is lifted.
    const Vector2 middle = InterfaceStage::MiddleOf(button->GetObject());
    // The button reaches 200 units above its middle: the second finger at 150 is on it, the first
    // one at 500 has left it. Both give a "down", but together they make a single "up" and a
    // single "click".
    stage.Send(0, TouchPhase::Began, middle);
    stage.Send(1, TouchPhase::Began, middle + Vector2(0, 150));
    stage.Step();
    stage.Send(0, TouchPhase::Moved, middle + Vector2(0, 500));
    stage.Send(0, TouchPhase::Ended, middle + Vector2(0, 500));
    stage.Step();
    // A finger that was lifted in this step is still listed, so the count is 2 and not 1.
    EXPECT_EQ(input.Touches().size(), 2u);
    stage.Send(1, TouchPhase::Ended, middle + Vector2(0, 150));
    stage.Step();
    EXPECT_THAT(heard, ElementsAre("down", "down", "up", "click")) << "one holds it for both";
    heard.clear();

    // The overlay lies on top, unless its canvas lets touches through.
    const Ref<Object> cover = stage.world.Create("Cover", stage.overlay);
    cover->Add<TouchArea>();
    // Stretched over the whole overlay, the area takes the touch before the button below can get
    // it.
    Rectangle::Need(*cover).Stretch();
    stage.Tap(button->GetObject());
    EXPECT_TRUE(heard.empty());
    stage.overlay->Get<Canvas>()->SetTakesTouches(false);
    stage.Tap(button->GetObject());
    EXPECT_EQ(heard.size(), 3u);
}

TEST_F(Widgets, AHandlerThatFailsDoesntStopTheOthers) {
    const Ref<Object> panel = stage.Show("<button/>");
    const Ref<Button> button = panel->Get<Button>();
    int heard = 0;
    // The order matters: the failing handler comes first, so the other two are heard only if the
    // event goes on after an exception.
    button->click.Add([&] { throw std::runtime_error("no money"); });
    const int removed = button->click.Add([&] { heard += 100; });
    // Takes a handler out of the event while it is running and destroys the owner of the event as
    // well. The sum of 101 shows that the second handler ran once, before this one removed it.
    button->click.Add([&] {
        ++heard;
        button->click.Remove(removed);
        panel->Destroy();
    });
    stage.Tap(panel);
    EXPECT_EQ(heard, 101);
    EXPECT_TRUE(stage.log.Contains("no money"));
    EXPECT_FALSE(panel);
}

TEST_F(Widgets, GroupsAndFittersHoldInTheSameCall) {
    const Ref<Object> panel = stage.Show(R"(
      <column size="600 100" style="fitHeight" spacing="0 10" padding="20 30 20 40">
        <text id="first" size="500 50" text="one"/>
        <row id="row" size="500 80" spacing="20 0"><object size="100 80"/><object id="gone" size="100 80" active="false"/><object id="last" size="60 40"/></row>
        <text id="note" size="560 10" text="short"><component class="Fitter" height="Preferred"/></text>
      </column>)");
    const Rectangle& column = Rectangle::Need(*panel);
    const Ref<Text> note = Find<Text>(panel, "note");
    const float before = column.Height();
    // The second and fourth numbers of the padding, 30 and 40, count for the height, and so do the
    // two gaps of 10 between the three children. The note counts with its preferred height, not
    // with the 10 it was given, because of its Fitter.
    EXPECT_NEAR(before, 30 + 50 + 10 + 80 + 10 + note->PreferredHeight() + 40, 0.01f);
    note->SetText(
        "A text that is so long that it surely needs more than a single line of this narrow column");
    EXPECT_GT(column.Height(), before + 40);

    const Rectangle& last = Rectangle::Need(*panel->Descendant("last"));
    // An inactive child takes neither room nor spacing: the last one begins at 100 + 20 = 120, and
    // at 100 + 20 + 100 + 20 = 240 once the middle one is active.
    const auto left = [&] { return last.LocalPosition().x + last.Area().x + 250; }; // of a row of 500
    EXPECT_EQ(left(), 120);
    panel->Descendant("gone")->SetActive(true);
    EXPECT_EQ(left(), 240);
}

TEST_F(Widgets, ARowOfAnyWidthComesToRest) {
    const Ref<Object> row =
        stage.Show("<row stretchWidth='true' spacing='0 0' size='900 100'><object/><object/><object/></row>");
    // Most of these widths can't be divided by three without a rest, such as 500 / 3 = 166.67, so
    // rounding must not make the row lay itself out again and again.
    for (int width = 500; width < 2000; width += 7) {
        Rectangle::Of(*row)->SetWidth(static_cast<float>(width));
        EXPECT_NEAR(Rectangle::Of(*row->Child(0))->Size().x, static_cast<float>(width) / 3, 0.01f);
        // ASSERT rather than EXPECT: the line stays in the log, so every later width would fail
        // along with the first.
        ASSERT_FALSE(stage.log.Contains("never come to rest")) << width;
    }
}

TEST_F(Widgets, ATextKnowsItsLinesAndCharacters) {
    const Ref<Text> text = stage.Show("<text size='300 400' text='' font='40'/>")->Get<Text>();
    text->SetText("<color=#ff0000>ab</color>c");
    EXPECT_EQ(text->GetText(), "<color=#ff0000>ab</color>c") << "as it was written";
    const std::vector<Rect>& boxes = text->Lines().Boxes();
    // There is a box for each character as written, tags included. The opening tag takes 0 to 14,
    // "ab" 15 and 16, the closing tag 17 to 24 and "c" 25, which makes 26. Characters of tags have
    // no width, so "c" follows right after "b".
    ASSERT_EQ(boxes.size(), 26u);
    EXPECT_EQ(boxes[0].width, 0);
    EXPECT_GT(boxes[15].width, 0);
    EXPECT_GE(boxes[25].x, boxes[16].Right() - 0.01f);
    const float one = text->PreferredHeight();
    text->SetText("one two three four five six seven eight nine ten");
    // The height is that of the wrapped text, so divided by the height of one line it gives the
    // number of lines. The preferred width is that of the unwrapped text and may exceed the 300
    // units of the box.
    EXPECT_NEAR(text->PreferredHeight() / one, static_cast<double>(text->Lines().Lines().size()), 0.05);
    EXPECT_GT(text->PreferredWidth(), 600);
}

TEST_F(Widgets, InputsKeepTheirRulesAndDontRecurse) {
    const Ref<TextInput> input = stage.Show("<input content='Digits' limit='5'/>")->Get<TextInput>();
    stage.Type(input->GetObject(), "12a3");
    EXPECT_EQ(input->GetText(), "123");
    int calls = 0;
    input->changed.Add([&](const std::string& text) {
        ++calls;
        // Called with "999", it sets "500" and is called again from within; 500 isn't above 500,
        // so that ends it after two calls. The typed digits arrive as one change, or there would
        // be more.
        if (std::stoi(text) > 500) input->SetText("500");
    });
    stage.Type(input->GetObject(), "999");
    EXPECT_EQ(input->GetText(), "500");
    EXPECT_EQ(calls, 2);
    std::string ended;
    input->finished.Add([&](const std::string& text) { ended = text; });
    // Both keys wait for the same step and must be handled in order: "500" loses its last digit
    // before Enter reports it.
    stage.world.Part<TouchInput>().SendKey(Key::Backspace);
    stage.world.Part<TouchInput>().SendKey(Key::Enter);
    stage.Step();
    EXPECT_EQ(ended, "50");
    EXPECT_FALSE(input->IsFocused());

    input->changed.Clear();
    // Every change makes another one, so SetText has to break the chain itself to return at all.
    // The bound is loose on purpose: only the end of it counts, not the exact length.
    input->changed.Add([&](const std::string& text) { input->SetText(text + "0"); }); // changes it again
    input->SetText("1");
    EXPECT_LT(input->GetText().size(), 20u);
}

TEST_F(Widgets, ATapGoesOnWithATextAndBeginsANumberAnew) {
    for (const auto& [kind, typed] : {std::pair("Any", "15"), {"Digits", "5"}}) {
        const Ref<TextInput> input =
            stage.Show("<input content='" + std::string(kind) + "'/>")->Get<TextInput>();
        input->SetText("1"); // as screens do
        stage.Type(input->GetObject(), "5");
        EXPECT_EQ(input->GetText(), typed);
    }
}

TEST_F(Widgets, ALongLineMovesSoThatItsEndIsSeen) {
    const Ref<TextInput> input = stage.Show("<input size='400 108'/>")->Get<TextInput>();
    const Ref<Object> view = input->GetObject()->ChildByName("view");
    const Ref<Text> label = view->ChildByName("label")->Get<Text>();
    stage.Type(input->GetObject(), std::string(60, 'W'));
    const Rect lines = label->PaintedArea();
    // The label moves inside the view, so its own offset is added to the right edge of its letters
    // before that is compared with the edge of the view. The end must be inside, but by less than
    // 10 units.
    const float end = label->GetRectangle().AnchoredPosition().x + lines.Right();
    EXPECT_LE(end, Rectangle::Need(*view).Area().Right());
    EXPECT_GT(end, Rectangle::Need(*view).Area().Right() - 10);
    stage.world.Part<TouchInput>().SendKey(Key::Home);
    stage.Step();
    EXPECT_EQ(label->GetRectangle().AnchoredPosition().x, 0);
}

// As lists do that load more above the first line while a finger pulls it.
TEST_F(Widgets, AFingerGoesOnWhereCodeHasScrolledTo) {
    const Ref<Object> panel = stage.Show("<scrollArea size='800 600' contentSize='0 6600'/>");
    const Ref<ScrollView> scroll = panel->Get<ScrollView>();
    stage.Drag(panel, {0, -100}, false);
    // Happens while the finger is still down. The content can travel 6600 - 600 = 6000 units, so
    // the next 60 units of the finger are worth only 0.01. Counted from where the drag began, they
    // would take the list back to the top.
    scroll->SetVerticalPosition(0.5f);
    stage.Send(0, TouchPhase::Moved, InterfaceStage::MiddleOf(panel) + Vector2(0, -160));
    stage.Step(5);
    EXPECT_NEAR(scroll->VerticalPosition(), 0.5f, 0.04f);
    stage.Send(0, TouchPhase::Ended, InterfaceStage::MiddleOf(panel) + Vector2(0, -160));
    // The jump by half the list must not pass for speed of the finger, or the list would run on
    // after the lift.
    stage.Step(30);
    EXPECT_NEAR(scroll->VerticalPosition(), 0.5f, 0.04f); // it wasn't thrown there
}

TEST_F(Widgets, SticksAndPadsMoveTheirAxes) {
    const Ref<Object> panel = stage.Show(R"(
      <object anchor="fill"><joystick id="stick" at="-600 0"/><touchPad id="pad" at="600 0" size="500 500"/></object>)");
    const TouchInput& input = stage.world.Part<TouchInput>();
    const Vector2 stick = InterfaceStage::MiddleOf(panel->Child(0)),
                  pad = InterfaceStage::MiddleOf(panel->Child(1));
    EXPECT_EQ(input.Axis("JHorizontal"), 0);
    stage.Send(0, TouchPhase::Began, stick);
    // 85 units give 0.5, so the full deflection is at 170. Further out the length is held at 1,
    // and the diagonal pull below gives 0.7071 on each axis.
    stage.Send(0, TouchPhase::Moved, stick + Vector2(85, 0));
    stage.Send(1, TouchPhase::Began, pad);
    stage.Step();
    EXPECT_NEAR(input.Axis("JHorizontal"), 0.5f, 0.01f);
    EXPECT_EQ(input.Axis("JVertical"), 0);
    stage.Send(0, TouchPhase::Moved, stick + Vector2(300, -300));
    stage.Send(1, TouchPhase::Moved, pad + Vector2(0, 40));
    stage.Step();
    EXPECT_NEAR(input.Axis("JVertical"), -0.7071f, 0.001f);
    // The pad reports how far its finger went during the step, not where it is. With the finger
    // still down but at rest, the next step gives 0.
    EXPECT_NEAR(input.Axis("TVertical"), 40, 0.5f);
    stage.Send(0, TouchPhase::Ended, stick);
    stage.Step();
    EXPECT_EQ(input.Axis("JHorizontal"), 0);
    EXPECT_EQ(input.Axis("TVertical"), 0) << "the finger rests";
}

TEST_F(Widgets, LayoutsSpeakThePlayersLanguage) {
    Phrases::SetLanguage("en_US");
    const auto shown = [&](const char* key) {
        return stage.Show("<text text='" + std::string(key) + "'/>")->Get<Text>()->GetText();
    };
    // Asked for keys of the game; without an answer the key itself is shown, as for "L2-B".
    Phrases::SetSource([](const std::string& key) {
        return key == "L1-A" ? std::optional<std::string>("from the game") : std::nullopt;
    });
    EXPECT_EQ(shown("Demo-LeaveText"), "Your crew fights on without you.\nThe reward is lost.");
    EXPECT_EQ(shown("L1-A"), "from the game");
    EXPECT_EQ(shown("L2-B"), "L2-B");
    Phrases::SetLanguage("zh_CN");
    EXPECT_EQ(shown("Demo-Stay"), "留下");
    Phrases::SetLanguage("en_US");
}

TEST_F(Widgets, ACanvasCanStandInTheScene) {
    Screen& screen = stage.world.Part<Screen>();
    screen.SetSize(200, 200);
    const Ref<Object> camera = stage.world.Create("Camera");
    camera->SetPosition({0, 0, -5});
    camera->Add<Camera>()->orthographic = true; // sees ten units
    // Made without a parent, the board stands in the world and is seen through the camera, not
    // through the canvas of the stage.
    const Ref<Object> board = Instantiate(Template::Read(
        "<worldCanvas size='400 400'><image size='200 200' at='-100 100' color='#ff0000'/></worldCanvas>",
        "Test.xml"));
    stage.Step();
    const auto pixel = [&](int x, int y) { return screen.Picture().Row(y)[x]; };
    // The picture is the upper left quarter of the board, whose middle is at pixel (100, 100).
    // Rows count from the top, and a pixel holds alpha, red, green and blue from its highest byte
    // down.
    EXPECT_EQ(pixel(80, 80), 0xFFFF0000);
    EXPECT_NE(pixel(120, 80), 0xFFFF0000) << "to the right of it";
    EXPECT_NE(pixel(55, 55), 0xFFFF0000) << "beyond the canvas";
    board->GetInChildren<Image>()->SetColor({0, 1, 0, 1});
    stage.Step();
    EXPECT_EQ(pixel(80, 80), 0xFF00FF00);
}

TEST_F(Widgets, TheMinimapShowsWhereThingsAre) {
    const Ref<Object> panel = stage.Show("<minimap size='426 426'/>");
    // The map shows 213 units of the world on 426 of its own, so one becomes two. The tank is 50
    // to the right of the centre and 10 below it in z, which gives (100, -20); its height doesn't
    // count.
    Minimap::Of(stage.world)->SetView({100, 0, 100}, 213);
    const Ref<Object> tank = stage.world.Create("Tank");
    tank->SetPosition({150, 5, 90});
    tank->SetEuler({0, 90, 0});
    const Ref<MinimapItem> item = tank->Add<MinimapItem>();
    item->SetTemplate(Template::Load("UI/MiniMapIcon/ItemPrefab"));
    item->Show();
    const Ref<Image> icon = item->Icon();
    ASSERT_TRUE(icon);
    EXPECT_EQ(icon->GetRectangle().AnchoredPosition(), Vector2(100, -20));
    // A heading turns clockwise as seen from above, a picture counterclockwise, so 90 becomes 360
    // - 90 = 270.
    EXPECT_NEAR(icon->GetObject()->LocalEuler().z, 270, 0.01f) << "to the right";
    tank->SetPosition({100, 0, 100});
    stage.Step();
    EXPECT_EQ(icon->GetRectangle().AnchoredPosition(), Vector2(0, 0));
    item->SetTurning(false);
    stage.Step();
    EXPECT_NEAR(icon->GetObject()->LocalEuler().z, 0, 0.01f);
    item->ShowCircleOnly();
    EXPECT_FALSE(icon->IsEnabled());
    EXPECT_TRUE(item->Circle()->IsRunning());
    item->DestroyIcon();
    EXPECT_FALSE(icon);
    item->Show();
    EXPECT_TRUE(item->Icon()) << "a tank that comes back is seen again";
}

} // namespace
} // namespace Engine

/*
 * Checks the small interface widgets one by one: picture sequences, pictures by language, press
 * effects, gradients, motion, screen capture, the choice of quality, and text with links and
 * pictures in it. A widget is built on an InterfaceStage, mostly from markup, the stage is stepped
 * by frames of a thirtieth of a second, and the test then reads the sprite, colour, place or pixel
 * that came out. Preferences and the device are reached through installed pointers, so tests that
 * install a local one must take it out before it goes. The rich text tests share a fixture that
 * builds the text and gathers the targets of tapped links.
 */
#include "engine/core/Preferences.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/Pictures.h"
#include "program/GameManager.h"
#include "ui/framework/widgets/AutoQualitySetter.h"
#include "ui/framework/widgets/GradientProcessColor.h"
#include "ui/framework/widgets/ImageAnimation.h"
#include "ui/framework/widgets/Motions.h"
#include "ui/framework/widgets/RichText.h"
#include "ui/framework/widgets/ScreenEffects.h"
#include "ui/helpers/ClientPictures.h"

using Engine::Color;
using Engine::Image;
using Engine::Object;
using Engine::Ref;
using Engine::Sprite;
using Engine::Vector2;

namespace {

class SmallWidgets : public testing::Test {
protected:
    InterfaceStage stage;
};

TEST_F(SmallWidgets, AnimationEndsBeforeTheFirstMissingPicture) {
    const auto image = stage.Show("<image/>")->Get<Image>();
    const Ptr<Sprite> first = BlankSprite("a"), second = BlankSprite("b");
    // Four frames are 0.133 s, just over the 0.12 s that a picture stays, so each round moves on
    // by one picture and the names spell the sequence.
    const auto shown = [&](int frames) {
        std::string names;
        for (int i = 0; i < frames; ++i) {
            stage.Step(4);
            names += image->GetSprite()->name;
        }
        return names;
    };
    // The null cuts the list after the first picture, so only "a" is left to repeat and "b" does
    // not come up.
    const auto animation = ImageAnimation::Begin(image, {first, nullptr, second}, 0.12f);
    EXPECT_EQ("aaa", shown(3));
    // A second Begin on the same image hands back the animation that already runs there, now with
    // both pictures. The first look comes after one change, hence "baba" and not "abab".
    EXPECT_EQ(animation, ImageAnimation::Begin(image, {first, second}, 0.12f));
    EXPECT_EQ("baba", shown(4));
}

TEST_F(SmallWidgets, LanguageChoosesThePicture) {
    Engine::Preferences kept;
    Engine::Preferences::Install(&kept);
    // The empty language has to come first: it leaves the preference unset, and the same
    // preferences serve all four rounds. An unlisted language such as kr_KR falls back to the
    // first picture.
    for (const auto& [language, name] :
         {std::pair("", "home"), {"zh_TW", "mail"}, {"en_US", "chat"}, {"kr_KR", "home"}}) {
        if (*language) kept.SetText("Language", language);
        const auto object = stage.Show("<image><component class='GameImageLocalize' localSpArr='icon/home, "
                                       "icon/mail, icon/chat'/></image>");
        EXPECT_EQ(name, object->Get<Image>()->GetSprite()->name) << language;
    }
    // The installed pointer refers to a local object, so it is taken out before that object ends.
    Engine::Preferences::Install(nullptr);
}

TEST_F(SmallWidgets, LookPressedNoLongerThanTheyAre) {
    const Ref<Object> button = stage.Show(R"xml(
        <touchButton down="ButtonColorPress.OnInfoBtnDownClick(#icon)" up="ButtonColorPress.OnInfoBtnUpClick(#icon)">
          <component class="ButtonColorPress"/>
          <component class="ButtonPressColor" text="#text" normalColor="#ffffff" pressColor="#808080"/>
          <component class="ButtonImgPress" img="#icon" normalImg="icon/home" pressImg="icon/mail"/>
          <image id="icon" sprite="icon/home"/>
          <text id="text" text="x" color="#ffffff"/>
        </touchButton>)xml");
    const auto icon = button->Descendant("icon")->Get<Image>();
    const auto text = button->Descendant("text")->Get<Engine::Text>();
    // Three components react to one press. The picture decides what counts as pressed, and both
    // colours must agree with it, so an effect that lags behind fails here too.
    const auto looksPressed = [&] {
        const bool isPressed = icon->GetSprite()->name == "mail";
        EXPECT_EQ(isPressed, icon->GetColor() != Color());
        EXPECT_EQ(isPressed, text->GetColor() != Color());
        return isPressed;
    };
    const auto send = [&](Engine::TouchPhase phase) {
        stage.Send(0, phase, button->Get<Engine::Rectangle>()->LocalToScreen({0, 0}));
        stage.Step();
    };
    send(Engine::TouchPhase::Began);
    EXPECT_TRUE(looksPressed());
    send(Engine::TouchPhase::Ended);
    EXPECT_FALSE(looksPressed());
    send(Engine::TouchPhase::Began);
    // The finger is lifted while the button is inactive, so the release can't be relied on to undo
    // the press. The look has to be reset by the switching off or on itself.
    button->SetActive(false);
    send(Engine::TouchPhase::Ended);
    button->SetActive(true);
    EXPECT_FALSE(looksPressed()) << "after it has vanished under the finger";
}

TEST_F(SmallWidgets, ColoursFollowTheHeight) {
    const auto gradient =
        stage.Show("<panel size='100 100' color='#000000'><component class='GradientProcessColor'/></panel>")
            ->Get<GradientProcessColor>();
    // Halfway between the colours is 127.5 of 255, which is cut to 127.
    const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, middle{127 / 255.0f, 127 / 255.0f, 0, 1};
    EXPECT_EQ(green, gradient->ColorAt(-5, -5, 5));
    EXPECT_EQ(middle, gradient->ColorAt(0, -5, 5));
    EXPECT_EQ(red, gradient->ColorAt(5, -5, 5));
    // Both ends of the range are equal here, so a plain share of the height would divide by zero.
    // The lower colour is expected instead.
    EXPECT_EQ(green, gradient->ColorAt(3, 3, 3)); // flat

    const Engine::Texture& picture = stage.world.Part<Engine::Screen>().Picture();
    const int x = picture.Width() / 2, y = picture.Height() / 2;
    // Red sits at bit 16 of a pixel and green at bit 8. Rows count downwards, so the upper end of
    // the panel, 45 above the middle, is the red one.
    const auto strong = [&](int row, int shift) { return (picture.Row(row)[x] >> shift & 0xff) > 200; };
    EXPECT_TRUE(strong(y - 45, 16) && !strong(y - 45, 8));
    EXPECT_TRUE(strong(y + 45, 8) && !strong(y + 45, 16));
    // The panel reaches 50 to each side of the middle, so 60 to the left must show the same
    // background as the corner.
    EXPECT_EQ(picture.Row(5)[5], picture.Row(y)[x - 60]); // nothing beside it
}

TEST_F(SmallWidgets, TurnsForEver) {
    const Ref<Object> object = stage.world.Create("o");
    const Ref<RotateAnim> turning = object->Add<RotateAnim>();
    turning->SetInitRotate(90, RotateAnim::RotateDirec::yDirec);
    // At 120 degrees a second, 23 frames turn it by 92, from 90 to 182. After 45 more it stands at
    // 362, which is why the last check measures the angle to zero rather than the raw value.
    stage.Step(23); // a quarter of three seconds
    EXPECT_NEAR(180, object->LocalEuler().y, 8);
    stage.Step(45);
    EXPECT_NEAR(0, Engine::DeltaAngle(0, object->LocalEuler().y), 8);
}

TEST_F(SmallWidgets, MovedImageRestsUnseen) {
    const auto panel = stage.Show(
        "<object><component class='MoveAnim' moveTran='#moving' targetTran='#target' moveTime='0.5'/>"
        "<image id='moving' at='-100 0'/><image id='target' at='200 0'/></object>");
    const auto moving = panel->ChildByName("moving")->Get<Image>();
    const auto place = [&] { return moving->GetRectangle().AnchoredPosition().x; };
    stage.Step(8);
    EXPECT_GT(place(), -60);
    EXPECT_EQ(1, moving->GetColor().a);
    // That makes 20 frames, or 0.67 s, past the move time of 0.5 s: the image has arrived and is
    // transparent while it rests.
    stage.Step(12);
    EXPECT_EQ(0, moving->GetColor().a);
    // By now the next run is under way: visible again, and back on the left part of the way.
    stage.Step(32);
    EXPECT_EQ(1, moving->GetColor().a);
    EXPECT_LT(place(), 100);
}

TEST_F(SmallWidgets, ScreenIsCapturedOnce) {
    const Ref<Object> camera = stage.world.Create("camera");
    camera->Add<Engine::Camera>();
    const auto panel = stage.world.Create("capture");
    EXPECT_FALSE(CaptureCameraShot::Instace);
    const auto maker = stage.Show("<node name='eye'><component class='Camera'/>"
                                  "<component class='CaptureCameraShot' mainCamera='.'/></node>");
    const Ptr<Engine::Texture> picture = CaptureCameraShot::Instace->CaptureScreen();
    EXPECT_EQ(608, picture->Width());
    EXPECT_EQ(342, picture->Height());
    // The same texture comes back, so a second call takes no new picture.
    EXPECT_EQ(picture, CaptureCameraShot::Instace->CaptureScreen());
    maker->DestroyNow();
    EXPECT_FALSE(CaptureCameraShot::Instace);
}

// A machine of these measures.
struct Machine : Engine::Device {
    // Installs its own address, so it must stay in place while in use, and only one can live at a
    // time: the first to end would leave no device installed.
    Machine(int cores, int memory, int graphics) : cores(cores), memory(memory), graphics(graphics) {
        Install(this);
    }
    ~Machine() override { Install(nullptr); }
    int Cores() const override { return cores; }
    int MemoryMegabytes() const override { return memory; }
    int GraphicsMegabytes() const override { return graphics; }
    int cores, memory, graphics;
};

TEST_F(SmallWidgets, MachineDecidesAboutTheQualityOnce) {
    struct Case {
        int cores, memory, graphics, quality;
    };
    const Ref<Object> managers = stage.world.Create("managers");
    const auto manager = managers->Add<Client::GameManager>();
    const auto choose = [&] {
        stage.world.Create("setter")->Add<AutoQualitySetter>();
        stage.Step();
        return static_cast<int>(manager->CurrentQuality());
    };
    // The weakest measure decides. The best quality takes 8 cores, 8000 of memory and 6000 of
    // graphics here; 7999 of memory drops it to 1, and four cores give 0 however large the rest
    // is.
    for (const Case& c : {Case{8, 8000, 6000, 2}, Case{8, 6000, 3000, 1}, Case{8, 7999, 6000, 1},
                          Case{8, 3999, 6000, 0}, Case{8, 8000, 1999, 0}, Case{4, 16000, 8000, 0}}) {
        Engine::Preferences kept;
        Engine::Preferences::Install(&kept);
        const Machine machine(c.cores, c.memory, c.graphics);
        EXPECT_EQ(c.quality, choose()) << c.cores << " " << c.memory << " " << c.graphics;
        // The manager outlives the rounds and is left at 0 by each, so for an expected 0 it is the
        // stored number, with -1 for a missing one, that proves a choice was made.
        EXPECT_EQ(c.quality, kept.GetInt("FrameQuality", -1));
        kept.SetInt("FrameQuality", 0); // the player's own choice
        EXPECT_EQ(0, choose());
        Engine::Preferences::Install(nullptr);
    }
}

class RichTexts : public testing::Test {
protected:
    // The text goes in by SetText, apart from the stage's markup, because it holds tags of its
    // own. Each call replaces the object that TapAt aims at, while the tapped targets keep adding
    // up.
    Ref<RichText> Show(const std::string& fields, const std::string& text, const std::string& children = "") {
        object = stage.Show("<richText " + fields + ">" + children + "</richText>");
        const auto rich = object->Get<RichText>();
        rich->SetText(text);
        rich->onHrefClick.Add([this](const std::string& target) { tapped.push_back(target); });
        stage.Step();
        return rich;
    }
    // Takes a place in the text's own coordinates. Press and release fall into separate frames.
    void TapAt(const Vector2& place) {
        const Vector2 pixel = object->Get<Engine::Rectangle>()->LocalToScreen(place);
        stage.Send(0, Engine::TouchPhase::Began, pixel);
        stage.Step();
        stage.Send(0, Engine::TouchPhase::Ended, pixel);
        stage.Step();
    }

    InterfaceStage stage;
    Ref<Object> object;
    std::vector<std::string> tapped;
};

TEST_F(RichTexts, LinksGetAColourAndAreTappedOnEachOfTheirLines) {
    const auto text = Show("size='300 300' font='40'", "abc<a href=shop/3>link</a> end");
    EXPECT_EQ("abc<color=blue>link</color> end", text->GetOutputText());
    // The indexes count vertices, four to a character of the output text. "abc<color=blue>" has 15
    // characters, so the link starts at 60; its last letter is character 18, whose last vertex is
    // 18 * 4 + 3 = 75.
    EXPECT_EQ(60, text->Links().front().startIndex);
    EXPECT_EQ(75, text->Links().front().endIndex);

    text->SetText("<a href=one>a label that needs three whole lines or more</a> and <a href=two>x</a>");
    const auto& links = text->Links();
    ASSERT_GE(links.front().boxes.size(), 3);
    TapAt(links[0].boxes[0].Center());
    TapAt(links[0].boxes[2].Center());
    TapAt(links[1].boxes[0].Center());
    // One unit inside the upper edge at 150: on the text's rectangle but on no link, so nothing is
    // added.
    TapAt({0, 149});
    EXPECT_EQ((std::vector<std::string>{"one", "one", "two"}), tapped);
}

TEST_F(RichTexts, WhatIsNoLinkStaysAsItIs) {
    // A target must be there, hold no space, and be followed by a closing tag. Otherwise the text
    // comes out unchanged, tags included.
    for (const char* text :
         {"", "plain", "<a href=a b>x</a>", "<a href=>x</a>", "<a href=x>open", "<a href=", "a < b"}) {
        const auto shown = Show("size='300 300'", text);
        EXPECT_EQ(text, shown->GetOutputText());
        EXPECT_TRUE(shown->Links().empty()) << text;
    }
}

TEST_F(RichTexts, PicturesStandInTheirRoom) {
    {
        // The atlas lives only in this block, so the pictures below must come from what was loaded
        // out of it.
        const BlankAtlas atlas("moving", {"gif1_0", "gif1_1", "gif1_2"});
        ASSERT_TRUE(Client::ClientPictures::LoadAtlas("moving"));
    }
    const auto text = Show("size='600 100' font='40' align='left middle'",
                           "ab <quad name=shopiconbg#kuangbai_01 size=48 width=1/> c "
                           "<quad name=moving#gif1_0 size=30 width=1/>",
                           "<image/><image/><image/>");
    EXPECT_TRUE(text->Links().empty());
    // Inactive ones are asked for as well, since the third image has no picture to show and is
    // switched off.
    const auto images = object->GetAllInChildren<Image>(true);
    ASSERT_EQ(3, images.size());
    EXPECT_TRUE(images[0]->GetObject()->IsActive() && images[1]->GetObject()->IsActive());
    EXPECT_FALSE(images[2]->GetObject()->IsActive());
    EXPECT_EQ(Vector2(48), images[0]->GetRectangle().Size());
    EXPECT_EQ("kuangbai_01", images[0]->GetSprite()->name);
    // The box is 600 wide with its left edge at -300, so a place beyond -260 shows that the
    // letters in front got their room.
    const float first = images[0]->GetRectangle().AnchoredPosition().x;
    EXPECT_GT(first, -260);
    EXPECT_GT(images[1]->GetRectangle().AnchoredPosition().x, first + 48);
    EXPECT_EQ("gif1_0", images[1]->GetSprite()->name);
    // Eight frames bring the next picture of the numbered sequence.
    stage.Step(8);
    EXPECT_EQ("gif1_1", images[1]->GetSprite()->name);
    text->SetText("none");
    EXPECT_FALSE(images[0]->GetObject()->IsActive());
}

} // namespace

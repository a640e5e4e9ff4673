#include "engine/play/ScriptPlayer.h"

#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Control.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "fixtures/InterfaceStage.h"

namespace Engine {
namespace {

using testing::HasSubstr;

class Playing : public testing::Test {
protected:
    // Plays the script and tells why it failed; empty when it didn't.
    std::string Play(std::string_view script) {
        player.Add(script);
        while (player.IsBusy())
            stage.Step();
        return player.Failure();
    }
    Ref<Object> Part(const char* name) { return panel->Descendant(name); }
    bool IsOn(const char* name) { return Part(name)->Get<Toggle>()->IsOn(); }

    InterfaceStage stage;
    TouchInput& input = stage.world.Part<TouchInput>();
    ScriptPlayer player{stage.world, stage.folder.Path()};
    Ref<Object> panel = stage.Show(R"(
      <object name="panel" anchor="fill">
        <toggle id="one" at="0 500" size="400 100" text="Same"/>
        <toggle id="two" at="500 500" size="400 100" text="Same"/>
        <toggle id="three" at="-500 500" size="400 100" text="Say &lt;b&gt;&quot;yes&quot;&lt;/b&gt; now"/>
        <input id="name" at="0 300"/>
        <scroll id="list" at="0 -200" size="400 400">
          <object size="400 420"/><toggle id="deep" size="400 100"/><object size="400 900"/>
        </scroll>
        <joystick id="move" at="-800 -300"/>
        <touchPad id="pad" at="800 -300" size="600 600"/>
        <image id="veil" anchor="fill" touchable="true" active="false"/>
      </object>)");
};

TEST_F(Playing, TapsWhatIsMeant) {
    const std::pair<const char*, const char*> cases[] = {
        {"two", "two"},        {"panel/one # not two", "one"}, {"th*", "three"},
        {"\"Same\"", "one"},   {"\"Same\"[2]", "two"},         {R"("Say \"yes\" now")", "three"},
        {"\"*now\"", "three"}, {"0.7,0.865", "two"},           {"panel at 0.3,0.865", "three"},
    };
    for (const auto& [target, meant] : cases) {
        ASSERT_EQ(Play(std::string("tap ") + target), "");
        for (const std::string name : {"one", "two", "three"}) {
            EXPECT_EQ(IsOn(name.c_str()), name == meant) << target << ": " << name;
            Part(name.c_str())->Get<Toggle>()->SetOn(false);
        }
    }
}

TEST_F(Playing, AStepThatCantLandTellsItsLineAndWhy) {
    Part("two")->Get<Toggle>()->SetUsable(false);
    const std::pair<const char*, const char*> cases[] = {
        {"tap ne", "no such widget is shown"},
        {"tap one[2]", "no such widget is shown"},
        {"wait \"Sam\"", "no such text is shown"},
        {"wait gone one", "it is still shown"},
        {"tap two", "/panel/two is switched off"},
        {"tap deep", "/deep is out of sight"},
        {"wait deep", "/deep is out of sight"},
        {"drag one to veil", "where it should go, no such widget"},
        {"stick pad 0,1 1", "it is no stick"},
        {"type \"Ann\"", "no field takes the text"},
        {"wait log \"never\"", "no new line of the log"},
    };
    for (const auto& [step, reason] : cases) {
        const std::uint64_t before = stage.world.FrameNumber();
        const std::string line = std::string(step) + " within 2";
        EXPECT_THAT(Play("\n" + line + "\ntap one"),
                    testing::AllOf(testing::StartsWith("line 2, " + line + ": "), HasSubstr(reason)));
        EXPECT_EQ(stage.world.FrameNumber() - before, 61u) << step;
    }
    EXPECT_FALSE(IsOn("one")) << "played on after a failure";
    Part("veil")->SetActive(true);
    EXPECT_THAT(Play("wait one \n tap one"),
                HasSubstr("/one lies under /MainUICanvas/panel/veil after 30 s"));
    EXPECT_THAT(Play("picture no/such/folder.png"), HasSubstr("can't write"));
}

TEST_F(Playing, RefusesAScriptWithALineThatMeansNothing) {
    for (const std::string line :
         {"press one", "tap", "tap one two", "tap \"one", "tap one[0]", "tap one at 1", "hold one",
          "hold one -1", "hold one nan", "drag one", "stick move 1 1", "key Any", "wait 1 within soon",
          "picture", "quit now", "&"}) {
        EXPECT_THAT(
            [&] { player.Add("tap one\n" + line); },
            testing::ThrowsMessage<std::invalid_argument>(testing::StartsWith("line 2, " + line + ": ")));
        EXPECT_FALSE(player.IsBusy()) << line;
    }
}

TEST_F(Playing, ATapFollowsItsWidgetAndIsRepeatedWhenSomethingCameBetween) {
    player.Add("tap one");
    stage.Step(); // the finger is down
    Rectangle::Need(*Part("one")).SetAnchoredPosition({0, 620});
    EXPECT_EQ(Play(""), "");
    EXPECT_TRUE(IsOn("one"));

    player.Add("tap two");
    stage.Step();
    Part("veil")->SetActive(true);
    stage.Step(10);
    EXPECT_FALSE(IsOn("two"));
    Part("veil")->SetActive(false);
    EXPECT_EQ(Play(""), "");
    EXPECT_TRUE(IsOn("two"));
}

TEST_F(Playing, ADragLeavesAListWhereItPutIt) {
    ASSERT_EQ(Play("drag list by 0,0.2 \n wait 1"), "");
    EXPECT_NEAR(Rectangle::Need(*Part("content")).AnchoredPosition().y, 274, 35); // less the drag's start
    EXPECT_EQ(Play("tap deep"), "");
    EXPECT_TRUE(IsOn("deep"));

    ASSERT_EQ(Play("drag pad to name 1"), "");
    EXPECT_EQ(input.PointerPosition(), InterfaceStage::MiddleOf(Part("name")));
}

TEST_F(Playing, SeveralFingersPlayAtOnce) {
    for (const bool comesToTheFinger : {false, true}) {
        Part("move")->Get<Joystick>()->SetDynamic(comesToTheFinger);
        const std::uint64_t before = stage.world.FrameNumber();
        ASSERT_EQ(Play("stick move at 0.3,0.3 -0.5,0.25 2 & \n hold pad 1 & \n tap one"), "");
        EXPECT_NEAR(input.Axis("JHorizontal"), -0.5f, 0.01f);
        EXPECT_NEAR(input.Axis("JVertical"), 0.25f, 0.01f);
        EXPECT_TRUE(Part("pad")->Get<TouchPad>()->IsTouched());
        EXPECT_NE(IsOn("one"), comesToTheFinger);
        ASSERT_EQ(Play("wait 1"), "");
        EXPECT_EQ(input.Touches().size(), 1u);
        ASSERT_EQ(Play("wait"), "");
        EXPECT_EQ(stage.world.FrameNumber() - before, 62u);
        EXPECT_EQ(input.Axis("JHorizontal"), 0);
    }
    EXPECT_NE(Play("stick move 0,1 60 & \n key Up 60 & \n tap nothing within 1"), "");
    EXPECT_EQ(input.Axis("JVertical"), 0) << "a finger stays down after a failure";
    EXPECT_FALSE(input.IsHeld(Key::Up));
}

TEST_F(Playing, TypesAndPressesKeys) {
    ASSERT_EQ(Play("type name \"Ann #1\" \n key Backspace \n type \"2\""), "");
    EXPECT_EQ(Part("name")->Get<TextInput>()->GetText(), "Ann #2");
    ASSERT_EQ(Play("key Up 1 & \n wait 0.9"), "");
    EXPECT_TRUE(input.IsHeld(Key::Up));
    ASSERT_EQ(Play("wait 0.1"), "");
    EXPECT_FALSE(input.IsHeld(Key::Up));
}

TEST_F(Playing, ALineOfTheLogCountsOnceAndNotAfterTheNextTouch) {
    EngineLog::Normal("first");
    EXPECT_EQ(Play("wait log first"), "");
    EXPECT_NE(Play("wait log first"), "");
    EngineLog::Normal("second");
    EXPECT_NE(Play("tap one \n wait log second"), "");
}

TEST_F(Playing, NothingComesAfterQuit) {
    stage.world.Part<Screen>().SetSize(160, 90);
    EXPECT_EQ(Play("picture small.png \n quit \n tap one"), "");
    EXPECT_TRUE(player.HasQuit());
    EXPECT_FALSE(IsOn("one"));
    EXPECT_EQ(Texture::Load(stage.folder / "small.png")->Width(), 160);
}

} // namespace
} // namespace Engine

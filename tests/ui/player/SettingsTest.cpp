/*
 * These tests check that the settings panel stores, applies and restores what the player chooses.
 * The Settings fixture signs in, opens the panel through SettingController and keeps its object in
 * panel; the tests then move sliders or tap parts of it and compare the result with the
 * preferences, the sounds, the posted events and the active state of the parts. Sliders and
 * options differ in time: a slider's value reaches the preferences when the panel closes, an
 * option's at the tap. The last test leaves the panel out and works on the pool of interface
 * sounds directly.
 */
#include "engine/core/Preferences.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/prefs/PreferenceKey.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/player/setting/SettingController.h"
#include "ui/player/setting/UISoundManager.h"

using Client::UI::Setting::SettingController;
using Engine::Object;
using Engine::Preferences;
using Engine::Ref;

namespace {

// GoogleTest makes a new fixture object for each test, so the sign-in in the constructor comes
// before every test body. The tests share panel and stage with the helpers below.
class Settings : public SignedIn {
protected:
    Settings() { SignIn(""); }

    // Puts the panel's object into panel and lets two frames pass before a test touches it.
    // Without an action the panel opens with the defaults of SettingAction. Calling it again while
    // a panel is open is allowed, and some tests do so.
    void Open(const Client::UI::Setting::SettingAction& action = {}) {
        panel = SettingController::ShowSettingUI(action)->GetObject();
        stage.Step(2);
    }
    // Sets the value on the component instead of dragging the handle, so a test knows the exact
    // number that must arrive in the preferences.
    void Move(const char* slider, float value) { Find(slider)->Get<Engine::Slider>()->SetValue(value); }
    static Preferences& Kept() { return Preferences::Current(); }
};

// Covers both ways out of the panel: the close button, with all sliders untouched, and the
// destruction of the panel's object, with all of them moved.
TEST_F(Settings, KeepWhatTheyShowWhenTheyAreClosed) {
    EventLog events({"DynamicJoystickChanged"});
    Open();
    EXPECT_TRUE(SettingController::Opening);
    EXPECT_FALSE(Kept().Has(PreferenceKey::CameraDistanceKey)); // the camera has a default of its own
    // Closing stores the sliders even if nobody moved them. That is why the camera distance,
    // absent a moment ago, is 0.75 afterwards.
    Tap(Find("close"));
    EXPECT_FALSE(SettingController::Opening);
    // Closing posts the event exactly once, although the joystick option wasn't touched.
    EXPECT_EQ(events.Take(), std::vector<std::string>{"DynamicJoystickChanged"});
    EXPECT_EQ(Kept().GetText(PreferenceKey::MusicValume), "0.5");
    EXPECT_EQ(Kept().GetText(PreferenceKey::AudioValume), "1");
    EXPECT_EQ(Kept().GetText(PreferenceKey::SlidSensitivity), "0.5");
    EXPECT_EQ(Kept().GetText(PreferenceKey::CameraDistanceKey), "0.75");

    Open();
    // The fractions 0.25, 0.5 and 0.125 are exact in binary, so the comparisons of floats and of
    // stored texts below need no tolerance. Zero for the distance shows that the lowest value is
    // stored too and not taken for a missing one.
    Move("music", 0.25f);
    Move("effects", 0.5f);
    Move("sensitivity", 0.125f);
    Move("distance", 0);
    Engine::Sounds& sounds = stage.world.Part<Engine::Sounds>();
    // The volumes follow the slider at once, while the stored text is still the 0.5 of the first
    // closing. Saving at every movement would break the last of these three checks.
    EXPECT_EQ(sounds.Music("Bgm").Volume(), 0.25f);
    EXPECT_EQ(sounds.BusVolume("Battle"), 0.5f);
    EXPECT_EQ(Kept().GetText(PreferenceKey::MusicValume), "0.5");
    // No button is tapped here, so the saving and the reset of Opening must also happen when the
    // object goes away. Otherwise a change of scene would lose the values and leave Opening true.
    panel->DestroyNow(); // with its scene
    EXPECT_EQ(Kept().GetText(PreferenceKey::MusicValume), "0.25");
    EXPECT_EQ(Kept().GetText(PreferenceKey::AudioValume), "0.5");
    EXPECT_EQ(Kept().GetText(PreferenceKey::SlidSensitivity), "0.125");
    EXPECT_EQ(Kept().GetText(PreferenceKey::CameraDistanceKey), "0");
    EXPECT_FALSE(SettingController::Opening);
}

// Every movement must prolong the slider's sound, and a pause must end it.
TEST_F(Settings, SlidersAreHeardUntilTheyRest) {
    Open();
    Engine::Sounds& sounds = stage.world.Part<Engine::Sounds>();
    EXPECT_FALSE(sounds.IsPlaying("UI_Slider"));
    // Twelve steps are 0.4 s, so the loop lasts 1.2 s in all. The sound is still heard 12 steps
    // after the last movement and must be silent after 17, about 0.57 s. The limit therefore lies
    // between these two, and it counts from the latest movement, not from the first.
    for (const float value : {0.1f, 0.2f, 0.3f}) { // three times 0.4 s
        Move("distance", value);
        stage.Step(12);
        EXPECT_TRUE(sounds.IsPlaying("UI_Slider"));
    }
    stage.Step(5);
    EXPECT_FALSE(sounds.IsPlaying("UI_Slider"));
    // This time the panel closes before the slider has rested. Closing has to stop the looping
    // sound itself, since no slider is left to do it.
    Move("music", 0.9f);
    EXPECT_TRUE(sounds.IsPlaying("UI_Slider"));
    Tap(Find("close"));
    EXPECT_FALSE(sounds.IsPlaying("UI_Slider"));
}

TEST_F(Settings, OptionsAreStoredWhenAnotherOneIsChosen) {
    Open();
    // Both are held for the whole test, so the checks after the later taps look at the same two
    // objects that were marked at the start.
    const Ref<Object> low = Find("quality/0"), joystick = Find("steering/0");
    // Tapping an option that is already marked must not write its key. The two Has checks after
    // the loop rely on that: a key that is absent means that the player never chose.
    for (const Ref<Object>& chosen : {low, joystick}) {
        EXPECT_TRUE(chosen->ChildByName("Checkmark")->IsActive());
        Tap(chosen);
    }
    EXPECT_FALSE(Kept().Has(PreferenceKey::FrameQuality));
    EXPECT_FALSE(Kept().Has(PreferenceKey::CtrlType));
    const struct {
        const char *row, *option, *key;
        int stored;
    } kTaps[]{{"quality", "2", PreferenceKey::FrameQuality, 2},
              {"quality", "1", PreferenceKey::FrameQuality, 1},
              {"steering", "1", PreferenceKey::CtrlType, 1}};
    // Quality goes from 0 to 2 and then to 1, so a stored value has to be replaced as well as
    // created. The fallback of -1 is no valid option and tells a missing key from a stored 0.
    for (const auto& [row, option, key, stored] : kTaps) {
        const Ref<Object> tapped = PartOf(Find(row), option);
        Tap(tapped);
        EXPECT_EQ(Kept().GetInt(key, -1), stored);
        EXPECT_TRUE(tapped->ChildByName("Checkmark")->IsActive());
    }
    EXPECT_FALSE(low->ChildByName("Checkmark")->IsActive());

    EXPECT_FALSE(joystick->ChildByName("Checkmark")->IsActive());
    // The female voice is stored as 1 and the male one as 0. With 1 first, the second round must
    // really write the 0 over it, and the two marks have to change places each time.
    for (const int voice : {1, 0}) {
        Tap(Find(voice == 1 ? "female" : "male"));
        EXPECT_EQ(Kept().GetInt(PreferenceKey::BattleVoiceType, -1), voice);
        EXPECT_EQ(Find("female/Checkmark")->IsActive(), voice == 1);
        EXPECT_EQ(Find("male/Checkmark")->IsActive(), voice == 0);
    }

    // The log begins here, after the taps above, so it counts the two taps on the switch alone.
    EventLog events({"DynamicJoystickChanged"});
    // One part is tapped twice: the first tap turns the switch on, the second turns it off. Each
    // posts the event at once, without waiting for the panel to close.
    for (const int on : {1, 0}) {
        Tap(Find("follows"));
        EXPECT_EQ(Kept().GetInt(PreferenceKey::DynamicEasyTouch), on);
        EXPECT_EQ(Find("follows/on")->IsActive(), on == 1);
        EXPECT_EQ(Find("follows/off")->IsActive(), on == 0);
    }
    EXPECT_EQ(events.Take().size(), 2u);
}

// backFunc belongs to one opening and runs when the player taps close. Hiding the panel from code
// doesn't run it.
TEST_F(Settings, OnlyThePlayerRunsTheWayBack) {
    int closed = 0;
    Open({.backFunc = [&] { ++closed; }});
    // The panel is shown again over the first opening and hidden by code. Neither of the two
    // functions passed so far may run.
    SettingController::ShowSettingUI({.backFunc = [&] { ++closed; }})->Hide();
    EXPECT_EQ(closed, 0);
    Open({.backFunc = [&] { ++closed; }});
    Tap(Find("close"));
    EXPECT_EQ(closed, 1);
    // This opening brings no function. If the one from the opening before were kept, the count
    // would become 2.
    Open();
    Tap(Find("close"));
    EXPECT_EQ(closed, 1);
}

// The training shows the settings like this. The next time they open as usual.
TEST_F(Settings, CanStandSmallerAboveTheMiddle) {
    // Open would keep the object alone. The controller is needed here too, for HideBg and Hide, so
    // the test fills panel itself.
    const Ref<SettingController> settings = SettingController::ShowSettingUI();
    panel = settings->GetObject();
    panel->SetLocalScale(Engine::Vector3(0.7f));
    Engine::Rectangle::Need(*panel).SetAnchoredPosition({0, 200});
    settings->HideBg();
    stage.Step();
    EXPECT_FALSE(Find("veil")->IsActive());
    const Engine::Rectangle& window = Engine::Rectangle::Need(*Find("window"));
    // Works out where the window's corner must be from its middle: half the scaled size to the
    // left and below. At scale 0.7 and 200 above, the middle is at (1217.5, 885), and a window
    // 1000 high would have its corner at 885 - 350 = 535. The shift isn't scaled along with the
    // window. One pixel of difference is allowed.
    const auto expectWindow = [&](float scale, float above) {
        const Engine::Vector2 corner = window.LocalToScreen(window.Area().Corner()),
                              middle(2435 / 2.0f, 685 + above);
        EXPECT_NEAR(corner.x, middle.x - scale / 2 * window.Width(), 1);
        EXPECT_NEAR(corner.y, middle.y - scale / 2 * window.Height(), 1);
    };
    expectWindow(0.7f, 200);
    // Scale, position and the hidden veil were changed from outside. The next opening must undo
    // all three, or the settings would stay small after the training.
    settings->Hide();
    Open();
    EXPECT_TRUE(Find("veil")->IsActive());
    expectWindow(1, 0);
}

TEST_F(Settings, AnotherLanguageBeginsAnew) {
    // The language is set before the panel opens, so that the label and the mark in the list have
    // a known value to show.
    Kept().SetText(PreferenceKey::Language, "en_US");
    Open({.showLanguage = false});
    EXPECT_FALSE(Find("languageRow")->IsActive());
    // A row hidden for one opening must come back at the next one that doesn't ask for it.
    Open();
    ASSERT_TRUE(Find("languageRow")->IsActive());
    EXPECT_EQ(Text("current/label"), "English");
    Tap(Find("current"));
    const Ref<Object> list = Find("list");
    ASSERT_EQ(list->ChildCount(), 2);
    EXPECT_TRUE(list->Child(0)->Descendant("chosen")->IsActive());
    // The first entry is the current language. Choosing it again asks nothing, which the missing
    // dialog shows.
    Tap(list->Child(0));
    // Looks the dialog up at each call, because it doesn't exist until another language is tapped.
    const auto dialog = [&] { return stage.overlay->ChildByName("ConfirmPanel"); };
    EXPECT_FALSE(dialog());
    Tap(list->Child(1));
    ASSERT_TRUE(dialog()->IsActive());
    EXPECT_EQ(dialog()->Descendant("message")->Get<Engine::Text>()->GetText(),
              "Change the language to 简体中文?");
    // Closing the dialog is a refusal and leaves the stored language alone. The action button in
    // the second round is what stores zh_CN.
    Tap(dialog()->Descendant("close"));
    EXPECT_EQ(Kept().GetText(PreferenceKey::Language), "en_US");
    Tap(list->Child(1));
    stage.Tap(dialog()->Descendant("action"));
    EXPECT_EQ(Kept().GetText(PreferenceKey::Language), "zh_CN");
}

// A looping sound stays with the caller that got it from Play until ReleaseSound gives it back. A
// second Play meanwhile has to return another sound, or two users would stop each other.
TEST_F(Settings, LoopingSoundsAreUsedAgain) {
    UISound::UISoundManager& pool = UISound::UISoundManager::Instance();
    const Ptr<Engine::Sound> first = pool.Play("UI_Slider"), second = pool.Play("UI_Slider");
    EXPECT_NE(first, second);
    EXPECT_TRUE(first->IsLooping() && first->IsPlaying());
    EXPECT_TRUE(pool.ReleaseSound(first));
    // The result tells whether the sound was still in use, so a second release does nothing and
    // returns false.
    EXPECT_FALSE(pool.ReleaseSound(first));
    EXPECT_FALSE(first->IsPlaying());
    // A released sound is kept for its own name: another name must not get it, while the next Play
    // of UI_Slider takes it and starts it again.
    EXPECT_NE(pool.Play("UI_Click"), first);
    EXPECT_EQ(pool.Play("UI_Slider"), first);
    EXPECT_TRUE(first->IsPlaying());
}

} // namespace

// What a hand does with mouse and keyboard, from the events of the system on.

#include <cstdlib>

#include <SDL.h>

#include "engine/device/Device.h"
#include "engine/scene/Object.h"
#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "engine/window/Window.h"
#include "fixtures/InterfaceStage.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

// Sends SDL events through a real Window into the world of the stage. Push handles one event and
// runs one step, so a test can read the result right after each helper.
class Hands : public testing::Test {
protected:
    Hands() {
        // SDL reads this when its video part starts, so it must be set before the window is made.
        // The 1 replaces a value that the environment may already hold.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        window = std::make_unique<Window>(stage.world, "Test");
        window->TakeEvents(); // the events of its opening
    }

    // SDL_PushEvent would give it the time of the machine.
    void Push(SDL_Event event) {
        // Time stands still unless a test moves it, so the pause between two clicks is exact,
        // however slow the machine is.
        event.common.timestamp = now;
        SDL_PeepEvents(&event, 1, SDL_ADDEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT);
        window->TakeEvents();
        stage.Step();
    }
    void Press(SDL_Keycode code, Uint16 with = KMOD_NONE) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        // The modifiers travel in the event itself; no separate event for Ctrl or Shift is sent.
        event.key.keysym = {.scancode = SDL_GetScancodeFromKey(code), .sym = code, .mod = with};
        Push(event);
        event.type = SDL_KEYUP;
        Push(event);
    }
    void Type(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // The event holds its text in a small array of fixed size, and longer text would be cut.
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        Push(event);
    }
    SDL_Point PlaceOf(const Ref<Object>& object) const {
        const Vector2 place = InterfaceStage::MiddleOf(object);
        // The stage counts y upwards from the bottom, SDL downwards from the top of a window 1370
        // high: 985 becomes 385.
        return {ToInteger(place.x), 1370 - ToInteger(place.y)};
    }
    void Click(const Ref<Object>& object, int above = 0) {
        SDL_Point place = PlaceOf(object);
        place.y -= above;
        SDL_Event event{};
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = place.x;
        event.button.y = place.y;
        // Press and release carry the same time, and so does the next click unless the test moves
        // the clock.
        for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            event.type = type;
            Push(event);
        }
    }
    void Turn(const Ref<Object>& over, int notches) {
        const SDL_Point place = PlaceOf(over);
        SDL_Event event{};
        event.type = SDL_MOUSEWHEEL;
        event.wheel.y = notches;
        event.wheel.mouseX = place.x;
        event.wheel.mouseY = place.y;
        Push(event);
        // Scrolling goes on after the event; these steps let it come to rest before the position
        // is read.
        stage.Step(30);
    }

    // Must stay above the window, which is built on its world: members are destroyed from the last
    // to the first, so the window goes before the world.
    InterfaceStage stage;
    std::unique_ptr<Window> window;
    Uint32 now = 1000; // ms
};

} // namespace

TEST_F(Hands, ADoubleClickDoesNotPressWhatItsFirstClickHasBroughtUp) {
    // "card" and "buy" both lie in the middle, so a second click at the same place meets a button
    // that wasn't there at the first. "more" lies 300 units higher.
    const Ref<Object> shop = stage.Show(R"(<object anchor="fill"><button name="card"/>
        <panel name="offer" anchor="fill" active="false"><button name="buy"/><button name="more" at="0 300"/></panel></object>)");
    const Ref<Object> offer = shop->ChildByName("offer"), buy = offer->ChildByName("buy");
    std::vector<std::string> done;
    const auto note = [&](const Ref<Object>& button) {
        button->Get<Button>()->click.Add([&done, name = button->Name()] { done.push_back(name); });
    };
    for (const Ref<Object>& button : {shop->ChildByName("card"), buy, offer->ChildByName("more")})
        note(button);
    shop->ChildByName("card")->Get<Button>()->click.Add([&] { offer->SetActive(true); });

    Click(shop->ChildByName("card"));
    Click(buy);
    EXPECT_THAT(done, ElementsAre("card"));
    Click(offer->ChildByName("more"));
    EXPECT_THAT(done, ElementsAre("card", "more")) << "the hand has moved on";
    offer->SetActive(false);
    Click(shop->ChildByName("card"));
    // After 450 ms the click counts as a new one. The one after it comes without a pause and
    // counts too, since "buy" was already there when the hand first pressed it.
    now += 450;
    Click(buy);
    Click(buy);
    EXPECT_THAT(done, ElementsAre("card", "more", "card", "buy", "buy"));
}

TEST_F(Hands, AQuickClickOnANeighbourCountsWhileTheFirstButtonAndItsPanelAreAsTheyWere) {
    const struct {
        const char *hides, *shows; // what the first click hides and shows
        int above;                 // how far above the first click the second one is made
        std::vector<std::string> pressed;
    } cases[] = {
        {"", "", 70, {"lock", "sight"}},  {"", "menu", 70, {"lock"}}, {"", "dialog", 70, {"lock"}},
        {"", "dialog", 40, {"lock"}},     {"lock", "", 40, {"lock"}}, {"lock", "unlock", 40, {"lock"}},
        {"lock", "unlock", 70, {"lock"}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(std::string(each.hides) + " > " + each.shows + " " + std::to_string(each.above));
        const Ref<Object> page = stage.Show(R"(<object anchor="fill"><button name="below" size="600 600"/>
            <button name="sight" at="0 120" size="112 112"/><button name="lock" size="112 112"/>
            <button name="unlock" size="112 112" active="false"/>
            <canvas name="menu" anchor="fill" order="30" active="false"><button name="entry" at="0 120" size="112 112"/></canvas>
            <panel name="dialog" anchor="fill" active="false"><button name="buy" size="600 600"/></panel></object>)");
        std::vector<std::string> pressed;
        // With true, inactive buttons are included, so a press on one that is shown later would be
        // noted as well.
        for (const Ref<Button>& button : page->GetAllInChildren<Button>(true))
            button->click.Add([&, name = button->GetObject()->Name()] { pressed.push_back(name); });
        const Ref<Object> lock = page->ChildByName("lock");
        Click(lock, 40);
        now += 200; // the first click may have to wait for an answer before it changes anything
        if (*each.hides) page->ChildByName(each.hides)->SetActive(false);
        if (*each.shows) page->ChildByName(each.shows)->SetActive(true);
        Click(lock, each.above);
        EXPECT_EQ(pressed, each.pressed);
        // The page goes at once and the clock moves on by a second, so neither its buttons nor its
        // last click can affect the next case.
        page->DestroyNow();
        now += 1000;
    }
}

// An input method takes all keys for words.
TEST_F(Hands, TheInputMethodIsAskedOnlyWhileATextIsWritten) {
    const Ref<Object> page = stage.Show(R"(<object anchor="fill"><button name="fire" at="0 -300"/>
        <object name="chat" anchor="fill"><input name="first" at="0 200"/><input name="second"/></object></object>)");
    const Ref<Object> chat = page->ChildByName("chat");
    // The window starts and ends text input while it takes events, so it has to do that before SDL
    // is asked.
    const auto isAsked = [&] {
        window->TakeEvents();
        return SDL_IsTextInputActive() == SDL_TRUE;
    };
    EXPECT_FALSE(isAsked());
    for (const char* const field : {"first", "second"}) {
        Click(chat->ChildByName(field));
        EXPECT_TRUE(isAsked()) << field;
    }
    Click(page->ChildByName("fire"));
    EXPECT_FALSE(isAsked());
    Click(chat->ChildByName("first"));
    chat->SetActive(false);
    EXPECT_FALSE(isAsked()) << "the chat was closed with its field chosen";
}

TEST_F(Hands, KeysGoFromFieldToFieldAndEditThem) {
    // "old" is inactive and must be skipped, so Tab leads from "password" round to "account", and
    // Shift+Tab from there back to "password".
    const Ref<Object> form = stage.Show(R"(<object anchor="fill"><input name="account" at="0 200"/>
        <input name="password" masked="true"/><input name="old" at="0 -200" active="false"/></object>)");
    const auto field = [&](const char* name) { return form->ChildByName(name)->Get<TextInput>(); };
    Click(form->ChildByName("account"));
    Type("Ann Lee");
    Press(SDLK_TAB);
    Type("secret");
    EXPECT_EQ(field("account")->GetText(), "Ann Lee");
    EXPECT_EQ(field("password")->GetText(), "secret");

    Press(SDLK_a, KMOD_LCTRL);
    Press(SDLK_c, KMOD_LCTRL);
    EXPECT_EQ(Device::Current().Clipboard(), "") << "nobody else is to read it";
    Press(SDLK_TAB);
    ASSERT_TRUE(field("account")->IsFocused());
    // Arriving by Tab selects the whole text, so the new name replaces the old one.
    Type("Bob Lee"); // in place of what was there
    // Selects the last four characters, " Lee". Cut and pasted at the start, they turn "Bob" into
    // " LeeBob".
    for (int i = 0; i < 4; ++i)
        Press(SDLK_LEFT, KMOD_LSHIFT);
    Press(SDLK_x, KMOD_RCTRL);
    EXPECT_EQ(field("account")->GetText(), "Bob");
    Press(SDLK_HOME);
    Press(SDLK_v, KMOD_LCTRL);
    EXPECT_EQ(field("account")->GetText(), " LeeBob");
    Press(SDLK_TAB, KMOD_LSHIFT);
    EXPECT_TRUE(field("password")->IsFocused());
}

TEST_F(Hands, EnterSendsALineOrBeginsOne) {
    const Ref<Object> chat = stage.Show(R"(<object anchor="fill"><input name="line" at="0 200"/>
        <input name="letter" multiline="true"/></object>)");
    const Ref<TextInput> line = chat->ChildByName("line")->Get<TextInput>();
    std::vector<std::string> sent;
    line->entered.Add([&](const std::string& text) {
        sent.push_back(text);
        line->SetText("");
    });
    Click(chat->ChildByName("line"));
    // There is no click between the two texts, so the field must keep the keyboard after Enter.
    for (const char* const text : {"Hello", "again"}) {
        Type(text);
        Press(SDLK_RETURN);
    }
    EXPECT_THAT(sent, ElementsAre("Hello", "again"));

    Click(chat->ChildByName("letter"));
    Type("Dear");
    Press(SDLK_RETURN);
    Type("Dear");
    // The cursor keeps its column: from the end of the second "Dear" it goes to the end of the
    // first, where the "!" lands.
    Press(SDLK_UP);
    Type("!");
    EXPECT_EQ(chat->ChildByName("letter")->Get<TextInput>()->GetText(), "Dear!\nDear");
}

TEST_F(Hands, TheWheelScrollsWhatLiesUnderIt) {
    const Ref<Object> page = stage.Show(R"(<object anchor="fill"><touchPad anchor="fill"/>
        <scrollArea name="list" at="-600 0" contentSize="0 3000"/>
        <scrollRow name="row" at="600 0" size="900 300"><image size="3000 100"/></scrollRow>
        <scrollArea name="short" at="600 -400" size="800 300" contentSize="0 100"/></object>)");
    const auto view = [&](const char* name) { return page->ChildByName(name)->Get<ScrollView>(); };
    Turn(page->ChildByName("list"), -3);
    // The list can travel 3000 - 600 = 2400 units, and three notches move it by 600, which is 200
    // for each. Nine notches back are more than it needs, and it stops at the top.
    EXPECT_NEAR(view("list")->VerticalPosition(), 1 - 600.0f / 2400, 0.01f);
    Turn(page->ChildByName("list"), 9);
    EXPECT_NEAR(view("list")->VerticalPosition(), 1, 0.001f);
    Turn(page->ChildByName("row"), -1);
    EXPECT_GT(view("row")->HorizontalPosition(), 0.05f);

    // Turn would run 30 more steps, but the two fingers of the pinch have to be counted right
    // after the first. The content of "short" is 100 high in 300, so there is nothing to scroll.
    SDL_Event event{};
    event.type = SDL_MOUSEWHEEL;
    event.wheel.y = 1;
    const SDL_Point place = PlaceOf(page->ChildByName("short"));
    event.wheel.mouseX = place.x;
    event.wheel.mouseY = place.y;
    Push(event);
    EXPECT_EQ(stage.world.Part<TouchInput>().Touches().size(), 2u) << "it pinches where all is in sight";
}

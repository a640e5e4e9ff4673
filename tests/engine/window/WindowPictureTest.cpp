// What a window really shows, on an X server that keeps its screen in a file.

#include <csignal>
#include <cstring>
#include <fstream>

#include <SDL.h>
#include <fmt/format.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/Files.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/window/Window.h"
#include "fixtures/DriverName.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/LookAlike.h"

using namespace Engine;

namespace {

constexpr int kWidth = 640, kHeight = 360;

// Runs Xvfb as a child process. With -fbdir the server maps its screen into a file, which Shown()
// reads and Wipe() overwrites without the window or SDL noticing. The constructor returns once the
// server has named its display and the environment points SDL there.
class XServer {
public:
    explicit XServer(const std::filesystem::path& folder) : file(folder / "Xvfb_screen0") {
        std::filesystem::create_directories(folder);
        int ends[2];
        if (pipe(ends) != 0) throw std::runtime_error("no pipe");
        // Xvfb picks a free display by itself and writes its number to this descriptor, which the
        // child inherits through fork and exec.
        const std::string answers = std::to_string(ends[1]), size = fmt::format("{}x{}x24", kWidth, kHeight);
        process = fork();
        if (process == 0) {
            // If the test process dies before the destructor runs, the kernel ends the server too.
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            execlp("Xvfb", "Xvfb", "-displayfd", answers.c_str(), "-screen", "0", size.c_str(), "-fbdir",
                   folder.c_str(), "-nocursor", "-noreset", nullptr);
            // Reached only when execlp fails. _exit skips the exit handlers and buffered output
            // that the child has copied from the test process.
            _exit(127);
        }
        // While this copy of the writing end is open, the loop below would wait forever for a
        // server that failed to start. Once it is closed, read returns 0 at the child's end.
        close(ends[1]);
        // The number arrives as digits and a line break: "12\n" becomes ":12". A lone ":"
        // therefore means that no number came.
        std::string display = ":";
        for (char digit = 0; read(ends[0], &digit, 1) == 1 && digit != '\n';)
            display += digit;
        close(ends[0]);
        if (display == ":") throw std::runtime_error("Xvfb doesn't start");
        setenv("DISPLAY", display.c_str(), 1);
        setenv("SDL_VIDEODRIVER", "x11", 1);
    }
    ~XServer() {
        unsetenv("DISPLAY");
        unsetenv("SDL_VIDEODRIVER");
        kill(process, SIGTERM);
        // Collects the ended child, which would otherwise stay behind as a zombie.
        waitpid(process, nullptr, 0);
    }

    Texture Shown() const {
        SDL_HasClipboardText(); // once this is answered, the server has done all that was asked before
        const std::string bytes = *Files::Read(file);
        Texture picture(kWidth, kHeight);
        // The pixels are the last 640 * 360 * 4 = 921600 bytes. Counting from the end skips the
        // header in front of them, whatever its length.
        std::memcpy(picture.Pixels(), bytes.data() + bytes.size() - kBytes, kBytes);
        for (std::uint32_t& pixel : std::span(picture.Pixels(), kWidth * kHeight))
            pixel |= 0xFF000000; // a screen has no alpha
        return picture;
    }
    // Blackens the screen behind everybody's back.
    void Wipe() const {
        // Without this wait, a picture sent earlier could still arrive after the wipe and look
        // like a new one.
        SDL_HasClipboardText();
        std::fstream screen(file, std::ios::in | std::ios::out | std::ios::binary);
        screen.seekp(-kBytes, std::ios::end) << std::string(kBytes, 0);
    }

private:
    static constexpr int kBytes = kWidth * kHeight * 4; // the end of the file
    std::filesystem::path file;
    pid_t process;
};

Texture Black() {
    Texture picture(kWidth, kHeight);
    picture.Clear(0xFF000000);
    return picture;
}

class WindowPicture : public testing::Test {
protected:
    WindowPicture() {
        screen.SetSize(kWidth, kHeight);
        ReadScenesFromFiles(stage.world);
    }

    // Events come before the step, so a frame already reacts to what was queued ahead of it.
    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            window->TakeEvents();
            stage.Step();
        }
    }
    // Tells whether a frame reaches the screen: after the wipe, a pixel that isn't black can only
    // come from that frame. This works only for scenes that show something other than black.
    bool NextFrameIsShown() {
        server.Wipe();
        Frames(1);
        return DifferentPixels(server.Shown(), Black()) > 0;
    }

    // The order matters, as members are destroyed from the last to the first: the window closes
    // while its server still runs, and the server ends before the stage that owns its folder.
    InterfaceStage stage;
    Screen& screen = stage.world.Part<Screen>();
    XServer server{stage.folder / "x"};
    std::optional<Window> window;
};

} // namespace

TEST_F(WindowPicture, OfABattlefieldIsTheOneThatIsDrawnWithoutAWindow) {
    stage.world.GetScenes().Load("Demo/Field");
    stage.Step(40);
    window.emplace(stage.world, "Test");
    Frames(3);
    const Texture shown = server.Shown();
    // The window is closed before Picture() is called, so the right side of the comparison is made
    // without one.
    window.reset();
    EXPECT_EQ(DifferentPixels(shown, screen.Picture()), 0);

    // In the upper half, between the HUD's corners.
    const auto count = [&](std::uint32_t colour) {
        std::ptrdiff_t sum = 0;
        // Rows 0 to 179 and columns 110 to 529 are searched, 75600 pixels in all.
        for (int y = 0; y < kHeight / 2; ++y)
            sum += std::count_if(shown.Row(y) + 110, shown.Row(y) + kWidth - 110,
                                 [&](std::uint32_t pixel) { return LookAlike(pixel, colour, 40); });
        return sum;
    };
    EXPECT_GT(count(0xFF6C9AD8), 5000) << "sky";
    EXPECT_GT(count(0xFFFFF070), 100) << "fire";
    EXPECT_GT(count(0xFFFF261A), 20) << "outlines";
}

// Some drivers give every window a memory that can encode colours.
TEST_F(WindowPicture, KeepsItsColoursWhereTheWindowCouldEncodeThem) {
    stage.Show(R"(<image anchor="fill" color="#203040"/>)");
    // The attribute can only be set once SDL's video part runs, and it must be set before the
    // window is created. SDL counts these calls, so the one at the end of the test gives back this
    // one.
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_GL_SetAttribute(SDL_GL_FRAMEBUFFER_SRGB_CAPABLE, 1);
    window.emplace(stage.world, "Test");
    Frames(3);
    // The image fills the window, so any pixel would do. Encoding the colour once more would
    // brighten it: 0x20 would turn into about 0x63.
    EXPECT_EQ(server.Shown().Row(9)[9], 0xFF203040);
    window.reset();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// On a graphics card their edges are softer.
TEST_F(WindowPicture, HasShadowsOnAGraphicsCardToo) {
    Instantiate(Template::Read(R"(<node>
        <node position="0 9 0" rotation="90 0 0"><component class="Engine.Camera"/></node>
        <node rotation="50 30 0"><component class="Engine.Light" intensity="0.7"/></node>
        <node position="0 -0.5 0" scale="50 1 50"><component class="Engine.MeshRenderer" mesh="box"/></node>
        <node position="0 2 0" rotation="0 20 0"><component class="Engine.MeshRenderer" mesh="box"/></node>
        </node>)",
                               "Set.xml"),
                nullptr);
    RenderWorld& rendering = stage.world.Part<RenderWorld>();
    rendering.ambientSky = rendering.ambientEquator = rendering.ambientGround = {0.25f, 0.25f, 0.25f, 1};
    // Every shot opens a window of its own after the shadow size is set. The screen is copied
    // before that window closes.
    const auto shot = [&](int shadowSize) {
        rendering.settings.shadowSize = shadowSize;
        window.emplace(stage.world, "Test");
        Frames(3);
        Texture shown = server.Shown();
        window.reset();
        return shown;
    };
    const Texture hard = shot(1024);
    // Declared after the first shot, so "hard" is taken without this name and the two shots below
    // with it.
    const DriverName card("A graphics card");
    const Texture soft = shot(1024), none = shot(0);
    EXPECT_GT(DifferentPixels(soft, hard), 50);
    // Softer edges change only a rim, while a lost shadow changes its whole area. So the soft
    // picture must be closer to the hard one than to the one without shadows.
    EXPECT_GT(DifferentPixels(soft, none), DifferentPixels(soft, hard));
}

TEST_F(WindowPicture, IsShownAgainOnlyWhenItChangesOrWasLost) {
    const Ref<Object> set = Instantiate(Template::Read(R"(<node><component class="Engine.Camera"/>
        <node position="0 0 5"><component class="Engine.MeshRenderer" mesh="box"/></node></node>)",
                                                       "Set.xml"),
                                        nullptr);
    const Ref<Object> box = set->Child(0), sign = stage.Show(R"(<image at="700 300" size="300 200"/>)");
    window.emplace(stage.world, "Test");
    Frames(1);
    server.Shown();
    Frames(1); // the events of its opening
    EXPECT_FALSE(NextFrameIsShown());

    // Each entry must lead to one shown frame and then to rest. The fourth changes nothing in the
    // world: it only reports that the window's content was lost. The full-size image has to come
    // last, because the check after the loop needs the scene covered.
    const std::function<void()> changes[] = {
        [&] { box->SetPosition({1, 0, 5}); }, [&] { sign->Get<Image>()->SetColor({1, 0, 0, 0.5f}); },
        [&] { sign->SetActive(false); },
        [&] {
            SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_EXPOSED}};
            SDL_PushEvent(&event);
        },
        [&] { stage.Show(R"(<image anchor="fill" color="#405060"/>)"); }};
    for (const auto& change : changes) {
        // The distance between the pointers is the entry's index, so a failure names the change
        // that caused it.
        SCOPED_TRACE(&change - changes);
        change();
        EXPECT_TRUE(NextFrameIsShown());
        EXPECT_EQ(DifferentPixels(server.Shown(), screen.Picture()), 0);
        // The screen was wiped again and nothing has changed since, so it has to stay black.
        EXPECT_FALSE(NextFrameIsShown());
    }
    box->SetPosition({-1, 0, 5});
    EXPECT_FALSE(NextFrameIsShown()) << "the scene lies behind the menu";
}

TEST_F(WindowPicture, NothingIsDrawnForAWindowThatNobodySees) {
    stage.Show(R"(<image size="300 200"/>)");
    window.emplace(stage.world, "Test");
    Frames(3);
    int painted = 0;
    screen.SetCanvasPainter([&](Painter&) { ++painted; });
    SDL_Window* const shown = SDL_GL_GetCurrentWindow();
    for (const auto change : {SDL_HideWindow, SDL_ShowWindow}) { // as a desktop does it
        change(shown);
        // Waits for the server's answer, so that the events of hiding or showing are there for the
        // next frame.
        SDL_HasClipboardText();
        Frames(1);
        // The first frame may still paint while it takes in the change, so only the five after it
        // count.
        painted = 0;
        Frames(5);
        EXPECT_EQ(painted > 0, change == SDL_ShowWindow);
    }
}

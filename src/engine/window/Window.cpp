#include "engine/window/Window.h"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>

#include <SDL.h>

#include "engine/core/Files.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/Screen.h"
#include "engine/gpu/Gpu.h"
#include "engine/gpu/Windowless.h"
#include "engine/scene/World.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

namespace {

std::optional<Key> KeyOf(const SDL_Keysym& key) {
    switch (key.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_SPACE: return Key::Space;
    case SDLK_TAB: return Key::Tab;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT: return Key::Shift;
    case SDLK_LCTRL: return Key::Control;
    default: break;
    }
    // Letters and digits by their places, which hands find on every keyboard.
    switch (key.scancode) {
    case SDL_SCANCODE_Q: return Key::Q;
    case SDL_SCANCODE_E: return Key::E;
    case SDL_SCANCODE_R: return Key::R;
    case SDL_SCANCODE_T: return Key::T;
    case SDL_SCANCODE_F: return Key::F;
    case SDL_SCANCODE_G: return Key::G;
    case SDL_SCANCODE_Z: return Key::Z;
    case SDL_SCANCODE_X: return Key::X;
    case SDL_SCANCODE_C: return Key::C;
    case SDL_SCANCODE_V: return Key::V;
    case SDL_SCANCODE_1: return Key::Digit1;
    case SDL_SCANCODE_2: return Key::Digit2;
    case SDL_SCANCODE_3: return Key::Digit3;
    case SDL_SCANCODE_4: return Key::Digit4;
    default: return std::nullopt;
    }
}

// Keys that steer like the arrows, but don't move the caret of a text.
std::optional<Key> SteeringKeyOf(SDL_Scancode place) {
    switch (place) {
    case SDL_SCANCODE_A: return Key::Left;
    case SDL_SCANCODE_D: return Key::Right;
    case SDL_SCANCODE_W: return Key::Up;
    case SDL_SCANCODE_S: return Key::Down;
    default: return std::nullopt;
    }
}

// A letter and an arrow steer as one key, which is held for as long as either is.
bool IsSteering(Key key) {
    const Uint8* const down = SDL_GetKeyboardState(nullptr);
    switch (key) {
    case Key::Left: return down[SDL_SCANCODE_A] || down[SDL_SCANCODE_LEFT];
    case Key::Right: return down[SDL_SCANCODE_D] || down[SDL_SCANCODE_RIGHT];
    case Key::Up: return down[SDL_SCANCODE_W] || down[SDL_SCANCODE_UP];
    case Key::Down: return down[SDL_SCANCODE_S] || down[SDL_SCANCODE_DOWN];
    default: return false;
    }
}

// Finds the key by its letter, or by its place on keyboards that write no Latin letters.
std::optional<Key> ControlKeyOf(const SDL_Keysym& key) {
    switch (key.sym <= SDLK_z ? key.sym : SDLK_a + (key.scancode - SDL_SCANCODE_A)) {
    case SDLK_a: return Key::MarkAll;
    case SDLK_c: return Key::Copy;
    case SDLK_x: return Key::Cut;
    case SDLK_v: return Key::Paste;
    default: return std::nullopt;
    }
}

constexpr int kMouse = 0; // the mouse counts as this finger

void SetIcon(SDL_Window* window, const std::string& file) {
    const Ptr<Texture> picture = Texture::Load(Files::Asset(file));
    if (!picture) return;
    SDL_Surface* const surface =
        SDL_CreateRGBSurfaceWithFormatFrom(picture->Pixels(), picture->Width(), picture->Height(), 32,
                                           picture->Width() * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

} // namespace

void Window::Closer::operator()(SDL_Window* old) const { SDL_DestroyWindow(old); }
void Window::Closer::operator()(void* old) const { SDL_GL_DeleteContext(old); }

Window::Window(World& world, const std::string& title, const std::string& icon)
    : world(world),
      input(world.Part<TouchInput>()) {
    const auto check = [](bool good) {
        if (!good) throw std::runtime_error(std::string("No window: ") + SDL_GetError());
    };
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");   // a finger isn't a mouse as well
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1"); // the input method shows a word until it is complete
    SDL_setenv("SDL_VIDEO_X11_WMCLASS", title.c_str(), 0); // the window's class, on Wayland too
    // The screen may go dark; Device::KeepScreenOn says when not.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    // SDL is not forced to use EGL: through GLX the software driver shares its pictures with X, which saves
    // 10 ms a frame.
    check(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0);
    // SDL falls back to this driver by itself: the game would play on where nobody sees it.
    if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen") && !SDL_getenv("SDL_VIDEODRIVER")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("No window: there is no display; `--headless` plays without one");
    }
    Windowless::MakeWay();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // the scene has its own
    for (const SDL_GLattr part : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        SDL_GL_SetAttribute(part, 8);
    Screen& screen = world.Part<Screen>();
    // On a small display a part of the window would lie below the desktop's panel, so it starts maximised.
    constexpr int kTitle = 40; // the height of the bar above the window
    SDL_Rect room{};
    const bool fits = SDL_GetDisplayUsableBounds(0, &room) != 0 ||
                      (screen.Width() <= room.w && screen.Height() + kTitle <= room.h);
    window.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  screen.Width(), screen.Height(),
                                  SDL_WINDOW_RESIZABLE | SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI |
                                      (fits ? 0 : SDL_WINDOW_MAXIMIZED)));
    if (window) context.reset(SDL_GL_CreateContext(window.get()));
    if (!context) throw std::runtime_error(Windowless::NoDriver(SDL_GetError()));
    SDL_GL_SetSwapInterval(1);
    gpu = std::make_unique<Gpu>();
    SDL_SetWindowMinimumSize(window.get(), 320, 180);
    if (!icon.empty()) SetIcon(window.get(), icon);
    FollowSize();
    screen.SetViewer([this] { Show(); });
}

Window::~Window() {
    world.Part<Screen>().SetViewer(nullptr);
    gpu.reset();
    context.reset();
    window.reset();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Show() {
    if ((SDL_GetWindowFlags(window.get()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) != 0) return;
    const Screen& screen = world.Part<Screen>();
    RenderWorld& rendering = world.Part<RenderWorld>();
    rendering.DrawTargets();
    canvases.Update(screen.Width(), screen.Height(),
                    [&](Painter& painter) { screen.PaintCanvases(painter); });
    const Ptr<Sheet> scene =
        canvases.HidesAll() ? nullptr : rendering.DrawScreen(screen.Width(), screen.Height());

    const Fingerprint look =
        Fingerprint().Add(scene ? scene->shows : Fingerprint(), canvases.Picture()->Stamp());
    if (std::exchange(shown, look) == look) return;
    gpu->Show(scene.Get(), rendering.settings.smoothEdges, canvases);
    SDL_GL_SwapWindow(window.get());
}

bool Window::TakeEvents() {
    FollowField();
    SDL_Event event;
    while (SDL_PollEvent(&event))
        Take(event);
    return open;
}

// On a display with a scale a window has more pixels than points.
void Window::FollowSize() {
    int width = 1, height = 1;
    SDL_GL_GetDrawableSize(window.get(), &width, &height);
    world.Part<Screen>().SetSize(std::clamp(width, 1, Texture::kMostSide),
                                 std::clamp(height, 1, Texture::kMostSide));
}

void Window::FollowField() {
    const Ref<TextInput> now = input.Field();
    if (now && now == field) return;
    if (SDL_IsTextInputActive()) SDL_StopTextInput(); // drops a word that was begun
    field = now;
    if (!now) return;
    SDL_StartTextInput();
    // The input method offers its words below this place, in points from the window's upper left corner.
    const Rect area = Rectangle::Need(*now->GetObject()).ScreenArea();
    int width = 1, height = 1;
    SDL_GetWindowSize(window.get(), &width, &height);
    const float points = static_cast<float>(height) / static_cast<float>(world.Part<Screen>().Height());
    const SDL_Rect place{ToInteger(area.x * points), height - ToInteger(area.Top() * points),
                         ToInteger(area.width * points), ToInteger(area.height * points)};
    SDL_SetTextInputRect(&place);
}

Vector2 Window::ScreenPoint(float x, float y) const {
    const Screen& screen = world.Part<Screen>();
    return {x * static_cast<float>(screen.Width()), (1 - y) * static_cast<float>(screen.Height())};
}

int Window::FingerNumber(long long id) {
    auto place = std::ranges::find(fingers, id + 1);
    if (place == fingers.end()) place = std::ranges::find(fingers, 0);
    if (place == fingers.end()) place = fingers.insert(place, 0);
    *place = id + 1;
    return static_cast<int>(place - fingers.begin());
}

void Window::Take(const SDL_Event& event) {
    const double seconds = event.common.timestamp / 1000.0;
    const auto pixel = [&](int x, int y) {
        int width = 1, height = 1;
        SDL_GetWindowSize(window.get(), &width, &height);
        return ScreenPoint((static_cast<float>(x) + 0.5f) / static_cast<float>(width),
                           (static_cast<float>(y) + 0.5f) / static_cast<float>(height));
    };
    const auto mouse = [&](TouchPhase phase, int x, int y) {
        input.Send({kMouse, phase, pixel(x, y), seconds});
    };
    const auto dropMouse = [&] {
        if (!std::exchange(mouseDown, false)) return;
        const Touch* const last = input.Find(kMouse);
        input.Send({kMouse, TouchPhase::Cancelled, last ? last->position : Vector2(0), seconds});
    };
    const auto finger = [&](TouchPhase phase) {
        const int number = FingerNumber(event.tfinger.fingerId);
        input.Send({number, phase, ScreenPoint(event.tfinger.x, event.tfinger.y), seconds});
        if (phase == TouchPhase::Ended) fingers[number] = 0;
    };

    switch (event.type) {
    case SDL_QUIT: open = false; break;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_RIGHT) {
            input.SendKey(Key::SecondaryButton);
            input.HoldKey(Key::SecondaryButton, true);
        }
        if (event.button.button != SDL_BUTTON_LEFT) break;
        mouseDown = true;
        mouse(TouchPhase::Began, event.button.x, event.button.y);
        break;
    case SDL_MOUSEMOTION:
        if (mouseDown) mouse(TouchPhase::Moved, event.motion.x, event.motion.y);
        break;
    case SDL_MOUSEWHEEL:
        input.SendWheel(static_cast<float>(event.wheel.y), pixel(event.wheel.mouseX, event.wheel.mouseY));
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_RIGHT) input.HoldKey(Key::SecondaryButton, false);
        if (event.button.button != SDL_BUTTON_LEFT || !mouseDown) break;
        mouseDown = false;
        mouse(TouchPhase::Ended, event.button.x, event.button.y);
        break;
    case SDL_FINGERDOWN: finger(TouchPhase::Began); break;
    case SDL_FINGERMOTION: finger(TouchPhase::Moved); break;
    case SDL_FINGERUP: finger(TouchPhase::Ended); break;
    case SDL_TEXTINPUT: input.SendText(event.text.text); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        if (event.type == SDL_KEYDOWN && (event.key.keysym.mod & KMOD_CTRL) != 0)
            if (const std::optional<Key> key = ControlKeyOf(event.key.keysym)) input.SendKey(*key);
        if (const std::optional<Key> key = KeyOf(event.key.keysym)) {
            const bool down = event.type == SDL_KEYDOWN;
            // Held down, Escape acts once, but Backspace goes on deleting.
            if (down && (!event.key.repeat || *key != Key::Back))
                input.SendKey(*key, (event.key.keysym.mod & KMOD_SHIFT) != 0);
            input.HoldKey(*key, down || IsSteering(*key));
        } else if (const std::optional<Key> steering = SteeringKeyOf(event.key.keysym.scancode)) {
            input.HoldKey(*steering, event.type == SDL_KEYDOWN || IsSteering(*steering));
        }
        break;
    case SDL_APP_DIDENTERBACKGROUND: world.Pause(true); break;
    case SDL_APP_WILLENTERFOREGROUND: world.Pause(false); break;
    case SDL_WINDOWEVENT:
        switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            dropMouse(); // it would be over something else without having moved
            FollowSize();
            break;
        case SDL_WINDOWEVENT_EXPOSED: shown = {}; break;
        case SDL_WINDOWEVENT_MINIMIZED: world.Pause(true); break;
        case SDL_WINDOWEVENT_RESTORED: world.Pause(false); break;
        case SDL_WINDOWEVENT_FOCUS_GAINED: world.Focus(true); break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            dropMouse(); // its button may be let go over another window, and nobody would tell us
            world.Focus(false);
            break;
        default: break;
        }
        break;
    default: break;
    }
}

} // namespace Engine

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/PaintedLayer.h"

struct SDL_Window;
union SDL_Event;

namespace Engine {

class Gpu;
class TextInput;
class TouchInput;
class World;

// Shows the picture of a world and brings it what the player's hands do. A program without a screen has none:
// its picture, touches and keys are the same, only nobody looks and nobody presses.
class Window {
public:
    // Starts with the size that the world's screen has; from then on the screen has the window's pixels. The
    // icon is a PNG below the assets. Throws std::runtime_error when there is no display, or no driver for
    // OpenGL ES.
    Window(World& world, const std::string& title, const std::string& icon = "");
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Hands on what has happened since the last call. False once the player has closed the window.
    bool TakeEvents();

private:
    struct Closer {
        void operator()(SDL_Window* window) const;
        void operator()(void* context) const;
    };

    // Draws, paints and shows no more than has changed.
    void Show();
    void Take(const SDL_Event& event);
    void FollowSize();
    // Whatever is typed goes through the desktop's input method while a text is written, and only then.
    void FollowField();
    // Converts a share of the window, counted from its upper left corner, to pixels of the screen.
    Vector2 ScreenPoint(float x, float y) const;
    int FingerNumber(long long id);

    World& world;
    TouchInput& input;
    std::unique_ptr<SDL_Window, Closer> window;
    std::unique_ptr<void, Closer> context;
    std::unique_ptr<Gpu> gpu;
    PaintedLayer canvases;
    Fingerprint shown;
    std::vector<long long> fingers; // the device's ids by our numbers; 0 is free
    Ref<TextInput> field;           // that the input method writes into
    bool mouseDown = false;
    bool open = true;
};

} // namespace Engine

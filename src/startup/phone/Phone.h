#pragma once

#include <memory>

namespace Client {

enum class ScreenOrientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4 };

// Measures the notch of the display.
class DisplayCutout {
public:
    virtual ~DisplayCutout() = default;
    virtual void Init() = 0;
    // The measuring takes a few frames.
    virtual bool IsInitDone() = 0;
    virtual bool HasNotch() = 0;
    virtual int GetNotchHeight() = 0; // pixels
};

// The services of the phone's system. Each one can be missing; on a desktop all are.
class Phone {
public:
    virtual ~Phone() = default;

    static Phone& Current();
    // Tests install one of their own; none brings the desktop back.
    static void Install(std::shared_ptr<Phone> phone);

    virtual ScreenOrientation Orientation() { return ScreenOrientation::LandscapeLeft; }
    virtual DisplayCutout* Cutout() { return nullptr; }
    // Whether the game is drawn behind the notch too. Nothing happens on systems that can't.
    virtual void DrawBehindCutout(bool /*behind*/) {}
};

} // namespace Client

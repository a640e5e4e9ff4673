#pragma once

#include "engine/scene/Component.h"
#include "startup/phone/Phone.h"

// Lets the game be drawn behind the notch, or not.
class RenderBehindNotchSupport : public Engine::Component {
public:
    void SetRenderBehindNotch(bool behind) { Client::Phone::Current().DrawBehindCutout(behind); }

protected:
    void OnStart() override {
        if (RenderBehindNotch) SetRenderBehindNotch(true);
    }

private:
    bool RenderBehindNotch = true;
};

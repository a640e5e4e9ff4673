#pragma once

#include "engine/device/Device.h"
#include "engine/scene/Component.h"

// Lets the game be drawn behind the notch, or not.
class RenderBehindNotchSupport : public Engine::Component {
public:
    void SetRenderBehindNotch(bool behind) { Engine::Device::Current().DrawBehindNotch(behind); }

protected:
    void OnStart() override { SetRenderBehindNotch(RenderBehindNotch); }

private:
    bool RenderBehindNotch = true;
};

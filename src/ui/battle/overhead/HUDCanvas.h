#pragma once

#include "engine/ui/Canvas.h"

// The canvas of whatever hangs over tanks and places. It can't be seen before the battle begins.
class HUDCanvas : public Engine::Component {
public:
    static Engine::Ref<HUDCanvas> Instance(); // none outside the battle's scene
    static Engine::Ref<HUDCanvas> root;

    Engine::Vector2 Size() const { return Get<Engine::Canvas>()->Size(); }

protected:
    void OnCreate() override { root = this; }
    void OnStart() override;
    void OnDestroy() override;

private:
    void ShowTankHUD();
};

namespace Client::UI::Battle {
using ::HUDCanvas;
}

#pragma once

#include <map>
#include <vector>

#include "engine/draw/Rect.h"
#include "engine/scene/StageOrders.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"

class HUD;

// The canvas of whatever hangs over tanks and places. It can't be seen before the battle begins. Where tanks
// stand together, the locked one, or else the nearest, lies on top and keeps its bar and names; the others
// only show the sign of their kind.
class HUDCanvas : public Engine::Component {
public:
    static Engine::Ref<HUDCanvas> Instance(); // none outside the battle's scene
    static Engine::Ref<HUDCanvas> root;

    Engine::Vector2 Size() const { return Get<Engine::Canvas>()->Size(); }
    // Whether a panel covers the place. In pixels of the screen.
    bool IsCovered(const Engine::Vector2& place, float margin) const;
    void KeepClearOf(const Engine::Ref<Engine::Rectangle>& panel) { fixedPanels.push_back(panel); }

protected:
    void OnCreate() override { root = this; }
    void OnStart() override;
    void OnDestroy() override;
    void OnPicture() override;
    // Runs after the widgets were placed.
    int StageOrder() const override { return Engine::StageOrders::kOverheadWidgets + 1; }

private:
    using Areas = std::vector<Engine::Rect>; // of the screen, in pixels

    void ShowTankHUD();
    void Switch(const Engine::Ref<Engine::Object>& part, bool on);
    Areas AreasOfPanels() const;
    void PushAside(Engine::Rectangle& place, Engine::Rect area, const Areas& panels) const;
    static void PutOnTop(const std::vector<Engine::Ref<HUD>>& nearestFirst);

    std::vector<Engine::Ref<Engine::Rectangle>> fixedPanels;
    std::map<const Engine::Object*, double> switchedAt; // engine time; only the last changes are kept
};

namespace Client::UI::Battle {
using ::HUDCanvas;
}

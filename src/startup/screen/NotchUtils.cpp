/*
 * Measures the notch once and turns it into anchors that keep panels clear of it. The first call
 * of Instance makes the component, and its creation starts Measure, which may take several frames.
 * IsInit marks the end of the measuring, also on a phone without a cutout service.
 */
#include "startup/screen/NotchUtils.h"

#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Rectangle.h"
#include "startup/phone/Phone.h"

using namespace Engine;

NotchUtils& NotchUtils::Instance() {
    static Ref<NotchUtils> instance;
    if (!instance) {
        const Ref<Object> object = World::Current().Create("NotchUtils");
        object->KeepAcrossScenes();
        instance = object->Add<NotchUtils>();
    }
    return *instance;
}

void NotchUtils::OnCreate() { StartRoutine(Measure()); }

Routine NotchUtils::Measure() {
    if (Client::DisplayCutout* cutout = Client::Phone::Current().Cutout()) {
        cutout->Init();
        while (!cutout->IsInitDone())
            co_await NextFrame();
        HasNotch = cutout->HasNotch();
        if (HasNotch) {
            // The scale is the notch's share of the screen's width: 90 pixels of 2400 give 0.0375.
            NotchSize = static_cast<float>(cutout->GetNotchHeight());
            if (NotchSize < 1)
                HasNotch = false;
            else
                NotchScale = NotchSize / static_cast<float>(GetWorld().Part<Screen>().Width());
        }
    }
    IsInit = true;
}

// Gives x, y, width and height as shares of the screen. A scale of 0.0375 gives {0.0375, 0,
// 0.9625, 1} for LandscapeLeft; upright, the whole screen counts.
Vector4 NotchUtils::GetSafeRect() const {
    if (!HasNotch) return {0, 0, 1, 1};
    switch (Client::Phone::Current().Orientation()) {
    case Client::ScreenOrientation::LandscapeLeft: return {NotchScale, 0, 1 - NotchScale, 1};
    case Client::ScreenOrientation::LandscapeRight: return {0, 0, 1 - NotchScale, 1};
    default: return {0, 0, 1, 1};
    }
}

void NotchUtils::KeepInside(Object& panel) const {
    if (!HasNotch) return;
    const Vector4 safe = GetSafeRect();
    Rectangle::Need(panel).SetAnchors({safe.x, safe.y}, {safe.x + safe.z, safe.y + safe.w});
}

/*
 * Measures the notch once and turns it into anchors for panels. The first Instance call creates
 * the component, whose routine waits for the device; until IsInit is true, the rectangle covers
 * the whole screen and KeepInside does nothing.
 */
#include "program/screen/NotchUtils.h"

#include "engine/core/Sandbox.h"
#include "engine/device/Device.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Rectangle.h"

using namespace Engine;

NotchUtils& NotchUtils::Instance() {
    static Ref<NotchUtils> single;
    Ref<NotchUtils>& instance = Sandbox::Own(single);
    if (!instance) {
        const Ref<Object> object = World::Current().Create("NotchUtils");
        // Keeps the measured values across scene changes.
        object->KeepAcrossScenes();
        instance = object->Add<NotchUtils>();
    }
    return *instance;
}

void NotchUtils::OnCreate() { StartRoutine(Measure()); }

Routine NotchUtils::Measure() {
    while (!Device::Current().IsNotchMeasured())
        co_await NextFrame();
    const int pixels = Device::Current().GetNotch().pixels;
    if (pixels >= 1) {
        HasNotch = true;
        NotchSize = static_cast<float>(pixels);
        NotchScale = NotchSize / static_cast<float>(GetWorld().Part<Screen>().Width());
    }
    // Set last and also without a notch, since NotchAdaptor waits for it before using the other
    // fields.
    IsInit = true;
}

Vector4 NotchUtils::GetSafeRect() const {
    using Side = Device::Notch::Side;
    const Side side = HasNotch ? Device::Current().GetNotch().side : Side::None;
    if (side == Side::None) return {0, 0, 1, 1};
    // A notch of 100 pixels on a width of 2000 gives a scale of 0.05. On the left the result is x
    // 0.05 and width 0.95, on the other side x 0 and width 0.95.
    return {side == Side::Left ? NotchScale : 0, 0, 1 - NotchScale, 1};
}

void NotchUtils::KeepInside(Object& panel) const {
    if (!HasNotch) return;
    const Vector4 safe = GetSafeRect();
    // Anchors are corners, not sizes, so the width and height are added to the origin: x 0.05 and
    // width 0.95 give 0.05 to 1.
    Rectangle::Need(panel).SetAnchors({safe.x, safe.y}, {safe.x + safe.z, safe.y + safe.w});
}

/*
 * Waits frame by frame until the notch is measured, then fits its own object's rectangle;
 * repeating this on focus is harmless, because the anchors are set, not shifted.
 */
#include "program/screen/NotchAdaptor.h"

#include "engine/scene/Object.h"
#include "program/screen/NotchUtils.h"

Engine::Routine NotchAdaptor::Adapt() {
    while (!NotchUtils::Instance().IsInit)
        co_await Engine::NextFrame();
    NotchUtils::Instance().KeepInside(*GetObject());
}

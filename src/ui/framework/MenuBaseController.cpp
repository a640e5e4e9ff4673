/*
 * Switches a menu's panel object on and off. Showing it also starts a routine that waits, frame by
 * frame, until the notch data is ready and then fits the panel inside.
 */
#include "ui/framework/MenuBaseController.h"

#include "engine/scene/Object.h"
#include "program/screen/NotchUtils.h"

namespace Client::UI {

void MenuBaseController::Show() {
    GetObject()->SetActive(true);
    StartRoutine(Adaptor());
}

void MenuBaseController::Hide() { GetObject()->SetActive(false); }

void MenuBaseController::Refresh(Arguments&) {}

void MenuBaseController::DestroySelf() { GetObject()->Destroy(); }

Engine::Routine MenuBaseController::Adaptor() {
    while (!NotchUtils::Instance().IsInit)
        co_await Engine::NextFrame();
    NotchUtils::Instance().KeepInside(*GetObject());
}

} // namespace Client::UI

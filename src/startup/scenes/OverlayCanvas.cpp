/*
 * Clears the canvas when the scene changes: OutlivesScene judges each child, and those it doesn't
 * spare are destroyed at once. A toast is always spared, a dialog only while it is active and
 * can't be closed.
 */
#include "startup/scenes/OverlayCanvas.h"

#include "engine/scene/KeepFirst.h"
#include "engine/scene/Object.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/framework/tips/TipsUIController.h"

namespace Client {

namespace {

bool OutlivesScene(const Engine::Object& panel) {
    if (const auto dialog = panel.Get<UI::ConfirmPanelController>())
        return panel.IsActive() && !dialog->Presenter().CanBeClosed();
    return panel.Get<UI::TipsUIController>() != nullptr;
}

} // namespace

Engine::Ref<OverlayCanvas> OverlayCanvas::instance;

void OverlayCanvas::OnCreate() { Engine::KeepFirst(instance, *this); }

void OverlayCanvas::OnSceneChange() {
    for (const Engine::Ref<Engine::Object>& panel : GetObject()->Children())
        if (panel && !OutlivesScene(*panel)) panel->DestroyNow();
}

} // namespace Client

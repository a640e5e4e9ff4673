#include "startup/scenes/OverlayCanvas.h"

#include "engine/scene/Object.h"

namespace Client {

Engine::Ref<OverlayCanvas> OverlayCanvas::instance;

void OverlayCanvas::OnCreate() {
    if (instance) {
        GetObject()->Destroy();
        return;
    }
    instance = this;
    GetObject()->KeepAcrossScenes();
}

} // namespace Client

#include "startup/scenes/OverlayCanvas.h"

#include "engine/scene/KeepFirst.h"

namespace Client {

Engine::Ref<OverlayCanvas> OverlayCanvas::instance;

void OverlayCanvas::OnCreate() { Engine::KeepFirst(instance, *this); }

} // namespace Client

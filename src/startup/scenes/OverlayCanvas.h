#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

namespace Client {

// The canvas of dialogs and toasts. The first one stays for the whole run, so that what it tells outlives a
// change of scenes.
class OverlayCanvas : public Engine::Component {
protected:
    void OnCreate() override;

private:
    static Engine::Ref<OverlayCanvas> instance;
};

} // namespace Client

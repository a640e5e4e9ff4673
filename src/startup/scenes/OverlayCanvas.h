#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneWatcher.h"

namespace Client {

// The canvas of dialogs and toasts. The first instance stays for the whole run. Its panels go with the scene
// that they were opened in, but for the toast and a dialog that is the player's only way on.
class OverlayCanvas : public Engine::Component, public Engine::SceneWatcher {
public:
    void OnSceneChange() override;

protected:
    void OnCreate() override;

private:
    static Engine::Ref<OverlayCanvas> instance;
};

} // namespace Client

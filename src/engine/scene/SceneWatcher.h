#pragma once

namespace Engine {

// For a component on an active object that is kept across scenes.
class SceneWatcher {
public:
    virtual ~SceneWatcher() = default;
    // The old scenes have gone, and the new one isn't there yet.
    virtual void OnSceneChange() = 0;
};

} // namespace Engine

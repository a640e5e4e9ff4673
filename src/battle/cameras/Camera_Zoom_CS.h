#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"
#include "foundation/events/NotificationCenter.h"

namespace Client::CustomCamera {

// Narrows the camera's view in the sniper view, by how far the locked target is.
class Camera_Zoom_CS : public Engine::Component {
public:
    // The distance to the locked target counts only when there is one.
    void OnSinperModeChanged(bool on, float distance);
    bool Sniper() const { return sniper; }
    void Hold(float fieldOfView); // in degrees; ends a zoom that is under way

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void LockTargetChanged(NotificationArgs& args);
    int LevelFor(float distance) const;
    float SecondsTo(int level) const;
    void ZoomTo(int level, float seconds, bool smooth);
    void Rezoom();

    Engine::Ref<Engine::Camera> Main_Camera;
    float Max_FOV = 50; // degrees, of level 0
    Engine::Ref<Engine::Object> lockTransfrom;
    bool sniper = false;
    int currentFOVLevel = 0;
};

} // namespace Client::CustomCamera

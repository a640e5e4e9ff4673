#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"

namespace Client::UI::Match {

// The tank on one of the stands.
struct TankMatchData {
    std::int32_t index = -1, level = -1;
    std::int32_t tankId = -1; // an empty stand
    std::int32_t decoration = 0;
    Engine::Ref<Engine::Object> tankObj; // none until it has loaded
};

// Three stands for the tanks of those who wait for a battle. They belong to the hall; elsewhere there are
// none.
class TeamTankModel : public Engine::Component {
public:
    static Engine::Ref<TeamTankModel> Instance;

    // The model comes later, if the stand hasn't been cleared by then. Does nothing beyond the last stand.
    void CreateTank(std::int32_t tankId, std::int32_t level, std::int32_t index, std::int32_t decoration);
    void DestroyAllTankPlane();
    void SetPlaneTransformAngle(float dragged, std::int32_t index);
    void TurnPlane(std::int32_t index, float yaw);

    void SetCameraStack(); // the scene's camera sees the stands from now on
    void ShowCamera(bool on);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    Engine::Ref<Engine::Object> Stand(std::int32_t index) const;
    void OnLoadTankSuccess(const Ptr<TankMatchData>& data, const Engine::Ref<Engine::Object>& model);
    static void SetTankDecoration(const TankMatchData& data);

    std::vector<Engine::Ref<Engine::Object>> tankParent;
    float touchSensitive = 0.3f; // degrees for a pixel
    Engine::Ref<Engine::Camera> camera3d;
    Engine::Ref<Engine::Object> cameraPointObj;
    std::vector<Ptr<TankMatchData>> tankMatches;
};

} // namespace Client::UI::Match

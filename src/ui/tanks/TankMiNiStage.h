#pragma once

#include "ui/tanks/TankStage.h"

namespace Client::UI {

// The small stage that panels show a tank on. There is none where no panel needs it.
class TankMiNiStage : public TankStage {
public:
    static Engine::Ref<TankMiNiStage> Instance;

    void Show(bool visible);
    void ShowTankMiNi(bool visible); // with its camera
    // A level of -1 is that of the player's own tank; a tankId of -1 is no tank.
    void CreateTank(std::int32_t tankId, std::int32_t level);
    void SetPlaneTransformAngle(float dragged); // the finger's way to the right

protected:
    void OnCreate() override;

private:
    Engine::Ref<Engine::Object> caneraPointObj;
    Engine::Ref<Engine::Object> shadwoObj; // may be none
};

} // namespace Client::UI

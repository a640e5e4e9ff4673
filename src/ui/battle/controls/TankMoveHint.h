#pragma once

#include <array>

#include "engine/core/Math.h"
#include "engine/scene/Object.h"

namespace Client::Tank {
class GameTank;
class TankDriveEngineController;
} // namespace Client::Tank

namespace Client::UI::Battle {

// Arrows on the ground around the own tank. They show where the stick will take it.
class TankMoveHint : public Engine::Component {
public:
    enum class DirectionTag { Up, Down, Left, Right, Stop, ORight, OLeft };

    void CreateAllHint();

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnPicture() override;

private:
    using Object = Engine::Object;

    Engine::Ref<Object> CreateHint(const char* name, bool front, bool back, float turn);
    Engine::Ref<Object> CreateChain(const char* name, bool front, float turn);
    void FindTank();
    DirectionTag CurrentDirection() const;
    void ShowHint(DirectionTag direction, bool hidden);

    // Set by the template.
    Engine::Ref<Object> Arrow; // points up along its own y axis
    int ArrowNum = 4;
    float ArrowDistance = 2;
    float firstArrowDistance = 3; // from the end of the hull
    float ArrowRotation = 8;      // degrees from one arrow to the next
    Engine::Color ForwardColor, BackwardColor;
    bool DebugMode = false; // the arrows stand still, placed as for a very long tank

    Engine::Ref<Tank::GameTank> mStats;
    Engine::Ref<Tank::TankDriveEngineController> driveCtr;
    std::array<Engine::Ref<Object>, 7> hints; // by DirectionTag; none for Stop
    float firstDistance = 0;                  // from the middle of the tank
    DirectionTag Dir = DirectionTag::Up;
    bool mySniper = false;
};

} // namespace Client::UI::Battle

#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/tween/Curve.h"

namespace Client::Tank {

// Lets a barrel slide back along its own axis when its gun fires.
class Recoil_Brake_CS : public Engine::Component {
public:
    void Initialize();
    // Moves the barrel for a shot, unless it is still moving from the last one.
    void Fire_Linkage(int direction);
    void Turret_Destroyed_Linkage() { Destroy(); }
    void Show_Keyframes() const; // into the log

    float Total_Time = 1;                        // seconds
    float Recoil_Length = 0.4f;                  // at the peak of the curve
    Engine::Curve Motion_Curve = Create_Curve(); // share of the length, by the share of the time
    int Barrel_Type = 0; // moves only with shots of this direction; at 0, with every shot

protected:
    void OnStart() override { Initialize(); }

private:
    static Engine::Curve Create_Curve();
    Engine::Routine Recoil();

    bool isReady = true;
    Engine::Vector3 initialLocalPosition{0};
};

} // namespace Client::Tank

using Client::Tank::Recoil_Brake_CS;

/*
 * Slides the object back along its local z axis after a shot and returns it to the place it had at
 * the start. Fire_Linkage decides whether a shot counts, and Recoil then moves the object frame by
 * frame. isReady is false from the accepted shot until the routine ends, so two motions never
 * overlap.
 */
#include "tank/fire/Recoil_Brake_CS.h"

#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

using namespace Engine;

namespace Client::Tank {

void Recoil_Brake_CS::Initialize() {
    initialLocalPosition = GetObject()->LocalPosition();
    // With a length of 0 the curve moves nothing, so only a barrel that slides needs the three
    // keys for rest, peak and rest.
    if (Recoil_Length == 0 || Motion_Curve.keys.size() > 2) return;
    EngineLog::Warning("'Motion Curve' is not set correctly in 'Recoil_Brake_CS'.");
    Motion_Curve = Create_Curve();
}

// A fast kick to the full length, and a slow return.
Curve Recoil_Brake_CS::Create_Curve() {
    return {{{0, 0, 11, 11}, {0.2f, 1, 0.01895372f, 0.01895372f}, {1, 0, -0.02f, -0.02f}}};
}

void Recoil_Brake_CS::Fire_Linkage(int direction) {
    if (!isReady || (Barrel_Type != 0 && Barrel_Type != direction)) return;
    isReady = false;
    StartRoutine(Recoil());
}

Routine Recoil_Brake_CS::Recoil() {
    for (float passed = 0; passed < Total_Time; passed += GetWorld().FrameSeconds()) {
        const float back = Motion_Curve.At(passed / Total_Time) * Recoil_Length;
        GetObject()->SetLocalPosition(initialLocalPosition - Vector3(0, 0, back));
        co_await NextFrame{};
    }
    // The loop stops without sampling the curve's end, so the exact resting place is restored
    // here.
    GetObject()->SetLocalPosition(initialLocalPosition);
    isReady = true;
}

void Recoil_Brake_CS::Show_Keyframes() const {
    for (std::size_t i = 0; i < Motion_Curve.keys.size(); ++i) {
        const Curve::Key& key = Motion_Curve.keys[i];
        EngineLog::Normal("Number{0}", i);
        for (const float value : {key.time, key.value, key.in, key.out})
            EngineLog::Normal("{0}", value);
    }
}

} // namespace Client::Tank

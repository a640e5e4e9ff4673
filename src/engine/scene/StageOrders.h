#pragma once

// What Component::StageOrder answers: inside a stage of the frame the smaller number runs first. A class has
// one number for all stages; those that don't care have 0.
namespace Engine::StageOrders {

enum : int {
    // Before everybody else.
    kHandOff = -1000, // what other threads have left for the main one
    kChannel,         // the battle's packets

    // A tank, from what it is told to what it tells. Drive and fire control also follow each other in the
    // frame.
    kRemoteInput = 100, // input and aim of a tank that another client plays
    kDrive,
    kTurret,
    kGun,
    kSkillMounts,
    kFireControl,
    kShells,
    kStateSync,

    // The battle's camera in the frame.
    kOrbit = 200,
    kCameraManager,

    // The late frame: the camera's last word, then what follows the camera.
    kWallClip = 300,
    kLock,
    kCrosshair,
    kInputCorrection,
    kOverheadWidgets,
    kMinimap,
};

} // namespace Engine::StageOrders

#pragma once

#include <vector>

#include "engine/draw/MeshRenderer.h"

// What older templates carry beside their wheels. None of it acts in the game; scripts may fill the hooks.
namespace Client::Tank {

// How a row of driven wheels was made.
class TankRoadWheelParent : public Engine::Component {
public:
    Engine::Ref<Engine::MeshRenderer> WheelMesh;
    std::string WheelMaterial;
    float Distance = 2.9f, Spacing = 1.67f; // between the sides, between neighbours
    int Count = 3;
    float Mass = 20, Radius = 0.45f, ColliderOffsetY = 0.1f, WheelDampingRate = 0.25f;
    float SuspensionDistance = 0.3f, ForceAppPointDistance = 0.15f;
    float Spring = 350'000, Damper = 4500, TargetPosition = 0.1f;
    float ForwardFrictionExtremumValue = 1, ForwardFrictionAsymptoteValue = 0.5f;
    float SideFrictionExtremumValue = 1, SideFrictionAsymptoteValue = 0.75f;
};

// The same for wheels that only turn.
class TankOtherWheelParent : public Engine::Component {
public:
    Engine::Ref<Engine::MeshRenderer> WheelMesh;
    std::string WheelMaterial;
    float Distance = 2.9f, Spacing = 1.67f;
    int Count = 1;
};

} // namespace Client::Tank

// The points of a track that lies open.
class TankTrackDisconnect : public Engine::Component {
public:
    void Disconnect() {}

    std::vector<Engine::Vector3> OriginalVerticles, DisconnectVerticles;
    std::vector<int> VerticleIndexs;
    Engine::Ref<Engine::MeshRenderer> mesh;
};

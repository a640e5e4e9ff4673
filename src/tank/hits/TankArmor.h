#pragma once

#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/MeshRenderer.h"
#include "tank/hits/ArmorBase.h"
#include "tank/hits/SurfaceDistanceCalculator.h"

namespace Client::Tank {

// The armour of a hull or turret, face by face. It is also what the player sees of it when he takes aim: each
// face in the colour of what his gun does to it.
//
// A template gives it the MeshRenderer and a MeshCollider of the same mesh. Whatever else it leaves out is
// worked out from that mesh.
class TankArmor : public ArmorBase {
public:
    TankArmorSurface* GetHitArmorSurface(int triangle) override;
    void SetMeshColor() override;
    void SetTestMeshColor() override;
    ArmorType Type() const { return type; }

    void Show(bool flag);
    // Lets the faces of this direction shine through, and no others.
    void ShowArmorDirection(ArmorDirection direction);
    // To be called while the player aims at the face. Answers its colour; green when there is no such face.
    Engine::Color SetAmingArmor(int triangle);

    // Light blue: goes through even at a slope of 70 degrees. Yellow: at 40. Red: hardly.
    static Engine::Color CalculateColor(float penetration, float thickness);

    void SetMeshVerticles();
    void SetModulesLayer();

    Engine::Ref<Engine::MeshRenderer> meshRenderer;
    Ptr<SurfaceDistanceCalculator> armorSDC;
    std::vector<int> MeshTriangles; // of the display, in the order of the faces
    std::vector<Engine::Vector3> MeshVerticles;

protected:
    void OnCreate() override;

private:
    void HotfixHook() {}
    void TakeShape(const Engine::Mesh& mesh);
    void TakeSurfaces(const Engine::Mesh& mesh);
    void Paint(float penetration);
    void PaintHighlight();

    bool show = false;
    ArmorDirection showingDirection{};
    Ptr<Engine::Mesh> display; // this armour's own; none until it is painted
};

} // namespace Client::Tank

using Client::Tank::TankArmor;

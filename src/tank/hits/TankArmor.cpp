/*
 * Builds the armour's faces from the mesh where the template gives none, and paints them for the
 * aiming player. OnCreate prepares shape and faces and hides the renderer. Once thicknesses are
 * set, SetMeshColor builds a fresh display mesh and Paint colours it. From then on only the alpha
 * changes: PaintHighlight makes the faces of showingDirection visible and the others transparent.
 */
#include "tank/hits/TankArmor.h"

#include <algorithm>
#include <optional>

#include "battle/session/BattleManager.h"
#include "engine/physics/Layers.h"
#include "foundation/logging/Log.h"
#include "session/player/PlayerData.h"
#include "tank/hits/TankArmorController.h"

namespace Client::Tank {

namespace {

constexpr float kHighlightAlpha = 0.11f;

// A face counts as roof or floor only when it lies nearly flat: front plates lean far back.
ArmorDirection DirectionOf(const Engine::Vector3& normal) {
    // A front plate with the normal (0, 0.8, 0.6) leans back by 53 degrees and is still Front, as
    // 0.8 is below the limit. Only normals within about 26 degrees of the vertical make roof or
    // floor.
    constexpr float kFlat = 0.9f;
    if (std::abs(normal.y) > kFlat) return normal.y > 0 ? ArmorDirection::Up : ArmorDirection::Down;
    if (std::abs(normal.x) > std::abs(normal.z)) return ArmorDirection::Side;
    return normal.z > 0 ? ArmorDirection::Front : ArmorDirection::Back;
}

// The penetration of the gun that the player has mounted; none outside a battle.
std::optional<float> PlayerPenetration() {
    if (!BattleManager::Instance) return std::nullopt;
    const Ptr<BattlePlayer> player = BattleManager::Instance->GetPlayerData(PlayerData::OwnId());
    if (!player || !player->Tank || !player->Tank->MainWeapon()) return std::nullopt;
    return player->Tank->MainWeapon()->GetShellPenetration();
}

} // namespace

void TankArmor::OnCreate() {
    if (!meshRenderer) meshRenderer = Get<Engine::MeshRenderer>();
    if (meshRenderer && meshRenderer->mesh) {
        // Made before any display mesh takes the renderer's place, so it keeps measuring against
        // the template's mesh.
        armorSDC = MakePtr<SurfaceDistanceCalculator>(*meshRenderer);
        // Shape and faces are each taken only when empty, so that what the template configured
        // isn't overwritten.
        if (MeshTriangles.empty()) TakeShape(*meshRenderer->mesh);
        if (ArmorSurfaces.empty()) TakeSurfaces(*meshRenderer->mesh);
    }
    // Done even without a mesh, since the modules must be found by the rays that
    // TankArmorController casts behind the armour.
    SetModulesLayer();
    if (meshRenderer) meshRenderer->SetEnabled(false);
    HotfixHook();
}

// No two triangles share a corner here, so that each can have a colour of its own.
void TankArmor::TakeShape(const Engine::Mesh& mesh) {
    for (const int corner : mesh.triangles) {
        // The index is the vertex count before the push, so the list simply runs 0, 1, 2 and on.
        // Two triangles that shared four vertices end up with six.
        MeshTriangles.push_back(static_cast<int>(MeshVerticles.size()));
        MeshVerticles.push_back(mesh.vertices[corner]);
    }
}

void TankArmor::TakeSurfaces(const Engine::Mesh& mesh) {
    for (int i = 0; i < mesh.TriangleCount(); ++i) {
        const auto corner = [&](int n) { return mesh.vertices[mesh.triangles[i * 3 + n]]; };
        const Engine::Vector3 normal =
            Engine::Normalized(glm::cross(corner(1) - corner(0), corner(2) - corner(0)));
        // The normal stays in the mesh's frame. Thickness isn't known yet; TankArmorController
        // sets it by the face's Type.
        ArmorSurfaces.push_back({.Type = DirectionOf(normal),
                                 .Index = i,
                                 .Normal = normal,
                                 .Center = (corner(0) + corner(1) + corner(2)) / 3.0f});
    }
}

void TankArmor::SetModulesLayer() {
    for (const auto& child : GetObject()->Children())
        child->SetLayer(Engine::Layers::Number("TankModule"));
}

TankArmorSurface* TankArmor::GetHitArmorSurface(int triangle) {
    if (static_cast<int>(ArmorSurfaces.size()) < triangle) {
        logger->Error("wrong triangle index");
        return nullptr;
    }
    // Searches by Index, not by position, so a template may list its faces in another order. The
    // pointer goes into the vector and is good only until faces are added or removed.
    const auto found = std::ranges::find(ArmorSurfaces, triangle, &TankArmorSurface::Index);
    return found == ArmorSurfaces.end() ? nullptr : &*found;
}

Engine::Color TankArmor::CalculateColor(float penetration, float thickness) {
    constexpr float kCosineOf70 = 0.34202015f, kCosineOf40 = 0.76604444f;
    // For a thickness of 100, light blue needs a penetration of about 292 and yellow more than
    // about 131, so 200 gives yellow. A thickness of 0 is light blue even for a penetration of 0.
    if (penetration >= thickness / kCosineOf70) return {0, 0.8f, 1, 1};
    if (penetration > thickness / kCosineOf40) return {1, 0.92f, 0.016f, 1};
    return {1, 0, 0, 1};
}

void TankArmor::SetMeshVerticles() {
    const int count = static_cast<int>(MeshVerticles.size());
    // The corners may come from the template, and a wrong one would reach outside the vertices.
    // Without a display the callers skip painting, and the renderer keeps the mesh it had.
    if (!std::ranges::all_of(MeshTriangles, [&](int corner) { return corner >= 0 && corner < count; })) {
        logger->ErrorFormat("装甲面配置错误 :{0}", GetObject()->Name());
        display = nullptr;
        return;
    }
    // A new mesh each time: the template's own one is shared by all objects that use it.
    display = MakePtr<Engine::Mesh>();
    display->vertices = MeshVerticles;
    display->triangles = MeshTriangles;
    // Needs a renderer; SetMeshColor and SetTestMeshColor check for it before they call.
    meshRenderer->mesh = display;
}

void TankArmor::SetMeshColor() {
    const std::optional<float> penetration = PlayerPenetration();
    if (!meshRenderer || !penetration) return;
    SetMeshVerticles();
    if (display) Paint(*penetration);
}

void TankArmor::SetTestMeshColor() {
    if (!meshRenderer) return;
    SetMeshVerticles();
    if (display) Paint(0);
}

void TankArmor::Paint(float penetration) {
    // Faces are taken by position below, one for each triangle. On this way out the new display
    // has no colours, which makes PaintHighlight do nothing.
    if (static_cast<int>(ArmorSurfaces.size()) < display->TriangleCount()) {
        logger->ErrorFormat("Tank Amor {0} 配置有误", GetObject()->Name());
        return;
    }
    display->colors.assign(display->vertices.size(), Engine::Color());
    for (int i = 0; i < display->TriangleCount(); ++i)
        for (int corner = 0; corner < 3; ++corner)
            display->colors[display->triangles[i * 3 + corner]] =
                CalculateColor(penetration, ArmorSurfaces[i].Thickness);
    // The colours just written are opaque, so a visible armour needs its alphas set again. A
    // hidden one gets them from Show.
    if (show) PaintHighlight();
}

void TankArmor::Show(bool flag) {
    if (show == flag || !meshRenderer) return;
    meshRenderer->SetEnabled(flag);
    show = flag;
    if (show)
        PaintHighlight();
    else
        ShowArmorDirection(ArmorDirection::None);
}

void TankArmor::ShowArmorDirection(ArmorDirection direction) {
    if (!display || direction == showingDirection) return;
    showingDirection = direction;
    PaintHighlight();
}

void TankArmor::PaintHighlight() {
    // Colours exist only after Paint has found enough faces, so this check also covers the access
    // to ArmorSurfaces below.
    if (!display || display->colors.empty()) return;
    for (int i = 0; i < display->TriangleCount(); ++i) {
        // The first corner speaks for all three, as Paint gave them the same colour.
        Engine::Color color = display->colors[display->triangles[i * 3]];
        color.a = ArmorSurfaces[i].Type == showingDirection ? kHighlightAlpha : 0;
        for (int corner = 0; corner < 3; ++corner)
            display->colors[display->triangles[i * 3 + corner]] = color;
    }
    display->Changed();
}

Engine::Color TankArmor::SetAmingArmor(int triangle) {
    const TankArmorSurface* const face = GetHitArmorSurface(triangle);
    const std::optional<float> penetration = PlayerPenetration();
    if (!face || !penetration) {
        logger->ErrorFormat("Tank amor is not correct ! armor {0} tank {1} index: {2}", GetObject()->Name(),
                            GetObject()->Root()->Name(), triangle);
        return {0, 1, 0, 1};
    }
    // Faces light up only while the armour is shown, but the colour is answered either way. When
    // the aim moves from turret to hull, the controller's call puts out the turret's faces.
    if (show) {
        ShowArmorDirection(face->Type);
        if (const auto controller = GetObject()->GetInParents<TankArmorController>())
            controller->AimingArmor(*this);
    }
    return CalculateColor(*penetration, face->Thickness);
}

} // namespace Client::Tank

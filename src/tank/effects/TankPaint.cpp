// How a tank is painted. The paint lies over each renderer's material, which other renderers share.

#include "data/records/crews/DecorationPrototype.h"
#include "engine/core/Format.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"

using namespace Engine;

namespace Client::Tank {

namespace {

constexpr std::string_view kPaintedShader = "Shader Graphs/Tank Shader Graph";

bool Contains(const std::string& text, std::string_view part) { return text.find(part) != std::string::npos; }

} // namespace

// Adds only the renderers not listed yet, so it can run again on a model that has gained some:
// known entries keep the texture stored with them. Renderers with another shader never get into
// the list and so are never painted.
void TankFXController::InitializeMaterialDic() {
    for (const auto& mesh : model->GetAllInChildren<MeshRenderer>()) {
        const bool known = std::ranges::any_of(allMeshMaterialsTexDic,
                                               [&](const Painted& painted) { return painted.mesh == mesh; });
        if (!known && mesh->material && mesh->material->shader == kPaintedShader)
            allMeshMaterialsTexDic.push_back({mesh, mesh->material->name});
    }
}

void TankFXController::SetDecoration(const Ptr<ItemPrototype>& decoration) {
    const auto paint = decoration.As<DecorationPrototype>();
    if (!paint) return;
    if (paint->IsCommon)
        SeGeneraltDecoration(paint->Prefab);
    else
        SetExclusiveDecoration(paint->Prefab);
}

void TankFXController::SeGeneraltDecoration(const std::string& texture) {
    if (allMeshMaterialsTexDic.empty()) InitializeMaterialDic();
    const Ptr<Texture> paint = Texture::Find(Format("Camouflages/{0}", texture));
    if (!paint) return;
    for (Painted& painted : allMeshMaterialsTexDic) {
        if (!painted.mesh) continue;
        MaterialValues& values = painted.mesh->overrides;
        values.SetTexture("_CMap", paint);
        values.SetVector("_Decal_Tile_Value",
                         painted.mesh->material->GetVector("Vector2_21452351", {1, 1, 0, 0}));
        // Remembered so that ShowDeathDecal(false) can put it back. The burnt texture is never
        // stored here.
        painted.texture = paint;
    }
}

void TankFXController::SetExclusiveDecoration(const std::string& texture) {
    if (allMeshMaterialsTexDic.empty()) InitializeMaterialDic();
    for (Painted& painted : allMeshMaterialsTexDic) {
        const std::string& part = painted.material;
        if (!painted.mesh || Contains(part, "Track")) continue;
        // Hull is tested before Turret, and what is neither counts as a gun. With the ProtoKeyname
        // T1, the material T1_Turret and the texture Red, the path becomes
        // T1/Turrets/T1_Turret/Textures/Red.
        const char* const folder = Contains(part, "Hull")     ? "Hulls"
                                   : Contains(part, "Turret") ? "Turrets"
                                                              : "Guns";
        const Ptr<Texture> paint =
            Texture::Find(Format("{0}/{1}/{2}/Textures/{3}", tank->ProtoKeyname, folder, part, texture));
        // A part that has no texture of this name keeps the paint it had, while the others change.
        if (!paint) continue;
        painted.mesh->overrides.SetTexture("_CMap", paint);
        // The texture belongs to this part alone and is laid on once. Without this line the tiling
        // that SeGeneraltDecoration left in the overrides would still apply.
        painted.mesh->overrides.SetVector("_Decal_Tile_Value", {1, 1, 0, 0});
        painted.texture = paint;
    }
}

void TankFXController::ShowDeathDecal(bool dead) {
    // Renderers that joined the model since it was painted have to burn as well, so the list is
    // completed even when it isn't empty.
    if (dead) InitializeMaterialDic();
    const Ptr<Texture> burnt = dead ? Texture::Find(kBurnt) : nullptr;
    for (const Painted& painted : allMeshMaterialsTexDic)
        if (const Ptr<Texture>& paint = dead ? burnt : painted.texture; paint && painted.mesh)
            painted.mesh->overrides.SetTexture("_CMap", paint);
}

} // namespace Client::Tank

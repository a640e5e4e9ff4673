/*
 * Fills an object with children when it is created: first the ground with renderers and colliders,
 * then scenery that is only to be seen, then the props from their templates. The landscape makes
 * the meshes and lists the props, and the meshes share one material. Rocks and woods are made from
 * the backdrop, so they come after it and are left out without it.
 */
#include "engine/shapes/Terrain.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/physics/Layers.h"
#include "engine/physics/MeshCollider.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"

namespace Engine {

namespace {

constexpr float kReach = 4; // how far around a plant the slope is measured: as far as thickets reach

// Grass, fences and pebbles lie along the slope: their lower side would hang in the air.
bool FollowsSlope(const Object& prop) {
    return prop.Layer() == Layers::Number("Grass") || prop.Layer() == Layers::Number("Default");
}

// Compares the heights 4 units to either side, along x and along z. Ground that rises by 2 over
// these 8 units along x gives (-2, 8, 0), shortened to length 1: a lean of 14 degrees. The 8 keeps
// the length above zero.
Vector3 UpAt(const Landscape& landscape, const Vector3& point) {
    const auto rise = [&](const Vector2& way) {
        const Vector2 place(point.x, point.z);
        return landscape.HeightAt(place + way) - landscape.HeightAt(place - way);
    };
    return glm::normalize(Vector3(-rise({kReach, 0}), 2 * kReach, -rise({0, kReach})));
}

} // namespace

void Terrain::OnCreate() {
    const Ref<Object> root = GetObject();
    // This must be the name that the squares get below, or a copy would receive everything a
    // second time.
    if (root->ChildByName("Ground")) return; // a copied object has its ground already
    GetWorld().Together([&] {
        for (const Ptr<Mesh>& mesh : landscape->MakeMeshes()) {
            const Ref<Object> square = GetWorld().Create("Ground", root);
            square->SetLayer(root->Layer());
            const Ref<MeshRenderer> renderer = square->Add<MeshRenderer>();
            renderer->mesh = mesh;
            renderer->material = material;
            square->Add<MeshCollider>()->SetMesh(mesh);
        }
        const auto show = [&](const char* name, const char* layer, const Ptr<Mesh>& mesh) {
            if (!mesh) return;
            const Ref<Object> seen = GetWorld().Create(name, root);
            seen->SetLayer(Layers::Number(layer));
            const Ref<MeshRenderer> renderer = seen->Add<MeshRenderer>();
            renderer->mesh = mesh;
            renderer->material = material;
            renderer->castsShadow = false;
        };
        const Ptr<Mesh> backdrop = landscape->MakeBackdrop();
        show("Backdrop", "Default", backdrop);
        if (backdrop) {
            show("Rocks", "Default", landscape->MakeRocks(*backdrop));
            show("Woods", "Trees", landscape->MakeWoods(*backdrop));
        }
        for (const Ptr<Mesh>& side : landscape->MakeBorder())
            show("Border", "Default", side);
        for (const Landscape::Prop& prop : landscape->Props()) {
            const Ref<Object> made = Instantiate(Template::Load(prop.path), root);
            if (!made) continue; // the log tells why
            made->SetLocalPosition(prop.position);
            Quaternion turn = AngleAxis(prop.yaw, kUp);
            // The layer comes from the template, so the prop must exist before it is asked. The
            // yaw acts first and the tilt after it; the other way round the yaw would swing the
            // tilt off the slope.
            if (!prop.height && FollowsSlope(*made))
                turn = FromToRotation(kUp, UpAt(*landscape, prop.position)) * turn;
            made->SetLocalRotation(turn);
            made->SetLocalScale(made->LocalScale() * prop.scale);
        }
    });
}

} // namespace Engine

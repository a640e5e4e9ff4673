#include "engine/shapes/Terrain.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/physics/Layers.h"
#include "engine/physics/MeshCollider.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"

namespace Engine {

void Terrain::OnCreate() {
    const Ref<Object> root = GetObject();
    if (root->ChildByName("Ground")) return; // a copy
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
            made->SetLocalEuler({0, prop.yaw, 0});
            made->SetLocalScale(made->LocalScale() * prop.scale);
        }
    });
}

} // namespace Engine

/*
 * Turns a blueprint, the plain description read from a layout file, into live objects. Load and
 * Read get the blueprint through LayoutReader and log its faults, and Make hands it to a Builder
 * that serves for one tree. The Builder first creates the objects with their components, then
 * writes fields and binds event calls. Its lists run parallel to those of the blueprint, so an
 * index in the plan finds the live object or component as well.
 */
#include "engine/templates/Template.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/World.h"
#include "engine/templates/Copier.h"
#include "engine/templates/FieldWriter.h"
#include "engine/templates/LayoutReader.h"
#include "engine/ui/Event.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

namespace {

// Works out each axis by itself. Where the anchors meet, the pivot defaults to the anchor, so an
// object anchored at 1 hangs by its far edge. Where they differ, the insets decide the size: with
// 10 before, 20 after and a pivot of 0.5 the size is -30, and the position gains 10 - 15 = -5. A
// pivot from the plan overrides both defaults, and must do so before the stretched position is
// worked out from it.
void PlaceRectangle(const RectanglePlan& plan, Rectangle& rectangle) {
    Vector2 pivot(0.5f), position = plan.position, size = plan.size;
    for (int axis = 0; axis < 2; ++axis) {
        const bool isStretched = plan.anchorMin[axis] != plan.anchorMax[axis];
        if (!isStretched) pivot[axis] = plan.anchorMin[axis];
        if (plan.pivot) pivot[axis] = (*plan.pivot)[axis];
        if (!isStretched) continue;
        const float before = axis == 0 ? plan.inset.x : plan.inset.w; // left or bottom
        const float after = axis == 0 ? plan.inset.z : plan.inset.y;
        size[axis] = -before - after;
        position[axis] += before + size[axis] * pivot[axis];
    }
    rectangle.SetAnchors(plan.anchorMin, plan.anchorMax);
    rectangle.SetPivot(pivot);
    rectangle.SetSizeDelta(size);
    rectangle.SetAnchoredPosition(position);
    rectangle.SetFree(plan.isFree);
}

// Makes the objects of one blueprint.
class Builder {
public:
    Builder(const std::shared_ptr<const Blueprint>& plan, World& world) : plan(plan), world(world) {}

    // Parents must stand before their children in the plan, because a child looks up its parent
    // among the objects made so far. A negative parent means the one given by the caller.
    Ref<Object> Build(const Ref<Object>& parent) {
        objects.reserve(plan->objects.size());
        for (const ObjectPlan& object : plan->objects)
            Make(object, object.parent < 0 ? parent : objects[static_cast<std::size_t>(object.parent)]);
        // Filling waits until all objects exist, since a field or an argument may refer to an
        // object or component that comes later in the plan.
        for (std::size_t i = 0; i < objects.size(); ++i)
            Fill(static_cast<int>(i));
        return objects.empty() ? nullptr : objects.front();
    }

private:
    void Make(const ObjectPlan& object, const Ref<Object>& parent) {
        const Ref<Object> made = world.Create(object.name, parent);
        objects.push_back(made);
        if (!object.active) made->SetActive(false);
        if (!object.tag.empty()) made->SetTag(object.tag);
        if (object.layer >= 0) made->SetLayer(object.layer);
        if (object.hasRectangle)
            PlaceRectangle(object.rectangle, *made->Add<Rectangle>());
        else
            made->SetLocalPosition(object.position);
        if (object.euler != Vector3(0)) made->SetLocalEuler(object.euler);
        if (object.scale != Vector3(1)) made->SetLocalScale(object.scale);

        std::vector<Component*>& list = components.emplace_back();
        // The pointer to the component's plan shares ownership of the whole blueprint, so the plan
        // stays alive for as long as the pointer is kept, even when the template is gone.
        for (const ComponentPlan& component : object.components)
            list.push_back(Copier::Add(*made, *component.type,
                                       std::shared_ptr<const ComponentPlan>(plan, &component),
                                       component.enabled));
    }

    // Resolves a reference within the plan first, then uses the indices it gets on the live lists.
    // The object itself and its rectangle have marks of their own, as neither stands in the
    // component list.
    Reflect::Instance Find(std::string_view text, const Reflect::Class* wanted, int from, int scope) const {
        const TargetPlan target = plan->FindTarget(text, wanted, from, scope);
        const auto object = static_cast<std::size_t>(target.object);
        if (target.component == TargetPlan::kObject) return Reflect::Instance::Of(objects[object].Get());
        if (target.component == TargetPlan::kRectangle)
            return Reflect::Instance::Of(Rectangle::Of(*objects[object]));
        return Reflect::Instance::Of(components[object][static_cast<std::size_t>(target.component)]);
    }

    void Fill(int object) {
        const FieldWriter writer([&](std::string_view text, const Reflect::Type& wanted, int scope) {
            return Find(text, wanted.FindClass(), object, scope);
        });
        const ObjectPlan& place = plan->objects[static_cast<std::size_t>(object)];
        for (std::size_t i = 0; i < place.components.size(); ++i) {
            const ComponentPlan& component = place.components[i];
            const Reflect::Instance target =
                Reflect::Instance::Of(components[static_cast<std::size_t>(object)][i]);
            // A field can be declared in a base class, so the component is cast to the field's
            // owner before it is written.
            for (const FieldPlan& field : component.fields)
                writer.Write(field, target.As(*field.field->owner));
            for (const CallPlan& call : component.calls) {
                EventCall bound;
                bound.target = components[static_cast<std::size_t>(call.object)]
                                         [static_cast<std::size_t>(call.component)];
                bound.method = call.method;
                // Each argument is read as the type of the parameter at its position, so a plan
                // must not hold more arguments than the method has parameters.
                for (std::size_t n = 0; n < call.arguments.size(); ++n)
                    bound.arguments.push_back(
                        writer.Argument(*call.method->parameters[n].type, call.arguments[n], call.scope));
                static_cast<Event*>(call.event->In(target.As(*call.event->owner)))->Bind(std::move(bound));
            }
        }
    }

    std::shared_ptr<const Blueprint> plan;
    World& world;
    std::vector<Ref<Object>> objects;
    std::vector<std::vector<Component*>> components;
};

Ptr<Template> Finished(const std::shared_ptr<LayoutFile>& file) {
    const auto made = MakePtr<Template>(LayoutReader::Read(file));
    for (const std::string& fault : made->Faults())
        EngineLog::Error("{0}", fault);
    return made;
}

} // namespace

// A missing file is remembered as an empty entry, so it isn't looked for again until the library
// is forgotten.
Ptr<Template> Template::Load(std::string_view path) {
    Library& library = Library::Current();
    if (const auto place = library.templates.find(path); place != library.templates.end())
        return place->second;
    const std::shared_ptr<LayoutFile> file = library.FindFile(path);
    const Ptr<Template> made = file ? Finished(file) : nullptr;
    library.templates.emplace(path, made);
    return made;
}

Ptr<Template> Template::Read(std::string_view xml, std::string_view path) {
    return Finished(LayoutFile::Read(xml, path));
}

void Template::ForgetAll() { Library::Forget(); }

const std::string& Template::Name() const { return plan->name; }
// Answers from the plan without making anything. The first object is the root, a component of a
// derived class counts too, and a class unknown to the registry gives false.
bool Template::HasComponent(const std::type_info& type) const {
    const Reflect::Class* const wanted = Reflect::FindClass(type);
    return wanted && !plan->objects.empty() &&
           std::ranges::any_of(plan->objects.front().components,
                               [&](const ComponentPlan& each) { return each.type->IsA(*wanted); });
}
const std::vector<std::string>& Template::Faults() const { return plan->faults; }
const std::vector<std::string>& Template::Unset() const { return plan->unset; }

Ref<Object> Template::Make(World& world, const Ref<Object>& parent) const {
    Ref<Object> made;
    world.Together([&] { made = Builder(plan, world).Build(parent); });
    return made;
}

void ReadScenesFromFiles(World& world) {
    world.GetScenes().SetSource([](World& scenes, const std::string& name) -> std::function<void()> {
        // The file is read when the scene is asked for, so a missing one throws before any object
        // is made. The returned function holds the template and can still run after ForgetAll.
        const Ptr<Template> scene = Template::Load("Scenes/" + name);
        if (!scene) throw std::runtime_error("there is no file for it");
        return [scene, &scenes] { scene->Make(scenes); };
    });
}

} // namespace Engine

/*
 * Copies live objects and makes new ones from templates or from other objects. Copy works in two
 * passes: CopyObject builds the whole tree with its components and notes which copy belongs to
 * which original, then CopyComponent fills in the fields through reflection. Redirect uses those
 * notes to turn references within the tree towards the copies, while references to things outside
 * keep their target. The Instantiate functions choose the world and may place the result.
 */
#include "engine/templates/Copier.h"

#include <algorithm>

#include "engine/reflect/Lookup.h"
#include "engine/scene/World.h"
#include "engine/templates/Blueprint.h"
#include "engine/templates/Template.h"
#include "engine/ui/Event.h"

namespace Engine {

using Reflect::Kind;

Component* Copier::Add(Object& object, const Reflect::Class& type, std::shared_ptr<const ComponentPlan> plan,
                       bool enabled) {
    static const Reflect::Class* const base = Reflect::FindClass(typeid(Component));
    // Create gives the address of the whole component as a void pointer. Only the reflected cast
    // finds the Component in it, which needn't lie at the same address.
    auto* const made = static_cast<Component*>(type.Cast(type.Create(), *base));
    made->plan = std::move(plan);
    // From here on the object owns the component; the returned pointer is only lent.
    object.Add(std::unique_ptr<Component>(made));
    if (!enabled) made->SetEnabled(false);
    return made;
}

Ref<Object> Copier::Copy(const Object& original, const Ref<Object>& parent) {
    Ref<Object> made;
    original.GetWorld().Together([&] {
        Copier copier;
        made = copier.CopyObject(original, parent);
        // Fields wait until the whole tree stands, because a component may refer to an object that
        // is created after its own. The map is keyed by the address as a Component, which is why
        // the cast back from a void pointer is right.
        for (const auto& [from, to] : copier.components)
            copier.CopyComponent(*const_cast<Component*>(static_cast<const Component*>(from)), *to);
    });
    return made;
}

Ref<Object> Copier::CopyObject(const Object& original, const Ref<Object>& parent) {
    const Ref<Object> made = original.GetWorld().Create(original.Name(), parent);
    objects[&original] = made;
    if (!original.IsActive()) made->SetActive(false);
    made->SetTag(original.Tag());
    made->SetLayer(original.Layer());
    // With a placement the local position isn't carried over here.
    if (!original.GetPlacement()) made->SetLocalPosition(original.LocalPosition());
    made->SetLocalRotation(original.LocalRotation());
    made->SetLocalScale(original.LocalScale());
    for (const auto& component : original.Components()) {
        // A component that is destroyed gets no copy and no entry, so references to it aren't
        // redirected.
        if (component->IsDestroyed()) continue;
        const Reflect::Class& type = *Reflect::Instance::Of(component.get()).Type();
        components[component.get()] = Add(*made, type, component->plan, component->IsEnabled());
    }
    for (const Ref<Object>& child : original.Children())
        CopyObject(*child, made);
    return made;
}

// Widgets are copied as they are. Of the game's scripts, only what the layout has set: the rest is what they
// keep for themselves, such as the numbers of their timers.
void Copier::CopyComponent(Component& original, Component& copy) const {
    const Reflect::Instance from = Reflect::Instance::Of(&original), to = Reflect::Instance::Of(&copy);
    static const Reflect::Class* const base = Reflect::FindClass(typeid(Component));
    // Walks up through the base classes, as each class is asked only for its own fields. The walk
    // stops below Component and whatever Component itself derives from.
    std::vector<const Reflect::Class*> open{from.Type()};
    while (!open.empty()) {
        const Reflect::Class& type = *open.back();
        open.pop_back();
        for (const Reflect::Base& above : type.bases) {
            const Reflect::Class* known = Reflect::FindClass(*above.exact);
            if (known && known != base && !base->IsA(*known)) open.push_back(known);
        }
        // Decided for each class on the way up, not for the component as a whole: a script that
        // derives from an engine class gets all the inherited fields copied, but of its own only
        // those in the plan.
        const bool isWidget = type.name.starts_with("Engine.");
        for (const Reflect::Field& field : type.fields) {
            // Fields are compared by address, so the plan has to point at the same reflected
            // fields as the class. An event counts as set when the plan has a call for it.
            const auto isSet = [&] {
                const ComponentPlan* plan = original.plan.get();
                return plan &&
                       (std::ranges::find(plan->fields, &field, &FieldPlan::field) != plan->fields.end() ||
                        std::ranges::find(plan->calls, &field, &CallPlan::event) != plan->calls.end());
            };
            if (!field.IsStatic() && !field.isConst && (isWidget || isSet()))
                CopyField(field, from.As(type), to.As(type));
        }
    }
    // This component has all its fields by now, but others in the tree may still wait for theirs,
    // since the map gives them in no particular order.
    copy.OnCopied();
}

void Copier::CopyField(const Reflect::Field& field, void* from, void* to) const {
    const Reflect::Type& type = *field.type;
    void* const source = field.In(from);
    void* const target = field.In(to);
    // These kinds are passed over; the new component keeps what it was made with.
    if (type.kind == Kind::Pointer || type.kind == Kind::Function || type.kind == Kind::Lazy ||
        type.kind == Kind::Unknown)
        return;
    if (type.access) {
        // References are redirected in a copy of the value, so that the original's field isn't
        // changed.
        Reflect::Room copy(type, source);
        Redirect(type, copy.Address());
        // Types without access can't be assigned whole. They are copied field by field instead,
        // and an Event call by call.
        type.access->assign(target, copy.Address());
    } else if (const Reflect::Class* known = type.FindClass()) {
        if (*known->exact == typeid(Event))
            return CopyEvent(*static_cast<Event*>(source), *static_cast<Event*>(target));
        for (const Reflect::Field& part : known->fields)
            if (!part.IsStatic() && !part.isConst) CopyField(part, source, target);
    }
}

void Copier::CopyEvent(const Event& from, Event& to) const {
    // Each call is taken by value, so changing its target and arguments leaves the original event
    // alone. A button that calls a component in the copied tree will call the copy; one that calls
    // something outside goes on calling the same thing.
    for (EventCall call : from.Calls()) {
        if (Component* copy = CopyOf(call.target.Get())) call.target = copy;
        for (Value& argument : call.arguments) {
            const Reflect::Type* type = Reflect::FindType(argument.Type());
            if (type) Redirect(*type, type->access->unbox(argument));
        }
        to.Bind(std::move(call));
    }
}

Component* Copier::CopyOf(const void* original) const {
    const auto place = components.find(original);
    return place == components.end() ? nullptr : place->second;
}

void Copier::Redirect(const Reflect::Type& type, void* value) const {
    if (type.kind == Kind::Ref) {
        const Reflect::Target target = Reflect::Target::Of(type, value);
        if (!target.address || !target.type) return;
        static const Reflect::Class* const componentClass = Reflect::FindClass(typeid(Component));
        if (const auto object = objects.find(target.address); object != objects.end())
            Reflect::Store(type, value, Reflect::Target::Of(Reflect::Instance::Of(object->second)));
        else if (target.type->IsA(*componentClass))
            if (Component* copy = CopyOf(target.type->Cast(target.address, *componentClass)))
                Reflect::Store(type, value, Reflect::Target::Of(Reflect::Instance::Of(copy)));
    } else if (type.kind == Kind::List || type.kind == Kind::Optional) {
        const auto& access = *static_cast<const Reflect::ListAccess*>(type.access);
        // Sets are passed over: changing an element in place could upset the order or hash by
        // which a set finds it.
        const std::size_t count = access.isSet ? 0 : access.count(value);
        for (std::size_t i = 0; i < count; ++i)
            Redirect(*type.element, access.at(value, i));
    } else if (type.kind == Kind::Map) {
        struct Walk {
            const Copier* copier;
            const Reflect::Type* element;
        } walk{this, type.element};
        static_cast<const Reflect::MapAccess*>(type.access)
            ->walk(
                value,
                [](void* context, const void*, void* element) {
                    // Only the map's values are redirected, not its keys. The walk's context
                    // carries the copier because the lambda captures nothing.
                    const Walk& w = *static_cast<Walk*>(context);
                    w.copier->Redirect(*w.element, element);
                    return true;
                },
                &walk);
    } else if (type.kind == Kind::Object) {
        if (const Reflect::Class* known = type.FindClass())
            for (const Reflect::Field& part : known->fields)
                if (!part.IsStatic()) Redirect(*part.type, part.In(value));
    }
}

Ref<Object> Instantiate(const Ptr<Template>& original, const Ref<Object>& parent) {
    if (!original) return nullptr;
    // The parent decides the world; without one it is the current world.
    return original->Make(parent ? parent->GetWorld() : World::Current(), parent);
}

Ref<Object> Instantiate(const Ref<Object>& original, const Ref<Object>& parent) {
    return original ? Copier::Copy(*original, parent) : nullptr;
}

namespace {

template <class T>
Ref<Object> InstantiateAt(const T& original, const Vector3& position, const Quaternion& rotation,
                          const Ref<Object>& parent) {
    if (!original) return nullptr;
    // Making and placing share one call of Together. For an object, Copy calls Together again
    // inside it, so such calls must be able to nest. The place is set last, over what the original
    // or the template gave.
    Ref<Object> made;
    (parent ? parent->GetWorld() : World::Current()).Together([&] {
        made = Instantiate(original, parent);
        if (!made) return;
        made->SetPosition(position);
        made->SetRotation(rotation);
    });
    return made;
}

} // namespace

Ref<Object> Instantiate(const Ptr<Template>& original, const Vector3& position, const Quaternion& rotation,
                        const Ref<Object>& parent) {
    return InstantiateAt(original, position, rotation, parent);
}

Ref<Object> Instantiate(const Ref<Object>& original, const Vector3& position, const Quaternion& rotation,
                        const Ref<Object>& parent) {
    return InstantiateAt(original, position, rotation, parent);
}

} // namespace Engine

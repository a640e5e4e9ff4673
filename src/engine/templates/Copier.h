#pragma once

#include <memory>
#include <unordered_map>

#include "engine/core/Ref.h"
#include "engine/reflect/Class.h"
#include "engine/reflect/Instance.h"

namespace Engine {

class Component;
class Event;
class Object;
class Rectangle;
struct ComponentPlan;

// Copies a live object with everything below it.
class Copier {
public:
    static Ref<Object> Copy(const Object& original, const Ref<Object>& parent);
    // Adds a new component to the object. The plan tells what a layout has set in it: that is copied.
    static Component* Add(Object& object, const Reflect::Class& type,
                          std::shared_ptr<const ComponentPlan> plan, bool enabled);

private:
    Ref<Object> CopyObject(const Object& original, const Ref<Object>& parent);
    void CopyComponent(Component& original, Component& copy) const;
    void CopyField(const Reflect::Field& field, void* from, void* to) const;
    void CopyEvent(const Event& from, Event& to) const;
    // Leads references to copied things to their copies.
    void Redirect(const Reflect::Type& type, void* value) const;
    Component* CopyOf(const void* original) const;

    std::unordered_map<const void*, Ref<Object>> objects; // by the original
    std::unordered_map<const void*, Component*> components;
};

} // namespace Engine

#pragma once

#include <string>
#include <typeinfo>

#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"

namespace Client::UI {

// Puts new interface objects below others: at the parent's origin, in unit scale, on the parent's layer.
class PlakTools {
public:
    static Engine::Ref<Engine::Object> AddChild(const Engine::Ref<Engine::Object>& parent,
                                                const Ptr<Engine::Template>& original);
    // Adds an empty object; without a parent it is a root.
    static Engine::Ref<Engine::Object> AddChild(const Engine::Ref<Engine::Object>& parent);
    // Adds an empty object with a component, and names it after the component.
    template <class T>
    static Engine::Ref<T> AddChild(const Engine::Ref<Engine::Object>& parent) {
        const Engine::Ref<Engine::Object> child = AddChild(parent);
        child->SetName(GetTypeName(typeid(T)));
        return child->Add<T>();
    }
    template <class T>
    static Engine::Ref<T> AddWidget(const Engine::Ref<Engine::Object>& parent) {
        return AddChild<T>(parent);
    }
    // The type's name without "UI" at its start, or without the engine's namespace.
    static std::string GetTypeName(const std::type_info& type);
};

} // namespace Client::UI

#pragma once

#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/templates/Template.h"

namespace Client::UI {

// Puts new interface objects below others: at the parent's origin, in unit scale, on the parent's layer.
class PlakTools {
public:
    static Engine::Ref<Engine::Object> AddChild(const Engine::Ref<Engine::Object>& parent,
                                                const Ptr<Engine::Template>& original);
    // An empty one; without a parent it is a root.
    static Engine::Ref<Engine::Object> AddChild(const Engine::Ref<Engine::Object>& parent);
};

} // namespace Client::UI

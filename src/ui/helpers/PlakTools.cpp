/*
 * Creates objects below a parent and names them after types. Both AddChild overloads make the
 * object first and then pass it through Settle, which overwrites any offset, scale or rotation
 * that a template brought along.
 */
#include "ui/helpers/PlakTools.h"

#include <string_view>

#include "engine/core/Text.h"
#include "engine/scene/World.h"

using namespace Engine;

namespace Client::UI {

namespace {

void Settle(Object& child, const Ref<Object>& parent) {
    child.SetLocalScale({1, 1, 1});
    child.SetLocalPosition({0, 0, 0});
    child.SetLocalRotation(kNoRotation);
    // Without a parent the object keeps the layer that it was created with.
    if (parent) child.SetLayer(parent->Layer());
}

} // namespace

Ref<Object> PlakTools::AddChild(const Ref<Object>& parent, const Ptr<Template>& original) {
    const Ref<Object> child = Instantiate(original, parent);
    Settle(*child, parent);
    return child;
}

Ref<Object> PlakTools::AddChild(const Ref<Object>& parent) {
    const Ref<Object> child = World::Current().Create("", parent);
    Settle(*child, parent);
    return child;
}

std::string PlakTools::GetTypeName(const std::type_info& type) {
    std::string name = TypeName(type);
    // The first match returns, so at most one prefix is cut: "Engine::Image" becomes "Image".
    for (const std::string_view prefix : {"UI", "Engine::"})
        if (name.starts_with(prefix)) return name.substr(prefix.size());
    return name;
}

} // namespace Client::UI

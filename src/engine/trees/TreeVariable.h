#pragma once

#include <memory>
#include <type_traits>
#include <utility>
#include <variant>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/scene/Object.h"

namespace Engine {

using TreeValue = std::variant<bool, int, float, Vector3, Ref<Object>>;

// A field of a task that can be bound to a variable of its tree. All fields bound to one variable see each
// other's writes at once. A field that isn't bound keeps its own value.
class TreeVariable {
public:
    // Whether the tree binds the field to a variable or gives it a value.
    bool IsBound() const { return bound; }

protected:
    explicit TreeVariable(TreeValue start) : value(std::make_shared<TreeValue>(std::move(start))) {}
    ~TreeVariable() = default;

private:
    friend class TreeReader;
    template <class T>
    friend class TreeVariableOf;
    std::shared_ptr<TreeValue> value;
    bool bound = false;
};

template <class T>
class TreeVariableOf : public TreeVariable {
public:
    TreeVariableOf() : TreeVariable(TreeValue(std::in_place_type<T>)) {}
    const T& Get() const { return std::get<T>(*value); }
    void Set(std::type_identity_t<T> content) {
        *value = TreeValue(std::in_place_type<T>, std::move(content));
    }
};

// One class a kind, so that the registry knows them.
class TreeBool : public TreeVariableOf<bool> {};
class TreeInt : public TreeVariableOf<int> {};
class TreeFloat : public TreeVariableOf<float> {};
class TreeVector : public TreeVariableOf<Vector3> {};
class TreeObject : public TreeVariableOf<Ref<Object>> {}; // none once the object is destroyed

} // namespace Engine

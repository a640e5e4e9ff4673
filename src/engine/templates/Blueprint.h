#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/reflect/Class.h"

namespace Engine {

// A field's value as it is written. References in it are looked up by its scope: the file or the use of a
// style that it stands in.
struct FieldPlan {
    const Reflect::Field* field = nullptr; // none for an element of a list that is no record
    std::string text;
    int scope = 0;
    bool isPhrase = false; // shown in the player's language
    // For lists of records: the fields of each.
    std::vector<std::vector<FieldPlan>> records;
};

// A widget's event and the method that it calls.
struct CallPlan {
    const Reflect::Field* event = nullptr;
    std::string text;
    int scope = 0;
    int object = -1, component = -1; // whose method it is
    const Reflect::Method* method = nullptr;
    std::vector<std::string> arguments;
};

struct ComponentPlan {
    const Reflect::Class* type = nullptr;
    bool enabled = true;
    bool isOwn = false; // written in the layout itself, not in a style
    std::vector<FieldPlan> fields;
    std::vector<CallPlan> calls;
};

// A rectangle as the attributes describe it; PlaceRectangle makes the real one.
struct RectanglePlan {
    Vector2 anchorMin{0.5f}, anchorMax{0.5f};
    std::optional<Vector2> pivot; // where the anchor is, if not given
    Vector2 position{0}, size{100, 100};
    Vector4 inset{0}; // left, top, right, bottom; for sides that are stretched
    bool isFree = false;
};

struct ObjectPlan {
    int parent = -1; // which stands before its children in the list; -1 for a root
    std::string name, tag;
    std::string where; // file and line
    int layer = -1;    // -1 for the parent's
    bool active = true;
    bool hasRectangle = false;
    RectanglePlan rectangle;
    Vector3 position{0}, euler{0}, scale{1};
    std::vector<ComponentPlan> components;
};

// Sets what an attribute of the object itself means. False when there is no such attribute; throws
// std::invalid_argument for a text that doesn't fit it.
bool SetAttribute(ObjectPlan& object, std::string_view name, std::string_view text);

// An object, its rectangle or one of its components.
struct TargetPlan {
    static constexpr int kObject = -1, kRectangle = -2;
    int object = -1;
    int component = kObject;
};

struct Blueprint {
    std::string name;
    std::vector<ObjectPlan> objects;
    std::vector<std::map<std::string, int, std::less<>>> scopes; // objects by id
    // Where to look for an id that a file's own scope doesn't have: among those of its root's styles, such as
    // a dialog's title.
    std::map<int, int> outerScopes;
    std::vector<std::string> faults, unset;

    // "#id", "#id/child/grandchild", "child", ".", ".." seen from an object. -1 when it leads nowhere.
    int Find(std::string_view reference, int from, int scope) const;
    int FindId(std::string_view id, int scope) const;
    int FindChild(int object, std::string_view name) const;
    std::string PathOf(int object) const;
    // What a reference of this class means. Throws std::invalid_argument when there is no such thing.
    TargetPlan FindTarget(std::string_view reference, const Reflect::Class* wanted, int from,
                          int scope) const;
};

} // namespace Engine

/*
 * Reads the attributes of planned objects and finds what the references in a layout mean.
 * SetAttribute turns text into the numbers, switches and anchors of an ObjectPlan. FindTarget lets
 * Find walk a reference step by step, with FindId for ids and FindChild for names, and then picks
 * the part of the object that fits the wanted class. Objects are indexes into one list, and -1
 * stands for none. A wrong count of numbers, an unknown anchor or a reference without a target
 * throws std::invalid_argument.
 */
#include "engine/templates/Blueprint.h"

#include <algorithm>
#include <stdexcept>

#include "engine/physics/Layers.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/Object.h"
#include "engine/templates/Written.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

namespace {

bool ReadSwitch(std::string_view text) {
    if (text == "true" || text == "1") return true;
    if (text == "false" || text == "0") return false;
    throw std::invalid_argument("\"" + std::string(text) + "\" is neither true nor false");
}

template <int N>
glm::vec<N, float> ReadVector(std::string_view text) {
    const std::vector<float> numbers = Written::Numbers(text);
    if (numbers.size() != N) throw std::invalid_argument("it takes " + std::to_string(N) + " numbers");
    glm::vec<N, float> vector;
    for (int i = 0; i < N; ++i)
        vector[i] = numbers[static_cast<std::size_t>(i)];
    return vector;
}

// A single number is the scale in all directions.
Vector3 ReadScale(std::string_view text) {
    const std::vector<float> numbers = Written::Numbers(text);
    if (numbers.size() == 1) return Vector3(numbers[0]);
    if (numbers.size() == 2) return {numbers[0], numbers[1], 1};
    return ReadVector<3>(text);
}

// Two numbers are the sides and then top and bottom: "10 5" gives left 10, top 5, right 10, bottom
// 5.
Vector4 ReadInset(std::string_view text) {
    const std::vector<float> numbers = Written::Numbers(text);
    if (numbers.size() == 1) return Vector4(numbers[0]);
    if (numbers.size() == 2) return {numbers[0], numbers[1], numbers[0], numbers[1]};
    return ReadVector<4>(text);
}

// "top left", "top wide", "fill" or the numbers "minX minY maxX maxY".
void ReadAnchor(std::string_view text, RectanglePlan& rectangle) {
    struct Word {
        std::string_view name;
        int axis; // 2: both
        float min, max;
    };
    static constexpr Word kWords[] = {
        {"left", 0, 0, 0},         {"center", 0, 0.5f, 0.5f}, {"right", 0, 1, 1},
        {"wide", 0, 0, 1},         {"fill", 2, 0, 1},         {"bottom", 1, 0, 0},
        {"middle", 1, 0.5f, 0.5f}, {"top", 1, 1, 1},          {"tall", 1, 0, 1},
    };
    const std::vector<std::string_view> words = Written::Words(text);
    // Four words are taken for numbers, so names of anchors can't come in fours.
    if (words.size() == 4) {
        const Vector4 numbers = ReadVector<4>(text);
        rectangle.anchorMin = {numbers.x, numbers.y};
        rectangle.anchorMax = {numbers.z, numbers.w};
        return;
    }
    // An axis that no word names stays in the middle. "top" alone gives 0.5, 1 for both corners;
    // "top wide" gives 0, 1 to 1, 1.
    rectangle.anchorMin = rectangle.anchorMax = Vector2(0.5f);
    for (const std::string_view word : words) {
        const Word* found = std::ranges::find(kWords, word, &Word::name);
        if (found == std::end(kWords))
            throw std::invalid_argument("no anchor is called " + std::string(word));
        // "fill" sets both axes, the other words one. Of two words for the same axis the later
        // wins.
        for (int axis = 0; axis < 2; ++axis) {
            if (found->axis != axis && found->axis != 2) continue;
            rectangle.anchorMin[axis] = found->min;
            rectangle.anchorMax[axis] = found->max;
        }
    }
}

// False means that the name isn't one of a rectangle's, so that SetAttribute can go on with those
// of the object.
bool SetOfRectangle(RectanglePlan& rectangle, std::string_view name, std::string_view text) {
    if (name == "anchor")
        ReadAnchor(text, rectangle);
    else if (name == "pivot")
        rectangle.pivot = ReadVector<2>(text);
    else if (name == "at")
        rectangle.position = ReadVector<2>(text);
    else if (name == "size")
        rectangle.size = ReadVector<2>(text);
    else if (name == "width")
        rectangle.size.x = ReadVector<1>(text).x;
    else if (name == "height")
        rectangle.size.y = ReadVector<1>(text).x;
    else if (name == "inset")
        rectangle.inset = ReadInset(text);
    else if (name == "free")
        rectangle.isFree = ReadSwitch(text);
    else
        return false;
    return true;
}

} // namespace

bool SetAttribute(ObjectPlan& object, std::string_view name, std::string_view text) {
    if (object.hasRectangle && SetOfRectangle(object.rectangle, name, text)) return true;
    // An object with a rectangle is placed by "at" and "anchor". For it "position" falls through
    // to the end and counts as unknown.
    if (name == "position" && !object.hasRectangle)
        object.position = ReadVector<3>(text);
    else if (name == "rotation")
        object.euler =
            Written::Words(text).size() == 1 ? Vector3(0, 0, ReadVector<1>(text).x) : ReadVector<3>(text);
    else if (name == "scale")
        object.scale = ReadScale(text);
    else if (name == "tag")
        object.tag = text;
    else if (name == "active")
        object.active = ReadSwitch(text);
    else if (name == "layer") {
        object.layer = Layers::Number(text);
    } else
        return false;
    return true;
}

// Finds direct children only, and the first of those with the same name. The search can begin
// behind the object because a parent stands before its children in the list.
int Blueprint::FindChild(int object, std::string_view name) const {
    for (std::size_t i = static_cast<std::size_t>(object) + 1; i < objects.size(); ++i)
        if (objects[i].parent == object && objects[i].name == name) return static_cast<int>(i);
    return -1;
}

// Looks in the scope itself, then in its outer scope and so on outwards, so an inner id hides an
// outer one. The chain of outer scopes must come to an end, or this would never return.
int Blueprint::FindId(std::string_view id, int scope) const {
    const auto& ids = scopes[static_cast<std::size_t>(scope)];
    if (const auto place = ids.find(id); place != ids.end()) return place->second;
    const auto outer = outerScopes.find(scope);
    return outer == outerScopes.end() ? -1 : FindId(id, outer->second);
}

// Each round cuts one step off the reference. "#menu/../icon" goes to the object with the id menu,
// then to its parent, then to that one's child icon. An empty reference means the object it starts
// from. The walk ends as soon as a step leads nowhere, such as ".." from a root, so -1 is never
// used as an index.
int Blueprint::Find(std::string_view reference, int from, int scope) const {
    int found = from;
    bool first = true;
    while (found >= 0 && !reference.empty()) {
        const std::size_t slash = reference.find('/');
        const std::string_view step = reference.substr(0, slash);
        reference.remove_prefix(slash == std::string_view::npos ? reference.size() : slash + 1);
        // An id counts only as the first step. Later on, "#" is an ordinary part of a child's
        // name.
        if (first && step.starts_with('#')) {
            found = FindId(step.substr(1), scope);
        } else if (step == "..") {
            found = objects[static_cast<std::size_t>(found)].parent;
        } else if (step != ".") {
            found = FindChild(found, step);
        }
        first = false;
    }
    return found;
}

TargetPlan Blueprint::FindTarget(std::string_view reference, const Reflect::Class* wanted, int from,
                                 int scope) const {
    const int object = Find(reference, from, scope);
    if (object < 0) throw std::invalid_argument("\"" + std::string(reference) + "\" leads to no object");
    if (!wanted) throw std::invalid_argument("the class of this reference isn't known");
    static const Reflect::Class* const objectClass = Reflect::FindClass(typeid(Object));
    static const Reflect::Class* const rectangleClass = Reflect::FindClass(typeid(Rectangle));
    const ObjectPlan& plan = objects[static_cast<std::size_t>(object)];
    // IsA asks whether an Object would do for the wanted class. That is tried before the
    // components, and the rectangle comes last. Of several components that fit, the first in the
    // plan is taken.
    if (objectClass->IsA(*wanted)) return {object, TargetPlan::kObject};
    for (std::size_t i = 0; i < plan.components.size(); ++i)
        if (plan.components[i].type->IsA(*wanted)) return {object, static_cast<int>(i)};
    if (plan.hasRectangle && rectangleClass->IsA(*wanted)) return {object, TargetPlan::kRectangle};
    throw std::invalid_argument(PathOf(object) + " has no " + std::string(wanted->name));
}

// Goes up to the root first and adds the names on the way back, as in "/Menu/Title".
std::string Blueprint::PathOf(int object) const {
    const ObjectPlan& plan = objects[static_cast<std::size_t>(object)];
    return (plan.parent < 0 ? std::string() : PathOf(plan.parent)) + "/" + plan.name;
}

} // namespace Engine

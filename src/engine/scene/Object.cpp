/*
 * Holds the scene tree and works out where its objects stand. Changes to the tree go through
 * TakeFromOwner and Siblings, which treat the world's roots like the children of a parent. World
 * poses are computed on demand and cached: a change marks the object and all below it stale, and
 * the next question fills the cache from the parent down. While a picture is made, a second cache,
 * valid for that picture's number, holds the pose between two physics steps. Destroyed objects are
 * marked first and handed to the world, which keeps their memory for the time being.
 */
#include "engine/scene/Object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/scene/World.h"

namespace Engine {

Object::Object(World& world, std::string_view name) : world(&world), name(name) {}

Object::~Object() {
    // The world's list holds plain pointers, and an object is in it exactly when it has a stepWay.
    if (stepWay) std::erase(world->stepped, this);
}

// --- Activity and end ---

void Object::SetActive(bool on) {
    if (active == on || IsDestroyed()) return;
    active = on;
    TellParent();
    world->RefreshActivity({this});
}

void Object::SetLayer(int number, bool withChildren) {
    if (number < 0 || number > 31) throw std::out_of_range("layers go from 0 to 31");
    layer = number;
    TellWatchers();
    if (!withChildren) return;
    for (const auto& child : children)
        child->SetLayer(number, true);
}

void Object::Destroy() {
    if (IsDestroyed()) return;
    // Marks the whole tree before it leaves its owner, so whoever hears of the change through
    // TellParent already finds it destroyed.
    MarkTreeDestroyed();
    world->dying.push_back(TakeFromOwner());
}

void Object::DestroyNow() {
    if (IsDestroyed()) return;
    MarkTreeDestroyed();
    std::unique_ptr<Object> self = TakeFromOwner();
    world->RunDestroyHooks(*self);
    // The memory goes to the world instead of being freed here, as a component of this very object
    // may have made the call and still has to return.
    world->dead.push_back(std::move(self));
}

void Object::MarkTreeDestroyed() {
    for (const auto& component : components) {
        component->CancelAllCalls();
        component->StopAllRoutines();
        component->MarkDestroyed();
    }
    for (const auto& child : children)
        child->MarkTreeDestroyed();
    MarkDestroyed();
}

void Object::KeepAcrossScenes() {
    if (parent) throw std::logic_error("only a root object can survive scene changes: " + Path());
    survivesScenes = true;
}

// --- Tree ---

std::string Object::Path() const { return (parent ? parent->Path() : std::string()) + "/" + name; }

Ref<Object> Object::Root() const {
    const Object* top = this;
    while (top->parent)
        top = top->parent;
    return const_cast<Object*>(top);
}

Ref<Object> Object::Child(int index) const {
    if (index < 0 || index >= ChildCount()) return nullptr;
    return children[static_cast<std::size_t>(index)].get();
}

std::vector<Ref<Object>> Object::Children() const {
    // The list is a copy, so the caller can move or destroy children while going through it.
    std::vector<Ref<Object>> found;
    found.reserve(children.size());
    for (const auto& child : children)
        found.emplace_back(child.get());
    return found;
}

bool Object::IsChildOf(const Object& ancestor) const {
    for (const Object* object = this; object; object = object->parent)
        if (object == &ancestor) return true;
    return false;
}

std::vector<std::unique_ptr<Object>>& Object::Siblings() const {
    return parent ? parent->children : world->roots;
}

void Object::TellParent() const {
    if (parent && parent->placement) parent->placement->OnChildrenChanged();
}

std::unique_ptr<Object> Object::TakeFromOwner() {
    // Siblings depends on parent, so the list is fetched before parent is cleared. TellParent
    // needs the parent too, and comes after the erase so that the placement sees only the children
    // that stay.
    std::vector<std::unique_ptr<Object>>& siblings = Siblings();
    const auto place = std::ranges::find(siblings, this, &std::unique_ptr<Object>::get);
    std::unique_ptr<Object> self = std::move(*place);
    siblings.erase(place);
    TellParent();
    parent = nullptr;
    return self;
}

void Object::SetParent(Ref<Object> newParent, bool keepWorldPose) {
    if (IsDestroyed()) return;
    Object* target = newParent.Get();
    // IsChildOf counts the object itself, so this also refuses to make it its own parent. It must
    // come before the object is taken out, or the throw would lose it.
    if (target && target->IsChildOf(*this))
        throw std::logic_error("an object can't hang below itself: " + Path());
    // Taken while the old parent still counts. This also makes the cached pose fresh, so the later
    // PoseChanged is sure to reach the watchers and children.
    const Pose before = WorldPose();
    std::unique_ptr<Object> self = TakeFromOwner();
    parent = target;
    Siblings().push_back(std::move(self));
    TellParent();
    if (keepWorldPose) {
        const Vector3 above = parent ? parent->Scale() : Vector3(1);
        // A world scale of 2 below a parent of scale 4 becomes a local 0.5. Where the parent's
        // scale is 0 no local value could keep the world scale, so that axis just takes the old
        // number.
        for (int axis = 0; axis < 3; ++axis)
            localScale[axis] = above[axis] != 0 ? before.scale[axis] / above[axis] : before.scale[axis];
        localRotation = parent ? glm::inverse(parent->Rotation()) * before.rotation : before.rotation;
        SetLocalPosition(parent ? parent->ToLocalPoint(before.position) : before.position);
    }
    PoseChanged();
    world->RefreshActivity({this});
}

int Object::SiblingIndex() const {
    const auto& siblings = Siblings();
    return static_cast<int>(std::ranges::find(siblings, this, &std::unique_ptr<Object>::get) -
                            siblings.begin());
}

void Object::SetSiblingIndex(int index) {
    if (IsDestroyed()) return;
    auto& siblings = Siblings();
    const auto from = siblings.begin() + SiblingIndex();
    // An index outside the list means the nearest end.
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    // Rotating shifts only what lies between the two places. In A B C D, moving A to 2 gives B C A
    // D, and moving D to 1 gives A D B C.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    TellParent();
    TellWatchers();
}

Ref<Object> Object::ChildByName(std::string_view wanted) const {
    const auto found =
        std::ranges::find_if(children, [&](const auto& child) { return child->name == wanted; });
    return found == children.end() ? nullptr : found->get();
}

Ref<Object> Object::ChildByPath(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (const auto& child : children) {
        if (child->name != first) continue;
        if (slash == std::string_view::npos) return child.get();
        // Several children may share a name, so a dead end below one goes on with the next.
        if (Ref<Object> found = child->ChildByPath(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Ref<Object> Object::ActiveDescendant(std::string_view wanted) const {
    // An inactive object hides everything below it from this search.
    if (!activeInScene) return nullptr;
    if (name == wanted) return const_cast<Object*>(this);
    for (const auto& child : children)
        if (Ref<Object> found = child->ActiveDescendant(wanted)) return found;
    return nullptr;
}

Ref<Object> Object::Descendant(std::string_view wanted) const {
    if (name == wanted) return const_cast<Object*>(this);
    for (const auto& child : children)
        if (Ref<Object> found = child->Descendant(wanted)) return found;
    return nullptr;
}

// --- Components ---

Ref<Component> Object::Add(std::unique_ptr<Component> component) {
    if (IsDestroyed()) throw std::logic_error("a destroyed object takes no component: " + name);
    component->object = this;
    Ref<Component> made(component.get());
    components.push_back(std::move(component));
    // A component that is also a Placement takes over from an earlier one at once, before the
    // refresh below can run hooks that ask for the pose.
    if (auto* rule = dynamic_cast<Placement*>(made.Get())) SetPlacement(rule);
    world->RefreshActivity({this});
    return made;
}

void Object::Remove(Ref<Component> component) {
    const auto place = std::ranges::find(components, component.Get(), &std::unique_ptr<Component>::get);
    if (!component || place == components.end()) return;
    component->CancelAllCalls();
    component->StopAllRoutines();
    // Only the rule in force is withdrawn; the object then returns to its own localPosition.
    if (placement && dynamic_cast<Placement*>(place->get()) == placement) SetPlacement(nullptr);
    // Marking turns every Ref to the component into none, the parameter included, so from here on
    // only place is used.
    component->MarkDestroyed();
    world->dyingComponents.push_back(std::move(*place));
    components.erase(place);
}

// --- Pose ---

Object::Pose Object::Below(const Pose* above, const Vector3& position, const Quaternion& rotation) const {
    if (!above) return {position, rotation, localScale};
    // Scale, turn, then shift: a position of 1 below an unturned parent at 10 with scale 2 lands
    // at 12. Scales multiply axis by axis.
    return {above->position + above->rotation * (above->scale * position), above->rotation * rotation,
            above->scale * localScale};
}

const Object::Pose& Object::WorldPose() const {
    if (!worldPoseStale) return worldPose;
    // Climbs only as far as the first ancestor whose pose is still fresh.
    worldPose = Below(parent ? &parent->WorldPose() : nullptr, LocalPosition(), localRotation);
    worldPoseStale = false;
    return worldPose;
}

void Object::SetLocalPosition(const Vector3& position) {
    if (placement)
        placement->SetLocalPosition(position);
    else
        localPosition = position;
    PoseChanged();
}

void Object::SetLocalRotation(const Quaternion& rotation) {
    localRotation = glm::normalize(rotation);
    PoseChanged();
}

void Object::SetLocalScale(const Vector3& scale) {
    localScale = scale;
    PoseChanged();
}

void Object::SetPosition(const Vector3& position) {
    SetLocalPosition(parent ? parent->ToLocalPoint(position) : position);
}

void Object::SetRotation(const Quaternion& rotation) {
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}

Vector3 Object::ToWorldPoint(const Vector3& local) const {
    const Pose& pose = ShownPose();
    return pose.position + pose.rotation * (pose.scale * local);
}

Vector3 Object::ToLocalPoint(const Vector3& point) const {
    const Pose& pose = ShownPose();
    Vector3 local = glm::inverse(pose.rotation) * (point - pose.position);
    // Undoes ToWorldPoint: with the pose at 10, unturned and scale 2, point 14 becomes 2. An axis
    // of scale 0 has no way back and gives 0.
    for (int axis = 0; axis < 3; ++axis)
        local[axis] = pose.scale[axis] != 0 ? local[axis] / pose.scale[axis] : 0;
    return local;
}

// --- What pictures show

void Object::ShowBetweenSteps() {
    if (stepWay) return;
    stepWay = std::make_unique<StepWay>();
    world->stepped.push_back(this);
    // Both ends of the way start out the same, so the object counts as unmoved until a step has
    // really moved it.
    BeginStep();
    EndStep();
}

void Object::BeginStep() {
    stepWay->from = LocalPosition();
    stepWay->turnedFrom = localRotation;
}

void Object::EndStep() {
    stepWay->to = LocalPosition();
    stepWay->turnedTo = localRotation;
}

const Object::Pose& Object::ShownPose() const {
    // A picture number of 0 means that none is being made, and then the true pose holds.
    return world->picture != 0 && IsShownElsewhere() ? shownPose : WorldPose();
}

// True when the last step has moved the object or something above it. The object is then shown a part of that
// way back from wherever the frame has put it since.
bool Object::IsShownElsewhere() const {
    // Worked out once per picture; later questions in the same picture get the stored answer.
    if (shownIn == world->picture) return shownElsewhere;
    shownIn = world->picture;
    const bool stepped =
        stepWay && (stepWay->from != stepWay->to || stepWay->turnedFrom != stepWay->turnedTo);
    shownElsewhere = stepped || (parent && parent->IsShownElsewhere());
    if (!shownElsewhere) return false;
    Vector3 position = LocalPosition();
    Quaternion rotation = localRotation;
    if (stepped) {
        // The part of the last step that the picture hasn't reached yet. With a quarter of a step
        // unspent, back is 0.75, and an object that went from 0 to 4 is shown at 1. If the frame
        // has since put it at 6, it is shown at 3, so that move isn't lost.
        const float back = 1 - world->unspentPhysics / kPhysicsStep;
        position += (stepWay->from - stepWay->to) * back;
        // The second rotation is the present one with the last step's turn undone; when nothing
        // else has turned the object, that is just turnedFrom.
        rotation = Slerp(rotation, rotation * glm::inverse(stepWay->turnedTo) * stepWay->turnedFrom, back);
    }
    // Builds on the parent's shown pose, so an object that didn't move itself still follows one
    // above it that did.
    shownPose = Below(parent ? &parent->ShownPose() : nullptr, position, rotation);
    return true;
}

void Object::ShowAt(const Vector3& position, const Quaternion& rotation) {
    // Has to come first, as it clears shownIn here too. The children then work out their poses
    // anew below the given one.
    ForgetShown();
    shownPose = {position, rotation, Scale()};
    shownIn = world->picture;
    shownElsewhere = true;
}

void Object::ShowWith(const Object& leader) {
    const auto& [position, rotation, scale] = WorldPose();
    // The leader's shown place minus its true one is the shift: a leader at 10 shown at 9 puts an
    // object at 12 at 11. The rotation stays the object's own.
    ShowAt(position + leader.Position() - leader.WorldPose().position, rotation);
}

void Object::ForgetShown() {
    // No picture has the number 0, so the next question in a picture works the pose out again.
    shownIn = 0;
    for (const auto& child : children)
        child->ForgetShown();
}

// --- Its place and who hears of it

void Object::SetPlacement(Placement* rule) {
    placement = rule;
    // The local position now comes from another source, so the cached poses no longer hold.
    PoseChanged();
}

// If this pose is stale already, so are all below it, and their watchers have been told.
void Object::PoseChanged() {
    // Comes before the early return, so the placement hears of each change even while the pose is
    // stale.
    if (placement) placement->OnMoved();
    if (worldPoseStale) return;
    worldPoseStale = true;
    TellWatchers();
    for (const auto& child : children)
        child->PoseChanged();
}

void Object::TellWatchers() {
    // The list must not change during this loop, so OnPoseChanged may not add or remove watchers
    // of this object.
    for (PoseWatcher* watcher : watchers)
        watcher->OnPoseChanged();
}

// The pointer isn't owned: a watcher has to be removed before it goes. One added twice is told
// twice, and a single removal takes out both entries.
void Object::AddPoseWatcher(PoseWatcher* watcher) { watchers.push_back(watcher); }

void Object::RemovePoseWatcher(PoseWatcher* watcher) { std::erase(watchers, watcher); }

} // namespace Engine

#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

namespace Engine {

class World;

// Tells where an object stands when its pose follows rules of its own, as an interface rectangle does. A
// component that derives from this places its object for as long as it is on the object.
class Placement {
public:
    virtual ~Placement() = default;
    virtual Vector3 LocalPosition() const = 0;
    virtual void SetLocalPosition(const Vector3& position) = 0;

    // The object was moved, turned or scaled, or something above it was.
    virtual void OnMoved() {}
    // Children came or went, changed their order or were switched on or off.
    virtual void OnChildrenChanged() {}
};

// Hears that the world pose, size, layer or activity of an object may have changed.
class PoseWatcher {
public:
    virtual ~PoseWatcher() = default;
    virtual void OnPoseChanged() = 0;
};

// A node of the scene: a name, a pose, children and components. It belongs to its parent or, as a root, to
// its scene; everybody else holds a Ref.
class Object final : public Tracked {
public:
    ~Object() override;

    const std::string& Name() const { return name; }
    void SetName(std::string_view text) { name = text; }
    const std::string& Tag() const { return tag; }
    void SetTag(std::string_view text) { tag = text; }
    // The layer's number for physics and cameras, 0 to 31.
    int Layer() const { return layer; }
    void SetLayer(int number, bool withChildren = false);
    // "/Root/a/b"
    std::string Path() const;
    World& GetWorld() const { return *world; }

    // The object's own switch, and whether it and all its parents are on.
    bool IsActive() const { return active; }
    bool IsActiveInScene() const { return activeInScene; }
    void SetActive(bool on);

    // The object is gone at once for everybody who asks; hooks run and memory goes at the end of the frame.
    void Destroy();
    // The same, but the hooks run inside this call.
    void DestroyNow();
    // Roots only: loading another scene leaves the object alone.
    void KeepAcrossScenes();
    bool SurvivesScenes() const { return survivesScenes; }

    // Tree. Children are in the order of drawing, the last on top.
    Ref<Object> Parent() const { return parent; }
    Ref<Object> Root() const;
    int ChildCount() const { return static_cast<int>(children.size()); }
    Ref<Object> Child(int index) const;
    std::vector<Ref<Object>> Children() const;
    // The new child goes last. A parent that is none makes a root.
    void SetParent(Ref<Object> newParent, bool keepWorldPose = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsChildOf(const Object& ancestor) const; // or the same

    Ref<Object> ChildByName(std::string_view wanted) const; // direct children, inactive ones too
    Ref<Object> ChildByPath(std::string_view path) const;   // "a/b/c" below this one, inactive ones too
    // Depth first, itself first, active ones only.
    Ref<Object> ActiveDescendant(std::string_view wanted) const;
    Ref<Object> Descendant(std::string_view wanted) const; // the same, inactive ones too

    // Components. T can be a base class or an interface.
    template <std::derived_from<Component> T>
    Ref<T> Add();
    Ref<Component> Add(std::unique_ptr<Component> component);
    template <class T>
    Ref<T> Get() const;
    template <class T>
    std::vector<Ref<T>> GetAll() const;
    template <class T>
    Ref<T> GetInParents() const; // itself first
    template <class T>
    Ref<T> GetInChildren(bool inactiveToo = false) const; // itself first
    template <class T>
    std::vector<Ref<T>> GetAllInChildren(bool inactiveToo = false) const;
    void Remove(Ref<Component> component);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    // Pose. World scale is the product of the scales on the way up.
    Vector3 LocalPosition() const { return placement ? placement->LocalPosition() : localPosition; }
    Quaternion LocalRotation() const { return localRotation; }
    Vector3 LocalEuler() const { return ToEuler(localRotation); }
    Vector3 LocalScale() const { return localScale; }
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalEuler(const Vector3& degrees) { SetLocalRotation(FromEuler(degrees)); }
    void SetLocalScale(const Vector3& scale);

    Vector3 Position() const { return ShownPose().position; }
    Quaternion Rotation() const { return ShownPose().rotation; }
    Vector3 Euler() const { return ToEuler(Rotation()); }
    Vector3 Scale() const { return ShownPose().scale; }
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetEuler(const Vector3& degrees) { SetRotation(FromEuler(degrees)); }
    Vector3 Right() const { return Rotation() * kRight; }
    Vector3 Up() const { return Rotation() * kUp; }
    Vector3 Forward() const { return Rotation() * kForward; }

    Vector3 ToWorldPoint(const Vector3& local) const;
    Vector3 ToLocalPoint(const Vector3& world) const;
    Vector3 ToWorldDirection(const Vector3& local) const { return Rotation() * local; }
    Vector3 ToLocalDirection(const Vector3& world) const { return glm::inverse(Rotation()) * world; }

    // Pictures come between physics steps, and show an object that steps move on its way between the last
    // two. While a picture is made, the calls above that answer in the world give that pose; this one always
    // gives the true one.
    struct Pose {
        Vector3 position{0};
        Quaternion rotation = kNoRotation;
        Vector3 scale{1};
    };
    const Pose& WorldPose() const;
    void ShowBetweenSteps();
    // For OnPicture: shows the object at this pose in this picture, or shifts it as the leader is shifted, by
    // whose position it was placed.
    void ShowAt(const Vector3& position, const Quaternion& rotation);
    void ShowWith(const Object& leader);

    Placement* GetPlacement() const { return placement; }
    void SetPlacement(Placement* rule);
    void AddPoseWatcher(PoseWatcher* watcher);
    void RemovePoseWatcher(PoseWatcher* watcher);
    // A Placement calls this when the pose that it gives may have changed.
    void PoseChanged();

private:
    friend class World;
    friend class Component;
    // What the last physics step did to the local pose.
    struct StepWay {
        Vector3 from{0}, to{0};
        Quaternion turnedFrom = kNoRotation, turnedTo = kNoRotation;
    };

    Object(World& world, std::string_view name);
    Pose Below(const Pose* above, const Vector3& position, const Quaternion& rotation) const;
    void BeginStep();
    void EndStep();
    const Pose& ShownPose() const;
    bool IsShownElsewhere() const;
    void ForgetShown();
    std::vector<std::unique_ptr<Object>>& Siblings() const;
    std::unique_ptr<Object> TakeFromOwner();
    void TellParent() const;
    void MarkTreeDestroyed();
    void TellWatchers();

    World* world;
    Object* parent = nullptr;
    std::vector<PoseWatcher*> watchers; // outlives the components, which leave it when they go
    std::vector<std::unique_ptr<Object>> children;
    std::vector<std::unique_ptr<Component>> components;
    Placement* placement = nullptr;

    std::string name, tag;
    int layer = 0;
    bool survivesScenes = false;
    bool active = true;
    bool activeInScene = false;

    Vector3 localPosition{0};
    Quaternion localRotation = kNoRotation;
    Vector3 localScale{1};
    mutable Pose worldPose;
    mutable bool worldPoseStale = true;

    std::unique_ptr<StepWay> stepWay;
    mutable Pose shownPose;
    mutable std::uint64_t shownIn = 0; // the picture for which shownPose and shownElsewhere hold
    mutable bool shownElsewhere = false;
};

template <std::derived_from<Component> T>
Ref<T> Object::Add() {
    auto component = std::make_unique<T>();
    Ref<T> made(component.get());
    Add(std::unique_ptr<Component>(std::move(component)));
    return made;
}

template <class T>
Ref<T> Object::Get() const {
    for (const auto& component : components)
        if (!component->IsDestroyed())
            if (T* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
}

template <class T>
std::vector<Ref<T>> Object::GetAll() const {
    std::vector<Ref<T>> found;
    for (const auto& component : components)
        if (!component->IsDestroyed())
            if (T* one = dynamic_cast<T*>(component.get())) found.emplace_back(one);
    return found;
}

template <class T>
Ref<T> Object::GetInParents() const {
    for (const Object* object = this; object; object = object->parent)
        if (Ref<T> found = object->Get<T>()) return found;
    return nullptr;
}

template <class T>
Ref<T> Object::GetInChildren(bool inactiveToo) const {
    if (!inactiveToo && !activeInScene) return nullptr;
    if (Ref<T> found = Get<T>()) return found;
    for (const auto& child : children)
        if (Ref<T> found = child->GetInChildren<T>(inactiveToo)) return found;
    return nullptr;
}

template <class T>
std::vector<Ref<T>> Object::GetAllInChildren(bool inactiveToo) const {
    if (!inactiveToo && !activeInScene) return {};
    std::vector<Ref<T>> found = GetAll<T>();
    for (const auto& child : children)
        for (Ref<T>& one : child->GetAllInChildren<T>(inactiveToo))
            found.push_back(std::move(one));
    return found;
}

template <class T>
Ref<T> Component::Get() const {
    return GetObject()->template Get<T>();
}

} // namespace Engine

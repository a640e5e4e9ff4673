#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Calls.h"
#include "engine/scene/HookList.h"
#include "engine/scene/Object.h"
#include "engine/scene/RoutineList.h"
#include "engine/scene/Scenes.h"

namespace Engine {

inline constexpr float kPhysicsStep = 0.02f;
// The most steps in one frame: enough for a quarter of a second. The rest of a longer frame is dropped.
inline constexpr int kMostPhysicsSteps = 13;
inline constexpr int kFramesPerSecond = 30;

// Something of which each world has one, made at its first use: the physics, the touches, the tweens.
class WorldPart {
public:
    virtual ~WorldPart() = default;
};

// What the other parts of the engine add to a frame. Each part fills in its own when it is made.
struct FrameHooks {
    std::function<void(float)> solvePhysics;  // one step of the solver
    std::function<void()> contactCallbacks;   // contacts and triggers of that step
    std::function<void()> dispatchTouches;    // touches and the widget events they cause
    std::function<void(float, float)> tweens; // scaled and real seconds
    std::function<void()> layOut;
    std::function<void()> draw;
};

// Scenes, their objects and the frame that runs them. A process can hold several worlds side by side.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    // The world whose frame runs, else the newest one. Throws when there is none.
    static World& Current();

    // Runs one frame of the given length in seconds.
    void Step(float seconds = 1.0f / kFramesPerSecond);
    void Pause(bool paused); // the application went to the background or came back
    void Focus(bool focused);
    void Quit(); // tells the components that the program ends

    // Engine time: scaled, in seconds, standing still inside a frame. Inside a physics step it is the step's
    // own.
    double Time() const { return inPhysics ? physicsTime : time; }
    double RealTime() const { return realTime; }
    float FrameSeconds() const { return inPhysics ? kPhysicsStep : frameSeconds; }
    // A mean of the last frames' lengths, in which a single long one counts for a fifth: for movements that
    // must not jerk.
    float SmoothFrameSeconds() const { return smoothSeconds; }
    std::uint64_t FrameNumber() const { return frameNumber; }
    float TimeScale() const { return timeScale; }
    void SetTimeScale(float scale) { timeScale = scale; }

    // A root of the active scene, or a child of the given parent.
    Ref<Object> Create(std::string_view name = "", Ref<Object> parent = nullptr);
    // Objects that are made inside the call come to life at its end, all together: no hook runs before
    // everything is in place.
    void Together(const std::function<void()>& make);

    // Active objects only; a name starting with '/' is a path from a root.
    Ref<Object> Find(std::string_view nameOrPath) const;
    Ref<Object> FindByTag(std::string_view tag) const;
    std::vector<Ref<Object>> Roots() const;

    Scenes& GetScenes() { return scenes; }
    FrameHooks& Hooks() { return hooks; }

    template <std::derived_from<WorldPart> T>
    T& Part();

    // For whoever calls components: an exception that leaves the action is logged with the component's class
    // and place.
    template <class Action>
    static void Guard(const Component& component, const char* what, Action&& action) {
        try {
            action();
        } catch (...) {
            ReportError(component, what);
        }
    }

private:
    friend class Calls;
    friend class Component;
    friend class Object;
    friend class RoutineList;
    friend class Scenes;

    void TellAll(const char* what, const std::function<void(Component&)>& tell);
    void RunPhysics();
    void StartComponents();
    void RunHooks(HookList& list, const char* name, void (Component::*hook)());
    // Brings the hooks in line with what is active now, for these objects and everything below them.
    void RefreshActivity(std::vector<Object*> changed);
    void CollectActivity(Object& object, std::vector<Ref<Component>>& found);
    void EnqueueStart(Component& component);
    void RunDestroyHooks(Object& object);
    void RunDestroyHooks(Component& component);
    void RemoveDestroyed();
    void FreeMemory();

    static void ReportError(const Component& component, const char* what);

    std::vector<Object*> stepped; // what physics steps move; outlives all objects
    std::vector<std::unique_ptr<Object>> roots;
    std::vector<std::unique_ptr<Object>> dying;
    std::vector<std::unique_ptr<Component>> dyingComponents;
    // The hooks of these have run; their memory is freed at the end of the frame.
    std::vector<std::unique_ptr<Object>> dead;
    std::vector<std::unique_ptr<Component>> deadComponents;
    std::vector<Ref<Object>> held;
    int holding = 0;
    std::vector<Ref<Component>> startQueue;

    Calls calls;
    RoutineList routines;
    HookList physicsList{Component::HookKind::Physics};
    HookList frameList{Component::HookKind::Frame};
    HookList lateList{Component::HookKind::Late};
    HookList pictureList{Component::HookKind::Picture};
    const std::array<HookList*, 4> hookLists{&physicsList, &frameList, &lateList, &pictureList};
    FrameHooks hooks;
    Scenes scenes;
    std::unordered_map<std::type_index, std::unique_ptr<WorldPart>> parts;
    std::vector<WorldPart*> partOrder;

    double time = 0, realTime = 0, physicsTime = 0;
    float unspentPhysics = 0;
    float frameSeconds = 0, smoothSeconds = 0, timeScale = 1;
    std::uint64_t frameNumber = 0;
    std::uint64_t nextStartNumber = 0;
    std::uint64_t picture = 0; // the frame whose picture is being made, or 0
    bool inPhysics = false;
};

template <std::derived_from<WorldPart> T>
T& World::Part() {
    std::unique_ptr<WorldPart>& part = parts[typeid(T)];
    if (!part) {
        part = std::make_unique<T>(*this);
        partOrder.push_back(part.get());
    }
    return static_cast<T&>(*part);
}

} // namespace Engine

#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Ref.h"
#include "engine/scene/Routine.h"

namespace Engine {

class Object;
class World;
struct ComponentPlan;

// Base of all scripts and widgets: a part of a scene object with hooks that the frame calls. An exception
// that leaves a hook is logged there, and the next one runs.
class Component : public Tracked {
public:
    Ref<Object> GetObject() const;
    World& GetWorld() const;

    // The component's own switch. It runs while this is on and its object is active in the scene.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    bool IsRunning() const { return running; }

    // Shortcuts to the object's components.
    template <class T>
    Ref<T> Get() const;

    // Named calls. They go on while the object is inactive and end with the component. A delay of 0 means the
    // next time that calls are due, never inside this call.
    void CallLater(std::string_view name, float seconds, std::function<void()> action,
                   WhenInactive inactive = WhenInactive::GoOn);
    void CallRepeatedly(std::string_view name, float firstSeconds, float period, std::function<void()> action,
                        WhenInactive inactive = WhenInactive::GoOn);
    void CancelCalls(std::string_view name);
    void CancelAllCalls();
    bool IsCallPending(std::string_view name) const;

    // Runs the routine to its first wait inside this call. The handle can be waited for and stopped.
    RoutineHandle StartRoutine(Routine routine, WhenInactive inactive = WhenInactive::GoOn);
    void StopRoutine(const RoutineHandle& handle);
    void StopAllRoutines();

    // Takes the component off its object, as Object::Destroy does with a whole object.
    void Destroy();

protected:
    // Runs once, inside the call that creates or first activates the object, after its fields are filled.
    virtual void OnCreate() {}
    // These run inside the call that changes whether the component runs.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Runs once, before the component's first physics step or frame, never inside the creating call.
    virtual void OnStart() {}
    // The hooks of the frame. A class that overrides one must not call the version of this class: that one
    // says that there is nothing to call.
    virtual void OnPhysicsStep() { ForgetHook(HookKind::Physics); }
    virtual void OnFrame() { ForgetHook(HookKind::Frame); }
    virtual void OnLateFrame() { ForgetHook(HookKind::Late); }
    // Runs last of all, for looks alone: from here on objects stand where the picture shows them. Place only
    // what no step moves, or use Object::ShowAt: x->SetPosition(x->Position()) would write the shown place
    // into the true one.
    virtual void OnPicture() { ForgetHook(HookKind::Picture); }
    // Runs when the object goes. Every Ref to it is none by now.
    virtual void OnDestroy() {}

    // The fields were copied from another component of the class. What belongs to the other one's run, such
    // as a finger on it, has to be forgotten.
    virtual void OnCopied() {}

    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationFocus(bool /*focused*/) {}
    // The program is about to end; everything is still there.
    virtual void OnApplicationQuit() {}

    // Components with a smaller number run first inside a stage of the frame. Read once, at OnStart. The
    // numbers have their names in StageOrders.h.
    virtual int StageOrder() const { return 0; }

private:
    friend class Object;
    friend class World;
    friend class HookList;
    friend class Calls;
    friend class Copier;
    friend class RoutineList;
    enum class HookKind { Physics, Frame, Late, Picture };
    static constexpr unsigned HookBit(HookKind kind) { return 1u << static_cast<unsigned>(kind); }
    void ForgetHook(HookKind kind) { hooks &= ~HookBit(kind); }
    bool ShouldRun() const;

    Object* object = nullptr;
    std::shared_ptr<const ComponentPlan> plan; // how a layout has set it up
    std::uint64_t startNumber = 0;
    unsigned hooks = 15; // stages that have something to call here
    unsigned listed = 0; // stages whose lists hold this component
    bool enabled = true;
    bool created = false;
    bool running = false;
    bool started = false;
    bool startQueued = false;
    bool hasCalls = false;
    bool hasRoutines = false;
};

} // namespace Engine

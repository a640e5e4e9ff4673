/*
 * Drives a world's frame and the lives of its objects and components. Step fixes the order:
 * physics, starts, frame hooks, calls and routines, late hooks, drawing, then removal and scene
 * changes. RefreshActivity decides which components are created, enabled or disabled; enabled ones
 * pass through the start queue into the hook lists that the stages run. Destroyed things wait in
 * the dying lists until RemoveDestroyed has run their hooks, and only then is their memory freed.
 * Hooks may create or destroy anything, so loops here walk copies or weak references and check
 * each entry again.
 */
#include "engine/scene/World.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"
#include "engine/core/Text.h"
#include "engine/scene/HookTimes.h"

namespace Engine {

namespace {

std::vector<World*>& AllWorlds() {
    static std::vector<World*> worlds;
    return Sandbox::Own(worlds);
}

// The world whose Step is under way; Current prefers it to the newest world.
World* stepping = nullptr;

} // namespace

World::World() : scenes(*this) { AllWorlds().push_back(this); }

// Objects go before the parts, so that their last hooks still find them. Parts then go one at a
// time from the back of partOrder, and the world leaves the list of worlds last, which keeps it
// there for Current until then.
World::~World() {
    for (const Ref<Object>& root : Roots())
        if (root) root->DestroyNow();
    RemoveDestroyed();
    while (!partOrder.empty()) {
        const WorldPart* last = partOrder.back();
        partOrder.pop_back();
        std::erase_if(parts, [&](const auto& part) { return part.second.get() == last; });
    }
    std::erase(AllWorlds(), this);
}

World& World::Current() {
    if (stepping) return *stepping;
    if (AllWorlds().empty()) throw std::logic_error("there is no world");
    return *AllWorlds().back();
}

// --- The frame ---

void World::Step(float seconds) {
    // Remembered so that a Step called from within another world's frame gives Current back to
    // that world.
    World* const outer = std::exchange(stepping, this);
    frameSeconds = seconds * timeScale;
    // The first frame has nothing to blend with. Later each frame moves the value a fifth of the
    // way: from 0.016 towards 0.026 gives 0.018.
    smoothSeconds = frameNumber == 0 ? frameSeconds : Lerp(smoothSeconds, frameSeconds, 0.2f);
    time += frameSeconds;
    realTime += seconds;
    ++frameNumber;
    // Comes before the physics, because routines woken in its steps reckon their new waits from
    // this frame's time.
    routines.BeginFrame(time, realTime);

    RunPhysics();

    if (hooks.dispatchTouches) hooks.dispatchTouches();

    StartComponents();
    RunHooks(frameList, "OnFrame", &Component::OnFrame);

    calls.Run(time);
    routines.RunFrame();
    if (hooks.tweens) hooks.tweens(frameSeconds, seconds);

    RunHooks(lateList, "OnLateFrame", &Component::OnLateFrame);

    // Holds the frame's number during OnPicture, layout and drawing, and 0 otherwise; numbers
    // begin at 1, so the two can't be confused.
    picture = frameNumber;
    RunHooks(pictureList, "OnPicture", &Component::OnPicture);
    if (hooks.layOut) hooks.layOut();
    if (hooks.draw) hooks.draw();
    picture = 0;
    routines.RunDrawn();

    // Runs once before the scene change, so that earlier destructions are finished, and once after
    // it for what the change itself destroyed.
    RemoveDestroyed();
    scenes.CarryOut();
    RemoveDestroyed();
    stepping = outer;
}

void World::RunPhysics() {
    // Limits the backlog after a slow frame. With a most of 4, it is cut to 4.5 steps: 4 run now
    // and half a step is left for the next frame.
    unspentPhysics = std::min(unspentPhysics + frameSeconds, kPhysicsStep * (kMostPhysicsSteps + 0.5f));
    inPhysics = true;
    while (unspentPhysics >= kPhysicsStep) {
        unspentPhysics -= kPhysicsStep;
        // Each step gets its own moment, up to the frame's time. With a step of 0.02, time 1.0 and
        // 0.05 unspent, the steps stand at 0.97 and 0.99, and 0.01 is left over.
        physicsTime = time - unspentPhysics;
        StartComponents(); // first, or the step would seem to have moved what OnStart places
        for (Object* const object : stepped)
            object->BeginStep();
        RunHooks(physicsList, "OnPhysicsStep", &Component::OnPhysicsStep);
        if (hooks.solvePhysics) hooks.solvePhysics(kPhysicsStep);
        routines.CountSolve();
        if (hooks.contactCallbacks) hooks.contactCallbacks();
        routines.RunStep();
        for (Object* const object : stepped)
            object->EndStep();
    }
    inPhysics = false;
}

void World::StartComponents() {
    while (!startQueue.empty()) { // starting one may create others
        for (const Ref<Component>& component : std::exchange(startQueue, {})) {
            if (!component) continue;
            // Cleared even when the component is skipped below: one that was disabled before its
            // start leaves the queue and can be queued again when it is enabled.
            component->startQueued = false;
            if (!component->running || component->started) continue;
            component->started = true;
            Guard(*component, "OnStart", [&] { component->OnStart(); });
            // OnStart may have destroyed or disabled the component; EnqueueStart checks the
            // latter.
            if (component) EnqueueStart(*component);
        }
    }
}

// A started component goes into the lists of the frame, any other waits for its start.
void World::EnqueueStart(Component& component) {
    if (!component.running) return;
    if (component.started) {
        // Given once and kept, so a component that is disabled and enabled again passes the same
        // number as before.
        if (component.startNumber == 0) component.startNumber = ++nextStartNumber;
        const int order = component.StageOrder();
        for (HookList* const list : hookLists)
            list->Add(component, order, component.startNumber);
    } else if (!component.startQueued) {
        component.startQueued = true;
        startQueue.emplace_back(&component);
    }
}

void World::RunHooks(HookList& list, const char* name, void (Component::*hook)()) {
    list.Run([&](Component& component) {
        HookTimes::OfHook(component, [&] { Guard(component, name, [&] { (component.*hook)(); }); });
    });
}

void World::TellAll(const char* what, const std::function<void(Component&)>& tell) {
    for (const Ref<Object>& root : Roots()) {
        if (!root) continue; // an earlier one's hook has destroyed it
        for (const Ref<Component>& component : root->GetAllInChildren<Component>())
            if (component) Guard(*component, what, [&] { tell(*component); });
    }
}

void World::Pause(bool paused) {
    TellAll("OnApplicationPause", [&](Component& component) { component.OnApplicationPause(paused); });
}

void World::Focus(bool focused) {
    TellAll("OnApplicationFocus", [&](Component& component) { component.OnApplicationFocus(focused); });
}

void World::Quit() {
    TellAll("OnApplicationQuit", [](Component& component) { component.OnApplicationQuit(); });
}

// Must be called while an exception is being handled: the bare throw below raises that one again
// to learn its type, and without one the program would terminate.
void World::ReportError(const Component& component, const char* what) {
    const std::string place = component.object
                                  ? component.object->Path() + " (" + TypeName(typeid(component)) + ")"
                                  : TypeName(typeid(component));
    try {
        throw;
    } catch (const std::exception& error) {
        EngineLog::Error("{0} of {1}: {2}", what, place, error.what());
    } catch (...) {
        EngineLog::Error("{0} of {1}: an error of unknown kind", what, place);
    }
}

// --- Objects ---

Ref<Object> World::Create(std::string_view name, Ref<Object> parent) {
    std::unique_ptr<Object> object(new Object(*this, name));
    Object* made = object.get();
    made->parent = parent.Get();
    if (parent) made->layer = parent->layer;
    made->Siblings().push_back(std::move(object));
    made->TellParent();
    RefreshActivity({made});
    return made;
}

// Holds back activity changes while make runs, so that hooks see the whole group of objects. Calls
// may nest; the outermost one lets the changes through. If make throws, what it had made still
// gets its hooks before the error is passed on.
void World::Together(const std::function<void()>& make) {
    ++holding;
    std::exception_ptr error;
    try {
        make();
    } catch (...) {
        error = std::current_exception();
    }
    if (--holding == 0) {
        std::vector<Object*> changed;
        // Emptied before the hooks run, since they may call Together themselves and fill it anew.
        const std::vector<Ref<Object>> waiting = std::exchange(held, {});
        for (const Ref<Object>& object : waiting)
            if (object) changed.push_back(object.Get());
        RefreshActivity(std::move(changed));
    }
    if (error) std::rethrow_exception(error);
}

// Brings components in line with the activity of the changed objects, in three passes over the
// same collection: first OnDisable, then OnCreate, then OnEnable. Thus every OnCreate due in the
// group has had its turn before the first OnEnable, and components may look each other up there.
// While Together holds, the objects are only noted.
void World::RefreshActivity(std::vector<Object*> changed) {
    if (holding > 0) {
        for (Object* object : changed)
            held.emplace_back(object);
        return;
    }
    std::vector<Ref<Component>> found;
    for (Object* object : changed)
        if (!object->IsDestroyed()) CollectActivity(*object, found);

    // Each hook may change everything, so each component is asked again right before its turn.
    for (const Ref<Component>& component : found) {
        if (!component || !component->running || component->ShouldRun()) continue;
        component->running = false;
        Guard(*component, "OnDisable", [&] { component->OnDisable(); });
    }
    for (const Ref<Component>& component : found) {
        // Asks for an active object only, not for ShouldRun, so a component that may not run yet
        // is still created.
        if (!component || component->created || !component->object->activeInScene) continue;
        component->created = true;
        Guard(*component, "OnCreate", [&] { component->OnCreate(); });
    }
    for (const Ref<Component>& component : found) {
        if (!component || component->running || !component->created || !component->ShouldRun()) continue;
        component->running = true;
        Guard(*component, "OnEnable", [&] { component->OnEnable(); });
        // OnStart doesn't follow at once; it waits for the next StartComponents.
        if (component) EnqueueStart(*component);
    }
}

void World::CollectActivity(Object& object, std::vector<Ref<Component>>& found) {
    const bool before = object.activeInScene;
    // The parent's value must be up to date here, which is why the recursion goes from parent to
    // child. An active child of an inactive parent gets false.
    object.activeInScene = object.active && (!object.parent || object.parent->activeInScene);
    // Collected even if the object's activity is unchanged, because a component's own answer to
    // ShouldRun may differ now.
    for (const auto& component : object.components)
        found.emplace_back(component.get());
    // The children's activity depends on this object only through activeInScene, so nothing below
    // can have changed.
    if (before == object.activeInScene) return;
    object.TellWatchers();
    for (const auto& child : object.children)
        CollectActivity(*child, found);
}

std::vector<Ref<Object>> World::Roots() const {
    std::vector<Ref<Object>> found;
    found.reserve(roots.size());
    for (const auto& root : roots)
        found.emplace_back(root.get());
    return found;
}

Ref<Object> World::Find(std::string_view nameOrPath) const {
    // Three forms are told apart by the first slash: "Gun" is a name sought anywhere, "Tank/Gun" a
    // path from an object found by name, "/Tank/Gun" a path from a root.
    const std::size_t first = nameOrPath.find('/');
    if (first == std::string_view::npos) {
        for (const auto& root : roots)
            if (Ref<Object> found = root->ActiveDescendant(nameOrPath)) return found;
        return nullptr;
    }
    if (first != 0) { // the path begins at an object that may stand anywhere
        // Only the first active object of that name is tried; if it lacks the rest of the path,
        // the answer is null.
        const Ref<Object> top = Find(nameOrPath.substr(0, first));
        const Ref<Object> found = top ? top->ChildByPath(nameOrPath.substr(first + 1)) : nullptr;
        return found && found->activeInScene ? found : nullptr;
    }
    const std::string_view path = nameOrPath.substr(1);
    const std::size_t slash = path.find('/');
    for (const auto& root : roots) {
        // Roots may share a name, so the search goes on to the next one when the rest of the path
        // doesn't fit.
        if (root->name != path.substr(0, slash)) continue;
        const Ref<Object> found = slash == std::string_view::npos ? Ref<Object>(root.get())
                                                                  : root->ChildByPath(path.substr(slash + 1));
        if (found && found->activeInScene) return found;
    }
    return nullptr;
}

Ref<Object> World::FindByTag(std::string_view tag) const {
    std::vector<const Object*> open;
    // Pushed in reverse so that the first root is popped first; children are treated alike, which
    // gives the order parent, first child, its descendants, next child. An inactive object drops
    // its whole branch.
    for (auto root = roots.rbegin(); root != roots.rend(); ++root)
        open.push_back(root->get());
    while (!open.empty()) {
        const Object* object = open.back();
        open.pop_back();
        if (!object->activeInScene) continue;
        if (object->tag == tag) return const_cast<Object*>(object);
        for (auto child = object->children.rbegin(); child != object->children.rend(); ++child)
            open.push_back(child->get());
    }
    return nullptr;
}

// --- The end of objects ---

void World::RunDestroyHooks(Object& object) {
    // By index, as a hook may add components or children and so move the vector's storage.
    for (std::size_t i = 0; i < object.components.size(); ++i)
        RunDestroyHooks(*object.components[i]);
    for (std::size_t i = 0; i < object.children.size(); ++i)
        RunDestroyHooks(*object.children[i]);
}

// Each flag falls before its hook runs, so a component reached twice, by itself and through its
// object, gets the hooks once. One that was never created gets no OnDestroy.
void World::RunDestroyHooks(Component& component) {
    if (component.running) {
        component.running = false;
        Guard(component, "OnDisable", [&] { component.OnDisable(); });
    }
    if (component.created) {
        component.created = false;
        Guard(component, "OnDestroy", [&] { component.OnDestroy(); });
    }
}

void World::RemoveDestroyed() {
    while (!dying.empty() || !dyingComponents.empty()) { // hooks may destroy more
        for (auto& component : std::exchange(dyingComponents, {})) {
            RunDestroyHooks(*component);
            deadComponents.push_back(std::move(component));
        }
        for (auto& object : std::exchange(dying, {})) {
            RunDestroyHooks(*object);
            // Kept until all hooks have run, so that those still to come can reach objects that
            // ended earlier.
            dead.push_back(std::move(object));
        }
    }
    FreeMemory();
}

void World::FreeMemory() {
    if (dead.empty() && deadComponents.empty()) return;
    // The lists are purged while the components' memory still exists.
    for (HookList* const list : hookLists)
        list->Purge();
    // Moved into locals so that the members are already empty when the destructors run; the
    // objects go first, as locals end in reverse order.
    const auto oldComponents = std::exchange(deadComponents, {});
    const auto oldObjects = std::exchange(dead, {});
}

} // namespace Engine

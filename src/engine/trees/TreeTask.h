#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"

namespace Engine {

enum class TreeResult { Running, Success, Failure };

// A leaf of a behaviour tree. The tree makes its tasks by class name and fills their fields; they live as
// long as the tree does. An exception that leaves a hook is logged; in OnUpdate it counts as a failure.
class TreeTask {
public:
    TreeTask() = default;
    TreeTask(const TreeTask&) = delete;
    TreeTask& operator=(const TreeTask&) = delete;
    virtual ~TreeTask() = default;

    // The object that the tree acts for. None in OnEnd and OnTreeDestroyed when it was destroyed.
    const Ref<Object>& GetObject() const { return object; }

protected:
    // Runs once, before any start.
    virtual void OnLoad() {}
    // Runs each time the task is entered.
    virtual void OnStart() {}
    // Runs in every tick while the task is at work.
    virtual TreeResult OnUpdate() { return TreeResult::Success; }
    // Runs after the last update, also when the tree left the task early.
    virtual void OnEnd() {}
    // Runs once, when the tree goes.
    virtual void OnTreeDestroyed() {}

private:
    friend class TaskNode;
    friend class TreeAsset;
    friend class TreeInstance;
    Ref<Object> object;
};

class TreeAction : public TreeTask {};

// A task that answers at once. If a sequence or selector asks it again while a later task runs, it isn't
// ended in between: OnStart, several OnUpdate, OnEnd.
class TreeCondition : public TreeTask {};

} // namespace Engine

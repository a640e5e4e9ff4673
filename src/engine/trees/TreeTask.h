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

    // The one whose tree this is. None in OnEnd and OnTreeDestroyed when the object was destroyed.
    const Ref<Object>& GetObject() const { return object; }

protected:
    // Once, before any start.
    virtual void OnLoad() {}
    // Each time the task is entered.
    virtual void OnStart() {}
    // In every tick while the task runs.
    virtual TreeResult OnUpdate() { return TreeResult::Success; }
    // After its last update, also when the tree left it early.
    virtual void OnEnd() {}
    // Once, when the tree goes.
    virtual void OnTreeDestroyed() {}

private:
    friend class TaskNode;
    friend class TreeAsset;
    friend class TreeInstance;
    Ref<Object> object;
};

class TreeAction : public TreeTask {};

// Answers at once. Where a sequence or selector looks at it again while a later task runs, it isn't ended in
// between: OnStart, several OnUpdate, OnEnd.
class TreeCondition : public TreeTask {};

} // namespace Engine

/*
 * Runs a behaviour tree from its root down: each inner node ticks its children and turns their
 * results into its own, and TaskNode calls the hooks of the tasks at the leaves. Conditions marked
 * through KeepConditions stay started after they answer, so StepsNode can ask them again in later
 * ticks. Stop travels down the same way and ends those too.
 */
#include "engine/trees/TreeNodes.h"

#include "engine/scene/World.h"
#include "engine/trees/BehaviorTree.h"

namespace Engine {

TreeResult TaskNode::Tick() {
    if (!tree->IsRunning()) return TreeResult::Running; // switched off by a task of this very tick
    if (!started) {
        started = true;
        World::Guard(*tree, (name + ".OnStart").c_str(), [&] { task.OnStart(); });
    }
    TreeResult result = TreeResult::Failure;
    World::Guard(*tree, (name + ".OnUpdate").c_str(), [&] { result = task.OnUpdate(); });
    if (result != TreeResult::Running && !keeps) Stop();
    return result;
}

void TaskNode::Stop() {
    // Parents stop children without knowing whether they ever began, so this check keeps each
    // OnEnd paired with one OnStart.
    if (!started) return;
    started = false;
    World::Guard(*tree, (name + ".OnEnd").c_str(), [&] { task.OnEnd(); });
}

StepsNode::StepsNode(TreeResult decisive, Abort abort, std::vector<std::unique_ptr<TreeNode>> steps)
    : decisive(decisive),
      abort(abort),
      children(std::move(steps)) {
    while (conditions < children.size() && children[conditions]->IsCondition())
        ++conditions;
    // With Lower the conditions must outlive this node's own result, as the selector above asks
    // them after it has failed.
    keeps = Aborts(Abort::Lower);
    if (abort == Abort::None) return;
    for (std::size_t i = 0; i < conditions; ++i)
        children[i]->KeepConditions();
}

void StepsNode::KeepConditions() {
    keeps = true;
    for (std::size_t i = 0; i < conditions; ++i)
        children[i]->KeepConditions();
}

TreeResult StepsNode::Tick() {
    if (running && Aborts(Abort::Self) && current >= conditions && !PassConditions()) return Finish(decisive);
    if (running && decisive == TreeResult::Success) {
        // Earlier children come first in rank: the first that takes over replaces the running
        // child, and the loop below ticks it in this same tick.
        for (std::size_t i = 0; i < current; ++i) {
            auto* const earlier = dynamic_cast<StepsNode*>(children[i].get());
            if (!earlier || !earlier->TakesOver()) continue;
            children[current]->Stop();
            current = i;
        }
    }
    if (!running) {
        current = 0;
        passed = false;
    }
    running = true;
    for (; current < children.size(); ++current) {
        // Getting to the first child after the conditions means that none of them was decisive.
        passed |= current == conditions;
        const TreeResult result = children[current]->Tick();
        if (result == TreeResult::Running) return result;
        if (result == decisive) return Finish(result);
    }
    return Finish(decisive == TreeResult::Success ? TreeResult::Failure : TreeResult::Success);
}

void StepsNode::Stop() {
    running = passed = false;
    for (const auto& child : children)
        child->Stop();
}

bool StepsNode::PassConditions() {
    for (std::size_t i = 0; i < conditions; ++i)
        if (children[i]->Tick() == decisive) return passed = false;
    return passed = true;
}

// Takes over only when the conditions have just come true: if they held before, what they lead to may have
// failed, and would fail in every tick.
bool StepsNode::TakesOver() {
    if (!Aborts(Abort::Lower)) return false;
    const bool before = passed;
    // PassConditions comes first so that passed is refreshed even when it was true. If a chase
    // fails while its target is still there, passed stays true and nothing is taken over until the
    // target is lost and found again.
    if (!PassConditions() || before) return false;
    running = true;
    current = conditions;
    return true;
}

TreeResult StepsNode::Finish(TreeResult result) {
    running = false;
    // Leaves passed as it is, for TakesOver to compare with.
    for (std::size_t i = keeps ? conditions : 0; i < children.size(); ++i)
        children[i]->Stop();
    return result;
}

ParallelNode::ParallelNode(std::vector<std::unique_ptr<TreeNode>> branches)
    : children(std::move(branches)),
      done(children.size()) {}

TreeResult ParallelNode::Tick() {
    bool all = true;
    for (std::size_t i = 0; i < children.size(); ++i) {
        // A branch that has succeeded isn't ticked again, which would start it anew, until Stop
        // clears done.
        if (done[i]) continue;
        const TreeResult result = children[i]->Tick();
        if (result == TreeResult::Failure) {
            Stop();
            return result;
        }
        done[i] = result == TreeResult::Success;
        all = all && done[i];
    }
    if (!all) return TreeResult::Running;
    Stop();
    return TreeResult::Success;
}

void ParallelNode::Stop() {
    for (const auto& child : children)
        child->Stop();
    done.assign(children.size(), false);
}

TreeResult DecoratorNode::Tick() {
    const TreeResult result = child->Tick();
    if (result == TreeResult::Success) return forSuccess;
    return result == TreeResult::Failure ? forFailure : result;
}

// With ticks = 3 the child is asked in tick 1, its answer is repeated in ticks 2 and 3, and tick 4
// asks again. A repeated Running leaves the child without a tick.
TreeResult HoldNode::Tick() {
    if (left > 0) {
        if (patience->Tick() == TreeResult::Success) return answer;
        --left;
        if (left > 0) return answer;
    }
    left = ticks;
    return answer = child->Tick();
}

void HoldNode::Stop() {
    left = 0;
    patience->Stop();
    child->Stop();
}

} // namespace Engine

#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "engine/trees/TreeTask.h"

// What trees are made of between their root and their tasks.
namespace Engine {

class BehaviorTree;

class TreeNode {
public:
    virtual ~TreeNode() = default;
    // Begins anew after it has given a result or was stopped.
    virtual TreeResult Tick() = 0;
    // Ends every task below that has been started.
    virtual void Stop() = 0;
    virtual bool IsCondition() const { return false; }
    // From here on only Stop ends the conditions of this node, so that they can be asked again.
    virtual void KeepConditions() {}
};

class TaskNode : public TreeNode {
public:
    TaskNode(const BehaviorTree* tree, TreeTask& task, std::string name)
        : tree(tree),
          task(task),
          name(std::move(name)) {}
    TreeResult Tick() override;
    void Stop() override;
    bool IsCondition() const override { return dynamic_cast<TreeCondition*>(&task) != nullptr; }
    void KeepConditions() override { keeps = true; }

private:
    const BehaviorTree* tree; // none while a file is only checked
    TreeTask& task;
    std::string name;
    bool started = false, keeps = false;
};

// Runs its children one after another until one gives the decisive result: a sequence ends with the first
// failure, a selector with the first success.
class StepsNode : public TreeNode {
public:
    enum class Abort {
        None = 0,
        Self = 1,  // the conditions at its beginning are asked in every tick; a decisive answer ends it
        Lower = 2, // while the selector above runs a later child: takes over once they pass
        Both = 3
    };

    StepsNode(TreeResult decisive, Abort abort, std::vector<std::unique_ptr<TreeNode>> steps);
    TreeResult Tick() override;
    void Stop() override;
    bool IsCondition() const override { return conditions == children.size(); }
    void KeepConditions() override;

private:
    bool Aborts(Abort kind) const { return (static_cast<int>(abort) & static_cast<int>(kind)) != 0; }
    bool PassConditions();
    bool TakesOver();
    TreeResult Finish(TreeResult result);

    TreeResult decisive;
    Abort abort;
    std::vector<std::unique_ptr<TreeNode>> children;
    std::size_t conditions = 0; // how many children at the beginning are conditions
    std::size_t current = 0;
    bool running = false;
    bool passed = false; // the conditions, when they were last asked
    bool keeps = false;  // the conditions stay started when this node is done
};

// Runs all children in every tick. Fails with the first that fails, succeeds when all have.
class ParallelNode : public TreeNode {
public:
    explicit ParallelNode(std::vector<std::unique_ptr<TreeNode>> branches);
    TreeResult Tick() override;
    void Stop() override;

private:
    std::vector<std::unique_ptr<TreeNode>> children;
    std::vector<bool> done;
};

// Gives other results than its child. If it gives Running when the child has ended, the child begins anew in
// the next tick.
class DecoratorNode : public TreeNode {
public:
    DecoratorNode(TreeResult forSuccess, TreeResult forFailure, std::unique_ptr<TreeNode> child)
        : forSuccess(forSuccess),
          forFailure(forFailure),
          child(std::move(child)) {}
    TreeResult Tick() override;
    void Stop() override { child->Stop(); }
    bool IsCondition() const override { return forSuccess != TreeResult::Running && child->IsCondition(); }
    void KeepConditions() override { child->KeepConditions(); }

private:
    TreeResult forSuccess, forFailure;
    std::unique_ptr<TreeNode> child;
};

// Asks its child once in so many ticks and stays with the answer in between. Ticks in which the condition
// holds don't count.
class HoldNode : public TreeNode {
public:
    HoldNode(int ticks, std::unique_ptr<TreeNode> patience, std::unique_ptr<TreeNode> child)
        : ticks(ticks),
          patience(std::move(patience)),
          child(std::move(child)) {}
    TreeResult Tick() override;
    void Stop() override;

private:
    int ticks, left = 0;
    std::unique_ptr<TreeNode> patience, child;
    TreeResult answer = TreeResult::Failure;
};

} // namespace Engine

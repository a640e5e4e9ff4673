/*
 * Runs a tree for its component and lets tasks replace, disable or destroy it in mid-tick. While
 * ticking is set, the running instance is kept alive, and Tick does the postponed stopping or
 * freeing at its end.
 */
#include "engine/trees/BehaviorTree.h"

#include "engine/trees/TreeAsset.h"

namespace Engine {

BehaviorTree::BehaviorTree() = default;
BehaviorTree::~BehaviorTree() = default;

void BehaviorTree::SetTree(Ptr<TreeAsset> tree) {
    if (tree == asset) return;
    asset = std::move(tree);
    if (ticking && !former)
        former = std::move(instance); // its task is still at work
    else
        instance = nullptr;
}

void BehaviorTree::OnEnable() { GetWorld().Part<BehaviorTrees>().trees.emplace_back(this); }

void BehaviorTree::OnDisable() {
    std::erase(GetWorld().Part<BehaviorTrees>().trees, Ref<BehaviorTree>(this));
    if (instance && !ticking) instance->Stop();
}

void BehaviorTree::OnDestroy() {
    if (!ticking) instance = nullptr;
}

void BehaviorTree::Tick() {
    if (!asset) return;
    ticking = true;
    if (!instance) instance = asset->Instantiate(*this);
    TreeInstance* const present = instance.get();
    if (present) present->Tick();
    ticking = false;
    former = nullptr;
    if (IsDestroyed())
        instance = nullptr;
    else if (instance && !IsRunning())
        instance->Stop();
}

void BehaviorTrees::Tick() {
    // Walks a copy, because a tick can switch trees on or off and so change the list. Those
    // switched off earlier in the round are skipped; new ones wait for the next.
    for (const Ref<BehaviorTree>& tree : std::vector(trees))
        if (tree && tree->IsRunning()) tree->Tick();
}

void BehaviorTrees::Release() {
    for (const Ref<BehaviorTree>& tree : std::exchange(trees, {}))
        if (tree) tree->Destroy();
}

} // namespace Engine

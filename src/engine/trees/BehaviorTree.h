#pragma once

#include <memory>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/scene/World.h"

namespace Engine {

class TreeAsset;
class TreeInstance;

// Lets a behaviour tree act for its object while it is switched on. Switching it off ends the tasks that run;
// they keep their fields, and the tree begins again at its root when it is switched on.
class BehaviorTree : public Component {
public:
    BehaviorTree();
    ~BehaviorTree() override;

    const Ptr<TreeAsset>& Tree() const { return asset; }
    // Another tree takes the place of the present one. None leaves the object without.
    void SetTree(Ptr<TreeAsset> tree);

private:
    friend class BehaviorTrees;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Tick();

    Ptr<TreeAsset> asset;
    std::unique_ptr<TreeInstance> instance; // made in the first tick, when its object is complete
    std::unique_ptr<TreeInstance> former;   // replaced by one of its own tasks
    bool ticking = false;
};

// All trees of a world. They move only when somebody ticks them.
class BehaviorTrees : public WorldPart {
public:
    explicit BehaviorTrees(World&) {}

    // Ticks the trees that are switched on, in the order in which they came on.
    void Tick();
    // Takes every tree off its object.
    void Release();

private:
    friend class BehaviorTree;
    std::vector<Ref<BehaviorTree>> trees;
};

} // namespace Engine

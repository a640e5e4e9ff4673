#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/trees/TreeNodes.h"

namespace pugi {
class xml_document;
}

namespace Engine {

class BehaviorTree;

// One object's copy of a tree: its nodes, its tasks and, through them, its variables.
class TreeInstance {
public:
    ~TreeInstance();
    TreeResult Tick() { return root->Tick(); }
    void Stop() { root->Stop(); }

private:
    friend class TreeAsset;
    friend class TreeReader;
    const BehaviorTree* owner = nullptr;
    bool loaded = false;
    std::vector<std::unique_ptr<TreeTask>> tasks;
    std::unique_ptr<TreeNode> root;
};

// A tree as its file describes it:
//
//   <tree>
//     <object name="target"/>                      a variable: bool, int, float, vector or object
//     <float name="patience" value="5"/>
//     <selector>
//       <sequence abort="lower">
//         <task class="Tank.AI.Conditionals.CheckHasTarget" target="$target"/>   a field bound to a variable
//         <task class="Tank.AI.Actions.Chase" target="$target" interval="5"/>
//       </sequence>
//       <task class="Tank.AI.Actions.Patrol"/>
//     </selector>
//   </tree>
//
// Nodes: sequence and selector, with abort="self", "lower" or "both"; parallel; repeat, invert and succeed
// around one node; hold, with the number of its ticks, around a condition and one node. See TreeNodes.h.
// <include file="AI/Parts/Skills"/> stands for the content of a file with a <part>, whose tasks see the
// variables of the tree.
class TreeAsset {
public:
    // Throws std::invalid_argument that names the file and what in it can't be placed.
    TreeAsset(std::string_view text, std::string_view name);
    ~TreeAsset();

    // By its path under assets, without ".xml": "AI/BossBehavior". Each file is read once. None, with a line
    // in the log, when it is missing or faulty.
    static Ptr<TreeAsset> Find(std::string_view path);

    const std::string& Name() const { return name; }
    std::unique_ptr<TreeInstance> Instantiate(const BehaviorTree& owner) const;

private:
    std::string name;
    std::unique_ptr<pugi::xml_document> document;
};

} // namespace Engine

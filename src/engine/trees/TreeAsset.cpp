/*
 * Reads behaviour trees from XML and makes a separate instance for each owner. Find keeps one
 * asset per file; its constructor parses the text, puts included parts in place and reads the tree
 * once as a trial. Instantiate then reads the same document again with a new TreeReader, so tasks
 * and variables aren't shared between owners. After that it marks the instance as loaded and calls
 * OnLoad on its tasks, which the destructor answers with OnTreeDestroyed.
 */
#include "engine/trees/TreeAsset.h"

#include <map>
#include <stdexcept>

#include <pugixml.hpp>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Format.h"
#include "engine/reflect/Registry.h"
#include "engine/reflect/Types.h"
#include "engine/scene/World.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeVariable.h"

namespace Engine {

// Makes the nodes and tasks of one instance.
class TreeReader {
public:
    // A reader serves for one Read, which gives its instance away. It keeps only a view of the
    // file name, so the name must outlive it.
    TreeReader(std::string_view file, const BehaviorTree* owner) : file(file), owner(owner) {}

    std::unique_ptr<TreeInstance> Read(const pugi::xml_node& tree) {
        instance->owner = owner;
        if (std::string_view(tree.name()) != "tree") Refuse(tree, "is no <tree>");
        for (const pugi::xml_node& child : tree.children()) {
            // Children are taken in order, so a variable must stand before the node whose tasks
            // name it. Variables don't count as roots; of the other children there must be exactly
            // one.
            if (AddVariable(child)) continue;
            if (instance->root) Refuse(child, "is a second root");
            instance->root = ReadNode(child, false);
        }
        if (!instance->root) Refuse(tree, "has no node");
        return std::move(instance);
    }

private:
    using Nodes = std::vector<std::unique_ptr<TreeNode>>;

    // Never returns, and callers rely on that: many go on to use an iterator or pointer that is
    // valid only if the check before it passed.
    [[noreturn]] void Refuse(const pugi::xml_node& node, std::string_view why) const {
        throw std::invalid_argument(
            Format("{0}: <{1}> at character {2} {3}", file, node.name(), node.offset_debug(), why));
    }

    static void Parse(TreeValue& value, std::string_view text) {
        // The visit writes into the alternative that the value already holds, so parsing changes
        // the content but not the kind.
        std::visit(
            [&](auto& content) {
                Reflect::Parse(Reflect::typeOf<std::remove_reference_t<decltype(content)>>, &content, text);
            },
            value);
    }

    // Gives false for an element that is no variable, so that Read can treat it as a node. The
    // element's name picks the kind and a default, such as 0 for "int", which stands when there is
    // no value attribute.
    bool AddVariable(const pugi::xml_node& node) {
        static const std::map<std::string_view, TreeValue> kinds{
            {"bool", false}, {"int", 0}, {"float", 0.0f}, {"vector", Vector3(0)}, {"object", Ref<Object>()}};
        const auto kind = kinds.find(node.name());
        if (kind == kinds.end()) return false;
        auto value = std::make_shared<TreeValue>(kind->second);
        try {
            if (const pugi::xml_attribute start = node.attribute("value")) Parse(*value, start.value());
        } catch (const Reflect::ReflectError& error) {
            Refuse(node, error.what());
        }
        const std::string name = node.attribute("name").value();
        if (name.empty()) Refuse(node, "has no name");
        if (!variables.emplace(name, std::move(value)).second) Refuse(node, "has a name that is taken");
        return true;
    }

    // Turns an element and everything below it into nodes, depth first. inSelector tells whether
    // the direct parent is a selector, which only the check of the abort attribute needs; the
    // other kinds of parent pass false.
    std::unique_ptr<TreeNode> ReadNode(const pugi::xml_node& node, bool inSelector) {
        const std::string_view kind = node.name();
        if (kind == "task") return ReadTask(node);
        if (kind == "sequence" || kind == "selector") {
            const bool selects = kind == "selector";
            const StepsNode::Abort abort = ReadAbort(node, inSelector);
            return std::make_unique<StepsNode>(selects ? TreeResult::Success : TreeResult::Failure, abort,
                                               ReadChildren(node, selects));
        }
        if (kind == "parallel") return std::make_unique<ParallelNode>(ReadChildren(node, false));
        if (kind == "hold") return ReadHold(node);

        struct Decorator {
            TreeResult forSuccess, forFailure;
        };
        // The result to report for a child's success, then for its failure: repeat reports Running
        // for both, invert swaps them, and succeed turns both into Success.
        static const std::map<std::string_view, Decorator> decorators{
            {"repeat", {TreeResult::Running, TreeResult::Running}},
            {"invert", {TreeResult::Failure, TreeResult::Success}},
            {"succeed", {TreeResult::Success, TreeResult::Success}}};
        const auto decorator = decorators.find(kind);
        if (decorator == decorators.end()) Refuse(node, "is not known");
        return std::make_unique<DecoratorNode>(decorator->second.forSuccess, decorator->second.forFailure,
                                               ReadOnlyChild(node));
    }

    std::unique_ptr<TreeNode> ReadHold(const pugi::xml_node& node) {
        // A missing attribute or one that isn't a number reads as 0, so the check below refuses it
        // too.
        const int ticks = node.attribute("ticks").as_int();
        if (ticks < 1) Refuse(node, "needs its ticks");
        Nodes children = ReadChildren(node, false);
        // The order counts: the condition comes first, then the node that it holds.
        if (children.size() != 2 || !children[0]->IsCondition())
            Refuse(node, "must hold a condition and one node");
        return std::make_unique<HoldNode>(ticks, std::move(children[0]), std::move(children[1]));
    }

    std::unique_ptr<TreeNode> ReadOnlyChild(const pugi::xml_node& node) {
        Nodes children = ReadChildren(node, false);
        if (children.size() != 1) Refuse(node, "must hold one node");
        return std::move(children[0]);
    }

    // Keeps the children in document order and refuses an empty element, so the nodes built from
    // this list have at least one child.
    Nodes ReadChildren(const pugi::xml_node& node, bool inSelector) {
        Nodes children;
        for (const pugi::xml_node& child : node.children())
            children.push_back(ReadNode(child, inSelector));
        if (children.empty()) Refuse(node, "is empty");
        return children;
    }

    StepsNode::Abort ReadAbort(const pugi::xml_node& node, bool inSelector) const {
        using enum StepsNode::Abort;
        static const std::map<std::string_view, StepsNode::Abort> aborts{
            {"", None}, {"self", Self}, {"lower", Lower}, {"both", Both}};
        // Without the attribute the value is empty text, which the table maps to None.
        const auto abort = aborts.find(node.attribute("abort").value());
        if (abort == aborts.end()) Refuse(node, "has an unknown abort");
        // "lower" and "both" are refused unless the parent is a selector; "self" can stand
        // anywhere. A sequence with "lower" directly below a repeat is therefore a fault, even if
        // a selector stands further up.
        if (!inSelector && (abort->second == Lower || abort->second == Both))
            Refuse(node, "can take over only inside a selector");
        return abort->second;
    }

    std::unique_ptr<TreeNode> ReadTask(const pugi::xml_node& node) {
        const std::string name = node.attribute("class").value();
        const Reflect::Class* const type = Reflect::FindClass(name);
        const Reflect::Class* const base = Reflect::FindClass(typeid(TreeTask));
        // Checked before Create, so that no object is made of a class that isn't a task.
        if (!type || !type->IsA(*base)) Refuse(node, Format("asks for \"{0}\", which is no task", name));
        void* made = nullptr;
        try {
            made = type->Create();
        } catch (const Reflect::ReflectError& error) {
            Refuse(node, error.what());
        }
        // The address of the TreeTask part can differ from that of the whole object, so the cast
        // goes through the registry. SetField still gets the original pointer, which belongs to
        // the concrete class.
        auto& task = *static_cast<TreeTask*>(type->Cast(made, *base));
        // The instance takes the task before its fields are set, so a refused attribute doesn't
        // leave it without a holder.
        instance->tasks.emplace_back(&task);
        for (const pugi::xml_attribute& attribute : node.attributes())
            if (std::string_view(attribute.name()) != "class") SetField(node, attribute, *type, made);
        return std::make_unique<TaskNode>(owner, task, name);
    }

    // Writes an attribute into the field of the same name. A plain field takes a value only. A
    // TreeVariable takes either a value, parsed into the one it has, or "$name", which makes it
    // share the declared variable.
    void SetField(const pugi::xml_node& node, const pugi::xml_attribute& attribute,
                  const Reflect::Class& type, void* task) {
        const Reflect::Field* const field = type.FindField(attribute.name());
        if (!field) Refuse(node, Format("sets {0}, which {1} doesn't have", attribute.name(), type.name));
        void* const at = field->In(type.Cast(task, *field->owner));
        const Reflect::Class* const kind = field->type->FindClass();
        const Reflect::Class* const variableClass = Reflect::FindClass(typeid(TreeVariable));
        const bool takesVariable =
            field->type->kind == Reflect::Kind::Object && kind && kind->IsA(*variableClass);
        const std::string_view text = attribute.value();
        const bool namesVariable = text.starts_with('$');
        try {
            if (!takesVariable) {
                // Any text that begins with $ counts as a variable's name, so a plain text field
                // can't hold such a value.
                if (namesVariable)
                    Refuse(node, Format("binds {0}, which takes values only", attribute.name()));
                return Reflect::Parse(*field->type, at, text);
            }
            auto& variable = *static_cast<TreeVariable*>(kind->Cast(at, *variableClass));
            variable.bound = true;
            if (!namesVariable) return Parse(*variable.value, text);
            const auto found = variables.find(text.substr(1));
            // The kinds must match exactly, as there is no conversion: "$speed" declared as a
            // float can't be bound to a field that holds an int.
            if (found == variables.end() || found->second->index() != variable.value->index())
                Refuse(node,
                       Format("binds {0} to {1}, which is no variable of its kind", attribute.name(), text));
            // Replaces the pointer, not the content, so tasks that name the same variable see each
            // other's changes.
            variable.value = found->second;
        } catch (const Reflect::ReflectError& error) {
            Refuse(node, Format("can't set {0}: {1}", attribute.name(), error.what()));
        }
    }

    std::string_view file;
    const BehaviorTree* owner;
    std::unique_ptr<TreeInstance> instance = std::make_unique<TreeInstance>();
    // Needed only while reading; afterwards the tasks bound to a value keep it alive.
    std::map<std::string, std::shared_ptr<TreeValue>, std::less<>> variables;
};

namespace {

// Puts what a file holds in the place of each <include file="AI/Parts/Skills"/>.
void Include(const pugi::xml_node& node, std::string_view name) {
    for (pugi::xml_node child = node.first_child(); child;) {
        const pugi::xml_node include = child;
        // Steps on before the include is removed, since a removed node has no next sibling to go
        // to.
        child = child.next_sibling();
        if (std::string_view(include.name()) != "include") {
            Include(include, name);
            continue;
        }
        const std::filesystem::path file =
            Files::Asset(std::string(include.attribute("file").value()) + ".xml");
        const std::optional<std::string> text = Files::Read(file);
        pugi::xml_document part;
        if (!text || !part.load_buffer(text->data(), text->size()) ||
            std::string_view(part.document_element().name()) != "part")
            throw std::invalid_argument(Format("{0}: {1} is no <part>", name, file.string()));
        // The part's own includes are resolved before it is copied, so the walk needn't visit the
        // copied nodes.
        Include(part.document_element(), file.string());
        // Each copy goes directly before the include, which keeps the part's order. A part with
        // two tasks inside a sequence becomes two steps of it.
        for (const pugi::xml_node& each : part.document_element().children())
            include.parent().insert_copy_before(each, include);
        include.parent().remove_child(include);
    }
}

} // namespace

TreeInstance::~TreeInstance() {
    // An instance from the trial read, or from one that failed, never had its OnLoad and may have
    // no owner, so it gets no hooks. For the others Stop comes first, so that the tree is stopped
    // before its tasks hear of its end.
    if (!loaded) return;
    Stop();
    for (const auto& task : tasks)
        World::Guard(*owner, "OnTreeDestroyed", [&] { task->OnTreeDestroyed(); });
}

// Throws std::invalid_argument when the text, an included part or the tree itself has a fault, so
// an asset that exists has passed a full read. The includes are replaced in the document itself,
// and later instances don't read the part files again.
TreeAsset::TreeAsset(std::string_view text, std::string_view name)
    : name(name),
      document(std::make_unique<pugi::xml_document>()) {
    const pugi::xml_parse_result result = document->load_buffer(text.data(), text.size());
    if (!result)
        throw std::invalid_argument(
            Format("{0}: {1} at character {2}", name, result.description(), result.offset));
    Include(*document, name);
    // The result is dropped at once; it has no owner and isn't marked as loaded, so its tasks get
    // no hooks.
    TreeReader(name, nullptr).Read(document->document_element()); // every fault shows here, none in a battle
}

TreeAsset::~TreeAsset() = default;

// A tree that was read stays known for the rest of the run. Missing or faulty files aren't
// remembered: they give none, and each further call reads and logs them again.
Ptr<TreeAsset> TreeAsset::Find(std::string_view path) {
    static std::map<std::filesystem::path, Ptr<TreeAsset>> known;
    const std::filesystem::path file = Files::Asset(std::string(path) + ".xml");
    if (const auto found = known.find(file); found != known.end()) return found->second;
    const std::optional<std::string> text = Files::Read(file);
    try {
        // The right side is evaluated first, so a constructor that throws leaves no empty entry
        // among the known trees.
        if (text) return known[file] = MakePtr<TreeAsset>(*text, file.string());
        EngineLog::Error("there is no behaviour tree {0}", file.string());
    } catch (const std::invalid_argument& error) {
        EngineLog::Error("a behaviour tree is left out: {0}", error.what());
    }
    return nullptr;
}

std::unique_ptr<TreeInstance> TreeAsset::Instantiate(const BehaviorTree& owner) const {
    std::unique_ptr<TreeInstance> made = TreeReader(name, &owner).Read(document->document_element());
    // Set before the first OnLoad, so from here on the destructor stops the tree and tells the
    // tasks.
    made->loaded = true;
    for (const auto& task : made->tasks) {
        // All tasks and nodes exist by now, but a task gets its object only just before its own
        // OnLoad; those later in the list don't have theirs yet.
        task->object = owner.GetObject();
        World::Guard(owner, "OnLoad", [&] { task->OnLoad(); });
    }
    return made;
}

} // namespace Engine

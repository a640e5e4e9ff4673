#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/templates/Blueprint.h"
#include "engine/templates/Library.h"

namespace pugi {
class xml_node;
}

namespace Engine {

// Turns a layout file into a blueprint: puts in the styles and the other files that it uses, finds the
// members that its attributes mean, and tries every value.
class LayoutReader {
public:
    static std::shared_ptr<const Blueprint> Read(const std::shared_ptr<LayoutFile>& file);

private:
    struct Given {
        std::string text;
        int scope = 0;
    };
    using Attributes = OrderedMap<std::string, Given>;
    // Where an element stands: its file, the scope of its ids and the attributes that {name} means in it.
    struct Place {
        std::shared_ptr<LayoutFile> file;
        int scope = 0;
        const Attributes* parameters = nullptr;
        struct Contents* contents = nullptr; // what <children/> stands for
    };

    // Where a component is written. If it stands inside a <use>, it changes the used root's component of the
    // same class, if there is one.
    enum class Origin { Style, Own, Use };

    explicit LayoutReader(Blueprint& plan) : plan(plan) {}

    void ReadRoots(const std::shared_ptr<LayoutFile>& file);
    void ReadObject(const pugi::xml_node& node, const Place& place, int parent, const Attributes& outer);
    void ReadUse(const pugi::xml_node& node, const Place& place, int parent, const Attributes& outer);
    void ReadChildren(const pugi::xml_node& node, const Place& place, int parent);
    void ReadComponent(const pugi::xml_node& node, const Place& place, int object, Origin origin);
    bool ReadText(std::string_view text, const Place& place, Given& given) const;
    Attributes ReadAttributes(const pugi::xml_node& node, const Place& place) const;
    // The styles of an element, those that others build on first.
    using Styles = std::vector<std::shared_ptr<const Style>>;
    void AddStyles(std::string_view names, Styles& styles, int depth);

    void SetAttribute(int object, const std::string& name, const Given& given);
    void SetField(int object, ComponentPlan& component, std::string_view name, const Given& given);
    std::vector<FieldPlan> ReadRecord(int object, const ComponentPlan& component, const Reflect::Type& list,
                                      const pugi::xml_node& node, const Place& place);

    void Check();
    void FindMethod(int object, CallPlan& call) const;
    void FindUnset(int object, const ComponentPlan& component);
    int NewScope();
    std::string PlaceOf(const std::string& where) const;
    void Fault(const std::string& where, const std::string& text);
    void Fault(int object, const ComponentPlan* component, std::string_view member, std::string_view text);

    Blueprint& plan;
    std::vector<std::shared_ptr<const Style>> local; // styles of the files being read
    std::vector<std::string> open;                   // files being read, the first is the layout itself
    int depth = 0;
};

} // namespace Engine

/*
 * Builds the plan of a layout by walking its XML from the root down. ReadObject adds an object,
 * merges the attributes of its styles with its own, and reads components and then children;
 * ReadUse does the same with the root of another file. An object is stored before its children, so
 * a parent's index is below theirs. On the way down, "local" holds the styles in sight, "open" the
 * files being read and "depth" the nesting. Ordinary faults are noted and reading goes on, while
 * TooMuch ends it. Check runs last, on the finished plan.
 */
#include "engine/templates/LayoutReader.h"

#include <algorithm>
#include <cctype>

#include <pugixml.hpp>

#include "engine/reflect/Registry.h"
#include "engine/scene/Component.h"
#include "engine/templates/Written.h"
#include "engine/ui/Event.h"
#include "engine/ui/Shortcut.h"
#include "engine/ui/Text.h"

namespace Engine {

namespace {

// Limits both the nesting of objects and the chain of styles that build on each other.
constexpr int kDeepest = 100;
constexpr std::size_t kMostObjects = 20000;
// Caps what Fault adds. The faults of the library and the text of a TooMuch are put in by Read
// itself and don't depend on it.
constexpr std::size_t kMostFaults = 100;

// Thrown to give a file up.
struct TooMuch {
    // The complete message with its place, as Read adds it without calling PlaceOf.
    std::string text;
};

std::string_view ShortName(const Reflect::Class& type) {
    return type.name.substr(type.name.rfind('.') + 1); // npos + 1 is 0
}

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
    return std::ranges::find(names, name) != names.end();
}

} // namespace

// What an element with a style has inside, kept until the style says where it goes.
struct Contents {
    pugi::xml_node node;
    // Place is a private type of LayoutReader and can't be named here, so ReadChildren casts the
    // pointer back. It points to the place that ReadObject was given, which outlives this struct.
    const void* place; // LayoutReader::Place
    // Tells ReadChildren to refuse a second place for the contents, and ReadObject whether it
    // still has to read them itself.
    bool used = false;
};

// Hands back a blueprint even for a broken file; what went wrong is in its faults. After a TooMuch
// its objects are cleared, so a half-read layout isn't mistaken for a whole one.
std::shared_ptr<const Blueprint> LayoutReader::Read(const std::shared_ptr<LayoutFile>& file) {
    auto plan = std::make_shared<Blueprint>();
    const std::string& path = file->path;
    // "UI/Shop.xml" gives "Shop". Without a slash, npos + 1 is 0 and the name begins at the start.
    const std::size_t start = path.rfind('/') + 1;
    plan->name = path.substr(start, path.rfind('.') - start);
    LayoutReader reader(*plan);
    for (const std::string& fault : Library::Current().Faults())
        plan->faults.push_back(fault);
    try {
        reader.ReadRoots(file);
        reader.Check();
    } catch (const TooMuch& error) {
        plan->objects.clear();
        plan->faults.push_back(error.text);
    }
    return plan;
}

// A scope maps ids to indices of objects. Each use of a file and each element with styles gets a
// new one, so a template can be used twice in a layout without its ids clashing.
int LayoutReader::NewScope() {
    plan.scopes.emplace_back();
    return static_cast<int>(plan.scopes.size()) - 1;
}

// A fault in a style or another file is reported for the layout that uses it.
std::string LayoutReader::PlaceOf(const std::string& where) const {
    // Needs "open" to have its first entry, which ReadRoots puts in before anything can call Fault
    // and which stays there for Check. A fault at "Styles/Base.xml:12" becomes "UI/Shop.xml, from
    // Styles/Base.xml:12".
    const std::string& file = open.front();
    return where.starts_with(file) ? where : file + ", from " + where;
}

void LayoutReader::Fault(const std::string& where, const std::string& text) {
    if (plan.faults.size() < kMostFaults) plan.faults.push_back(PlaceOf(where) + ": " + text);
}

void LayoutReader::Fault(int object, const ComponentPlan* component, std::string_view member,
                         std::string_view text) {
    // Puts together the object's path, "(Engine.Text)" for the component, ", size" for the member
    // and then the text. The component and the member may be left out.
    std::string line = plan.PathOf(object);
    if (component) line.append(" (").append(component->type->name).append(")");
    if (!member.empty()) line.append(", ").append(member);
    Fault(plan.objects[static_cast<std::size_t>(object)].where, line.append(": ").append(text));
}

// --- Elements ---

void LayoutReader::ReadRoots(const std::shared_ptr<LayoutFile>& file) {
    // A file with a fault may have no root to read, so it is given up before the document is
    // touched.
    if (!file->fault.empty()) throw TooMuch{file->fault};
    const pugi::xml_node root = file->document->document_element();
    const Place place{file, NewScope()};
    open.push_back(file->path);
    // A scene is no object itself: its children become roots, and there may be several. Any other
    // root element is one object.
    if (root.name() == std::string_view("scene"))
        ReadChildren(root, place, -1);
    else
        ReadObject(root, place, -1, {});
}

void LayoutReader::ReadChildren(const pugi::xml_node& node, const Place& place, int parent) {
    // "local" works as a stack. The styles are put on it before the other children are read, so a
    // style can be used above the line that defines it, and they are taken off again at the end.
    const std::size_t known = local.size();
    for (const pugi::xml_node child : node.children("style"))
        local.push_back(Style::Read(place.file, child));
    for (const pugi::xml_node child : node.children()) {
        const std::string_view tag = child.name();
        // Components are read by ReadObject and ReadUse, which know the object that they belong
        // to.
        if (IsOneOf(tag, {"style", "component"})) continue;
        Given condition;
        // Leaves the element out when the condition is empty or is a parameter that nobody gave.
        // Another text keeps it, even "false". As this comes before the tags are told apart, it
        // works for uses and for the place of the contents, too.
        if (const pugi::xml_attribute wanted = child.attribute("if"))
            if (!ReadText(wanted.value(), place, condition) || condition.text.empty()) continue;
        if (child.type() != pugi::node_element) {
            Fault(place.file->Where(child), "a text can't stand here");
        } else if (tag == "children") {
            Contents* const contents = place.contents;
            if (!contents || contents->used) {
                Fault(place.file->Where(child), "<children/> stands once in a style, and nowhere else");
                continue;
            }
            contents->used = true;
            // The contents are read with the place of whoever wrote them, so their ids and
            // parameters keep their meaning, but they hang below the style's object.
            ReadChildren(contents->node, *static_cast<const Place*>(contents->place), parent);
        } else {
            ReadObject(child, place, parent, {});
        }
    }
    local.resize(known);
}

// Fills in the parameters of a style. False when the text is a parameter that nobody gave.
bool LayoutReader::ReadText(std::string_view text, const Place& place, Given& given) const {
    given = {std::string(text), place.scope};
    // Outside a style there is nothing to fill in, and braces stay as they are.
    if (!place.parameters) return true;
    std::size_t at = 0;
    // With item = "Sword", "Buy {item} {0}" becomes "Buy Sword {0}": the brace at 4 is replaced
    // and the search goes on at 9, behind the new text, so braces inside a value aren't filled in
    // again. "{0}" begins with no letter and is stepped over.
    while ((at = given.text.find('{', at)) != std::string::npos) {
        const std::size_t end = given.text.find('}', at);
        if (end == std::string::npos) break;
        const std::string name = given.text.substr(at + 1, end - at - 1);
        if (name.empty() || !std::isalpha(static_cast<unsigned char>(name.front()))) {
            at = end;
            continue;
        }
        const Given* value = place.parameters->Find(name);
        if (at == 0 && end + 1 == given.text.size()) { // keeps the scope of whoever wrote it
            if (!value) return false;
            given = *value;
            return true;
        }
        // Inside a longer text, a parameter that nobody gave becomes nothing, whereas one that is
        // the whole text makes the result false.
        given.text.replace(at, end + 1 - at, value ? value->text : "");
        at += value ? value->text.size() : 0;
    }
    return true;
}

LayoutReader::Attributes LayoutReader::ReadAttributes(const pugi::xml_node& node, const Place& place) const {
    Attributes found;
    for (const pugi::xml_attribute& attribute : node.attributes()) {
        Given given;
        if (attribute.name() == std::string_view("if")) continue;
        // An attribute whose parameter nobody gave is left out altogether rather than set to "",
        // so it doesn't cover a value from elsewhere.
        if (ReadText(attribute.value(), place, given)) found.Set(attribute.name(), std::move(given));
    }
    return found;
}

void LayoutReader::AddStyles(std::string_view names, Styles& styles, int steps) {
    for (const std::string_view name : Written::Words(names)) {
        // Searches from the back, so the innermost style of a name hides those further out, and a
        // style of the layout hides the library's.
        const auto own = std::ranges::find(local.rbegin(), local.rend(), name, &Style::name);
        const std::shared_ptr<const Style> style =
            own != local.rend() ? *own : Library::Current().FindStyle(name);
        if (!style) throw std::invalid_argument("there is no style " + std::string(name));
        // Styles that build on each other in a circle would recurse without end; the chain is cut
        // after kDeepest steps.
        if (steps > kDeepest)
            throw std::invalid_argument("the style " + std::string(name) + " builds on itself");
        // What a style builds on goes in before it, so that its own attributes can win when
        // ReadObject lays them over each other. If "big" has the style "base", the list is base,
        // big. A style reached twice keeps its first position.
        AddStyles(style->node->attribute("style").value(), styles, steps + 1);
        if (std::ranges::find(styles, style) == styles.end()) styles.push_back(style);
    }
}

// "outer" are the attributes that the user of this file gives its root.
void LayoutReader::ReadObject(const pugi::xml_node& node, const Place& place, int parent,
                              const Attributes& outer) {
    if (node.name() == std::string_view("use")) return ReadUse(node, place, parent, outer);
    // This also ends a style that contains an element of the same style, which would otherwise go
    // on forever.
    if (depth >= kDeepest)
        throw TooMuch{place.file->Where(node) + ": objects lie more than " + std::to_string(kDeepest) +
                      " deep"};
    if (plan.objects.size() >= kMostObjects)
        throw TooMuch{place.file->Where(node) + ": there are more than " + std::to_string(kMostObjects) +
                      " objects"};

    const std::string tag = node.name();
    const Attributes own = ReadAttributes(node, place);
    // Any other tag is the name of a style. It is added before those of the "style" attribute, so
    // the latter win.
    const bool isPlain = tag == "object" || tag == "node";
    Styles styles;
    try {
        if (!isPlain) AddStyles(tag, styles, 0);
        if (const Given* names = own.Find("style")) AddStyles(names->text, styles, 0);
    } catch (const std::invalid_argument& error) {
        // The object is still made, with the styles that were found before the fault, so its
        // children are read and checked as well.
        Fault(place.file->Where(node), "<" + tag + ">: " + error.what());
    }

    // The styles' ids are seen in the styles only.
    const int inside = styles.empty() ? place.scope : NewScope();
    // For the root element of a file, notes which scope its styles got beside the scope of the
    // file.
    if (inside != place.scope && node == place.file->document->document_element())
        plan.outerScopes[place.scope] = inside;
    // Lays the attributes over each other, the later ones winning: styles in their order, then the
    // element, then the user of the file. A style with label="Buy" so gives a default, which
    // label="Sell" on the element replaces. The name of a style is taken out, as it doesn't name
    // the object.
    Attributes all;
    for (const auto& style : styles)
        for (const pugi::xml_attribute& attribute : style->node->attributes())
            all.Set(attribute.name(), {attribute.value(), inside});
    all.Erase("name");
    for (const Attributes* given : {&own, &outer})
        for (const auto& [name, value] : *given)
            all.Set(name, value);

    const int object = static_cast<int>(plan.objects.size());
    // This reference is good until the next object is added, so it must not be used once children
    // are being read.
    ObjectPlan& made = plan.objects.emplace_back();
    made.parent = parent;
    made.where = place.file->Where(node);
    made.hasRectangle = tag != "node";
    // The id goes into the scope of whoever wrote it, which may not be that of this element when
    // it came through a parameter. An id from outside isn't entered here, as ReadUse has done it
    // in the user's scope.
    const Given* const id = own.Find("id");
    made.name = tag;
    // The last one that is given wins, so a name beats an id and the user of the file beats the
    // file. Without any of them the tag is the name.
    for (const Given* name : {id, own.Find("name"), outer.Find("id"), outer.Find("name")})
        if (name) made.name = name->text;
    if (id && !plan.scopes[static_cast<std::size_t>(id->scope)].emplace(id->text, object).second)
        Fault(object, nullptr, "id", "there are two objects called #" + id->text);

    std::set<std::string, std::less<>> parameters;
    std::vector<Place> places;
    for (const auto& style : styles) {
        parameters.insert(style->parameters.begin(), style->parameters.end());
        // The place points to "all", which must not change from here on, as the style's parameters
        // are looked up in it while components and children are read.
        places.push_back({style->file, inside, &all});
        for (const pugi::xml_node component : style->node->children("component"))
            ReadComponent(component, places.back(), object, Origin::Style);
    }
    // Has to follow the styles' components, because SetAttribute looks for the field in them. An
    // attribute that is a parameter of a style is left out here: it is meant for the style's
    // inside.
    for (const auto& [attribute, given] : all)
        if (!IsOneOf(attribute, {"id", "name", "style"}) && !parameters.contains(attribute))
            SetAttribute(object, attribute, given);
    for (const pugi::xml_node component : node.children("component"))
        ReadComponent(component, place, object, Origin::Own);

    ++depth;
    Contents contents{node, &place};
    // "places" no longer grows, so references to its elements stay good during the recursion. The
    // styles share one Contents, so the contents land in the first place that is reached.
    for (std::size_t i = 0; i < styles.size(); ++i) {
        places[i].contents = &contents;
        ReadChildren(*styles[i]->node, places[i], object);
    }
    // When no style says where the contents go, they follow the styles' own children.
    if (!contents.used) ReadChildren(node, place, object);
    --depth;
}

void LayoutReader::ReadUse(const pugi::xml_node& node, const Place& place, int parent,
                           const Attributes& outer) {
    Attributes given = ReadAttributes(node, place);
    const Given* const path = given.Find("template");
    const std::shared_ptr<LayoutFile> file = path ? Library::Current().FindFile(path->text) : nullptr;
    const std::string where = place.file->Where(node);
    if (!file)
        return Fault(where, "<use>: there is no template " + (path ? path->text : std::string("named")));
    // Without this, a file that uses itself, directly or through others, would be read over and
    // over.
    if (std::ranges::find(open, file->path) != open.end())
        throw TooMuch{where + ": " + file->path + " contains itself"};
    if (!file->fault.empty()) return Fault(where, file->fault);

    // The object isn't there yet. The root of the used file is made next and takes this index.
    if (const Given* id = given.Find("id"))
        if (!plan.scopes[static_cast<std::size_t>(id->scope)]
                 .emplace(id->text, static_cast<int>(plan.objects.size()))
                 .second)
            Fault(where, "there are two objects called #" + id->text);
    // Matters when this use is itself the root of a used file: what that file's user gives wins
    // over what is written here.
    for (const auto& [name, value] : outer)
        given.Set(name, value);
    given.Erase("template");
    open.push_back(file->path);
    const Place inner{file, NewScope()};
    const int root = static_cast<int>(plan.objects.size());
    ReadObject(file->document->document_element(), inner, parent, given);
    // Has to happen before the children below are read. They belong to the user's file and may use
    // the same template again.
    open.pop_back();
    // A root that is itself a use may have failed and made nothing. Then there is no object for
    // the components and children.
    if (root == static_cast<int>(plan.objects.size())) return; // its fault has been reported

    for (const pugi::xml_node component : node.children("component"))
        ReadComponent(component, place, root, Origin::Use);
    ++depth;
    ReadChildren(node, place, root);
    --depth;
}

// --- Components and fields ---

void LayoutReader::ReadComponent(const pugi::xml_node& node, const Place& place, int object, Origin origin) {
    const std::string name = node.attribute("class").value();
    const Reflect::Class* type = Reflect::FindClass(name);
    // A short name is tried as it is and then in the engine's namespace: "Text" finds
    // "Engine.Text".
    if (!type && name.find('.') == std::string::npos) type = Reflect::FindClass("Engine." + name);
    static const Reflect::Class* const base = Reflect::FindClass(typeid(Component));
    if (!type || !type->IsA(*base) || type->isAbstract || !type->create) {
        Fault(object, nullptr, name,
              !type               ? "there is no such class"
              : !type->IsA(*base) ? "this class is no component"
                                  : "no component can be made of this class");
        return;
    }
    std::vector<ComponentPlan>& components = plan.objects[static_cast<std::size_t>(object)].components;
    // Only a use changes a component that is there already. In a style or an element a second
    // component of the same class is added beside the first.
    const auto same =
        origin == Origin::Use ? std::ranges::find(components, type, &ComponentPlan::type) : components.end();
    ComponentPlan& component =
        same != components.end()
            ? *same
            : components.emplace_back(ComponentPlan{.type = type, .isOwn = origin != Origin::Style});
    for (const auto& [attribute, given] : ReadAttributes(node, place)) {
        if (attribute == "class") continue;
        // Any text but "false" and "0" switches the component on, even an empty one.
        if (attribute == "enabled")
            component.enabled = given.text != "false" && given.text != "0";
        else
            SetField(object, component, attribute, given);
    }
    // Lists of records, or of texts with commas, are written as elements. They replace what a used file has.
    std::erase_if(component.fields,
                  [&](const FieldPlan& known) { return node.child(std::string(known.field->name).c_str()); });
    for (const pugi::xml_node child : node.children()) {
        const Reflect::Field* field = type->FindField(child.name());
        if (!field || field->IsStatic()) {
            Fault(object, &component, child.name(), "there is no such field");
            continue;
        }
        // Elements of the same name share one plan, and each adds a record: three of them make a
        // list of three.
        auto written = std::ranges::find(component.fields, field, &FieldPlan::field);
        if (written == component.fields.end()) written = component.fields.insert(written, {.field = field});
        written->records.push_back(ReadRecord(object, component, *field->type, child, place));
    }
}

std::vector<FieldPlan> LayoutReader::ReadRecord(int object, const ComponentPlan& component,
                                                const Reflect::Type& list, const pugi::xml_node& node,
                                                const Place& place) {
    // Takes a list by the type of its elements and another type as it is, so that it can call
    // itself for fields that are records.
    const Reflect::Type& element = list.kind == Reflect::Kind::List ? *list.element : list;
    const Reflect::Class* const type = element.FindClass();
    std::vector<FieldPlan> fields;
    // Without attributes on the element or on its first child, it is taken as plain text. The
    // result is one plan without a field, or none if the text is a parameter that nobody gave.
    if (!node.first_attribute() && !node.first_child().first_attribute()) {
        Given given;
        if (ReadText(node.child_value(), place, given))
            fields.push_back({.text = given.text, .scope = given.scope});
        return fields;
    }
    // Looks a field up and reports it when missing. If the type has no class, that goes for every
    // name.
    const auto find = [&](std::string_view name) {
        const Reflect::Field* field = type ? type->FindField(name) : nullptr;
        if (!field)
            Fault(object, &component, std::string(node.name()) + "." + std::string(name),
                  "there is no such field");
        return field;
    };
    for (const auto& [name, given] : ReadAttributes(node, place))
        if (const Reflect::Field* field = find(name))
            fields.push_back({.field = field, .text = given.text, .scope = given.scope});
    for (const pugi::xml_node child : node.children()) {
        const Reflect::Field* field = find(child.name());
        if (!field) continue;
        auto written = std::ranges::find(fields, field, &FieldPlan::field);
        if (written == fields.end()) written = fields.insert(written, {.field = field});
        written->records.push_back(ReadRecord(object, component, *field->type, child, place));
    }
    return fields;
}

void LayoutReader::SetField(int object, ComponentPlan& component, std::string_view name, const Given& given) {
    const Reflect::Field* const field = component.type->FindField(name);
    static const Reflect::Class* const base = Reflect::FindClass(typeid(Component));
    // Besides static and constant fields, this refuses those that Component or a base of it
    // declares.
    if (!field || field->IsStatic() || field->isConst || base->IsA(*field->owner))
        return Fault(object, &component, name, "there is no such field");
    if (const Reflect::Class* type = field->type->FindClass();
        type && field->type->kind == Reflect::Kind::Object && *type->exact == typeid(Event)) {
        // New text replaces the calls that are there, so an element can override the event of its
        // style, and an empty text leaves no call. "A.Open; B.Close" makes two.
        std::erase_if(component.calls, [&](const CallPlan& call) { return call.event == field; });
        for (const std::string_view call : Written::Parts(given.text, ';'))
            if (!call.empty())
                component.calls.push_back({.event = field, .text = std::string(call), .scope = given.scope});
        return;
    }
    const bool isPhrase = *field->owner->exact == typeid(Text) && field->name == "text";
    FieldPlan value{.field = field, .text = given.text, .scope = given.scope, .isPhrase = isPhrase};
    // A field has one plan at most. A later value takes its place together with its records, so
    // what is set last wins.
    const auto written = std::ranges::find(component.fields, field, &FieldPlan::field);
    if (written == component.fields.end())
        component.fields.push_back(std::move(value));
    else
        *written = std::move(value);
}

// An attribute of an object's element: of the object itself, or a field of a component that its styles give
// it.
void LayoutReader::SetAttribute(int object, const std::string& name, const Given& given) {
    ObjectPlan& made = plan.objects[static_cast<std::size_t>(object)];
    try {
        // The free function is tried first and says whether the name belongs to the object itself.
        // It needs its namespace, as the member function of the same name hides it.
        if (Engine::SetAttribute(made, name, given.text)) return;
    } catch (const std::exception& error) {
        return Fault(object, nullptr, name, error.what());
    }
    if (name == "align") { // "left top" is one thing to a reader and two fields to a widget
        for (const std::string_view word : Written::Words(given.text)) {
            // "left top" sets "across" to "Left" and "up" to "Top". The word "center" goes to
            // "across", and words not listed here go to "up".
            const bool isAcross = IsOneOf(word, {"left", "center", "right"});
            std::string member(word);
            member.front() = static_cast<char>(std::toupper(static_cast<unsigned char>(member.front())));
            SetAttribute(object, isAcross ? "across" : "up", {member, given.scope});
        }
        return;
    }
    const std::size_t dot = name.find('.');
    // "Text.size" sets "size" in a component with the short name "Text". Without a dot the whole
    // name is the field, and the first component that has it gets the value.
    const std::string_view member = std::string_view(name).substr(dot == std::string::npos ? 0 : dot + 1);
    for (ComponentPlan& component : made.components) {
        // Components that an element or a use added itself are passed over: their fields are
        // written in their own elements.
        if (component.isOwn ||
            (dot != std::string::npos && ShortName(*component.type) != name.substr(0, dot)))
            continue;
        if (component.type->FindField(member)) return SetField(object, component, member, given);
    }
    // Reached when no component of a style took the key, so the object gets a shortcut of its own
    // for it.
    if (name == "key") {
        made.components.push_back({.type = Reflect::FindClass(typeid(Shortcut))});
        return SetField(object, made.components.back(), name, given);
    }
    Fault(object, nullptr, name, "there is no such attribute here");
}

} // namespace Engine

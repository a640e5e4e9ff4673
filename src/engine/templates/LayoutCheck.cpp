/*
 * Tries what the reader has planned, without making a single object. For each component, Check
 * first tries the values of its fields, then lets FindMethod turn the text of its event calls into
 * an object, a component and a method, and last lets FindUnset look for widgets that nobody gave.
 * Whatever throws becomes a fault and leaves the plan, so one bad value doesn't keep the others
 * from being tried.
 */
#include <algorithm>

#include "engine/core/Text.h"
#include "engine/templates/FieldWriter.h"
#include "engine/templates/LayoutReader.h"
#include "engine/templates/Written.h"
#include "engine/ui/Event.h"

// Checks a layout after all of it has been read, as references may lead anywhere in it.
namespace Engine {

void LayoutReader::Check() {
    for (int object = 0; object < static_cast<int>(plan.objects.size()); ++object) {
        // No object exists yet, so a reference can only be looked up in the plan. The result is
        // dropped and an empty instance handed back: what counts is whether the lookup throws. The
        // lambda holds "object" by reference, so a writer serves one round of this loop.
        const FieldWriter writer([&](std::string_view text, const Reflect::Type& wanted, int scope) {
            plan.FindTarget(text, wanted.FindClass(), object, scope);
            return Reflect::Instance();
        });
        for (ComponentPlan& component : plan.objects[static_cast<std::size_t>(object)].components) {
            std::erase_if(component.fields, [&](const FieldPlan& field) {
                try {
                    writer.Try(field);
                    return false;
                } catch (const std::exception& error) {
                    Fault(object, &component, field.field->name, error.what());
                    return true;
                }
            });
            // The call is taken by reference because FindMethod writes its findings into it. A
            // call that fails halfway is erased, so no half-filled one stays in the plan.
            std::erase_if(component.calls, [&](CallPlan& call) {
                try {
                    FindMethod(object, call);
                    // The index stays in range, as FindMethod picks a method with at least as many
                    // parameters as the text has arguments.
                    for (std::size_t i = 0; i < call.arguments.size(); ++i)
                        writer.Argument(*call.method->parameters[i].type, call.arguments[i], call.scope);
                    return false;
                } catch (const std::exception& error) {
                    Fault(object, &component, call.event->name, error.what());
                    return true;
                }
            });
            // Comes after the erasing, so a reference that was dropped as a fault counts as not
            // given, too.
            FindUnset(object, component);
        }
    }
}

// "BuyUIPresenter.OnBuyClick" or "BuyUIPresenter.OnTabClick(#first, 2)": a method of the nearest component of
// that name, from this object upwards.
void LayoutReader::FindMethod(int object, CallPlan& call) const {
    std::string_view text = call.text;
    // "BuyUIPresenter.OnTabClick(#first, 2)" has its bracket at 25: the text between the brackets
    // is split at the comma into two arguments, and "BuyUIPresenter.OnTabClick" goes on.
    if (const std::size_t open = text.find('('); open != text.npos) {
        if (!text.ends_with(')')) throw std::invalid_argument("a bracket is missing");
        for (const std::string_view argument :
             Written::Parts(text.substr(open + 1, text.size() - open - 2), ','))
            call.arguments.emplace_back(argument);
        text = Trimmed(text.substr(0, open));
    }
    // "#price.Text.SetText" says where to look.
    if (text.starts_with('#')) {
        // Without a dot the whole text is the reference. Nothing is left after it then, and the
        // search for a dot below throws.
        const std::size_t end = std::min(text.find('.'), text.size());
        object = plan.Find(text.substr(0, end), object, call.scope);
        if (object < 0)
            throw std::invalid_argument("\"" + std::string(text.substr(0, end)) + "\" leads to no object");
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    // The last dot counts, so the owner may hold dots itself: "Engine.Text.SetText" gives
    // "Engine.Text" and "SetText".
    const std::size_t dot = text.rfind('.');
    if (dot == text.npos) throw std::invalid_argument("\"" + call.text + "\" isn't written Component.Method");
    const std::string_view owner = text.substr(0, dot), method = text.substr(dot + 1);
    // Takes the full name or its end after a dot: "Text" fits "Engine.Text" but not
    // "Engine.RichText". The index can't fall below 0, as a name that ends with the owner and
    // differs from it is longer.
    const auto isOwner = [&](const ComponentPlan& component) {
        const std::string_view name = component.type->name;
        return name == owner || (name.ends_with(owner) && name[name.size() - owner.size() - 1] == '.');
    };
    // Climbs by parent until a component fits. A root has the parent -1, which ends the loop and
    // means that nothing was found.
    for (call.object = object; call.object >= 0;) {
        const ObjectPlan& place = plan.objects[static_cast<std::size_t>(call.object)];
        const auto found = std::ranges::find_if(place.components, isOwner);
        if (found != place.components.end()) {
            call.component = static_cast<int>(found - place.components.begin());
            break;
        }
        call.object = place.parent;
    }
    if (call.object < 0)
        throw std::invalid_argument("neither this object nor one above it has a " + std::string(owner));

    const Reflect::Class& type = *plan.objects[static_cast<std::size_t>(call.object)]
                                      .components[static_cast<std::size_t>(call.component)]
                                      .type;
    const std::vector<const Reflect::Method*> methods = type.FindMethods(method);
    if (methods.empty())
        throw std::invalid_argument(std::string(type.name) + " has no method " + std::string(method));
    // A call without arguments can also mean a method that takes the event's value.
    const std::size_t most = std::max<std::size_t>(call.arguments.size(), call.arguments.empty() ? 1 : 0);
    // Tries the exact number of arguments first. For a call without arguments that is 0 and then
    // 1, so a method without parameters wins over one that takes the value; for two arguments it
    // is 2 alone.
    for (std::size_t count = call.arguments.size(); count <= most && !call.method; ++count)
        for (const Reflect::Method* candidate : methods)
            if (candidate->parameters.size() == count && !call.method) call.method = candidate;
    if (!call.method)
        throw std::invalid_argument(std::string(type.name) + "." + std::string(method) +
                                    " takes another number of arguments");
}

// A presenter works on widgets that only the layout can give it. A layout that means to give none writes "".
void LayoutReader::FindUnset(int object, const ComponentPlan& component) {
    if (!component.type->name.ends_with("Presenter")) return;
    // A list counts by what it holds, so a list of references is looked at like a single
    // reference.
    for (const Reflect::Field& field : component.type->fields) {
        const Reflect::Type& type =
            field.type->kind == Reflect::Kind::List ? *field.type->element : *field.type;
        if (type.kind != Reflect::Kind::Ref || field.IsStatic()) continue;
        // Any entry for the field is enough, whatever its text.
        if (std::ranges::find(component.fields, &field, &FieldPlan::field) != component.fields.end())
            continue;
        const ObjectPlan& place = plan.objects[static_cast<std::size_t>(object)];
        plan.unset.push_back(PlaceOf(place.where) + ": " + plan.PathOf(object) + " (" +
                             std::string(component.type->name) + "), " + std::string(field.name) +
                             ": no widget is given");
    }
}

} // namespace Engine

/*
 * Calls methods through their reflected descriptions, with arguments and results in boxes.
 * Arguments converts the values and owns what the converted addresses point to, so it has to live
 * until the call is done and its outputs are read. Run checks the object, makes the call and boxes
 * the result. A call by name goes through RunBest, which tries the conversion for each method of
 * that name and runs the one that fits best. What doesn't fit is told by a ReflectError.
 */
#include <optional>

#include <google/protobuf/message.h>

#include "engine/core/Text.h"
#include "engine/reflect/Lookup.h"

namespace Engine::Reflect {

namespace {

std::string NameOf(const Method& method) {
    return std::string(method.owner->name) + "." + std::string(method.name);
}

// Boxed arguments, converted to what a method takes.
class Arguments {
public:
    Arguments(const Method& method, std::span<const Value> values) {
        if (values.size() != method.parameters.size())
            throw ReflectError(NameOf(method) + " takes " + std::to_string(method.parameters.size()) +
                               " arguments, got " + std::to_string(values.size()));
        // The addresses point into these rooms, so the rooms must not move. They are allocated
        // once, in full, and when RunBest moves the Arguments only the pointer to them changes
        // hands.
        rooms = std::make_unique<std::optional<Room>[]>(values.size());
        for (std::size_t i = 0; i < values.size(); ++i) {
            try {
                Add(method.parameters[i], values[i], rooms[i]);
            } catch (const ReflectError& error) {
                // Says which argument was wrong, counted from 1.
                throw ReflectError(NameOf(method) + ", argument " + std::to_string(i + 1) + ": " +
                                   error.what());
            }
        }
    }

    void* const* Addresses() const { return addresses.data(); }
    // How many were of exactly the right type.
    int Exact() const { return exact; }

private:
    void Add(const Parameter& parameter, const Value& value, std::optional<Room>& room) {
        const Type& type = *parameter.type;
        // Counts towards the choice between methods of one name, where a type that needs no
        // conversion wins.
        if (type.exact && *type.exact == value.Type()) ++exact;
        if (type.kind == Kind::Object) {
            if (!value.IsNone()) boxes.push_back(value); // keeps a shared object alive
            const Target target = TargetOf(value);
            // An object is passed by its own address, so the method works on the caller's object.
            // None and an object of another class both end up as a null here and are refused.
            void* object = target.address ? target.As(type) : nullptr;
            if (!object) ThrowMisfit(type, value.IsNone() ? "none" : TypeName(value.Type()));
            // A parameter by value gets a copy, so that what the method does to it doesn't reach
            // the caller's object.
            if (parameter.isValue) {
                copies.push_back(target.CopyAs(type));
                object = copies.back().get();
                if (!object) throw ReflectError("objects of " + std::string(type.name) + " can't be copied");
            }
            addresses.push_back(object);
            return;
        }
        room.emplace(type);
        // A view only points at characters that someone else owns. So it is set on the text inside
        // the given value, which must outlive the call, and a number is refused: the text made
        // from it would have no owner.
        if (type.kind == Kind::Text && static_cast<const TextAccess*>(type.access)->isView) {
            const Type* given = FindType(value.Type());
            if (!given || given->kind != Kind::Text)
                ThrowMisfit(type, value.IsNone() ? "none" : TypeName(value.Type()));
            static_cast<const TextAccess*>(type.access)
                ->set(room->Address(), static_cast<const TextAccess*>(given->access)
                                           ->get(given->access->unbox(const_cast<Value&>(value))));
        } else {
            FromValue(type, room->Address(), value);
        }
        // Exactly one address is added for each parameter, in their order; CallWithOutputs counts
        // on that.
        addresses.push_back(room->Address());
    }

    std::unique_ptr<std::optional<Room>[]> rooms;
    std::vector<Value> boxes;
    std::vector<std::shared_ptr<void>> copies;
    std::vector<void*> addresses;
    int exact = 0;
};

Value Run(const Instance& self, const Method& method, const Arguments& arguments) {
    void* object = nullptr;
    // A static method gets a null for its object, whatever self is.
    if (!method.isStatic) {
        object = self.As(*method.owner);
        if (!object) throw ReflectError(NameOf(method) + " needs an object of its class");
    }
    if (!method.HasBody()) throw ReflectError(NameOf(method) + " has no body");
    struct Context {
        const Method& method;
        Value result;
    } context{method, {}};
    // The function passed here has no captures, so the method and the place for the result reach
    // it through the context.
    method.Invoke(
        object, arguments.Addresses(),
        [](void* place, void* result) {
            auto& [method, value] = *static_cast<Context*>(place);
            // The value stays none for a method that gives nothing back.
            if (!result) return;
            const Type& type = *method.result;
            if (method.returnsReference || type.access) {
                value = ToValue(type, result);
            } else if (method.name == "new") {
                const Class& made = *method.owner;
                // The new object belongs to the box: when the last share in it goes, Destroy is
                // called by the class that made it.
                value = Instance(made, result,
                                 std::shared_ptr<void>(result, [&made](void* o) { made.Destroy(o); }));
            } else if (method.keep) {
                // An object returned by value is kept beyond the call by a shared pointer. The box
                // takes both its address and a share in it.
                const std::shared_ptr<void> kept = method.keep(result);
                if (const Class* known = type.FindClass())
                    value = Instance(*known, kept.get(), kept);
                else if (type.FindMessage())
                    value = Ptr<google::protobuf::Message>(std::shared_ptr<google::protobuf::Message>(
                        kept, static_cast<google::protobuf::Message*>(kept.get())));
            }
        },
        &context);
    return std::move(context.result);
}

Value RunBest(const Instance& self, const Class& type, std::string_view name, std::span<const Value> values) {
    const std::vector<const Method*> methods = type.FindMethods(name);
    if (methods.empty()) throw ReflectError(std::string(type.name) + " has no method " + std::string(name));
    std::optional<Arguments> best;
    const Method* chosen = nullptr;
    std::string reason;
    for (const Method* method : methods) {
        try {
            Arguments arguments(*method, values);
            // On a tie the earlier method stays. If the first has 1 exact argument, a second with
            // 1 is passed over and one with 2 takes its place.
            if (best && arguments.Exact() <= best->Exact()) continue;
            best = std::move(arguments);
            chosen = method;
        } catch (const ReflectError& error) {
            // A misfit only rules out this method. If none fits, the reason of the last one is
            // told.
            reason = error.what();
        }
    }
    if (!chosen) throw ReflectError(reason);
    // Stands outside of the try, so that an error from the call itself isn't taken for a misfit.
    return Run(self, *chosen, *best);
}

} // namespace

Value CallMethod(const Instance& self, const Method& method, std::span<const Value> arguments) {
    return Run(self, method, Arguments(method, arguments));
}

Value CallWithOutputs(const Instance& self, const Method& method, std::span<Value> arguments) {
    // Has a name because its rooms are read again after the call, when they hold what the method
    // wrote to its outputs.
    const Arguments converted(method, arguments);
    Value result = Run(self, method, converted);
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const Parameter& parameter = method.parameters[i];
        if (parameter.isOutput && parameter.type->kind != Kind::Object) // an object was changed in its box
            arguments[i] = ToValue(*parameter.type, converted.Addresses()[i]);
    }
    return result;
}

Value CallMethod(const Instance& self, std::string_view name, std::span<const Value> arguments) {
    if (!self) throw ReflectError(std::string(name) + " was called on none");
    return RunBest(self, *self.Type(), name, arguments);
}

Value CallMethod(const Instance& self, std::string_view name, std::initializer_list<Value> arguments) {
    return CallMethod(self, name, std::span<const Value>(arguments.begin(), arguments.size()));
}

Value CallStatic(const Class& type, std::string_view name, std::span<const Value> arguments) {
    // The instance is empty; Run looks at it only for a method that isn't static.
    return RunBest({}, type, name, arguments);
}

} // namespace Engine::Reflect

/*
 * Copies a box in depth. Clone first takes the plain C++ copy, whose Ptr handles still lead to the
 * old records, then walks it by its run-time types and gives the handles it reaches copies of
 * their records, walking those in turn. One table of copies serves the whole walk, so two handles
 * to one record end up at one copy. Ref and Pointer handles keep their old targets. A record that
 * can't be copied ends the call with a ReflectError.
 */
#include <map>
#include <memory>
#include <string>
#include <utility>

#include <google/protobuf/message.h>

#include "engine/core/Text.h"
#include "engine/reflect/Lookup.h"

namespace Engine::Reflect {

namespace {

// Makes copies as C++ does, and then gives them copies of the records that they still share.
class Cloner {
public:
    void Unshare(Value& box) {
        using SharedMessage = Ptr<google::protobuf::Message>;
        if (box.IsNone()) return;
        if (Instance* instance = box.Find<Instance>()) {
            if (!*instance) return;
            const Target copy = CopyOf(Target::Of(*instance));
            *instance = Instance(*copy.type, copy.address, copy.owner);
        } else if (SharedMessage* message = box.Find<SharedMessage>()) {
            if (*message)
                *message = SharedMessage(
                    std::static_pointer_cast<google::protobuf::Message>(CopyOf(Target::Of(*message)).owner));
        } else if (const Type* type = FindType(box.Type())) {
            // unbox gives the place of the content inside the box, so it is changed right there.
            Unshare(*type, type->access->unbox(box));
        } else {
            Fail(TypeName(box.Type()));
        }
    }

private:
    [[noreturn]] static void Fail(std::string_view name) {
        throw ReflectError(std::string(name) + " can't be cloned");
    }

    void Unshare(const Type& type, void* place) {
        switch (type.kind) {
        case Kind::Value: return Unshare(*static_cast<Value*>(place));
        case Kind::Ptr: return UnshareRecord(type, place);
        case Kind::Object:
            if (const Class* known = type.FindClass()) Unshare(*known, place);
            return;
        case Kind::Optional:
        case Kind::List: {
            const auto& list = *static_cast<const ListAccess*>(type.access);
            // With isSet no element is visited, so handles in there keep leading to the old
            // records.
            const std::size_t count = list.isSet ? 0 : list.count(place);
            for (std::size_t i = 0; i < count; ++i)
                Unshare(*type.element, list.at(place, i));
            return;
        }
        case Kind::Map: {
            std::pair context{this, type.element};
            const auto visit = [](void* given, const void*, void* value) {
                const auto& [cloner, element] = *static_cast<decltype(context)*>(given);
                cloner->Unshare(*element, value);
                return true;
            };
            return static_cast<const MapAccess*>(type.access)->walk(place, visit, &context);
        }
        default: return;
        }
    }

    // A class lists only its own fields, so its bases are walked too, at the address that their
    // cast gives. Static fields belong to no single object and stay untouched.
    void Unshare(const Class& type, void* object) {
        for (const Base& base : type.bases)
            if (const Class* known = FindClass(*base.exact))
                if (void* part = base.cast(object)) Unshare(*known, part);
        for (const Field& field : type.fields)
            if (!field.IsStatic()) Unshare(*field.type, field.In(object));
    }

    void UnshareRecord(const Type& type, void* handle) {
        const auto& access = *static_cast<const HandleAccess*>(type.access);
        void* const original = access.get(handle);
        if (!original) return;
        if (type.element->kind == Kind::Object) {
            const Target target = Target::Of(type, handle);
            if (!target.type && !target.message) Fail(type.name);
            return Store(type, handle, CopyOf(target));
        }
        // The reference stays valid while the walk below adds entries, since std::map doesn't move
        // its nodes. The entry is filled before that walk, so a record that leads back to itself
        // finds its copy and the walk ends.
        std::shared_ptr<void>& copy = copies[{original, type.element}];
        if (!copy) {
            copy = Room::Shared(*type.element, original);
            Unshare(*type.element, copy.get());
        }
        access.set(handle, copy.get(), copy, nullptr);
    }

    // A message is copied whole by protobuf, while an object gets the copy of its class and is
    // then walked. The result keeps the original's class, from which Store finds the part that a
    // handle wants.
    Target CopyOf(const Target& original) {
        std::shared_ptr<void>& copy = copies[{original.address, original.type}];
        if (!copy && original.message) {
            copy = Reflect::CopyOf(*original.message);
        } else if (!copy) {
            if (!original.type->copy) Fail(original.type->name);
            copy = std::shared_ptr<void>(original.type->copy(original.address), original.type->destroy);
            Unshare(*original.type, copy.get());
        }
        return {copy.get(), copy, original.type,
                original.message ? static_cast<google::protobuf::Message*>(copy.get()) : nullptr};
    }

    // The copies by place and kind of the original: a record and its first part have one address.
    std::map<std::pair<const void*, const void*>, std::shared_ptr<void>> copies;
};

} // namespace

Value Clone(const Value& original) {
    Value copy = original;
    Cloner().Unshare(copy);
    return copy;
}

} // namespace Engine::Reflect

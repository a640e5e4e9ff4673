/*
 * Writes the texts of a layout into fields of live objects through reflection. Write chooses
 * between a plain text, a single record and a list of records; nested records come back to it
 * through WriteRecord. WriteText reads the types that have a spelling of their own, such as
 * colours, layers, curves and gradients, and leaves the rest to Reflect::Parse, whose references
 * go to FindResource or to the find function of the writer. Try and Argument take the same way but
 * write into a room or object of their own.
 */
#include "engine/templates/FieldWriter.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <optional>

#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "engine/draw/Gradient.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/PictureTarget.h"
#include "engine/draw/Sprite.h"
#include "engine/physics/Layers.h"
#include "engine/reflect/Lookup.h"
#include "engine/shapes/Landscape.h"
#include "engine/templates/Library.h"
#include "engine/templates/Template.h"
#include "engine/templates/Written.h"
#include "engine/tween/Curve.h"
#include "engine/ui/Phrases.h"

namespace Engine {

namespace {

using Reflect::Kind;
using Reflect::ReflectError;
using Reflect::Type;

bool IsObject(const Type& type, const std::type_info& wanted) {
    return type.kind == Kind::Object && type.FindClass() && *type.FindClass()->exact == wanted;
}

Color ReadColor(std::string_view text) {
    if (const std::optional<Color> color = Library::Current().FindColor(text)) return *color;
    throw ReflectError("no colour is called \"" + std::string(text) + "\"");
}

// "time value [tangent]" for each key. Without a tangent the curve is smooth there.
Curve ReadCurve(std::string_view text) {
    Curve curve;
    for (const std::string_view part : Written::Parts(text, ',')) {
        const std::vector<float> key = Written::Numbers(part);
        if (key.size() < 2 || key.size() > 3) throw ReflectError("a curve's key is \"time value\"");
        // Times must truly rise, so that the span between two different keys below is never zero.
        if (!curve.keys.empty() && key[0] <= curve.keys.back().time)
            throw ReflectError("a curve's keys go by rising time");
        // NAN marks a key without a tangent. It is worked out below, once the keys on both sides
        // are known.
        const float tangent = key.size() == 3 ? key[2] : NAN;
        curve.keys.push_back({key[0], key[1], tangent, tangent});
    }
    for (std::size_t i = 0; i < curve.keys.size(); ++i) {
        if (!std::isnan(curve.keys[i].in)) continue;
        // The slope runs from the key before to the key after, and a key at an end stands in for
        // its missing neighbour. For "0 0, 1 2, 2 2" the tangents are 2, 1 and 0. A single key is
        // its own neighbour on both sides, has no span and gets 0.
        const Curve::Key& before = curve.keys[i == 0 ? 0 : i - 1];
        const Curve::Key& after = curve.keys[std::min(i + 1, curve.keys.size() - 1)];
        const float span = after.time - before.time;
        curve.keys[i].in = curve.keys[i].out = span > 0 ? (after.value - before.value) / span : 0;
    }
    return curve;
}

// "time colour" for each key.
Gradient ReadGradient(std::string_view text) {
    Gradient gradient;
    for (const std::string_view part : Written::Parts(text, ',')) {
        // Without a blank the whole part is the time and the colour's text is empty; min keeps
        // substr within the text.
        const std::size_t blank = std::min(part.find(' '), part.size());
        const std::vector<float> time = Written::Numbers(part.substr(0, blank));
        // Two keys may share a time here, unlike in a curve, so a gradient can change colour at
        // once.
        if (time.size() != 1 || (!gradient.keys.empty() && time[0] < gradient.keys.back().time))
            throw ReflectError("a gradient's key is \"time colour\", by rising time");
        gradient.keys.push_back({time[0], ReadColor(Trimmed(part.substr(blank)))});
    }
    return gradient;
}

// "Terrain, Bridge" or "All, -Volume", where a set of layers could stand.
bool NamesLayers(const Type& type, std::string_view text) {
    // A text that doesn't begin with a letter, such as a number, is left to the ordinary parser.
    // This also means that a list of names can't start with "-".
    return type.exact && *type.exact == typeid(LayerMask) && !text.empty() &&
           std::isalpha(static_cast<unsigned char>(text.front()));
}

LayerMask ReadLayers(std::string_view text) {
    // Names work from left to right on an empty mask. "All, -Volume" sets every layer and then
    // clears one, while a layer that is cleared before "All" comes back.
    LayerMask mask = 0;
    for (const std::string_view name : Written::Parts(text, ',')) {
        if (name.starts_with('-'))
            mask &= ~Layers::Mask({name.substr(1)});
        else
            mask |= name == "All" ? Layers::kAll : Layers::Mask({name});
    }
    return mask;
}

// Finds what lies in files, such as a sprite. Empty when the type isn't for such things.
Reflect::Instance FindResource(std::string_view text, const Type& wanted) {
    const Reflect::Class* type = wanted.FindClass();
    if (!type) return {};
    if (*type->exact == typeid(Sprite)) return Reflect::Instance::Of(Library::Current().FindSprite(text));
    if (*type->exact == typeid(Texture)) {
        if (text.ends_with(".target")) return Reflect::Instance::Of(PictureTarget::Find(text));
        // A file under assets goes before a texture that is known by the same name.
        if (const Ptr<Texture> texture = Texture::Load(Files::Asset(text)))
            return Reflect::Instance::Of(texture);
        if (const Ptr<Texture> texture = Texture::Find(text)) return Reflect::Instance::Of(texture);
        throw ReflectError("there is no picture " + std::string(text));
    }
    if (*type->exact == typeid(Mesh)) {
        if (const Ptr<Mesh> mesh = Mesh::Find(text)) return Reflect::Instance::Of(mesh);
        throw ReflectError("there is no mesh " + std::string(text));
    }
    if (*type->exact == typeid(Landscape)) {
        if (const Ptr<Landscape> landscape = Landscape::Find(text)) return Reflect::Instance::Of(landscape);
        throw ReflectError("there is no terrain " + std::string(text));
    }
    if (*type->exact == typeid(Material)) {
        if (const Ptr<Material> material = Material::Find(text)) return Reflect::Instance::Of(material);
        throw ReflectError("there is no material " + std::string(text));
    }
    if (*type->exact == typeid(Template)) {
        if (const Ptr<Template> made = Template::Load(text)) return Reflect::Instance::Of(made);
        throw ReflectError("there is no template " + std::string(text));
    }
    return {};
}

} // namespace

// The special spellings have to be tried before Parse, which gets whatever none of them takes.
void FieldWriter::WriteText(const Type& type, void* target, std::string_view text, int scope) const {
    if (IsObject(type, typeid(Color))) {
        *static_cast<Color*>(target) = ReadColor(text);
    } else if (NamesLayers(type, text)) {
        *static_cast<LayerMask*>(target) = ReadLayers(text);
    } else if (IsObject(type, typeid(Curve))) {
        *static_cast<Curve*>(target) = ReadCurve(text);
    } else if (IsObject(type, typeid(Gradient))) {
        *static_cast<Gradient*>(target) = ReadGradient(text);
    } else if (type.kind == Kind::List && IsObject(*type.element, typeid(Color))) {
        // The list is filled apart from the target, so a colour that can't be read throws before
        // the target has changed.
        Reflect::Room list(type);
        for (const std::string_view part : Written::Parts(text, ',')) {
            Color color = ReadColor(part);
            static_cast<const Reflect::ListAccess*>(type.access)->append(list.Address(), &color);
        }
        type.access->assign(target, list.Address());
    } else {
        Reflect::Parse(type, target, text, [&](std::string_view name, const Type& wanted) {
            if (name.empty()) return Reflect::Instance();
            // Only shared pointers can mean resources. Other references, and names that
            // FindResource leaves open, are looked up by the scope in which the text was written.
            if (wanted.kind == Kind::Ptr)
                if (Reflect::Instance found = FindResource(name, wanted)) return found;
            return find(name, wanted, scope);
        });
    }
}

void FieldWriter::WriteRecord(const Reflect::Class& type, void* record,
                              const std::vector<FieldPlan>& fields) const {
    for (const FieldPlan& field : fields)
        Write(*field.field->type, field.field->In(type.Cast(record, *field.field->owner)), field);
}

// The object's address has to be that of the class which owns the field, as nothing is cast here.
void FieldWriter::Write(const FieldPlan& plan, void* object) const {
    void* const target = plan.field->In(object);
    Write(*plan.field->type, target, plan);
    // The text in the layout is the key of the phrase: it is written first and then replaced by
    // what Phrases has for it. The field must therefore be a std::string.
    if (plan.isPhrase) {
        std::string& text = *static_cast<std::string*>(target);
        text = Phrases::Get(text);
    }
}

void FieldWriter::Write(const Type& type, void* target, const FieldPlan& plan) const {
    if (plan.records.empty()) return WriteText(type, target, plan.text, plan.scope);
    // One record for a field that is itself an object is written straight into it, and fields that
    // the record doesn't name keep their values. Several records need a list.
    if (type.kind == Kind::Object && plan.records.size() == 1 && type.FindClass())
        return WriteRecord(*type.FindClass(), target, plan.records.front());
    if (type.kind != Kind::List) throw ReflectError("it takes no elements");

    const Type& element = *type.element;
    const auto& access = *static_cast<const Reflect::ListAccess*>(type.access);
    // Elements gather in a list of their own, which replaces the target's at the end. If one of
    // them throws, the target stays as it was.
    Reflect::Room list(type);
    for (const std::vector<FieldPlan>& record : plan.records) {
        const Reflect::Class* made = element.FindClass();
        // A lone entry without a field is a bare value, such as a number or a name, and not a
        // record.
        if (record.size() == 1 && !record.front().field) {
            Reflect::Room room(element);
            WriteText(element, room.Address(), record.front().text, record.front().scope);
            access.append(list.Address(), room.Address());
        } else if (made && (element.kind == Kind::Object || element.kind == Kind::Ptr)) {
            // The deleter destroys the object at the end of the round, also when a field throws,
            // unless the list has come to share it.
            const std::shared_ptr<void> object(made->Create(), [made](void* o) { made->Destroy(o); });
            WriteRecord(*made, object.get(), record);
            if (element.kind == Kind::Object) {
                access.append(list.Address(), object.get());
            } else {
                Reflect::Room room(element);
                // Parse is used to put the new object into a pointer of the element's type:
                // whatever it asks for, the answer is this object. The instance carries the shared
                // pointer along, so the object can outlive this round.
                Reflect::Parse(element, room.Address(), "", [&](std::string_view, const Type&) {
                    return Reflect::Instance(*made, object.get(), object);
                });
                access.append(list.Address(), room.Address());
            }
        } else {
            throw ReflectError("its elements have no fields");
        }
    }
    type.access->assign(target, list.Address());
}

// Goes through the whole writing with a value that is thrown away afterwards, so a text that
// doesn't fit shows itself without touching a live object. References are looked up too, so what
// they name must be there already.
void FieldWriter::Try(const FieldPlan& plan) const {
    const Type& type = *plan.field->type;
    // Types with access get a room for the value. Others need an object made by their class, and a
    // type with neither can't be written at all.
    if (type.access) {
        Reflect::Room room(type);
        Write(type, room.Address(), plan);
    } else if (const Reflect::Class* made = type.FindClass()) {
        const std::shared_ptr<void> object(made->Create(), [made](void* o) { made->Destroy(o); });
        Write(type, object.get(), plan);
    } else {
        throw ReflectError("it can't be set by a layout");
    }
}

Value FieldWriter::Argument(const Type& type, const std::string& text, int scope) const {
    // Text is passed on as written. A parameter that takes any Value gets text as well, so "5"
    // arrives there as a string and not as a number.
    if (type.kind == Kind::Text || type.kind == Kind::Value) return text;
    Reflect::Room room(type);
    WriteText(type, room.Address(), text, scope);
    return Reflect::ToValue(type, room.Address());
}

} // namespace Engine

/*
 * Reads values from text by their run-time type. Parse picks the reader by kind and calls itself
 * for the elements of lists and optionals, while handles are left to the caller's resolver.
 * Compound values are put together in a Room and assigned only when complete, so text that can't
 * be read leaves the target as it was and ends in a ReflectError.
 */
#include <cstring>

#include "engine/core/NumberFromText.h"
#include "engine/core/Text.h"
#include "engine/reflect/Lookup.h"

namespace Engine::Reflect {

namespace {

// Cuts the part before the next sign off the text; the last part is what remains.
std::string_view Cut(std::string_view& text, std::string_view signs) {
    const std::size_t end = std::min(text.find_first_of(signs), text.size());
    const std::string_view part = text.substr(0, end);
    // Takes the sign away too, but stops at the end of the text. After "a,b," nothing remains
    // behind "b", so a sign at the end adds no empty part, while "a,,b" has one in the middle.
    text.remove_prefix(std::min(end + 1, text.size()));
    return Trimmed(part);
}

template <class T>
bool ReadNumber(std::string_view text, void* target) {
    const std::optional<T> number = NumberFromText<T>(text);
    if (number) std::memcpy(target, &*number, sizeof *number);
    return number.has_value();
}

// The type read must be as wide as the target, because ReadNumber writes all its bytes.
bool ReadInteger(const Type& type, std::string_view text, void* target) {
    switch (type.size) {
    case 1:
        return type.isSigned ? ReadNumber<signed char>(text, target)
                             : ReadNumber<unsigned char>(text, target);
    case 2:
        return type.isSigned ? ReadNumber<std::int16_t>(text, target)
                             : ReadNumber<std::uint16_t>(text, target);
    case 4:
        return type.isSigned ? ReadNumber<std::int32_t>(text, target)
                             : ReadNumber<std::uint32_t>(text, target);
    case 8:
        return type.isSigned ? ReadNumber<std::int64_t>(text, target)
                             : ReadNumber<std::uint64_t>(text, target);
    default: return false;
    }
}

bool ReadMembers(const Type& type, std::string_view text, void* target) {
    const Enumeration* enumeration = type.FindEnumeration();
    if (!enumeration) return false;
    std::int64_t number = 0;
    do {
        const Enumeration::Member* member = enumeration->Find(Cut(text, "|"));
        if (!member) return false;
        // Members are combined bit by bit: with A as 1 and B as 4, "A|B" gives 5. The target is
        // written only after the last name is found, so Parse can still try the text as a plain
        // number.
        number |= member->number;
    } while (!text.empty());
    std::memcpy(target, &number, type.size);
    return true;
}

bool ReadNumbers(const Type& type, std::string_view text, void* target) {
    Room numbers(type);
    text = Trimmed(text);
    for (int i = 0; i < type.count; ++i) {
        // The numbers lie side by side, so the third float begins at byte 8.
        void* const number = static_cast<char*>(numbers.Address()) + i * static_cast<int>(type.element->size);
        const std::string_view part = Cut(text, " \t\r\n");
        // Trimming again makes a run of blanks count as one separator. Commas don't separate here,
        // which lets a list of vectors use them: "1 2, 3 4".
        text = Trimmed(text);
        const bool read = type.element->kind == Kind::Integer ? ReadInteger(*type.element, part, number)
                          : type.element->size == 4           ? ReadNumber<float>(part, number)
                                                              : ReadNumber<double>(part, number);
        if (!read) return false;
    }
    // More numbers than the type has are refused rather than dropped.
    if (!text.empty()) return false;
    type.access->assign(target, numbers.Address());
    return true;
}

} // namespace

void Parse(const Type& type, void* target, std::string_view text, const Resolver& resolve) {
    const std::string_view trimmed = Trimmed(text);
    bool read = false;
    switch (type.kind) {
    case Kind::Bool:
        read = trimmed == "true" || trimmed == "false" || trimmed == "1" || trimmed == "0";
        if (read) *static_cast<bool*>(target) = trimmed == "true" || trimmed == "1";
        break;
    case Kind::Integer: read = ReadInteger(type, trimmed, target); break;
    case Kind::Float:
        read = type.size == 4 ? ReadNumber<float>(trimmed, target)
                              : type.size == 8 && ReadNumber<double>(trimmed, target);
        break;
    case Kind::Enumeration:
        // Names go first; a number is then taken even if no member has it.
        read = ReadMembers(type, trimmed, target) || ReadInteger(type, trimmed, target);
        break;
    case Kind::Text: {
        const auto& access = *static_cast<const TextAccess*>(type.access);
        read = !access.isView;
        // Takes the text untrimmed, so blanks at its ends are kept.
        if (read) access.set(target, text);
        break;
    }
    case Kind::Vector: read = !type.key && ReadNumbers(type, trimmed, target); break;
    case Kind::Value:
        *static_cast<Value*>(target) = std::string(text);
        read = true;
        break;
    case Kind::Optional:
    case Kind::List: {
        const auto& access = *static_cast<const ListAccess*>(type.access);
        Room list(type);
        std::string_view rest = trimmed;
        while (!rest.empty()) {
            Room element(*type.element);
            // A list is cut at commas, but an optional takes the whole rest as its one element,
            // and the exchange empties "rest" to end the loop. Empty text gives an empty list or
            // optional.
            Parse(*type.element, element.Address(),
                  type.kind == Kind::List ? Cut(rest, ",") : std::exchange(rest, {}), resolve);
            access.append(list.Address(), element.Address());
        }
        type.access->assign(target, list.Address());
        read = true;
        break;
    }
    case Kind::Ptr:
    case Kind::Ref:
    case Kind::Pointer:
        if (!resolve) break;
        // An empty result of the resolver is stored as none. Store throws when the object doesn't
        // fit the handle.
        Store(type, target, Target::Of(resolve(trimmed, type)));
        read = true;
        break;
    default: break;
    }
    if (!read) ThrowMisfit(type, "\"" + std::string(text) + "\"");
}

} // namespace Engine::Reflect

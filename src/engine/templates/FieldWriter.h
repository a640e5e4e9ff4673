#pragma once

#include <string_view>

#include "engine/reflect/Registry.h"
#include "engine/templates/Blueprint.h"

namespace Engine {

// Writes planned values into fields. Besides what the registry can read, it knows colours ("#rrggbb",
// "#rrggbbaa" or a name of the styles), curves ("time value, time value") and the files of assets.
class FieldWriter {
public:
    // Leads a reference to its object or component; "scope" is the value's.
    using Find =
        std::function<Reflect::Instance(std::string_view text, const Reflect::Type& wanted, int scope)>;
    explicit FieldWriter(Find find) : find(std::move(find)) {}

    // "object" is one of the field's owner. Throws ReflectError.
    void Write(const FieldPlan& plan, void* object) const;
    void Write(const Reflect::Type& type, void* target, const FieldPlan& plan) const;
    // Writes the value into an object of its own, to see whether it can be done.
    void Try(const FieldPlan& plan) const;
    // An argument of a method.
    Value Argument(const Reflect::Type& type, const std::string& text, int scope) const;

private:
    void WriteText(const Reflect::Type& type, void* target, std::string_view text, int scope) const;
    void WriteRecord(const Reflect::Class& type, void* record, const std::vector<FieldPlan>& fields) const;

    Find find;
};

} // namespace Engine

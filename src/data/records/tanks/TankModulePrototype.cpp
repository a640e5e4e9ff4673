/*
 * Turns the table text of tank parts into properties and modules when they are first needed.
 * Lookups and AddProperty reach the property map through Built, so the text is parsed before they
 * touch it. A component keeps its modules and their text apart from its own properties and reads
 * them separately.
 */
#include "data/records/tanks/TankModulePrototype.h"

#include <stdexcept>

#include "rules/records/GameTool.h"

namespace Corvane::Ironvale::Common::Prototype {

void TankModulePrototype::InitProperties() const {
    properties = MakePtr<TankProperties>(GameTool::DeserializeTankProperties(PropertieSrc));
    // Cleared only after parsing has succeeded, so a text that throws is kept and parsed again at
    // the next call.
    PropertieSrc = std::string();
}

TankProperties& TankModulePrototype::Built() const {
    if (!properties) InitProperties();
    return *properties;
}

const TankProperties& TankModulePrototype::Properties() const { return Built(); }

const TankProperties& TankModulePrototype::PropertyDict() const { return Built(); }

void TankModulePrototype::PropertyDict(const TankProperties& value) {
    // Makes a new map instead of writing into the old one, which other parts may share through
    // AddProperties.
    properties = MakePtr<TankProperties>(value);
    PropertieSrc = std::string();
}

float TankModulePrototype::GetProperty(std::int32_t id) const {
    const float* value = Built().Find(id);
    return value ? *value : 0;
}

void TankModulePrototype::AddProperty(std::int32_t id, float value) {
    if (!Built().Add(id, value))
        throw std::invalid_argument("property " + std::to_string(id) + " is given twice to part " +
                                    std::to_string(Type));
}

void TankModulePrototype::AddProperties(const TankModulePrototype& origin) {
    // The origin's map has to exist before its pointer is copied: an unbuilt one would hand over
    // null, and the two parts would share nothing.
    origin.Built();
    properties = origin.properties;
}

const std::vector<Ptr<TankModulePrototype>>& TankComponentPrototype::Modules() const {
    if (!ModuleSrc.empty()) {
        modules = GameTool::DeserializeModules(ModuleSrc);
        ModuleSrc = std::string();
    }
    return modules;
}

Ptr<TankModulePrototype> TankComponentPrototype::GetModule(std::int32_t moduleType) const {
    for (const Ptr<TankModulePrototype>& module : Modules())
        if (module->Type == moduleType) return module;
    return nullptr;
}

} // namespace Corvane::Ironvale::Common::Prototype

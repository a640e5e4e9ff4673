#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/tanks/TankTypes.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

// Values by TankPropertyId, in the order of the table.
using TankProperties = OrderedMap<std::int32_t, float>;

// A numbered part of a tank with its properties. They are read from the table's text when somebody first
// asks.
class TankModulePrototype {
public:
    virtual ~TankModulePrototype() = default;

    // Throws std::invalid_argument when the table's text is no list of properties.
    const TankProperties& Properties() const;
    // The same map as Properties: it is both list and index.
    const TankProperties& PropertyDict() const;
    void PropertyDict(const TankProperties& value); // changes this part alone
    float GetProperty(std::int32_t id) const;       // 0 when it isn't there
    bool PropertyExist(std::int32_t id) const { return Properties().Contains(id); }
    // Throws std::invalid_argument for an id that is there already.
    void AddProperty(std::int32_t id, float value);
    // From here on both parts share their properties: what is added to one, the other has too.
    void AddProperties(const TankModulePrototype& origin);

    std::int32_t Type = 0;            // ModuleType; of a component its ComponentType
    mutable std::string PropertieSrc; // the table's text, until it is read

private:
    void InitProperties() const;
    TankProperties& Built() const;

    mutable Ptr<TankProperties> properties;
};

// A part such as a hull or a gun. All tank levels that name it share it.
class TankComponentPrototype : public TankModulePrototype {
public:
    Prototype::ComponentType ComponentType() const { return static_cast<Prototype::ComponentType>(Type); }
    const std::vector<Ptr<TankModulePrototype>>& Modules() const;
    Ptr<TankModulePrototype> GetModule(std::int32_t moduleType) const; // none when it has none of that type

    std::int32_t Id = 0;
    std::string Name;
    std::string Icon;
    std::string I18NName;
    std::string I18NDesc;
    std::string Keyname;           // of a component that is seen: the folder of its model
    std::string Extend;            // of a weapon: the template of its shells
    mutable std::string ModuleSrc; // the table's text, until it is read

private:
    mutable std::vector<Ptr<TankModulePrototype>> modules;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::TankComponentPrototype;
using Corvane::Ironvale::Common::Prototype::TankModulePrototype;
using Corvane::Ironvale::Common::Prototype::TankProperties;

#pragma once

#include <map>
#include <string>
#include <string_view>

namespace pugi {
class xml_node;
}

namespace Corvane::Tidewire::Common {

// Settings that the attributes of one XML element describe. Derived classes read its children too.
class XmlConfig {
public:
    virtual ~XmlConfig() = default;

    virtual void Read(const pugi::xml_node& element) { ReadAttrs(element); }
    // Keeps the attributes under their local names, without prefix.
    void ReadAttrs(const pugi::xml_node& element);
    // Throws std::out_of_range, naming the attribute, when it isn't there.
    const std::string& Item(std::string_view name) const;
    const std::string& operator[](std::string_view name) const { return Item(name); }

    std::map<std::string, std::string, std::less<>> Attrs;
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::XmlConfig;

/*
 * Copies the attributes of an element into a map and finds them there, so the settings outlive the
 * XML document.
 */
#include "foundation/util/XmlConfig.h"

#include <stdexcept>

#include <pugixml.hpp>

namespace Corvane::Tidewire::Common {

void XmlConfig::ReadAttrs(const pugi::xml_node& element) {
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string_view name = attribute.name();
        // "x:size" is kept as "size". Without a colon, npos + 1 wraps to 0 and the whole name
        // stays. Of two equal local names, the later one wins.
        Attrs[std::string(name.substr(name.find(':') + 1))] = attribute.value();
    }
}

const std::string& XmlConfig::Item(std::string_view name) const {
    const auto found = Attrs.find(name);
    if (found == Attrs.end()) throw std::out_of_range("no attribute " + std::string(name));
    return found->second;
}

} // namespace Corvane::Tidewire::Common

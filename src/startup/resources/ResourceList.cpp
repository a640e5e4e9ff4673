/*
 * Turns the XML list of downloads into a ResourceList. Read takes the version from the children of
 * the root and passes each "url" inside a "doc" to ReadFile. The first faulty entry throws, so a
 * caller never gets half a list.
 */
#include "startup/resources/ResourceList.h"

#include <stdexcept>

#include <pugixml.hpp>

#include "engine/core/NumberFromText.h"
#include "foundation/util/EnumText.h"

// Has to match the highest value of ResourceType, assetbundle = 3.
template <>
inline constexpr int EnumLimit<Client::ResourceType> = 3;

namespace Client {

namespace {

DownLoadInfo ReadFile(const pugi::xml_node& node) {
    DownLoadInfo file;
    // pugixml gives an empty text for a missing attribute, never null.
    const std::string_view type = node.attribute("type").value(), size = node.attribute("size").value();
    const auto known = EnumFromText<ResourceType>(type);
    if (!known) throw std::runtime_error("unknown type '" + std::string(type) + "'");
    file.Type = *known;
    const auto bytes = Engine::NumberFromText<std::int32_t>(size);
    if (!bytes) throw std::runtime_error("'" + std::string(size) + "' is no size");
    file.Size = *bytes;
    file.Url = node.text().get();
    return file;
}

} // namespace

ResourceList ResourceList::Read(std::string_view xml) {
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
    if (!result) throw std::runtime_error(result.description());
    const pugi::xml_node root = document.child("res");
    if (!root) throw std::runtime_error("no list of resources");
    ResourceList list;
    // Each child overwrites the one before: after "11" and "12" the version is "12".
    for (const pugi::xml_node& part : root.children())
        list.version = part.attribute("min-version").value();
    for (const pugi::xml_node& part : root.children("doc"))
        for (const pugi::xml_node& node : part.children("url"))
            list.files.push_back(ReadFile(node));
    return list;
}

} // namespace Client

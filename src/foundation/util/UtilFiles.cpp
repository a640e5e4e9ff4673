/*
 * Finds the program's files and reads XML settings from them. LoadXmlConfig turns a name into a
 * path below the assets and hands it to LoadXmlFile, which reads and parses the text. GetSection
 * and the GetAttribute overloads then work on nodes of that document. Such nodes only point into
 * the document, so a caller must keep the returned document as long as it uses them.
 */
#include "foundation/util/Util.h"

#include <filesystem>
#include <stdexcept>

#include <pugixml.hpp>

#include "engine/core/Files.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Numbers.h"

namespace Corvane::Tidewire::Common {

std::string Util::ConfigPath() { return (Engine::Folders::Current().assets / "Config").string(); }

pugi::xml_document Util::LoadXmlConfig(const std::string& fileName) {
    const std::string path = Engine::Files::Asset("Config/" + fileName).string();
    logger->InfoFormat("LoadXmlConfig {0}", path);
    return LoadXmlFile(path);
}

pugi::xml_document Util::LoadXmlFile(const std::string& path) {
    const auto text = Engine::Files::Read(path);
    if (!text) throw std::runtime_error("Xml file " + path + " no exists");
    pugi::xml_document document;
    // load_buffer copies the text, so the document doesn't depend on it afterwards.
    // parse_ws_pcdata also keeps text nodes that hold nothing but white space, so a loop over
    // children can meet nodes that aren't elements.
    const pugi::xml_parse_result result =
        document.load_buffer(text->data(), text->size(), pugi::parse_default | pugi::parse_ws_pcdata);
    // pugixml reports malformed text through this result instead of an exception. Without the
    // throw, callers would get a tree that ends at the error.
    if (!result)
        throw std::runtime_error("Xml file " + path + ": " + result.description() + " at byte " +
                                 std::to_string(result.offset));
    return document;
}

pugi::xml_node Util::GetSection(const pugi::xml_node& element, const std::string& name) {
    const pugi::xml_node section = element.child(name.c_str());
    if (!section) throw std::invalid_argument("Config section '" + name + "' no defined");
    return section;
}

// A missing section gives a null node, which has no attributes, so the call ends in the default
// just as for a missing attribute.
std::int32_t Util::GetAttribute(const pugi::xml_node& element, const std::string& section,
                                const std::string& attribute, std::int32_t otherwise) {
    return GetAttribute(element.child(section.c_str()), attribute, otherwise);
}

std::string Util::GetAttribute(const pugi::xml_node& element, const std::string& section,
                               const std::string& attribute, const std::string& otherwise) {
    // Null handles pass through the whole chain. An attribute that is there but empty gives an
    // empty text, not the default.
    return element.child(section.c_str()).attribute(attribute.c_str()).as_string(otherwise.c_str());
}

std::int32_t Util::GetAttribute(const pugi::xml_node& element, const std::string& attribute,
                                std::int32_t otherwise) {
    // Only a missing attribute takes the default. One that is there but can't be read as a number
    // throws, so a typing error in a file doesn't pass for the default.
    const pugi::xml_attribute found = element.attribute(attribute.c_str());
    if (!found) return otherwise;
    if (const auto number = NumberFromText<std::int32_t>(found.value())) return *number;
    throw std::invalid_argument("attribute " + attribute + " is no whole number: " + found.value());
}

std::string Util::FilePath(const std::string& relativePath) {
    // An absolute path would replace the assets folder instead of being appended: "/a.xml" stays
    // "/a.xml".
    return (Engine::Folders::Current().assets / relativePath).string();
}

std::string Util::ExePath() {
    // The link is read on the first call, and later calls copy the kept text. If reading throws,
    // nothing is kept and the next call tries again.
    static const std::string path = std::filesystem::read_symlink("/proc/self/exe").string();
    return path;
}

std::string Util::ExeDir() { return std::filesystem::path(ExePath()).parent_path().string(); }

} // namespace Corvane::Tidewire::Common

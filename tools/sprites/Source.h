#pragma once

#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include <pugixml.hpp>

namespace Sprites {

// What is wrong, each as "file:line: what".
using Problems = std::vector<std::string>;

// What is wrong, thrown by code that doesn't know the line that it works for.
struct Fault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Throws Fault when there is no such file.
std::string ReadFile(const std::filesystem::path& path);
// The files with this ending, in the order of their names.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view ending);
// None unless the whole word is a finite number.
std::optional<double> ToNumber(std::string_view word);

// An XML file that knows the lines of its elements. One that can't be read is a problem, and empty.
class XmlFile {
public:
    XmlFile(std::filesystem::path file, Problems& problems);

    pugi::xml_node Root() const { return document.document_element(); }
    std::string Where(const pugi::xml_node& node) const { return Where(node.offset_debug()); }

private:
    std::string Where(std::ptrdiff_t offset) const;

    std::filesystem::path path;
    std::string text;
    pugi::xml_document document;
};

} // namespace Sprites

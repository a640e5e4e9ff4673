#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"

namespace pugi {
class xml_document;
class xml_node;
} // namespace pugi

namespace Engine {

class Atlas;
struct Sprite;
class Template;

// An XML file, or what is wrong with it.
struct LayoutFile {
    std::string path; // "UI/Shop/Shop.xml"
    std::shared_ptr<pugi::xml_document> document;
    std::vector<std::ptrdiff_t> lines; // where each begins
    std::string fault;

    static std::shared_ptr<LayoutFile> Read(std::string_view xml, std::string_view path);
    // "UI/Shop/Shop.xml:12"
    std::string Where(const pugi::xml_node& node) const;
};

// A named way of writing an object: attributes and children that its users don't write again.
struct Style {
    std::string name;
    std::shared_ptr<LayoutFile> file;
    std::shared_ptr<pugi::xml_node> node;
    std::set<std::string, std::less<>> parameters; // attributes that stand as {name} in its children

    static std::shared_ptr<const Style> Read(const std::shared_ptr<LayoutFile>& file,
                                             const pugi::xml_node& node);
};

// What the layouts share: the styles and colours of assets/Styles, and everything that was read for them.
class Library {
public:
    // The library of the present assets folder.
    static Library& Current();
    static void Forget();

    std::shared_ptr<const Style> FindStyle(std::string_view name) const;
    // "#rrggbb", "#rrggbbaa" or a colour's name, which may have an alpha: "accent 0.5".
    std::optional<Color> FindColor(std::string_view text) const;
    // "shopiconbg/kuangbai_01" is a sprite of an atlas, "UI/sky.png" a picture file, anything else the name
    // on a plate. Throws std::runtime_error.
    Ptr<Sprite> FindSprite(std::string_view text);
    // Finds a layout by its path without the ending. None when it is missing.
    std::shared_ptr<LayoutFile> FindFile(std::string_view path);

    std::map<std::string, Ptr<Template>, std::less<>> templates;
    const std::vector<std::string>& Faults() const { return faults; }

private:
    explicit Library(const std::filesystem::path& folder);
    static std::unique_ptr<Library>& Instance();
    void AddStyles(const std::shared_ptr<LayoutFile>& file);

    std::filesystem::path folder;
    std::map<std::string, std::shared_ptr<const Style>, std::less<>> styles;
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, Ptr<Atlas>, std::less<>> atlases;
    std::map<std::string, Ptr<Sprite>, std::less<>> sprites;
    std::map<std::string, std::shared_ptr<LayoutFile>, std::less<>> files;
    std::vector<std::string> faults;
};

} // namespace Engine

/*
 * Loads layout files and keeps what they share: colours, styles, sprites and the files that others
 * use. Current holds one library for the present assets folder; building it reads the style files,
 * and the rest is read when first asked for and then kept until Forget or a change of folder.
 * Parsing doesn't throw: a broken file carries its fault with it, and AddStyles collects those of
 * the style files. A picture or an atlas sprite that can't be found does throw.
 */
#include "engine/templates/Library.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <set>
#include <stdexcept>

#include <pugixml.hpp>

#include "engine/core/Files.h"
#include "engine/draw/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/templates/Written.h"

namespace Engine {

std::shared_ptr<LayoutFile> LayoutFile::Read(std::string_view xml, std::string_view path) {
    auto file = std::make_shared<LayoutFile>();
    file->path = path;
    file->document = std::make_shared<pugi::xml_document>();
    file->lines.push_back(0);
    for (std::size_t i = 0; i < xml.size(); ++i)
        if (xml[i] == '\n') file->lines.push_back(static_cast<std::ptrdiff_t>(i) + 1);
    // The document copies the text, so the caller's buffer may go afterwards. Blanks around texts
    // are trimmed.
    const pugi::xml_parse_result result = file->document->load_buffer(
        xml.data(), xml.size(), pugi::parse_default | pugi::parse_trim_pcdata, pugi::encoding_utf8);
    if (!result) {
        const auto line = std::ranges::upper_bound(file->lines, result.offset) - file->lines.begin();
        file->fault = file->path + ":" + std::to_string(line) + ": " + result.description();
    } else if (!file->document->document_element()) {
        file->fault = file->path + ": there is no object in it";
    }
    return file;
}

std::string LayoutFile::Where(const pugi::xml_node& node) const {
    const auto line = std::ranges::upper_bound(lines, node.offset_debug()) - lines.begin();
    return path + ":" + std::to_string(line);
}

std::shared_ptr<const Style> Style::Read(const std::shared_ptr<LayoutFile>& file,
                                         const pugi::xml_node& node) {
    auto style = std::make_shared<Style>();
    style->name = node.attribute("name").value();
    style->file = file;
    // The node is a mere handle into the document. The style holds the file as well, which keeps
    // the document alive as long as the style.
    style->node = std::make_shared<pugi::xml_node>(node);
    // Finds the parameters: whatever stands in braces and begins with a letter. "{0}" belongs to the texts.
    struct Walker : pugi::xml_tree_walker {
        std::set<std::string, std::less<>>* names;
        void Look(std::string_view text) const {
            // Goes on one character behind each opening brace, so an unclosed or empty pair
            // doesn't stop the search.
            for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
                const std::size_t end = text.find('}', at);
                if (end != text.npos && end > at + 1 &&
                    std::isalpha(static_cast<unsigned char>(text[at + 1])))
                    names->emplace(text.substr(at + 1, end - at - 1));
            }
        }
        bool for_each(pugi::xml_node& child) override {
            for (const pugi::xml_attribute& attribute : child.attributes())
                Look(attribute.value());
            Look(child.value());
            return true;
        }
    } walker;
    walker.names = &style->parameters;
    pugi::xml_node root = node;
    // Visits what is below the style's element, not the element itself, so braces in the style's
    // own attributes make no parameters.
    root.traverse(walker);
    return style;
}

std::unique_ptr<Library>& Library::Instance() {
    static std::unique_ptr<Library> library;
    return library;
}

Library& Library::Current() {
    std::unique_ptr<Library>& library = Instance();
    const std::filesystem::path& folder = Folders::Current().assets;
    // A change of the assets folder throws the whole library away, so a reference from an earlier
    // call must not be kept. Styles and files are shared and outlive it.
    if (!library || library->folder != folder) library.reset(new Library(folder));
    return *library;
}

void Library::Forget() { Instance().reset(); }

Library::Library(const std::filesystem::path& folder) : folder(folder) {
    // A folder is listed in no fixed order. The set sorts the names, so which of two styles with
    // the same name counts, and how the faults are ordered, doesn't change from run to run.
    std::set<std::filesystem::path> names;
    // With an error code a missing folder gives an empty loop instead of an exception.
    std::error_code noFolder;
    for (const auto& entry : std::filesystem::directory_iterator(folder / "Styles", noFolder))
        if (entry.path().extension() == ".xml") names.insert("Styles" / entry.path().filename());
    // A file that can't be read counts as empty, which Read turns into a fault of that file.
    for (const std::filesystem::path& name : names)
        AddStyles(LayoutFile::Read(Files::Read(folder / name).value_or(""), name.string()));
}

void Library::AddStyles(const std::shared_ptr<LayoutFile>& file) {
    if (!file->fault.empty()) {
        faults.push_back(file->fault);
        return;
    }
    for (const pugi::xml_node node : file->document->document_element().children()) {
        const std::string name = node.attribute("name").value();
        if (node.name() == std::string_view("color")) {
            // Colours are entered in order, so one can build on another that stands before it. A
            // colour defined again replaces the first.
            if (const std::optional<Color> color = FindColor(node.attribute("value").value()))
                colors[name] = *color;
            else
                faults.push_back(file->Where(node) + ": the colour " + name + " has no value");
        } else if (node.name() == std::string_view("style") && !name.empty()) {
            // The first style of a name stays; the second is reported and dropped.
            if (!styles.emplace(name, Style::Read(file, node)).second)
                faults.push_back(file->Where(node) + ": there are two styles called " + name);
        } else {
            faults.push_back(file->Where(node) + ": <" + node.name() + "> is neither a style nor a colour");
        }
    }
}

std::shared_ptr<const Style> Library::FindStyle(std::string_view name) const {
    const auto place = styles.find(name);
    return place == styles.end() ? nullptr : place->second;
}

std::optional<Color> Library::FindColor(std::string_view text) const {
    const std::vector<std::string_view> words = Written::Words(text);
    // A colour is one word, or two when the second gives its opacity: "gold 0.5" is gold with that
    // alpha.
    if (words.empty() || words.size() > 2) return std::nullopt;
    const std::string_view name = words.front();
    Color color;
    if (name.starts_with('#')) {
        unsigned number = 0;
        const auto [end, error] = std::from_chars(name.data() + 1, name.data() + name.size(), number, 16);
        // The number has to fill the whole word, and the length counts the "#": 7 for six digits,
        // 9 for eight.
        if (error != std::errc() || end != name.data() + name.size() ||
            (name.size() != 7 && name.size() != 9))
            return std::nullopt;
        // Six digits are moved up to make room for a full alpha. "#ff8000" becomes 0xff8000ff, so
        // red is 1, green 128 / 255, blue 0 and alpha 1.
        if (name.size() == 7) number = number << 8 | 0xff;
        const auto share = [&](int shift) { return static_cast<float>(number >> shift & 0xff) / 255; };
        color = {share(24), share(16), share(8), share(0)};
    } else {
        const auto place = colors.find(name);
        if (place == colors.end()) return std::nullopt;
        color = place->second;
    }
    if (words.size() == 2) {
        const auto [end, error] =
            std::from_chars(words[1].data(), words[1].data() + words[1].size(), color.a);
        if (error != std::errc() || end != words[1].data() + words[1].size()) return std::nullopt;
    }
    return color;
}

Ptr<Sprite> Library::FindSprite(std::string_view text) {
    if (const auto place = sprites.find(text); place != sprites.end()) return place->second;
    Ptr<Sprite> sprite;
    const std::size_t slash = text.find('/');
    // Asked first, as the path of a picture may contain slashes, which would otherwise mean an
    // atlas.
    if (text.ends_with(".png") || text.ends_with(".jpg")) {
        sprite = Sprite::OfFile(Files::Asset(text), text);
        if (!sprite) throw std::runtime_error("there is no picture " + std::string(text));
    } else if (slash == text.npos) {
        sprite = Sprite::Plate(text);
    } else {
        // The first slash ends the name of the atlas, and the rest names the sprite:
        // "Shop/gold/big" looks for "gold/big" in "AtlasPrefab/Shop".
        const std::string path = "AtlasPrefab/" + std::string(text.substr(0, slash));
        auto atlas = atlases.find(path);
        // A failed load is kept like a good one, so an atlas is loaded once.
        if (atlas == atlases.end()) atlas = atlases.emplace(path, Atlas::Load(path)).first;
        if (atlas->second) sprite = atlas->second->Find(text.substr(slash + 1));
        if (!sprite) throw std::runtime_error("there is no sprite " + std::string(text));
    }
    // Reached only without an exception, so a name that wasn't found is looked for again next
    // time.
    sprites.emplace(text, sprite);
    return sprite;
}

std::shared_ptr<LayoutFile> Library::FindFile(std::string_view path) {
    if (const auto place = files.find(path); place != files.end()) return place->second;
    std::shared_ptr<LayoutFile> file;
    const std::string name = std::string(path) + ".xml";
    // "UI/Shop" is read from "UI/Shop.xml". A missing file gives null, and a broken one a file
    // with its fault set, so callers check both.
    if (const std::optional<std::string> text = Files::Read(Files::Asset(name)))
        file = LayoutFile::Read(*text, name);
    // A missing file is remembered as well, so one that is added later isn't seen until the
    // library is built anew.
    files.emplace(path, file);
    return file;
}

} // namespace Engine

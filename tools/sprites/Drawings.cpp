/*
 * Loads the sheets of symbols and makes a standalone piece of SVG out of one symbol at a time. The
 * constructor checks the colour words of each sheet, and Find relies on that. Find copies the
 * symbol into a new document, then walks it once: this pulls in what it refers to and has Paint
 * replace our colour words. The palette is held by reference and must outlive the object.
 */
#include "Drawings.h"
#include "SvgRules.h"

#include <sstream>

#include <fmt/format.h>

namespace Sprites {

namespace {

// The element, then all below it; also those that are appended meanwhile.
template <class Visit>
void ForEachElement(pugi::xml_node element, const Visit& visit) {
    if (element.type() != pugi::node_element) return;
    visit(element);
    for (pugi::xml_node child = element.first_child(); child; child = child.next_sibling())
        ForEachElement(child, visit);
}

} // namespace

Drawings::Drawings(const std::filesystem::path& folder, const Palette& palette, Problems& problems)
    : palette(palette) {
    for (const std::filesystem::path& file : FilesIn(folder, ".svg")) {
        // A sheet is known by its file name without the ending, the part before the slash in Find.
        const XmlFile& sheet = sheets.try_emplace(file.stem(), file, problems).first->second;
        ForEachElement(sheet.Root(), [&](const pugi::xml_node& element) {
            std::vector<std::string> faults = Svg::Faults(element);
            // Only whether the word is known matters here, so white and an empty node stand in for
            // the colour and the place of gradients.
            for (const pugi::xml_attribute attribute : element.attributes())
                if ((Svg::IsPaint(attribute) && !Paint(attribute.value(), {}, {})) ||
                    (attribute.name() == std::string_view("color") && !palette.Find(attribute.value())))
                    faults.push_back(fmt::format("no colour is called \"{}\"", attribute.value()));
            for (const std::string& fault : faults)
                problems.push_back(sheet.Where(element) + ": " + fault);
        });
    }
}

std::optional<std::string> Drawings::Paint(std::string_view word, const Color& own,
                                           pugi::xml_node defs) const {
    // Such a value stays as it is, also one that Paint itself has made. Hex colours come out
    // unchanged too, so it does no harm to visit an element that Find has added.
    if (word == "none" || word.starts_with("url(#")) return std::string(word);
    if (word != "shaded" && !word.ends_with(".shaded")) {
        const std::optional<Color> color = palette.Find(word, own);
        return color ? std::optional(color->Hex()) : std::nullopt;
    }
    const std::optional<Color> middle =
        word == "shaded" ? own : palette.Find(word.substr(0, word.rfind('.')), own);
    if (!middle) return std::nullopt;
    // Named by its colour, so that shapes of one colour share a gradient: "e8b04a.shaded" gives
    // "shadede8b04a".
    const std::string id = "shaded" + middle->Hex().substr(1);
    if (!Svg::FindId(defs, id)) {
        // Runs from top to bottom of the painted shape. The tones can be dereferenced, since Find
        // knows "light" and "dark" for any colour.
        const std::string gradient = fmt::format(
            R"(<linearGradient id="{}" x2="0" y2="1"><stop stop-color="{}"/>)"
            R"(<stop offset=".45" stop-color="{}"/><stop offset="1" stop-color="{}"/></linearGradient>)",
            id, palette.Find("light", *middle)->Hex(), middle->Hex(), palette.Find("dark", *middle)->Hex());
        defs.append_buffer(gradient.data(), gradient.size());
    }
    return "url(#" + id + ")";
}

Figure Drawings::Find(const std::string& name, std::optional<Color> color) const {
    const std::size_t slash = name.find('/');
    const auto sheet = sheets.find(name.substr(0, slash));
    const pugi::xml_node all = sheet == sheets.end() ? pugi::xml_node() : sheet->second.Root();
    // Ids are compared with the part after the slash. An unknown sheet gives an empty node, in
    // which nothing is found.
    const pugi::xml_node symbol = all.find_child_by_attribute("symbol", "id", name.c_str() + slash + 1);
    if (!symbol) throw Fault("there is no drawing \"" + name + "\"");
    if (!color) color = palette.Find(symbol.attribute("color").as_string("white"));
    const Box view = *Svg::ToBox(symbol.attribute("viewBox").value());

    // The symbol and what it refers to. A symbol that another one uses is a part of it, at the
    // same coordinates.
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("g");
    // Moves the corner of the view box to 0 0: a box that starts at 10 20 is shifted by -10 -20.
    root.append_attribute("transform") = fmt::format("translate({} {})", -view.x, -view.y).c_str();
    root.append_attribute("fill") = "main";
    root.append_attribute("stroke-linejoin") = "round";
    root.append_attribute("stroke-linecap") = "round";
    root.append_copy(symbol);
    // Must be the last child, so that the walk reaches what it appends here, and what that refers
    // to in turn.
    pugi::xml_node defs = root.append_child("defs");
    ForEachElement(root, [&](pugi::xml_node element) {
        // SVG doesn't draw a symbol by itself, but it draws a group.
        if (element.name() == std::string_view("symbol")) element.set_name("g");
        element.remove_attribute("color");
        for (pugi::xml_attribute attribute : element.attributes()) {
            // What is there already isn't copied again, which also ends circles of references.
            if (const std::string id = Svg::Target(attribute); !id.empty() && !Svg::FindId(root, id))
                defs.append_copy(Svg::FindId(all, id));
            if (Svg::IsPaint(attribute)) attribute = Paint(attribute.value(), *color, defs)->c_str();
        }
    });

    std::ostringstream text;
    root.print(text, "", pugi::format_raw);
    std::optional<Box> room = Svg::ToBox(symbol.attribute("data-room").value());
    // The room moves along with the drawing.
    if (room) room = Box{room->x - view.x, room->y - view.y, room->width, room->height};
    return {text.str(), view.width, view.height, room};
}

} // namespace Sprites

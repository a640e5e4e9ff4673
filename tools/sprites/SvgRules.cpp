/*
 * Checks one element of a drawing at a time against fixed lists of names and answers with readable
 * complaints. Faults is the entry: it sends each attribute through Fits, which picks a small
 * parser by the attribute's name, and looks up ids and links from the root, so the whole document
 * must be loaded before its first element is checked. The parsers share TakeNumbers, which eats
 * its way through a view of the text and leaves the rest to its caller.
 */
#include "SvgRules.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <map>
#include <set>

#include <fmt/format.h>

namespace Sprites::Svg {

namespace {

using Names = std::set<std::string_view>;

const Names elements{"svg",      "symbol",         "defs",          "g",       "use",
                     "path",     "rect",           "circle",        "ellipse", "stop",
                     "clipPath", "linearGradient", "radialGradient"};
const Names paints{"fill", "stroke", "stop-color"};
const Names numbers{
    "x",  "y",      "x1",          "y1", "x2",      "y2",           "width",          "height",
    "cx", "cy",     "r",           "rx", "opacity", "fill-opacity", "stroke-opacity", "stop-opacity",
    "ry", "offset", "stroke-width"};
// Fits takes these whatever their value; a link in one of them is still followed up through
// Target.
const Names others{"xmlns",     "id",        "href",          "color",          "clip-path",
                   "fill-rule", "clip-rule", "gradientUnits", "stroke-linecap", "stroke-dasharray"};

// Takes the numbers that the text begins with.
std::vector<double> TakeNumbers(std::string_view& text) {
    for (std::vector<double> taken;;) {
        // Separators go first even if no number follows, so the caller finds its next letter or
        // bracket at the front, or an empty text. A sign also parts numbers: "10-5" gives 10 and
        // -5.
        text.remove_prefix(std::min(text.find_first_not_of(" ,"), text.size()));
        double number = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error != std::errc()) return taken;
        taken.push_back(number);
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    }
}

bool IsPath(std::string_view text) {
    static const std::map<int, std::size_t> counts{{'m', 2}, {'l', 2}, {'h', 1}, {'v', 1}, {'c', 6},
                                                   {'s', 4}, {'q', 4}, {'t', 2}, {'a', 7}, {'z', 0}};
    if (!text.starts_with('M') && !text.starts_with('m')) return false;
    while (!text.empty()) {
        const auto command = counts.find(std::tolower(static_cast<unsigned char>(text.front())));
        if (command == counts.end()) return false;
        text.remove_prefix(1);
        const std::size_t given = TakeNumbers(text).size(), wanted = command->second;
        // Arguments may repeat, so "L1 2 3 4" passes as two points, while "L1 2 3" fails. An arc's
        // flags must stand apart: "a1 1 0 01 5 5" counts as six numbers, not seven.
        if (wanted == 0 ? given != 0 : given == 0 || given % wanted != 0) return false;
    }
    return true;
}

bool IsTransform(std::string_view text) {
    static const std::map<std::string_view, std::set<std::size_t>> counts{
        {"translate", {1, 2}}, {"scale", {1, 2}}, {"rotate", {1, 3}}, {"matrix", {6}}};
    while (!text.empty()) {
        const std::size_t bracket = text.find('(');
        const auto step = counts.find(text.substr(0, bracket));
        if (bracket == text.npos || step == counts.end()) return false;
        text.remove_prefix(bracket + 1);
        if (!step->second.contains(TakeNumbers(text).size()) || !text.starts_with(')')) return false;
        // The closing bracket is at 0, so the search starts at 1. Once "translate(3 4) scale(2)"
        // has lost its first step, "scale(2)" is left.
        text.remove_prefix(std::min(text.find_first_not_of(' ', 1), text.size()));
    }
    return true;
}

bool Fits(std::string_view name, std::string_view value) {
    if (name == "d") return IsPath(value);
    if (name == "transform") return IsTransform(value);
    if (name == "viewBox" || name == "data-room") return ToBox(value).has_value();
    if (numbers.contains(name)) return ToNumber(value).has_value();
    return paints.contains(name) || others.contains(name);
}

} // namespace

std::vector<std::string> Faults(const pugi::xml_node& element) {
    std::vector<std::string> faults;
    const std::string_view kind = element.name();
    if (!elements.contains(kind)) faults.push_back(fmt::format("drawings have no <{}>", kind));
    if (kind == "symbol" && (!element.attribute("id") || !element.attribute("viewBox")))
        faults.emplace_back("a symbol needs an id and a viewBox");
    // FindId gives the first holder in document order, so the complaint falls on the later ones.
    if (const pugi::xml_attribute id = element.attribute("id");
        id && FindId(element.root(), id.value()) != element)
        faults.push_back(fmt::format("the id {} is taken", id.value()));
    for (const pugi::xml_attribute attribute : element.attributes()) {
        if (!Fits(attribute.name(), attribute.value()))
            faults.push_back(fmt::format("{}=\"{}\" isn't understood", attribute.name(), attribute.value()));
        // An empty id must not reach FindId, where it would match the first node that has no id at
        // all.
        if (const std::string id = Target(attribute); !id.empty() && !FindId(element.root(), id))
            faults.push_back("nothing has the id " + id);
    }
    return faults;
}

bool IsPaint(const pugi::xml_attribute& attribute) { return paints.contains(attribute.name()); }

std::string Target(const pugi::xml_attribute& attribute) {
    const std::string value = attribute.value();
    if (attribute.name() == std::string_view("href")) return value.substr(value.starts_with('#') ? 1 : 0);
    // "url(#clip)" has 10 characters; 5 before the id and 1 after it leave 4.
    return value.starts_with("url(#") && value.ends_with(')') ? value.substr(5, value.size() - 6) : "";
}

pugi::xml_node FindId(const pugi::xml_node& below, std::string_view id) {
    return below.find_node([&](const pugi::xml_node& node) { return node.attribute("id").value() == id; });
}

std::optional<Box> ToBox(std::string_view text) {
    const std::vector<double> n = TakeNumbers(text);
    // The negated tests also refuse NaN, which from_chars can read. "0 0 24 24" passes; "0 0 24 0"
    // and "0 0 24 24px" don't.
    if (!text.empty() || n.size() != 4 || !(n[2] > 0) || !(n[3] > 0)) return std::nullopt;
    return Box{n[0], n[1], n[2], n[3]};
}

} // namespace Sprites::Svg

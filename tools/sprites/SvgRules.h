#pragma once

#include "Figure.h"
#include "Source.h"

// The part of SVG that the drawings are written in. The renderer passes over what it doesn't understand, so a
// slip would only show as a hole in a picture.
namespace Sprites::Svg {

// What is wrong with the element itself, its colours apart.
std::vector<std::string> Faults(const pugi::xml_node& element);

bool IsPaint(const pugi::xml_attribute& attribute);
// The id in "#id" of a link or in "url(#id)"; empty for every other value.
std::string Target(const pugi::xml_attribute& attribute);
pugi::xml_node FindId(const pugi::xml_node& below, std::string_view id);
// Reads "x y width height".
std::optional<Box> ToBox(std::string_view text);

} // namespace Sprites::Svg

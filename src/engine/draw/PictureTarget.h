#pragma once

#include <string_view>

#include "engine/core/Ptr.h"
#include "engine/draw/Texture.h"

// A picture that a camera of one layout draws and raw images of others show. All of them name the same file
// under assets, which ends in ".target" and holds the width and the height in pixels.
namespace Engine::PictureTarget {

// Finds the picture by its path with the ending. It is the same one for as long as somebody holds it, and
// transparent until a camera draws. Throws std::runtime_error when the file is missing or holds no size.
Ptr<Texture> Find(std::string_view path);

} // namespace Engine::PictureTarget

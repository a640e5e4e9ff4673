/*
 * Keeps one shared texture for each target file, so that what one camera draws is what others
 * show. A path still held by somebody gives that same texture; otherwise the file is read for the
 * size and a new one is made.
 */
#include "engine/draw/PictureTarget.h"

#include <algorithm>
#include <map>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <string>

#include "engine/core/Files.h"

namespace Engine::PictureTarget {

Ptr<Texture> Find(std::string_view path) {
    static std::map<std::filesystem::path, std::weak_ptr<Texture>> known;
    const std::filesystem::path file = Files::Asset(path);
    if (auto held = known[file].lock()) return Ptr<Texture>(std::move(held));

    const auto text = Files::Read(file);
    if (!text) throw std::runtime_error("there is no picture target " + std::string(path));
    int width = 0, height = 0;
    std::istringstream(*text) >> width >> height;
    if (std::min(width, height) < 1 || std::max(width, height) > Texture::kMostSide)
        throw std::runtime_error(std::string(path) + " holds no width and height that a picture can have");
    const auto picture = MakePtr<Texture>(width, height);
    // Only a weak entry, so the texture goes with its last holder.
    known[file] = picture.Shared();
    return picture;
}

} // namespace Engine::PictureTarget

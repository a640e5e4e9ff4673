#pragma once

#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Texture.h"

namespace Engine {

// A picture for the interface: a texture, or a file that is only read to be scaled for the screen.
// Without either it is drawn as a coloured plate that shows its name.
struct Sprite {
    std::string name;
    Ptr<Texture> texture;
    Vector2 size{100, 100}; // native size in canvas units
    Vector4 border{0};      // left, bottom, right, top: what a sliced image doesn't stretch
    std::string file;

    bool IsPlate() const { return !texture && file.empty(); }
    const std::string& Source() const { return file.empty() ? name : file; }

    // A sprite that shows a whole texture.
    static Ptr<Sprite> Of(Ptr<Texture> texture, std::string_view name = "");
    // The same for a PNG file. None when it isn't one.
    static Ptr<Sprite> OfFile(const std::filesystem::path& file, std::string_view name);
    // The plate that stands in for an unknown picture. Writes an error into the log.
    static Ptr<Sprite> Plate(std::string_view name, Vector2 size = {100, 100});
};

// Sprites by name. The build paints them from the atlas's file, as assets/README.md tells, and leaves under
// Made/Sprites a folder with NAME.pixels for each sprite, and beside it a list with a line for each:
//   "name" width height left bottom right top
class Atlas {
public:
    // Loads an atlas by the path of its file without the ending ".atlas". None when there is no such atlas.
    static Ptr<Atlas> Load(std::string_view path);

    // None when the atlas has no such sprite.
    Ptr<Sprite> Find(std::string_view name) const;
    void Add(Ptr<Sprite> sprite);
    const OrderedMap<std::string, Ptr<Sprite>>& Sprites() const { return sprites; }

private:
    OrderedMap<std::string, Ptr<Sprite>> sprites;
};

} // namespace Engine

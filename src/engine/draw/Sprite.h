#pragma once

#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Texture.h"

namespace Engine {

// A picture for the interface. Without a texture it is drawn as a coloured plate that shows its name.
struct Sprite {
    std::string name;
    Ptr<Texture> texture;
    Vector2 size{100, 100}; // native size in canvas units
    Vector4 border{0};      // left, bottom, right, top: what a sliced image doesn't stretch

    // One that shows a whole texture.
    static Ptr<Sprite> Of(Ptr<Texture> texture, std::string_view name = "");
    static Ptr<Sprite> Plate(std::string_view name, Vector2 size = {100, 100});
};

// Sprites by name. The list of an atlas is a text file under assets, one sprite a line:
//   name width height [left bottom right top]
// with '#' before remarks; a name with spaces stands in quotes. A sprite's picture is NAME.png in the folder
// named as the list; where it is missing, the sprite is a plate.
class Atlas {
public:
    // By the path of the list without its ending ".atlas". None when there is no such file.
    static Ptr<Atlas> Load(std::string_view path);

    // None when the atlas has no such sprite.
    Ptr<Sprite> Find(std::string_view name) const;
    void Add(Ptr<Sprite> sprite);
    const OrderedMap<std::string, Ptr<Sprite>>& Sprites() const { return sprites; }

private:
    OrderedMap<std::string, Ptr<Sprite>> sprites;
};

} // namespace Engine

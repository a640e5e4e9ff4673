#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"

struct PlakSprite {
    std::string SpriteName;
    Ptr<Engine::Sprite> Sprite_;
};

// The pictures of an atlas by name.
class PlakAtlas {
public:
    explicit PlakAtlas(Ptr<Engine::Atlas> sprites);

    // The first one of that name. None, and a line in the log, when there is no such picture.
    Ptr<Engine::Sprite> GetSprite(std::string_view name) const;

    std::vector<PlakSprite> SpriteData; // in the order of the atlas

private:
    Ptr<Engine::Atlas> sprites; // may have a stand-in for names that it doesn't list
};

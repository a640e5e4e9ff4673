#pragma once

#include <string_view>
#include <utility>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"

// The pictures of an atlas by name.
class PlakAtlas {
public:
    explicit PlakAtlas(Ptr<Engine::Atlas> sprites) : sprites(std::move(sprites)) {}

    // None, and a line in the log, when there is no such picture.
    Ptr<Engine::Sprite> GetSprite(std::string_view name) const;

private:
    Ptr<Engine::Atlas> sprites;
};

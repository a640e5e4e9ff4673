#pragma once

#include <cstddef>
#include <cstdint>
#include <list>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/Math.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// Sprites as they go onto the screen: scaled, sliced, coloured, and with their name on those that have no
// picture. Making one is slow and copying it quick, so those used last are kept. Main thread only.
class PictureCache {
public:
    struct Look {
        int width, height; // in pixels
        float scale = 1;   // pixels of a canvas unit, for borders and names
        Color tint;        // without its alpha
        bool grey = false;
        bool sliced = false;
    };

    static PictureCache& Current();

    // The texture stays good until the next call.
    const Texture& Get(const Sprite& sprite, const Look& look);
    // The sprite's texture or file as it is. None for a plate.
    Ptr<Texture> Read(const Sprite& sprite);

private:
    struct Key {
        std::uint64_t texture = 0;
        std::string source;
        int width = 0, height = 0, scale = 0;
        std::uint32_t look = 0;
        Vector4 border{0};
        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        std::size_t operator()(const Key& key) const;
    };
    struct Entry {
        Key key;
        Ptr<Texture> picture;
    };

    Ptr<Texture> Find(const Key& key);
    void Keep(const Key& key, const Ptr<Texture>& picture);

    std::list<Entry> entries; // the one used last first
    std::unordered_map<Key, std::list<Entry>::iterator, KeyHash> places;
    std::size_t pixels = 0;
    // A picture that is read again may be scaled anew in every frame, as the signs over tanks are, so its
    // file is also kept in its own size.
    std::unordered_set<std::string> filesRead;
};

} // namespace Engine

#pragma once

#include <cstdint>
#include <unordered_map>

#include "engine/gpu/GlName.h"

namespace Engine {

class Texture;
struct Mesh;

// The copies of meshes and textures on the graphics card. Each is made when it is first drawn, again when its
// stamp has changed, and dropped when it hasn't been drawn for a while.
class Uploads {
public:
    // Blending two sizes of a texture hides where one takes over, and doubles the work of reading it.
    explicit Uploads(bool blendsSizes) : blendsSizes(blendsSizes) {}

    struct Copy {
        std::uint64_t stamp = 0;
        int lastRound = 0;
        bool opaque = true;
    };
    struct MeshCopy : Copy {
        GlVertexArray layout;
        GlBuffer vertices, triangles;
        int count = 0; // of corners
        bool hasUvs = false;

        void Draw() const;
    };
    struct TextureCopy : Copy {
        GlTexture picture;
        bool repeats = false;

        void Bind(bool repeated);
    };

    // These copies are good until the next round.
    const MeshCopy& Of(const Mesh& mesh);
    TextureCopy& Of(const Texture& texture);
    // To be called once for each picture that is drawn.
    void NextRound();

    // Copies the picture into the bound texture, from which shaders then read its right colours.
    static void Send(const Texture& texture);

private:
    bool blendsSizes;
    int round = 0;
    // The addresses only serve to find the copies; what was there may be long gone.
    std::unordered_map<const Mesh*, MeshCopy> meshes;
    std::unordered_map<const Texture*, TextureCopy> textures;
};

} // namespace Engine

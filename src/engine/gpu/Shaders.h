#pragma once

#include <cstddef>
#include <map>
#include <span>
#include <utility>

#include "engine/core/Math.h"
#include "engine/gpu/GlName.h"

namespace Engine {

// What a vertex brings to a shader.
enum class Input : GLuint { Place, Normal, Uv, Color };

// Makes the bound vertex array read an input from the bound buffer, so many floats of each vertex.
void Feed(Input input, int floats, std::size_t vertexBytes, std::size_t offset);

// Binds the buffer, and replaces what it holds.
template <class T>
void Fill(GLenum role, GLuint buffer, std::span<const T> values, GLenum use = GL_STREAM_DRAW) {
    glBindBuffer(role, buffer);
    glBufferData(role, static_cast<GLsizeiptr>(values.size_bytes()), values.data(), use);
}

// The block "Scene" of the shaders, in the uniform buffer 0: what is the same for all that one view shows.
struct SceneValues {
    glm::mat4 worldToClip, worldToShadow, cameraToClip, cameraToWorld;
    Vector4 hazeByWorld, hazeByCamera; // their dot product with a place is 0 where it begins, 1 where it ends
    Vector4 sky, equator, ground, sunlight;
    Vector4 towardsSun; // w: the width of a pixel of the shadow map
    Vector4 zenith, horizon;
};

// The programs of one context, each compiled when it is first used.
class Shaders {
public:
    enum class Kind {
        Model, // a mesh in light and haze
        Shape, // a mesh in one colour, for shadows and outlines
        Patch, // triangles as the camera sees them, in haze
        Sky,
        Copy // a picture onto a part of another
    };
    // A software driver pays for each line of a shader in each pixel, so what isn't needed isn't compiled in.
    enum Option : unsigned { Textured = 1, Shadowed = 2, Smoothed = 4, BlueFirst = 8, Soft = 16 };
    static constexpr GLint kShadowUnit = 1; // pictures are in the texture unit 0

    // A compiled program, and where its uniforms are.
    struct Program {
        GLuint name;
        GLint matrix, normalMatrix, tint, tiling, lit, part;
    };

    Shaders() = default;
    ~Shaders();
    Shaders(const Shaders&) = delete;
    Shaders& operator=(const Shaders&) = delete;

    // Throws std::runtime_error with the driver's words when the program doesn't compile.
    const Program& Use(Kind kind, unsigned options = 0);

private:
    std::map<std::pair<Kind, unsigned>, Program> programs;
    GLuint inUse = 0;
};

} // namespace Engine

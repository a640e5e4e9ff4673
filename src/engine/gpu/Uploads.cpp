/*
 * Turns meshes and textures into objects of OpenGL and finds them again by address. Both versions
 * of Of work alike: they note the round, compare stamps, and on a difference send everything anew
 * into the same objects. NextRound does the clearing out, so pointers to copies hold between two
 * calls of it.
 */
#include "engine/gpu/Uploads.h"

#include <algorithm>
#include <cstddef>
#include <span>
#include <vector>

#include "engine/draw/Mesh.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Texture.h"
#include "engine/gpu/Shaders.h"

namespace Engine {

namespace {

// Feed gets its offsets from this struct, so fields may change places, but the counts of floats
// passed in Of have to fit them.
struct Vertex {
    Vector3 place, normal;
    Vector2 uv;
    Vector4 color;
};

// Without normals, each triangle gets vertices of its own. A triangle that names a vertex that isn't there is
// left out.
void Unpack(const Mesh& mesh, std::vector<Vertex>& vertices, std::vector<GLuint>& corners) {
    const std::size_t count = mesh.vertices.size();
    const auto vertex = [&](std::size_t i, const Vector3& normal) {
        // A list whose length differs from that of the vertices counts as missing: the uv is then
        // 0 and the colour white.
        return Vertex{mesh.vertices[i], normal, mesh.uvs.size() == count ? mesh.uvs[i] : Vector2(0),
                      mesh.colors.size() == count ? Premultiplied(mesh.colors[i]) : Vector4(1)};
    };
    const bool smooth = mesh.normals.size() == count;
    for (std::size_t i = 0; smooth && i < count; ++i)
        vertices.push_back(vertex(i, mesh.normals[i]));
    // Indices left over at the end are ignored: seven of them make two triangles.
    for (std::size_t first = 0; first + 2 < mesh.triangles.size(); first += 3) {
        const std::span triangle(&mesh.triangles[first], 3);
        // The cast turns a negative index into a huge one, so a single comparison catches both
        // ends.
        if (std::ranges::any_of(triangle, [&](int i) { return static_cast<std::size_t>(i) >= count; }))
            continue;
        if (smooth) {
            corners.insert(corners.end(), triangle.begin(), triangle.end());
            continue;
        }
        const Vector3& a = mesh.vertices[triangle[0]];
        const Vector3 normal = glm::cross(mesh.vertices[triangle[1]] - a, mesh.vertices[triangle[2]] - a);
        for (const int i : triangle) {
            corners.push_back(static_cast<GLuint>(vertices.size()));
            // A triangle without area has a cross product of 0. The floor of 1e-20 keeps its
            // normal at 0, where a division by 0 would give no number at all.
            vertices.push_back(vertex(i, normal / std::max(glm::length(normal), 1e-20f)));
        }
    }
}

} // namespace

void Uploads::MeshCopy::Draw() const {
    glBindVertexArray(layout);
    // The layout remembers the index buffer, so the null pointer is an offset into that.
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, nullptr);
}

void Uploads::TextureCopy::Bind(bool repeated) {
    glBindTexture(GL_TEXTURE_2D, picture);
    if (std::exchange(repeats, repeated) == repeated) return;
    for (const GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, way, repeated ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

const Uploads::MeshCopy& Uploads::Of(const Mesh& mesh) {
    MeshCopy& copy = meshes[&mesh];
    copy.lastRound = round;
    if (std::exchange(copy.stamp, mesh.Stamp()) == mesh.Stamp()) return copy;

    std::vector<Vertex> vertices;
    std::vector<GLuint> corners;
    Unpack(mesh, vertices, corners);
    copy.count = static_cast<int>(corners.size());
    copy.hasUvs = mesh.uvs.size() == mesh.vertices.size();
    copy.opaque = std::ranges::all_of(vertices, [](const Vertex& vertex) { return vertex.color.a >= 1; });
    // Binding an index buffer changes the bound vertex array, so the layout comes first. Feed in
    // turn needs the vertex buffer that Fill binds.
    glBindVertexArray(copy.layout);
    Fill<Vertex>(GL_ARRAY_BUFFER, copy.vertices, vertices, GL_STATIC_DRAW);
    Fill<GLuint>(GL_ELEMENT_ARRAY_BUFFER, copy.triangles, corners, GL_STATIC_DRAW);
    Feed(Input::Place, 3, sizeof(Vertex), offsetof(Vertex, place));
    Feed(Input::Normal, 3, sizeof(Vertex), offsetof(Vertex, normal));
    Feed(Input::Uv, 2, sizeof(Vertex), offsetof(Vertex, uv));
    Feed(Input::Color, 4, sizeof(Vertex), offsetof(Vertex, color));
    return copy;
}

Uploads::TextureCopy& Uploads::Of(const Texture& texture) {
    TextureCopy& copy = textures[&texture];
    copy.lastRound = round;
    if (std::exchange(copy.stamp, texture.Stamp()) == texture.Stamp()) return copy;

    const std::span pixels(texture.Pixels(), static_cast<std::size_t>(texture.Width()) * texture.Height());
    copy.opaque = std::ranges::all_of(pixels, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
    // SetUpTexture puts the wrapping back to the edge, and Bind relies on this field to know it.
    copy.repeats = false;
    SetUpTexture(copy.picture, blendsSizes ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST, GL_LINEAR);
    Send(texture);
    // Both filters for shrinking read the smaller sizes, which have to be made from the new
    // pixels.
    glGenerateMipmap(GL_TEXTURE_2D);
    return copy;
}

void Uploads::Send(const Texture& texture) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 texture.Pixels());
    // Our pixels have blue in their first byte, which only an extension would take as it is.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
}

void Uploads::NextRound() {
    constexpr int kKeptFor = 600;
    // The copies are looked through at each 150th round. One last used in round 100 is still kept
    // in round 600 and goes in round 750, when it is 650 rounds old.
    if (++round % (kKeptFor / 4) != 0) return;
    const auto unused = [&](const auto& entry) { return round - entry.second.lastRound > kKeptFor; };
    std::erase_if(meshes, unused);
    std::erase_if(textures, unused);
}

} // namespace Engine

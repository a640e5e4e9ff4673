/*
 * Holds the shader texts, builds programs from them and hands them out. Use looks a program up by
 * kind and options; when it is new, Link compiles the text of that kind twice, once for each
 * stage, behind defines that switch its parts on and off. Use also remembers the program in use
 * and skips needless switches, so every switch has to go through it. Feed connects vertex data
 * with the inputs that kCommon numbers.
 */
#include "engine/gpu/Shaders.h"

#include <array>
#include <stdexcept>
#include <string>

namespace Engine {

namespace {

// Each text holds both shaders of its program. Colours are multiplied by their alpha throughout.
constexpr char kCommon[] = R"(
precision highp float;
precision highp sampler2DShadow;

layout(std140) uniform Scene {
    mat4 worldToClip, worldToShadow, cameraToClip, cameraToWorld;
    vec4 hazeByWorld, hazeByCamera;
    vec4 sky, equator, ground, sunlight, towardsSun, zenith, horizon;
};
uniform sampler2D picture;

#if VERTEX
#define between out
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
// Of a strip of two triangles that needs no buffer.
vec2 SquaresCorner() { return vec2(gl_VertexID & 1, gl_VertexID >> 1); }
#else
#define between in
out vec4 result;
#endif

vec4 InHaze(vec4 seen, float way) {
    way = clamp(way, 0.0, 1.0);
    return vec4(mix(seen.rgb, horizon.rgb * seen.a, way * (2.0 - way)), seen.a);
}
)";

// Light is worked out at the vertices. The surroundings' share goes from equator to sky or ground
// with the normal's height: at 0.5 it is half equator, half sky. With shadows, the sun's share
// travels apart from the rest, so that the map can take it away pixel by pixel. Shadows begin to
// fade at 5/12 of the map's width from its middle and are gone at 1/2. With lit at 0 the sun adds
// nothing and the own colour stays as it is.
constexpr char kModel[] = R"(
between vec4 shade;
between float haze;
#if TEXTURED
between vec2 onPicture;
#endif
#if SHADOWED
between vec3 sunned, onShadows;
#endif

#if VERTEX
uniform mat4 matrix;
uniform mat3 normalMatrix;
uniform vec4 tint, tiling;
uniform float lit;

void main() {
    vec4 world = matrix * vec4(place, 1.0);
    gl_Position = worldToClip * world;
    haze = dot(hazeByWorld, world);

    vec3 facing = normalMatrix * normal;
    facing *= inversesqrt(max(dot(facing, facing), 1e-30));
    vec3 ambient = mix(equator.rgb, facing.y > 0.0 ? sky.rgb : ground.rgb, abs(facing.y));
    vec4 own = color * tint;
    vec3 sun = own.rgb * sunlight.rgb * (max(dot(facing, towardsSun.xyz), 0.0) * lit);
    shade = vec4(own.rgb * mix(vec3(1.0), ambient, lit), own.a);
#if SHADOWED
    sunned = sun;
    // Off the surface, or it would lie in its own shadow here and there.
    onShadows = (worldToShadow * (world + vec4(facing * towardsSun.w, 0.0))).xyz * 0.5 + 0.5;
#else
    shade.rgb += sun;
#endif
#if TEXTURED
    onPicture = uv * tiling.xy + tiling.zw;
    onPicture.y = 1.0 - onPicture.y;
#endif
}
#else
uniform sampler2DShadow shadows;

#if SHADOWED
float InSun() {
#if SOFT
    // Four places around it, or the map's pixels would show as steps along every edge.
    vec2 far = vec2(1.2 / float(textureSize(shadows, 0).x)), near = far * 0.33;
    return (texture(shadows, onShadows + vec3(far.x, near.y, 0.0)) +
            texture(shadows, onShadows + vec3(-near.x, far.y, 0.0)) +
            texture(shadows, onShadows - vec3(far.x, near.y, 0.0)) +
            texture(shadows, onShadows - vec3(-near.x, far.y, 0.0))) * 0.25;
#else
    return texture(shadows, onShadows);
#endif
}
#endif

void main() {
    vec4 seen = shade;
#if SHADOWED
    vec2 off = abs(onShadows.xy - 0.5);
    float beyond = clamp(max(off.x, off.y) * 12.0 - 5.0, 0.0, 1.0); // they fade out at the map's edge
    seen.rgb += sunned * max(InSun(), beyond);
#endif
#if TEXTURED
    seen *= texture(picture, onPicture);
#endif
    result = InHaze(seen, haze);
}
#endif
)";

// The matrix leads all the way from the mesh to clip space. In a sheet of depth alone the tint
// goes nowhere.
constexpr char kShape[] = R"(
#if VERTEX
uniform mat4 matrix;
void main() { gl_Position = matrix * vec4(place, 1.0); }
#else
uniform vec4 tint;
void main() { result = tint; }
#endif
)";

// The corners come in camera space, so no model's matrix is needed.
constexpr char kPatch[] = R"(
between vec4 shade;
between vec2 onPicture;

#if VERTEX
void main() {
    gl_Position = cameraToClip * vec4(place, 1.0);
    shade = InHaze(color, dot(hazeByCamera, vec4(place, 1.0)));
    onPicture = vec2(uv.x, 1.0 - uv.y);
}
#elif TEXTURED
void main() { result = shade * texture(picture, onPicture); }
#else
void main() { result = shade; }
#endif
)";

// Depth is 1, the farthest there is, so the sky passes the depth test just where no solid model
// has been drawn. The zenith's colour is reached at a ray height of 0.5, which is 30 degrees up;
// at 0.25 it makes up 0.5 * 1.5 = 0.75 of the mix.
constexpr char kSky[] = R"(
between vec3 ray;

#if VERTEX
void main() {
    gl_Position = vec4(SquaresCorner() * 2.0 - 1.0, 1.0, 1.0);
    vec2 aside = gl_Position.xy / vec2(cameraToClip[0][0], cameraToClip[1][1]);
    ray = mat3(cameraToWorld) * vec3(aside * cameraToClip[2][3], 1.0); // that is 0 without perspective
}
#else
void main() {
    float height = clamp(normalize(ray).y * 2.0, 0.0, 1.0);
    result = vec4(mix(horizon.rgb, zenith.rgb, height * (2.0 - height)), 1.0);
}
#endif
)";

// Take a white pixel with opaque black to its left: the brightness differs by 0.4 along both
// diagonals, along becomes 0, 0.8 before it is scaled, and the result is the mean of two places
// almost one pixel above and below. Under a strength of 0.07 the offset is 0 and the pixel stays
// sharp. Reading at the corners needs a linear filter, which averages the four pixels around each.
constexpr char kCopy[] = R"(
between vec2 onPicture;

#if VERTEX
uniform vec4 part; // corner and size, in shares of both pictures
uniform mat4 matrix;

void main() {
    onPicture = part.xy + SquaresCorner() * part.zw;
    gl_Position = matrix * vec4(onPicture * 2.0 - 1.0, 0.0, 1.0);
}
#else
vec4 At(vec2 off) { return textureLod(picture, onPicture + off, 0.0); }
float Brightness(vec2 off) { return dot(At(off), vec4(0.25, 0.45, 0.1, 0.2)); }

void main() {
#if SMOOTHED
    // The pixel's four corners tell whether an edge runs through it, and which way. It is smeared that way.
    vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
    vec2 down = pixel * 0.5, up = vec2(down.x, -down.y);
    float falling = Brightness(down) - Brightness(-down), rising = Brightness(up) - Brightness(-up);
    vec2 along = vec2(rising - falling, rising + falling);
    vec2 size = abs(along);
    float strength = max(size.x, size.y);
    along *= pixel * (step(0.07, strength) * 0.33 / max(min(size.x, size.y), strength * 0.33 + 0.001));
    vec4 seen = (At(along) + At(-along)) * 0.5;
#else
    vec4 seen = At(vec2(0.0));
#endif
#if BLUE_FIRST
    seen = seen.bgra;
#endif
    result = seen;
}
#endif
)";

GLuint Link(const char* text, unsigned options) {
    const GLuint program = glCreateProgram();
    std::string faults;
    std::array<char, 2000> log{};
    for (const GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        // The version has to be the first line, so the defines follow it and the texts come after
        // both.
        std::string source = "#version 300 es\n";
        const auto define = [&](const char* name, bool on) {
            // Options that are off are defined too, as 0, because GLSL ES accepts no undefined
            // name after #if.
            source += std::string("#define ") + name + (on ? " 1\n" : " 0\n");
        };
        define("VERTEX", stage == GL_VERTEX_SHADER);
        define("TEXTURED", options & Shaders::Textured);
        define("SHADOWED", options & Shaders::Shadowed);
        define("SMOOTHED", options & Shaders::Smoothed);
        define("BLUE_FIRST", options & Shaders::BlueFirst);
        define("SOFT", options & Shaders::Soft);
        const char* const parts[] = {source.c_str(), kCommon, text};
        const GLuint shader = glCreateShader(stage);
        glShaderSource(shader, std::size(parts), parts, nullptr);
        glCompileShader(shader);
        glGetShaderInfoLog(shader, log.size(), nullptr, log.data());
        // Nothing is thrown yet: a stage that failed to compile keeps the program from linking,
        // and then the words on both stages go into the exception.
        faults += log.data();
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    GLint linked = GL_FALSE;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (linked) return program;
    glGetProgramInfoLog(program, log.size(), nullptr, log.data());
    glDeleteProgram(program);
    throw std::runtime_error("The graphics driver refuses a shader: " + faults + log.data());
}

} // namespace

// The vertex array remembers the buffer that is bound to GL_ARRAY_BUFFER at this moment. So that
// buffer has to be bound first, but may be filled later.
void Feed(Input input, int floats, std::size_t vertexBytes, std::size_t offset) {
    glEnableVertexAttribArray(static_cast<GLuint>(input));
    glVertexAttribPointer(static_cast<GLuint>(input), floats, GL_FLOAT, GL_FALSE,
                          static_cast<GLsizei>(vertexBytes), reinterpret_cast<const void*>(offset));
}

Shaders::~Shaders() {
    for (const auto& [key, program] : programs)
        glDeleteProgram(program.name);
}

const Shaders::Program& Shaders::Use(Kind kind, unsigned options) {
    auto found = programs.find({kind, options});
    if (found == programs.end()) {
        // In the order of Kind, whose value is the index.
        constexpr const char* kTexts[] = {kModel, kShape, kPatch, kSky, kCopy};
        const GLuint name = Link(kTexts[static_cast<int>(kind)], options);
        const auto at = [&](const char* uniform) { return glGetUniformLocation(name, uniform); };
        // A uniform that the program lacks gets -1, and OpenGL ignores values set there, so
        // callers needn't know which options use what.
        const Program made{name,         at("matrix"), at("normalMatrix"), at("tint"),
                           at("tiling"), at("lit"),    at("part")};
        found = programs.emplace(std::pair(kind, options), made).first;
        glUseProgram(inUse = name);
        // The value stays with the program, so once is enough, but the program has to be in use
        // for it.
        glUniform1i(at("shadows"), kShadowUnit);
    }
    if (inUse != found->second.name) glUseProgram(inUse = found->second.name);
    return found->second;
}

} // namespace Engine

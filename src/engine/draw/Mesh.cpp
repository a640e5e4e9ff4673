/*
 * Builds meshes and hands them out by name. Mesh::Find looks among the meshes it already knows,
 * then among the built-in makers, and last asks Load, which tries a shape description and then OBJ
 * text through ObjReader. The makers add vertices, picture points and triangles together, so that
 * the lists stay in step. Bounds are worked out on demand and then kept, so whoever alters a mesh
 * after use has to call Changed, which drops them and renews the stamp.
 */
#include "engine/draw/Mesh.h"

#include <atomic>
#include <cmath>
#include <map>
#include <numbers>
#include <stdexcept>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/WordLine.h"
#include "engine/shapes/Described.h"
#include "engine/shapes/Shape.h"

namespace Engine {

namespace {

constexpr float kHalfTurn = std::numbers::pi_v<float>;

// The corners go clockwise as seen from outside, starting at the lower left of the picture. Four
// new vertices are made each time, so that neighbouring faces can have picture points of their
// own. With 8 vertices present, first is 8 and the triangles are 8, 9, 10 and 8, 10, 11.
void AddQuad(Mesh& mesh, const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d) {
    const int first = static_cast<int>(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), {a, b, c, d});
    mesh.uvs.insert(mesh.uvs.end(), {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
    mesh.triangles.insert(mesh.triangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void AddTriangle(Mesh& mesh, const Vector3& a, const Vector3& b, const Vector3& c) {
    const int first = static_cast<int>(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), {a, b, c});
    // The second corner is the tip: it takes the middle of the picture's upper edge.
    mesh.uvs.insert(mesh.uvs.end(), {{0, 0}, {0.5f, 1}, {1, 0}});
    mesh.triangles.insert(mesh.triangles.end(), {first, first + 1, first + 2});
}

void MakeBox(Mesh& mesh) {
    const float h = 0.5f;
    AddQuad(mesh, {-h, -h, -h}, {-h, h, -h}, {h, h, -h}, {h, -h, -h}); // back
    AddQuad(mesh, {h, -h, h}, {h, h, h}, {-h, h, h}, {-h, -h, h});     // front
    AddQuad(mesh, {-h, -h, h}, {-h, h, h}, {-h, h, -h}, {-h, -h, -h}); // left
    AddQuad(mesh, {h, -h, -h}, {h, h, -h}, {h, h, h}, {h, -h, h});     // right
    AddQuad(mesh, {-h, h, -h}, {-h, h, h}, {h, h, h}, {h, h, -h});     // top
    AddQuad(mesh, {-h, -h, h}, {-h, -h, -h}, {h, -h, -h}, {h, -h, h}); // bottom
}

// A ramp that falls from its full height at the back to nothing at the front.
void MakeWedge(Mesh& mesh) {
    const float h = 0.5f;
    AddQuad(mesh, {-h, -h, -h}, {-h, h, -h}, {h, h, -h}, {h, -h, -h}); // back
    AddQuad(mesh, {-h, h, -h}, {-h, -h, h}, {h, -h, h}, {h, h, -h});   // slope
    AddQuad(mesh, {-h, -h, h}, {-h, -h, -h}, {h, -h, -h}, {h, -h, h}); // bottom
    AddTriangle(mesh, {-h, -h, h}, {-h, h, -h}, {-h, -h, -h});         // left
    AddTriangle(mesh, {h, -h, -h}, {h, h, -h}, {h, -h, h});            // right
}

void MakeCylinder(Mesh& mesh) {
    constexpr int kSides = 16;
    const auto rim = [](int i, float y) {
        // The remainder makes rim(16) the very same point as rim(0). The sine of a rounded full
        // turn isn't exactly 0 and would leave a hairline gap.
        const float angle = 2 * kHalfTurn * static_cast<float>(i % kSides) / kSides;
        return Vector3(0.5f * std::sin(angle), y, 0.5f * std::cos(angle));
    };
    for (int i = 0; i < kSides; ++i) {
        // The quad starts at i + 1 so that its normal points away from the axis. A side takes 10
        // vertices and 4 triangles, which makes 160 and 64 in all.
        AddQuad(mesh, rim(i + 1, -0.5f), rim(i + 1, 0.5f), rim(i, 0.5f), rim(i, -0.5f));
        AddTriangle(mesh, {0, 0.5f, 0}, rim(i, 0.5f), rim(i + 1, 0.5f));
        AddTriangle(mesh, {0, -0.5f, 0}, rim(i + 1, -0.5f), rim(i, -0.5f));
    }
}

void MakeSphere(Mesh& mesh) {
    constexpr int kRings = 8, kSides = 12;
    // A grid of 9 by 13 vertices, with the lowest point as ring 0. The last column lies on the
    // first but has 1 instead of 0 as its place across the picture, so that the picture doesn't
    // run backwards over the seam.
    for (int ring = 0; ring <= kRings; ++ring)
        for (int side = 0; side <= kSides; ++side) {
            const float tilt = kHalfTurn * static_cast<float>(ring) / kRings;
            const float turn = 2 * kHalfTurn * static_cast<float>(side) / kSides;
            mesh.vertices.emplace_back(0.5f * std::sin(tilt) * std::sin(turn), -0.5f * std::cos(tilt),
                                       0.5f * std::sin(tilt) * std::cos(turn));
            mesh.uvs.emplace_back(static_cast<float>(side) / kSides, static_cast<float>(ring) / kRings);
        }
    for (int ring = 0; ring < kRings; ++ring)
        for (int side = 0; side < kSides; ++side) {
            // A row holds 13 vertices: ring 1 and side 2 give a = 15 and above = 28, hence the
            // triangles 15, 29, 28 and 15, 16, 29.
            const int a = ring * (kSides + 1) + side, above = a + kSides + 1;
            // At either pole a whole row falls on one point, so one of the two triangles there
            // would have no area and is left out.
            if (ring < kRings - 1) mesh.triangles.insert(mesh.triangles.end(), {a, above + 1, above});
            if (ring > 0) mesh.triangles.insert(mesh.triangles.end(), {a, a + 1, above + 1});
        }
}

void MakePlane(Mesh& mesh) {
    const float h = 0.5f;
    // The order of the corners makes the normal point up.
    AddQuad(mesh, {-h, 0, -h}, {-h, 0, h}, {h, 0, h}, {h, 0, -h});
}

// Serves for one text only: its lists grow from line to line, and the numbers in faces count into
// them.
class ObjReader {
public:
    Ptr<Mesh> Read(std::string_view text) {
        WordLine::ReadEach(text, [this](WordLine& line) {
            ReadLine(line);
            while (!line.IsOver()) // leaves out all else, such as groups
                line.Word();
        });
        // Both lists were filled for each vertex, used or not, to keep them as long as the
        // vertices. They go if no line gave a colour or no corner named a point of the picture.
        if (!colored) mesh->colors.clear();
        if (!textured) mesh->uvs.clear();
        return mesh;
    }

private:
    void ReadLine(WordLine& line) {
        const std::string& kind = line.Word();
        if (kind == "v") {
            places.push_back(line.Triple());
            // A place without a colour gets an entry too, so that one index serves both lists.
            placeColors.emplace_back();
            if (line.NumberFollows()) {
                const Vector3 color = line.Triple();
                placeColors.back() = {color.r, color.g, color.b, 1};
                colored = true;
            }
        } else if (kind == "vt") {
            dots.push_back(line.Pair());
        } else if (kind == "f") {
            std::vector<int> corners;
            while (!line.IsOver())
                corners.push_back(ReadCorner(line.Word()));
            if (corners.size() < 3) throw std::runtime_error("a face needs three corners");
            // A fan around the first corner: corners 4, 5, 6, 7 become 4, 5, 6 and 4, 6, 7.
            for (std::size_t i = 2; i < corners.size(); ++i)
                mesh->triangles.insert(mesh->triangles.end(), {corners[0], corners[i - 1], corners[i]});
        }
    }

    // The numbers in a file count from 1; negative ones count backwards from the last entry.
    static int Index(std::string_view word, std::size_t count) {
        // What isn't a number counts as 0, which turns into -1 and is refused below. With 8
        // entries so far, 3 gives 7 - 5 = 2 and -1 gives 8 - 1 = 7.
        const int number = NumberFromText<int>(word).value_or(0);
        const int index = number < 0 ? static_cast<int>(count) + number : number - 1;
        if (index < 0 || index >= static_cast<int>(count))
            WordLine::Fail(word, "is the number of nothing above");
        return index;
    }

    // "7", "7/3" or "7/3/2": a vertex is made for each pair of place and point of the picture.
    int ReadCorner(std::string_view word) {
        // Without a slash the whole word is the place and the rest is empty. "7/3/2" gives 7 and
        // 3, and the last number is dropped; "7//2" leaves the second empty, so dot is -1.
        const std::size_t slash = std::min(word.find('/'), word.size());
        const int place = Index(word.substr(0, slash), places.size());
        std::string_view second = word.substr(std::min(slash + 1, word.size()));
        second = second.substr(0, second.find('/'));
        const int dot = second.empty() ? -1 : Index(second, dots.size());
        textured |= dot >= 0;
        // Offers the number that the next vertex would get. If the pair is known, its old number
        // stays, and the faces share that vertex.
        const auto [known, isNew] =
            corners.try_emplace({place, dot}, static_cast<int>(mesh->vertices.size()));
        if (isNew) {
            mesh->vertices.push_back(places[place]);
            mesh->colors.push_back(placeColors[place]);
            // A corner without a point still adds one, as another corner may bring the list into
            // use.
            mesh->uvs.push_back(dot < 0 ? Vector2(0) : dots[dot]);
        }
        return known->second;
    }

    std::vector<Vector3> places;
    std::vector<Color> placeColors;
    std::vector<Vector2> dots;
    std::map<std::pair<int, int>, int> corners;
    Ptr<Mesh> mesh = MakePtr<Mesh>();
    bool colored = false, textured = false;
};

Ptr<Mesh> Load(const std::string& name) {
    // A shape description wins over an OBJ file of the same name.
    if (Ptr<Mesh> shape = ReadDescribed(name, ".shape", ReadShape)) return shape;
    const std::filesystem::path file = Files::Asset(name + ".obj");
    const auto text = Files::Read(file);
    if (!text) {
        EngineLog::Error("there is no mesh {0}", file.string());
        return nullptr;
    }
    // A fault in the text ends here as a line in the log, and the caller gets null.
    try {
        return Mesh::Parse(*text);
    } catch (const std::runtime_error& error) {
        EngineLog::Error("{0}:{1}", file.string(), error.what());
        return nullptr;
    }
}

} // namespace

Mesh::NewNumber::NewNumber() {
    // Counts for the whole program, and atomically, so that two threads can't draw the same
    // number. The first one given is 1, so 0 is free to mean none.
    static std::atomic<std::uint64_t> last = 0;
    number = ++last;
}

// Takes a fresh number instead of the other's, as the contents have just changed. In Changed the
// temporary uses up a number as well: if the last was 9, it gets 10 and the stamp becomes 11.
Mesh::NewNumber& Mesh::NewNumber::operator=(const NewNumber&) {
    number = NewNumber().number;
    return *this;
}

const Mesh::Bounds& Mesh::GetBounds() const {
    if (boundsKnown) return bounds;
    // A mesh without vertices keeps these zeros.
    bounds = {};
    if (!vertices.empty()) {
        Vector3 low = vertices[0], high = low;
        for (const Vector3& v : vertices) {
            low = glm::min(low, v);
            high = glm::max(high, v);
        }
        bounds.center = (low + high) * 0.5f;
        bounds.halfSize = (high - low) * 0.5f;
        // The ball shares the centre of the box, so it isn't always the smallest. For the unit box
        // the radius is the way to a corner, about 0.87.
        for (const Vector3& v : vertices)
            bounds.radius = std::max(bounds.radius, glm::distance(v, bounds.center));
    }
    boundsKnown = true;
    return bounds;
}

Ptr<Mesh> Mesh::Find(std::string_view name) {
    // Holds on to each mesh until the program ends. Whoever changes a mesh from here changes it
    // for all who asked for that name.
    static std::map<std::string, Ptr<Mesh>, std::less<>> known;
    if (const auto found = known.find(name); found != known.end()) return found->second;

    constexpr std::pair<std::string_view, void (*)(Mesh&)> kMakers[] = {{"box", MakeBox},
                                                                        {"wedge", MakeWedge},
                                                                        {"cylinder", MakeCylinder},
                                                                        {"sphere", MakeSphere},
                                                                        {"plane", MakePlane}};
    Ptr<Mesh> mesh;
    // The built-in names come before any file. The mesh is made only on a match, so it stays null
    // for other names.
    for (const auto& [kind, make] : kMakers)
        if (kind == name) make(*(mesh = MakePtr<Mesh>()));
    if (!mesh) mesh = Load(std::string(name));
    // A failure isn't remembered: the next call looks for the file again.
    if (!mesh) return nullptr;
    mesh->name = name;
    known.emplace(name, mesh);
    return mesh;
}

Ptr<Mesh> Mesh::Parse(std::string_view text) { return ObjReader().Read(text); }

} // namespace Engine

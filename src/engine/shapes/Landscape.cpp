/*
 * Turns the text of a .terrain file into a grid of heights with roads and props, and builds meshes
 * from it. The constructor works in a fixed order: it reads the lines, works out the corner
 * heights, limits the slopes, finds places for scattered props and at last sets the props down on
 * the finished ground. After that the object is only read: HeightAt answers from the grid,
 * HeightBeyond carries the land on past the edge, and the Make methods use both. What looks random
 * is drawn from Noise with seeds that follow from the text, so the same text gives the same land.
 */
#include "engine/shapes/Landscape.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <numbers>

#include "engine/core/WordLine.h"
#include "engine/shapes/Described.h"

namespace Engine {

namespace {

constexpr int kMeshCells = 20;       // along the side of one mesh
constexpr float kGroundPicture = 16; // units that a texture covers before it repeats
constexpr float kFlatBlend = 30;     // units in which flat ground goes over into the land around it
constexpr float kPropDistance = 5;   // that scattered things keep from each other and from roads
constexpr int kBackdropCells = 30;   // along each side of the square
constexpr float kBuried = 8;         // how deep below the ground the mountains begin
constexpr float kBorderPart = 10;    // the length of the shape of a border
// Ends the search where the land is too crowded: a count of 50 gets at most 1000 tries, and fewer
// things may then stand there.
constexpr int kTriesForEach = 20;

// A place has no height, so its y is the point's z.
Vector2 PlaceOf(const Vector3& point) { return {point.x, point.z}; }

// None when the file is missing or isn't a shape: only shapes have all that AddCopy takes over.
Ptr<Mesh> FindShape(const std::string& path) {
    const Ptr<Mesh> mesh = path.empty() ? nullptr : Mesh::Find(path);
    return mesh && !mesh->normals.empty() ? mesh : nullptr;
}

// Adds a copy of the shape to the mesh: many things that are only seen are drawn as one.
template <class Placed>
void AddCopy(Mesh& mesh, const Mesh& shape, const Quaternion& turn, const Placed& placed) {
    // The shape's corners count from its own first vertex, so they move up by what the mesh held
    // before the loop: with 8 vertices there, corner 3 becomes 11.
    const int first = static_cast<int>(mesh.vertices.size());
    for (std::size_t i = 0; i < shape.vertices.size(); ++i) {
        // "placed" gets the point already turned and adds the rest, such as scale and position.
        // Normals are only turned.
        mesh.vertices.push_back(placed(turn * shape.vertices[i]));
        mesh.normals.push_back(turn * shape.normals[i]);
        mesh.uvs.push_back(shape.uvs[i]);
        mesh.colors.push_back(shape.colors[i]);
    }
    for (const int corner : shape.triangles)
        mesh.triangles.push_back(first + corner);
}

} // namespace

Landscape::Landscape(std::string_view text) {
    // Scatters wait until the whole text is read, so that they also keep clear of roads, flats and
    // props that come further down.
    std::vector<Scatter> scatters;
    WordLine::ReadEach(text, [&](WordLine& line) { Read(line, scatters); });
    // Size, cells and flats may change up to the last line, so the heights can't be worked out
    // earlier. 120 cells give 121 x 121 corners, in the order in which Corner looks them up.
    for (int z = 0; z <= cells; ++z)
        for (int x = 0; x <= cells; ++x)
            heights.push_back(Wanted(Vector2(x, z) * Cell()));
    LimitSlopes();
    for (const Scatter& scatter : scatters)
        Spread(scatter);
    // HeightAt needs the limited heights, so y is a mere placeholder up to here. A height from the
    // text wins over the ground.
    for (Prop& prop : props)
        prop.position.y = prop.height.value_or(HeightAt(PlaceOf(prop.position)));
}

// The map keeps what was made for as long as the program runs. A failed path leaves an empty
// entry, so the next call tries to read it again.
Ptr<Landscape> Landscape::Find(std::string_view path) {
    static std::map<std::string, Ptr<Landscape>> known;
    Ptr<Landscape>& landscape = known[std::string(path)];
    if (!landscape)
        landscape =
            ReadDescribed(path, ".terrain", [](std::string_view text) { return MakePtr<Landscape>(text); });
    return landscape;
}

// Takes one line of the text. The first word chooses what it is, and the options behind it are
// tried once, in the order in which they stand here.
void Landscape::Read(WordLine& line, std::vector<Scatter>& scatters) {
    const std::string_view kind = line.Word();
    if (kind == "size") {
        size = line.Positive();
        if (line.Take("cells")) cells = line.Count(1, 400);
    } else if (kind == "level") {
        level = line.Number();
    } else if (kind == "rolling") {
        swell = line.Number();
        if (line.Take("cells")) rolling.cells = line.Count(1, 64);
        if (line.Take("octaves")) rolling.octaves = line.Count(1, 8);
        if (line.Take("seed")) rolling.seed = line.Count(0, 9999);
    } else if (kind == "gentle") {
        steepest = line.Positive();
    } else if (kind == "beyond") {
        mountains = line.Positive();
        if (line.Take("rocks")) rocks = {std::string(line.Word()), line.Count(1, 2000)};
        if (line.Take("woods")) trees = {std::string(line.Word()), line.Count(1, 2000)};
    } else if (kind == "border") {
        border = line.Word();
        borderInset = line.Positive();
    } else if (kind == "mirrored") {
        // Applies to the lines below it. Copies of hills, strips and put props are placed by
        // Across with the size known at that moment, so the size has to come first.
        mirrored = true;
    } else if (kind == "hill") {
        // This is a copy and not a reference, because the push_back below may move the elements of
        // the vector.
        const Hill hill = hills.emplace_back(Hill{line.Pair(), line.Positive(), line.Number()});
        if (mirrored) hills.push_back({Across(hill.middle), hill.radius, hill.height});
    } else if (kind == "flat" || kind == "spots") {
        // "flat" joins its points to a line, while "spots" makes a disc around each of them. Their
        // y is the height of the ground there.
        const float radius = line.Positive();
        Add(flats, {.radius = radius, .points = line.Triples(1), .isLine = kind == "flat"});
    } else if (kind == "color") {
        color = line.Colour();
        otherColor = line.Colour();
    } else if (kind == "steep") {
        steepDegrees = line.Positive();
        steepColor = line.Colour();
    } else if (kind == "road") {
        // The text gives the whole width, the strip keeps half of it. Roads only colour the
        // ground, so their points have no height of their own.
        Strip road{.radius = line.Positive() / 2, .color = line.Colour()};
        for (const Vector2& place : line.Pairs(1))
            road.points.emplace_back(place.x, 0, place.y);
        Add(roads, std::move(road));
    } else if (kind == "put") {
        Prop prop{std::string(line.Word()), {line.Number(), 0, line.Number()}};
        if (line.Take("turn")) prop.yaw = line.Number();
        if (line.Take("scale")) prop.scale = line.Positive();
        if (line.Take("height")) prop.height = line.Number();
        Add(std::move(prop), mirrored);
    } else if (kind == "scatter") {
        // Remembers "mirrored" as it is on this line, since Spread runs only after the last line.
        // A radius of 0 means the whole ground.
        Scatter& scatter = scatters.emplace_back(
            Scatter{std::string(line.Word()), line.Count(1, 2000), {}, 0, kPropDistance, mirrored, false});
        if (line.Take("around")) scatter.middle = line.Pair(), scatter.radius = line.Positive();
        if (line.Take("apart")) scatter.distance = line.Positive();
        scatter.low = line.Take("low");
    } else {
        WordLine::Fail(
            kind,
            "is none of size, level, rolling, gentle, beyond, border, mirrored, hill, flat, spots, color, "
            "steep, road, put, scatter");
    }
}

// Adds the strip and, while mirrored, its counterpart with the same heights. The strip is the
// method's own copy, so its points can be changed once the first one is stored.
void Landscape::Add(std::vector<Strip>& strips, Strip strip) const {
    strips.push_back(strip);
    if (!mirrored) return;
    for (Vector3& point : strip.points) {
        const Vector2 across = Across(PlaceOf(point));
        point = {across.x, point.y, across.y};
    }
    strips.push_back(std::move(strip));
}

// "twice" is handed in because scattered props are added after reading, when "mirrored" has its
// last value. Across is a half turn around the middle: with size 600, (100, 50) goes to (500,
// 550), and so the yaw turns by 180 too.
void Landscape::Add(Prop prop, bool twice) {
    props.push_back(prop);
    if (!twice) return;
    const Vector2 across = Across(PlaceOf(prop.position));
    prop.position = {across.x, 0, across.y};
    prop.yaw += 180;
    props.push_back(std::move(prop));
}

// Gives the distance in x and the height in y. Where two parts are equally near, the earlier one
// counts.
Vector2 Landscape::Strip::Nearest(const Vector2& place) const {
    Vector2 nearest(std::numeric_limits<float>::max(), 0);
    for (std::size_t i = 0; i < points.size(); ++i) {
        // The last point of a line is paired with itself, as are all points of spots. Their way is
        // then zero, and the check of the length below avoids dividing by it.
        const Vector3 &from = points[i], &to = points[isLine ? std::min(i + 1, points.size() - 1) : i];
        const Vector2 way = PlaceOf(to - from);
        // This is the square of the length, as the projection needs it: from (0, 0) to (10, 0),
        // the place (4, 3) gives 40 / 100 = 0.4, so the nearest point is (4, 0) at distance 3.
        const float length = glm::dot(way, way);
        const Vector3 point = Lerp(from, to, length > 0 ? glm::dot(place - PlaceOf(from), way) / length : 0);
        const float distance = glm::distance(place, PlaceOf(point));
        if (distance < nearest.x) nearest = {distance, point.y};
    }
    return nearest;
}

// The height of a corner before slopes are limited. The noise goes from 0 to 1, so the land rolls
// between level - swell and level + swell; a hill adds its full height in its middle and nothing
// from its radius on.
float Landscape::Wanted(const Vector2& place) const {
    float height = level + swell * (rolling.At(place / size) * 2 - 1);
    for (const Hill& hill : hills)
        height += hill.height * (1 - glm::smoothstep(0.0f, hill.radius, glm::distance(place, hill.middle)));
    // The nearest flat decides, so that each keeps its height however near another one is. Flats reach 1.5
    // cells beyond their radius, so that every cell that touches one has all its corners on it.
    float keptShare = 1, sum = 0, weights = 0;
    // On a flat the share is 0, which gives a weight of a million and keeps nothing of the land.
    // From 30 units outside on, the weight is 0. Halfway, at 15 units, share is 0.5 and weight is
    // 1: a single flat at height 10 in land at height 4 gives 7.
    for (const Strip& flat : flats) {
        const Vector2 nearest = flat.Nearest(place);
        const float outside = nearest.x - flat.radius - Cell() * 1.5f;
        const float share = glm::smoothstep(0.0f, kFlatBlend, outside);
        const float weight = (1 - share) / std::max(share, 1e-6f);
        keptShare *= share;
        sum += nearest.y * weight;
        weights += weight;
    }
    // Without a flat in reach the weights add up to 0 and must not be divided by.
    return weights > 0 ? Lerp(sum / weights, height, keptShare) : height;
}

// First hollows are filled up until the way down from the level isn't too steep, then whatever is still too
// steep is cut down. So flats at the level stay as they are.
void Landscape::LimitSlopes() {
    // At 90 degrees the tangent has no usable value, and nothing needs to be limited.
    if (steepest >= 90) return;
    // The most that two neighbouring corners may differ: with cells of 5 units and 45 degrees it
    // is 5, and across the diagonal about 7.07.
    const float rise = std::tan(glm::radians(steepest)) * Cell();
    // Goes over the grid twice, once from each end, looking at neighbours that the same pass has
    // already dealt with. So a limit travels across the whole grid in two passes instead of one
    // cell at a time.
    const auto sweep = [&](const auto& limit) {
        const auto look = [&](int x, int z, int fromX, int fromZ) {
            if (fromX < 0 || fromZ < 0 || fromX > cells || fromZ > cells) return;
            const float most = rise * (x != fromX && z != fromZ ? std::numbers::sqrt2_v<float> : 1);
            limit(heights[z * (cells + 1) + x], Corner(fromX, fromZ), most);
        };
        for (int z = 0; z <= cells; ++z)
            for (int x = 0; x <= cells; ++x)
                for (const int side : {-1, 0, 1})
                    look(x, z, x + side, z - 1), look(x, z, x - 1, z);
        for (int z = cells; z >= 0; --z)
            for (int x = cells; x >= 0; --x)
                for (const int side : {-1, 0, 1})
                    look(x, z, x + side, z + 1), look(x, z, x + 1, z);
    };
    // Neighbours above the level count as if they were at the level, so a hill doesn't lift the
    // ground around it; it is cut down by the second sweep.
    sweep([&](float& height, float from, float most) {
        height = std::max(height, std::min(from, level) - most);
    });
    sweep([&](float& height, float from, float most) { height = std::min(height, from + most); });
}

// Holds the indices inside the grid, so that HeightAt may ask for the corner after the last one.
float Landscape::Corner(int x, int z) const {
    return heights[std::clamp(z, 0, cells) * (cells + 1) + std::clamp(x, 0, cells)];
}

// Has to cut cells along the same diagonal as MakeMeshes, or props would float or sink. With a
// first corner at 0, a third at 2 and the opposite one at 3, the share (0.5, 0.25) gives 0 + 2 *
// 0.5 + 1 * 0.25 = 1.25.
float Landscape::HeightAt(const Vector2& place) const {
    const Vector2 inCells = glm::clamp(place / Cell(), 0.0f, static_cast<float>(cells));
    const int x = ToInteger(inCells.x), z = ToInteger(inCells.y);
    const Vector2 share = inCells - Vector2(x, z);
    // A cell is two triangles, cut from its first corner to the opposite one.
    const float first = Corner(x, z), opposite = Corner(x + 1, z + 1);
    const float third = share.x > share.y ? Corner(x + 1, z) : Corner(x, z + 1);
    return first + (third - first) * std::max(share.x, share.y) +
           (opposite - third) * std::min(share.x, share.y);
}

// Draws places until enough are free or the tries run out. A mirrored scatter counts a pair as
// one, so a count of 10 can give 20 props.
void Landscape::Spread(const Scatter& scatter) {
    // The number of props so far goes into the seed, so props added earlier in the text also
    // change where these stand.
    const int seed = static_cast<int>(props.size());
    for (int attempt = 0, placed = 0; placed < scatter.count && attempt < scatter.count * kTriesForEach;
         ++attempt) {
        // The numbers name separate draws of one attempt: 0 and 1 for the place, 2 for the yaw, 3
        // for the scale.
        const auto draw = [&](int what) { return Noise::Scattered(attempt, what, seed); };
        const Vector2 share(draw(0), draw(1));
        const Vector2 place =
            scatter.radius > 0 ? scatter.middle + (share * 2.0f - 1.0f) * scatter.radius : share * size;
        // Places are drawn from a square around the middle; those in its corners lie outside the
        // circle and are dropped.
        if ((scatter.radius > 0 && glm::distance(place, scatter.middle) > scatter.radius) ||
            !IsFree(place, scatter) || (scatter.twice && !IsFree(Across(place), scatter)))
            continue;
        Add({scatter.path, {place.x, 0, place.y}, draw(2) * 360, Lerp(0.8f, 1.25f, draw(3))}, scatter.twice);
        ++placed;
    }
}

// A place is free when it lies on the ground and keeps its distance from roads, from props and,
// unless the scatter is low, from flats. For props the distance is measured between their
// positions, whatever their size.
bool Landscape::IsFree(const Vector2& place, const Scatter& scatter) const {
    const auto covers = [&](const Strip& strip) {
        return strip.Nearest(place).x < strip.radius + scatter.distance;
    };
    const auto isNear = [&](const Prop& prop) {
        return glm::distance(place, PlaceOf(prop.position)) < scatter.distance;
    };
    return place == glm::clamp(place, 0.0f, size) && (scatter.low || std::ranges::none_of(flats, covers)) &&
           std::ranges::none_of(roads, covers) && std::ranges::none_of(props, isNear);
}

// The height is handed in apart from the place because the backdrop lowers its first ring, while
// normal and colour still follow the real land.
void Landscape::AddVertex(Mesh& mesh, const Vector2& place, float height) const {
    const auto slope = [&](const Vector2& way) {
        return HeightBeyond(place - way) - HeightBeyond(place + way);
    };
    // Compares the land one cell to either side, so corners that two meshes share get the same
    // normal and no seam shows. If the land rises by 1 for a cell of 5 units towards x, this is
    // (-2, 10, 0) before it is normalized.
    const Vector3 normal = glm::normalize(Vector3(slope({Cell(), 0}), 2 * Cell(), slope({0, Cell()})));
    const Noise spots{.cells = 16, .seed = rolling.seed + 1};
    Color shown = Mixed(color, otherColor, glm::smoothstep(0.3f, 0.7f, spots.At(place / size)));
    // The steep colour comes in gradually: with steepDegrees at 40 it begins at 28 degrees and is
    // complete at 40.
    shown = Mixed(shown, steepColor, glm::smoothstep(steepDegrees * 0.7f, steepDegrees, Angle(normal, kUp)));
    // The share is one half at the road's edge, 1 half a cell inside and 0 half a cell outside. A
    // later road is painted over an earlier one.
    for (const Strip& road : roads)
        shown = Mixed(shown, road.color, (road.radius - road.Nearest(place).x) / Cell() + 0.5f);
    mesh.vertices.emplace_back(place.x, height, place.y);
    mesh.normals.push_back(normal);
    mesh.uvs.push_back(place / kGroundPicture);
    mesh.colors.push_back(shown);
}

// 120 cells give 6 x 6 meshes. When the cells can't be divided by 20, the last ones are smaller:
// 50 cells give 20, 20 and 10.
std::vector<Ptr<Mesh>> Landscape::MakeMeshes() const {
    std::vector<Ptr<Mesh>> meshes;
    for (int south = 0; south < cells; south += kMeshCells)
        for (int west = 0; west < cells; west += kMeshCells) {
            Mesh& mesh = *meshes.emplace_back(MakePtr<Mesh>());
            const int wide = std::min(kMeshCells, cells - west), deep = std::min(kMeshCells, cells - south);
            for (int z = 0; z <= deep; ++z)
                for (int x = 0; x <= wide; ++x) {
                    // "north" is the corner in the next row, which is added only later in the
                    // loop. The last row and column therefore start no triangles.
                    const int here = static_cast<int>(mesh.vertices.size()), north = here + wide + 1;
                    AddVertex(mesh, Vector2(west + x, south + z) * Cell(), Corner(west + x, south + z));
                    if (x < wide && z < deep)
                        mesh.triangles.insert(mesh.triangles.end(),
                                              {here, north, north + 1, here, north + 1, here + 1});
                }
        }
    return meshes;
}

// Measured along the longer axis, so equal values form squares. With size 600, (600, 300) gives 1
// and (900, 0) gives 2.
float Landscape::Reach(const Vector2& place) const {
    const Vector2 out = glm::abs(place / (size / 2) - 1.0f);
    return std::max(out.x, out.y);
}

// Beyond the edge the land rolls on, and rises to the mountains.
float Landscape::HeightBeyond(const Vector2& place) const {
    const float reach = Reach(place);
    if (reach <= 1 || mountains <= 0) return HeightAt(place);
    // Pulls the place straight towards the middle until it lies on the edge: with size 600, (900,
    // 300) has a reach of 2 and comes to (600, 300).
    const Vector2 middle(size / 2), edge = middle + (place - middle) / reach;
    const float rolls = level + swell * (rolling.At(place / size) * 2 - 1);
    const Noise ridges{.cells = 7, .octaves = 4, .seed = rolling.seed + 2};
    const float peak = mountains * glm::smoothstep(0.25f, 0.75f, ridges.At(place / (size * 4)));
    // Both steps begin at 0 where the reach is 1, so the land joins the ground without a step.
    // With size 600, the edge's height has faded out 90 units beyond it, and the mountains have
    // their full height at 420.
    return Lerp(HeightAt(edge), rolls, glm::smoothstep(1.0f, 1.3f, reach)) +
           peak * glm::smoothstep(1.0f, 2.4f, reach);
}

Ptr<Mesh> Landscape::MakeBackdrop() const {
    if (mountains <= 0) return nullptr;
    // Square rings around the ground, each larger than the last. The second lies on its edge, but has fewer
    // corners; the first lies below the ground, so that no sky is seen between the two.
    std::vector<float> reaches{0.98f, 1};
    while (reaches.back() < 3.6f)
        reaches.push_back(reaches.back() * 1.08f);
    constexpr int kAround = kBackdropCells * 4;
    const Vector2 middle(size / 2);
    auto mesh = MakePtr<Mesh>();
    // A ring has 121 corners, the last in the same place as the first. This closes the ring and
    // lets "inside" be found by going back a fixed number of vertices.
    for (int ring = 0; ring < static_cast<int>(reaches.size()); ++ring)
        for (int i = 0; i <= kAround; ++i) {
            const float along = static_cast<float>(i % kBackdropCells) / kBackdropCells * size;
            const Vector2 sides[] = {{along, 0}, {size, along}, {size - along, size}, {0, size - along}};
            const Vector2 place = middle + (sides[i / kBackdropCells % 4] - middle) * reaches[ring];
            AddVertex(*mesh, place, HeightBeyond(place) - (ring == 0 ? kBuried : 0));
            if (ring > 0 && i > 0) {
                const int here = static_cast<int>(mesh->vertices.size()) - 1, inside = here - kAround - 1;
                // In this order the faces look up. MakeGroups counts on that when it divides by
                // the normal's y.
                mesh->triangles.insert(mesh->triangles.end(),
                                       {inside - 1, inside, here, inside - 1, here, here - 1});
            }
        }
    return mesh;
}

// Rocks may stand on any slope, but woods stay off ground that has fully taken the steep colour.
Ptr<Mesh> Landscape::MakeRocks(const Mesh& backdrop) const { return MakeGroups(backdrop, rocks, 90); }
Ptr<Mesh> Landscape::MakeWoods(const Mesh& backdrop) const {
    return MakeGroups(backdrop, trees, steepDegrees);
}

// Puts copies of a shape at the mountains' feet. Each stands on a triangle of the backdrop, whose height is
// not quite that of HeightBeyond.
Ptr<Mesh> Landscape::MakeGroups(const Mesh& backdrop, const Afar& kind, float steepestSlope) const {
    const Ptr<Mesh> shape = FindShape(kind.shape);
    if (!shape) return nullptr;
    const int seed = rolling.seed + shape->TriangleCount(); // other places for another shape
    const Noise groups{.cells = 24, .seed = seed};
    auto mesh = MakePtr<Mesh>();
    for (int attempt = 0, placed = 0; placed < kind.count && attempt < kind.count * kTriesForEach;
         ++attempt) {
        const auto draw = [&](int what) { return Noise::Scattered(attempt, what, seed); };
        const int first = ToInteger(draw(0) * static_cast<float>(backdrop.TriangleCount() - 1)) * 3;
        const auto corner = [&](int i) { return backdrop.vertices[backdrop.triangles[first + i]]; };
        // The square root spreads the points evenly over the triangle; without it they would crowd
        // at corner 0.
        const Vector3 foot = Lerp(corner(0), Lerp(corner(1), corner(2), draw(1)), std::sqrt(draw(2)));
        const Vector3 normal = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
        const float reach = Reach(PlaceOf(foot));
        // With size 600 this keeps a belt from 12 to 270 units beyond the edge. The noise leaves
        // gaps, so that the copies stand in groups.
        if (reach < 1.04f || reach > 1.9f || foot.y < level || Angle(normal, kUp) > steepestSlope ||
            groups.At(PlaceOf(foot) / (size * 2)) < 0.52f)
            continue;
        const float scale = Lerp(0.8f, 1.5f, draw(3));
        AddCopy(*mesh, *shape, AngleAxis(draw(4) * 360, kUp), [&](const Vector3& point) {
            // The height of the triangle's plane under this point, so the shape is sheared along
            // the slope and stays upright. For the normal (-1, 2, 0), a point at x = 2 is raised
            // by 1. Scaling comes afterwards and so keeps the foot on the plane.
            const float rise = -(point.x * normal.x + point.z * normal.z) / normal.y;
            return foot + (point + kUp * rise) * scale; // none hangs in the air on its lower side
        });
        ++placed;
    }
    return mesh;
}

std::vector<Ptr<Mesh>> Landscape::MakeBorder() const {
    std::vector<Ptr<Mesh>> sides;
    const Ptr<Mesh> shape = FindShape(border);
    if (!shape) return sides;
    // Rounds to a whole number of parts and spaces them evenly: a reach of 293 needs 586 / 10 =
    // 58.6, so 59 parts stand about 9.93 apart.
    const float reach = size / 2 - borderInset, step = 2 * reach / std::round(2 * reach / kBorderPart);
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
        Mesh& mesh = *sides.emplace_back(MakePtr<Mesh>());
        const Quaternion turn = AngleAxis(yaw, kUp);
        // "along" is the middle of a part, so the first begins and the last ends at a corner of
        // the square.
        for (float along = step / 2 - reach; along < reach; along += step) {
            const Vector3 middle = Vector3(size / 2, 0, size / 2) + turn * Vector3(along, 0, reach);
            // The ground's height is added for each vertex, not once for the part, so the border
            // bends with the land.
            AddCopy(mesh, *shape, turn, [&](const Vector3& point) {
                const Vector3 place = middle + point;
                return place + kUp * HeightAt(PlaceOf(place));
            });
        }
    }
    return sides;
}

} // namespace Engine

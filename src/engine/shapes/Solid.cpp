/*
 * Builds bodies from a few lengths, points or outlines. Box goes through Slab, which cuts its
 * outline into triangles; Curtain takes a Lathe and removes its ends; Wrap looks for the flat
 * sides around a set of points; Belt lays a band along the rim of its wheels. Neighbouring faces
 * run the same way round, but that may be inwards, so TurnOutwards has to follow once the points
 * have their final places.
 */
#include "engine/shapes/Solid.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

namespace Engine {

namespace {

constexpr float kFlat = 1e-3f; // what lies nearer to a plane lies on it

float Cross(const Vector2& a, const Vector2& b) { return a.x * b.y - a.y * b.x; }

// Cuts off one corner after the other. The triangles run the way of the outline.
std::vector<Solid::Face> Triangles(const std::vector<Vector2>& outline) {
    // Twice the area, and negative for an outline that runs clockwise. Multiplying by it lets
    // isLeft work for both directions; a point on the line counts as left.
    float area = 0;
    for (std::size_t i = 0; i < outline.size(); ++i)
        area += Cross(outline[i], outline[(i + 1) % outline.size()]);
    const auto isLeft = [&](int from, int to, int point) {
        return Cross(outline[to] - outline[from], outline[point] - outline[from]) * area >= 0;
    };
    std::vector<int> corners(outline.size());
    std::iota(corners.begin(), corners.end(), 0);
    std::vector<Solid::Face> faces;
    // "tried" counts the corners looked at since the last cut; a whole round without a cut ends in
    // the fault. A square 0 1 2 3 is cut into 3 0 1 and then 1 2 3.
    for (std::size_t i = 0, tried = 0; corners.size() > 2; ++i) {
        if (area == 0 || tried++ > corners.size())
            throw std::runtime_error("the outline crosses itself or is empty");
        i %= corners.size();
        const int a = corners[(i + corners.size() - 1) % corners.size()], b = corners[i],
                  c = corners[(i + 1) % corners.size()];
        const auto isInside = [&](int other) {
            return other != a && other != b && other != c && isLeft(a, b, other) && isLeft(b, c, other) &&
                   isLeft(c, a, other);
        };
        // A corner can go if it bulges outwards and its triangle holds no other remaining corner.
        // One on a straight line passes too and leaves a triangle without area.
        if (!isLeft(a, b, c) || std::ranges::any_of(corners, isInside)) continue;
        faces.push_back({a, b, c});
        corners.erase(corners.begin() + static_cast<std::ptrdiff_t>(i));
        tried = 0;
    }
    return faces;
}

bool AreFlush(const Vector3& one, const Vector3& other) { return glm::dot(one, other) > 0.99999f; }

// The corners of a plane side in the order in which they go around it, without the points between them. The
// normal points outwards.
std::vector<int> Around(const std::vector<Vector3>& points, std::vector<int> corners, const Vector3& normal) {
    Vector3 middle(0);
    for (const int corner : corners)
        middle += points[corner] / static_cast<float>(corners.size());
    const Vector3 first = Normalized(points[corners[0]] - middle), second = glm::cross(normal, first);
    const auto angle = [&](int corner) {
        const Vector3 place = points[corner] - middle;
        return std::atan2(glm::dot(place, second), glm::dot(place, first));
    };
    std::ranges::sort(corners, {}, angle);
    for (std::size_t i = 0, passed = 0; corners.size() > 3 && passed < corners.size();) {
        const std::size_t count = corners.size();
        const Vector3 here = points[corners[i % count]], last = points[corners[(i + count - 1) % count]],
                      next = points[corners[(i + 1) % count]];
        // The cross product is as long as the distance between the neighbours times the height of
        // the corner above the line through them. So a corner stays if it sticks out by more than
        // kFlat.
        if (glm::dot(glm::cross(here - last, next - here), normal) > kFlat * glm::distance(last, next)) {
            ++i, ++passed;
            continue;
        }
        corners.erase(corners.begin() + static_cast<std::ptrdiff_t>(i % count));
        // Steps back to the corner before the removed one, counted in the shorter list. When
        // number 3 of 5 goes, this gives 3 + 5 - 2 = 6, and 6 % 4 = 2.
        i = i % count + count - 2; // the neighbours of the corner may turn the other way now
        passed = 0;
    }
    return corners;
}

// The outline around all the wheels, as seen from the side.
std::vector<Vector2> Rim(const std::vector<Vector3>& wheels) {
    constexpr int kSides = 24;
    std::vector<Vector2> places;
    for (const Vector3& wheel : wheels)
        for (int side = 0; side < kSides; ++side) {
            const float angle = 360 * kDegreesToRadians * static_cast<float>(side) / kSides;
            places.emplace_back(wheel.x + wheel.z * std::cos(angle), wheel.y + wheel.z * std::sin(angle));
        }
    std::ranges::sort(
        places, [](const Vector2& a, const Vector2& b) { return a.x < b.x || (a.x == b.x && a.y < b.y); });
    std::vector<Vector2> rim; // below from back to front, then above and back again
    for (int half = 0; half < 2; ++half, std::ranges::reverse(places)) {
        const std::size_t start = rim.size();
        for (const Vector2& place : places) {
            // Drops points at which the way doesn't turn left, so the rim is convex and runs
            // counterclockwise. "start" keeps the upper half from taking points off the lower one.
            while (rim.size() >= start + 2 &&
                   Cross(rim.back() - rim[rim.size() - 2], place - rim.back()) <= 0)
                rim.pop_back();
            rim.push_back(place);
        }
        rim.pop_back();
    }
    return rim;
}

// A closed way in steps of the same length, with the direction at each.
struct Step {
    Vector2 place, ahead;
};
std::vector<Step> Steps(const std::vector<Vector2>& way, int count) {
    float length = 0;
    for (std::size_t i = 0; i < way.size(); ++i)
        length += glm::distance(way[i], way[(i + 1) % way.size()]);
    std::vector<Step> steps;
    float passed = 0;
    for (std::size_t i = 0; i < way.size(); ++i) {
        const Vector2 from = way[i], to = way[(i + 1) % way.size()];
        const float part = glm::distance(from, to);
        while (static_cast<int>(steps.size()) < count) {
            // Where the next step lies on this part. With a length of 12 and 8 steps they come at
            // 0, 1.5, 3 and so on; one beyond the end waits for a later part.
            const float at = length * static_cast<float>(steps.size()) / static_cast<float>(count) - passed;
            if (at > part) break;
            steps.push_back({glm::mix(from, to, at / part), (to - from) / part});
        }
        passed += part;
    }
    return steps;
}

} // namespace

Vector3 Solid::Normal(const Face& face) const {
    return glm::cross(points[face[1]] - points[face[0]], points[face[2]] - points[face[0]]);
}

void Solid::TurnOutwards() {
    float volume = 0;
    // The product is six times the signed volume of the tetrahedron between the face and the first
    // point, so a cube of size 1 sums up to 6 or -6. The sign tells the direction because the
    // faces agree with each other; hence they are turned all or none.
    for (const Face& face : faces)
        volume += glm::dot(points[face[0]] - points[0], Normal(face));
    if ((volume < 0) != isSeenFromInside)
        for (Face& face : faces)
            std::swap(face[1], face[2]);
}

Solid Solid::Slab(float width, const std::vector<Vector2>& outline) {
    Solid solid;
    const int count = static_cast<int>(outline.size());
    for (const float x : {-width / 2, width / 2})
        for (const Vector2& point : outline)
            solid.points.emplace_back(x, point.y, point.x);
    // The points of the right side follow those of the left, "count" further on. Its triangles are
    // reversed, so that both sides look away from the body.
    for (const auto& [a, b, c] : Triangles(outline))
        solid.faces.insert(solid.faces.end(), {{a, b, c}, {c + count, b + count, a + count}});
    for (int i = 0; i < count; ++i)
        solid.AddQuad((i + 1) % count, i, i + count, (i + 1) % count + count);
    return solid;
}

Solid Solid::Box(const Vector3& size) {
    const float y = size.y / 2, z = size.z / 2;
    return Slab(size.x, {{-z, -y}, {-z, y}, {z, y}, {z, -y}});
}

Solid Solid::Lathe(int sides, std::vector<Vector2> profile) {
    // Points on the axis close the ends: (1, 0) (1, 2) becomes (0, 0) (1, 0) (1, 2) (0, 2).
    if (profile.front() != profile.back()) { // otherwise it is a ring
        if (profile.front().x != 0) profile.insert(profile.begin(), Vector2(0, profile.front().y));
        if (profile.back().x != 0) profile.emplace_back(0, profile.back().y);
    }
    Solid solid;
    std::vector<int> rings; // the first point of each
    for (const Vector2& point : profile) {
        rings.push_back(static_cast<int>(solid.points.size()));
        for (int side = 0; side < (point.x == 0 ? 1 : sides); ++side) {
            const float angle =
                360 * kDegreesToRadians * (static_cast<float>(side) + 0.5f) / static_cast<float>(sides);
            solid.points.emplace_back(point.x * std::sin(angle), point.y, point.x * std::cos(angle));
        }
    }
    const auto at = [&](std::size_t ring, int side) {
        return rings[ring] + (profile[ring].x == 0 ? 0 : side % sides);
    };
    for (std::size_t ring = 1; ring < profile.size(); ++ring)
        for (int side = 0; side < sides; ++side)
            solid.AddQuad(at(ring - 1, side), at(ring - 1, side + 1), at(ring, side + 1), at(ring, side));
    return solid;
}

Solid Solid::Curtain(int sides, const std::vector<Vector2>& profile) {
    Solid solid = Lathe(sides, profile);
    solid.isSeenFromInside = true;
    // The ends are the faces that reach the axis. The points there stay in the list, so the
    // numbers in the other faces still hold.
    std::erase_if(solid.faces, [&](const Face& face) {
        return std::ranges::any_of(
            face, [&](int point) { return solid.points[point].x == 0 && solid.points[point].z == 0; });
    });
    return solid;
}

Solid Solid::Wrap(std::vector<Vector3> points) {
    // "written" is fixed before the list grows; otherwise images would get images without end. A
    // point with x = 0 is its own image.
    for (std::size_t i = 0, written = points.size(); i < written; ++i)
        if (points[i].x != 0) points.emplace_back(-points[i].x, points[i].y, points[i].z);
    Solid solid;
    solid.points = points;
    const int count = static_cast<int>(points.size());
    std::vector<std::pair<Vector3, float>> sides; // the planes found so far
    std::vector<bool> isCorner(points.size());
    // Tries the plane through three points. It is a side of the skin if the points lie on one hand
    // of it; the normal is then turned away from them.
    const auto addSide = [&](int a, int b, int c) {
        Vector3 normal = Normalized(glm::cross(points[b] - points[a], points[c] - points[a]));
        if (normal == Vector3(0)) return;
        float low = 0, high = 0;
        for (const Vector3& point : points) {
            low = std::min(low, glm::dot(normal, point - points[a]));
            high = std::max(high, glm::dot(normal, point - points[a]));
        }
        if (low < -kFlat && high > kFlat) return; // cuts through the body
        if (high > kFlat) normal = -normal;
        const float distance = glm::dot(normal, points[a]);
        for (const auto& [known, height] : sides)
            if (AreFlush(known, normal) && std::abs(height - distance) < kFlat) return;
        sides.emplace_back(normal, distance);
        std::vector<int> corners;
        // Collects the whole side, not just the three points. The 4 corners of a cube's side are
        // found by 4 triples: the first makes the side, and the others end at the test above.
        for (int i = 0; i < count; ++i)
            if (std::abs(glm::dot(normal, points[i]) - distance) < kFlat) corners.push_back(i);
        corners = Around(points, std::move(corners), normal);
        for (std::size_t i = 0; i < corners.size(); ++i) {
            isCorner[static_cast<std::size_t>(corners[i])] = true;
            if (i > 1) solid.faces.push_back({corners[0], corners[i - 1], corners[i]});
        }
    };
    for (int a = 0; a < count; ++a)
        for (int b = a + 1; b < count; ++b)
            for (int c = b + 1; c < count; ++c)
                addSide(a, b, c);
    if (sides.size() < 4) throw std::runtime_error("the points lie in one plane");
    // The points as written stand before their images, so the number in the fault is the place in
    // the written list.
    for (std::size_t i = 0; i < points.size(); ++i)
        if (!isCorner[i])
            throw std::runtime_error("point " + std::to_string(i + 1) + " lies inside the others' skin");
    return solid;
}

Solid Solid::Belt(float width, float thickness, int links, const std::vector<Vector3>& wheels) {
    if (std::ranges::any_of(wheels, [](const Vector3& wheel) { return wheel.z <= 0; }))
        throw std::runtime_error("a belt needs wheels with a radius");
    // Two steps for each link: the even ones carry a cleat of full thickness, the odd ones 0.4 of
    // it. Their number is even, so the pattern also fits where the band closes.
    const std::vector<Step> steps = Steps(Rim(wheels), links * 2);
    const int count = static_cast<int>(steps.size());
    Solid solid;
    for (int i = 0; i < count; ++i) {
        const auto& [place, ahead] = steps[static_cast<std::size_t>(i)];
        // The rim runs counterclockwise, so outwards is to the right of the way: at the bottom
        // "ahead" is (1, 0), which gives (0, -1), down.
        const Vector2 outwards(ahead.y, -ahead.x);
        const Vector2 rim = place + outwards * thickness * (i % 2 == 0 ? 1.0f : 0.4f);
        for (const float x : {-width / 2, width / 2}) {
            solid.points.emplace_back(x, place.y, place.x);
            solid.points.emplace_back(x, rim.y, rim.x);
        }
        // A step has four points: left inside, left outside, right inside, right outside. The last
        // step joins the first again.
        const int a = i * 4, b = (i + 1) % count * 4;
        solid.AddQuad(a, a + 2, b + 2, b);         // inside
        solid.AddQuad(a + 1, b + 1, b + 3, a + 3); // outside
        solid.AddQuad(a, b, b + 1, a + 1);         // left
        solid.AddQuad(a + 2, a + 3, b + 3, b + 2); // right
    }
    return solid;
}

} // namespace Engine

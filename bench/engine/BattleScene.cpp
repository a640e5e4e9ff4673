/*
 * Builds the scene from sines and from arithmetic on indexes, without random numbers, so that it
 * comes out the same each time and measurements can be compared. Height is the one source for the
 * ground: the terrain's vertices, the tanks, the trees and the camera take their y from it.
 * Visible solids other than the terrain are meshes placed by AddPart relative to a parent, so that
 * a tank or tree moves as one.
 */
#include "engine/BattleScene.h"

#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/TrailRenderer.h"

namespace Bench {

using namespace Engine;

namespace {

// 60 by 60 cells of 5 make a field 300 wide with 3721 vertices.
constexpr int kCells = 60;
constexpr float kCellSize = 5;

float Height(float x, float z) {
    // Stays between -3.5 and 3.5, the sum of the two amplitudes.
    return 2.5f * std::sin(x * 0.05f) * std::cos(z * 0.04f) + std::sin(x * 0.17f + z * 0.11f);
}

Ref<Object> AddPart(World& world, Ref<Object> parent, const char* mesh, Vector3 place, Vector3 size,
                    Color color) {
    // The mesh's name serves as the object's name too. Place and size are in the parent's space.
    const Ref<Object> part = world.Create(mesh, parent);
    part->SetLocalPosition(place);
    part->SetLocalScale(size);
    const auto renderer = part->Add<MeshRenderer>();
    renderer->mesh = Mesh::Find(mesh);
    renderer->color = color;
    return part;
}

void AddTerrain(World& world) {
    const auto mesh = MakePtr<Mesh>();
    for (int z = 0; z <= kCells; ++z)
        for (int x = 0; x <= kCells; ++x) {
            const float px = static_cast<float>(x) * kCellSize, pz = static_cast<float>(z) * kCellSize;
            mesh->vertices.emplace_back(px, Height(px, pz), pz);
            // Between 0.38 and 0.62, so the channels stay within 0 and 1.
            const float tone = 0.5f + 0.12f * std::sin(px * 0.3f) * std::sin(pz * 0.23f);
            mesh->colors.push_back({tone * 1.1f, tone, tone * 0.62f, 1});
        }
    for (int z = 0; z < kCells; ++z)
        for (int x = 0; x < kCells; ++x) {
            // Vertices lie row by row, 61 to a row. The first cell has a = 0 and above = 61 and
            // gives the triangles 0, 61, 62 and 0, 62, 1, which turn the same way; a changed order
            // would flip a face.
            const int a = z * (kCells + 1) + x, above = a + kCells + 1;
            mesh->triangles.insert(mesh->triangles.end(), {a, above, above + 1, a, above + 1, a + 1});
        }
    world.Create("Terrain")->Add<MeshRenderer>()->mesh = mesh;
}

void AddTank(World& world, int number, Vector3 place, float yaw) {
    const Ref<Object> tank = world.Create("Tank" + std::to_string(number));
    // The caller's y is ignored. The tank takes the height at its centre and isn't tilted to the
    // slope.
    place.y = Height(place.x, place.z) + 0.5f;
    tank->SetPosition(place);
    tank->SetEuler({0, yaw, 0});
    const Color paint = number % 2 ? Color{0.42f, 0.47f, 0.28f, 1} : Color{0.62f, 0.55f, 0.38f, 1};
    const Color dark{0.16f, 0.16f, 0.15f, 1};
    AddPart(world, tank, "box", {0, 0.75f, -0.2f}, {2.6f, 0.7f, 5}, paint);
    AddPart(world, tank, "wedge", {0, 0.75f, 2.9f}, {2.6f, 0.7f, 1.2f}, paint);
    for (const float side : {-1.45f, 1.45f}) {
        AddPart(world, tank, "box", {side, 0.35f, 0}, {0.55f, 0.75f, 5.4f}, dark);
        for (int wheel = 0; wheel < 3; ++wheel)
            AddPart(world, tank, "cylinder", {side * 1.15f, 0.25f, 1.8f * static_cast<float>(wheel - 1)},
                    {0.8f, 0.2f, 0.8f}, {0.3f, 0.3f, 0.28f, 1})
                ->SetLocalEuler({0, 0, 90});
    }
    // An object of its own without a scale, so that the barrel and hatch turn with it and aren't
    // stretched.
    const Ref<Object> turret = world.Create("Turret", tank);
    turret->SetLocalPosition({0, 1.1f, 0});
    // From -45 to 44 degrees: tank 3 gets 111 % 90 - 45 = -24.
    turret->SetLocalEuler({0, static_cast<float>(number * 37 % 90 - 45), 0});
    AddPart(world, turret, "cylinder", {0, 0.35f, 0}, {2.1f, 0.7f, 2.5f}, paint);
    // Turned about x, so that its length of 3.6 points along the tank.
    AddPart(world, turret, "cylinder", {0, 0.4f, 2.8f}, {0.22f, 3.6f, 0.22f}, dark)
        ->SetLocalEuler({90, 0, 0});
    AddPart(world, turret, "cylinder", {0.4f, 0.8f, -0.3f}, {0.6f, 0.25f, 0.6f}, paint);

    const Ref<Object> dust = world.Create("Dust", tank);
    dust->SetLocalPosition({0, 0.2f, -2.8f});
    dust->SetLocalEuler({-20, 180, 0});
    const auto particles = dust->Add<ParticleSystem>();
    // At 20 a second and 1.5 seconds of life, about 30 particles a tank are alive at a time.
    particles->rate = 20;
    particles->lifetime = 1.5f;
    particles->size = 0.6f;
    particles->endSize = 2.2f;
    particles->startColor = {0.72f, 0.66f, 0.52f, 0.25f};
    particles->colorOverLifetime = {{0, {1, 1, 1, 1}}, {1, {1, 1, 1, 0}}};
}

} // namespace

void BuildBattle(World& world) {
    world.Together([&] {
        const Ref<Object> sun = world.Create("Sun");
        sun->SetEuler({50, 40, 0});
        sun->Add<Light>()->intensity = 0.7f;
        AddTerrain(world);

        for (int i = 0; i < 20; ++i) {
            // Four rows of five, each shifted by 3. Tank 7 is in row 1, column 2, so x = 110 + 28
            // + 3 = 141, z = 78 and the yaw is 371 % 360 = 11.
            const auto row = static_cast<float>(i / 5), column = static_cast<float>(i % 5);
            AddTank(world, i, {110 + column * 14 + row * 3, 0, 60 + row * 18},
                    static_cast<float>(i * 53 % 360));
        }
        for (int i = 0; i < 60; ++i) {
            // Looks scattered but is fixed: tree 1 stands at x = 117, z = 131. The remainders keep
            // x below 280 and z below 290, inside the terrain.
            const float x = 20 + static_cast<float>(i * 97 % 260), z = 70 + static_cast<float>(i * 61 % 220);
            const Ref<Object> tree = world.Create("Tree");
            tree->SetPosition({x, Height(x, z), z});
            AddPart(world, tree, "cylinder", {0, 1, 0}, {0.4f, 2, 0.4f}, {0.35f, 0.25f, 0.16f, 1});
            AddPart(world, tree, "sphere", {0, 3.4f, 0}, {3, 3.6f, 3}, {0.26f, 0.42f, 0.2f, 1});
        }

        const Ref<Object> line = world.Create("Arc");
        const auto arc = line->Add<LineRenderer>();
        for (int i = 0; i <= 100; ++i) {
            const float t = static_cast<float>(i) / 100;
            // A parabola from z = 62 to 122 that starts and ends at y = 3 and peaks at 13, where t
            // is 0.5.
            arc->points.emplace_back(136 + t * 10, 3 + 40 * t * (1 - t), 62 + t * 60);
        }
        arc->startWidth = arc->endWidth = 0.14f;
        arc->startColor = arc->endColor = {0, 1, 0, 1};

        const Ref<Object> eye = world.Create("Main Camera");
        eye->SetTag("MainCamera");
        // Tank 2 stands at x = 138, z = 60, so the camera is 14 behind that spot and 6 above the
        // ground.
        eye->SetPosition({138, Height(138, 46) + 6, 46});
        eye->SetEuler({10, 0, 0});
        eye->Add<Camera>()->fieldOfView = 50;
    });
}

} // namespace Bench

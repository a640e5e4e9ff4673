// Tanks on rough ground with boxes, beside the physics library's own vehicle with as many wheels on the same
// ground. "median" is that of a single step.

#include <chrono>
#include <cmath>

#include <benchmark/benchmark.h>
#include <btBulletDynamicsCommon.h>

#include "Rounds.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "fixtures/TestTank.h"

using namespace Engine;

namespace {

constexpr int kSide = 158; // squares: 49,928 triangles
constexpr float kSquare = 3;
constexpr int kBoxes = 500;
constexpr int kSteps = 2000;

// A grid of (kSide + 1) squared points with two triangles per square, and the places of the boxes.
// Both physics benchmarks build from it, so their scenery has the same shape and positions.
struct Ground {
    Ground() {
        for (int z = 0; z <= kSide; ++z)
            for (int x = 0; x <= kSide; ++x) {
                // Centres the grid on the origin: x = 0 gives -79 * 3 = -237 and x = 158 gives
                // 237.
                const float fx = (static_cast<float>(x) - kSide / 2.0f) * kSquare;
                const float fz = (static_cast<float>(z) - kSide / 2.0f) * kSquare;
                // The two waves add up to heights between -1.7 and 1.7.
                points.emplace_back(fx, std::sin(fx * 0.05f) + 0.7f * std::cos(fz * 0.08f), fz);
            }
        for (int z = 0; z < kSide; ++z)
            for (int x = 0; x < kSide; ++x) {
                // a and b are neighbours in z, one row of kSide + 1 points apart. The first square
                // has a = 0 and b = 159, which gives the triangles 0, 159, 160 and 0, 160, 1.
                const int a = z * (kSide + 1) + x, b = a + kSide + 1;
                corners.insert(corners.end(), {a, b, b + 1, a, b + 1, a + 1});
            }
        // 25 boxes to a row and 20 rows: x runs from -207 to 225 in steps of 18, z from -209 to
        // 209 in steps of 22.
        for (int i = 0; i < kBoxes; ++i)
            boxes.emplace_back(static_cast<float>(i % 25 - 12) * 18 + 9, 1,
                               static_cast<float>(i / 25 - 10) * 22 + 11);
    }
    std::vector<Vector3> points, boxes;
    std::vector<int> corners;
};

// Five tanks to a row; tank 0 starts at (-144, 3, -176). The distances 72 and 88 are four times
// those of the boxes, which sit half a distance off, so a tank starts midway between boxes. The
// height of 3 is above the highest ground.
Vector3 PlaceOf(int tank) {
    return {static_cast<float>(tank % 5 - 2) * 72, 3, static_cast<float>(tank / 5 - 2) * 88};
}

// The same course for both kinds: straight on with a turn now and then.
float SteerAt(int step, int tank) { return (step / 50 + tank) % 4 == 0 ? 0.7f : 0; }
// Steps 0 to 249 drive forwards, 250 to 499 backwards, and so on.
float ThrottleAt(int step) { return step / 250 % 2 == 0 ? 1.0f : -1.0f; }

// Times each call of runStep by itself and passes it a step number that counts up from 0. The time
// is handed over with SetIterationTime, so a benchmark that uses this must be registered with
// UseManualTime. At least one iteration is needed, as the median is read from the list of times.
template <class Step>
void Measure(benchmark::State& state, Step&& runStep) {
    std::vector<double> times;
    int step = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        runStep(step++);
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
        state.SetIterationTime(taken.count());
        times.push_back(taken.count() * 1e6);
    }
    // A full sort isn't needed: nth_element puts the right value at the middle index. With 2000
    // times that is index 1000, the upper of the two middle ones.
    std::ranges::nth_element(times, times.begin() + static_cast<std::ptrdiff_t>(times.size() / 2));
    state.counters["median_us"] = times[times.size() / 2];
}

// The ground and its boxes as objects of an engine world. The world is a member, so it is ready
// before the constructor's body fills it, although it is declared below.
struct Field {
    Field() {
        const Ground ground;
        const Ref<Object> terrain = world.Create("Terrain");
        terrain->SetLayer(Layers::Number("Terrain"));
        terrain->Add<MeshCollider>()->SetMesh(MakeMesh(ground.points, ground.corners));
        for (const Vector3& box : ground.boxes)
            AddBox(world, "Building", box, Vector3(3));
    }
    World world;
};

void Tanks(benchmark::State& state) {
    const int count = static_cast<int>(state.range(0));
    const bool reduced = state.range(1) != 0;
    Field field;
    std::vector<Ref<TestTank>> tanks;
    // The first tank stays a full one even in the reduced runs: 20 tanks then are one full and 19
    // reduced.
    for (int i = 0; i < count; ++i)
        tanks.push_back(AddTank(field.world, {.reduced = reduced && i > 0}, PlaceOf(i)));
    float speed = 0; // on average, as a sign that they do drive
    Measure(state, [&](int step) {
        // Input is given to all tanks before the world steps, so the step works with the values of
        // its own number.
        for (int i = 0; i < count; ++i)
            tanks[static_cast<std::size_t>(i)]->Input(SteerAt(step, i), ThrottleAt(step));
        field.world.Step(kPhysicsStep);
        for (const Ref<TestTank>& tank : tanks)
            speed += std::abs(tank->Speed());
    });
    state.counters["speed"] = speed / static_cast<float>(count * kSteps);
}
BENCHMARK(Tanks)
    ->ArgNames({"tanks", "reduced"})
    ->ArgsProduct({{10, 20}, {0, 1}})
    ->Iterations(Rounds(kSteps))
    ->UseManualTime();

// Builds the same scene straight in Bullet. The world keeps plain pointers to the dispatcher,
// broadphase, solver, shapes and bodies, so all of them have to live through the measurement as
// locals of this function.
void StockVehicles(benchmark::State& state) {
    const int count = static_cast<int>(state.range(0));
    const Ground ground;
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase pairs;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world(&dispatcher, &pairs, &solver, &configuration);
    world.setGravity({0, -9.8f, 0});

    // Bullet reads the triangles in place and copies nothing, so ground must stay alive and
    // unchanged. The casts are there because the constructor takes pointers to non-const data. The
    // stride is that of a whole Vector3, whose x, y and z must lie one after another.
    btTriangleIndexVertexArray triangles(
        static_cast<int>(ground.corners.size() / 3), const_cast<int*>(ground.corners.data()), 3 * sizeof(int),
        static_cast<int>(ground.points.size()), const_cast<float*>(&ground.points[0].x), sizeof(Vector3));
    btBvhTriangleMeshShape terrain(&triangles, true);
    btBoxShape box({1.5f, 1.5f, 1.5f}), hull({1.6f, 0.8f, 3.5f});
    btCompoundShape chassis;
    // The hull is raised by 0.45 within the compound, which puts the centre of mass below the
    // middle of the box.
    chassis.addChildShape(btTransform(btQuaternion::getIdentity(), {0, 0.45f, 0}), &hull);
    std::vector<std::unique_ptr<btRigidBody>> bodies;
    // A mass of 0 makes a static body, which needs no inertia. The bodies vector owns the body;
    // the returned pointer stays good when the vector grows, as the body itself doesn't move.
    const auto add = [&](btCollisionShape& shape, float mass, const Vector3& place) {
        btVector3 inertia(0, 0, 0);
        if (mass > 0) shape.calculateLocalInertia(mass, inertia);
        bodies.push_back(std::make_unique<btRigidBody>(mass, nullptr, &shape, inertia));
        bodies.back()->setWorldTransform(
            btTransform(btQuaternion::getIdentity(), {place.x, place.y, place.z}));
        world.addRigidBody(bodies.back().get());
        return bodies.back().get();
    };
    add(terrain, 0, Vector3(0));
    for (const Vector3& place : ground.boxes)
        add(box, 0, place);

    btDefaultVehicleRaycaster rays(&world);
    btRaycastVehicle::btVehicleTuning tuning;
    tuning.m_maxSuspensionForce = 1e6f; // else the hulls lie on the ground
    std::vector<std::unique_ptr<btRaycastVehicle>> vehicles;
    for (int i = 0; i < count; ++i) {
        btRigidBody* const body = add(chassis, 10000, PlaceOf(i));
        // Without this Bullet could put a slow vehicle to sleep, for instance when the throttle
        // changes direction, and the step would get cheaper.
        body->setActivationState(DISABLE_DEACTIVATION);
        vehicles.push_back(std::make_unique<btRaycastVehicle>(tuning, body, &rays));
        // Right is x, up is y and forward is z.
        vehicles.back()->setCoordinateSystem(0, 1, 2);
        world.addVehicle(vehicles.back().get());
        // Six pairs, even numbers at x = -1.45 and odd ones at 1.45. Pair 0 is at z = -3 and pair
        // 5 at z = 3; the latter, wheels 10 and 11, are the front wheels and the ones that steer
        // below.
        for (int wheel = 0; wheel < 12; ++wheel)
            vehicles.back()->addWheel(
                {wheel % 2 ? 1.45f : -1.45f, -0.3f, -3 + 1.2f * static_cast<float>(wheel / 2)}, {0, -1, 0},
                {-1, 0, 0}, 0.3f, 0.45f, tuning, wheel >= 10);
    }
    float speed = 0;
    Measure(state, [&](int step) {
        for (int i = 0; i < count; ++i)
            for (int wheel = 0; wheel < 12; ++wheel) {
                // All twelve wheels pull, together 15,600 on a mass of 10,000. Full steering is
                // 0.7 * 0.4 = 0.28 radians.
                vehicles[static_cast<std::size_t>(i)]->applyEngineForce(1300 * ThrottleAt(step), wheel);
                if (wheel >= 10)
                    vehicles[static_cast<std::size_t>(i)]->setSteeringValue(SteerAt(step, i) * 0.4f, wheel);
            }
        // With 0 substeps Bullet takes exactly one step of the given length instead of dividing
        // time into fixed steps.
        world.stepSimulation(kPhysicsStep, 0);
        for (const auto& vehicle : vehicles)
            speed += vehicle->getRigidBody()->getLinearVelocity().length();
    });
    state.counters["speed"] = speed / static_cast<float>(count * kSteps);
    // Locals are destroyed in reverse order, so vehicles and bodies go before the world. They are
    // taken out first, else the world's destructor would still reach for bodies that no longer
    // exist.
    for (const auto& vehicle : vehicles)
        world.removeVehicle(vehicle.get());
    for (const auto& body : bodies)
        world.removeRigidBody(body.get());
}
BENCHMARK(StockVehicles)->ArgName("tanks")->Arg(10)->Arg(20)->Iterations(Rounds(kSteps))->UseManualTime();

void ThousandRays(benchmark::State& state) {
    const bool level = state.range(0) != 0;
    Field field;
    Physics& physics = field.world.Part<Physics>();
    int hits = 0;
    Measure(state, [&](int) {
        for (int i = 0; i < 1000; ++i) {
            // Starting points form a grid of 40 by 25, x from -200 to 190 and z from -180 to 180.
            // Level rays start at 1.5 and go in a direction of i radians, a different one for each
            // ray; the others fall from 50, and their length of 150 takes them well past the
            // ground.
            const Vector3 from(static_cast<float>(i % 40 - 20) * 10, level ? 1.5f : 50,
                               static_cast<float>(i / 40 - 12) * 15);
            const float angle = static_cast<float>(i);
            const Vector3 way = level ? Vector3(std::cos(angle), 0, std::sin(angle)) : -kUp;
            hits += physics.Ray(from, way, 150, Layers::kScenery, Triggers::Include).has_value();
        }
    });
    benchmark::DoNotOptimize(hits);
}
// Twenty agents ask for their course, as in every frame.
void TwentyAgents(benchmark::State& state) {
    Field field;
    const auto start = std::chrono::steady_clock::now();
    // The query belongs to the timed building, which is reported apart as build_ms and is no part
    // of the iterations.
    field.world.Create("NavMesh")->Add<NavMesh>()->Query();
    const std::chrono::duration<double> building = std::chrono::steady_clock::now() - start;
    std::vector<Ref<NavAgent>> agents;
    for (int i = 0; i < 20; ++i) {
        const Ref<Object> object = field.world.Create("agent");
        object->SetPosition(PlaceOf(i));
        agents.push_back(object->Add<NavAgent>());
        // Each agent heads for the starting place of another: agent 0 for place 7, agent 13 for
        // place 0. The world isn't stepped in the loop, so the same questions are asked from the
        // same places.
        agents.back()->SetDestination(PlaceOf((i + 7) % 20));
    }
    Measure(state, [&](int) {
        for (const Ref<NavAgent>& agent : agents)
            benchmark::DoNotOptimize(agent->DesiredVelocity());
    });
    state.counters["build_ms"] = building.count() * 1e3;
}
BENCHMARK(TwentyAgents)->Iterations(Rounds(1000))->UseManualTime();

BENCHMARK(ThousandRays)->ArgName("level")->Arg(0)->Arg(1)->Iterations(Rounds(200))->UseManualTime();

} // namespace

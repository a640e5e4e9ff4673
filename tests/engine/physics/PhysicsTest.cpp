/*
 * Puts small scenes into a world and checks what rays find, how bodies move, who touches whom and
 * how broken input is refused. The fixture adds boxes, volumes and bodies; each body it adds
 * carries a Feeler that notes the callbacks of contacts and triggers, and a test runs fixed steps
 * and then takes those notes away. Queries need no step to see a change, whereas forces, falls and
 * most notes come from stepping. The last tests want a broken object not to disturb its neighbours
 * and two worlds to run exactly alike.
 */
#include "engine/physics/Physics.h"

#include "engine/core/EngineLog.h"
#include "engine/physics/Body.h"
#include "engine/physics/CapsuleCollider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/SphereCollider.h"
#include "fixtures/TestTank.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// Objects that are given no layer are found under this mask, and several tests below rely on it.
constexpr LayerMask kDefault = Layers::Mask({"Default"});

// Notes what touches its body and what it is inside of.
class Feeler : public Component, public ContactListener, public TriggerListener {
public:
    // In order of arrival. The fixture's Notes empties it, whereas direct readers see all since
    // the start.
    std::vector<std::string> notes;
    Vector3 normal{0};

    void OnContactBegin(const Contact& contact) override {
        notes.push_back("touch " + Name(contact.collider));
        // A contact without points throws here and so fails the test. The normal points from the
        // other collider to this one: up for a body standing on the ground.
        normal = contact.points.at(0).normal;
    }
    void OnContactEnd(const Contact& contact) override { notes.push_back("leave " + Name(contact.collider)); }
    void OnTriggerEnter(Ref<Collider> other) override { notes.push_back("enter " + Name(other)); }
    void OnTriggerExit(Ref<Collider> other) override { notes.push_back("exit " + Name(other)); }

private:
    static std::string Name(const Ref<Collider>& collider) {
        // An empty reference has no object to ask for a name.
        return collider ? collider->GetObject()->Name() : "nothing";
    }
};

// A world without ground, in which each test builds what it needs.
class Solids : public testing::Test {
protected:
    Ref<Body> AddBody(const Vector3& place, const Vector3& size = Vector3(1),
                      const char* layer = "VehiclePhysics") {
        // Declared outside, because the function that puts the parts together can hand the body
        // back only through its capture.
        Ref<Body> body;
        world.Together([&] {
            const Ref<Object> object = world.Create("body");
            object->SetLayer(Layers::Number(layer));
            object->SetPosition(place);
            body = object->Add<Body>();
            object->Add<BoxCollider>()->SetSize(size);
            object->Add<Feeler>();
        });
        return body;
    }
    // A box that is a trigger: bodies pass through it and are noted instead of stopped. It bears
    // the name of its layer, which is what the notes show.
    Ref<Object> AddVolume(const char* layer, const Vector3& center, const Vector3& size) {
        const Ref<Object> volume = AddBox(world, layer, center, size);
        volume->Get<BoxCollider>()->SetTrigger(true);
        return volume;
    }
    std::vector<std::string> Notes(const Ref<Body>& body) {
        // Takes the notes and leaves none, so the next check sees just what came since.
        return std::exchange(body->Get<Feeler>()->notes, {});
    }
    void Run(float seconds) {
        // Rounded, since a float quotient may fall just short of a whole number and cutting it off
        // would lose a step. 0.04 seconds makes two steps.
        for (int i = 0; i < static_cast<int>(std::lround(seconds / kPhysicsStep)); ++i)
            world.Step(kPhysicsStep);
    }

    LogCapture log;
    World world;
    // Must come after the world, from which it is taken.
    Physics& physics = world.Part<Physics>();
};

} // namespace

// --- Rays ---

TEST_F(Solids, ARayTellsWhereItMetWhat) {
    const Ref<Object> root = world.Create("root");
    const Ref<Object> box = AddBox(world, "Default", {0, 0, 10}, Vector3(2));
    box->SetParent(root);
    // The direction is three long, but the distance below is in units of the world: the near face
    // of a box at 10 with half a size of 1 is 9 away.
    const auto hit = physics.Ray({0.5f, 0, 0}, {0, 0, 3}, 20, kDefault, Triggers::Include);
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 9, 1e-4f);
    EXPECT_LT(glm::distance(hit->point, Vector3(0.5f, 0, 9)), 1e-4f);
    EXPECT_LT(glm::distance(hit->normal, Vector3(0, 0, -1)), 1e-4f);
    // A box has no triangles to number.
    EXPECT_EQ(hit->triangle, -1);
    EXPECT_EQ(hit->GetObject(), box);
    EXPECT_EQ(hit->Root(), root);

    // Each of these would hit the same box but for the one thing its name tells. The near face is
    // at 9, so 8.9 falls short.
    const struct {
        const char* name;
        Vector3 from, way;
        float length;
        LayerMask layers;
    } misses[] = {{"too short", {0, 0, 0}, kForward, 8.9f, kDefault},
                  {"no length", {0, 0, 9}, kForward, 0, kDefault},
                  {"no direction", {0, 0, 0}, {0, 0, 0}, 20, kDefault},
                  {"from inside", {0, 0, 10}, kForward, 20, kDefault},
                  {"other layer", {0, 0, 0}, kForward, 20, Layers::Mask({"Terrain"})},
                  {"not finite", {NAN, 0, 0}, kForward, 20, kDefault}};
    for (const auto& miss : misses)
        EXPECT_FALSE(physics.Ray(miss.from, miss.way, miss.length, miss.layers, Triggers::Include))
            << miss.name;
}

TEST_F(Solids, ChangesCountForTheNextRayOfTheSameFrame) {
    const Ref<Object> root = world.Create("root");
    const Ref<Object> box = AddBox(world, "ArmorSurface", {0, 0, 10}, Vector3(2));
    box->SetParent(root);
    // Gives hundredths as a whole number, so that results compare exactly, and -1 for no hit. No
    // step runs between the changes below.
    const auto distance = [&](const char* layer) {
        const auto hit = physics.Ray({}, kForward, 100, Layers::Mask({layer}), Triggers::Include);
        return hit ? std::lround(hit->distance * 100) : -1;
    };
    EXPECT_EQ(distance("ArmorSurface"), 900);
    // The box moves with its parent to 15, its near face to 14.
    root->SetPosition({0, 0, 5});
    EXPECT_EQ(distance("ArmorSurface"), 1400);
    // The scale doubles both the box's offset and its size: its centre is at 5 + 20 = 25, its half
    // size 2, its near face at 23.
    root->SetLocalScale(Vector3(2));
    EXPECT_EQ(distance("ArmorSurface"), 2300);
    box->SetLayer(Layers::Number("TankHull"));
    EXPECT_EQ(distance("ArmorSurface"), -1);
    EXPECT_EQ(distance("TankHull"), 2300);
    // On any layer, a trigger is passed over when triggers are ignored.
    box->Get<BoxCollider>()->SetTrigger(true);
    EXPECT_FALSE(physics.Ray({}, kForward, 100, Layers::kAll, Triggers::Ignore));
    root->SetActive(false);
    EXPECT_EQ(distance("TankHull"), -1);
}

TEST_F(Solids, AMeshTellsTheTriangleAsItWasAuthored) {
    // A strip of ten quads, numbered from the far end; every other one faces down.
    std::vector<Vector3> points;
    std::vector<int> corners;
    for (int i = 9; i >= 0; --i) {
        const int first = static_cast<int>(points.size());
        const float z = static_cast<float>(i);
        points.insert(points.end(), {{0, 0, z}, {0, 0, z + 1}, {1, 0, z + 1}, {1, 0, z}});
        // The order of the corners decides which side is the front: even quads face up, odd ones
        // down.
        const std::array<int, 6> quad = i % 2 ? std::array{0, 2, 1, 0, 3, 2} : std::array{0, 1, 2, 0, 2, 3};
        for (const int corner : quad)
            corners.push_back(first + corner);
    }
    const Ref<Object> object = world.Create("strip");
    const Ref<MeshCollider> mesh = object->Add<MeshCollider>();
    mesh->SetMesh(MakeMesh(points, corners));
    object->SetLocalScale({1, 1, 3});
    for (int i = 0; i < 10; ++i) {
        const Vector3 above(0.25f, 1,
                            (static_cast<float>(i) + 0.5f) * 3); // over the half behind the diagonal
        // The way is where the quad faces. The point above is at height 1, so less one up it lies
        // on the surface, and less the way it is 1 behind it.
        const Vector3 way = i % 2 ? -kUp : kUp, from = above - kUp - way;
        EXPECT_FALSE(physics.Ray(from, way, 5, kDefault, Triggers::Include)) << "from behind " << i;
        // From 1 in front, back towards the surface.
        const auto hit = physics.Ray(from + way * 2.0f, -way, 5, kDefault, Triggers::Include);
        ASSERT_TRUE(hit) << i;
        // Quad 9 was added first and has triangles 0 and 1. For i = 3 the result is 12, the first
        // of its two.
        EXPECT_EQ(hit->triangle, (9 - i) * 2) << i;
        EXPECT_LT(glm::distance(hit->normal, way), 1e-3f);
        // A ray on this collider alone must number the triangles in the same way.
        EXPECT_EQ(physics.RayOn(*mesh, from + way * 2.0f, -way, 5)->triangle, hit->triangle);
    }
}

TEST_F(Solids, BallsAndLongRaysFindAllOnTheirWay) {
    const auto add = [&](const char* name, float z) {
        const Ref<Object> object = world.Create(name);
        object->SetPosition({0, 0, z});
        return object;
    };
    add("box", 5)->Add<BoxCollider>();
    add("ball", 10)->Add<SphereCollider>()->SetRadius(0.5f);
    add("pill", 15)->Add<CapsuleCollider>();
    add("volume", 20)->Add<BoxCollider>()->SetTrigger(true);
    const auto names = [](const auto& found) {
        std::vector<std::string> list;
        for (const auto& one : found)
            list.push_back(one.GetObject()->Name());
        return list;
    };
    EXPECT_THAT(names(physics.RayAll({}, kForward, 100, kDefault, Triggers::Include)),
                UnorderedElementsAre("box", "ball", "pill", "volume"));
    // Ends at 12, before the pill at 15.
    EXPECT_THAT(names(physics.RayAll({}, kForward, 12, kDefault, Triggers::Ignore)),
                UnorderedElementsAre("box", "ball"));
    // The cast runs 1 beside the row. The ball there reaches out 0.5, so a ray would miss it, but
    // the cast is 0.7 wide to each side.
    EXPECT_THAT(names(physics.BallCastAll({1, 0, 0}, 0.7f, kForward, 100, kDefault, Triggers::Ignore)),
                UnorderedElementsAre("box", "ball", "pill"));
    const auto first = physics.BallCast({1, 0, 0}, 0.7f, kForward, 100, kDefault, Triggers::Ignore);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->GetObject()->Name(), "box");
    std::vector<std::string> inside;
    // Reaches from z 5.4 to 10.6: to the box at 5 and the ball at 10, but not to the pill.
    for (const Ref<Collider>& collider : physics.InBall({0, 0, 8}, 2.6f, kDefault, Triggers::Include))
        inside.push_back(collider->GetObject()->Name());
    EXPECT_THAT(inside, UnorderedElementsAre("box", "ball"));
}

// --- Bodies ---

TEST_F(Solids, ForcesMoveABodyAsItsMassSays) {
    const Ref<Body> body = AddBody({0, 100, 0});
    body->SetMass(10);
    body->SetGravity(false);
    body->SetDrag(0, 0);
    // Acts at the body's own position, so it pushes without turning. 100 on a mass of 10 for 0.02
    // seconds makes a speed of 0.2.
    body->AddForce({100, 0, 0}, body->Position());
    Run(kPhysicsStep);
    EXPECT_NEAR(body->Velocity().x, 0.2f, 1e-4f);
    Run(kPhysicsStep); // a force acts for one step
    EXPECT_NEAR(body->Velocity().x, 0.2f, 1e-4f);
    // An impulse counts at once, without a step: 10 on a mass of 10 makes a speed of 1.
    body->AddImpulse({0, 0, 10}, body->Position() + Vector3(0.5f, 0, 0));
    EXPECT_NEAR(body->Velocity().z, 1, 1e-4f);
    EXPECT_LT(body->AngularVelocity().y, -0.1f); // pushed forward at its right side, it turns left

    // Each reason holds axes under its own name. Letting go of one leaves what the other holds, so
    // a tank that is hit while dead stays in place.
    body->Hold("impact", Axes::RotationX | Axes::RotationZ);
    body->Hold("death", Axes::Position);
    body->Hold("impact", Axes::None);
    EXPECT_EQ(body->Held(), Axes::Position);
    EXPECT_EQ(body->Velocity(), Vector3(0));
    body->Hold("death", Axes::None);
    body->SetGravity(true);
    Run(1);
    EXPECT_NEAR(body->Velocity().y, -9.8f, 0.01f);
    body->SetVelocity({0, 5, 0});
    body->SetPosition({3, 50, 3});
    // The object follows at once, not with the next step.
    EXPECT_EQ(body->GetObject()->Position(), Vector3(3, 50, 3));
    Run(kPhysicsStep);
    // Gravity changes the speed before the speed moves the body: 5 - 0.196 = 4.804, times 0.02
    // makes about 0.096.
    EXPECT_NEAR(body->Position().y, 50 + (5 - 9.8f * 0.02f) * 0.02f, 1e-3f);
    body->SetKinematic(true);
    Run(1);
    EXPECT_EQ(body->Velocity(), Vector3(0));
}

TEST_F(Solids, ContactsBeginAndEndOnceAPair) {
    const Ref<Object> ground = AddBox(world, "Terrain", {0, -1, 0}, {50, 2, 50});
    const Ref<Body> body = AddBody({0, 1, 0});
    Run(2);
    // Two seconds of resting on the ground make one note, not one for each step.
    EXPECT_THAT(Notes(body), ElementsAre("touch Terrain"));
    EXPECT_GT(body->Get<Feeler>()->normal.y, 0.99f);
    const Ref<Body> other = AddBody({0, 3, 0});
    Run(2);
    EXPECT_THAT(Notes(body), ElementsAre("touch body"));
    // Both bodies note the same touch, each with the normal pointing towards itself.
    EXPECT_LT(body->Get<Feeler>()->normal.y, -0.99f);
    EXPECT_THAT(Notes(other), ElementsAre("touch body"));
    EXPECT_GT(other->Get<Feeler>()->normal.y, 0.99f);
    other->SetPosition({0, 20, 0});
    Run(0.04f);
    EXPECT_THAT(Notes(body), ElementsAre("leave body"));
    ground->SetActive(false);
    // Switching the ground off ends the contact right away, with no step in between.
    EXPECT_THAT(Notes(body), ElementsAre("leave Terrain"));
}

TEST_F(Solids, AVisitorOfAVolumeLeavesItHoweverItGoes) {
    // However a visit ends, whoever is left must hear of it once.
    const struct {
        const char* name;
        void (*go)(Body&, Object& volume);
    } ways[] = {{"moved away", [](Body& body, Object&) { body.SetPosition({0, 0, 90}); }},
                {"switched off", [](Body& body, Object&) { body.GetObject()->SetActive(false); }},
                {"destroyed", [](Body& body, Object&) { body.GetObject()->Destroy(); }},
                {"volume gone", [](Body&, Object& volume) { volume.Destroy(); }}};
    for (const auto& way : ways) {
        const Ref<Object> volume = AddVolume("Grass", {0, 0, 0}, Vector3(6));
        // The volume gets a Feeler of its own, so both sides of the visit are noted.
        const Ref<Feeler> keeper = volume->Add<Feeler>();
        const Ref<Body> body = AddBody({0, 0, 0});
        body->SetGravity(false);
        // Two more colliders, of which the volume takes no notice.
        world.Create("armour", body->GetObject())->SetLayer(Layers::Number("ArmorSurface"));
        // These lie under the same body, so a second entry would show if each collider counted for
        // itself.
        body->GetObject()->Child(0)->Add<BoxCollider>();
        Run(0.1f);
        EXPECT_THAT(keeper->notes, ElementsAre("enter body")) << way.name;
        EXPECT_THAT(Notes(body), ElementsAre("enter Grass")) << way.name;
        // Kept apart from the body, because the reference turns empty when the object is destroyed
        // and so tells whether it can still be asked.
        const Ref<Feeler> visitor = body->Get<Feeler>();
        way.go(*body, *volume);
        Run(0.04f);
        if (keeper) {
            // Its notes were never taken, so this is the entry and the exit.
            EXPECT_EQ(keeper->notes.size(), 2u) << way.name;
        }
        if (visitor) {
            // The entry was taken above, so the exit alone is left.
            EXPECT_EQ(visitor->notes.size(), 1u) << way.name;
        }
        if (volume) volume->DestroyNow();
        if (body) body->GetObject()->DestroyNow();
    }
}

TEST_F(Solids, LayersDecideWhoMeetsWhom) {
    AddBox(world, "Terrain", {0, -1, 0}, {500, 2, 50});
    AddBox(world, "Boundary", {100, -1, 0}, {50, 2, 50});
    const struct {
        const char* layer;
        // Whether it rests on the terrain. The others fall through and are far below zero after
        // two seconds.
        bool lands;
    } cases[] = {{"VehiclePhysics", true}, {"Wheel", true},       {"Default", true},
                 {"ArmorSurface", false},  {"TankModule", false}, {"TankHull", false}};
    // Raised by 10 before each use, so the first stands at -40 and the bodies are too far apart to
    // meet.
    float x = -50;
    std::vector<Ref<Body>> bodies;
    for (const auto& one : cases)
        bodies.push_back(AddBody({x += 10, 2, 0}, Vector3(1), one.layer));
    Run(2);
    for (std::size_t i = 0; i < bodies.size(); ++i)
        EXPECT_EQ(bodies[i]->Position().y > 0, cases[i].lands) << cases[i].layer;
}

TEST_F(Solids, ABodySlidesOverTheEdgesOfAMesh) {
    std::vector<Vector3> points;
    std::vector<int> corners;
    constexpr int kSide = 40;
    for (int z = 0; z <= kSide; ++z)
        for (int x = 0; x <= kSide; ++x)
            points.emplace_back(x * 2, 0, z * 2);
    for (int z = 0; z < kSide; ++z)
        for (int x = 0; x < kSide; ++x) {
            // The corner of a square and the one next to it in z. The two triangles share the
            // diagonal from a to b + 1 and both face up.
            const int a = z * (kSide + 1) + x, b = a + kSide + 1;
            corners.insert(corners.end(), {a, b, b + 1, a, b + 1, a + 1});
        }
    const Ref<Object> ground = world.Create("ground");
    ground->SetLayer(Layers::Number("Terrain"));
    ground->Add<MeshCollider>()->SetMesh(MakeMesh(points, corners));
    // Half a unit high below its centre, so it starts just above the ground.
    const Ref<Body> body = AddBody({40, 0.55f, 5}, {3, 1, 6});
    // Without friction, a loss of speed can come only from catching on an edge.
    SetField(*body, "friction", "0");
    Run(1);
    // Goes slightly aslant, to cross edges of both directions. In four seconds it covers about 48
    // of the 80 units and stays on the mesh.
    body->SetVelocity({0.3f, 0, 12});
    for (int i = 0; i < 200; ++i) {
        Run(kPhysicsStep);
        // A body that catches on an inner edge is thrown upwards. Stops at the first step that
        // shows it.
        ASSERT_LT(body->Velocity().y, 0.1f);
    }
    EXPECT_GT(body->Velocity().z, 11);
}

// --- What the solver must never see ---

TEST_F(Solids, WhatIsBrokenIsRefusedByName) {
    AddBox(world, "Terrain", {0, -1, 0}, {100, 2, 100});
    // The corners of one good triangle, so each mesh below is broken just by its indices.
    const std::vector<Vector3> flat{{0, 0, 0}, {0, 0, 1}, {1, 0, 0}};
    using Make = std::function<void(const Ref<Object>&)>;
    // Each entry breaks one thing on a body that was working until then.
    const struct {
        const char* name;
        Make make;
    } cases[] = {
        {"zero size", [](auto& object) { object->template Add<BoxCollider>()->SetSize({1, 0, 1}); }},
        {"endless size",
         [](auto& object) { object->template Add<BoxCollider>()->SetSize({INFINITY, 1, 1}); }},
        {"negative radius", [](auto& object) { object->template Add<SphereCollider>()->SetRadius(-1); }},
        {"no radius", [](auto& object) { object->template Add<CapsuleCollider>()->SetRadius(0); }},
        {"zero scale",
         [](auto& object) {
             // Set before the collider is added, so that the collider meets the zero scale when it
             // is made.
             object->SetLocalScale({1, 0, 1});
             object->template Add<BoxCollider>();
         }},
        {"lost",
         [](auto& object) {
             object->SetPosition({NAN, 0, 0});
             object->template Add<BoxCollider>();
         }},
        {"no triangles",
         [&](auto& object) { object->template Add<MeshCollider>()->SetMesh(MakeMesh(flat, {})); }},
        {"half a triangle",
         [&](auto& object) { object->template Add<MeshCollider>()->SetMesh(MakeMesh(flat, {0, 1, 2, 0})); }},
        {"missing vertex",
         [&](auto& object) { object->template Add<MeshCollider>()->SetMesh(MakeMesh(flat, {0, 1, 3})); }},
        {"flat triangle",
         [&](auto& object) { object->template Add<MeshCollider>()->SetMesh(MakeMesh(flat, {0, 1, 1})); }},
        {"vertex nowhere",
         [&](auto& object) {
             // The indices are good here, and one vertex is not.
             object->template Add<MeshCollider>()->SetMesh(
                 MakeMesh({{0, 0, 0}, {0, NAN, 1}, {1, 0, 0}}, {0, 1, 2}));
         }},
        {"endless force",
         [](auto& object) { object->template Get<Body>()->AddForce({0, INFINITY, 0}, {0, 0, 0}); }},
        {"lost impulse", [](auto& object) { object->template Get<Body>()->AddImpulse(kUp, {0, NAN, 0}); }},
        {"lost torque", [](auto& object) { object->template Get<Body>()->AddTorque({0, NAN, 0}); }},
        {"lost velocity", [](auto& object) { object->template Get<Body>()->SetVelocity({0, NAN, 0}); }},
        {"lost spin", [](auto& object) { object->template Get<Body>()->SetAngularVelocity({0, NAN, 0}); }},
        {"lost position", [](auto& object) { object->template Get<Body>()->SetPosition({0, NAN, 0}); }},
        {"no rotation",
         [](auto& object) { object->template Get<Body>()->SetRotation(Quaternion(0, 0, 0, 0)); }},
        {"no mass", [](auto& object) { object->template Get<Body>()->SetMass(0); }},
        {"lost object", [](auto& object) { object->SetPosition({0, 0, INFINITY}); }},
        {"lost wheel", [](auto& object) { object->template Add<Wheel>()->motorTorque = NAN; }},
        {"flat wheel", [](auto& object) { object->template Add<Wheel>()->radius = 0; }},
    };
    // Stands beside the broken ones through all cases. If a bad value reached the solver, it would
    // likely be moved as well.
    const Ref<Body> witness = AddBody({10, 0.5f, 0});
    for (const auto& one : cases) {
        const Ref<Body> body = AddBody({0, 0.5f, 0});
        // Lets the body settle first, so that the cleared log holds just what the broken part
        // causes.
        Run(0.1f);
        log.Clear();
        // The message must name the object at fault, and this makes its name known.
        body->GetObject()->SetName(one.name);
        one.make(body->GetObject());
        Run(0.2f);
        const std::size_t lines = log.Lines(LogChannel::Error).size(); // one for each part of the object
        EXPECT_TRUE(lines >= 1 && lines <= 3) << one.name << lines;
        EXPECT_TRUE(log.Contains(one.name)) << one.name;
        // That case puts the object itself nowhere, so its place cannot be finite. In the others
        // the bad value must not get through. A string_view compares the text, not the pointers.
        if (std::string_view(one.name) != "lost") {
            EXPECT_TRUE(IsFinite(body->Position())) << one.name;
        }
        body->GetObject()->DestroyNow();
    }
    EXPECT_LT(glm::distance(witness->Position(), Vector3(10, 0.5f, 0)), 0.05f);
}

TEST(TwoWorlds, RunSideBySideAndAlike) {
    const LogCapture log;
    World worlds[2];
    Ref<TestTank> tanks[2];
    for (int i = 0; i < 2; ++i) {
        AddBox(worlds[i], "Terrain", {0, -1, 0}, {300, 2, 300});
        AddRamp(worlds[i], {0, 0, 10}, 15, 20);
        tanks[i] = AddTank(worlds[i], {}, {3, 0, 0});
    }
    // The same gravity as before, but set by hand: doing so in one world must not make it run
    // differently from the other.
    worlds[1].Part<Physics>().SetGravity({0, -9.8f, 0});
    // The worlds take turns step by step, so anything they shared would show as a difference.
    for (int step = 0; step < 500; ++step)
        for (int i = 0; i < 2; ++i) {
            tanks[i]->Input(step % 100 < 20 ? 0.3f : 0, 1);
            worlds[i].Step(kPhysicsStep);
        }
    // Makes sure that they drove at all, as two tanks at rest would be equal too.
    EXPECT_GT(tanks[0]->gear.body->Position().z, 20);
    // Compared without tolerance: the same steps must give the very same numbers.
    EXPECT_EQ(tanks[0]->gear.body->Position(), tanks[1]->gear.body->Position());
    EXPECT_EQ(tanks[0]->gear.body->Rotation(), tanks[1]->gear.body->Rotation());
}

TEST_F(Solids, ACameraEntersTreesAndNothingElse) {
    const Ref<Body> camera = AddBody({0, 5, 0}, Vector3(1), "Camera");
    camera->SetKinematic(true);
    camera->Get<BoxCollider>()->SetTrigger(true);
    // All in the same place around the camera, so the layer alone decides which one is noted.
    for (const char* layer : {"Trees", "Grass", "Volume"})
        AddVolume(layer, {0, 5, 0}, Vector3(4))->SetName(layer);
    // An ordinary body in the same place, which the camera must not notice either.
    AddBody({0, 5, 0});
    world.Step(0.05f);
    EXPECT_THAT(Notes(camera), ElementsAre("enter Trees"));
}

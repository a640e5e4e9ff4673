#include "engine/core/Clock.h"
#include "engine/core/RandomSource.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CullingGroup.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/LodGroup.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/PictureEffects.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Skidmarks.h"
#include "engine/draw/TrailRenderer.h"
#include "engine/physics/Layers.h"
#include "engine/scene/World.h"

using namespace Engine;

namespace {

constexpr std::uint32_t kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF, kBlack = 0xFF000000;

Color ColorOf(std::uint32_t pixel) {
    const auto part = [&](int shift) { return static_cast<float>(pixel >> shift & 255) / 255; };
    return {part(16), part(8), part(0), part(24)};
}

class SceneDrawing : public testing::Test {
protected:
    SceneDrawing() {
        world.Part<Screen>().SetSize(81, 61);
        camera = AddCamera("MainCamera");
    }

    Ref<Camera> AddCamera(const char* tag = "") {
        const Ref<Object> eye = world.Create("Eye");
        eye->SetTag(tag);
        const auto made = eye->Add<Camera>();
        made->clear = Camera::Clear::Color;
        return made;
    }

    // Shows its colour as it is.
    Ref<MeshRenderer> AddBox(std::uint32_t color, const Vector3& place, const Vector3& size = Vector3(1)) {
        const Ref<Object> object = world.Create("Box");
        object->SetPosition(place);
        object->SetLocalScale(size);
        const auto box = object->Add<MeshRenderer>();
        box->mesh = Mesh::Find("box");
        box->material = MakePtr<Material>();
        box->material->lit = false;
        box->color = ColorOf(color);
        return box;
    }

    std::uint32_t At(int x, int y) {
        world.Step();
        const Texture& picture = world.Part<Screen>().Picture();
        return picture.Row(picture.Height() - 1 - y)[x];
    }
    std::uint32_t Middle() { return At(40, 30); }

    World world;
    Ref<Camera> camera;
};

} // namespace

TEST_F(SceneDrawing, TheNearerHidesTheFartherInAnyOrder) {
    AddBox(kGreen, {0, 0, 9}, {4, 4, 1});
    AddBox(kRed, {0, 0, 5});
    AddBox(kBlue, {0, 0, 12}, {30, 30, 1});
    EXPECT_EQ(Middle(), kRed);
    EXPECT_EQ(At(48, 30), kGreen);
    EXPECT_EQ(At(1, 1), kBlue);
}

TEST_F(SceneDrawing, GlassLetsTheGroundShineThroughWhereverItStandsInTheOrder) {
    AddBox(0x80FF0000, {0, 0, 5});
    AddBox(kBlue, {0, 0, 9}, {9, 9, 1});
    const Color seen = ColorOf(Middle());
    EXPECT_NEAR(seen.r, 0.5f, 0.02f);
    EXPECT_NEAR(seen.b, 0.5f, 0.02f);
}

TEST_F(SceneDrawing, GroundBelowAndBehindTheCameraIsCutAtItsNearPlane) {
    AddBox(kGreen, {0, -2, 0}, {500, 1, 500});
    EXPECT_EQ(At(40, 2), kGreen);
    EXPECT_EQ(At(40, 58), kBlack);
    AddBox(kRed, {NAN, 0, 5});
    AddBox(kRed, {0, 0, 5}, {INFINITY, 1, 1});
    EXPECT_EQ(At(40, 2), kGreen) << "places that are no numbers are left out";
}

TEST_F(SceneDrawing, ACameraSeesTheLayersOfItsMask) {
    AddBox(kRed, {0, 0, 5})->GetObject()->SetLayer(9);
    camera->layerMask = ~(1u << 9);
    EXPECT_EQ(Middle(), kBlack);
    camera->layerMask = 1u << 9;
    EXPECT_EQ(Middle(), kRed);
}

TEST_F(SceneDrawing, TreesCanBeLeftOut) {
    AddBox(kRed, {0, 0, 5})->GetObject()->SetLayer(Layers::Number("Trees"));
    EXPECT_EQ(Middle(), kRed);
    world.Part<RenderWorld>().drawsTrees = false;
    EXPECT_EQ(Middle(), kBlack);
}

TEST_F(SceneDrawing, CamerasOfAStackDrawOverAllThatLiesBelowThem) {
    AddBox(kRed, {0, 0, 2})->GetObject()->SetLayer(1);
    AddBox(kBlue, {0, 0, 9})->GetObject()->SetLayer(2);
    camera->layerMask = 1 << 1;
    const Ref<Camera> above = AddCamera();
    above->overlay = true;
    above->layerMask = 1 << 2;
    EXPECT_EQ(Middle(), kRed) << "alone an overlay draws nothing";
    camera->stack.push_back(above);
    EXPECT_EQ(Middle(), kBlue);
    above->GetObject()->Destroy();
    EXPECT_EQ(Middle(), kRed);
}

TEST_F(SceneDrawing, ACameraDrawsIntoItsTextureOrAPartOfTheScreen) {
    AddBox(kRed, {0, 0, 5}, {50, 50, 1});
    const Ref<Camera> other = AddCamera();
    other->target = MakePtr<Texture>(8, 8);
    other->background = ColorOf(kGreen);
    other->layerMask = 0;
    other->depth = 1;
    EXPECT_EQ(Middle(), kRed);
    EXPECT_EQ(other->target->Row(4)[4], kGreen);

    other->target = nullptr;
    other->viewport = {0.5f, 0, 0.5f, 1};
    EXPECT_EQ(At(20, 30), kRed);
    EXPECT_EQ(At(60, 30), kGreen);
}

TEST_F(SceneDrawing, ScreenPointsCarryTheirDepthAndLeadBack) {
    camera->GetObject()->SetPosition({3, 1, -2});
    camera->GetObject()->SetEuler({10, 30, 0});
    const Vector3 point(6, 2, 8);
    const Vector3 seen = camera->WorldToScreen(point);
    EXPECT_GT(seen.z, 0);
    EXPECT_LT(glm::distance(camera->ScreenToWorld(seen), point), 1e-3f);
    const Ray ray = camera->ScreenRay(Vector2(seen));
    EXPECT_LT(glm::length(glm::cross(ray.direction, Normalized(point - ray.origin))), 1e-3f);

    const Vector3 behind = camera->GetObject()->Position() - camera->GetObject()->Forward() * 4.0f;
    EXPECT_NEAR(camera->WorldToScreen(behind).z, -4, 1e-4f);
}

TEST_F(SceneDrawing, ACullingGroupTellsWhatComesIntoViewAndLeavesIt) {
    CullingGroup group;
    group.camera = camera;
    group.spheres = {{{0, 0, 10}, 1}, {{0, 0, -10}, 1}, {{9, 0, 10}, 2}, {{14, 0, 10}, 2}};
    std::string told;
    group.changed = [&](int index, bool visible) { told += std::to_string(index) + (visible ? "+ " : "- "); };
    group.Update();
    EXPECT_EQ(told, "0+ 2+ ");
    camera->GetObject()->SetEuler({0, 180, 0});
    group.Update();
    EXPECT_EQ(told, "0+ 2+ 0- 1+ 2- ");
    EXPECT_TRUE(group.IsVisible(1));
    EXPECT_FALSE(group.IsVisible(7));
}

TEST_F(SceneDrawing, TheLevelOfDetailFollowsTheHeightOnTheScreen) {
    const Ref<Object> model = world.Create("Model");
    const auto group = model->Add<LodGroup>();
    group->size = 2;
    group->heights = {0.5f, 0.1f, 0};
    for (const std::uint32_t color : {kRed, kGreen, kBlue}) {
        const Ref<Object> level = AddBox(color, {0, 0, 0})->GetObject();
        level->SetParent(model);
        group->levels.push_back(level);
    }
    const auto shownAt = [&](float distance) {
        model->SetPosition({0, 0, distance});
        return Middle();
    };
    EXPECT_EQ(shownAt(2), kRed);
    EXPECT_EQ(shownAt(8), kGreen);
    EXPECT_EQ(shownAt(25), kBlue);
    world.Part<RenderWorld>().skippedDetail = 1;
    EXPECT_EQ(shownAt(2), kGreen);
    group->ForceLevel(0);
    EXPECT_EQ(shownAt(25), kRed);
}

TEST_F(SceneDrawing, PassesChangeTheCamerasPictureInTheirOrder) {
    AddBox(kRed, {0, 0, 5}, {50, 50, 1});
    RenderWorld& rendering = world.Part<RenderWorld>();
    std::string order;
    const int late = rendering.AddPass(400, [&](Camera&, Texture&) { order += "late "; });
    rendering.AddPass(100, [&](Camera&, Texture& picture) {
        order += "early ";
        Material heat;
        heat.shader = "Hidden/ThermalVision";
        heat.SetColor("_MinColor", ColorOf(kGreen));
        heat.SetColor("_MidColor", ColorOf(kGreen));
        heat.SetColor("_MaxColor", ColorOf(kRed));
        EXPECT_TRUE(PictureEffects::Apply(picture, heat));
    });
    EXPECT_EQ(Middle(), kGreen);
    EXPECT_EQ(order, "early late ");
    rendering.RemovePass(late);
    Middle();
    EXPECT_EQ(order, "early late early ");
}

TEST_F(SceneDrawing, BlurSoftensAnEdgeAndKeepsTheRest) {
    AddBox(0xFFFFFFFF, {-10, 0, 5}, {20, 50, 1}); // the left half
    EXPECT_EQ(At(41, 30), kBlack);
    world.Part<RenderWorld>().blur = true;
    EXPECT_GT(At(41, 30) & 255, 10u);
    EXPECT_EQ(At(5, 30), 0xFFFFFFFF);
    EXPECT_EQ(At(78, 30), kBlack);
}

TEST_F(SceneDrawing, StoppedParticlesLiveOnAndDrawNothingFromTheGamesChance) {
    ListedRandom chance{0.25, 0.75};
    const RandomScope scope(chance);
    const auto smoke = world.Create("Smoke")->Add<ParticleSystem>();
    smoke->rate = 60;
    smoke->lifetime = 0.5f;
    for (int i = 0; i < 10; ++i)
        world.Step();
    EXPECT_GT(smoke->DotCount(), 5);
    smoke->Stop();
    world.Step();
    EXPECT_TRUE(smoke->IsAlive());
    for (int i = 0; i < 16; ++i)
        world.Step();
    EXPECT_FALSE(smoke->IsAlive());
    EXPECT_EQ(RandomSource::Current().Unit(), 0.25);
}

TEST_F(SceneDrawing, LinesTrailsAndSkidmarksAreSeen) {
    const auto line = world.Create("Line")->Add<LineRenderer>();
    line->points = {{-5, 0, 5}, {5, 0, 5}};
    line->startWidth = line->endWidth = 0.5f;
    line->startColor = line->endColor = ColorOf(kRed);
    EXPECT_EQ(Middle(), kRed);
    line->GetObject()->Destroy();

    const auto trail = world.Create("Shell")->Add<TrailRenderer>();
    trail->startWidth = trail->endWidth = 0.5f;
    trail->colors = Gradient(ColorOf(kGreen));
    trail->GetObject()->SetPosition({-3, 0, 5});
    world.Step();
    trail->GetObject()->SetPosition({3, 0, 5});
    EXPECT_EQ(Middle(), kGreen);
    for (int i = 0; i < 32; ++i)
        world.Step();
    EXPECT_EQ(Middle(), kBlack) << "a trail ends after its time";
    trail->GetObject()->Destroy();

    camera->background = {1, 1, 1, 1};
    camera->GetObject()->SetPosition({0, 5, 0});
    camera->GetObject()->SetEuler({90, 0, 0});
    const auto marks = world.Create("Marks")->Add<Skidmarks>();
    marks->width = 1;
    marks->most = 8;
    int last = -1;
    for (int i = -2; i <= 2; ++i)
        last = marks->AddMark({i, 0, 0}, kUp, 1, last);
    EXPECT_LT(Middle() & 255, 200u);
    for (int i = 0; i < 8; ++i)
        last = marks->AddMark({i + 100, 0, 0}, kUp, 1, i == 0 ? -1 : last);
    EXPECT_EQ(Middle(), 0xFFFFFFFF) << "the oldest marks make room";
}

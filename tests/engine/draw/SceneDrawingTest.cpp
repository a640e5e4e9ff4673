/*
 * Draws small scenes through whole steps of a world and checks single pixels of the screen or of a
 * camera's texture. The fixture owns the world, a main camera and an 81 by 61 screen, whose odd
 * sides give a true middle pixel. Its helpers add unlit boxes, still particles and a sun, so that
 * the expected colours can be worked out by hand. Reading a pixel through the fixture steps the
 * world first: it sees the latest changes but also lets time pass, which matters for particles and
 * trails.
 */
#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/RandomSource.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CullingGroup.h"
#include "engine/draw/Light.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/LodGroup.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/PictureEffects.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Skidmarks.h"
#include "engine/draw/Sky.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TrailRenderer.h"
#include "engine/physics/Layers.h"
#include "engine/scene/World.h"
#include "fixtures/LookAlike.h"
#include "fixtures/Paths.h"

using namespace Engine;

namespace {

constexpr std::uint32_t kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF, kBlack = 0xFF000000,
                        kWhite = 0xFFFFFFFF;

// Splits a pixel of the form 0xAARRGGBB into shares of 1, so a part of 0x80 becomes 128 / 255,
// about 0.502.
Color ColorOf(std::uint32_t pixel) {
    const auto part = [&](int shift) { return static_cast<float>(pixel >> shift & 255) / 255; };
    return {part(16), part(8), part(0), part(24)};
}

MATCHER_P(IsAbout, wanted, "") {
    *result_listener << std::hex << arg << " against " << wanted;
    return LookAlike(arg, wanted);
}

// Red and green above, blue and white below.
Ptr<Texture> Quarters() {
    const auto picture = MakePtr<Texture>(16, 16);
    for (int y = 0; y < 16; ++y)
        for (int x = 0; x < 16; ++x)
            picture->Row(y)[x] = y < 8 ? (x < 8 ? kRed : kGreen) : (x < 8 ? kBlue : kWhite);
    return picture;
}

class SceneDrawing : public testing::Test {
protected:
    SceneDrawing() {
        Folders::Install({ProjectDir() / "assets"}); // for the colours of outlines
        world.Part<Screen>().SetSize(81, 61);
        camera = AddCamera("MainCamera");
    }
    ~SceneDrawing() override { Folders::Install(foldersBefore); }

    Ref<Camera> AddCamera(const char* tag = "") {
        const Ref<Object> eye = world.Create("Eye");
        eye->SetTag(tag);
        const auto made = eye->Add<Camera>();
        made->clear = Camera::Clear::Color;
        return made;
    }

    // A box that shows its colour as it is.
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

    // A particle that stands still.
    Ref<ParticleSystem> AddDot(std::uint32_t color, const Vector3& place, float size) {
        const Ref<Object> object = world.Create("Dot");
        object->SetPosition(place);
        const auto dot = object->Add<ParticleSystem>();
        // One dot from a single burst, without speed and with the same size from birth to end,
        // lives so long that the few steps of a test don't change it.
        dot->rate = dot->speed = 0;
        dot->burst = 1;
        dot->lifetime = dot->duration = 100;
        dot->size = dot->endSize = size;
        dot->startColor = ColorOf(color);
        dot->Play();
        return dot;
    }

    // A white sun, with a quarter as much light in the shade.
    Ref<Light> AddSun(const Vector3& angles) {
        RenderWorld& rendering = world.Part<RenderWorld>();
        rendering.ambientSky = rendering.ambientEquator = rendering.ambientGround = {0.25f, 0.25f, 0.25f, 1};
        const auto sun = world.Create("Sun")->Add<Light>();
        sun->GetObject()->SetEuler(angles);
        // With the ambient 0.25 this makes exactly 1 on a white face that meets the light
        // squarely. A slanted face gets 0.25 + 0.75 * the cosine of its angle.
        sun->intensity = 0.75f;
        return sun;
    }

    std::uint32_t At(int x, int y) {
        world.Step();
        const Texture& picture = world.Part<Screen>().Picture();
        return picture.Row(picture.Height() - 1 - y)[x];
    }
    // Finds where the place falls on the screen and drops the fractions. The place has to lie in
    // view, as the pixel is read without a check of the bounds.
    std::uint32_t At(const Vector3& place) {
        const Vector3 point = camera->WorldToScreen(place);
        return At(static_cast<int>(point.x), static_cast<int>(point.y));
    }
    std::uint32_t Middle() { return At(40, 30); }

    // Filled before the constructor's body installs the test's own folders, so the destructor can
    // put the former ones back.
    Folders foldersBefore = Folders::Current();
    World world;
    Ref<Camera> camera;
};

} // namespace

// The boxes are added as middle, nearest, farthest, so painting them in this order or its reverse
// would give a wrong middle pixel.
TEST_F(SceneDrawing, TheNearerHidesTheFartherInAnyOrder) {
    AddBox(kGreen, {0, 0, 9}, {4, 4, 1});
    AddBox(kRed, {0, 0, 5});
    AddBox(kBlue, {0, 0, 12}, {30, 30, 1});
    EXPECT_EQ(Middle(), kRed);
    EXPECT_EQ(At(48, 30), kGreen);
    EXPECT_EQ(At(1, 1), kBlue);
}

// The glass is added first, yet has to be blended after the solid ground: 128 / 255 of red leaves
// 127 / 255 of blue.
TEST_F(SceneDrawing, GlassLetsTheGroundShineThroughWhereverItStandsInTheOrder) {
    AddBox(0x80FF0000, {0, 0, 5});
    AddBox(kBlue, {0, 0, 9}, {9, 9, 1});
    const Color seen = ColorOf(Middle());
    EXPECT_NEAR(seen.r, 0.5f, 0.02f);
    EXPECT_NEAR(seen.b, 0.5f, 0.02f);
}

TEST_F(SceneDrawing, GroundBelowAndBehindTheCameraIsCutAtItsNearPlane) {
    // A slab 500 long reaches behind the eye, so its faces cross the near plane and have to be cut
    // there. Row 2 looks down on it, row 58 looks above it.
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

// A window draws inside the frame, before that ends.
TEST_F(SceneDrawing, LeavesOutWhatWasDestroyedInTheSameFrame) {
    const auto box = AddBox(kRed, {0, 0, 5});
    const auto sun = AddSun({90, 0, 0});
    AddBox(kGreen, {0, 0, 9}, {4, 4, 1});
    std::uint32_t seen = 0;
    Screen& screen = world.Part<Screen>();
    // The viewer reads within the frame. At would not do here, since it reads only once its step
    // is over.
    screen.SetViewer([&] { seen = screen.Picture().Row(30)[40]; });
    world.Step();
    EXPECT_EQ(seen, kRed);
    box->GetObject()->Destroy();
    sun->GetObject()->Destroy();
    world.Step();
    EXPECT_EQ(seen, kGreen);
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
    // Blue at 9 comes out over red at 2, so an overlay doesn't compare its depth with what the
    // camera below has drawn.
    camera->stack.push_back(above);
    EXPECT_EQ(Middle(), kBlue);
    // The stack still holds the destroyed camera, which has to be passed over.
    above->GetObject()->Destroy();
    EXPECT_EQ(Middle(), kRed);
}

TEST_F(SceneDrawing, ACameraDrawsIntoItsTextureOrAPartOfTheScreen) {
    AddBox(kRed, {0, 0, 5}, {50, 50, 1});
    const Ref<Camera> other = AddCamera();
    other->target = MakePtr<Texture>(8, 8);
    other->background = ColorOf(kGreen);
    // Without layers it draws only its background. The depth of 1 puts it after the main camera,
    // whose red would otherwise cover its part of the screen.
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
    // The z of a screen point is the distance along the camera's forward, so four units behind the
    // eye give -4.
    EXPECT_NEAR(camera->WorldToScreen(behind).z, -4, 1e-4f);
}

TEST_F(SceneDrawing, ACullingGroupTellsWhatComesIntoViewAndLeavesIt) {
    CullingGroup group;
    group.camera = camera;
    // At distance 10 the view reaches a little over 7 units to the side. The sphere at 9 with
    // radius 2 comes in to 7, the one at 14 only to 12.
    group.spheres = {{{0, 0, 10}, 1}, {{0, 0, -10}, 1}, {{9, 0, 10}, 2}, {{14, 0, 10}, 2}};
    std::string told;
    group.changed = [&](int index, bool visible) { told += std::to_string(index) + (visible ? "+ " : "- "); };
    group.Update();
    // The first update tells only what is visible. Spheres 1 and 3 were not seen before, so they
    // aren't reported as leaving.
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
    // Each level serves down to its share of the screen's height. A size of 2 fills about 0.87 of
    // it at distance 2, 0.22 at 8 and 0.07 at 25, which picks levels 0, 1 and 2.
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
    // A forced level wins over both the distance and the skipped detail.
    EXPECT_EQ(shownAt(25), kRed);
}

TEST_F(SceneDrawing, PassesChangeTheCamerasPictureInTheirOrder) {
    AddBox(kRed, {0, 0, 5}, {50, 50, 1});
    RenderWorld& rendering = world.Part<RenderWorld>();
    std::string order;
    // Added first but with the larger number, so it has to run second. RemovePass takes the number
    // returned here.
    const int late = rendering.AddPass(400, [&](Camera&, Texture&) { order += "late "; });
    rendering.AddPass(100, [&](Camera&, Texture& picture) {
        order += "early ";
        Material heat;
        heat.shader = "Hidden/ThermalVision";
        // The low and middle colours are both green, so the red box, which isn't among the
        // hottest, comes out in pure green.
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
    // The edge lies in the middle of column 40, so column 41 gets light only through the blur.
    EXPECT_GT(At(41, 30) & 255, 10u);
    EXPECT_EQ(At(5, 30), 0xFFFFFFFF);
    EXPECT_EQ(At(78, 30), kBlack);
}

TEST_F(SceneDrawing, StoppedParticlesLiveOnAndDrawNothingFromTheGamesChance) {
    // Particles must not draw from this list: its first number, 0.25, has to be still unused when
    // the test asks for it at the end.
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
    // Together with the step after Stop these make 17, enough to outlast the lifetime of half a
    // second.
    for (int i = 0; i < 16; ++i)
        world.Step();
    EXPECT_FALSE(smoke->IsAlive());
    EXPECT_EQ(RandomSource::Current().Unit(), 0.25);
}

TEST_F(SceneDrawing, DotsFadeBeforeTheyCoverTheWholePicture) {
    // At distance 1.4 the view is only about 1.6 units high, so a dot of size 4 would cover it.
    const auto smoke = AddDot(kRed, {0, 0, 1.4f}, 4);
    EXPECT_EQ(Middle(), kBlack);
    smoke->GetObject()->SetPosition({0, 0, 5});
    // Drops the dot that was born at the old place, and Play then brings one at the new place.
    smoke->ClearDots();
    smoke->Play();
    world.Step();
    EXPECT_EQ(Middle(), kRed);
    // Zooming counts like coming near: five units away the view is now about 1.05 high, against a
    // dot of 4.
    camera->fieldOfView = 12; // a sight
    EXPECT_EQ(Middle(), kBlack);
}

TEST_F(SceneDrawing, AShellRightBeforeTheEyeIsLeftOut) {
    // The shell is left out while it is small, unlit, outside the layer ArmorSurface and so near
    // that it fills the view. The steps below change one of these at a time, and something near is
    // drawn again.
    const auto shell = AddBox(kRed, {0, 0, 4}, Vector3(0.5f)), wall = AddBox(kBlue, {0, 0, 30}, {90, 90, 1});
    EXPECT_EQ(Middle(), kRed);
    // The view at the shell's front, 3.75 away, shrinks to about 0.39 units, less than its side of
    // 0.5.
    camera->fieldOfView = 6; // a sight
    EXPECT_EQ(Middle(), kBlue);
    shell->GetObject()->SetLayer(Layers::Number("ArmorSurface"));
    EXPECT_EQ(Middle(), kRed) << "a tint on the armour that he aims at";
    shell->GetObject()->SetLayer(Layers::Number("Default"));
    shell->GetObject()->SetPosition({0, 0, 25});
    EXPECT_EQ(Middle(), kRed);
    shell->GetObject()->SetPosition({0, 0, 4});
    shell->material->lit = true;
    EXPECT_NE(Middle(), kBlue) << "a thing of the field does hide what lies behind it";
    shell->GetObject()->Destroy();
    wall->GetObject()->SetPosition({0, 0, 0.8f});
    EXPECT_EQ(Middle(), kBlue) << "so does what is large";
}

TEST_F(SceneDrawing, StreaksReachBackAlongTheirWay) {
    const auto spark = AddDot(kRed, {-3, 0, 5}, 0.5f);
    spark->GetObject()->SetEuler({0, 90, 0});
    // Speed and direction are set before the first step, because the dot is born in that step and
    // takes its way from them.
    spark->speed = 60;
    spark->spread = 0;
    world.Step(); // it begins
    spark->Stop();
    for (int i = 0; i < 3; ++i)
        world.Step();
    EXPECT_EQ(Middle(), kBlack) << "it is past the middle by now";
    // One second at speed 60 would reach back 60 units, but the streak ends at -3, which still
    // lies beyond the middle.
    spark->streak = 1; // at most back to where it began
    EXPECT_GT(Middle() >> 16 & 255, 40u);
}

TEST_F(SceneDrawing, BroadLinesHaveSoftEdges) {
    world.Part<Screen>().SetSize(243, 183);
    const auto line = world.Create("Line")->Add<LineRenderer>();
    line->points = {{-5, 0, 5}, {5, 0, 5}};
    line->startWidth = line->endWidth = 0.5f; // 16 pixels
    line->startColor = line->endColor = ColorOf(kRed);
    EXPECT_THAT(At(121, 91), IsAbout(kRed));
    // Six pixels above the middle is inside the half width of 8, yet the red has already begun to
    // fade there.
    const int edge = static_cast<int>(At(121, 97) >> 16 & 255);
    EXPECT_GT(edge, 10);
    EXPECT_LT(edge, 150);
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
    // This step lets the trail take note of its start, so that the next move draws it across the
    // middle.
    world.Step();
    trail->GetObject()->SetPosition({3, 0, 5});
    EXPECT_EQ(Middle(), kGreen);
    for (int i = 0; i < 32; ++i)
        world.Step();
    EXPECT_EQ(Middle(), kBlack) << "a trail ends after its time";
    trail->GetObject()->SetPosition({-0.5f, 0, 0.5f});
    // Otherwise the jump from the old place would leave a trail too.
    trail->ClearTrail();
    world.Step();
    trail->GetObject()->SetPosition({0.5f, 0, 0.5f});
    EXPECT_EQ(Middle(), kBlack) << "so near it would hide all else";
    trail->soft = true; // as a mate's rocket leaves it
    EXPECT_THAT(Middle(), IsAbout(kBlack));
    trail->GetObject()->Destroy();

    camera->background = {1, 1, 1, 1};
    camera->GetObject()->SetPosition({0, 5, 0});
    camera->GetObject()->SetEuler({90, 0, 0});
    const auto marks = world.Create("Marks")->Add<Skidmarks>();
    marks->width = 1;
    marks->most = 8;
    // AddMark joins a mark to the one whose number it is given, and -1 begins a new track.
    int last = -1;
    for (int i = -2; i <= 2; ++i)
        last = marks->AddMark({i, 0, 0}, kUp, 1, last);
    EXPECT_LT(Middle() & 255, 200u);
    // Eight more marks fill the whole room, so the five near the middle are gone. The -1 keeps the
    // first of them from being joined to the mark at 2.
    for (int i = 0; i < 8; ++i)
        last = marks->AddMark({i + 100, 0, 0}, kUp, 1, i == 0 ? -1 : last);
    EXPECT_EQ(Middle(), 0xFFFFFFFF) << "the oldest marks make room";
}

TEST_F(SceneDrawing, TransparentThingsLieOverEachOtherByTheirDistanceAndBehindSolidOnes) {
    AddDot(0x80FF0000, {0, 0, 5}, 2);
    AddBox(0x8000FF00, {0, 0, 9}, {3, 3, 1});
    AddDot(kBlue, {0, 0, 14}, 4);
    // From back to front: half green over blue gives 0, 0.5, 0.5, and half red over that gives
    // 0.5, 0.25, 0.25.
    EXPECT_THAT(Middle(), IsAbout(0xFF804040u));
    // Stands between the blue dot and the green box, so only the blue is hidden and its part of
    // the result falls to 0.
    AddBox(kBlack, {0, 0, 11}, {3, 3, 0.1f});
    EXPECT_THAT(Middle(), IsAbout(0xFF804000u));
}

TEST_F(SceneDrawing, WhatGlowsAddsItsLight) {
    AddBox(kBlue, {0, 0, 9}, {9, 9, 1});
    const auto dot = AddDot(kRed, {0, 0, 5}, 2);
    const auto box = AddBox(kGreen, {2, 0, 5});
    EXPECT_THAT(Middle(), IsAbout(kRed));
    dot->glow = 1;
    box->glow = 0.5f;
    // The glow is the share of the background that stays under a solid colour: 1 adds red to the
    // full blue, 0.5 puts green over half of it.
    EXPECT_THAT(Middle(), IsAbout(0xFFFF00FFu));
    EXPECT_THAT(At({2, 0, 4.5f}), IsAbout(0xFF00FF80u));
}

TEST_F(SceneDrawing, DotsShowTheirPicture) {
    const auto dot = AddDot(kWhite, {0, 0, 5}, 4);
    EXPECT_EQ(At({2.1f, 0, 5}), kBlack);
    dot->picture = Quarters();
    std::set<std::uint32_t> around; // however it is turned
    // Twelve points on a circle lie 30 degrees apart, so a quarter of the picture, 90 degrees
    // wide, holds some of them at whatever angle the dot was born.
    for (int angle = 0; angle < 360; angle += 30)
        around.insert(At(Vector3(0, 0, 5) + AngleAxis(static_cast<float>(angle), kForward) * kUp));
    EXPECT_THAT(around, testing::IsSupersetOf({kRed, kGreen, kBlue, kWhite}));
}

TEST_F(SceneDrawing, PicturesStandUprightOnMeshesAndSprites) {
    const auto expectQuarters = [&] {
        EXPECT_EQ(At({-1, 1, 5}), kRed);
        EXPECT_EQ(At({1, 1, 5}), kGreen);
        EXPECT_EQ(At({-1, -1, 5}), kBlue);
    };
    const auto box = AddBox(kWhite, {0, 0, 5.5f}, {4, 4, 1});
    box->material->SetTexture("_MainTex", Quarters());
    expectQuarters();
    // The first two values scale the picture's coordinates, then the last two shift them. At x
    // -1.5 on a face 4 wide, 0.125 * 2 + 0.5 = 0.75 lies in the green half. At -0.5, 0.375 * 2 +
    // 0.5 = 1.25 wraps to 0.25, which is red.
    box->overrides.SetVector("_Decal_Tile_Value", {2, 1, 0.5f, 0});
    EXPECT_EQ(At({-1.5f, 1, 5}), kGreen);
    EXPECT_EQ(At({-0.5f, 1, 5}), kRed) << "it repeats";
    box->GetObject()->Destroy();

    const auto sprite = world.Create("Sign")->Add<SpriteRenderer>();
    sprite->GetObject()->SetPosition({0, 0, 5});
    sprite->sprite = Sprite::Of(Quarters());
    // 16 pixels of 0.25 units make 4 units, as wide as the box was, so the same places can be
    // checked.
    sprite->unitsPerPixel = 0.25f;
    expectQuarters();
}

TEST_F(SceneDrawing, ChangesOfMeshesAndTexturesAreSeen) {
    const auto box = AddBox(kWhite, {0, 0, 5});
    // A copy of its own, so that the edits below don't reach the mesh that Find returned.
    box->mesh = MakePtr<Mesh>(*box->mesh);
    const auto paint = MakePtr<Texture>(2, 2);
    paint->Clear(0xFFFFFF00);
    box->material->SetTexture("_CMap", paint);
    EXPECT_EQ(Middle(), 0xFFFFFF00);
    paint->Clear(0xFF00FFFF);
    EXPECT_EQ(Middle(), 0xFF00FFFF);
    box->mesh->colors.assign(box->mesh->vertices.size(), ColorOf(0xFFFF00FF));
    // Both triangles name a vertex that doesn't exist, one too high and one below zero, and must
    // not disturb the rest.
    box->mesh->triangles.insert(box->mesh->triangles.end(), {0, 1, 99999, -1, 0, 1}); // left out
    box->mesh->Changed();
    // Cyan paint times magenta vertices leaves only blue.
    EXPECT_EQ(Middle(), kBlue);
}

TEST_F(SceneDrawing, NormalsMakeLightSmoothAndTurnWithTheSideThatIsSeen) {
    AddSun({0, 0, 0})->shadowReach = 0;
    const auto wall = AddBox(kWhite, {0, 0, 5}, {4, 1, 4});
    wall->material->lit = true;
    wall->mesh = MakePtr<Mesh>(*Mesh::Find("plane"));
    // Without normals in the mesh, they have to be worked out from its triangles.
    wall->mesh->normals.clear();
    wall->GetObject()->SetEuler({-90, 0, 0});
    EXPECT_THAT(At({1.5f, 0, 5}), IsAbout(kWhite));
    // A negative scale reverses the winding of the triangles, which must not be mistaken for the
    // back side.
    wall->GetObject()->SetLocalScale({-4, 1, 4});
    EXPECT_THAT(Middle(), IsAbout(kWhite)) << "mirrored, it faces the same way";
    wall->GetObject()->SetLocalScale({4, 1, 4});
    wall->GetObject()->SetEuler({90, 0, 0});
    EXPECT_EQ(Middle(), kBlack);
    wall->bothSides = true;
    // The normal has to turn towards the viewer, or the back would get only the ambient 0.25.
    EXPECT_THAT(Middle(), IsAbout(kWhite));

    wall->GetObject()->SetEuler({-90, 0, 0});
    // After the turn kUp faces the sun and kRight lies square to its light. A quarter of the way
    // across, the light is 0.25 + 0.75 * 0.75 = 0.8125, or 207 (0xCF). At three quarters it is
    // 0.25 + 0.75 * 0.25 = 0.4375, or 112 (0x70).
    wall->mesh->normals = {kUp, kUp, kRight, kRight};
    wall->mesh->Changed();
    EXPECT_THAT(At({-1, 0, 5}), IsAbout(0xFFCFCFCFu));
    EXPECT_THAT(At({1, 0, 5}), IsAbout(0xFF707070u));
}

TEST_F(SceneDrawing, TheSunCastsShadowsAlsoOfWhatTheCameraDoesntSee) {
    camera->GetObject()->SetPosition({0, 10, 0});
    camera->GetObject()->SetEuler({90, 0, 0});
    AddSun({30, 90, 0}); // from the left
    AddBox(kWhite, {0, -0.5f, 0}, {40, 1, 40})->material->lit = true;
    // Light that falls at 30 degrees moves 17.32 units to the right over 10 down, so this roof,
    // outside the view, shades the ground at x 3.
    const auto roof = AddBox(kWhite, {3 - 17.32f, 10, 2}, {3, 0.2f, 3});
    // At 30 degrees the ground gets half the sun: 0.25 + 0.75 * 0.5 = 0.625, or 159 (0x9F). Shade
    // keeps only the 0.25, or 64 (0x40).
    constexpr std::uint32_t kSunny = 0xFF9F9F9F, kShady = 0xFF404040;
    EXPECT_THAT(At({3, 0, 2}), IsAbout(kShady));
    EXPECT_THAT(At({3, 0, -2}), IsAbout(kSunny));
    EXPECT_THAT(At({-3, 0, 2}), IsAbout(kSunny));

    roof->castsShadow = false;
    EXPECT_THAT(At({3, 0, 2}), IsAbout(kSunny));
    roof->castsShadow = true;
    world.Part<RenderWorld>().settings.shadowSize = 0;
    EXPECT_THAT(At({3, 0, 2}), IsAbout(kSunny));
}

TEST_F(SceneDrawing, FromHighAboveThereAreShadowsInTheWholePicture) {
    world.Part<Screen>().SetSize(320, 180);
    camera->GetObject()->SetPosition({0, 100, 0});
    AddSun({45, 90, 0}); // from the left
    AddBox(kWhite, {0, -0.5f, 0}, {600, 1, 600})->material->lit = true;
    for (const float tilt : {90, 65}) {
        camera->GetObject()->SetEuler({tilt, 0, 0});
        for (const Vector2& share :
             {Vector2(0.1f, 0.1f), {0.9f, 0.9f}, {0.5f, 0.5f}, {0.1f, 0.9f}, {0.9f, 0.1f}}) {
            const Ray way = camera->ScreenRay(share * Vector2(320, 180));
            // Follows the ray to the ground at height 0, which works only while the ray points
            // downwards.
            const Vector3 place = way.origin - way.direction * (way.origin.y / way.direction.y);
            // At 45 degrees the light is 0.25 + 0.75 * 0.707, about 0.78, or 199 (0xC7). A roof 30
            // up and 30 to the left then shades exactly this place.
            EXPECT_THAT(At(place), IsAbout(0xFFC7C7C7u));
            const auto roof = AddBox(kBlack, place + Vector3(-30, 30, 0), {12, 0.2f, 12});
            EXPECT_THAT(At(place), IsAbout(0xFF404040u))
                << tilt << " degrees, at " << share.x << ", " << share.y;
            // Removed at once, so that it can't shade the next place.
            roof->GetObject()->DestroyNow();
        }
    }
}

// It doesn't matter what light there is over the map.
TEST_F(SceneDrawing, AStageIsLitByTheLightBesideItsCamera) {
    AddSun({0, 180, 0})->shadowReach = 0; // into the camera
    AddBox(kWhite, {0, 0, 5})->material->lit = true;
    EXPECT_THAT(Middle(), IsAbout(0xFF404040u));
    const Ref<Object> stage = world.Create("Stage");
    camera->GetObject()->SetParent(stage);
    // The lamp has the same parent as the camera and shines along its view, so the front of the
    // box gets 0.25 + 0.75.
    const auto lamp = world.Create("Lamp", stage)->Add<Light>();
    lamp->intensity = 0.75f;
    EXPECT_THAT(Middle(), IsAbout(kWhite));
    lamp->GetObject()->Destroy();
    EXPECT_THAT(Middle(), IsAbout(0xFF404040u));
}

TEST_F(SceneDrawing, ANarrowPictureSeesAsWideAsItMust) {
    const Vector3 aside(6, 0, 10);
    const float usual = camera->WayTo(aside).x;
    camera->leastAspect = 2 * camera->Aspect();
    // A view twice as wide brings the same point half as far from the middle. A least aspect below
    // the real one changes nothing.
    EXPECT_NEAR(camera->WayTo(aside).x, usual / 2, 0.001f);
    camera->leastAspect = camera->Aspect() / 2;
    EXPECT_NEAR(camera->WayTo(aside).x, usual, 0.001f);
}

TEST_F(SceneDrawing, WhatIsFarFadesIntoTheHorizonOfTheSky) {
    camera->clear = Camera::Clear::Sky;
    camera->fieldOfView = 90;
    AddBox(kRed, {0, -2.5f, 0}, {1000, 1, 1000});
    AddDot(kRed, {150, 30, 200}, 40);
    const auto sky = world.Create("Sky")->Add<Sky>();
    sky->zenith = ColorOf(kBlue);
    sky->horizon = ColorOf(kGreen);
    sky->hazeStart = 10;
    sky->hazeEnd = 100;
    EXPECT_EQ(At(40, 60), kBlue);
    EXPECT_THAT(At({0, -2, 5}), IsAbout(kRed)) << "however far the ground's corners are";
    EXPECT_THAT(At(40, 30), IsAbout(kGreen));
    // If the haze grew evenly, it would have covered (30 - 10) / 90 of the red here, about 0.22.
    // The bounds leave room for other curves.
    const Color halfway = ColorOf(At({0, -2, 30}));
    EXPECT_NEAR(halfway.r, 0.6f, 0.2f);
    EXPECT_NEAR(halfway.g, 0.4f, 0.2f);
    EXPECT_THAT(At({150, 30, 200}), IsAbout(kGreen));
    sky->GetObject()->Destroy();
    EXPECT_THAT(At({0, -2, 30}), IsAbout(kRed));
}

TEST_F(SceneDrawing, OutlinedLayersGetOneLineAroundAllTheirMeshesThroughWhateverHidesThem) {
    world.Part<RenderWorld>().settings.smoothEdges = false;
    camera->orthographic = true;
    camera->orthographicSize = 30.5f; // a unit is a pixel
    // Side by side, they fill the pixels 30 to 50 across and 25 to 35 up.
    const Ref<MeshRenderer> parts[] = {AddBox(kGreen, {-5, 0, 9}, {11, 11, 1}),
                                       AddBox(kGreen, {5.5f, 0, 9}, {10, 11, 1})};
    const auto putOn = [&](const char* layer) {
        for (const auto& part : parts)
            part->GetObject()->SetLayer(Layers::Number(layer));
    };
    putOn("EnemyTank");
    EXPECT_EQ(At(51, 30), kBlack);
    putOn("TankOutline");
    const Color ally = ColorOf(At(51, 30));
    EXPECT_GT(ally.b, ally.r + 0.5f);
    putOn("TankEnemyOutline");
    const std::uint32_t enemy = At(51, 30);
    EXPECT_GT(ColorOf(enemy).r, ColorOf(enemy).b + 0.5f);
    // The pixels just outside the other three sides. Column 52 is black again, so the line is one
    // pixel wide.
    EXPECT_THAT((std::array{At(29, 30), At(40, 36), At(40, 24)}), testing::Each(enemy));
    EXPECT_EQ(At(52, 30), kBlack);
    EXPECT_GT(ColorOf(At(35, 30)).g, 0.75f);
    EXPECT_THAT((std::array{At(40, 30), At(41, 30)}), testing::Each(At(35, 30))) << "no line where they meet";

    AddBox(kBlue, {0, 0, 5}, {50, 50, 1});
    // The wall and the dot are both nearer and cover column 51, yet the line keeps its exact
    // colour on top of them.
    AddDot(kWhite, {11, 0, 4}, 6);
    EXPECT_EQ(At(51, 30), enemy);
}

TEST_F(SceneDrawing, SettingsChooseSmoothingAndTheScenesSize) {
    // Turned by 20 degrees, its edges run aslant over the pixels, so smoothing leaves many greys
    // there.
    AddBox(kWhite, {0, 0, 5}, {3, 3, 0.01f})->GetObject()->SetEuler({0, 0, 20});
    const auto greys = [&] {
        world.Step();
        const Texture& picture = world.Part<Screen>().Picture();
        return std::count_if(picture.Pixels(), picture.Row(picture.Height()),
                             [](std::uint32_t pixel) { return pixel != kWhite && pixel != kBlack; });
    };
    RenderSettings& settings = world.Part<RenderWorld>().settings;
    const auto smoothed = greys();
    EXPECT_GT(smoothed, 60);
    settings.smoothEdges = false;
    EXPECT_EQ(greys(), 0);
    // The scene is now drawn at most 20 pixels high and stretched to 61, which makes greys even
    // without smoothing.
    settings.mostHeight = 20;
    for (const bool smooth : {false, true}) {
        settings.smoothEdges = smooth;
        EXPECT_GT(greys(), smoothed) << "it is stretched";
        EXPECT_EQ(At({0.8f, 0, 5}), kWhite);
        EXPECT_EQ(At({2.6f, 0, 5}), kBlack);
    }
}

TEST_F(SceneDrawing, ATargetIsDrawnAgainOnlyWhenItWouldLookDifferent) {
    const auto box = AddBox(kRed, {0, 0, 5});
    const Ptr<Texture> target = camera->target = MakePtr<Texture>(32, 32);
    Middle();
    // Drawing into the texture would change its stamp, so an equal stamp shows that the second
    // step left the target alone.
    const std::uint64_t stamp = target->Stamp();
    Middle();
    EXPECT_EQ(target->Stamp(), stamp);
    box->color = ColorOf(kGreen);
    Middle();
    EXPECT_EQ(target->Row(16)[16], kGreen);

    target->Clear(kBlue);
    // Nothing is wiped before drawing, so the blue put in from outside stays around the box.
    camera->clear = Camera::Clear::Nothing;
    Middle();
    EXPECT_EQ(target->Row(16)[16], kGreen);
    EXPECT_EQ(target->Row(1)[1], kBlue);
}

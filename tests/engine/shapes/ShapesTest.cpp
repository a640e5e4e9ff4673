/*
 * Reads short text descriptions of solids, noise pictures and landscapes and checks the outcome by
 * geometry instead of stored results: volumes, normals, heights and distances that can be worked
 * out by hand. Broken descriptions have to be refused with a message that starts with the line
 * number, and randomly damaged ones may fail in no other way than by that kind of exception. The
 * last test puts a terrain into a world and compares its props with the physics.
 */
#include <map>

#include "engine/core/RandomSource.h"
#include "engine/draw/Texture.h"
#include "engine/physics/Physics.h"
#include "engine/shapes/Landscape.h"
#include "engine/shapes/Noise.h"
#include "engine/shapes/Shape.h"
#include "engine/templates/Template.h"
#include "fixtures/InterfaceStage.h"

namespace Engine {
namespace {

using testing::StartsWith;

// Not normalized: the direction follows from the order of the corners and the length is twice the
// area of the triangle. Volume and the surface check rely on that length.
Vector3 FaceNormal(const Mesh& mesh, int first) {
    const auto corner = [&](int i) { return mesh.vertices[mesh.triangles[first + i]]; };
    return glm::cross(corner(1) - corner(0), corner(2) - corner(0));
}

// Right only for closed bodies whose faces all look outwards.
float Volume(const Mesh& mesh) {
    // Adds up signed tetrahedra between each triangle and one fixed point; for a closed body the
    // choice of the point cancels out. A triangle whose plane goes through the point adds nothing,
    // so from the origin a missing base at height 0 would go unnoticed. The odd point lies off
    // such planes.
    float volume = 0;
    for (int i = 0; i < mesh.TriangleCount() * 3; i += 3)
        volume += glm::dot(mesh.vertices[mesh.triangles[i]] - Vector3(7, 11, 13), FaceNormal(mesh, i)) / 6;
    return volume;
}

TEST(Shapes, AreClosedLookOutwardsAndStandWhereTheLineSays) {
    const struct {
        const char* text;
        float volume;
        Vector3 center, halfSize;
    } cases[] = {
        {"box 2 4 6 at 1 0 0", 48, {1, 0, 0}, {1, 2, 3}},
        {"box 2 4 6 turn 0 90 0 scale 1 1 -2 at 0 0 5", 96, {0, 0, 5}, {6, 2, 1}},
        {"box 1 1 1 at 2 0 0 repeat 3 0 0 2 mirror # six", 6, {0, 0, 2}, {2.5f, 0.5f, 2.5f}},
        {"side 2  0 0  0 1  3 0", 3, {0, 0.5f, 1.5f}, {1, 0.5f, 1.5f}},
        {"side 2  3 0  0 1  0 0", 3, {0, 0.5f, 1.5f}, {1, 0.5f, 1.5f}},
        {"side 1  0 0  3 0  3 3  2 3  2 1  1 1  1 3  0 3", 7, {0, 1.5f, 1.5f}, {0.5f, 1.5f, 1.5f}},
        {"lathe 4 1.41421 0 1.41421 3", 12, {0, 1.5f, 0}, {1, 1.5f, 1}},
        {"lathe 4 0 3 1.41421 0 turn 90 0 0", 4, {0, 0, 1.5f}, {1, 1, 1.5f}},
        {"wrap 1 0 0  1 0 3  1 2 3  1 2 0", 12, {0, 1, 1.5f}, {1, 1, 1.5f}},
        {"wrap 2 0 0  0 0 3  0 2 0 at 0 0 1", 4, {0, 1, 2.5f}, {2, 1, 1.5f}},
        {"lathe 4 1.41421 0 2.82843 0 2.82843 1 1.41421 1 1.41421 0", 12, {0, 0.5f, 0}, {2, 0.5f, 2}},
    };
    for (const auto& [text, volume, center, halfSize] : cases) {
        SCOPED_TRACE(text);
        const Ptr<Mesh> mesh = ReadShape(text);
        EXPECT_NEAR(Volume(*mesh), volume, 1e-2f);
        EXPECT_LT(glm::distance(mesh->GetBounds().center, center), 1e-3f);
        EXPECT_LT(glm::distance(mesh->GetBounds().halfSize, halfSize), 1e-3f);
        // Compares the stored normal of each corner with its own triangle; i - i % 3 is the first
        // corner of that triangle, 6 for corner 7.
        for (int i = 0; i < mesh->TriangleCount() * 3; ++i)
            EXPECT_LT(Angle(mesh->normals[mesh->triangles[i]], FaceNormal(*mesh, i - i % 3)), 1);
    }
    // Faces that overlap would hide in the volume, but not in the surface.
    const Ptr<Mesh> notched = ReadShape(cases[5].text);
    // Two sides of area 7, and a rim as long as the outline, 16, times the thickness of 1.
    float surface = 0;
    for (int i = 0; i < notched->TriangleCount() * 3; i += 3)
        surface += glm::length(FaceNormal(*notched, i)) / 2;
    EXPECT_NEAR(surface, 2 * 7 + 16, 1e-3f);
}

TEST(Shapes, OfCurtainsAreOpenAndLookInwards) {
    const Ptr<Mesh> mesh = ReadShape("curtain 8 2 0 2 3 at 0 5 0 mirror");
    // Eight sides of two triangles are 16, and the mirror image doubles them. That leaves none for
    // a lid or a floor.
    EXPECT_EQ(mesh->TriangleCount(), 32);
    // Measured from the upright axis at the vertex's own height, so the product is negative only
    // if the normal points towards the axis. The mirrored half has to pass as well.
    for (std::size_t i = 0; i < mesh->vertices.size(); ++i)
        EXPECT_LT(glm::dot(mesh->normals[i], mesh->vertices[i] - Vector3(0, mesh->vertices[i].y, 0)), -1);
}

TEST(Shapes, AreRoundedColouredAndTextured) {
    const Ptr<Mesh> mesh = ReadShape("ground 0\nlathe 12 1 0 1 4 smooth color ff8000");
    for (std::size_t i = 0; i < mesh->vertices.size(); ++i) {
        const Vector3 &place = mesh->vertices[i], &normal = mesh->normals[i];
        // The normals are either upright on the two caps or level on the side, so 0.5 tells them
        // apart with room to spare.
        const bool isCap = std::abs(normal.y) > 0.5f;
        // The height runs from 0 to 4, so place.y - 2 is negative on the lower cap and positive on
        // the upper one and gives the outward direction for both.
        EXPECT_LT(Angle(normal, isCap ? Vector3(0, place.y - 2, 0) : Vector3(place.x, 0, place.z)), 1);
        if (!isCap) EXPECT_FLOAT_EQ(mesh->uvs[i].y, place.y / 4);
        // The ground line darkens the vertices that touch height 0 and leaves the others at full
        // red.
        EXPECT_EQ(mesh->colors[i].r < 1, place.y == 0);
        EXPECT_EQ(mesh->colors[i].b, 0);
    }
    // Six faces with four corners each: corners are not shared between faces, or the edges would
    // be shaded round.
    EXPECT_EQ(ReadShape("box 1 1 1")->vertices.size(), 24u);
    // Roughness moves the surface, so the volume may drift a little from 64, while a hole would
    // throw it far off. The next check makes sure that something moved at all.
    EXPECT_NEAR(Volume(*ReadShape("box 4 4 4 rough .1")), 64, 3); // and stays closed
    EXPECT_NE(ReadShape("box 4 4 4 rough .1")->GetBounds().halfSize, Vector3(2));
}

TEST(Shapes, BeltsRunAroundTheirWheels) {
    const Ptr<Mesh> belt = ReadShape("belt .5 .1 40  -3 1 .5  3 1 .5  0 .5 .5");
    // The length is a full circle halfway through the thickness, radius .5 + .05, plus two
    // straight runs of 6; it is multiplied by the width and a little less than the thickness.
    EXPECT_NEAR(Volume(*belt), (2 * 3.1416f * 0.55f + 12) * 0.5f * 0.07f, 0.05f); // cleats stand on the rest
    const Mesh::Bounds bounds = belt->GetBounds();
    EXPECT_LT(glm::distance(bounds.halfSize, Vector3(0.25f, 0.85f, 3.6f)), 0.05f);
    // The lowest wheel ends at height 0 and the belt goes around it, so its underside lies one
    // thickness below.
    EXPECT_NEAR(bounds.center.y - bounds.halfSize.y, -0.1f, 0.05f);
    // No point may cut into the two end wheels of radius .5. The small slack allows for the
    // straight pieces that stand in for the curve.
    for (const Vector3& point : belt->vertices)
        for (const float wheel : {-3.0f, 3.0f})
            EXPECT_GT(glm::distance(Vector2(point.z, point.y), Vector2(wheel, 1)), 0.48f);
}

// Gives the three kinds of description one form, so the tests below can run them from a table. The
// results are dropped; a pixel is read and the meshes are made so that these steps run too.
const std::map<std::string, std::function<void(std::string_view)>> kReaders = {
    {".shape", ReadShape},
    {".noise", [](std::string_view text) { NoisePicture(text).At(3, 3); }},
    {".terrain", [](std::string_view text) { Landscape(text).MakeMeshes(); }}};

TEST(Descriptions, NameTheLineOfASlip) {
    const struct {
        const char *kind, *text, *complaint;
    } slips[] = {
        {".shape", "\n# hull\nbox 1 1", "3: \"1\" needs more"},
        {".shape", "box 1 1 1\nbax 1 1 1", "2: \"bax\" is none of"},
        {".shape", "box 1 1 1 colour ff0000", "1: \"colour\" is none of"},
        {".shape", "box 1 1 1 color red", "1: \"red\" is no colour"},
        {".shape", "box 1 1 1 scale 0 0 0", "1: the solid has no surface"},
        {".shape", "lathe 2 1 0 1 1", "1: \"2\" behind \"lathe\" must be a whole number from 3"},
        {".shape", "side 1 0 0 1 1 2 2", "1: the outline"},
        {".shape", "# nothing", "1: there is no solid"},
        {".shape", "wrap 1 0 0 1 2 0 1 0 2 1 .5 .5", "1: point 4 lies inside"},
        {".shape", "wrap 1 0 0 1 2 0", "1: the points lie in one plane"},
        {".shape", "belt 1 .1 20 0 1 0", "1: a belt needs"},
        {".noise", "size 64\nclouds ffffff .5 cells 0", "2: \"0\" behind \"cells\" must be"},
        {".terrain", "size 100\nhill 1 2 x 4", "2: \"x\" behind \"2\" is no number"},
        {".terrain", "put Demo/Fir 1 2 3", "1: \"3\" means nothing"},
    };
    for (const auto& [kind, text, complaint] : slips) {
        // Wrapped in a function because the matcher makes the call itself, to catch what it
        // throws.
        const auto read = [&] { kReaders.at(kind)(text); };
        EXPECT_THAT(read, testing::ThrowsMessage<std::runtime_error>(StartsWith(complaint))) << text;
    }
}

TEST(Descriptions, SurviveDamage) {
    const std::map<std::string, std::string> samples = {
        {".shape", "side 2 0 0 3 0 3 3 1 1 at 1 2 3 mirror\nlathe 7 2 0 0 3 rough .4 repeat 2 0 1 0 smooth\n"
                   "wrap 1 0 0 1 2 0 1 0 2\nbelt 1 .1 20 0 1 1 3 1 1"},
        {".noise", "size 16\nfill 102030\npatches 405060 .5 cells 3 octaves 2 seed 4"},
        {".terrain", "size 90 cells 9\nrolling 3\nbeyond 9 woods A 3\nborder A 4\nflat 5 1 2 3 4 5 6\nroad 4 "
                     "aabbcc 1 1 9 9\nscatter A 3 around 5 5 9"}};
    // The fixed seed and the sorted order of the map give the same damage in each run, so a
    // failure can be repeated.
    SeededRandom random(3);
    for (const auto& [kind, sample] : samples)
        for (int i = 0; i < 150; ++i) {
            std::string text = sample;
            const auto at = static_cast<std::size_t>(random.Integer(0, std::ssize(text)));
            // Every third round cuts the text off, the others replace a single character: 50 cuts
            // and 100 replacements for each sample.
            if (i % 3 == 0)
                text.resize(at);
            else
                text[at] = "0-9e. \n\xff"[random.Integer(0, 8)];
            // Without "cells" a terrain gets as many as a whole map, which would only take time.
            if (kind == ".terrain" && text.find("cells") == std::string::npos) continue;
            // Another type of exception is not caught and fails the test.
            try {
                kReaders.at(kind)(text);
            } catch (const std::runtime_error&) { // NOLINT(bugprone-empty-catch): a refusal is fine
            }
        }
}

TEST(NoisePictures, TileWithoutASeamAndPatchesHaveTheirOwnColour) {
    const NoisePicture clouds("size 64\nfill 000000\nclouds ffffff 1 cells 4 octaves 1");
    float lightest = 0, darkest = 1;
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            // The remainder leads from pixel 63 back to pixel 0, so the step across the edge must
            // be as small as one inside the picture.
            const float here = clouds.At(x, y).r;
            EXPECT_NEAR(here, clouds.At((x + 1) % 64, y).r, 0.1f);
            EXPECT_NEAR(here, clouds.At(x, (y + 1) % 64).r, 0.1f);
            lightest = std::max(lightest, here), darkest = std::min(darkest, here);
        }
    // A picture of one even grey would pass the checks above.
    EXPECT_GT(lightest - darkest, 0.5f);

    InterfaceStage stage;
    const Ptr<Texture> paint = Texture::Find("Demo/Woodland");
    ASSERT_TRUE(paint);
    int sandy = 0, dark = 0;
    // Counts by bits 16 to 23 of each pixel. Of the 65536 pixels more than 3000 must be light and
    // more than 10000 dark, so both the patches and the ground between them show.
    for (const std::uint32_t pixel : std::span(paint->Pixels(), 256 * 256)) {
        sandy += (pixel >> 16 & 0xff) > 0x90;
        dark += (pixel >> 16 & 0xff) < 0x40;
    }
    EXPECT_GT(sandy, 3000);
    EXPECT_GT(dark, 10000);
}

TEST(NoisePictures, RoundOnesFadeOutBeforeTheirEdges) {
    const NoisePicture smooth("size 32\nround 0"), torn("size 32\nround 1");
    for (const NoisePicture& picture : {smooth, torn}) {
        EXPECT_EQ(picture.At(16, 16).a, 1);
        for (int i = 0; i < 32; ++i)
            EXPECT_LT(std::max(picture.At(i, 0).a, picture.At(31, i).a), 0.01f);
    }
    // Both pixels are equally far from the middle at 15.5, 8.5 along one axis and .5 along the
    // other. An even circle gives them the same alpha, a torn edge does not.
    EXPECT_NEAR(smooth.At(7, 15).a, smooth.At(15, 24).a, 0.001f);
    EXPECT_GT(std::abs(torn.At(7, 15).a - torn.At(15, 24).a), 0.01f);
}

TEST(Landscapes, KeepFlatsLevelAndFree) {
    const Landscape land("size 200 cells 40\nrolling 20\nhill 100 100 80 30\n"
                         "flat 10  60 5 60\nflat 10  95 0 60\nflat 4  40 0 150  140 10 150\n"
                         "road 6 c0a070  0 20  200 20\nput House 60 60 turn 30\nscatter Fir 150");
    SeededRandom random(1);
    for (int i = 0; i < 100; ++i) {
        // Any point up to 10 away, the radius of both flats, so their rims are tested and not just
        // their middles.
        const Vector2 off = random.InDisc() * 10.0f;
        EXPECT_NEAR(land.HeightAt(Vector2(60, 60) + off), 5, 1e-3f);
        EXPECT_NEAR(land.HeightAt(Vector2(95, 60) + off), 0, 1e-3f);
    }
    // The third flat climbs from 0 to 10 between x 40 and 140: at 93 that is 53 of 100, hence 5.3.
    // One unit beside the line is still within its width of 4.
    EXPECT_NEAR(land.HeightAt({93, 151}), 5.3f, 1e-3f);
    EXPECT_GT(land.HeightAt({110, 105}), 8);

    // The house and 150 firs. The house comes first, which the next lines rely on.
    ASSERT_EQ(land.Props().size(), 151u);
    EXPECT_NEAR(land.Props()[0].position.y, 5, 1e-3f);
    for (const Landscape::Prop& fir : std::span(land.Props()).subspan(1)) {
        const Vector2 place(fir.position.x, fir.position.z);
        // Firs keep off the flat of radius 10 and off the road, which is 6 wide and so reaches 3
        // to each side of z 20.
        EXPECT_GT(glm::distance(place, {95, 60}), 10);
        EXPECT_GT(std::abs(place.y - 20), 3);
    }
}

TEST(Landscapes, HaveGentleSlopesAroundTheirSpots) {
    const Landscape land("size 200 cells 40\nlevel 5\nrolling 60 cells 6\ngentle 15\nhill 100 140 30 90\n"
                         "hill 50 120 30 -90\nspots 8  30 5 30  170 5 30  100 9 90");
    for (const Vector3& spot : {Vector3(30, 5, 30), Vector3(170, 5, 30), Vector3(100, 9, 90)})
        EXPECT_NEAR(land.HeightAt({spot.x + 5, spot.z + 5}), spot.y, 0.01f);
    float lowest = 5, highest = 5;
    // A cell is 200 / 40 = 5 wide, so at 15 degrees neighbouring grid points may differ by about
    // 1.34.
    const float rise = std::tan(glm::radians(15.0f)) * 5;
    for (float z = 0; z < 195; z += 5)
        for (float x = 0; x < 195; x += 5) {
            const float here = land.HeightAt({x, z});
            EXPECT_LT(std::abs(land.HeightAt({x + 5, z}) - here), rise + 0.01f) << x << ", " << z;
            EXPECT_LT(std::abs(land.HeightAt({x, z + 5}) - here), rise + 0.01f) << x << ", " << z;
            lowest = std::min(lowest, here), highest = std::max(highest, here);
        }
    // Flattening everything to level 5 would also give gentle slopes, so the hill and the hollow
    // must still be there.
    EXPECT_LT(lowest, 0);
    EXPECT_GT(highest, 10);
}

TEST(Landscapes, StandTwiceBelowTheMirrorsLine) {
    const Landscape land("size 200 cells 40\nput House 100 100 height 7\nmirrored\nput House 30 60 turn 20\n"
                         "hill 40 40 40 10\nscatter Fir 9");
    const std::vector<Landscape::Prop>& props = land.Props();
    // The house above the "mirrored" line stands once; the one below it and the nine firs stand
    // twice, 1 + 2 + 18.
    ASSERT_EQ(props.size(), 1 + 2 + 18u);
    EXPECT_EQ(props[0].position, Vector3(100, 7, 100));
    // Twins are neighbours in the list, starting behind the single house. Each is the other after
    // half a turn around the middle at 100 100: the places add up to 200 200, the height is the
    // same and the yaw differs by 180.
    for (std::size_t i = 1; i < props.size(); i += 2) {
        EXPECT_LT(glm::distance(props[i].position + props[i + 1].position,
                                Vector3(200, 2 * props[i].position.y, 200)),
                  0.01f);
        EXPECT_FLOAT_EQ(props[i + 1].yaw, props[i].yaw + 180);
    }
    // The hill at 40 40 has its twin here, with the same height of 10.
    EXPECT_NEAR(land.HeightAt({160, 160}), 10, 0.01f);
}

TEST(Terrains, AreMetByRaysWhereTheirPropsStand) {
    InterfaceStage stage;
    const Ref<Object> land =
        Instantiate(Template::Read("<node layer='Terrain'><component class='Terrain' landscape='Demo/Field' "
                                   "material='Demo/Ground'/></node>",
                                   "Land.xml"));
    int props = 0;
    for (const Ref<Object>& prop : land->Children()) {
        // The ground's own meshes are children as well and are not counted as props.
        if (prop->Name() == "Ground") continue;
        ++props;
        // Starts 50 above the prop and looks down for the terrain layer only. A hit at a distance
        // of 50 means the surface used by physics lies exactly where the prop stands.
        const auto hit = stage.world.Part<Physics>().Ray(prop->Position() + kUp * 50.0f, -kUp, 100,
                                                         Layers::Mask({"Terrain"}), Triggers::Ignore);
        ASSERT_TRUE(hit) << prop->Path();
        EXPECT_NEAR(hit->distance, 50, 0.01f);
    }
    // Without the count, a terrain that made no props would pass, as the loop would check nothing.
    EXPECT_EQ(props, 400);
}

} // namespace
} // namespace Engine

/*
 * Checks the built-in shapes for the winding of their triangles, and the reader of mesh texts for
 * what it builds and for the line it names when it fails.
 */
#include "engine/draw/Mesh.h"

#include <stdexcept>

using namespace Engine;

TEST(Mesh, EveryFaceOfABuiltInShapeLooksOutwards) {
    for (const char* const name : {"box", "wedge", "cylinder", "sphere"}) {
        const Ptr<Mesh> mesh = Mesh::Find(name);
        ASSERT_TRUE(mesh) << name;
        // The point must lie truly inside the shape, as a face that runs through it would give 0
        // below. For the wedge it is moved down and back from the origin.
        const Vector3 inside = name == std::string("wedge") ? Vector3(0, -0.25f, -0.25f) : Vector3(0);
        for (int t = 0; t < mesh->TriangleCount(); ++t) {
            const Vector3 a = mesh->vertices[mesh->triangles[3 * t]];
            const Vector3 b = mesh->vertices[mesh->triangles[3 * t + 1]];
            const Vector3 c = mesh->vertices[mesh->triangles[3 * t + 2]];
            // The cross product is the normal that follows from the order of the corners. It
            // points away from the inside if the product is positive, and a triangle without area
            // fails as well.
            EXPECT_GT(glm::dot(glm::cross(b - a, c - a), a - inside), 0) << name << ", triangle " << t;
        }
    }
}

TEST(Mesh, ReadsFacesWithColoursAndPlacesOnThePicture) {
    // Three numbers after a place are its colour. Negative numbers in a face count from the end,
    // so -1/-1 is the fourth corner and the square becomes two triangles.
    const Ptr<Mesh> mesh = Mesh::Parse("# a square\n"
                                       "v 0 0 0 1 0 0\nv 0 1 0 1 0 0\nv 1 1 0 1 0 0\nv 1 0 0 1 0 0\n"
                                       "vt 0 0\nvt 0 1\nvt 1 1\nvt 1 0\n"
                                       "f 1/1 2/2 3/3 -1/-1\n");
    EXPECT_EQ(mesh->TriangleCount(), 2);
    ASSERT_EQ(mesh->vertices.size(), 4u);
    EXPECT_EQ(mesh->uvs[2], Vector2(1, 1));
    EXPECT_EQ(mesh->colors[0], (Color{1, 0, 0, 1}));
    // Half the diagonal of a square with side 1.
    EXPECT_NEAR(mesh->GetBounds().radius, 0.7071f, 1e-3f);
}

TEST(Mesh, NamesTheLineOfAFault) {
    // Corners count from 1, so 0 is wrong, as is 4 with three places given. A number too big for
    // an int and a face with two corners are refused too.
    const std::pair<const char*, const char*> faults[] = {
        {"v 0 0\n", "1: "},
        {"v 0 0 0\nv 1 0 x\n", "2: "},
        {"v 0 0 0\nv 0 1 0\nv 1 1 0\nf 1 2 4\n", "4: "},
        {"v 0 0 0\nf 1 1 0\n", "2: "},
        {"v 0 0 0\nf 1 1 99999999999\n", "2: "},
        {"v 0 0 0\nf 1 1\n", "2: "},
    };
    for (const auto& [text, place] : faults) {
        try {
            Mesh::Parse(text);
            ADD_FAILURE() << text;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::StartsWith(place)) << text;
        }
    }
}

#include "engine/physics/GroundShape.h"
#include "engine/maths/Dice.h"

#include <BulletCollision/CollisionShapes/btTriangleMesh.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <gtest/gtest.h>

namespace
{
struct FoundFaces : btTriangleCallback
{
    std::vector<int> faces;
    void processTriangle(btVector3*, int, int index) override { faces.push_back(index); }
};

struct Nearest : btTriangleRaycastCallback
{
    using btTriangleRaycastCallback::btTriangleRaycastCallback;
    btScalar reportHit(const btVector3&, btScalar fraction, int, int) override { return fraction; }
};

btVector3 Somewhere(float around) // may be outside the ground
{
    return {Dice::Float(-around, around), Dice::Float(-3, 6), Dice::Float(-around, around)};
}
}

// The order of contacts depends on the order of the triangles: one extra, missing or reordered triangle could change
// the course of a round.
TEST(GroundShapeTest, ReportsTheSameTrianglesInTheSameOrderAsTheLibrary)
{
    Dice::Seed(1);
    btTriangleMesh triangles;
    for (int i = 0; i < 2000; ++i) // most of them small, some across half the ground
    {
        const float size = i % 50 ? 4 : 90;
        const btVector3 at = Somewhere(100);
        triangles.addTriangle(at, at + Somewhere(size), at + Somewhere(size));
    }
    GroundShape ground(&triangles);
    btBvhTriangleMeshShape library(&triangles, true);

    for (int i = 0; i < 2000; ++i)
    {
        const btVector3 corner(-1000, -1000, -1000), way = Somewhere(i % 10 ? 2 : 60);
        const btVector3 from = i % 100 ? Somewhere(110) : corner;
        btVector3 low = from, high = from;
        low.setMin(from + way);
        high.setMax(from + way);
        FoundFaces found, expected;
        ground.processAllTriangles(&found, low, high);
        library.processAllTriangles(&expected, low, high);
        ASSERT_EQ(found.faces, expected.faces) << i;

        Nearest hit(from, from + way), expectedHit(from, from + way);
        ground.Ray(hit, from, from + way);
        library.performRaycast(&expectedHit, from, from + way);
        ASSERT_EQ(hit.m_hitFraction, expectedHit.m_hitFraction) << i;
    }
}

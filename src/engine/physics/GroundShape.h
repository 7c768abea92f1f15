#pragma once
// The triangles of the ground, sorted into squares as seen from above. Every wheel and every part of a hull asks in
// each step what lies below it: a look into its square answers faster than the way down the library's tree.
#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <vector>

class GroundShape : public btBvhTriangleMeshShape
{
public:
    explicit GroundShape(btStridingMeshInterface* triangles);
    // The same triangles in the same order as from the tree: in another order, contacts make another round.
    void processAllTriangles(btTriangleCallback* callback, const btVector3& low, const btVector3& high) const override;
    bool HasNear(const btVector3& low, const btVector3& high) const { return !Near(BoxAround(low, high)).empty(); }
    void Ray(btTriangleCallback& callback, const btVector3& from, const btVector3& to);

private:
    struct Box // in the tree's units: 65535 from one end of the ground to the other
    {
        unsigned short low[3], high[3];
        bool IsApart(const Box& other, int axis) const
        {
            return high[axis] < other.low[axis] || low[axis] > other.high[axis];
        }
    };
    struct Face
    {
        btVector3 corners[3];
        int index;
    };
    struct Listed
    {
        Box box;
        int face;
    };
    Box BoxAround(const btVector3& low, const btVector3& high) const;
    const std::vector<int>& Near(Box asked) const;
    void Tell(btTriangleCallback& callback, const Box& asked) const; // what lies near it

    std::vector<Face> faces;   // in the tree's order
    std::vector<Listed> lists; // of all squares, one after the other
    std::vector<int> firsts;   // where the list of each square begins
};

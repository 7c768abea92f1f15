#pragma once
// A ground mesh with its triangles in a grid, as seen from above. Wheels and hulls look for nearby triangles in each
// step, and the grid is faster than Bullet's tree.
#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <vector>

class GroundShape : public btBvhTriangleMeshShape
{
public:
    explicit GroundShape(btStridingMeshInterface* triangles);
    // Visits the same triangles in the same order as Bullet's tree, so that the grid doesn't change any contacts.
    void processAllTriangles(btTriangleCallback* callback, const btVector3& low, const btVector3& high) const override;
    bool HasNear(const btVector3& low, const btVector3& high) const { return !Near(BoxAround(low, high)).empty(); }
    void Ray(btTriangleCallback& callback, const btVector3& from, const btVector3& to);

private:
    struct Box // quantised as in Bullet's tree: 0 to 65535 across the ground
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
    void ForEachTriangle(btTriangleCallback& callback, const Box& asked) const; // triangles whose box touches `asked`

    std::vector<Face> faces;   // in the order of Bullet's tree
    std::vector<Listed> lists; // triangles of all squares, square by square
    std::vector<int> firsts;   // index into `lists` where each square begins
};

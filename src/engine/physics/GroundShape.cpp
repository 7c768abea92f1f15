#include "engine/physics/GroundShape.h"

#include <numeric>
#include <span>

namespace
{
constexpr int SquareBits = 10, Squares = 1 << (16 - SquareBits); // `Squares`: their number along each side of the grid

int SquareOf(unsigned short place)
{
    return place >> SquareBits;
}
}

GroundShape::GroundShape(btStridingMeshInterface* triangles) : btBvhTriangleMeshShape(triangles, true)
{
    struct Collect : btTriangleCallback
    {
        std::vector<Face>& faces;
        explicit Collect(std::vector<Face>& faces) : faces(faces) {}
        void processTriangle(btVector3* corners, int, int index) override
        {
            faces.push_back({{corners[0], corners[1], corners[2]}, index});
        }
    } collect(faces);
    const btVector3 far(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
    btBvhTriangleMeshShape::processAllTriangles(&collect, -far, far);

    std::vector<Box> boxes;
    const QuantizedNodeArray& nodes = getOptimizedBvh()->getQuantizedNodeArray();
    for (int i = 0; i < 2 * int(faces.size()) - 1; ++i) // Bullet keeps an extra node that looks like a leaf
        if (const btQuantizedBvhNode& node = nodes[i]; node.isLeafNode())
        {
            Box& box = boxes.emplace_back();
            std::copy_n(node.m_quantizedAabbMin, 3, box.low);
            std::copy_n(node.m_quantizedAabbMax, 3, box.high);
        }

    const auto forSquares = [&](auto code)
    {
        for (int face = 0; face < int(boxes.size()); ++face)
            for (int z = SquareOf(boxes[face].low[2]); z <= SquareOf(boxes[face].high[2]); ++z)
                for (int x = SquareOf(boxes[face].low[0]); x <= SquareOf(boxes[face].high[0]); ++x)
                    code(z * Squares + x, face);
    };
    firsts.assign(Squares * Squares + 1, 0);
    forSquares([&](int square, int) { ++firsts[square + 1]; });
    std::partial_sum(firsts.begin(), firsts.end(), firsts.begin());
    lists.resize(firsts.back());
    std::vector<int> next = firsts;
    forSquares([&](int square, int face) { lists[next[square]++] = {boxes[face], face}; });
}

GroundShape::Box GroundShape::BoxAround(const btVector3& low, const btVector3& high) const
{
    const btOptimizedBvh& tree = *const_cast<GroundShape*>(this)->getOptimizedBvh();
    Box box;
    tree.quantizeWithClamp(box.low, low, false);
    tree.quantizeWithClamp(box.high, high, true);
    return box;
}

const std::vector<int>& GroundShape::Near(Box asked) const
{
    static std::vector<int> near; // static, to reuse its memory
    near.clear();
    const int left = SquareOf(asked.low[0]), right = SquareOf(asked.high[0]);
    const int front = SquareOf(asked.low[2]), back = SquareOf(asked.high[2]);
    for (int z = front; z <= back; ++z)
        for (int x = left; x <= right; ++x)
        {
            const int* const range = &firsts[z * Squares + x];
            for (const Listed& listed : std::span(lists.data() + range[0], lists.data() + range[1]))
            {
                const Box& box = listed.box;
                if (box.IsApart(asked, 1)) // height first, because most hulls are slightly above the ground
                    continue;
                if (box.IsApart(asked, 0) || box.IsApart(asked, 2))
                    continue;
                // Triangles in several squares are only added in the first one.
                if (x == std::max(left, SquareOf(box.low[0])) && z == std::max(front, SquareOf(box.low[2])))
                    near.push_back(listed.face);
            }
        }
    if (left != right || front != back)
        std::sort(near.begin(), near.end());
    return near;
}

void GroundShape::ForEachTriangle(btTriangleCallback& callback, const Box& asked) const
{
    for (const int i : Near(asked))
    {
        btVector3 corners[] = {faces[i].corners[0], faces[i].corners[1], faces[i].corners[2]};
        callback.processTriangle(corners, 0, faces[i].index);
    }
}

void GroundShape::processAllTriangles(btTriangleCallback* callback, const btVector3& low, const btVector3& high) const
{
    ForEachTriangle(*callback, BoxAround(low, high));
}

void GroundShape::Ray(btTriangleCallback& callback, const btVector3& from, const btVector3& to)
{
    constexpr int far = 4; // squares; for longer rays, the tree is faster
    btVector3 low = from, high = from;
    low.setMin(to);
    high.setMax(to);
    const Box way = BoxAround(low, high);
    if (SquareOf(way.high[0]) - SquareOf(way.low[0]) + SquareOf(way.high[2]) - SquareOf(way.low[2]) > far)
        performRaycast(&callback, from, to);
    else
        ForEachTriangle(callback, way);
}

#include "levels/build/SmallThings.h"
#include <array>
#include <map>
#include <numeric>

static bool IsSmall(const std::vector<Vector3>& corners, float ground)
{
    constexpr float Lowest = 0.04f, Highest = 0.6f, Widest = 1.3f, Sunken = 0.15f; // metres
    Vector3 low = corners.front(), high = low;
    for (const Vector3& corner : corners)
        low = glm::min(low, corner), high = glm::max(high, corner);
    const Vector3 size = high - low;
    return size.y > Lowest && size.y < Highest && std::max(size.x, size.z) < Widest &&
           std::abs(low.y - ground) < Sunken;
}

std::vector<SmallThing> FindSmallThings(const Faces& faces, float ground)
{
    // Faces that share a vertex belong to the same object (union-find).
    std::vector<std::size_t> leader(faces.size());
    std::iota(leader.begin(), leader.end(), 0);
    const auto lead = [&](std::size_t face)
    {
        while (leader[face] != face)
            face = leader[face] = leader[leader[face]];
        return face;
    };
    std::map<std::array<int, 3>, std::size_t> known; // vertices, rounded to millimetres
    for (std::size_t i = 0; i < faces.size(); ++i)
        for (const Vector3& corner : faces[i].corners)
        {
            const Vector3 at = glm::round(corner * 1000.f);
            leader[lead(i)] = lead(known.try_emplace({int(at.x), int(at.y), int(at.z)}, i).first->second);
        }

    std::map<std::size_t, SmallThing> things;
    for (std::size_t i = 0; i < faces.size(); ++i)
    {
        SmallThing& thing = things[lead(i)];
        thing.faces.push_back(i);
        thing.corners.insert(thing.corners.end(), faces[i].corners.begin(), faces[i].corners.end());
    }
    std::vector<SmallThing> small;
    // Flat objects on a slope reach the minimum height, too, but have no steep sides.
    const auto hasSides = [&](const SmallThing& thing)
    { return std::ranges::any_of(thing.faces, [&](std::size_t face) { return faces[face].Normal().y < 0.8f; }); };
    for (auto& [first, thing] : things)
        if (IsSmall(thing.corners, ground) && hasSides(thing))
            small.push_back(std::move(thing));
    return small;
}

#include "engine/drawing/RecipeShapes.h"
#include <algorithm>

namespace
{
constexpr float LongestBevel = 0.45f; // fraction of an edge

Vector3 NormalOf(const std::vector<Vector3>& corners)
{
    Vector3 sum{0, 0, 0};
    for (size_t i = 0; i < corners.size(); ++i)
        sum += Cross(corners[i], corners[(i + 1) % corners.size()]);
    return sum;
}

void LookOutward(std::vector<Vector3>& corners, Vector3 middle) // makes a face of a convex body point outward
{
    if (Dot(NormalOf(corners), corners[0] - middle) < 0)
        std::reverse(corners.begin(), corners.end());
}

ShapeFaces Bevelled(const ShapeFaces& box, float bevel, bool underside)
{
    // Each face shrinks along its edges. Strips close the gaps along the edges, and triangles those at the corners.
    const Vector3 middle = (box[0].corners[0] + box[1].corners[2]) * 0.5f;
    ShapeFaces faces = box;
    for (ShapeFace& face : faces)
    {
        const std::vector<Vector3> old = face.corners;
        for (int i = 0; i < 4; ++i)
            for (int neighbour : {(i + 1) % 4, (i + 3) % 4})
            {
                const Vector3 edge = old[neighbour] - old[i];
                face.corners[i] += Normalized(edge) * std::min(bevel, LongestBevel * Length(edge));
            }
    }
    ShapeFaces gaps;
    const auto cornerIn = [&](int face, Vector3 old) -> const Vector3*
    {
        for (int i = 0; i < 4; ++i)
            if (box[face].corners[i] == old)
                return &faces[face].corners[i];
        return nullptr;
    };
    for (int one = 0; one < 6; ++one)
        for (int i = 0; i < 4; ++i)
        {
            const Vector3 from = box[one].corners[i], to = box[one].corners[(i + 1) % 4];
            for (int two = one + 1; two < 6; ++two)
            {
                const Vector3 *a = cornerIn(two, from), *b = cornerIn(two, to);
                if (!a || !b)
                    continue;
                gaps.push_back({{faces[one].corners[i], faces[one].corners[(i + 1) % 4], *b, *a}, {}});
                for (int three = two + 1; three < 6; ++three) // a third face that meets the edge at one of its ends
                    if (const Vector3* c = cornerIn(three, from))
                        gaps.push_back({{faces[one].corners[i], *a, *c}, {}});
                    else if (const Vector3* d = cornerIn(three, to))
                        gaps.push_back({{faces[one].corners[(i + 1) % 4], *b, *d}, {}});
            }
        }
    for (ShapeFace& gap : gaps)
        LookOutward(gap.corners, middle);
    if (!underside)
        std::erase_if(faces, [](const ShapeFace& face) { return face.side == "bottom"; });
    faces.insert(faces.end(), gaps.begin(), gaps.end());
    return faces;
}
}

ShapeFaces BoxShape::Build() const
{
    const float x = size.x / 2, y = size.y, z = size.z / 2;
    const Vector3 b[4] = {{-x, 0, -z}, {x, 0, -z}, {x, 0, z}, {-x, 0, z}};
    Vector3 t[4];
    for (int i = 0; i < 4; ++i)
        t[i] = {b[i].x * top.x + shift.x, y, b[i].z * top.y + shift.y};
    ShapeFaces faces = {{{b[0], b[1], b[2], b[3]}, "bottom"}, {{t[0], t[3], t[2], t[1]}, "top"},
                        {{b[3], b[2], t[2], t[3]}, "front"},  {{b[1], b[0], t[0], t[1]}, "rear"},
                        {{b[2], b[1], t[1], t[2]}, "sides"},  {{b[0], b[3], t[3], t[0]}, "sides"}};
    if (bevel > 0)
        return Bevelled(faces, bevel, underside);
    if (!underside)
        faces.erase(faces.begin());
    return faces;
}

static bool IsCounterclockwise(const std::vector<Vector2>& outline)
{
    float area = 0;
    for (size_t i = 0; i < outline.size(); ++i)
    {
        const Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
        area += a.x * b.y - b.x * a.y;
    }
    return area > 0;
}

// Moves all sides of an outline inward by this distance.
static std::vector<Vector2> Inset(const std::vector<Vector2>& outline, float distance)
{
    const size_t count = outline.size();
    const float way = IsCounterclockwise(outline) ? 1.f : -1.f;
    std::vector<Vector2> inset = outline;
    for (size_t i = 0; i < count; ++i)
    {
        const Vector2 before = Normalized(outline[i] - outline[(i + count - 1) % count]) * way;
        const Vector2 after = Normalized(outline[(i + 1) % count] - outline[i]) * way;
        const Vector2 n1{-before.y, before.x}, n2{-after.y, after.x}; // pointing inward
        inset[i] += (n1 + n2) * (distance / std::max(0.5f, 1 + glm::dot(n1, n2)));
    }
    return inset;
}

ShapeFaces PrismShape::Build() const
{
    const int count = int(profile.size());
    const std::vector<Vector2> inset = bevel > 0 ? Inset(profile, bevel) : profile;

    const auto at = [&](Vector2 point, float d) -> Vector3
    {
        switch (along)
        {
        case 'x':
            return {d, point.y, point.x};
        case 'y':
            return {point.x, d, point.y};
        default:
            return {point.x, point.y, d};
        }
    };
    // Extrusion along x or y swaps two axes, which turns every face inside out.
    const bool inside = IsCounterclockwise(profile) == (along != 'z');

    const bool plan = along == 'y';
    const float low = plan ? 0 : -depth / 2, high = plan ? depth : depth / 2;
    std::vector<std::pair<const std::vector<Vector2>*, float>> rings; // from low to high
    if (bevel > 0 && !plan)
        rings.push_back({&inset, low});
    rings.push_back({&profile, bevel > 0 && !plan ? low + bevel : low});
    rings.push_back({&profile, bevel > 0 ? high - bevel : high});
    if (bevel > 0)
        rings.push_back({&inset, high});

    ShapeFaces faces;
    const auto add = [&](std::vector<Vector3> corners, const char* side)
    {
        if (inside)
            std::reverse(corners.begin(), corners.end());
        faces.push_back({std::move(corners), side});
    };
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring)
        for (int i = 0; i < count; ++i)
        {
            const auto& [near, nearAt] = rings[ring];
            const auto& [far, farAt] = rings[ring + 1];
            const int next = (i + 1) % count;
            add({at((*near)[i], nearAt), at((*near)[next], nearAt), at((*far)[next], farAt), at((*far)[i], farAt)}, "");
        }
    std::vector<Vector3> first, last;
    for (int i = 0; i < count; ++i)
    {
        first.push_back(at((*rings.front().first)[count - 1 - i], low));
        last.push_back(at((*rings.back().first)[i], high));
    }
    if (!plan || underside)
        add(first, "ends");
    add(last, "ends");
    return faces;
}

ShapeFaces LatheShape::Build() const
{
    const auto at = [&](int point, int side) -> Vector3
    {
        const float angle = (first + 360.f * float(side % sides) / float(sides)) * ToRadians;
        return {profile[point].x * std::sin(angle), profile[point].y, profile[point].x * std::cos(angle)};
    };
    ShapeFaces faces;
    for (int band = 0; band + 1 < int(profile.size()); ++band)
        for (int i = 0; i < sides; ++i)
        {
            std::vector<Vector3> corners = {at(band, i), at(band, i + 1), at(band + 1, i + 1), at(band + 1, i)};
            if (profile[band].x == 0)
                corners.erase(corners.begin());
            else if (profile[band + 1].x == 0)
                corners.pop_back();
            faces.push_back({std::move(corners), std::to_string(band)});
        }
    if (!closed)
        return faces;
    std::vector<Vector3> low, high;
    for (int i = 0; i < sides; ++i)
    {
        low.push_back(at(0, sides - i));
        high.push_back(at(int(profile.size()) - 1, i));
    }
    if (profile.front().x > 0)
        faces.push_back({std::move(low), ""});
    if (profile.back().x > 0)
        faces.push_back({std::move(high), ""});
    return faces;
}

ShapeFaces LoftShape::Build() const
{
    const auto ring = [](const LoftSection& s) -> std::vector<Vector3>
    {
        return {{s.atBottom, s.bottom, s.z}, {s.atWaist, s.waist, s.z},  {s.atTop, s.top, s.z},
                {-s.atTop, s.top, s.z},      {-s.atWaist, s.waist, s.z}, {-s.atBottom, s.bottom, s.z}};
    };
    static constexpr const char* Sides[6] = {"lower", "upper", "top", "upper", "lower", "bottom"};
    ShapeFaces faces;
    for (size_t s = 0; s + 1 < sections.size(); ++s)
    {
        const std::vector<Vector3> nose = ring(sections[s]), tail = ring(sections[s + 1]);
        for (int i = 0; i < (underside ? 6 : 5); ++i)
        {
            const int next = (i + 1) % 6;
            faces.push_back({{nose[i], tail[i], tail[next], nose[next]}, Sides[i]});
        }
    }
    std::vector<Vector3> rear = ring(sections.back());
    std::reverse(rear.begin(), rear.end());
    faces.push_back({ring(sections.front()), "front"});
    faces.push_back({std::move(rear), "rear"});
    return faces;
}

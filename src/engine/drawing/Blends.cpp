#include "Blends.h"
#include <algorithm>

// Appends `count` elements and returns the first. This is faster than appending them one by one.
template <class Part>
static Part* More(std::vector<Part>& list, std::size_t count)
{
    list.resize(list.size() + count);
    return list.data() + list.size() - count;
}

static std::uint8_t ToByte(float value)
{
    return std::uint8_t(Clamp01(value) * 255 + 0.5f);
}

Tint Tint::Of(const Color& color, float power, float alpha)
{
    return {{ToByte(color.r * power), ToByte(color.g * power), ToByte(color.b * power), ToByte(alpha)}};
}

static MarkVertex CornerAt(Vector3 place, const Tint& tint)
{
    return {place, {tint.parts[0], tint.parts[1], tint.parts[2], tint.parts[3]}};
}

static Tint Share(const Tint& tint, float share) // scales alpha too, so that the tint covers less
{
    Tint less;
    for (int i = 0; i < 4; i++)
        less.parts[i] = std::uint8_t(float(tint.parts[i]) * share + 0.5f);
    return less;
}

static Tint Darker(const Tint& tint, float share)
{
    Tint dark = Share(tint, share);
    dark.parts[3] = tint.parts[3];
    return dark;
}

static Tint Between(const Tint& a, const Tint& b, float t)
{
    Tint mixed;
    for (int i = 0; i < 4; i++)
        mixed.parts[i] = std::uint8_t(LerpUnclamped(float(a.parts[i]), float(b.parts[i]), t) + 0.5f);
    return mixed;
}

void Blends::Start(const Viewpoint& from, Vector3 toSun)
{
    viewpoint = from;
    // The light comes from higher up than the sun: a sun behind the camera would leave clouds without a shaded side.
    light = Normalized(Vector3(Dot(toSun, from.right), Dot(toSun, from.up) + 0.9f, -Dot(toSun, from.forward) * 0.6f));
    corners.clear();
    sorted.clear();
    unsorted.clear();
    shapes.clear();
}

std::uint32_t Blends::Add(Vector3 place, const Tint& tint)
{
    corners.push_back(CornerAt(place, tint));
    return std::uint32_t(corners.size() - 1);
}

void Blends::Fan(std::vector<std::uint32_t>& into, std::uint32_t first, std::uint32_t count) const
{
    for (std::uint32_t i = 2; i < count; i++)
        into.insert(into.end(), {first, first + i - 1, first + i});
}

void Blends::BeginShape(Vector3 at)
{
    shapes.push_back({Dot(at - viewpoint.eye, viewpoint.forward), std::uint32_t(unsorted.size()), 0});
}

// Returns the directions to the corners of a regular polygon. The first one points up.
template <int count>
static const std::array<Vector2, count>& Circle()
{
    static const auto circle = []
    {
        std::array<Vector2, count> directions;
        for (int i = 0; i < count; i++)
            directions[std::size_t(i)] = {std::sin(2 * Pi * float(i) / count), std::cos(2 * Pi * float(i) / count)};
        return directions;
    }();
    return circle;
}

// A sphere seen from the front: three inner and nine outer vertices, darker away from the light.
void Blends::Puff(Vector3 at, float radius, float turn, const Tint& lit, const Tint& shade)
{
    constexpr int inside = 3, around = 9;
    constexpr std::uint8_t faces[][3] = {{0, 1, 2},  {0, 11, 3}, {0, 3, 4},  {0, 4, 1}, {1, 4, 5},
                                         {1, 5, 6},  {1, 6, 7},  {1, 7, 2},  {2, 7, 8}, {2, 8, 9},
                                         {2, 9, 10}, {2, 10, 0}, {0, 10, 11}};
    static const auto lump = [] // x: right, y: up, z: toward the camera
    {
        constexpr float reach[around] = {1, 0.86f, 0.97f, 0.83f, 1, 0.92f, 0.85f, 0.98f, 0.88f};
        std::array<Vector3, inside + around> places;
        for (std::size_t i = 0; i < places.size(); i++)
        {
            const Vector2 way =
                i < inside ? Circle<inside>()[i] * 0.45f : Circle<around>()[i - inside] * reach[i - inside];
            places[i] = {way, std::sqrt(std::max(0.0f, 1 - glm::dot(way, way)))};
        }
        return places;
    }();
    if (!viewpoint.frustum.Sees(at, radius))
        return;
    BeginShape(at);
    // Drawn closer to the camera and smaller, so that the ground doesn't cut it off.
    const Vector3 toEye = viewpoint.eye - at;
    const float share = std::min(0.3f, radius * 0.5f / std::max(0.1f, Length(toEye)));
    at += toEye * share;
    radius *= 1 - share;
    const float sine = std::sin(turn * ToRadians), cosine = std::cos(turn * ToRadians);
    const std::uint32_t first = std::uint32_t(corners.size());
    MarkVertex* corner = More(corners, lump.size());
    for (const Vector3& way : lump)
    {
        const Vector3 turned(way.x * cosine + way.y * sine, way.y * cosine - way.x * sine, way.z);
        Vector3 place = at + (viewpoint.right * turned.x + viewpoint.up * turned.y) * radius;
        // Vertices below the center move further toward the camera. On the screen they stay in place, but the ground
        // doesn't cut them off.
        const float above = viewpoint.eye.y - place.y, below = at.y - place.y;
        if (below > 0 && above > 0)
            place += (viewpoint.eye - place) * std::min(below / above, share);
        *corner++ = CornerAt(place, Between(shade, lit, Clamp01(0.5f + 0.6f * Dot(light, turned))));
    }
    std::uint32_t* index = More(unsorted, 3 * std::size(faces));
    for (const auto& face : faces)
        for (const std::uint8_t i : face)
            *index++ = first + i;
}

void Blends::Chip(Vector3 at, float radius, float turn, const Tint& tint)
{
    BeginShape(at);
    const float angle = turn * ToRadians, width = std::cos(angle * 1.7f); // narrow when its edge faces the camera
    const Vector3 along = viewpoint.right * std::cos(angle) + viewpoint.up * std::sin(angle);
    const Vector3 across = (viewpoint.up * std::cos(angle) - viewpoint.right * std::sin(angle)) * width;
    const std::uint32_t first = Add(at + along * radius, tint);
    Add(at - (along * 0.6f - across * 0.8f) * radius, Darker(tint, 0.8f));
    Add(at - (along * 0.6f + across * 0.8f) * radius, Darker(tint, 0.65f));
    Fan(unsorted, first, 3);
}

void Blends::Streak(Vector3 from, Vector3 to, float width, const Tint& start, const Tint& end)
{
    const Vector3 along = to - from, side = Normalized(Cross(along, from - viewpoint.eye)) * (width / 2);
    BeginShape((from + to) * 0.5f);
    const std::uint32_t first = Add(from - side, start);
    Add(from + side, start);
    Add(to + side, end);
    Add(to - side, end);
    Fan(unsorted, first, 4);
}

void Blends::Spark(Vector3 tail, Vector3 head, float width, const Tint& tint)
{
    const Vector3 along = head - tail, side = Normalized(Cross(along, tail - viewpoint.eye)) * (width / 2);
    const Vector3 belly = tail + along * 0.75f;
    BeginShape((tail + head) * 0.5f);
    const std::uint32_t first = Add(tail, NoTint);
    Add(belly + side, tint);
    Add(head, tint);
    Add(belly - side, tint);
    Fan(unsorted, first, 4);
}

void Blends::Tongue(Vector3 foot, Vector3 tip, float width, const Tint& outside, const Tint& inside)
{
    const Vector3 along = tip - foot, side = Normalized(Cross(along, foot - viewpoint.eye)) * (width / 2);
    BeginShape((foot + tip) * 0.5f);
    const auto add = [&](float size, const Tint& tint)
    {
        const Vector3 belly = foot + along * (0.3f * size);
        const std::uint32_t first = Add(foot + along * size, Share(tint, 0.3f));
        Add(belly + side * size, tint);
        Add(foot + side * (0.6f * size), tint);
        Add(foot - side * (0.6f * size), tint);
        Add(belly - side * size, tint);
        Fan(unsorted, first, 5);
    };
    add(1, outside);
    add(0.6f, inside);
}

// The front half of a cylinder, so that its foot follows the curve of a ring on the ground.
void Blends::Column(Vector3 foot, float radius, float height, const Tint& tint)
{
    BeginShape(foot);
    constexpr int faces = 8;
    constexpr float turned = 0.2f; // radians; faces closer to the silhouette would face away from the camera
    const Vector3 nearer = Normalized(Flat(viewpoint.eye - foot)), aside = Cross(nearer, Up);
    const std::uint32_t first = std::uint32_t(corners.size());
    for (int i = 0; i <= faces; i++)
    {
        const float angle = Lerp(turned, Pi - turned, float(i) / faces);
        const Vector3 at = foot + (nearer * std::sin(angle) + aside * std::cos(angle)) * radius;
        Add(at, tint);
        Add(at + Vector3(0, height, 0), NoTint);
    }
    for (std::uint32_t i = first; i < first + 2 * faces; i += 2)
        unsorted.insert(unsorted.end(), {i, i + 1, i + 3, i, i + 3, i + 2});
}

// A soft glow. Three rings of vertices follow its falloff; a single fan would make it look like a cone.
void Blends::Soft(std::vector<std::uint32_t>& into, Vector3 at, Vector3 right, Vector3 up, const Tint& middle)
{
    constexpr int count = 12;
    constexpr float radii[] = {0.35f, 0.68f, 1}, shares[] = {0.72f, 0.2f, 0};
    if (!viewpoint.frustum.Sees(at, std::max(Length(right), Length(up))))
        return;
    const std::uint32_t center = Add(at, middle);
    MarkVertex* corner = More(corners, 3 * count);
    for (int ring = 0; ring < 3; ring++)
    {
        const Tint tint = Share(middle, shares[ring]);
        for (const Vector2 way : Circle<count>())
            *corner++ = CornerAt(at + (right * way.x + up * way.y) * radii[ring], tint);
    }
    std::uint32_t* index = More(into, 15 * count);
    for (std::uint32_t i = 0; i < count; i++)
    {
        const std::uint32_t next = (i + 1) % count;
        for (const std::uint32_t to : {center, center + 1 + i, center + 1 + next})
            *index++ = to;
        for (std::uint32_t ring = 0; ring < 2; ring++)
        {
            const std::uint32_t inner = center + 1 + ring * count, outer = inner + count;
            for (const std::uint32_t to : {inner + i, outer + i, outer + next, inner + i, outer + next, inner + next})
                *index++ = to;
        }
    }
}

void Blends::Halo(Vector3 at, float radius, const Tint& middle, float height)
{
    BeginShape(at);
    // Drawn closer to the camera and smaller, or the ground would cut it off. If it were any closer than necessary, it
    // would hide its object.
    const Vector3 toEye = viewpoint.eye - at;
    const float near = std::max(0.f, radius - height);
    const float share = std::min(0.5f, near / std::max(0.1f, Length(toEye)));
    Soft(unsorted, at + toEye * share, viewpoint.right * (radius * (1 - share)), viewpoint.up * (radius * (1 - share)),
         middle);
}

void Blends::Disc(Vector3 at, Vector3 right, Vector3 forward, const Tint& middle)
{
    Soft(sorted, at, right, forward, middle);
}

void Blends::Ring(Vector3 at, Vector3 right, Vector3 forward, float inner, const Tint& tint, int sides)
{
    constexpr int most = 24; // `sides` is this or a divisor of it
    if (!viewpoint.frustum.Sees(at, std::max(Length(right), Length(forward))))
        return;
    const std::uint32_t first = std::uint32_t(corners.size()), count = std::uint32_t(sides);
    for (const float radius : {inner, 1.0f})
        for (int i = 0; i < most; i += most / sides)
        {
            const Vector2 way = Circle<most>()[std::size_t(i)];
            Add(at + (right * way.x + forward * way.y) * radius, tint);
        }
    for (std::uint32_t i = 0; i < count; i++)
    {
        const std::uint32_t a = first + i, b = first + (i + 1) % count;
        sorted.insert(sorted.end(), {a, a + count, b + count, a, b + count, b});
    }
}

void Blends::Strip(Vector3 leftFrom, Vector3 rightFrom, Vector3 leftTo, Vector3 rightTo, const Tint& from,
                   const Tint& to)
{
    const std::uint32_t first = Add(leftFrom, from);
    Add(leftTo, to);
    Add(rightTo, to);
    Add(rightFrom, from);
    Fan(sorted, first, 4);
}

void Blends::SortAir()
{
    for (std::size_t i = 0; i < shapes.size(); i++)
        shapes[i].count =
            std::uint32_t(i + 1 < shapes.size() ? shapes[i + 1].first : unsorted.size()) - shapes[i].first;
    std::sort(shapes.begin(), shapes.end(), [](const Shape& a, const Shape& b) { return a.depth > b.depth; });
    for (const Shape& shape : shapes)
        sorted.insert(sorted.end(), &unsorted[shape.first], &unsorted[shape.first] + shape.count);
}

void Blends::Finish()
{
    onGround = sorted.size();
    SortAir();
    if (corners.empty())
        return;
    if (!geometry)
        geometry = GlGeometry(sizeof(MarkVertex), {{GlType::Float, 3, 0}, {GlType::Byte, 4, 12, true}});
    geometry.SetVertices(corners.data(), corners.size() * sizeof(MarkVertex), true);
    geometry.SetIndices(std::span<const std::uint32_t>(sorted), true);
}

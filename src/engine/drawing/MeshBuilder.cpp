#include "engine/drawing/MeshBuilder.h"
#include "engine/core/Log.h"
#include <numeric>
#include <stdexcept>

namespace
{
constexpr float SeenInShadow = 0.004f; // m²; smaller triangles cast no shadow

std::uint8_t ToByte(float share)
{
    return std::uint8_t(std::lround(Clamp01(share) * 255));
}

class Builder
{
public:
    explicit Builder(std::string name) { mesh.name = std::move(name); }

    void Add(const Face& face)
    {
        const Vector3 normal = face.Normal();
        if (normal == Vector3(0))
            return;
        const std::size_t first = mesh.vertices.size();
        if (first + face.corners.size() > 65536)
            throw std::runtime_error(Join(mesh.name, " has too many vertices"));
        for (std::size_t i = 0; i < face.corners.size(); ++i)
        {
            const Color tint = face.tints.empty() ? Color{1, 1, 1, 0} : face.tints[i];
            MeshVertex corner;
            corner.place = face.corners[i];
            for (int axis = 0; axis < 3; ++axis)
                corner.normal[axis] = std::int8_t(std::lround(normal[axis] * 127));
            corner.slotAndPart = std::uint8_t(int(face.slot) | face.mover << 4);
            corner.color[0] = ToByte(face.color.r * tint.r);
            corner.color[1] = ToByte(face.color.g * tint.g);
            corner.color[2] = ToByte(face.color.b * tint.b);
            corner.ownLight =
                face.ownLight >= 1 ? 255 : std::uint8_t(std::lround(Clamp01(face.ownLight + tint.a) * 254));
            mesh.vertices.push_back(corner);
        }
        for (const Corners3& t : Triangulate(face.corners))
            for (int corner : {t.a, t.b, t.c})
                mesh.indices.push_back(std::uint16_t(first + std::size_t(corner)));
    }

    void CastSoFar() { mesh.casters = std::uint32_t(mesh.indices.size()); }
    void LedgesSoFar() { mesh.ledges = std::uint32_t(mesh.indices.size()) - mesh.casters; }

    void SortBySize()
    {
        struct Triangle
        {
            std::uint16_t corners[3];
            float area;
        };
        std::vector<Triangle> triangles(mesh.indices.size() / 3);
        for (std::size_t i = 0; i < triangles.size(); ++i)
        {
            Triangle& t = triangles[i];
            std::copy_n(&mesh.indices[i * 3], 3, t.corners);
            const Vector3 a = mesh.vertices[t.corners[0]].place;
            t.area = Length(Cross(mesh.vertices[t.corners[1]].place - a, mesh.vertices[t.corners[2]].place - a)) / 2;
        }
        std::stable_sort(triangles.begin(), triangles.end(),
                         [](const Triangle& a, const Triangle& b) { return a.area > b.area; });
        mesh.indices.clear();
        for (const Triangle& t : triangles)
        {
            mesh.indices.insert(mesh.indices.end(), t.corners, t.corners + 3);
            if (t.area > SeenInShadow)
                CastSoFar();
        }
    }

    Mesh Finish()
    {
        if (!mesh.vertices.empty())
            mesh.bounds = {mesh.vertices[0].place, mesh.vertices[0].place};
        for (const MeshVertex& corner : mesh.vertices)
        {
            mesh.bounds.low = glm::min(mesh.bounds.low, corner.place);
            mesh.bounds.high = glm::max(mesh.bounds.high, corner.place);
        }
        return std::move(mesh);
    }

private:
    Mesh mesh;
};

// --- ambient occlusion

constexpr int RayCount = 28;
constexpr float RayLength = 0.9f;
// Rays start this fraction of the way from the corner to the middle of the face. At the corner itself, neighbouring
// faces would block them.
constexpr float TowardMiddle = 0.12f;
constexpr float Darkest = 0.58f;
constexpr float LargeFace = 0.22f; // m²; larger faces get less contrast between corners, or they would look dirty

struct Ray // in the hemisphere in front of a face that looks along z
{
    Vector3 direction;
    float weight;
};

const std::array<Ray, RayCount>& Rays()
{
    static const std::array<Ray, RayCount> rays = []
    {
        std::array<Ray, RayCount> all;
        float sum = 0;
        for (int i = 0; i < RayCount; ++i)
        {
            const float away = (float(i) + 0.5f) / RayCount; // evenly over the hemisphere
            const float angle = float(i) * 2.39996f;         // the golden angle spreads them
            const float aside = std::sqrt(1 - away * away);
            all[i] = {{aside * std::cos(angle), aside * std::sin(angle), away}, away};
            sum += away;
        }
        for (Ray& ray : all)
            ray.weight /= sum;
        return all;
    }();
    return rays;
}

struct Obstacle
{
    Vector3 a, ab, ac, middle;
    float radius;
};

bool Meets(const Obstacle& o, Vector3 from, Vector3 direction)
{
    const Vector3 p = Cross(direction, o.ac);
    const float det = Dot(o.ab, p);
    if (std::abs(det) < 1e-9f)
        return false;
    const Vector3 s = from - o.a;
    const float u = Dot(s, p) / det;
    if (u < 0 || u > 1)
        return false;
    const Vector3 q = Cross(s, o.ab);
    const float v = Dot(direction, q) / det;
    if (v < 0 || u + v > 1)
        return false;
    const float distance = Dot(o.ac, q) / det;
    return distance > 1e-4f && distance < RayLength;
}

void AddObstacles(std::vector<Obstacle>& to, const Faces& faces)
{
    for (const Face& face : faces)
        for (const Corners3& t : Triangulate(face.corners))
        {
            const Vector3 a = face.corners[t.a], b = face.corners[t.b], c = face.corners[t.c];
            const Vector3 middle = (a + b + c) / 3.f;
            to.push_back(
                {a, b - a, c - a, middle, std::max({Distance(a, middle), Distance(b, middle), Distance(c, middle)})});
        }
}

float Openness(Vector3 from, Vector3 normal, const std::vector<Obstacle>& obstacles)
{
    std::vector<const Obstacle*> near;
    for (const Obstacle& o : obstacles)
    {
        const Vector3 toward = o.middle - from;
        const float reach = RayLength + o.radius;
        if (LengthSquared(toward) < reach * reach && Dot(toward, normal) > -o.radius)
            near.push_back(&o);
    }
    const Quaternion turn = LookAlong(normal);
    float open = 0;
    for (const Ray& ray : Rays())
    {
        const Vector3 direction = turn * ray.direction;
        if (std::any_of(near.begin(), near.end(), [&](const Obstacle* o) { return Meets(*o, from, direction); }))
            continue;
        const bool meetsGround = direction.y < 0 && -from.y / direction.y < RayLength;
        open += meetsGround ? ray.weight / 2 : ray.weight;
    }
    return open;
}
}

void ShadeCorners(Faces& faces, const Faces& around)
{
    std::vector<Obstacle> obstacles;
    AddObstacles(obstacles, faces);
    AddObstacles(obstacles, around);
    for (Face& face : faces)
    {
        const Vector3 normal = face.Normal();
        if (face.ownLight >= 1 || normal == Vector3(0))
            continue;
        const int count = int(face.corners.size());
        const Vector3 middle = std::accumulate(face.corners.begin(), face.corners.end(), Vector3(0)) / float(count);
        std::vector<float> open;
        for (const Vector3& corner : face.corners)
            open.push_back(Openness(Lerp(corner, middle, TowardMiddle) + normal * 1e-3f, normal, obstacles));
        const float average = std::accumulate(open.begin(), open.end(), 0.f) / float(count);
        const float difference = std::min(1.f, LargeFace / face.Area());
        if (face.tints.empty())
            face.tints.assign(std::size_t(count), {1, 1, 1, 0});
        for (int i = 0; i < count; ++i)
        {
            const float shade = Darkest + (1 - Darkest) * LerpUnclamped(average, open[i], difference);
            Color& tint = face.tints[i];
            tint = {tint.r * shade, tint.g * shade, tint.b * shade, tint.a};
        }
    }
}

void ShadeFeet(Faces& faces, float ground)
{
    constexpr float AtFoot = 0.66f, Height = 1.6f;
    for (Face& face : faces)
    {
        if (!face.footShade || face.ownLight >= 1)
            continue;
        if (face.tints.empty())
            face.tints.assign(face.corners.size(), {1, 1, 1, 0});
        for (std::size_t i = 0; i < face.corners.size(); ++i)
        {
            const float up = Clamp01((face.corners[i].y - ground) / Height);
            const float shade = Lerp(AtFoot, 1.f, up * up * (3 - 2 * up));
            Color& tint = face.tints[i];
            tint = {tint.r * shade, tint.g * shade, tint.b * shade, tint.a};
        }
    }
}

std::vector<Corners3> Triangulate(const std::vector<Vector3>& outline)
{
    const int count = int(outline.size());
    std::vector<Corners3> triangles;
    Vector3 normal{0, 0, 0};
    for (int i = 1; i + 1 < count; ++i)
        normal += Cross(outline[i] - outline[0], outline[i + 1] - outline[0]);
    std::vector<int> left(std::size_t(count), 0);
    std::iota(left.begin(), left.end(), 0);

    const auto turnsRight = [&](int a, int b, int c)
    { return Dot(Cross(outline[b] - outline[a], outline[c] - outline[b]), normal); };
    while (left.size() > 3)
    {
        const int size = int(left.size());
        int ear = -1;
        for (int i = 0; i < size && ear < 0; ++i)
        {
            const int a = left[(i + size - 1) % size], b = left[i], c = left[(i + 1) % size];
            if (turnsRight(a, b, c) <= 0)
                continue;
            ear = i;
            for (int other : left)
                if (outline[other] != outline[a] && outline[other] != outline[b] && outline[other] != outline[c] &&
                    turnsRight(a, b, other) >= 0 && turnsRight(b, c, other) >= 0 && turnsRight(c, a, other) >= 0)
                    ear = -1;
        }
        if (ear < 0) // corners in one line, or an outline that crosses itself: any triangle will do
            ear = 1;
        triangles.push_back({left[(ear + size - 1) % size], left[ear], left[(ear + 1) % size]});
        left.erase(left.begin() + ear);
    }
    if (left.size() == 3)
        triangles.push_back({left[0], left[1], left[2]});
    return triangles;
}

Mesh BuildModel(std::string name, const Faces& faces)
{
    Builder builder(std::move(name));
    for (const Face& face : faces)
        builder.Add(face);
    builder.SortBySize();
    return builder.Finish();
}

Mesh BuildSquare(std::string name, const Faces& casting, const Faces& receiving, const Faces& ledges)
{
    Builder builder(std::move(name));
    for (const Face& face : casting)
        builder.Add(face);
    builder.CastSoFar();
    for (const Face& face : ledges)
        builder.Add(face);
    builder.LedgesSoFar();
    for (const Face& face : receiving)
        builder.Add(face);
    return builder.Finish();
}

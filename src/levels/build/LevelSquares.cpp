#include "levels/build/LevelSquares.h"
#include "engine/core/Log.h"
#include "engine/drawing/MeshBuilder.h"

static constexpr float Size = 16;

LevelSquares::Square& LevelSquares::At(const Face& face)
{
    Vector3 middle{0, 0, 0};
    for (const Vector3& corner : face.corners)
        middle += corner / float(face.corners.size());
    return squares[{int(std::floor(middle.x / Size)), int(std::floor(middle.z / Size))}];
}

void LevelSquares::Add(Face face, bool casts)
{
    Square& square = At(face);
    (casts ? square.casting : square.receiving).push_back(std::move(face));
}

void LevelSquares::Add(Faces faces, bool casts)
{
    for (Face& face : faces)
        Add(std::move(face), casts);
}

void LevelSquares::AddLedges(Faces faces)
{
    for (Face& face : faces)
        At(face).ledges.push_back(std::move(face));
}

void LevelSquares::ForEach(const std::function<void(Face&)>& change)
{
    for (auto& [place, square] : squares)
        for (Faces* faces : {&square.casting, &square.ledges, &square.receiving})
            for (Face& face : *faces)
                change(face);
}

bool LevelSquares::IsShaded(Vector3 place, Vector3 toSun) const
{
    const Vector2 lean = Vector2(toSun.x, toSun.z) / std::max(0.2f, toSun.y), at{place.x, place.z};
    const auto covers = [&](const Face& face)
    {
        constexpr float Lowest = 0.3f; // metres; shadows of lower objects are hardly visible
        if (std::ranges::none_of(face.corners, [&](const Vector3& corner) { return corner.y > place.y + Lowest; }))
            return false;
        int left = 0, right = 0; // number of edges of the shadow that have the place on their left and right
        for (std::size_t i = 0; i < face.corners.size(); ++i)
        {
            const auto fallen = [&](const Vector3& corner)
            { return Vector2(corner.x, corner.z) - lean * (corner.y - place.y) - at; };
            const Vector2 a = fallen(face.corners[i]), b = fallen(face.corners[(i + 1) % face.corners.size()]);
            ++(a.x * b.y - a.y * b.x > 0 ? left : right);
        }
        return left == 0 || right == 0;
    };
    const int column = int(std::floor(place.x / Size)), row = int(std::floor(place.z / Size));
    for (int x = column - 1; x <= column + 1; ++x)
        for (int z = row - 1; z <= row + 1; ++z)
            if (const auto square = squares.find({x, z});
                square != squares.end() && std::ranges::any_of(square->second.casting, covers))
                return true;
    return false;
}

std::vector<Mesh> LevelSquares::Build() const
{
    std::vector<Mesh> meshes;
    for (const auto& [place, square] : squares)
        meshes.push_back(BuildSquare(Join("square ", place.first, ",", place.second), square.casting, square.receiving,
                                     square.ledges));
    return meshes;
}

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

std::vector<Mesh> LevelSquares::Build() const
{
    std::vector<Mesh> meshes;
    for (const auto& [place, square] : squares)
        meshes.push_back(BuildSquare(Join("square ", place.first, ",", place.second), square.casting, square.receiving,
                                     square.ledges));
    return meshes;
}

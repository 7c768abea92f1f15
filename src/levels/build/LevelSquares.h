#pragma once
#include "engine/drawing/Recipe.h"
#include <functional>
#include <map>

// Everything that is seen of a level, sorted into squares of 16 m: what is out of the picture costs nothing.
class LevelSquares
{
public:
    void Add(Face face, bool casts); // casts a shadow, besides taking those of others
    void Add(Faces faces, bool casts);
    void AddLedges(Faces faces); // too high to drive on; the cliffs below them cast their shadow
    void ForEach(const std::function<void(Face&)>& change);
    bool IsShaded(Vector3 place, Vector3 toSun) const; // by something that stands near
    std::vector<Mesh> Build() const;

private:
    struct Square
    {
        Faces casting, ledges, receiving;
    };
    Square& At(const Face& face);
    std::map<std::pair<int, int>, Square> squares;
};

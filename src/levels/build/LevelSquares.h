#pragma once
#include "engine/drawing/Recipe.h"
#include <functional>
#include <map>

// The static faces of a level, sorted into squares of 16 m, so that squares outside the view can be culled.
class LevelSquares
{
public:
    void Add(Face face, bool casts); // `casts`: also casts shadows; all faces receive them
    void Add(Faces faces, bool casts);
    void AddLedges(Faces faces); // too high to drive on; they don't cast shadows because the cliffs below them do
    void ForEach(const std::function<void(Face&)>& change);
    bool IsShaded(Vector3 place, Vector3 toSun) const;
    std::vector<Mesh> Build() const;

private:
    struct Square
    {
        Faces casting, ledges, receiving;
    };
    Square& At(const Face& face);
    std::map<std::pair<int, int>, Square> squares;
};

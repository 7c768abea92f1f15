#pragma once
// Models that the data tool built from recipes, and decals that it built from icons. The first access loads them all.
#include "engine/drawing/Recipe.h"

struct BuiltModel
{
    std::string name;
    Mesh mesh;
    Color paint, accent, accent2; // defaults; materials can override them
    float scale = 1;              // size of a loot box in its window; other models ignore it
    std::vector<Mover> movers;    // movers[0] moves part 1, and so on
    std::vector<MountPoint> mounts;
    std::vector<SolidBox> boxes; // colliders; the bounding box if the recipe has none
    std::vector<Mark> marks;
    Touch touch = Touch::nothing;

    const MountPoint* Mount(std::string_view mount) const; // first one of that name, or null
    static const BuiltModel* Find(std::string_view name);  // null if there is no such model
};

std::string BuildModels(RecipeBook& recipes); // returns the contents of BuiltModelsFile
inline constexpr const char* BuiltModelsFile = "built/models";

#pragma once
// Models as the data tool made them of their recipes, with baked shade. All of them are read at the first question.
#include "engine/drawing/Recipe.h"

struct BuiltModel
{
    std::string name;
    Mesh mesh;
    Color paint, accent, accent2; // its own; the game may paint over them
    float scale = 1;              // of the whole thing in the game
    std::vector<Mover> movers;    // the first one moves part 1
    std::vector<MountPoint> mounts;
    std::vector<SolidBox> boxes; // what collides: one around it, if its recipe has none
    std::vector<Mark> marks;
    Touch touch = Touch::nothing;

    const MountPoint* Mount(std::string_view mount) const; // the first of that name, or none
    static const BuiltModel* Find(std::string_view name);  // none when nobody wrote it
};

std::string BuildModels(RecipeBook& recipes); // the file's bytes
inline constexpr const char* BuiltModelsFile = "built/models";

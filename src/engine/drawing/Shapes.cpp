#include "Shapes.h"
#include "engine/core/Log.h"
#include "MeshBuilder.h"

static std::map<std::string, std::unique_ptr<ModelShape>, std::less<>>& Known()
{
    static std::map<std::string, std::unique_ptr<ModelShape>, std::less<>> known;
    return known;
}

const DrawnMesh& ModelShape::Drawn() const
{
    if (!drawn)
        drawn = std::make_unique<DrawnMesh>(mesh);
    return *drawn;
}

const ModelShape* Shapes::Find(std::string_view name)
{
    if (const auto found = Known().find(name); found != Known().end())
        return found->second.get();

    std::unique_ptr<ModelShape>& shape = Known()[std::string(name)];
    try
    {
        static RecipeBook book;
        const Recipe& recipe = book.Get(std::string(name));
        Faces faces = recipe.faces;
        ShadeCorners(faces);
        shape = std::make_unique<ModelShape>();
        shape->mesh = BuildModel(std::string(name), faces);
        shape->paint = recipe.paint;
        shape->accent = recipe.accent;
        shape->accent2 = recipe.accent2;
        shape->movers = recipe.movers;
        shape->marks = recipe.marks;
    }
    catch (const std::exception& error)
    {
        LogError("model ", name, ": ", error.what());
    }
    return shape.get();
}

void Shapes::LeaveCard()
{
    Known().clear();
}

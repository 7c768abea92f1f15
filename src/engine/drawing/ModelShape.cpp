#include "ModelShape.h"
#include "engine/core/Log.h"

static std::map<std::string, std::unique_ptr<ModelShape>, std::less<>>& Known()
{
    static auto* const known = new std::map<std::string, std::unique_ptr<ModelShape>, std::less<>>;
    return *known;
}

static std::vector<ModelShape*>& All() // all shapes that might have a mesh on the graphics card
{
    static auto* const all = new std::vector<ModelShape*>;
    return *all;
}

ModelShape::ModelShape(const BuiltModel& built) : built(built)
{
    All().push_back(this);
}

ModelShape::~ModelShape()
{
    std::erase(All(), this);
}

std::shared_ptr<const ModelShape> ModelShape::Make(Mesh mesh)
{
    struct Made // keeps the model as long as its shape is used
    {
        BuiltModel model;
        ModelShape shape{model};
    };
    BuiltModel model;
    model.name = mesh.name;
    model.mesh = std::move(mesh);
    const auto made = std::make_shared<Made>(std::move(model));
    return {made, &made->shape};
}

const ModelShape* ModelShape::Find(std::string_view name)
{
    if (const auto found = Known().find(name); found != Known().end())
        return found->second.get();
    std::unique_ptr<ModelShape>& shape = Known()[std::string(name)];
    if (const BuiltModel* built = BuiltModel::Find(name))
        shape.reset(new ModelShape(*built));
    else
        LogError("there is no model \"", name, "\"");
    return shape.get();
}

const DrawnMesh& ModelShape::Drawn() const
{
    if (!drawn)
        drawn = std::make_unique<DrawnMesh>(built.mesh);
    return *drawn;
}

void ModelShape::FreeGraphics()
{
    for (ModelShape* shape : All())
        shape->drawn.reset();
}

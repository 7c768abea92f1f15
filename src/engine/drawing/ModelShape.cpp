#include "ModelShape.h"
#include "engine/core/Log.h"

static std::map<std::string, std::unique_ptr<ModelShape>, std::less<>>& Known()
{
    static auto* const known = new std::map<std::string, std::unique_ptr<ModelShape>, std::less<>>;
    return *known; // never freed: the context is gone by then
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

void ModelShape::LeaveCard()
{
    for (const auto& [name, shape] : Known())
        if (shape)
            shape->drawn.reset();
}

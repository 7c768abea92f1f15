#include "Model.h"
#include "Drawing.h"
#include "engine/core/Object.h"
#include "ModelShape.h"

void Model::OnEnabled()
{
    Drawing::Add(*this);
}
void Model::OnDisabled()
{
    Drawing::Remove(*this);
}

const std::shared_ptr<Material>& Model::SharedMaterial() const
{
    if (wornName != material) // data or code has changed the name
    {
        wornName = material;
        worn = material.empty() ? nullptr : Material::Find(material);
        own = false;
        if (!worn && !material.empty())
            LogError("there is no material \"", material, "\"");
    }
    return worn;
}

void Model::SetSharedMaterial(std::shared_ptr<Material> wanted)
{
    material = wornName = wanted ? wanted->name : "";
    worn = std::move(wanted);
    own = false;
}

Material& Model::OwnMaterial()
{
    const std::shared_ptr<Material>& shared = SharedMaterial();
    if (!own)
        worn = shared ? std::make_shared<Material>(*shared) : std::make_shared<Material>();
    own = true;
    return *worn;
}

const ModelShape* Model::Shape() const
{
    if (shapeName != mesh)
    {
        shapeName = mesh;
        shape = mesh.empty() ? nullptr : ModelShape::Find(mesh);
    }
    return shape;
}

void Model::SetOwnMesh(Mesh newMesh)
{
    mesh = shapeName = newMesh.name;
    made = ModelShape::Make(std::move(newMesh));
    shape = made.get();
}

const Mesh* Model::SharedMesh() const
{
    const ModelShape* found = Shape();
    return found ? &found->built.mesh : nullptr;
}

Bounds Model::WorldBounds() const
{
    const ModelShape* found = Shape();
    if (!found)
        return {Owner().Position(), Owner().Position()};
    return Moved(found->built.mesh.bounds, Owner().World());
}

const Matrix4* Model::TurnedParts(float seconds)
{
    const std::vector<Mover>& movers = shape->built.movers;
    if (movers.empty() || (spin == 0 && parts.empty()))
        return nullptr;
    const Vector3 at = Owner().Position();
    const float way = Distance(at, std::exchange(wasAt, at));
    constexpr float jump = 5; // metres per frame; the object was teleported if it moved further
    turns += fullSpinAt > 0 ? spin * (way < jump ? way / fullSpinAt : 0) : spin * seconds;
    parts.assign(std::max(movers.size() + 1, std::size_t(shape->Drawn().parts)), Matrix4(1));
    for (std::size_t i = 0; i < movers.size(); i++)
    {
        const Mover& mover = movers[i];
        Matrix4& part = parts[i + 1];
        part = glm::mat4_cast(Turn(std::fmod(turns * mover.turns, 1.0f) * 360, mover.axis));
        part[3] = Vector4(mover.at - Vector3(part * Vector4(mover.at, 0)), 1);
    }
    return parts.data();
}

DESCRIBE(Model, Visible, mesh, material, castsShadow, spin, fullSpinAt, SetMesh);

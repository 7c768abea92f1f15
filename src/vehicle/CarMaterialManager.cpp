#include "vehicle/CarMaterialManager.h"

#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Model.h"
#include "profile/Library.h"

void CarMaterialManager::Init()
{
    if (cachedMaterial || reskinParts.empty())
        return;
    const std::string& name = Library::instance().carMaterial();
    const std::shared_ptr<Material> source = name.empty() ? nullptr : Material::Find(name);
    cachedMaterial = source ? std::make_shared<Material>(*source) : std::make_shared<Material>();
    cachedMaterial->name += "_colored";
    if (const BuiltModel* body = BuiltModel::Find(reskinParts.front()->mesh))
    {
        cachedMaterial->accent = body->accent;
        cachedMaterial->accent2 = body->accent2;
    }
    for (const Ref<Model>& part : reskinParts)
        part->SetSharedMaterial(cachedMaterial);
}

void CarMaterialManager::ApplyColor(const Color& newColor)
{
    Init();
    color = newColor;
    cachedMaterial->color = newColor;
}

void CarMaterialManager::ApplyColor(const ShopColor& item)
{
    if (std::exchange(colorIndex, &item) != &item)
        ApplyColor(item.color);
}

void CarMaterialManager::ApplyDecal(const ShopDecal& decal)
{
    if (std::exchange(decalIndex, &decal) == &decal)
        return;
    Init();
    for (const Ref<Model>& place : decals)
    {
        place->SetMesh(decal.ModelName());
        place->OwnMaterial().color = decal.color;
        place->OwnMaterial().accent2 = cachedMaterial->accent2;
    }
}

void CarMaterialManager::Paint(Object& part) const
{
    for (Model* model : part.GetAllBelow<Model>(true))
        model->SetSharedMaterial(cachedMaterial);
}

DESCRIBE(CarMaterialManager, Component, reskinParts, decals, wrekPart);

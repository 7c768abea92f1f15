#include "vehicle/CarMaterialManager.h"

#include "app/Constants.h"
#include "app/Screens.h"
#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Model.h"
#include "profile/Library.h"

void CarMaterialManager::AddReskinParn(Model& part)
{
    reskinParts.emplace_back(part);
}

void CarMaterialManager::Init()
{
    if (cachedMaterial || reskinParts.empty())
        return;
    const bool isLow = Constants::instance().isLowWuality;
    const std::string& own = Screens::IsGarageShown() ? (isLow ? shopLDMat : shopHDMat) : isLow ? gameLDMat : gameHDMat;
    const std::string& name = own.empty() ? Library::instance().carMaterial() : own;
    const std::shared_ptr<Material> source = name.empty() ? nullptr : Material::Find(name);
    cachedMaterial = source ? std::make_shared<Material>(*source) : std::make_shared<Material>();
    cachedMaterial->name += "_colored";
    cachedMaterial->Set("_CustomVector", Vector4(DiractionLightCacher::lightVector(), 1));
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
    if (wrekPart)
        wrekPart->OwnMaterial().color = newColor;
    PaintDecal();
}

void CarMaterialManager::ApplyColor(const ShopColor& item)
{
    if (std::exchange(colorIndex, &item) != &item)
        ApplyColor(item.color);
}

void CarMaterialManager::ApplyDecal(const ShopDecal& decal)
{
    if (std::exchange(decalIndex, &decal) != &decal)
        ApplySkin();
}

void CarMaterialManager::ApplySkin()
{
    Init();
    if (!decalIndex)
        return;
    for (const Ref<Model>& place : decals)
        place->SetMesh(decalIndex->ModelName());
    PaintDecal();
}

void CarMaterialManager::PaintDecal()
{
    if (!decalIndex)
        return;
    for (const Ref<Model>& place : decals)
    {
        place->OwnMaterial().color = ContrastingColor(color, decalIndex->color);
        place->OwnMaterial().accent2 = ContrastingColor(color, cachedMaterial->accent2);
    }
}

Color CarMaterialManager::ContrastingColor(const Color& paint, const Color& sign)
{
    constexpr float apart = 0.45f, change = 0.6f, bright = 0.55f;
    if (Length(Vector3(sign.r - paint.r, sign.g - paint.g, sign.b - paint.b)) > apart)
        return sign;
    const float light = 0.3f * paint.r + 0.59f * paint.g + 0.11f * paint.b;
    return Lerp(sign, light > bright ? Color{0, 0, 0} : Color{1, 1, 1}, change);
}

void CarMaterialManager::Paint(Object& part) const
{
    for (Model* model : part.GetAllBelow<Model>(true))
        model->SetSharedMaterial(cachedMaterial);
}

DESCRIBE(CarMaterialManager, Component, reskinParts, decals, wrekPart, shopLDMat, shopHDMat, gameLDMat, gameHDMat);
DESCRIBE(DiractionLightCacher, Component);

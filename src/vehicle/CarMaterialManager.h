#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

struct Material;
class Model;
class ShopColor;
class ShopDecal;

// Paints a car model: one material for all painted parts, and the decals on roof and bonnet.
class CarMaterialManager : public Component
{
public:
    std::vector<Ref<Model>> reskinParts; // painted parts; the first is the body, and all others use its accent colours
    std::vector<Ref<Model>> decals;
    Ref<Model> wrekPart;                                    // wreck, which still shows some of the paint
    std::string shopLDMat, shopHDMat, gameLDMat, gameHDMat; // material names; empty: default for all cars

    void AddReskinParn(Model& part); // call it before Init
    void Init();                     // creates the material; repeated calls do nothing
    void ApplyColor(const Color& newColor);
    void ApplyColor(const ShopColor& item);
    void ApplyDecal(const ShopDecal& decal);
    void ApplySkin();               // applies the current decal again
    void Paint(Object& part) const; // for gears and weapons that are mounted later
    // Returns `sign`, lightened or darkened if it would be hard to see on `paint`.
    static Color ContrastingColor(const Color& paint, const Color& sign);

    const ShopDecal* decalIndex = nullptr; // current decal
    const ShopColor* colorIndex = nullptr;
    Color color;

private:
    void PaintDecal();
    std::shared_ptr<Material> cachedMaterial;
};

// Attached to the level's main light. Provides the direction towards the light for car materials.
class DiractionLightCacher : public Component
{
public:
    static Vector3 lightVector() { return _currentLight; }

private:
    void OnStarted() override { _currentLight = -Owner().Forward(); }
    static inline Vector3 _currentLight = -Up;
};

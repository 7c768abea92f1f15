#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

struct Material;
class Model;
class ShopColor;
class ShopDecal;

// The paint of a car model: one material for all that is painted, and its two decals.
class CarMaterialManager : public Component
{
public:
    std::vector<Ref<Model>>
        reskinParts; // what is painted; the first one is the body, whose accents all others take over
    std::vector<Ref<Model>> decals;
    Ref<Model> wrekPart;                                    // below the soot it still shows whose it was
    std::string shopLDMat, shopHDMat, gameLDMat, gameHDMat; // materials of its own; empty: what all cars have there

    void AddReskinParn(Model& part); // call it before Init
    void Init();                     // makes the material; further calls do nothing
    void ApplyColor(const Color& newColor);
    void ApplyColor(const ShopColor& item);
    void ApplyDecal(const ShopDecal& decal);
    void ApplySkin();                                           // anew, with the decal that it wears
    void Paint(Object& part) const;                             // a gear or weapon that came later
    static Color SeenOn(const Color& paint, const Color& sign); // lighter or darker where it would vanish

    const ShopDecal* decalIndex = nullptr; // what it wears
    const ShopColor* colorIndex = nullptr;
    Color color;

private:
    void PaintDecal();
    std::shared_ptr<Material> cachedMaterial;
};

// Beside the level's main light: where it comes from, for materials of cars.
class DiractionLightCacher : public Component
{
public:
    static Vector3 lightVector() { return _currentLight; }

private:
    void OnStarted() override { _currentLight = -Owner().Forward(); }
    static inline Vector3 _currentLight = -Up;
};

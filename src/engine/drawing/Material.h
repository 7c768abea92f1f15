#pragma once
// Colors and effects on the surface of models. A change affects all models that share the material; for a copy, see
// Model::OwnMaterial.
#include "engine/maths/Maths.h"
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct Material
{
    std::string name;
    std::string shader; // only for game code to check; doesn't affect drawing

    // Properties that the renderer uses. A transparent color leaves the model's own unchanged.
    Color color{1, 1, 1, 0};   // "_Color": the paint
    Color accent{1, 1, 1, 0};  // "_Accent"
    Color accent2{1, 1, 1, 0}; // "_Accent2"
    Color cover{1, 1, 1, 0};   // "_Cover": overlay color; alpha: how much it covers
    float cutoff = 0;          // "_Cutoff": how much has dissolved; 1: all of it
    float alpha = 1;           // "_Alpha": below 1 the model is transparent
    float glow = 0;            // "_Glow": emission

    // Access by property name. Other names are stored as well, but don't change how models look.
    void Set(std::string_view property, float value) { Set(property, Vector4(value, 0, 0, 0)); }
    void Set(std::string_view property, const Color& value)
    {
        Set(property, Vector4(value.r, value.g, value.b, value.a));
    }
    void Set(std::string_view property, Vector4 value);
    Vector4 Get(std::string_view property) const; // zeros for unknown names

    std::map<std::string, Vector4, std::less<>> values;

    // Returns the shared material from data/tables/materials.json, or null.
    static std::shared_ptr<Material> Find(std::string_view name);
};

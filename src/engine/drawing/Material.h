#pragma once
// How the surface of models looks beside their shape. Materials are shared: a change shows on all that wear it.
#include "engine/maths/Maths.h"
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct Material
{
    std::string name;
    std::string shader; // only a name that code asks for

    // What the renderer reads. A clear color leaves the model its own.
    Color color{1, 1, 1, 0};   // "_Color": the paint
    Color accent{1, 1, 1, 0};  // "_Accent"
    Color accent2{1, 1, 1, 0}; // "_Accent2"
    Color cover{1, 1, 1, 0};   // "_Cover": over everything, as much as its alpha says
    float cutoff = 0;          // "_Cutoff": so much has dissolved; from 1 on nothing is left
    float alpha = 1;           // "_Alpha": below 1 it is see-through
    float glow = 0;            // "_Glow": light of its own

    // By property name. Any other name is kept and read back, and changes nothing that is seen.
    void Set(std::string_view property, float value) { Set(property, Vector4(value, 0, 0, 0)); }
    void Set(std::string_view property, const Color& value)
    {
        Set(property, Vector4(value.r, value.g, value.b, value.a));
    }
    void Set(std::string_view property, Vector4 value);
    Vector4 Get(std::string_view property) const; // zeros if nobody set it

    std::map<std::string, Vector4, std::less<>> values;

    // From data/tables/materials.json, the same one for everybody; none if nobody wrote it.
    static std::shared_ptr<Material> Find(std::string_view name);
};

#include "Material.h"
#include "engine/core/Templates.h"

namespace
{
struct MaterialRow // row of data/tables/materials.json, with the same defaults as Material
{
    std::string name, shader;
    Color color{1, 1, 1, 0}, accent{1, 1, 1, 0}, accent2{1, 1, 1, 0}, cover{1, 1, 1, 0};
    float alpha = 1, glow = 0;
};
}
DESCRIBE_RECORD(MaterialRow, name, shader, color, accent, accent2, cover, alpha, glow);

namespace
{
struct KnownProperty // either `color` or `number` is set
{
    std::string_view name;
    Color Material::* color;
    float Material::* number;
};
constexpr KnownProperty knownProperties[] = {
    {"_Color", &Material::color, nullptr},     {"_Accent", &Material::accent, nullptr},
    {"_Accent2", &Material::accent2, nullptr}, {"_Cover", &Material::cover, nullptr},
    {"_Cutoff", nullptr, &Material::cutoff},   {"_Alpha", nullptr, &Material::alpha},
    {"_Glow", nullptr, &Material::glow}};
}

void Material::Set(std::string_view property, Vector4 value)
{
    for (const KnownProperty& known : knownProperties)
        if (known.name == property)
        {
            if (known.color)
                this->*known.color = {value.x, value.y, value.z, value.w};
            else
                this->*known.number = value.x;
            return;
        }
    values.insert_or_assign(std::string(property), value);
}

Vector4 Material::Get(std::string_view property) const
{
    for (const KnownProperty& known : knownProperties)
        if (known.name == property)
        {
            if (!known.color)
                return {this->*known.number, 0, 0, 0};
            const Color& color = this->*known.color;
            return {color.r, color.g, color.b, color.a};
        }
    const auto found = values.find(property);
    return found != values.end() ? found->second : Vector4(0);
}

std::shared_ptr<Material> Material::Find(std::string_view name)
{
    static const auto all = []
    {
        std::map<std::string, std::shared_ptr<Material>, std::less<>> materials;
        std::vector<MaterialRow> rows;
        ReadTable("tables/materials.json", rows);
        for (const MaterialRow& row : rows)
        {
            Material& made = *(materials[row.name] = std::make_shared<Material>());
            made.name = row.name;
            made.shader = row.shader;
            made.color = row.color;
            made.accent = row.accent;
            made.accent2 = row.accent2;
            made.cover = row.cover;
            made.alpha = row.alpha;
            made.glow = row.glow;
        }
        return materials;
    }();
    const auto found = all.find(name);
    return found != all.end() ? found->second : nullptr;
}

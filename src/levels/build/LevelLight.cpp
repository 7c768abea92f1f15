#include "levels/build/LevelLight.h"

namespace
{
constexpr float CellSize = 8;

int Cell(float metres)
{
    return int(std::floor(metres / CellSize));
}
} // namespace

void LevelLight::Add(const Lamp& lamp)
{
    for (int x = Cell(lamp.at.x - lamp.radius); x <= Cell(lamp.at.x + lamp.radius); ++x)
        for (int z = Cell(lamp.at.z - lamp.radius); z <= Cell(lamp.at.z + lamp.radius); ++z)
            cells[{x, z}].push_back(lamp);
}

void LevelLight::Shine(Face& face) const
{
    if (face.ownLight >= 1)
        return;
    const Vector3 normal = face.Normal();
    // Ambient light, and half of the sunlight, as if half of the face was in shadow.
    const Vector3 other = Lerp(theme.ground, theme.sky, 0.5f + 0.5f * normal.y) +
                          theme.sun * std::max(0.f, Dot(normal, theme.toSun)) * 0.5f;
    for (std::size_t i = 0; i < face.corners.size(); ++i)
    {
        const Vector3 at = face.corners[i];
        const auto cell = cells.find({Cell(at.x), Cell(at.z)});
        if (cell == cells.end())
            continue;
        Vector3 light{0, 0, 0};
        for (const Lamp& lamp : cell->second)
        {
            const Vector3 to = lamp.at - at;
            const float near = 1 - Length(to) / lamp.radius;
            if (near > 0)
                light += Vector3(lamp.color.r, lamp.color.g, lamp.color.b) *
                         (near * near * (0.3f + 0.7f * std::max(0.f, Dot(normal, Normalized(to)))) * lamp.power);
        }
        light *= theme.glow;
        const float brightest = std::min(1.f, std::max({light.r, light.g, light.b}));
        if (brightest < 0.004f)
            continue;
        if (face.tints.empty())
            face.tints.assign(face.corners.size(), {1, 1, 1, 0});
        // A vertex can only add white light. Its colour is tinted as well, so that the result has the colour of the
        // lamps.
        const Vector3 share = (other + light) / (other + Vector3(brightest));
        Color& tint = face.tints[i];
        tint = {tint.r * share.r, tint.g * share.g, tint.b * share.b, tint.a + brightest};
    }
}

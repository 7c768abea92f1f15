#include "Sun.h"
#include "engine/core/Object.h"
#include "engine/core/Templates.h"

namespace
{
struct ThemeRow
{
    std::string name;
    Vector3 toSun{0, 1, 0};
    Color sun, sky, ground, fog, background, dust{1, 1, 1};
    float sunPower = 1, skyPower = 0.5f, groundPower = 0.5f, ownLight = 0, glow = 1;
    float fogFrom = 50, fogTo = 100;
    float contrast = 1, pivot = 0.5f, saturation = 1, edge = 0;
    Vector3 shadows{0, 0, 0}, lights{1, 1, 1};
};
}
DESCRIBE_RECORD(ThemeRow, name, toSun, sun, sky, ground, fog, background, dust, sunPower, skyPower, groundPower,
                ownLight, glow, fogFrom, fogTo, contrast, pivot, saturation, edge, shadows, lights);

static std::map<std::string, Theme, std::less<>> ReadThemes()
{
    std::map<std::string, Theme, std::less<>> themes;
    std::vector<ThemeRow> rows;
    ReadTable("tables/themes.json", rows);
    for (const ThemeRow& row : rows)
        themes[row.name] = {.toSun = Normalized(row.toSun),
                            .sun = Rgb(row.sun) * row.sunPower,
                            .sky = Rgb(row.sky) * row.skyPower,
                            .ground = Rgb(row.ground) * row.groundPower,
                            .ownLight = row.ownLight,
                            .fog = row.fog,
                            .fogFrom = row.fogFrom,
                            .fogTo = row.fogTo,
                            .glow = row.glow,
                            .background = row.background,
                            .dust = row.dust,
                            .grading = {row.contrast, row.pivot, row.saturation, row.shadows, row.lights, row.edge}};
    return themes;
}

static const std::map<std::string, Theme, std::less<>>& Themes()
{
    static const auto themes = ReadThemes();
    return themes;
}

const Theme* FindTheme(std::string_view name)
{
    if (const auto found = Themes().find(name); found != Themes().end())
        return &found->second;
    LogError("there is no theme \"", name, "\"", Instead(name, ThemeNames()));
    return nullptr;
}

std::vector<std::string_view> ThemeNames()
{
    std::vector<std::string_view> names;
    for (const auto& [name, theme] : Themes())
        names.push_back(name);
    return names;
}

static std::vector<Sun*>& Shining()
{
    static std::vector<Sun*> shining;
    return shining;
}

void Sun::OnCreated()
{
    if (theme.empty())
        return;
    if (const Theme* found = FindTheme(theme))
        Owner().SetRotation(LookAlong(-found->toSun));
}

void Sun::OnEnabled()
{
    Shining().push_back(this);
}
void Sun::OnDisabled()
{
    std::erase(Shining(), this);
}

const Theme& Sun::Now()
{
    static Theme now;
    now = {};
    if (Shining().empty())
        return now;
    const Sun& sun = *Shining().back();
    if (!sun.theme.empty())
        if (const Theme* found = FindTheme(sun.theme))
            now = *found;
    now.toSun = -sun.Owner().Forward();
    if (sun.color.a > 0)
        now.sun = Rgb(sun.color);
    now.sun *= sun.intensity;
    return now;
}

DESCRIBE(Sun, Component, theme, color, intensity);

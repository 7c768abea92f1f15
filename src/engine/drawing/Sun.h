#pragma once
#include "engine/core/Component.h"
#include "engine/drawing/Theme.h"

// Gives a place its light, fog and colors, from a theme in data/tables/themes.json. The sun that was enabled last is
// active.
class Sun : public Component
{
public:
    std::string theme;       // name of a theme, which also sets the direction of the object
    Color color{1, 1, 1, 0}; // transparent: the theme's
    float intensity = 1;     // relative to the theme's

    // Returns the theme of the active sun, with its color, intensity and direction. Without a sun: the default theme.
    static const Theme& Now();

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
};

const Theme* FindTheme(std::string_view name); // null and logged if there is no such theme
std::vector<std::string_view> ThemeNames();

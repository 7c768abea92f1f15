#pragma once
#include "engine/core/Component.h"
#include "engine/drawing/Theme.h"

// The light, air and mood of a place, from a list in data/tables/themes.json. The last one that was switched on holds.
class Sun : public Component
{
public:
    std::string theme;       // turns the object, so that its forward direction is where the light falls
    Color color{1, 1, 1, 0}; // clear: the theme's
    float intensity = 1;     // share of the theme's

    static const Theme& Now(); // with the color, intensity and direction of the sun that holds

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
};

const Theme* FindTheme(std::string_view name); // logged, and none, if nobody wrote it
std::vector<std::string_view> ThemeNames();

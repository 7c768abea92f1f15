#pragma once
#include "engine/interface/OverObject.h"

class CarScript;
class HP_bar;
class Text;

// Name tag above a car, with the health bar below. Destroyed with the car. Where tags overlap, only the most important
// is shown: the player's own, then those with an icon, such as the leader's. Other drivers' tags are hidden where they
// would cover the player's car.
class TitleScript : public OverObject
{
public:
    // Adds a tag to the HUD. Can return null, for example without a HUD.
    static TitleScript* Over(CarScript& car, const std::string& name, const Color& color);

    Ref<Text> text;
    Ref<HP_bar> health;

private:
    void OnFrame() override;
    bool HasName() const;
    Rect Area() const; // in pixels
    bool GivesWay() const;
    static constexpr int Mine = 2;
    int rank = 0; // where tags overlap, the highest is shown
    bool isShown = true;
};

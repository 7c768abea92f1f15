#pragma once
#include "engine/interface/OverObject.h"

class CarScript;
class HP_bar;
class Text;

// A driver's name over the car, upright whatever the car does, and its health below. It ends with the car. Those that
// would lie over each other give way: the player's own stays, then the leader's. None covers the player's car.
class TitleScript : public OverObject
{
public:
    // On the running round's interface; none without one.
    static TitleScript* Over(CarScript& car, const std::string& name, const Color& color);

    Ref<Text> text;
    Ref<HP_bar> health;

private:
    void OnFrame() override;
    bool HasName() const;
    Rect Area() const; // in pixels
    bool GivesWay() const;
    static constexpr int Mine = 2;
    int rank = 0; // higher ones stay
    bool isShown = true;
};

#pragma once
#include "engine/interface/Graphic.h"

// Confetti that falls once each time its object is activated, even while time is paused.
class Confetti : public Graphic
{
public:
    int count = 110;
    float seconds = 2; // until the last scrap has fallen
    std::vector<Color> colors;
    void Draw(Painter& paint, const Rect& r) const override;

private:
    void OnEnabled() override;
    double began = 0;
};

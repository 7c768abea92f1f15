#pragma once
#include "engine/interface/Graphic.h"

// Confetti for a great moment. Falls once whenever it is shown, in real time.
class Confetti : public Graphic
{
public:
    int count = 110;
    float seconds = 2; // until the last ones are gone
    std::vector<Color> colors;
    void Draw(Painter& paint, const Rect& r) const override;

private:
    void OnEnabled() override;
    double began = 0;
};

#pragma once
#include "engine/interface/Graphic.h"

// Scraps of paper that rain down over a moment to be proud of. They fall in real time, and once.
class PaperScraps : public Graphic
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

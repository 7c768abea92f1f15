#pragma once
#include "engine/core/Component.h"

class Fade;
class Shape;

// The health over a car, in ten points. It is seen for a moment after each change.
class HP_bar : public Component
{
public:
    void SetHP(float share);
    static int GetVisiblePointsCount(float share); // who still lives has one
    bool IsShown() const;

    std::vector<Ref<Shape>> hpPoints;

private:
    void OnFrame() override;
    double end = 0; // of the moment
};

#pragma once
#include "engine/core/Component.h"

class Shape;

// The health over a car, in ten points. It is seen for a moment after each change.
class HP_bar : public Component
{
public:
    void SetHP(float share);
    void Hide() { change.Stop(); }
    static int GetVisiblePointsCount(float share); // who still lives has one
    bool IsShown() const { return change.IsRunning(); }

    Ref<Object> frontPointEtalon; // template of a point
    Ref<Object> backRend;         // the points lie on it; while it is off, they need no place either
    std::vector<Ref<Shape>> hpPoints;

private:
    void OnCreated() override { InitHPBar(); }
    void OnFrame() override;
    void InitHPBar();
    Routine ChangeValueAnimation();
    RoutineHandle change;
    float hp = 1;          // share
    float stepTime = 0.5f; // seconds: it is seen for two of them
};

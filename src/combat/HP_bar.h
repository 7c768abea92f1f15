#pragma once
#include "engine/core/Component.h"

class Shape;

// Health bar of ten points above a car. It appears for a moment after each change.
class HP_bar : public Component
{
public:
    void SetHP(float share);
    void Hide() { change.Stop(); }
    static int GetVisiblePointsCount(float share); // at least 1 while the car is alive
    bool IsShown() const { return change.IsRunning(); }

    Ref<Object> frontPointEtalon; // template
    Ref<Object> backRend;         // background and parent of the points; inactive while the bar is hidden
    std::vector<Ref<Shape>> hpPoints;

private:
    void OnCreated() override { InitHPBar(); }
    void OnFrame() override;
    void InitHPBar();
    Routine ChangeValueAnimation();
    RoutineHandle change;
    float hp = 1;          // 0 to 1
    float stepTime = 0.5f; // seconds; the bar stays visible for twice as long
};

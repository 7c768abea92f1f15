#pragma once
#include "engine/core/Component.h"

class Model;

// Ten points over a car, seen for a second after each change of its health.
class HP_bar : public Component
{
public:
    Ref<Object> frontPointEtalon; // one point; the others are made from it
    Ref<Model> backRend;

    void InitHPBar();
    void SetHP(float share);
    int GetVisiblePointsCount() const;
    void Remove(); // with its car

private:
    void OnStarted() override;
    void OnLateFrame() override; // faces the camera over a car that turns
    void Light(int count);
    Routine ChangeValueAnimation();

    std::vector<Ref<Model>> hpPoints;
    int nowShowed = 0;
    float hp = 1;
    RoutineHandle animation;
};

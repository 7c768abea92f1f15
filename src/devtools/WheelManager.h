#pragma once
#include "engine/core/Component.h"

class TestArea;
class UI_ParamItem;

// The weight of the driven car, and how its wheels grip. All is taken over at once; the grip then holds for every car
// of the game.
class WheelManager : public Component
{
public:
    void Save();

private:
    void OnCreated() override { KeepFirst(instance, this); }
    void OnEnabled() override;
    void Show(std::size_t row, const char* name, float& value, float step);
    static inline Ref<WheelManager> instance; // a second one would undo what this one does
    Ref<TestArea> controller;
    std::vector<Ref<UI_ParamItem>> paramSlots;
    float carMass = 0;           // kg
    float forward = 0, side = 0; // friction of the wheels; sideways where the car stands
};

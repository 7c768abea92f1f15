#pragma once
#include "engine/core/Component.h"

class TestArea;
class UI_ParamItem;

// Edits the mass of the driven car and the grip of its wheels. Save applies both. Note that the grip is changed for all
// cars.
class WheelManager : public Component
{
public:
    void Save();

private:
    void OnCreated() override { KeepFirst(instance, this); }
    void OnEnabled() override;
    void Show(std::size_t row, const char* name, float& value, float step);
    static inline Ref<WheelManager> instance; // the first one; later ones are destroyed
    Ref<TestArea> controller;
    std::vector<Ref<UI_ParamItem>> paramSlots;
    float carMass = 0;           // kg
    float forward = 0, side = 0; // wheel friction; `side` is the value at standstill
};

#pragma once
#include "engine/core/Component.h"

class Button;
class Rectangle;
class Shape;

// Page indicator of the campaign, with a dot for each cup. The current one is longer, and stays in the middle.
class UI_ContractsBotIndicator : public Component
{
public:
    void UpdateIndicatorsState(); // shows which cups are won, open and locked
    void SetCurrentItem(int cup);

private:
    static constexpr float delthaSize = 60; // units between dots
    Routine Glide(float targetPosition);
    Ref<Object> itemPrefab;
    std::vector<Ref<Shape>> items;
    Ref<Rectangle> contentPanel;
    Ref<Button> prevBtn, nextBtn;
    RoutineHandle lerpPos;
};

#pragma once
#include "engine/core/Component.h"

class Button;
class Rectangle;
class Shape;

// A dot for each cup below the campaign's pages; the open page's is the long one, and stays in the middle.
class UI_ContractsBotIndicator : public Component
{
public:
    void UpdateIndicatorsState(); // which cups are won, open and locked
    void SetCurrentItem(int cup);

private:
    static constexpr float delthaSize = 60; // units from dot to dot
    Routine Glide(float targetPosition);
    Ref<Object> itemPrefab;
    std::vector<Ref<Shape>> items;
    Ref<Rectangle> contentPanel;
    Ref<Button> prevBtn, nextBtn;
    RoutineHandle lerpPos;
};

#pragma once
#include "engine/core/Component.h"

class Button;

// A bar of tabs: the open one is the one that can't be pressed.
class UI_RadioButtonTopPanel : public Component
{
public:
    const std::vector<Ref<Button>>& buttonsArray();
    void SetActiveButton(int index); // their number: none is open

private:
    void OnCreated() override { buttonsArray(); }
    std::vector<Ref<Button>> buttons; // in order
};

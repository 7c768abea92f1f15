#pragma once
#include "engine/core/Component.h"

class Button;

// Bar of tabs. The open tab is the one that can't be pressed.
class UI_RadioButtonTopPanel : public Component
{
public:
    const std::vector<Ref<Button>>& buttonsArray();
    void SetActiveButton(int index); // if index is the number of tabs, no tab is open

private:
    void OnCreated() override { buttonsArray(); }
    std::vector<Ref<Button>> buttons;
};

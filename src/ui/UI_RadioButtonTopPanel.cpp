#include "ui/UI_RadioButtonTopPanel.h"

#include "engine/interface/Widgets.h"

const std::vector<Ref<Button>>& UI_RadioButtonTopPanel::buttonsArray()
{
    if (buttons.empty())
        for (const Object* tab : Owner().Children())
            if (Button* button = tab->Get<Button>())
                buttons.emplace_back(button);
    return buttons;
}

void UI_RadioButtonTopPanel::SetActiveButton(int index)
{
    const int count = int(buttonsArray().size()), open = std::clamp(index, 0, count);
    for (int i = 0; i < count; ++i)
        buttons[std::size_t(i)]->interactable = i != open;
}

DESCRIBE(UI_RadioButtonTopPanel, Component);

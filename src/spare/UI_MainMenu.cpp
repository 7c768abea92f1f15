#include "spare/UI_MainMenu.h"

#include "engine/core/Templates.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"

void UI_ContextMenuButton::InitButton(ContextButtonSet data)
{
    title->SetText(data.text);
    title->icon = data.sprite;
    button->onTap.Add(this, std::move(data.action));
}

void UI_MainMenu::OnCreated()
{
    if (KeepFirst(instance, this))
        Owner().MakePersistent();
}

void UI_MainMenu::RegisterWindow(IContextMenuWindow& window)
{
    const auto [entry, isNew] = aliveContextButtons.try_emplace(&window);
    for (int i = 0; isNew && i < window.MenuBtnsCount(); ++i)
    {
        Object& made = Copy(*contextButtonPrefab, contextButtonsSet.Get(), /*active*/ false);
        made.Get<UI_ContextMenuButton>()->InitButton(window.GetSet(i));
        entry->second.emplace_back(made);
    }
}

void UI_MainMenu::UnregisterWindow(IContextMenuWindow& window)
{
    if (currentActiveWindow == &window)
        currentActiveWindow = nullptr;
    if (const auto buttons = aliveContextButtons.extract(&window))
        for (const Ref<Object>& button : buttons.mapped())
            if (button)
                button->Destroy();
}

void UI_MainMenu::SetWindowActive(IContextMenuWindow* window)
{
    if (window == currentActiveWindow)
        return;
    ShowButtons(false);
    currentActiveWindow = window;
    if (!window)
        return;
    RegisterWindow(*window);
    ShowButtons(true);
}

void UI_MainMenu::ShowButtons(bool shown)
{
    if (currentActiveWindow)
        for (const Ref<Object>& button : aliveContextButtons.at(currentActiveWindow))
            button->SetActive(shown);
}

DESCRIBE(UI_ContextMenuButton, Component, title, button);
DESCRIBE(UI_MainMenu, Component, contextButtonPrefab, contextButtonsSet);

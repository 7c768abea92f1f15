#pragma once
// Buttons that a window offers beside its own. Each window that is known has its set, and the active one's can be seen.
#include "engine/core/Component.h"
#include <functional>
#include <map>
#include <string>

class Button;
class Text;

struct ContextButtonSet
{
    std::string sprite, text;
    std::function<void()> action;
};

class IContextMenuWindow
{
public:
    virtual ~IContextMenuWindow() = default;
    virtual int MenuBtnsCount() const = 0;
    virtual ContextButtonSet GetSet(int index) = 0;
};

class UI_ContextMenuButton : public Component
{
public:
    void InitButton(ContextButtonSet data);

private:
    Ref<Text> title; // with the icon
    Ref<Button> button;
};

class UI_MainMenu : public Component
{
public:
    static inline Ref<UI_MainMenu> instance; // the first one, for the whole run
    void RegisterWindow(IContextMenuWindow& window);
    void UnregisterWindow(IContextMenuWindow& window);
    void SetWindowActive(IContextMenuWindow* window); // none: no buttons

private:
    void OnCreated() override;
    void ShowButtons(bool shown);
    Ref<Object> contextButtonPrefab, contextButtonsSet; // the latter holds them
    std::map<IContextMenuWindow*, std::vector<Ref<Object>>> aliveContextButtons;
    IContextMenuWindow* currentActiveWindow = nullptr;
};

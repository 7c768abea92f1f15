#pragma once
// Context buttons. Each registered window provides a set, and those of the active window are visible.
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
    Ref<Text> title;
    Ref<Button> button;
};

class UI_MainMenu : public Component
{
public:
    static inline Ref<UI_MainMenu> instance; // the first instance, which survives scene loads
    void RegisterWindow(IContextMenuWindow& window);
    void UnregisterWindow(IContextMenuWindow& window);
    void SetWindowActive(IContextMenuWindow* window); // null: no buttons

private:
    void OnCreated() override;
    void ShowButtons(bool shown);
    Ref<Object> contextButtonPrefab, contextButtonsSet; // template of a button, parent of the copies
    std::map<IContextMenuWindow*, std::vector<Ref<Object>>> aliveContextButtons;
    IContextMenuWindow* currentActiveWindow = nullptr;
};

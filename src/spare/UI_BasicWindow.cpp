#include "spare/UI_BasicWindow.h"

void UI_HyerarchyWindow::OnCreated()
{
    for (const WindowChild& child : initChildren)
    {
        if (!child.window || !child.parent)
            continue;
        auto* window = Copy(*child.window, child.parent.Get()).Get<UI_HyerarchyWindow>();
        if (!window)
            continue;
        window->parent = this;
        children.emplace_back(window);
    }
}

DESCRIBE_RECORD(WindowChild, window, parent);
DESCRIBE(UI_BasicWindow, Component, Show, Hide);
DESCRIBE(UI_HyerarchyWindow, UI_BasicWindow, initChildren);

#pragma once
#include "engine/core/Component.h"

class UI_BasicWindow : public Component
{
public:
    virtual void Show() { Owner().SetActive(true); }
    virtual void Hide() { Owner().SetActive(false); }
};

struct WindowChild
{
    Ref<Object> window; // a template
    Ref<Object> parent;
};

// Window that creates child windows from templates. Hide does nothing.
class UI_HyerarchyWindow : public UI_BasicWindow
{
public:
    void Hide() override {}
    Ref<UI_HyerarchyWindow> parent;
    std::vector<Ref<UI_HyerarchyWindow>> children;

protected:
    void OnCreated() override;

private:
    std::vector<WindowChild> initChildren;
};

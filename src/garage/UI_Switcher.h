#pragma once
#include "engine/core/Component.h"
#include "vehicle/CarServices.h"
#include <string>

class Rectangle;
class Text;

// Selects one of several values, with an arrow on each side.
class UI_Switcher : public Component
{
public:
    std::vector<std::string> avaibleValues; // text keys; languages use their own names
    int currentValue() const { return _currentValue; }
    void SetCurrentValue(int value);
    virtual void Next() { Step(1); }
    virtual void Prev() { Step(-1); }

protected:
    Ref<Text> text;

private:
    void Step(int way);
    bool localizer = false, isQuality = false; // what it switches: the language or the graphics quality
    int _currentValue = 0;
};

// Selects the control scheme, and shows where the thumbs go.
class UI_SwitcherController : public UI_Switcher
{
public:
    using ControlType = CarServices::ControlType;
    void Next() override;
    void Prev() override;
    void SetControlType(ControlType type);
    void SetFlipControl(bool isFlipControl);

private:
    std::vector<Ref<Object>> controlIcons; // indexed by ControlType
    Ref<Rectangle> controlPanel, abilitys;
    Ref<Text> about;
    Ref<Object> forceToggleAutoMoveing; // covers the toggle for the automatic throttle while that is always on
};

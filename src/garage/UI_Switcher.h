#pragma once
#include "engine/core/Component.h"
#include "vehicle/CarNeighbours.h"
#include <string>

class Rectangle;
class Text;

// One of several values, with an arrow to each side.
class UI_Switcher : public Component
{
public:
    std::vector<std::string> avaibleValues; // keys of texts; languages have their own names
    int currentValue() const { return _currentValue; }
    void SetCurrentValue(int value);
    virtual void Next() { Step(1); }
    virtual void Prev() { Step(-1); }

protected:
    Ref<Text> text;

private:
    void Step(int way);
    bool localizer = false, isQuality = false; // what it switches
    int _currentValue = 0;
};

// The ways to steer, with a picture of where the thumbs go.
class UI_SwitcherController : public UI_Switcher
{
public:
    using ControlType = CarNeighbours::ControlType;
    void Next() override;
    void Prev() override;
    void SetControlType(ControlType type);
    void SetFlipControl(bool isFlipControl);

private:
    std::vector<Ref<Object>> controlIcons; // by type
    Ref<Rectangle> controlPanel, abilitys;
    Ref<Text> about;
    Ref<Object> forceToggleAutoMoveing; // lies over a switch that has no say now
};

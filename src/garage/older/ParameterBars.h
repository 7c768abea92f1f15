#pragma once
// Bars of the older garage's cards.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Image;
class Rectangle;
class Text;

// Goes from an old value to a new one within half a second.
class UI_parameterBar : public Component
{
public:
    virtual void SetValues(int curValue, int wasValue, int maxValue, int labelValue);
    bool isEndedAnimation() const { return !isPending && !animationRoutine.IsRunning(); }

private:
    void OnFrame() override;
    void OnDisabled() override;
    Routine ChangeValue();
    void Draw(bool isMoving);
    void ShowFills(bool isMoving);
    float Width(float value) const; // units
    bool addFromStart = true; // the moving part is drawn from the bar's start; otherwise from the end of the old value
    bool changeEffect = true;
    Ref<Image> lineAdd, lineRemove, lineNoChange; // any may be missing
    Ref<Text> mainValueText, delthaValueText;
    int _wasValue = 0, _curValue = 0, _maxValue = 1, _labelValue = 0;
    float state = 0; // of the way
    bool isPending = false;
    RoutineHandle animationRoutine;

protected:
    Ref<Rectangle> lineBack; // as wide as the greatest value
};

// Small values are easier to tell apart.
class UI_parameterBarSqrtScaled : public UI_parameterBar
{
public:
    static int SQRTvalue(int value, int maxValue);
    void SetValues(int curValue, int wasValue, int maxValue, int labelValue) override;

protected:
    bool isUseSQRTscale = true;
};

class UI_parameterBarUpgrade : public UI_parameterBarSqrtScaled
{
public:
    void SetUpgradeValues(int was, int will, int maxUpgrade, int max, int lavelVal);

private:
    Ref<Rectangle> maxUpgradeBar; // how far upgrades can lead
};

// A row of segments.
class UI_parameterDiscret : public Component
{
public:
    void BuildThis();
    void SetValue(int value); // so many are lit

private:
    void OnCreated() override { BuildThis(); }
    void OnFrame() override;
    int count = 17;
    float space = 4;
    Ref<Rectangle> sizesBounds; // where they stand
    std::vector<Ref<Image>> points;
    Ref<Image> animImage; // pulses; may be missing
    float val = 0;        // of its second
};

#pragma once
// Bars that show the stats of items in the right panel of the older garage.
#include "engine/core/Component.h"

class Image;
class Rectangle;
class Text;

// Fills from an old value to a new one in half a second.
class UI_parameterBar : public Component
{
public:
    virtual void SetValues(int curValue, int wasValue, int maxValue, int labelValue);

protected:
    static void Place(Rectangle& fill, int from, int to, int maxValue); // stretches `fill` between two values

private:
    void OnFrame() override;
    void Draw();
    // true: the animated part starts at the start of the bar. false: it starts at the old value, which stays visible.
    bool addFromStart = true;
    bool changeEffect = true;
    Ref<Rectangle> lineAdd, lineRemove, lineNoChange;
    Ref<Text> mainValueText, delthaValueText; // may be null
    int _wasValue = 0, _curValue = 0, _maxValue = 1;
    float state = 1; // progress of the animation, 0 to 1
};

// Uses a square root scale, on which small values are easier to tell apart.
class UI_parameterBarSqrtScaled : public UI_parameterBar // not used in any scene
{
public:
    static int SQRTvalue(int value, int maxValue);
    void SetValues(int curValue, int wasValue, int maxValue, int labelValue) override;

protected:
    bool isUseSQRTscale = true;
};

class UI_parameterBarUpgrade : public UI_parameterBarSqrtScaled // not used in any scene
{
public:
    void SetUpgradeValues(int was, int will, int maxUpgrade, int max, int lavelVal);

private:
    Ref<Rectangle> maxUpgradeBar; // the highest value that upgrades can reach
};

// A row of segments. A Row on the same object positions them.
class UI_parameterDiscret : public Component
{
public:
    int count = 17;
    void BuildThis();
    void SetValue(int value); // number of lit segments

private:
    void OnCreated() override { BuildThis(); }
    void OnFrame() override;
    std::vector<Ref<Image>> points;
    Ref<Image> animImage; // pulses; may be null
    float val = 0;        // progress of the pulse, 0 to 1
};

#pragma once
// Bars of the older garage's cards.
#include "engine/core/Component.h"

class Image;
class Rectangle;
class Text;

// Goes from an old value to a new one within half a second.
class UI_parameterBar : public Component
{
public:
    virtual void SetValues(int curValue, int wasValue, int maxValue, int labelValue);

protected:
    static void Place(Rectangle& fill, int from, int to, int maxValue); // all fills lie on the same track

private:
    void OnFrame() override;
    void Draw();
    // The moving part is drawn from the bar's start; otherwise the old value stays, and it begins there.
    bool addFromStart = true;
    bool changeEffect = true;
    Ref<Rectangle> lineAdd, lineRemove, lineNoChange;
    Ref<Text> mainValueText, delthaValueText; // may be missing
    int _wasValue = 0, _curValue = 0, _maxValue = 1;
    float state = 1; // of the way from one to the other
};

// Small values are easier to tell apart.
class UI_parameterBarSqrtScaled : public UI_parameterBar // placed by nobody
{
public:
    static int SQRTvalue(int value, int maxValue);
    void SetValues(int curValue, int wasValue, int maxValue, int labelValue) override;

protected:
    bool isUseSQRTscale = true;
};

class UI_parameterBarUpgrade : public UI_parameterBarSqrtScaled // placed by nobody
{
public:
    void SetUpgradeValues(int was, int will, int maxUpgrade, int max, int lavelVal);

private:
    Ref<Rectangle> maxUpgradeBar; // how far upgrades can lead
};

// A row of segments; a Row beside it gives them their places.
class UI_parameterDiscret : public Component
{
public:
    int count = 17;
    void BuildThis();
    void SetValue(int value); // so many are lit

private:
    void OnCreated() override { BuildThis(); }
    void OnFrame() override;
    std::vector<Ref<Image>> points;
    Ref<Image> animImage; // pulses; may be missing
    float val = 0;        // of its second
};

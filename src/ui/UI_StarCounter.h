#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Image;
class Particles;
class Text;

class UI_StarOne : public Component
{
public:
    bool isOn() const { return _isOn; }
    void SetIsOn(bool on);           // also activates the object
    void SetOnAnimated(float delay); // seconds; stars that are on stay as they are
    void PostDelay();

protected:
    virtual void ApplyStarState() {}
    virtual void AppearAnimation() {}

private:
    Routine WaitAndAppear(float delay);
    bool _isOn = false;
};

class UI_StarOneColoredSprite : public UI_StarOne
{
public:
    Ref<Image> thisImage;
    Color colorOn = Color::Hex(0xF7BB31), colorOff = Color::Hex(0x424242);
    Ref<Particles> withParticles;

private:
    void ApplyStarState() override;
    void AppearAnimation() override; // plays the particles, and the clip on the same object
};

// Row of stars. New ones light up one after another, the first after `delay` seconds.
class UI_StarCounter : public Component
{
public:
    std::vector<Ref<UI_StarOne>> stars;
    std::vector<Ref<Text>> missionsTxt;
    void SetStars(int nowCount, int maxCount) { SetStars(nowCount, nowCount, maxCount, 0); }
    void SetStars(int wasCount, int nowCount, int maxCount, float delay);
    void SetTasks(const std::vector<std::string>& tasksTexts);
};

// Number of stars, such as "7/11", which counts up after `delay` seconds.
class UI_StarCounterText : public Component
{
public:
    Ref<Text> textVal;
    void SetStars(int nowCount, int maxCount) { SetStars(nowCount, nowCount, maxCount, 0); }
    void SetStars(int wasCount, int nowCount, int maxCount, float delay);

private:
    void Show(int count, int maxCount);
    Routine CountUp(int wasCount, int nowCount, int maxCount, float delay);
};

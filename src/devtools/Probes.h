#pragma once
// Small probes of the machine that the game runs on, and of what it shows.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <limits>

class AnimationPlayer;
class Model;
class Text;

class BenckmarkScript : public Component // times many frames in a row
{
public:
    int framesCount = 5000;

private:
    void OnStarted() override;
    Routine Measure();
    float allFramesTime = 0, biggest = -1, smallest = std::numeric_limits<float>::max(); // seconds
    std::string answer;
    Ref<Text> label; // shows it
};

class DPIInfoGrabber : public Component // how dense the screen is, and by how much an interface should grow on it
{
public:
    static float Multipler(); // to be as large as on a screen 3.3 inches high

private:
    void OnStarted() override;
    Ref<Object> withLimit, nonLimit;
};

class JosticInputsCheck : public Component // tells what a gamepad sends
{
private:
    void OnFrame() override;
};

class KeyToPlayAnim : public Component // with Q
{
private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<AnimationPlayer> anim;
};

// Drags in the lower half of the screen turn the light, in the upper half the model.
class LightTest : public Component
{
public:
    void ShadowSwitch();
    void MaterialSwitch();
    void ChangeColorCorrection();

private:
    void OnFrame() override;
    Ref<Object> light;
    Ref<Model> targetObject;
    std::vector<std::string> materials;
    int curMat = -1;
};

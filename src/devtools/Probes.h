#pragma once
// Small tools to measure and test the device, its input and the rendering.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <limits>

class AnimationPlayer;
class Model;
class Text;

// Measures the average, longest and shortest frame time.
class BenckmarkScript : public Component
{
public:
    int framesCount = 5000;

private:
    void OnStarted() override;
    Routine Measure();
    float allFramesTime = 0, biggest = -1, smallest = std::numeric_limits<float>::max(); // seconds
    std::string answer;
    Ref<Text> label;
};

// Shows the pixel density of the screen and the matching interface scale.
class DPIInfoGrabber : public Component
{
public:
    static float Multipler(); // makes the interface as large as on a 3.3 inch high screen

private:
    void OnStarted() override;
    Ref<Object> withLimit, nonLimit;
};

// Logs the input of gamepads.
class JosticInputsCheck : public Component
{
private:
    void OnFrame() override;
};

// Plays the animation of this object when Q is pressed. Not used in any scene.
class KeyToPlayAnim : public Component
{
private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<AnimationPlayer> anim;
};

// Dragging in the lower half of the screen rotates the light, in the upper half the model.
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

#include "devtools/Probes.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/drawing/Model.h"
#include "engine/input/Input.h"
#include "engine/interface/Text.h"

// ------------------------------------------------------------------------------------------------------------ measures
void BenckmarkScript::OnStarted()
{
    StartRoutine(Measure());
}

Routine BenckmarkScript::Measure()
{
    co_yield Seconds(1);
    for (int i = 0; i < framesCount; ++i)
    {
        const float time = Clock::UnscaledFrameTime();
        allFramesTime += time;
        biggest = std::max(biggest, time);
        smallest = std::min(smallest, time);
        co_yield NextFrame();
    }
    allFramesTime /= float(framesCount);
    answer = Join("mid: ", allFramesTime, "  bigest: ", biggest, "  smallest: ", smallest, " FPS: ", 1 / allFramesTime);
    LogInfo(answer);
    if (label)
        label->SetText(answer);
}

float DPIInfoGrabber::Multipler()
{
    constexpr float wanted = 3.3f; // inches
    return wanted * Screen::Density() / float(std::min(Screen::width, Screen::height));
}

void DPIInfoGrabber::OnStarted()
{
    const int side = std::min(Screen::width, Screen::height);
    const float inches = float(side) / Screen::Density();
    Owner().Get<Text>()->SetText(Join("Dedive Data\nWidth\t", Screen::width, "\nHeight\t", Screen::height, "\nMin size",
                                      side, "\nDPI final\t", Screen::Density(), "\nDevice screen height\t", inches,
                                      " inch\nDevice screen height\t", inches * 2.54f,
                                      " sm\nNeed Size\t3.3 inch\nNeed multipler\t", Multipler()));
    nonLimit->SetLocalScale(Vector3(Multipler()));
    withLimit->SetLocalScale(Vector3(std::min(1.f, Multipler())));
}

// -------------------------------------------------------------------------------------------------------------- inputs
void JosticInputsCheck::OnFrame()
{
    for (int i = 0; i < 20; ++i)
        if (Input::IsHeld(Input::PadButton(i)))
            LogInfo("joystick 1 button ", i, "!!");
    const Vector2 stick(Input::GetAxis(Axis::Horizontal), Input::GetAxis(Axis::Vertical));
    if (stick != Vector2(0))
        LogInfo(stick.x, ", ", stick.y);
}

void KeyToPlayAnim::OnStarted()
{
    anim = Owner().Get<AnimationPlayer>();
}

void KeyToPlayAnim::OnFrame()
{
    if (anim && Input::WentDown(Key::Q))
        anim->Play();
}

// --------------------------------------------------------------------------------------------------------------- light
void LightTest::OnFrame()
{
    for (const Touch& touch : Input::Touches())
        if (touch.IsDown() && touch.moved.x != 0)
        {
            Object& turned = touch.position.y > float(Screen::height / 2) ? targetObject->Owner() : *light;
            turned.SetRotation(FromEuler(0, touch.moved.x, 0) * turned.Rotation());
        }
}

void LightTest::ShadowSwitch()
{
    targetObject->castsShadow = !targetObject->castsShadow;
}

void LightTest::ChangeColorCorrection()
{
    for (ColorGrading* colors : World::FindAll<ColorGrading>())
        colors->SetOn(!colors->IsOn());
}

void LightTest::MaterialSwitch()
{
    if (!materials.empty())
        targetObject->material = materials[std::size_t(++curMat) % materials.size()];
}

DESCRIBE(BenckmarkScript, Component, framesCount, label);
DESCRIBE(DPIInfoGrabber, Component, withLimit, nonLimit);
DESCRIBE(JosticInputsCheck, Component);
DESCRIBE(KeyToPlayAnim, Component);
DESCRIBE(LightTest, Component, light, targetObject, materials, ShadowSwitch, MaterialSwitch, ChangeColorCorrection);

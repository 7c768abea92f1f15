#include "devtools/Probes.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/drawing/Model.h"
#include "engine/input/Input.h"
#include "engine/interface/Text.h"

// ------------------------------------------------------------------------------------------------------------- measures
void BenckmarkScript::OnStarted()
{
    StartRoutine(Measure());
}

Routine BenckmarkScript::Measure()
{
    co_yield Seconds(1);
    float all = 0, biggest = -1, smallest = std::numeric_limits<float>::max();
    for (int i = 0; i < framesCount; ++i)
    {
        const float time = Clock::UnscaledFrameTime();
        all += time;
        biggest = std::max(biggest, time);
        smallest = std::min(smallest, time);
        co_yield NextFrame();
    }
    const float mid = all / float(framesCount);
    const std::string told = Join("mid: ", mid, "  bigest: ", biggest, "  smallest: ", smallest, " FPS: ", 1 / mid);
    LogInfo(told);
    if (answer)
        answer->SetText(told);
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
    Owner().Get<Text>()->SetText(Join("Dedive Data\nWidth ", Screen::width, "\nHeight ", Screen::height, "\nMin size ",
                                      side, "\nDPI final ", Screen::Density(), "\nDevice screen height ", inches,
                                      " inch\nDevice screen height ", inches * 2.54f,
                                      " sm\nNeed Size 3.3 inch\nNeed multipler ", Multipler()));
    nonLimit->SetLocalScale(Vector3(Multipler()));
    withLimit->SetLocalScale(Vector3(std::min(1.f, Multipler())));
}

// --------------------------------------------------------------------------------------------------------------- inputs
void JosticInputsCheck::OnFrame()
{
    for (int i = 0; i < 20; ++i)
        if (Input::IsHeld(Input::PadButton(i)))
            LogInfo("joystick 1 button ", i, "!!");
    const Vector2 stick(Input::GetAxis(Axis::Horizontal), Input::GetAxis(Axis::Vertical));
    if (stick != Vector2(0))
        LogInfo(stick.x, ", ", stick.y);
}

void KeyToPlayAnim::OnFrame()
{
    if (AnimationPlayer* player = Owner().Get<AnimationPlayer>(); player && Input::WentDown(Key::Q))
        player->Play();
}

// ---------------------------------------------------------------------------------------------------------------- light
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

DESCRIBE(BenckmarkScript, Component, framesCount, answer);
DESCRIBE(DPIInfoGrabber, Component, withLimit, nonLimit);
DESCRIBE(JosticInputsCheck, Component);
DESCRIBE(KeyToPlayAnim, Component);
DESCRIBE(LightTest, Component, light, targetObject, materials, ShadowSwitch, MaterialSwitch, ChangeColorCorrection);

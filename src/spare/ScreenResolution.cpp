#include "spare/ScreenResolution.h"

#include "app/TextTools.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"
#include "engine/maths/Maths.h"

void ApplyFPS::OnStarted()
{
    Screen::targetFrameRate = 60;
    if (resolutionText)
        resolutionText->SetText(Join(Screen::width, " x ", Screen::height));
}

void ApplyFPS::OnFrame()
{
    time += Clock::UnscaledFrameTime();
    if (++frames < 10)
        return;
    const std::string text = "fps: " + WithDecimals(float(frames) / time, 2);
    for (const Ref<Text>& shown : {fpsText, fpsTextPro})
        if (shown)
            shown->SetText(text);
    frames = 0;
    time = 0;
}

void ApplyFPS::SwitchBloom()
{
    if (bloomComponent)
        bloomComponent->SetOn(!bloomComponent->IsOn());
}

void ScreenResolution::OnCreated()
{
    Screen::maxWorldLines = Truncate(screenScale * float(Screen::Lines()));
}

void UI_ResolutionManager::OnStarted()
{
    nativeWidth = Screen::width;
    nativeHeight = Screen::height;
    outputText->SetText(Join(nativeWidth, " x ", nativeHeight));
}

void UI_ResolutionManager::Set(int height)
{
    const int width = Truncate(float(height) / float(nativeHeight) * float(nativeWidth));
    Screen::maxWorldLines = std::min(width, height);
    outputText->SetText(Join(width, " x ", height));
}

DESCRIBE(ApplyFPS, Component, fpsText, fpsTextPro, resolutionText, bloomComponent, SwitchBloom);
DESCRIBE(ScreenResolution, Component, screenScale);
DESCRIBE(UI_ResolutionManager, Component, outputText, SetNative, Set720p, Set1080p);

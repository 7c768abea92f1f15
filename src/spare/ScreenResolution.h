#pragma once
// Developer tools that show the frame rate and change the resolution.
#include "engine/core/Component.h"

class Text;

class ApplyFPS : public Component
{
public:
    Ref<Text> fpsText, fpsTextPro, resolutionText; // may be null
    Ref<Component> bloomComponent;
    void SwitchBloom();

private:
    void OnStarted() override;
    void OnFrame() override;
    int frames = 0;
    float time = 0; // seconds
};

class ScreenResolution : public Component
{
public:
    float screenScale = 1;

private:
    void OnCreated() override;
};

class UI_ResolutionManager : public Component
{
public:
    Ref<Text> outputText;
    void SetNative() { Set(nativeHeight); }
    void Set720p() { Set(720); }
    void Set1080p() { Set(1080); }

private:
    void OnStarted() override;
    void Set(int height);
    int nativeWidth = 0, nativeHeight = 0;
};

#pragma once
// Tools of those who build the game: how fast it runs, and at which size.
#include "engine/core/Component.h"

class Text;

class ApplyFPS : public Component
{
public:
    Ref<Text> fpsText, fpsTextPro, resolutionText; // fpsTextPro: of a canvas in the world
    Ref<Component> bloomComponent;                 // an effect of the camera
    void SwitchBloom();

private:
    void OnStarted() override;
    void OnFrame() override;
    int frames = 0;
    float time = 0; // seconds, over those frames
};

class ScreenResolution : public Component // placed by nobody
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

#pragma once
#include "engine/core/Component.h"
#include <string>

class AnimationPlayer;

// The first thing that anybody sees: the logo, and then the start goes on behind the loading screen.
class VideoManager : public Component
{
public:
    bool isPlayVideo = true;
    Ref<AnimationPlayer> video;

private:
    void OnStarted() override;
    void OnFrame() override;
    Routine PlayVideo();
    bool finish = false;
    const std::string cacherSprite = "loading/logo"; // what stands on the screen when the start is loaded
};

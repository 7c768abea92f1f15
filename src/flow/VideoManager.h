#pragma once
#include "engine/core/Component.h"
#include <string>

class AnimationPlayer;

// Plays the logo when the game starts, then loads the startup screen.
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
    const std::string cacherSprite = "loading/logo"; // screenshot to show while the startup screen loads
};

#include "flow/VideoManager.h"

#include "app/AudioSystemManager.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/interface/Sprite.h"
#include "flow/GameCacher.h"
#include "flow/Preloader.h"

void VideoManager::OnStarted()
{
    GameCacher::ApplyLanguage();
    AudioSystemManager::InitAudio();
    Sprites::Expect("splash/Start");
    StartRoutine(PlayVideo());
}

Routine VideoManager::PlayVideo()
{
    if (isPlayVideo)
    {
        video->Play();
        while (video->IsPlaying())
            co_yield NextFrame();
        for (float waited = 0; waited < 0.2f; waited += Clock::UnscaledFrameTime())
            co_yield NextFrame();
    }
    else
        for (int frames = 0; frames < 2; ++frames)
            co_yield NextFrame();
    co_yield EndOfFrame();
    Sprites::SetToScreen(cacherSprite); // keeps the logo until the startup screen is loaded
    finish = true;
}

void VideoManager::OnFrame()
{
    if (std::exchange(finish, false))
        Preloader::LoadSceneWithSprite("GameCacher", Sprites::Exists(cacherSprite) ? cacherSprite : "");
}

DESCRIBE(VideoManager, Component, isPlayVideo, video);

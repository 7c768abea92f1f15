#include "rendering/TrailSoundManager.h"

#include "engine/core/Clock.h"
#include "engine/sound/AudioSource.h"
#include "profile/Library.h"

TrailSoundManager* TrailSoundManager::Instal(AudioSource* target)
{
    if (!target)
    {
        LogError("Target Source == null");
        return nullptr;
    }
    std::size_t layers = 1;
    for (const TrailPreset& preset : Library::instance().trailPresets)
        layers = std::max(layers, preset.driftSound.size());
    Object& object = target->Owner();
    TrailSoundManager& manager = object.Add<TrailSoundManager>();
    manager.sources.emplace_back(target);
    while (manager.sources.size() < layers)
        manager.sources.emplace_back(object.Add<AudioSource>()).Get()->group = target->group;
    for (const Ref<AudioSource>& source : manager.sources)
    {
        source->maxDistance = 40;
        source->loop = true;
        source->flat = source->playWhenShown = false;
        source->volume = 0;
    }
    return &manager;
}

void TrailSoundManager::Play(const TrailPreset* preset)
{
    if (!preset)
        return Stop();
    for (std::size_t i = 0; i < sources.size(); i++)
        if (i < preset->driftSound.size())
        {
            sources[i]->clip = preset->driftSound[i];
            sources[i]->Play();
        }
        else
            sources[i]->Stop();
    FadeTo(loudest);
}

void TrailSoundManager::Stop()
{
    FadeTo(0);
}

void TrailSoundManager::FadeTo(float volume)
{
    targetVolume = volume;
    if (Owner().IsActive() && !rout.IsRunning())
        rout = StartRoutine(Fade());
}

Routine TrailSoundManager::Fade()
{
    float volume = sources[0]->volume;
    while (volume != targetVolume)
    {
        co_yield NextFrame();
        volume = MoveTowards(volume, targetVolume, Clock::FrameTime() * soundChangeSpeed);
        for (const Ref<AudioSource>& source : sources)
            source->volume = volume;
    }
    if (volume == 0)
        for (const Ref<AudioSource>& source : sources)
            source->Stop();
}

DESCRIBE(TrailSoundManager, Component, soundChangeSpeed, loudest);

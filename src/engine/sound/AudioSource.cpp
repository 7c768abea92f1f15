#include "engine/sound/AudioSource.h"

#include "engine/core/World.h"

static std::vector<Ref<AudioSource>> followed; // sources that are playing; only these are updated

Voice AudioSource::Describe() const
{
    return {volume, pitch, loop, flat, Owner().Position(), maxDistance, group};
}

void AudioSource::Play()
{
    Mixer::Stop(voice);
    voice = IsRunning() ? Mixer::Play(clip, Describe()) : 0;
    if (voice)
        Follow();
}

void AudioSource::PlayOnce(std::string name)
{
    Voice once = Describe();
    once.loop = false;
    if (const VoiceId other = IsRunning() ? Mixer::Play(name, once) : 0)
    {
        others.push_back(other);
        Follow();
    }
}

void AudioSource::Follow()
{
    if (!std::exchange(isFollowed, true))
        followed.emplace_back(this);
}

void AudioSource::Stop()
{
    Mixer::Stop(std::exchange(voice, 0));
    for (const VoiceId other : others)
        Mixer::Stop(other);
    others.clear();
}

bool AudioSource::IsPlaying() const
{
    return Mixer::IsPlaying(voice);
}

void AudioSource::OnEnabled()
{
    if (playWhenShown)
        Play();
}

void AudioSource::OnDisabled()
{
    Stop();
}

// Returns false when all its sounds have ended.
bool AudioSource::Update()
{
    Voice now = Describe();
    Mixer::Change(voice, now);
    now.loop = false;
    std::erase_if(others, [](VoiceId other) { return !Mixer::IsPlaying(other); });
    for (const VoiceId other : others)
        Mixer::Change(other, now);
    isFollowed = !others.empty() || IsPlaying();
    return isFollowed;
}

void AudioSource::UpdateAll()
{
    std::erase_if(followed, [](const Ref<AudioSource>& source) { return !source || !source->Update(); });
    Mixer::Update(Clock::UnscaledFrameTime());
}

const bool AudioSource::joined = World::Join(Phase::LateFrame, &AudioSource::UpdateAll); // after everything has moved

DESCRIBE(AudioSource, Component, clip, volume, pitch, loop, flat, maxDistance, group, playWhenShown, Play, Stop,
         PlayOnce);

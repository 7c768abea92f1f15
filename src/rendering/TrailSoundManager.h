#pragma once
#include "engine/core/Component.h"

class AudioSource;
struct TrailPreset;

// The sound of a slide in several layers, one source for each; which clips they play is the ground's matter.
class TrailSoundManager : public Component
{
public:
    static TrailSoundManager* Instal(AudioSource* target); // beside it, with as many sources as any ground needs
    void Play(const TrailPreset* preset);                  // none: it ends
    void Stop();

    float soundChangeSpeed = 2; // volume, a second
    float loudest = 1;          // volume

private:
    void FadeTo(float volume);
    Routine Fade();
    std::vector<Ref<AudioSource>> sources;
    RoutineHandle rout;
    float targetVolume = 0;
};

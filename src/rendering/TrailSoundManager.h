#pragma once
#include "engine/core/Component.h"

class AudioSource;
struct TrailPreset;

// Plays the sound of a slide. The type of ground determines the clips, which play together if there are several.
class TrailSoundManager : public Component
{
public:
    // Adds the component to the object of `target`, with enough sources for any ground.
    static TrailSoundManager* Instal(AudioSource* target);
    void Play(const TrailPreset* preset); // null: stops the sound
    void Stop();

    float soundChangeSpeed = 2; // volume per second
    float loudest = 1;

private:
    void FadeTo(float volume);
    Routine Fade();
    std::vector<Ref<AudioSource>> sources;
    RoutineHandle rout;
    float targetVolume = 0;
};

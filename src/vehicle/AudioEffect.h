#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <string>
#include <vector>

class AudioSource;

struct AudioEffectData
{
    std::string name;
    std::vector<std::string> soundsList;
    int countOfInstances = 3; // maximum playing at once, of all effects with the same set name
    Vector2 pitchDiapazon{1, 1};
};

// Plays a random sound of its set when enabled. Avoids playing the same one twice in a row.
class AudioEffect : public Component // not used in any scene
{
public:
    AudioEffectData data;
    Ref<AudioSource> source; // null: the AudioSource on the same object
    void Stop();
    static void ClearStatic();

private:
    void OnEnabled() override;
    void OnDestroyed() override;
    std::string Choose() const;
};

// Plays a sound when a car drives through at more than 10 m/s, by default only for the player's car.
class SoundTrigger : public Component
{
public:
    Ref<AudioSource> source;
    bool playerOnly = true;

private:
    void OnTriggerEntered(const Trigger& trigger) override;
    Routine Rest();
    bool canPlay = true;
};

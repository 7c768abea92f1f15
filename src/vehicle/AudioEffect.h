#pragma once
// Small things that sound.
#include "combat/ObjectCacheItem.h"
#include "engine/maths/Maths.h"
#include <string>
#include <vector>

class AudioSource;

struct AudioEffectData // a set of sounds; everything that names it shares its limits
{
    std::string name;
    std::vector<std::string> soundsList;
    int countOfInstances = 3; // heard at once
    Vector2 pitchDiapazon{1, 1};
};

// Plays one sound of a set when it is shown, never the same twice in a row.
class AudioEffect : public Component // placed by nobody
{
public:
    AudioEffectData data;
    Ref<AudioSource> source; // its own, if none
    void Stop();
    static void ClearStatic();

private:
    void OnEnabled() override;
    void OnDestroyed() override;
    std::string Choose() const;
};

// An effect of the pool that sounds different each time.
class RandomAudioEffect : public SimpleCachedObject // placed by nobody
{
public:
    std::vector<std::string> clips;
    bool isPlayOnEnable = false;
    void OCShow() override;

private:
    void OnEnabled() override;
};

// A place where the player's car is heard as it drives through fast.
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

#pragma once
#include "engine/core/Component.h"

class AudioSource;

// Groups of sounds with common settings, numbered 1 to 4.
class SoundGlobalManager : public Component
{
public:
    struct SoundGroup
    {
        std::vector<Ref<AudioSource>> sources;
        int group = 0;
        float volume = 1, minDistacne = 0.01f, maxDistance = 20; // metres
        void AddSource(AudioSource& source);                     // ignores duplicates
        void RemoveSource(const AudioSource& source);
    };
    static SoundGlobalManager* Instance(); // the instance in the scene, or null
    std::vector<SoundGroup> groups;        // by group number; 0 is unused
    static void UnregisterSource(AudioSource& source);

private:
    void OnCreated() override;
    static inline Ref<SoundGlobalManager> _instance;
};

// Stops its sounds when it is destroyed.
class SoundSourceManager : public Component
{
public:
    std::vector<Ref<AudioSource>> mySources;

private:
    void OnDestroyed() override;
};

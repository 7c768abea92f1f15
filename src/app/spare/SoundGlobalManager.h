#pragma once
#include "engine/core/Component.h"

class AudioSource;

// Sounds that belong together, by the number of their group: 1 to 4.
class SoundGlobalManager : public Component
{
public:
    struct SoundGroup
    {
        std::vector<Ref<AudioSource>> sources;
        int group = 0;
        float volume = 1, minDistacne = 0.01f, maxDistance = 20; // metres
        void AddSource(AudioSource& source);                     // once
        void RemoveSource(const AudioSource& source);
    };
    static SoundGlobalManager* Instance(); // the scene's; none without one
    std::vector<SoundGroup> groups;        // by their number; 0 stays empty
    static void UnregisterSource(AudioSource& source);

private:
    void OnCreated() override;
    static inline Ref<SoundGlobalManager> _instance;
};

// Its sounds end with it.
class SoundSourceManager : public Component
{
public:
    std::vector<Ref<AudioSource>> mySources;

private:
    void OnDestroyed() override;
};

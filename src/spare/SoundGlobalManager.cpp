#include "spare/SoundGlobalManager.h"

#include "engine/core/World.h"
#include "engine/sound/AudioSource.h"

void SoundGlobalManager::SoundGroup::AddSource(AudioSource& source)
{
    if (std::ranges::find(sources, Ref(source)) == sources.end())
        sources.emplace_back(source);
}

void SoundGlobalManager::SoundGroup::RemoveSource(const AudioSource& source)
{
    std::erase_if(sources, [&source](const Ref<AudioSource>& one) { return one == &source; });
}

SoundGlobalManager* SoundGlobalManager::Instance()
{
    if (!_instance)
        _instance = World::FindOne<SoundGlobalManager>();
    return _instance.Get();
}

void SoundGlobalManager::OnCreated()
{
    if (!KeepFirst(_instance, this))
        return;
    Owner().MakePersistent();
    for (int group = 0; group <= 4; ++group)
        groups.emplace_back().group = group;
}

void SoundGlobalManager::UnregisterSource(AudioSource& source)
{
    source.Stop();
}

void SoundSourceManager::OnDestroyed()
{
    if (SoundGlobalManager::Instance())
        for (const Ref<AudioSource>& source : mySources)
            if (source)
                SoundGlobalManager::UnregisterSource(*source);
}

DESCRIBE(SoundGlobalManager, Component);
DESCRIBE(SoundSourceManager, Component, mySources);

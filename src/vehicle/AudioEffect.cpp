#include "vehicle/AudioEffect.h"

#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/sound/AudioSource.h"
#include "round/RoundView.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

struct SharedSet // shared by all effects with the same set name
{
    std::string lastClip;
    std::vector<Ref<AudioEffect>> live; // oldest first
};
static std::map<std::string, SharedSet, std::less<>> sets;

void AudioEffect::ClearStatic()
{
    sets.clear();
}

std::string AudioEffect::Choose() const
{
    const std::vector<std::string>& all = data.soundsList;
    if (all.size() == 1)
        return all[0];
    const std::string& last = sets[data.name].lastClip;
    const auto found = std::ranges::find(all, last);
    const std::size_t leftOut = found == all.end() ? 0 : std::size_t(found - all.begin());
    const std::size_t place = std::size_t(Dice::Int(0, int(all.size()) - 1));
    return all[place + (place >= leftOut)];
}

void AudioEffect::OnEnabled()
{
    if (!source)
        source = Owner().Get<AudioSource>();
    if (data.soundsList.empty())
        return LogError("Sound list is empty ", Owner().Name());
    SharedSet& set = sets[data.name];
    source->clip = set.lastClip = Choose();
    std::erase_if(set.live, [](const Ref<AudioEffect>& one) { return !one; });
    if (int(set.live.size()) >= data.countOfInstances)
    {
        set.live.front()->Stop();
        set.live.erase(set.live.begin());
    }
    set.live.emplace_back(this);
    source->pitch = Dice::Float(data.pitchDiapazon.x, data.pitchDiapazon.y);
    source->Play();
}

void AudioEffect::Stop()
{
    if (!source)
        return LogError("AudioSource is NULL ", Owner().Name());
    source->Stop();
}

void AudioEffect::OnDestroyed()
{
    const auto set = sets.find(data.name);
    if (set == sets.end())
        return;
    std::erase_if(set->second.live, [this](const Ref<AudioEffect>& one) { return one == this; });
    set->second.lastClip.clear();
}

// --- sound triggers
void SoundTrigger::OnTriggerEntered(const Trigger& trigger)
{
    constexpr float fast = 10; // m/s
    if (!canPlay)
        return;
    canPlay = false;
    StartRoutine(Rest());
    const CarScript* car = trigger.body ? trigger.body->Owner().Get<CarScript>() : nullptr;
    if (!car)
        return;
    if (playerOnly)
    {
        if (RoundView::Now().IsRound() && RoundView::Now().MyCar() != car)
            return;
        const CameraCar* camera = CameraCar::current.Get();
        if (camera && camera->target && camera->target.Get() != car)
            return;
    }
    if (source && LengthSquared(trigger.body->Velocity()) > fast * fast)
        source->PlayOnce(source->clip);
}

Routine SoundTrigger::Rest()
{
    co_yield Seconds(1);
    canPlay = true;
}

DESCRIBE_RECORD(AudioEffectData, name, soundsList, countOfInstances, pitchDiapazon);
DESCRIBE(AudioEffect, Component, data, source);
DESCRIBE(SoundTrigger, Component, source, playerOnly);

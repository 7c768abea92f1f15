#include "engine/animation/AnimationPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/core/World.h"

// Advances all players, then all animators, each in the order in which they were switched on.
class AnimationRun
{
public:
    static std::vector<Ref<AnimationPlayer>>& Players()
    {
        static auto* const all = new std::vector<Ref<AnimationPlayer>>;
        return *all;
    }
    static std::vector<Ref<Animator>>& Animators()
    {
        static auto* const all = new std::vector<Ref<Animator>>;
        return *all;
    }
    static void Frame()
    {
        Each(Players());
        Each(Animators());
    }

private:
    template <class T>
    static void Each(std::vector<Ref<T>>& all)
    {
        std::erase_if(all, [](const Ref<T>& one) { return !one; });
        for (size_t i = 0; i < all.size(); i++) // `all` grows if a clip enables further components
            if (T* const one = all[i].Get())
                try
                {
                    one->Advance(Clock::FrameTime());
                }
                catch (const std::exception& error)
                {
                    LogError("error in ", one->Owner().Path(), ": a clip: ", error.what());
                }
    }
};
static const bool joined = World::Join(Phase::Animation, AnimationRun::Frame);

// --- AnimationPlayer

void AnimationPlayer::OnEnabled()
{
    AnimationRun::Players().push_back(this);
    if (playAtStart && !clip.empty())
        Restart(clip);
}

void AnimationPlayer::OnDisabled()
{
    std::erase(AnimationRun::Players(), Ref<AnimationPlayer>(this));
    if (!std::exchange(playing, false) || bound.Bound()->loop)
        return;
    // Jumps to the end. Otherwise the object might still be half transparent when it is shown again.
    time = speed < 0 ? 0 : bound.Bound()->length;
    bound.Sample(time);
}

const Clip* AnimationPlayer::Find(std::string_view name) const
{
    for (const auto& [given, own] : names)
        if (given == name)
            return Clip::Find(own);
    return Clip::Find(name);
}

bool AnimationPlayer::Choose(std::string_view name)
{
    const Clip* const found = Find(name);
    if (found && bound.Bound() != found)
        bound.Bind(*found, Owner());
    current = name;
    return found != nullptr;
}

void AnimationPlayer::PlayClip(std::string_view name)
{
    if (!IsPlaying(name))
        Restart(name);
}

void AnimationPlayer::Restart(std::string_view name)
{
    playing = Choose(name);
    if (!playing)
        return;
    time = speed < 0 ? bound.Bound()->length : 0;
    bound.Sample(time);
}

void AnimationPlayer::Stop()
{
    playing = false;
}

float AnimationPlayer::Length(std::string_view name) const
{
    const Clip* const found = Find(name.empty() ? std::string_view(clip) : name);
    return found ? found->length : 0;
}

void AnimationPlayer::Sample(std::string_view name, float seconds)
{
    if (Choose(name))
        bound.Sample(seconds);
}

void AnimationPlayer::AddClip(std::string_view own, std::string_view name)
{
    std::erase_if(names, [=](const auto& pair) { return pair.first == name; });
    names.emplace_back(name, own);
}

void AnimationPlayer::Advance(float seconds)
{
    if (inRealTime)
        seconds = Clock::UnscaledFrameTime();
    if (!playing || seconds == 0)
        return;
    const Clip& played = *bound.Bound();
    const float before = time;
    time += seconds * speed;
    if (played.loop && played.length > 0)
    {
        if (time >= played.length)
            bound.Call(before, played.length);
        time = Repeat(time, played.length);
    }
    else if (time >= played.length || time <= 0)
    {
        time = Clamp(time, 0, played.length);
        playing = false;
    }
    bound.Sample(time);
    bound.Call(time < before ? -1 : before, time);
}

// --- Animator

uint32_t Animator::HashOf(std::string_view state)
{
    uint32_t hash = ~0u;
    for (const std::string_view part : {std::string_view("Base Layer."), state})
        for (const char c : part)
        {
            hash ^= uint8_t(c);
            for (int bit = 0; bit < 8; bit++)
                hash = hash >> 1 ^ (hash & 1 ? 0xEDB88320u : 0);
        }
    return ~hash;
}

int Animator::Find(std::string_view state) const
{
    for (size_t i = 0; i < states.size(); i++)
        if (states[i].name == state)
            return int(i);
    LogError(Owner().Path(), " has no state \"", state, "\"");
    return -1;
}

std::string_view Animator::State() const
{
    return now < 0 ? std::string_view() : std::string_view(states[size_t(now)].name);
}

uint32_t Animator::NextStateHash() const
{
    return next < 0 ? 0 : HashOf(states[size_t(next)].name);
}

float Animator::NormalizedTime() const
{
    const Clip* const clip = current.bound.Bound();
    return current.time / (clip && clip->length > 0 ? clip->length : 1);
}

void Animator::Set(std::string_view name, float value, bool trigger)
{
    for (Parameter& parameter : parameters)
        if (parameter.name == name)
        {
            parameter.value = value;
            parameter.trigger = trigger;
            return;
        }
    parameters.push_back({std::string(name), value, trigger});
}

float Animator::GetFloat(std::string_view name) const
{
    for (const Parameter& parameter : parameters)
        if (parameter.name == name)
            return parameter.value;
    return 0;
}

void Animator::OnEnabled()
{
    AnimationRun::Animators().push_back(this);
    if (now < 0 && !states.empty())
        Enter(0, 0);
}

void Animator::OnDisabled()
{
    std::erase(AnimationRun::Animators(), Ref<Animator>(this));
}

void Animator::Restart()
{
    parameters.clear();
    if (!states.empty())
        Enter(0, 0);
}

void Animator::Play(std::string_view state)
{
    if (const int found = Find(state); found >= 0 && found != (next >= 0 ? next : now))
        Enter(found, 0);
}

void Animator::PlayFromStart(std::string_view state)
{
    if (const int found = Find(state); found >= 0)
        Enter(found, 0);
}

void Animator::Enter(int state, float blend)
{
    const std::string& name = states[size_t(state)].clip;
    const Clip* const clip = name.empty() ? nullptr : Clip::Find(name);
    Playing entered;
    if (clip)
        entered.bound.Bind(*clip, Owner());
    if (blend > 0)
    {
        next = state;
        coming = std::move(entered);
        blendTime = blend;
        blended = 0;
        return;
    }
    now = state;
    next = -1;
    current = std::move(entered);
    Move(now, current, 0, 1);
}

void Animator::Move(int state, Playing& what, float seconds, float weight)
{
    const AnimatorState& own = states[size_t(state)];
    const Clip* const clip = what.bound.Bound();
    const float length = clip && clip->length > 0 ? clip->length : 1, before = what.time;
    what.time = own.timeBy.empty() ? before + seconds * speed * own.speed : GetFloat(own.timeBy) * length;
    if (!clip)
        return;
    const bool rests = !clip->loop && before > length && what.time > length && weight >= 1;
    if (rests) // a finished clip no longer changes anything, so that code can move the objects
        return;
    what.bound.Sample(clip->loop ? Repeat(what.time, length) : what.time, weight);
    if (!own.timeBy.empty())
        return;
    if (!clip->loop || std::floor(before / length) == std::floor(what.time / length))
        what.bound.Call(clip->loop ? Repeat(before, length) : before,
                        clip->loop ? Repeat(what.time, length) : what.time);
    else
    {
        what.bound.Call(Repeat(before, length), length);
        what.bound.Call(-1, Repeat(what.time, length));
    }
}

bool Animator::Fulfilled(const AnimatorChange& change) const
{
    if (change.when.empty() || (!change.from.empty() && change.from != State()) || change.to == State())
        return false;
    for (const std::string& condition : change.when)
    {
        if (condition == "end")
        {
            if (NormalizedTime() < 1)
                return false;
            continue;
        }
        const bool negated = condition.starts_with('!');
        const size_t sign = condition.find_first_of("=<>");
        const float value = GetFloat(std::string_view(condition).substr(negated, sign - negated));
        if (sign == condition.npos)
        {
            if ((value != 0) == negated)
                return false;
            continue;
        }
        const float wanted = std::strtof(condition.c_str() + sign + 1, nullptr);
        const char kind = condition[sign];
        if (kind == '=' ? value != wanted : kind == '<' ? value >= wanted : value <= wanted)
            return false;
    }
    return true;
}

void Animator::Advance(float seconds)
{
    if (now < 0)
        return;
    if (next < 0)
        for (const AnimatorChange& change : changes)
            if (Fulfilled(change))
            {
                const int to = Find(change.to);
                if (to < 0)
                    break;
                for (Parameter& parameter : parameters)
                    if (parameter.trigger && std::ranges::find(change.when, parameter.name) != change.when.end())
                        parameter.value = 0;
                Enter(to, change.time);
                return;
            }
    Move(now, current, seconds, 1);
    if (next < 0)
        return;
    blended += seconds;
    Move(next, coming, seconds, Clamp01(blended / blendTime));
    if (blended >= blendTime)
    {
        now = std::exchange(next, -1);
        current = std::move(coming);
    }
}

DESCRIBE_RECORD(AnimatorState, name, clip, speed, timeBy);
DESCRIBE_RECORD(AnimatorChange, from, to, when, time);
DESCRIBE(AnimationPlayer, Component, clip, playAtStart, inRealTime, speed, Play, PlayClip, Restart, Stop, SetTime);
DESCRIBE(Animator, Component, states, changes, speed, Play, PlayFromStart, Restart, SetTrigger);

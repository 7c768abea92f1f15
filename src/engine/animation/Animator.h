#pragma once
#include "engine/animation/Clip.h"
#include "engine/core/Component.h"

struct AnimatorState
{
    std::string name, clip; // without a clip, nothing moves
    float speed = 1;
    std::string timeBy; // name of a parameter, 0 to 1, that sets the position in the clip
};
struct AnimatorChange
{
    std::string from, to; // an empty `from` means any state
    // All must be true: IsBack  !IsBack  CurrentState=3  Speed>0.5  Speed<2  end (of the clip). A change without any
    // condition never happens.
    std::vector<std::string> when;
    float time = 0; // seconds to blend from one state to the other
};

// A state machine for clips: its parameters decide when it changes to another state.
//     Animator states=[{name=Closed} {name=Open clip=BoxOpen}] changes=[{from=Closed to=Open when=[Open]}]
class Animator : public Component
{
public:
    std::vector<AnimatorState> states; // starts in the first one
    std::vector<AnimatorChange> changes;
    float speed = 1;

    void Play(std::string_view state); // continues if it is already in that state
    void PlayFromStart(std::string_view state);
    void Restart(); // from the first state, all parameters at 0

    void SetFloat(std::string_view name, float value) { Set(name, value, false); }
    void SetInt(std::string_view name, int value) { SetFloat(name, float(value)); }
    void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
    void SetTrigger(std::string_view name) { Set(name, 1, true); } // reset by the change that uses it
    float GetFloat(std::string_view name) const;                   // 0 if it was never set
    int GetInt(std::string_view name) const { return int(std::lround(GetFloat(name))); }
    bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }

    std::string_view State() const; // during a change, the old state
    float NormalizedTime() const;   // position in the state's clip: 1 at the end, then it continues to rise
    bool IsInTransition() const { return next >= 0; }
    uint32_t StateHash() const { return HashOf(State()); }
    uint32_t NextStateHash() const;                 // 0 if no change is in progress
    static uint32_t HashOf(std::string_view state); // CRC-32 of "Base Layer.State"

private:
    friend class AnimationRun;
    void OnEnabled() override;
    void OnDisabled() override;
    void Advance(float seconds);
    bool Fulfilled(const AnimatorChange& change) const;
    int Find(std::string_view state) const;
    void Enter(int state, float blend);
    struct Playing
    {
        BoundClip bound;
        float time = 0;
    };
    void Move(int state, Playing& what, float seconds, float weight);
    struct Parameter
    {
        std::string name;
        float value;
        bool trigger;
    };
    void Set(std::string_view name, float value, bool trigger);
    std::vector<Parameter> parameters;
    int now = -1, next = -1;
    Playing current, coming;
    float blendTime = 0, blended = 0;
};

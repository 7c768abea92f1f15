#pragma once
#include "engine/animation/Clip.h"
#include "engine/core/Component.h"

// Plays one clip at a time on its object. Game time, unless told otherwise: at time scale 0 it stands; Sample moves
// things then, too. A clip whose object is hidden meanwhile has ended.
class AnimationPlayer : public Component
{
public:
    std::string clip; // the one that Play() plays
    bool playAtStart = false;
    bool inRealTime = false; // also while the game's time stands

    void Play() { PlayClip(clip); }
    void PlayClip(std::string_view name); // goes on if it is playing already
    void Restart(std::string_view name);  // from its start
    void Stop();                          // everything stays where it is
    bool IsPlaying() const { return playing; }
    bool IsPlaying(std::string_view name) const { return playing && current == name; }

    float speed = 1; // below 0: backward, from the end
    float Time() const { return time; }
    void SetTime(float seconds) { time = seconds; }
    float Length(std::string_view name = "") const; // seconds; without a name, of the default clip
    void Sample(float seconds) { Sample(clip, seconds); }
    void Sample(std::string_view name, float seconds);
    void AddClip(std::string_view clip, std::string_view name); // can be played by that name from now on

private:
    friend class AnimationRun;
    void OnEnabled() override;
    void OnDisabled() override;
    void Advance(float seconds);
    const Clip* Find(std::string_view name) const;
    bool Choose(std::string_view name);
    std::vector<std::pair<std::string, std::string>> names; // given to clips
    BoundClip bound;
    std::string current;
    float time = 0;
    bool playing = false;
};

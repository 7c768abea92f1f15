#pragma once
#include "engine/animation/Clip.h"
#include "engine/core/Component.h"

// Plays one clip at a time on its object. It uses game time unless `inRealTime` is set, so it stops at time scale 0;
// Sample still works then. If the object is hidden while a clip plays, the clip jumps to its end, unless it loops.
class AnimationPlayer : public Component
{
public:
    std::string clip;         // played by Play()
    bool playAtStart = false; // plays `clip` each time the object is shown
    bool inRealTime = false;

    void Play() { PlayClip(clip); }
    void PlayClip(std::string_view name); // continues if it is already playing
    void Restart(std::string_view name);
    void Stop(); // leaves the objects as they are
    bool IsPlaying() const { return playing; }
    bool IsPlaying(std::string_view name) const { return playing && current == name; }

    float speed = 1; // negative values play backwards, from the end
    float Time() const { return time; }
    void SetTime(float seconds) { time = seconds; }
    float Length(std::string_view name = "") const; // of a clip, by default `clip`, in seconds
    void Sample(float seconds) { Sample(clip, seconds); }
    void Sample(std::string_view name, float seconds);
    void AddClip(std::string_view clip, std::string_view name); // makes a clip available under another name

private:
    friend class AnimationRun;
    void OnEnabled() override;
    void OnDisabled() override;
    void Advance(float seconds);
    const Clip* Find(std::string_view name) const;
    bool Choose(std::string_view name);
    std::vector<std::pair<std::string, std::string>> names; // given by AddClip: name, clip
    BoundClip bound;
    std::string current;
    float time = 0;
    bool playing = false;
};

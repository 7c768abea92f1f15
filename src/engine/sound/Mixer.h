#pragma once
// All that sounds. What there is to play, and how loud, stands in data/sounds/sounds.json.
// Without a loudspeaker everything goes on the same, only silently: what is playing still ends in its time.
#include "engine/maths/Maths.h"
#include <cstdint>
#include <string_view>

enum class SoundGroup : std::uint8_t
{
    ByClip, // what the table says
    Round,
    Interface,
    Music
};

struct Voice // how one sound is heard; may change while it plays
{
    float volume = 1, pitch = 1; // times what the table says
    bool loop = false;           // some clips always do
    bool flat = false;           // not in the world; some clips always are
    Vector3 place{};
    float maxDistance = 60; // silent from there on, full within 8 m
    SoundGroup group = SoundGroup::ByClip;
};

using VoiceId = std::uint32_t; // 0 is none; never used twice

struct SoundClip // as the table has it
{
    std::string_view name;
    float volume = 1, lowPitch = 1, highPitch = 1;
    bool loop = false, flat = false;
    SoundGroup group = SoundGroup::Round;
    float revolutions = 0; // of an engine's loop
    float seconds = 0;
};

class Mixer
{
public:
    static bool Open(); // starts the loudspeaker; never called in a run without sound
    static void Close();

    // None for an unknown clip, which is logged once. A name counts up to its first blank or bracket.
    static const SoundClip* Find(std::string_view clip);
    static std::vector<std::string_view> Names();

    static bool IsReady(std::string_view clip); // unpacked: loops that must run in step are started when all are

    // `share` is where in the clip it starts, 0 to 1.
    static VoiceId Play(std::string_view clip, const Voice& voice = {}, float share = 0);
    static void Change(VoiceId id, const Voice& voice);
    static void Stop(VoiceId id);
    static bool IsPlaying(VoiceId id);

    // data/sounds/mixer.json has the snapshots: which groups are heard.
    static void MoveTo(std::string_view snapshot, float seconds);
    static std::string_view Snapshot();
    static void SetValue(std::string_view name, float value); // "Music" and "Sounds" in decibels, "InGamePitch"
    static float GetValue(std::string_view name);

    static void SetListener(Vector3 place, Vector3 right);
    static void Pause(bool paused);    // the whole game, in the background
    static void Update(float seconds); // once a frame, in real time
    static void Reset();               // stops everything, and back to the first snapshot
};

#pragma once
// Plays all sounds. data/sounds/sounds.json lists them with their volume. Without a sound card, everything works the
// same but silently: sounds still end after their normal time.
#include "engine/maths/Maths.h"
#include <cstdint>
#include <string_view>

enum class SoundGroup : std::uint8_t
{
    ByClip, // as set in sounds.json
    Round,
    Interface,
    Music
};

struct Voice // how a sound is played; can be changed while it plays
{
    float volume = 1, pitch = 1; // multiplied by the values of the clip
    bool loop = false;           // some clips always loop
    bool flat = false;           // same volume everywhere; some clips are always flat
    Vector3 place{};
    float maxDistance = 60; // metres; silent beyond that. Full volume within 8 m, or maxDistance / 2 if that is less
    SoundGroup group = SoundGroup::ByClip;
};

using VoiceId = std::uint32_t; // 0 means no voice; numbers are never reused

struct SoundClip // one entry of sounds.json
{
    std::string_view name;
    float volume = 1, lowPitch = 1, highPitch = 1;
    bool loop = false, flat = false;
    SoundGroup group = SoundGroup::Round;
    float revolutions = 0; // engine loops only
    float seconds = 0;
};

class Mixer
{
public:
    static bool Open(); // opens the sound card; false if there is none. Not called in runs without sound
    static void Close();

    // Returns null for an unknown clip and logs it once. Ignores notes in brackets: "drOMvex_ingame_01 (version2)".
    static const SoundClip* Find(std::string_view clip);
    static std::vector<std::string_view> Names();

    // Whether the clip would start without delay. Loops that must stay in sync are only started when all of them would.
    static bool IsReady(std::string_view clip);

    // `share` is the position in the clip to start at, 0 to 1. Returns 0 for an unknown clip or if too many are
    // playing.
    static VoiceId Play(std::string_view clip, const Voice& voice = {}, float share = 0);
    static void Change(VoiceId id, const Voice& voice);
    static void Stop(VoiceId id);
    static bool IsPlaying(VoiceId id);

    // Snapshots are sets of group volumes in data/sounds/mixer.json. MoveTo fades to another one.
    static void MoveTo(std::string_view snapshot, float seconds);
    static std::string_view Snapshot();
    // "Music" and "Sounds" are volumes in decibels, "InGamePitch" is a pitch factor for the group Round.
    static void SetValue(std::string_view name, float value);
    static float GetValue(std::string_view name);

    static void SetListener(Vector3 place, Vector3 right);
    static void Pause(bool paused);    // called when the game goes to the background and when it returns
    static void Update(float seconds); // called once per frame, with unscaled time
    static void Reset();               // stops all sounds, clears the values and returns to the first snapshot
};

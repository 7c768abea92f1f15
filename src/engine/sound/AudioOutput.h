#pragma once
// Plays clips on the sound card. A worker thread reads and decodes the files, so that they never delay a frame.
#include "engine/sound/Mixer.h"
#include <memory>

struct VoiceSettings // how the sound card plays a voice
{
    float gain = 1, pitch = 1;
    float side = 0; // -1 left, 1 right
    bool operator==(const VoiceSettings&) const = default;
};

class AudioOutput
{
public:
    static std::unique_ptr<AudioOutput> Open(); // null if there is no sound card
    ~AudioOutput();
    bool IsLost() const; // true after the sound server has quit; a new AudioOutput is needed then

    void Prepare(const SoundClip& clip); // decodes it on the worker thread
    bool IsReady(const SoundClip& clip) const;

    // The clip starts at the first EndChanges after it has been decoded, at the position `share`, from 0 to 1. Sounds
    // that are neither loops nor music are skipped if decoding takes too long. Returns a channel, or -1 if all are in
    // use. Also returns -1 for such sounds while the output is paused, and skips them.
    int Start(const SoundClip& clip, const VoiceSettings& settings, bool loop, float share);
    void Change(int channel, const VoiceSettings& settings);
    void Stop(int channel);  // fades out quickly, because a sudden stop is heard as a click
    void Leave(int channel); // frees the channel as soon as the clip has ended

    void Pause(bool paused);
    void BeginChanges(); // changes take effect together at EndChanges, which keeps the loops of an engine in sync
    void EndChanges();

private:
    struct Parts;
    explicit AudioOutput(std::unique_ptr<Parts> parts);
    std::unique_ptr<Parts> parts;
};

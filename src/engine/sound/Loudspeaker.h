#pragma once
// Plays clips on the sound card. Files are read and unpacked on a thread of its own, so that no frame waits for them.
#include "engine/sound/Mixer.h"
#include <memory>

struct Heard // what the sound card has to know of a voice
{
    float gain = 1, pitch = 1;
    float side = 0; // -1 left, 1 right
    bool operator==(const Heard&) const = default;
};

class Loudspeaker
{
public:
    static std::unique_ptr<Loudspeaker> Open(); // none when there is no sound card
    ~Loudspeaker();
    bool IsLost() const; // the sound server has ended: only a new one will be heard

    void Prepare(const SoundClip& clip); // unpacks it in the background
    bool IsReady(const SoundClip& clip) const;

    // Sounds from the next EndChanges on, or as soon as it is unpacked. Gives a channel; -1 when all are taken
    // and for what passes while the game is paused.
    int Start(const SoundClip& clip, const Heard& heard, bool loop, float share);
    void Change(int channel, const Heard& heard);
    void Stop(int channel);  // within a moment: a cut is heard as a click
    void Leave(int channel); // it is over by the game's clock: the last bit may still sound

    void Pause(bool paused);
    void BeginChanges(); // heard together at EndChanges, so that an engine's loops stay in step
    void EndChanges();

private:
    struct Parts;
    explicit Loudspeaker(std::unique_ptr<Parts> parts);
    std::unique_ptr<Parts> parts;
};

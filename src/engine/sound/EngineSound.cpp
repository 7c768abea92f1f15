#include "engine/sound/EngineSound.h"

// The pitch rises more slowly than the revolutions. Otherwise, idling would sound like separate knocks and top speed
// like a scream. Near the top, where races are driven, it rises faster than they do, or a lap would be one long note.
static float AudiblePitch(float revolutions, const std::array<float, EngineSound::Loops>& at)
{
    constexpr float bend = 0.00019f;
    const float over = std::max(0.f, revolutions - at[2]);
    return 800 + 0.85f * revolutions + bend * over * (revolutions - at[3]);
}

EngineSound::Blend EngineSound::BlendAt(float revolutions, const std::array<float, Loops>& at)
{
    Blend blend;
    for (int i = 0; i < Loops; ++i)
        blend.pitch[std::size_t(i)] = AudiblePitch(revolutions, at) / AudiblePitch(at[std::size_t(i)], at);

    std::size_t lower = 0;
    while (lower + 2 < Loops && revolutions > at[lower + 1])
        ++lower;
    const float low = AudiblePitch(at[lower], at), high = AudiblePitch(at[lower + 1], at);
    const float way = std::log(AudiblePitch(revolutions, at) / low) / std::log(high / low);
    const float part = Clamp01((way - 0.2f) / 0.6f) * Pi / 2; // near the revolutions of a loop, only that loop plays
    blend.volume[lower] = std::cos(part);
    blend.volume[lower + 1] = std::sin(part);
    return blend;
}

// All loops have the same number of engine turns. If they start at the same fraction of their length, they stay in
// sync.
void EngineSound::Start()
{
    static constexpr std::string_view steps[Loops] = {"_idle", "_low", "_middle", "_high"};
    static std::uint32_t cars = 0;
    const float share = Repeat(float(++cars) * 0.618f, 1); // so that no two cars sound in unison
    std::array<std::string, Loops> names;
    for (std::size_t i = 0; i < Loops; ++i)
    {
        names[i] = Join("engine_", engine, steps[i]);
        if (!Mixer::IsReady(names[i]))
            return;
    }
    for (std::size_t i = 0; i < Loops; ++i)
    {
        voices[i] = Mixer::Play(names[i], {.volume = 0, .loop = true, .place = Owner().Position()}, share);
        if (const SoundClip* clip = Mixer::Find(names[i]))
            revolutions[i] = clip->revolutions;
    }
}

void EngineSound::OnLateFrame()
{
    if (!listener)
        return;
    if (!voices[0])
        Start();
    const Blend blend = BlendAt(currentRPM, revolutions);
    for (std::size_t i = 0; i < Loops; ++i)
        Mixer::Change(voices[i], {.volume = blend.volume[i] * masterVolume,
                                  .pitch = blend.pitch[i] * pitch * pitchMultiplier,
                                  .loop = true,
                                  .place = Owner().Position()});
}

void EngineSound::OnDisabled()
{
    for (VoiceId& voice : voices)
        Mixer::Stop(std::exchange(voice, 0));
}

static std::vector<std::string_view> Engines() // the NAMEs of all "engine_NAME_idle"
{
    std::vector<std::string_view> engines;
    for (const std::string_view name : Mixer::Names())
        if (name.starts_with("engine_") && name.ends_with("_idle"))
            engines.push_back(name.substr(7, name.size() - 12));
    return engines;
}

DESCRIBE_CHECK(EngineSound, engine, OneOf<Engines>);
DESCRIBE(EngineSound, Component, engine, pitch, currentRPM, masterVolume, pitchMultiplier, listener);

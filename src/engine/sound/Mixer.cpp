#include "engine/sound/Mixer.h"

#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/sound/AudioOutput.h"
#include <fstream>
#include <set>

static constexpr int GroupCount = 4;

using Levels = std::array<float, GroupCount>; // by group

struct Playing
{
    VoiceId id = 0; // 0 if this slot is free
    const SoundClip* clip = nullptr;
    Voice voice;
    float chance = 1; // random factor for the pitch
    float at = 0;     // position in the clip in seconds; keeps increasing when a clip repeats
    int channel = -1;
    VoiceSettings settings;
    bool Loops() const { return voice.loop || clip->loop; }
};

static std::unique_ptr<AudioOutput> output;
static bool hasOpened, isPaused;
static std::vector<Playing> playing;
static VoiceId started;
static std::uint32_t chanceState = 1; // random pitches don't use Dice, so that runs without sound play the same round

static Vector3 listener, listenerRight = Right;

static std::string_view snapshot;
static Levels levels{0, 1, 1, 1}, levelsBefore, levelsAfter;
static float blendTime, blendLength;
static std::map<std::string, float, std::less<>> values;

// --- tables

namespace
{
struct SoundRow // an entry of sounds.json
{
    std::string name, use; // `use` is only a note for the people who edit the file
    float volume = 1;
    Vector2 pitch{1, 1}; // lowest and highest
    bool loop = false, flat = false;
    SoundGroup group = SoundGroup::Round;
    float revolutions = 0;
};
struct SnapshotRow // an entry of mixer.json: the volume of each group
{
    std::string name;
    float Round = 0, Interface = 0, Music = 0;
};
}
DESCRIBE_RECORD(SoundRow, name, use, volume, pitch, loop, flat, group, revolutions);
DESCRIBE_RECORD(SnapshotRow, name, Round, Interface, Music);

// Reads the length in seconds from the last page of an Ogg file, which has the total number of samples.
static float Length(const std::string& path)
{
    static constexpr int LongestPage = 65307, Rate = 44100;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    const auto size = std::streamoff(file.tellg());
    std::string end(std::size_t(std::max<std::streamoff>(0, std::min<std::streamoff>(size, LongestPage))), 0);
    file.seekg(size - std::streamoff(end.size()));
    file.read(end.data(), std::streamsize(end.size()));
    const std::size_t page = end.rfind("OggS");
    std::uint64_t samples = 0;
    if (page != std::string::npos && page + 14 <= end.size())
        std::memcpy(&samples, &end[page + 6], sizeof samples);
    return float(samples) / Rate;
}

static std::map<std::string, SoundClip, std::less<>>& Clips()
{
    static std::map<std::string, SoundClip, std::less<>> clips = []
    {
        std::map<std::string, SoundClip, std::less<>> all;
        std::vector<SoundRow> rows;
        ReadTable("sounds/sounds.json", rows);
        for (const SoundRow& row : rows)
            all[row.name] = {.name = {},
                             .volume = row.volume,
                             .lowPitch = row.pitch.x,
                             .highPitch = row.pitch.y,
                             .loop = row.loop,
                             .flat = row.flat,
                             .group = row.group,
                             .revolutions = row.revolutions};
        for (auto& [key, clip] : all)
            clip.name = key;
        return all;
    }();
    return clips;
}

const SoundClip* Mixer::Find(std::string_view name)
{
    const auto found = Clips().find(name.substr(0, name.find_first_of(" (")));
    if (found == Clips().end())
    {
        static std::set<std::string, std::less<>> missing;
        if (!name.empty() && missing.emplace(name).second)
            LogWarning("there is no sound \"", name, "\"",
                       std::ifstream(DataPath(Join("sounds/", name, ".ogg"))) ? "; add it to sounds/sounds.json"
                                                                              : Instead(name, Names()));
        return nullptr;
    }
    SoundClip& clip = found->second;
    if (clip.seconds == 0)
        clip.seconds = std::max(0.01f, Length(DataPath(Join("sounds/", clip.name, ".ogg"))));
    return &clip;
}

std::vector<std::string_view> Mixer::Names()
{
    std::vector<std::string_view> names;
    for (const auto& [name, clip] : Clips())
        names.push_back(name);
    return names;
}

// --- groups

static const std::vector<SnapshotRow>& Snapshots()
{
    static const auto snapshots = []
    {
        std::vector<SnapshotRow> all;
        ReadTable("sounds/mixer.json", all);
        if (all.empty())
            all.push_back({"", 1, 1, 1});
        return all;
    }();
    return snapshots;
}

void Mixer::MoveTo(std::string_view name, float seconds)
{
    for (const SnapshotRow& known : Snapshots())
        if (known.name == name)
        {
            snapshot = known.name;
            levelsBefore = levels;
            levelsAfter = {0, known.Round, known.Interface, known.Music};
            blendTime = 0;
            blendLength = seconds;
            if (seconds <= 0)
                levels = levelsAfter;
            return;
        }
    LogError("the mixer has no snapshot ", name);
}

std::string_view Mixer::Snapshot()
{
    return snapshot.empty() ? Snapshots().front().name : snapshot;
}

void Mixer::SetValue(std::string_view name, float value)
{
    values.insert_or_assign(std::string(name), value);
}

float Mixer::GetValue(std::string_view name)
{
    const auto found = values.find(name);
    return found != values.end() ? found->second : name == "InGamePitch" ? 1.f : 0.f;
}

static float Gain(float decibels)
{
    return decibels <= -80 ? 0 : std::pow(10.f, decibels / 20);
}

// --- voices

static constexpr VoiceId MostVoices = 512; // a voice's id modulo this is its slot

static Playing* FindVoice(VoiceId id)
{
    const VoiceId place = id % MostVoices;
    return id && place < playing.size() && playing[place].id == id ? &playing[place] : nullptr;
}

struct GroupSound // factors for the voices of each group
{
    Levels gain, pitch;
};

static GroupSound Groups()
{
    const float sounds = Gain(Mixer::GetValue("Sounds")), music = Gain(Mixer::GetValue("Music"));
    return {{0, levels[1] * sounds, levels[2] * sounds, levels[3] * music}, {1, Mixer::GetValue("InGamePitch"), 1, 1}};
}

static VoiceSettings Hear(const Playing& one, const GroupSound& groups)
{
    const auto group = std::size_t(one.voice.group == SoundGroup::ByClip ? one.clip->group : one.voice.group);
    VoiceSettings settings{std::max(0.f, one.voice.volume) * one.clip->volume * groups.gain[group],
                           Clamp(one.voice.pitch * one.chance * groups.pitch[group], 0.01f, 8)};
    if (!one.voice.flat && !one.clip->flat)
    {
        static constexpr float FullWithin = 8, Wide = 12; // metres; sounds closer than Wide move towards the middle
        const Vector3 way = one.voice.place - listener;
        const float distance = Length(way), full = std::min(FullWithin, one.voice.maxDistance / 2);
        const float near = 1 - Clamp01((distance - full) / std::max(0.01f, one.voice.maxDistance - full));
        settings.gain *= near * near; // squared, so that a distant crowd doesn't drown out nearby sounds
        settings.side = Clamp(Dot(way, listenerRight) / std::max(distance, Wide), -1, 1);
    }
    return settings;
}

VoiceId Mixer::Play(std::string_view name, const Voice& voice, float share)
{
    const SoundClip* clip = Find(name);
    if (!clip)
        return 0;
    chanceState = chanceState * 1664525 + 1013904223;
    const float chance = Lerp(clip->lowPitch, clip->highPitch, float(chanceState >> 8) / float(1 << 24));

    auto place = std::find_if(playing.begin(), playing.end(), [](const Playing& one) { return !one.id; });
    if (place == playing.end())
    {
        if (playing.size() == MostVoices)
            return 0;
        place = playing.emplace(playing.end());
    }
    started += MostVoices;
    *place = {started + VoiceId(place - playing.begin()), clip, voice, chance, share * clip->seconds, -1, {}};
    place->settings = Hear(*place, Groups());
    if (output)
        place->channel = output->Start(*clip, place->settings, place->Loops(), share);
    return place->id;
}

void Mixer::Change(VoiceId id, const Voice& voice)
{
    if (Playing* one = FindVoice(id))
        one->voice = voice;
}

void Mixer::Stop(VoiceId id)
{
    Playing* one = FindVoice(id);
    if (!one)
        return;
    if (output)
        output->Stop(one->channel);
    one->id = 0;
}

bool Mixer::IsPlaying(VoiceId id)
{
    return FindVoice(id);
}

// Opens the sound card again. Loops and music continue at their current position.
static void Reopen()
{
    output.reset(); // first, because only one output can be open
    if (!Mixer::Open())
        return;
    output->Pause(isPaused);
    for (Playing& one : playing)
        if (one.id)
            one.channel = output->Start(*one.clip, one.settings, one.Loops(),
                                        std::fmod(one.at, one.clip->seconds) / one.clip->seconds);
}

void Mixer::Update(float seconds)
{
    static float sinceLook = 0;
    constexpr float often = 1; // seconds between checks
    if (hasOpened && (sinceLook += seconds) > often)
    {
        sinceLook = 0;
        if (!output || output->IsLost()) // the sound server has quit
            Reopen();
    }
    if (blendTime < blendLength)
    {
        blendTime += seconds;
        for (std::size_t i = 0; i < levels.size(); ++i)
            levels[i] = Lerp(levelsBefore[i], levelsAfter[i], blendTime / blendLength);
    }
    const GroupSound groups = Groups();
    if (output)
        output->BeginChanges();
    for (Playing& one : playing)
    {
        if (!one.id)
            continue;
        const VoiceSettings settings = Hear(one, groups);
        one.at += seconds * settings.pitch;
        if (one.at >= one.clip->seconds && !one.Loops())
        {
            if (output)
                output->Leave(one.channel);
            one.id = 0;
        }
        else if (output && !(settings == one.settings))
            output->Change(one.channel, settings);
        one.settings = settings;
    }
    if (output)
        output->EndChanges();
}

// --- opening, closing and pausing

bool Mixer::Open()
{
    output = AudioOutput::Open();
    if (!output)
        return false;
    hasOpened = true;
    for (const auto& [name, clip] : Clips())
        if (clip.group != SoundGroup::Music)
            output->Prepare(clip); // decoding all of them only takes a moment
    return true;
}

bool Mixer::IsReady(std::string_view name)
{
    const SoundClip* clip = Find(name);
    return !output || !clip || output->IsReady(*clip);
}

void Mixer::Close()
{
    Reset();
    output.reset();
    hasOpened = false;
}

void Mixer::SetListener(Vector3 place, Vector3 right)
{
    listener = place;
    listenerRight = right;
}

void Mixer::Pause(bool paused)
{
    isPaused = paused;
    if (output)
        output->Pause(paused);
}

void Mixer::Reset()
{
    for (const Playing& one : playing)
        if (one.id && output)
            output->Stop(one.channel);
    playing.clear();
    values.clear();
    MoveTo(Snapshots().front().name, 0);
}

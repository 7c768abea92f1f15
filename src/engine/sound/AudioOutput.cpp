#include "engine/sound/AudioOutput.h"

#include "engine/core/DataFolder.h"
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <fcntl.h>
#include <mutex>
#include <thread>
#include <unistd.h>

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wall"
#pragma GCC diagnostic ignored "-Wextra"
#define STB_VORBIS_NO_PUSHDATA_API
#define STB_VORBIS_NO_STDIO
#include <stb/stb_vorbis.h>
#pragma GCC diagnostic pop

static constexpr int MostChannels = 128;
// Seconds. Effects that aren't decoded within this time are skipped, because late sounds would confuse players.
static constexpr float TooLate = 0.2f;
static constexpr float FadeOut = 0.1f; // seconds until the sound card has faded a stopped sound to silence

struct Sample
{
    enum State
    {
        None,
        Wanted,
        Ready, // the buffer is filled, or silent if the file is unreadable
    };
    std::atomic<State> state{None};
    ALuint buffer = 0;
    bool isMusic = false; // up to 13 MB each, so the buffer is freed when nothing plays it
};

struct Channel
{
    enum State
    {
        Free,
        Waiting, // its sample hasn't been decoded yet
        Playing,
        Fading,
        Left // can still be heard; reused after its clip has ended
    } state = Free;
    ALuint source = 0;
    Sample* sample = nullptr;
    bool loop = false;
    float share = 0;
    std::chrono::steady_clock::time_point asked; // time of the call to Start or Stop
    float Waited() const { return std::chrono::duration<float>(std::chrono::steady_clock::now() - asked).count(); }
};

struct AudioOutput::Parts
{
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::map<std::string, Sample, std::less<>> samples; // by clip; only the main thread adds to it
    std::vector<Channel> channels;
    std::vector<ALuint> starting; // sources to start together
    bool isPaused = false;

    std::mutex lock;
    std::condition_variable wake;
    std::deque<std::pair<std::string, Sample*>> wanted;
    bool ending = false;
    std::thread reader;

    ~Parts();
    Sample& Want(const SoundClip& clip);
    void Read();
    int FreeChannel();
    void Silence(Channel& channel);
    void StartReady();
};

// --- decoding: Want queues a clip, and the worker thread reads it

static void Unpack(const std::string& name, Sample& sample)
{
    const std::string path = Join("sounds/", name, ".ogg");
    const std::string file = ReadData(path).value_or("");
    int sides = 0, rate = 0;
    short* sound = nullptr;
    const int length = stb_vorbis_decode_memory(reinterpret_cast<const unsigned char*>(file.data()), int(file.size()),
                                                &sides, &rate, &sound);
    alGenBuffers(1, &sample.buffer);
    if (length > 0)
        alBufferData(sample.buffer, sides == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, sound,
                     length * sides * int(sizeof(short)), rate);
    else
        LogWarning(path, " can't be played");
    free(sound);
    sample.state = Sample::Ready;
}

void AudioOutput::Parts::Read()
{
    std::unique_lock guard(lock);
    while (!ending)
    {
        if (wanted.empty())
        {
            wake.wait(guard);
            continue;
        }
        const auto [name, sample] = wanted.front();
        wanted.pop_front();
        guard.unlock();
        Unpack(name, *sample);
        guard.lock();
    }
}

Sample& AudioOutput::Parts::Want(const SoundClip& clip)
{
    auto found = samples.find(clip.name);
    if (found == samples.end())
        found = samples.try_emplace(std::string(clip.name)).first;
    Sample& sample = found->second;
    if (sample.state == Sample::None)
    {
        sample.isMusic = clip.group == SoundGroup::Music;
        sample.state = Sample::Wanted;
        const std::lock_guard guard(lock);
        wanted.emplace_back(clip.name, &sample);
        wake.notify_one();
    }
    return sample;
}

// --- the sound card

// Without a sound card, system libraries fill the terminal with error messages.
static ALCdevice* OpenQuietly()
{
    const int terminal = dup(2), nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, 2);
    ALCdevice* device = alcOpenDevice(nullptr);
    dup2(terminal, 2);
    close(terminal);
    close(nowhere);
    return device;
}

std::unique_ptr<AudioOutput> AudioOutput::Open()
{
    setenv("ALSOFT_CONF", DataPath("sounds/openal.conf").c_str(), /*overwrite*/ 0);
    auto parts = std::make_unique<Parts>();
    parts->device = OpenQuietly();
    if (parts->device)
        parts->context = alcCreateContext(parts->device, nullptr);
    if (!parts->context || !alcMakeContextCurrent(parts->context))
        return nullptr;
    alDistanceModel(AL_NONE);
    parts->reader = std::thread([raw = parts.get()] { raw->Read(); });
    return std::unique_ptr<AudioOutput>(new AudioOutput(std::move(parts)));
}

AudioOutput::AudioOutput(std::unique_ptr<Parts> made) : parts(std::move(made)) {}
AudioOutput::~AudioOutput() = default;

bool AudioOutput::IsLost() const
{
    ALCint connected = 1;
    alcGetIntegerv(parts->device, ALC_CONNECTED, 1, &connected);
    return !connected;
}

AudioOutput::Parts::~Parts()
{
    if (reader.joinable())
    {
        {
            const std::lock_guard guard(lock);
            ending = true;
            wake.notify_one();
        }
        reader.join();
    }
    if (context)
    {
        for (const Channel& channel : channels)
            alDeleteSources(1, &channel.source);
        for (const auto& [name, sample] : samples)
            alDeleteBuffers(1, &sample.buffer);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
    }
    if (device)
        alcCloseDevice(device);
}

// --- channels

static void Apply(ALuint source, const VoiceSettings& settings)
{
    // Both ears hear every sound. With headphones, sounds on one side only are unpleasant.
    static constexpr float Widest = 0.6f;
    const float side = settings.side * Widest;
    alSourcef(source, AL_GAIN, settings.gain);
    alSourcef(source, AL_PITCH, settings.pitch);
    alSource3f(source, AL_POSITION, side, 0, -std::sqrt(1 - side * side));
}

void AudioOutput::Parts::Silence(Channel& channel)
{
    if (channel.state == Channel::Free)
        return;
    alSourceStop(channel.source);
    alSourcei(channel.source, AL_BUFFER, 0);
    Sample& sample = *channel.sample;
    const bool alone =
        std::none_of(channels.begin(), channels.end(), [&](const Channel& other)
                     { return &other != &channel && other.state != Channel::Free && other.sample == &sample; });
    if (sample.isMusic && alone && sample.state == Sample::Ready)
    {
        alDeleteBuffers(1, &sample.buffer);
        sample.buffer = 0;
        sample.state = Sample::None;
    }
    channel.state = Channel::Free;
}

int AudioOutput::Parts::FreeChannel()
{
    for (const Channel::State state : {Channel::Free, Channel::Left})
    {
        for (std::size_t i = 0; i < channels.size(); ++i)
        {
            ALint now = AL_STOPPED;
            if (channels[i].state == Channel::Left)
                alGetSourcei(channels[i].source, AL_SOURCE_STATE, &now);
            if (channels[i].state == state && now != AL_PLAYING)
            {
                Silence(channels[i]);
                return int(i);
            }
        }
    }
    Channel channel;
    alGetError();
    if (channels.size() < MostChannels)
        alGenSources(1, &channel.source);
    if (!channel.source || alGetError() != AL_NO_ERROR)
        return -1;
    channels.push_back(channel);
    return int(channels.size()) - 1;
}

void AudioOutput::Prepare(const SoundClip& clip)
{
    parts->Want(clip);
}

bool AudioOutput::IsReady(const SoundClip& clip) const
{
    const auto found = parts->samples.find(clip.name);
    return found != parts->samples.end() && found->second.state == Sample::Ready;
}

int AudioOutput::Start(const SoundClip& clip, const VoiceSettings& settings, bool loop, float share)
{
    if (parts->isPaused && !loop && clip.group != SoundGroup::Music)
        return -1;                          // otherwise these sounds would all start together when the game resumes
    const int place = parts->FreeChannel(); // before Want, because it can free the buffer of this clip
    if (place < 0)
        return -1;
    Sample& sample = parts->Want(clip);
    Channel& channel = parts->channels[std::size_t(place)];
    channel = {Channel::Waiting, channel.source, &sample, loop, share, std::chrono::steady_clock::now()};
    Apply(channel.source, settings);
    alSourcei(channel.source, AL_LOOPING, loop);
    alSourcei(channel.source, AL_SOURCE_RELATIVE, AL_TRUE);
    return place;
}

void AudioOutput::Parts::StartReady()
{
    starting.clear();
    for (Channel& channel : channels)
    {
        if (channel.state == Channel::Fading && channel.Waited() > FadeOut)
            Silence(channel);
        if (channel.state != Channel::Waiting || channel.sample->state != Sample::Ready)
            continue;
        if (channel.Waited() > TooLate && !channel.loop && !channel.sample->isMusic)
        {
            Silence(channel);
            continue;
        }
        ALint bytes = 0, bits = 16, sides = 1;
        alGetBufferi(channel.sample->buffer, AL_SIZE, &bytes);
        alGetBufferi(channel.sample->buffer, AL_BITS, &bits);
        alGetBufferi(channel.sample->buffer, AL_CHANNELS, &sides);
        alSourcei(channel.source, AL_BUFFER, ALint(channel.sample->buffer));
        if (channel.share > 0 && bytes > 0)
            alSourcei(channel.source, AL_SAMPLE_OFFSET, int(channel.share * float(bytes / (bits / 8 * sides))));
        channel.state = Channel::Playing;
        starting.push_back(channel.source);
    }
    if (!starting.empty())
        alSourcePlayv(ALsizei(starting.size()), starting.data());
}

void AudioOutput::Change(int channel, const VoiceSettings& settings)
{
    if (channel >= 0)
        Apply(parts->channels[std::size_t(channel)].source, settings);
}

void AudioOutput::Stop(int channel)
{
    if (channel < 0)
        return;
    Channel& stopped = parts->channels[std::size_t(channel)];
    if (stopped.state != Channel::Playing)
        return parts->Silence(stopped);
    alSourcef(stopped.source, AL_GAIN, 0);
    stopped.state = Channel::Fading;
    stopped.asked = std::chrono::steady_clock::now();
}

void AudioOutput::Leave(int channel)
{
    if (channel < 0)
        return;
    Channel& left = parts->channels[std::size_t(channel)];
    if (left.state == Channel::Playing)
        left.state = Channel::Left;
    else
        parts->Silence(left);
}

void AudioOutput::Pause(bool paused)
{
    parts->isPaused = paused;
    if (paused)
        alcDevicePauseSOFT(parts->device);
    else
        alcDeviceResumeSOFT(parts->device);
}

void AudioOutput::BeginChanges()
{
    alDeferUpdatesSOFT();
}

void AudioOutput::EndChanges()
{
    parts->StartReady();
    alProcessUpdatesSOFT();
}

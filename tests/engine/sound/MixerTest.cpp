#include "engine/sound/Mixer.h"
#include "engine/core/DataFolder.h"
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <thread>

struct MixerTest : testing::Test
{
    void SetUp() override { Mixer::Reset(); }
    void TearDown() override { Mixer::Close(); }
};

TEST_F(MixerTest, SoundsEndOnTimeWithoutAnAudioDevice)
{
    const float seconds = Mixer::Find("ui_click")->seconds;
    EXPECT_NEAR(seconds, 0.069f, 0.002f);
    const VoiceId click = Mixer::Play("ui_click"), slow = Mixer::Play("ui_click", {.pitch = 0.5f});
    const VoiceId fire = Mixer::Play("fire_loop");
    Mixer::Update(seconds * 0.9f);
    EXPECT_TRUE(Mixer::IsPlaying(click));
    Mixer::Update(seconds * 0.2f);
    EXPECT_FALSE(Mixer::IsPlaying(click));
    EXPECT_TRUE(Mixer::IsPlaying(slow));
    Mixer::Update(1000);
    EXPECT_FALSE(Mixer::IsPlaying(slow));
    EXPECT_TRUE(Mixer::IsPlaying(fire));
    Mixer::Stop(fire);
    EXPECT_FALSE(Mixer::IsPlaying(fire));

    const VoiceId next = Mixer::Play("ui_click"); // reuses the slot of a finished voice, but not its ID
    EXPECT_FALSE(Mixer::IsPlaying(click));
    EXPECT_TRUE(Mixer::IsPlaying(next));
}

TEST_F(MixerTest, MissingClipsPlayNothing)
{
    EXPECT_EQ(Mixer::Play("no_such_sound"), 0u);
    EXPECT_EQ(Mixer::Play(""), 0u);
    EXPECT_FALSE(Mixer::IsPlaying(0));
    EXPECT_EQ(Mixer::Find("drOMvex_ingame_01 (version2)"), Mixer::Find("drOMvex_ingame_01"));
}

TEST_F(MixerTest, MissingClipsAreLoggedWithASuggestion)
{
    std::string said;
    LogSink before = SetLogSink([&](LogLevel, std::string_view line) { said.append(line) += '\n'; });
    Mixer::Find("car_hron");
    SetLogSink(std::move(before));
    EXPECT_EQ(said, "there is no sound \"car_hron\"; write \"car_horn\"\n");
}

TEST_F(MixerTest, SoundFilesMatchTheClipTable)
{
    std::set<std::string> files, lines;
    for (const std::string& path : ListData("sounds", ".ogg"))
        files.insert(path.substr(7, path.size() - 11)); // "sounds/NAME.ogg"
    for (const auto& row : nlohmann::json::parse(*ReadData("sounds/sounds.json")))
    {
        const std::string name = row["name"];
        EXPECT_TRUE(lines.insert(name).second) << name << " is listed twice";
        EXPECT_GT(Mixer::Find(name)->seconds, 0.02f) << name;
    }
    EXPECT_EQ(files, lines);
}

TEST_F(MixerTest, ClipsUsedInTemplatesAndScenesExist)
{
    for (const char* folder : {"templates", "scenes"})
        for (const std::string& path : ListData(folder, ".txt"))
        {
            const std::string text = *ReadData(path);
            for (std::size_t at = 0; (at = text.find(" AudioSource", at)) != std::string::npos; ++at)
            {
                const std::string line = text.substr(at, text.find('\n', at) - at);
                const std::size_t from = line.find(" clip=");
                if (from == std::string::npos)
                    continue;
                const std::string clip = line.substr(from + 6, line.find(' ', from + 6) - from - 6);
                EXPECT_TRUE(Mixer::Find(clip)) << path << ": " << clip;
            }
        }
}

// Uses the real audio library, with a null device that discards all output.
TEST_F(MixerTest, ManySimultaneousSoundsReuseTheDevicesSources)
{
    setenv("ALSOFT_DRIVERS", "null", 1);
    ASSERT_TRUE(Mixer::Open());
    for (int i = 0; i < 6000 && !Mixer::IsReady("ui_click"); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    ASSERT_TRUE(Mixer::IsReady("ui_click"));

    const VoiceId music = Mixer::Play("drOMvex_GarageMusic", {.loop = true});
    for (int i = 0; i < 600; ++i) // far more than the device has sources
    {
        Mixer::Play(i % 3 ? "ui_click" : "explosion_big", {.place = {float(i), 0, 0}});
        if (i % 50 == 0)
            Mixer::Update(0.02f);
    }
    EXPECT_TRUE(Mixer::IsPlaying(music));
    Mixer::MoveTo("mute", 0.2f);
    Mixer::Pause(true);
    Mixer::Pause(false);
    Mixer::Update(5);
    Mixer::Stop(music);
}

// Sound, and the platform services of phones.
#include "../profile/Player.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/LocalPlatform.h"
#include "app/PluginsManager.h"
#include "engine/sound/Mixer.h"

struct AudioSystemTest : WithPlayer
{
    static AudioSystemManager& Audio()
    {
        AudioSystemManager::InitAudio();
        return *AudioSystemManager::musicManager;
    }
};

TEST_F(AudioSystemTest, SoundDependsOnSettingsPauseAndGarage)
{
    struct Case
    {
        bool music, sounds, paused, garage;
        const char* heard;
    };
    for (const Case& c : {Case{true, true, true, false, "noInGame"}, Case{true, true, false, true, "noInGame"},
                          Case{true, true, false, false, "allAudio"}, Case{true, false, false, false, "musicOnly"},
                          Case{false, true, true, false, "uOnly"}, Case{false, true, false, true, "uOnly"},
                          Case{false, true, false, false, "noMusic"}, Case{false, false, true, true, "mute"}})
    {
        Audio().SetIsMusic(c.music);
        Audio().SetIsSound(c.sounds);
        Audio().SetIsPause(c.paused);
        Audio().MuteInGame(c.garage);
        EXPECT_EQ(Mixer::Snapshot(), c.heard);
    }
}

TEST_F(AudioSystemTest, VolumesAreRestoredAfterARestart)
{
    Audio().SetVolumeMusic(0.5f);
    Audio().SetVolumeSFX(0);
    EXPECT_NEAR(Mixer::GetValue("Music"), -6.02f, 0.01f);
    Preferences::Save();
    Mixer::Reset();
    Mixer::SetValue("Music", 0);
    Restart();
    Audio();
    EXPECT_NEAR(Mixer::GetValue("Music"), -6.02f, 0.01f);
    EXPECT_EQ(Mixer::GetValue("Sounds"), -80);
}

struct LocalPlatformTest : WithPlayer
{
    void TearDown() override
    {
        LocalPlatform::behaviour = {};
        WithPlayer::TearDown();
    }
    static void Wait(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.1f)
            World::RunFrame(0.1f);
    }
};

TEST_F(LocalPlatformTest, UnrequestedAdsAreLimitedToThreePerDay)
{
    const DateTime noon = DateTime::Of(2026, 3, 1, 12);
    for (const int day : {0, 1})
    {
        Clock::SetCalendar((noon + day * OneDay).Milliseconds());
        for (int shown = 0; shown < 3; ++shown)
        {
            EXPECT_TRUE(PluginsManager::IsCanShowAdToday()) << day << " " << shown;
            PluginsManager::AdWillShow();
        }
        EXPECT_FALSE(PluginsManager::IsCanShowAdToday()) << day;
    }
}

TEST_F(LocalPlatformTest, SimulatesDelaysAndFailures)
{
    LocalPlatform::behaviour.delay = 1;
    PluginsManager::SubmitAchivment({"driver", 20}, 5);
    Wait(0.5f);
    EXPECT_EQ(LocalPlatform::Progress("driver"), 0);
    Wait(1);
    EXPECT_EQ(LocalPlatform::Progress("driver"), 25);

    PluginsManager::SubmitAchivment({"driver", 5}, 7);
    LocalPlatform::behaviour.fails = true;
    Wait(2);
    EXPECT_EQ(LocalPlatform::Progress("driver"), 25) << "the request has failed";
    LocalPlatform::behaviour = {.isSignedIn = false};
    PluginsManager::SubmitAchivment({"driver", 5}, 7);
    Wait(2);
    EXPECT_EQ(LocalPlatform::Progress("driver"), 25) << "nobody is signed in";
}

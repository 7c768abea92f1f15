#include "app/LocalPlatform.h"

#include "engine/core/Clock.h"
#include "engine/storage/Preferences.h"
#include <random>

static std::string StepsKey(std::string_view achievement)
{
    return Join("steps:", achievement);
}
static std::string ProgressKey(std::string_view achievement)
{
    return Join("progress:", achievement);
}
static constexpr const char* ScoreKey = "bestScore";
static constexpr const char* NotificationKey = "lastNotification";

LocalPlatform& LocalPlatform::instance()
{
    return FirstUse(_instance, "LocalPlatform");
}

void LocalPlatform::Ask(Answer answer, std::function<void()> store)
{
    StartRoutine(AnswerLater(std::move(answer), std::move(store)));
}

Routine LocalPlatform::AnswerLater(Answer answer, std::function<void()> store)
{
    for (float waited = 0; waited < behaviour.delay; waited += Clock::UnscaledFrameTime())
        co_yield NextFrame();
    const bool success = !behaviour.fails;
    if (success)
        store();
    answer(success);
}

void LocalPlatform::AddSteps(std::string_view achievement, int steps, Answer answer)
{
    Ask(std::move(answer),
        [key = StepsKey(achievement), steps] { Preferences::SetInt(key, Preferences::GetInt(key) + steps); });
}

void LocalPlatform::SetProgress(std::string_view achievement, double percent, Answer answer)
{
    Ask(std::move(answer), [key = ProgressKey(achievement), percent]
        { Preferences::SetFloat(key, std::max(Preferences::GetFloat(key), float(percent))); });
}

void LocalPlatform::SetScore(std::int64_t score, Answer answer)
{
    Ask(std::move(answer), [score] { Preferences::SetInt(ScoreKey, std::max(Score(), int(score))); });
}

void LocalPlatform::SignIn(Answer answer)
{
    Ask([answer = std::move(answer)](bool success) { answer(success && behaviour.isSignedIn); }, [] {});
}

void LocalPlatform::LogIn(Answer answer)
{
    Ask([answer = std::move(answer)](bool) { answer(behaviour.isLoggedIn); }, [] {});
}

void LocalPlatform::ShareLink(Answer answer)
{
    Ask(std::move(answer), [] {});
}

int LocalPlatform::ScheduleNotification(DateTime due, std::string_view title, std::string_view text)
{
    const int id = Preferences::GetInt(NotificationKey) + 1;
    Preferences::SetInt(NotificationKey, id);
    LogInfo("notification ", id, " at ", due.Text(), ": ", title, ", ", text);
    return id;
}

void LocalPlatform::CancelNotification(int id)
{
    LogInfo("notification ", id, " cancelled");
}

std::string LocalPlatform::DeviceID()
{
    constexpr const char* key = "DeviceUID";
    std::string id = Preferences::GetText(key);
    if (id.empty())
    {
        std::random_device source;
        for (int i = 0; i < 32; ++i)
            id += "0123456789abcdef"[source() & 15];
        Preferences::SetText(key, id);
    }
    return id;
}

double LocalPlatform::Progress(std::string_view achievement)
{
    return double(Preferences::GetFloat(ProgressKey(achievement)));
}

int LocalPlatform::Steps(std::string_view achievement)
{
    return Preferences::GetInt(StepsKey(achievement));
}

int LocalPlatform::Score()
{
    return Preferences::GetInt(ScoreKey);
}

DESCRIBE(LocalPlatform, Component);

#include "app/PluginsManager.h"

#include "app/Constants.h"
#include "app/LocalPlatform.h"
#include "app/PluginsManagerTracker.h"
#include "app/TextTools.h"
#include "engine/storage/Preferences.h"

PluginsManager* PluginsManager::instance()
{
    if (!std::exchange(inited, true))
    {
        LogInfo(">>>>>>>>>>>>>>>>>>>>>>>>>>>>> Init Plugin Manager");
        Object& made = NewObject("__PluginsManager");
        made.MakePersistent();
        __instance = made.Add<PluginsManager>();
        __instance->tracker = made.Add<PluginsManagerTracker>();
    }
    return __instance.Get();
}

void PluginsManager::OnStarted()
{
    LogInfo("========================== InitPlugins");
    Object& attribution = NewObject("Attribution");
    attribution.MakePersistent();
    LogInfo(attribution.Name());
    attribution.Add<PluginsManagerAttribution>();
    PluginsManagerTracker::FirstLaunch();
    PluginsManagerTracker::Login();
}

static void LogUpdate(bool success)
{
    LogInfo(">>>>>> Leaderboard update success: ", success);
}

void PluginsManager::AddAchivment(const Achievement& achievement, int value)
{
    if (LocalPlatform::behaviour.isSignedIn)
        LocalPlatform::instance().AddSteps(achievement.id, value, LogUpdate);
}

void PluginsManager::SubmitAchivment(const Achievement& achievement, int value)
{
    const double percent = std::clamp(100.0 * value / std::max(achievement.need, 1), 0.0, 100.0);
    LogInfo("+++++ ", value, " / ", achievement.need, "\t", WithDecimals(float(percent), 2));
    SubmitAchivment(achievement.id, percent);
}

void PluginsManager::SubmitAchivment(const char* id, double percent)
{
    const auto tell = [id = std::string(id)](bool success)
    { LogInfo(success ? "Reported achievement\t" : "Failed to report achievement\t", id); };
    if (LocalPlatform::behaviour.isSignedIn)
        LocalPlatform::instance().SetProgress(id, percent, tell);
}

void PluginsManager::GameCenterLeaderBoardSubmitScore(std::int64_t score)
{
    LogInfo(" === GameCenterLeaderBoardSubmitScore ", score);
    if (LocalPlatform::behaviour.isSignedIn)
        LocalPlatform::instance().SetScore(score, LogUpdate);
}

void PluginsManager::InitSocial()
{
    LogInfo("InitSocial");
    LocalPlatform::instance().SignIn(ProcessAuthentication);
}

void PluginsManager::ProcessAuthentication(bool success)
{
    LogInfo(success ? "signed in" : "not signed in");
}

void PluginsManager::SocialActiveAuth(bool success, std::string_view message)
{
    LogInfo(success, ' ', message);
}

void PluginsManager::FetchLeaderboard()
{
    if (LocalPlatform::behaviour.isSignedIn)
        LogInfo("leaderboard: ", LocalPlatform::Score());
}

void PluginsManager::ProcessLoadedAchievements(const std::vector<std::pair<std::string, double>>& list)
{
    if (list.empty())
        return LogInfo("Error: no achievements found");
    LogInfo("Got ", list.size(), " achievements");
    for (const auto& [id, percent] : list)
        LogInfo(id, ' ', percent);
}

static constexpr const char *adCountKey = "adCount", *adLastDateKey = "adLastDate";

bool PluginsManager::IsCanShowAdToday()
{
    const auto stored = ToNumber<std::int64_t>(Preferences::GetText(adLastDateKey));
    const DateTime today = DateTime::Now().Date(), last = stored ? DateTime::FromBinary(*stored) : today - OneDay;
    LogInfo("now ", today.Text(), " --- last ", last.Text());
    if (last != today)
    {
        LogInfo("Set Count 0");
        Preferences::SetInt(adCountKey, 0);
        Preferences::SetText(adLastDateKey, Join(today.ToBinary()));
        return true;
    }
    const int count = Preferences::GetInt(adCountKey);
    const bool isLeft = count < kMAX_AD_PER_DAY;
    if (!isLeft)
        LogInfo("IsCanShowAdToday ", count, "/", kMAX_AD_PER_DAY, " : FALSE");
    return isLeft;
}

void PluginsManager::AdWillShow()
{
    Preferences::SetInt(adCountKey, Preferences::GetInt(adCountKey) + 1);
}

int PluginsManager::PushLocalNotification(TimeSpan delay, std::string_view title, std::string_view message)
{
    return LocalPlatform::instance().ScheduleNotification(DateTime::Now() + delay, title, message);
}

void PluginsManager::PushLocalNotificationDelete(int key)
{
    LogInfo("Delete LocalNotification ", key);
    LocalPlatform::instance().CancelNotification(key);
}

// --------------------------------------------------------------------------------------------------------- attribution
void PluginsManagerAttribution::OnStarted()
{
    if (instance && !(instance == this))
        return Owner().Destroy(*this);
    instance = this;
    LogInfo("attribution begins");
    Owner().MakePersistent();
}

void PluginsManagerAttribution::AdWatched(std::string_view place) const
{
    LogInfo("ad_watched ", place);
}

// ------------------------------------------------------------------------------------------------------------- sharing
bool PluginsManagerSocial::IsLoggedIn()
{
    return LocalPlatform::behaviour.isLoggedIn;
}

void PluginsManagerSocial::Share()
{
    if (IsLoggedIn())
        return LocalPlatform::instance().ShareLink(
            [](bool success) { LogInfo(success ? "ShareLink success!" : "ShareLink Error: cancelled"); });
    isTryShare = true;
    LocalPlatform::instance().LogIn(
        [self = Ref<PluginsManagerSocial>(this)](bool success)
        {
            if (!self)
                return;
            const bool isWanted = std::exchange(self->isTryShare, false);
            if (!success)
                LogInfo("User cancelled login");
            else if (isWanted)
                self->Share();
        });
}

DESCRIBE(PluginsManager, Component);
DESCRIBE(PluginsManagerAttribution, Component);
DESCRIBE(PluginsManagerSocial, Component, Share);

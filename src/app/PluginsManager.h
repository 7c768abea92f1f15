#pragma once
// Access to the platform services: achievements, leaderboard, notifications, attribution and sharing. None of these
// calls block.
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"
#include <string>
#include <vector>

class PluginsManagerTracker;
struct Achievement;

class PluginsManager : public Component
{
public:
    static PluginsManager* instance();
    Ref<PluginsManagerTracker> tracker;

    // --- achievements; ignored unless the player is signed in
    static void AddAchivment(const Achievement& achievement, int value);    // adds to the progress
    static void SubmitAchivment(const Achievement& achievement, int value); // sets the progress, but never lowers it
    static void SubmitAchivment(const char* id, double percent);
    static void GameCenterLeaderBoardSubmitScore(std::int64_t score);
    static void InitSocial(); // signs the player in
    static void ProcessAuthentication(bool success);
    static void SocialActiveAuth(bool success, std::string_view message);
    static void FetchLeaderboard();
    static void ProcessLoadedAchievements(const std::vector<std::pair<std::string, double>>& list); // id and percent

    // --- interstitial ads, limited per day; not used
    static constexpr int kMAX_AD_PER_DAY = 3;
    static bool IsCanShowAdToday(); // resets the counter on the first call of a day
    static void AdWillShow();

    // Returns the notification's key.
    static int PushLocalNotification(TimeSpan delay, std::string_view title, std::string_view message);
    static void PushLocalNotificationDelete(int key);

private:
    void OnStarted() override;
    static inline Ref<PluginsManager> __instance;
    static inline bool inited = false;
};

// Logs which rewarded videos were watched to the end.
class PluginsManagerAttribution : public Component
{
public:
    static inline Ref<PluginsManagerAttribution> instance;
    void AdWatched(std::string_view place) const;

private:
    void OnStarted() override;
};

class PluginsManagerSocial : public Component
{
public:
    void Share(); // shares the game's page; logs in first if necessary
    static bool IsLoggedIn();

private:
    bool isTryShare = false; // share after the login
};

#pragma once
// The game's door to the services around it: achievements, the leaderboard, notifications, attribution, sharing.
// None of them is ever waited for.
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"
#include <string>
#include <vector>

class PluginsManagerTracker;
struct Achievement;

class PluginsManager : public Component
{
public:
    static PluginsManager* instance(); // made once in a run, by the first call
    Ref<PluginsManagerTracker> tracker;

    // --- achievements; nothing happens while nobody is signed in
    static void AddAchivment(const Achievement& achievement, int value);    // so many steps more
    static void SubmitAchivment(const Achievement& achievement, int value); // so many in all
    static void SubmitAchivment(const char* id, double percent);
    static void GameCenterLeaderBoardSubmitScore(std::int64_t score);
    static void InitSocial(); // signs the player in
    static void ProcessAuthentication(bool success);
    static void SocialActiveAuth(bool success, std::string_view message);
    static void FetchLeaderboard();
    static void ProcessLoadedAchievements(const std::vector<std::pair<std::string, double>>& list); // ids and percent

    // --- advertisements that nobody asked for: so many a day
    static constexpr int kMAX_AD_PER_DAY = 3;
    static bool IsCanShowAdToday(); // counts anew from the first question of a day
    static void AdWillShow();

    static int PushLocalNotification(TimeSpan delay, std::string_view title, std::string_view message); // gives its key
    static void PushLocalNotificationDelete(int key);

private:
    void OnStarted() override;
    static inline Ref<PluginsManager> __instance;
    static inline bool inited = false;
};

// Tells who brought the player here; it hears of every video that was shown.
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
    void Share(); // the game's page; asks to log in first
    static bool IsLoggedIn();

private:
    bool isTryShare = false; // once logged in
};

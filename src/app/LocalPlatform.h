#pragma once
// A local replacement for the platform services of a phone: achievements, leaderboard, sign-in, sharing and
// notifications. Achievements and scores are stored on this machine; nothing is sent anywhere. Like the real services
// it answers with a delay and can fail; tests configure that through `behaviour`.
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"
#include <functional>
#include <string>

struct PlatformBehaviour
{
    bool isSignedIn = true;  // games service
    bool isLoggedIn = false; // social network
    bool fails = false;
    float delay = 0.2f; // seconds until a request is answered
};

class LocalPlatform : public Component
{
public:
    static inline PlatformBehaviour behaviour;
    static LocalPlatform& instance();

    using Answer = std::function<void(bool success)>;
    void AddSteps(std::string_view achievement, int steps, Answer answer);
    void SetProgress(std::string_view achievement, double percent, Answer answer);
    void SetScore(std::int64_t score, Answer answer);
    void SignIn(Answer answer); // games service
    void LogIn(Answer answer);  // social network; fails unless behaviour.isLoggedIn
    void ShareLink(Answer answer);
    int ScheduleNotification(DateTime due, std::string_view title, std::string_view text); // returns its id
    void CancelNotification(int id);

    static std::string DeviceID();                        // random, generated on first use
    static double Progress(std::string_view achievement); // percent
    static int Steps(std::string_view achievement);
    static int Score();

private:
    Routine AnswerLater(Answer answer, std::function<void()> store);
    void Ask(Answer answer, std::function<void()> store);
    static inline Ref<LocalPlatform> _instance;
};

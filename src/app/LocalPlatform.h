#pragma once
// What phones offer around a game, played by this machine: it keeps achievements and scores, shares nothing, and tells
// nobody anything. Like the real thing it answers later, and sometimes not as hoped; tests set how.
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"
#include <functional>
#include <string>

struct PlatformBehaviour
{
    bool isSignedIn = true;  // to the games service
    bool isLoggedIn = false; // to the social network
    bool fails = false;
    float delay = 0.2f; // seconds until it answers
};

class LocalPlatform : public Component
{
public:
    static inline PlatformBehaviour behaviour;
    static LocalPlatform& instance(); // made on first use

    using Answer = std::function<void(bool success)>;
    void AddSteps(std::string_view achievement, int steps, Answer answer);
    void SetProgress(std::string_view achievement, double percent, Answer answer);
    void SetScore(std::int64_t score, Answer answer);
    void SignIn(Answer answer); // to the games service
    void LogIn(Answer answer);  // to the social network; nobody is asked here: cancelled
    void ShareLink(Answer answer);
    int ScheduleNotification(DateTime due, std::string_view title, std::string_view text); // gives its id
    void CancelNotification(int id);

    static double Progress(std::string_view achievement); // percent
    static int Steps(std::string_view achievement);
    static int Score();

private:
    Routine AnswerLater(std::shared_ptr<Answer> answer, std::shared_ptr<std::function<void()>> store);
    void Ask(Answer answer, std::function<void()> store);
    static inline Ref<LocalPlatform> _instance;
};

#include "hud/UI_MissionCompleteMessage.h"

#include "app/MoneyFormater.h"
#include "app/Screens.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/core/FirstCopy.h"
#include "engine/core/World.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "garage/PopUpManager.h"
#include "garage/UI_MissionWindow.h"
#include "hud/UI_InGameUIs.h"
#include "hud/UI_Message.h"
#include "modes/GameMissionController.h"
#include "profile/TaskReward.h"

static std::string RewardText(const TaskReward& reward)
{
    const std::pair<const char*, int> items[] = {
        {"coin", reward.ToCoins()}, {"crystal", reward.ToCrystals()}, {"xp", reward.ToXP()}};
    std::string text;
    for (const auto& [icon, amount] : items)
        if (amount > 0)
            text += Join(text.empty() ? "" : "   ", "<sprite=", icon, "> ", MoneyFormater::IntToMoneyString(amount));
    return text;
}

// Returns true while the dark bar at the top is visible, or about to appear with the results.
static bool HasResults()
{
    const GameMissionController* round = GameMissionController::Instance();
    return round && (round->IsDriverFinished(round->me) || UI_InGameUIs::HasBars());
}

// Rewards are only shown when the player has time to read them: with the results, or in the garage.
static bool CanBeRead(const std::string& reward)
{
    const GameMissionController* const round = GameMissionController::Instance();
    return reward.empty() || (!Screens::isPreloaderShowed() && (!round || round->IsDriverFinished(round->me)));
}

// Returns true while a toast is visible. Together with a notification, it would hide the road.
static bool IsRoundSpeaking()
{
    const UI_Message* const toasts = World::FindOne<UI_Message>();
    return toasts && toasts->root->IsActive();
}

// Returns true while the mission window is open. It marks completed tasks itself.
static bool AreTasksShown()
{
    return UI_MissionWindow::instance && UI_MissionWindow::instance->IsVisible();
}

void UI_MissionCompleteMessage::MessageStack(std::string_view title, std::string_view disc, std::string_view sprite,
                                             int num, const TaskReward* rew)
{
    const bool isTask = num == NoNumber && !rew && !disc.empty();
    if (isTask && AreTasksShown())
        return;
    UI_MissionCompleteMessage& own = FirstCopy(instance, "MissionToast");
    own.waiting.push_back(
        {num == NoNumber ? std::string(title) : Join(title, " ", MoneyFormater::IntToMoneyString(num)),
         std::string(disc), std::string(sprite), rew ? RewardText(*rew) : ""});
    if (!own.showMessage.IsRunning())
        own.showMessage = own.StartRoutine(own.ShowAll());
}

Routine UI_MissionCompleteMessage::ShowAll()
{
    constexpr float readingTime = 2, silence = 0.5f; // seconds; silence: wait after toasts, which have priority
    float quiet = 0;
    while (!waiting.empty())
    {
        quiet = IsRoundSpeaking() ? 0 : quiet + Clock::UnscaledFrameTime();
        const auto next = std::ranges::find_if(waiting, CanBeRead, &Message::reward);
        if (next == waiting.end() || (GameMissionController::Instance() && quiet < silence) ||
            PopUpManager::IsOpen()) // the notification would cover that window
        {
            co_yield NextFrame();
            continue;
        }
        const Message message = std::move(*next);
        waiting.erase(next);
        titleM->SetText(message.title);
        discM->SetText(message.disc);
        discM->Owner().SetActive(!message.disc.empty());
        iconMessage->sprite = message.icon;
        iconMessage->Owner().SetActive(!message.icon.empty());
        rewardText->SetText(message.reward);
        rewardText->Owner().SetActive(!message.reward.empty());
        constexpr float inTheBar = -12, belowTabs = -140; // the dark bar at the top has room in the middle
        constexpr float aboveRoad = -28;                  // like the toasts
        constexpr float belowTasks = -880;                // further up it would seem to belong to the next mission
        place->SetAnchoredY(HasResults()                        ? inTheBar
                            : GameMissionController::Instance() ? aboveRoad
                            : AreTasksShown()                   ? belowTasks
                                                                : belowTabs);
        messageObj->SetActive(true);
        anim->Restart("anim_Misson_Message");
        while (anim->IsPlaying())
            co_yield NextFrame();
        co_yield Seconds(readingTime);
        anim->Restart("UI_Event_message_End");
        while (anim->IsPlaying())
            co_yield NextFrame();
        messageObj->SetActive(false);
    }
}

DESCRIBE(UI_MissionCompleteMessage, Component, place, messageObj, anim, titleM, discM, rewardText, iconMessage);

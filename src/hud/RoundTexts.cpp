// Texts of GUIinGame2: place, laps, time, announcements and timed messages.
#include "engine/animation/AnimationPlayer.h"
#include "engine/interface/Text.h"
#include "engine/interface/TextLines.h"
#include "engine/storage/Texts.h"
#include "hud/GUIinGame2.h"
#include "hud/MaterialPanel.h"
#include "modes/GameMissionController.h"
#include "profile/StatSystem.h"
#include "ui/ShownName.h"

static constexpr float SignTime = 3; // seconds that signs and announcements stay

// ------------------------------------------------------------------------------------------------- place, laps, time
void GUIinGame2::SetPlayerPosition(int place, int count, std::string_view)
{
    SetPositionText(Join(place, '/', count));
}

// Writes a text like "3/6", with the part before the slash large and bright, and plays `pulse` if the text has changed.
static void ShowChange(const Ref<Text>& where, std::string& shown, std::string_view text, std::string_view size,
                       AnimationPlayer* pulse)
{
    if (!where || shown == text)
        return;
    shown = text;
    const std::size_t slash = std::min(text.find('/'), text.size());
    where->SetText(Join("<b>", text.substr(0, slash), "</b>", size, text.substr(slash)));
    if (pulse)
        pulse->Restart(pulse->clip);
}

void GUIinGame2::SetPositionText(std::string_view text)
{
    ShowChange(positionText, shownPosition, text, "<size=50>", posNumAnimation.Get());
}

void GUIinGame2::SetInfoText(std::string_view text)
{
    ShowChange(infoText, shownInfo, text, "", lapsNumAnimation.Get());
}

void GUIinGame2::ShowTime(float seconds)
{
    if (timeText)
        timeText->SetText(FloatToTimeString(std::max(0.f, seconds), true));
}

void GUIinGame2::ShowPing(float seconds)
{
    if (timeText)
        timeText->SetText(FloatToPingString(std::max(0.f, seconds)));
}

std::string GUIinGame2::FloatToTimeString(float seconds, bool isShowMiliseconds)
{
    const auto two = [](int number) { return Join(number < 10 ? ":0" : ":", number); };
    const int whole = Truncate(seconds);
    return Join(whole / 60, two(whole % 60), isShowMiliseconds ? two(Truncate((seconds - float(whole)) * 100)) : "");
}

std::string GUIinGame2::FloatToPingString(float seconds)
{
    const int milliseconds = Truncate(seconds * 1000);
    return Join("ping ", milliseconds < 10 ? "0" : "", milliseconds);
}

// ------------------------------------------------------------------------------------------- announcements and signs
void GUIinGame2::showFinalLap()
{
    if (!FinalLap->Owner().IsSwitchedOn())
        StartRoutine(ShowForAWhile(FinalLap->Owner()));
}

void GUIinGame2::ShowGoalMessage(int teamIndex, const std::string& driverName)
{
    FinalLap->SetText(Join("<color=", teamIndex == 1 ? "blue" : "red", '>', Texts::Get("ID_GOAL"), '\n',
                           WithoutTags(ShownName(driverName)), "</color>"));
    showFinalLap();
}

void GUIinGame2::showWrongWay()
{
    if (!wrongWayObject->IsSwitchedOn())
        wrongWaySign = StartRoutine(ShowForAWhile(*wrongWayObject));
}

void GUIinGame2::HideWrongWay()
{
    wrongWaySign.Stop(); // otherwise it would hide the next sign too early
    wrongWayObject->SetActive(false);
}

Routine GUIinGame2::HideItems()
{
    co_yield Seconds(0.2f);
    HideWrongWay();
}

Routine GUIinGame2::ShowForAWhile(Ref<Object> sign)
{
    sign->SetActive(true);
    co_yield Seconds(SignTime);
    if (sign)
        sign->SetActive(false);
}

void GUIinGame2::SetNetworkConnectionProblem(bool isProblem)
{
    Show(connectionProblemMessage, isProblem);
}

void GUIinGame2::ShowWaitPlayersPanel(bool isShow)
{
    Show(waitPlayersPanel, isShow);
}

void GUIinGame2::Statistic()
{
    statisticPanel->SetActive(!statisticPanel->IsSwitchedOn());
    statisticText->SetText(StatSystem::GetStatisticString());
}

// ---------------------------------------------------------------------------------------------------- timed messages
void GUIinGame2::SendMessageUI(float seconds, const std::string& text, int timer, int size)
{
    StartRoutine(WaitSend(seconds, text, timer, size));
}

void GUIinGame2::ShowDisconnectedPlayer(const std::string& name)
{
    SendMessageUI(2, Join(WithoutTags(ShownName(name)), ' ', Texts::Get("ID_Disconnected")), 0, 32);
}

Routine GUIinGame2::WaitSend(float seconds, std::string text, int timer, int size)
{
    co_yield Seconds(3);
    const auto isLoading = []
    {
        const GameMissionController* const round = GameMissionController::Instance();
        return round && round->gameState == GameMissionController::GameState::Loading;
    };
    const auto free = [this]
    { return std::ranges::find_if(materialPanels, [](const auto& panel) { return panel->isFree; }); };
    const double ready = Clock::Now();
    while (isLoading() || !root->IsActive() || free() == materialPanels.end())
        co_yield NextFrame();
    if (timer != 0) // the countdown has continued while the message waited
        seconds -= float(Clock::Now() - ready);
    if (seconds > 0)
        (*free())->Show(seconds, text, timer, size);
}

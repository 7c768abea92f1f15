#include "hud/MultiplayerWaitingInfoWidget.h"

#include "app/AudioSystemManager.h"
#include "engine/core/Object.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "framework/core/TimeInfo.h"
#include "hud/ShownName.h"
#include "hud/UI_InGameUIs.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/RoomManager.h"

std::string SecondsText(std::int64_t milliseconds)
{
    if (milliseconds <= 0)
        return "0,0";
    const std::string part = std::to_string(milliseconds % 1000);
    return Join(milliseconds / 1000, ",", std::string(3 - part.size(), '0'), part);
}

void MultiplayerWaitingInfoWidget::OnFrame()
{
    const std::int64_t countdown = MultiplayerController::Instance().StartRoundTimestamp(); // none: somebody is missing
    spinner->SetActive(!countdown);
    if (countdown)
        words->SetText(
            Join(Texts::Get("ID_ui_starts_in", "ui"), " ", SecondsText(countdown - Vek::TimeInfo::GlobalTimestamp())));
    else
        words->SetKey("waiting");

    constexpr int longWay = 150; // ms: the others see it
    static const Color You = Color::Hex(0xFF9A3D), Plain;
    const auto& players = Dromvex::Client::RoomManager::Instance().Players.Players;
    for (std::size_t i = 0; i < rows.size(); ++i)
    {
        rows[i]->SetActive(i < players.size());
        if (i >= players.size())
            continue;
        const auto& player = players[i];
        names[i]->SetText(ShownName(player.Name));
        names[i]->color = player.PlayerId == MultiplayerController::Instance().myNetID() ? You : Plain;
        pings[i]->SetText(Join("[", player.Ping, "ms] ", player.ReadyForBattle ? "Готов" : "Не готов"));
        pings[i]->isWarning = player.Ping > longWay;
        waits[i]->SetActive(!player.ReadyForBattle);
        ready[i]->SetActive(player.ReadyForBattle);
    }
}

void MultiplayerWaitingInfoWidget::Leave()
{
    AudioSystemManager::ClickSound("ui_back");
    UI_InGameUIs::LeaveRound();
}

void MultiplayerInternetProblemWidget::OnFrame()
{
    _textTimer->SetText(SecondsText(MultiplayerController::Instance().InternetProblemDelta()));
}

void MultiplayerInternetProblemWidget::Fade(float share)
{
    const Camera* const camera = Camera::First();
    if (ColorGrading* colors = camera ? camera->Owner().Get<ColorGrading>() : nullptr)
        colors->overBlend = share;
}

DESCRIBE(MultiplayerWaitingInfoWidget, Component, words, spinner, rows, waits, ready, names, pings, Leave);
DESCRIBE(MultiplayerInternetProblemWidget, Component, _textTimer);

#include "hud/MultiplayerWaitingInfoWidget.h"

#include "app/AudioSystemManager.h"
#include "engine/core/Object.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "framework/core/TimeInfo.h"
#include "hud/UI_InGameUIs.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/RoomManager.h"
#include "protocol/GameConfig.h"
#include "ui/ShownName.h"

void MultiplayerWaitingInfoWidget::OnFrame()
{
    // Server time in ms at which the countdown to the start begins; 0 while players are missing.
    const std::int64_t countdown = MultiplayerController::Instance().StartRoundTimestamp();
    spinner->SetActive(!countdown);
    if (countdown)
    {
        // Length of the start countdown in seconds. The displayed time includes it.
        constexpr int trafficLight = Dromvex::Gameplay::GameConfig::Round::Countdown / 1000;
        const std::int64_t left = std::max<std::int64_t>(countdown - Vek::TimeInfo::GlobalTimestamp(), 0);
        words->SetText(Join(Texts::Get("ID_ui_starts_in", "ui"), " ", trafficLight + (left + 999) / 1000));
    }
    else
        words->SetKey("waiting");

    constexpr int highPing = 150; // ms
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
        pings[i]->SetText(player.Ping ? Join(player.Ping, " ", Texts::Get("ID_ui_ms", "ui")) : "");
        pings[i]->isWarning = player.Ping > highPing;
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
    const int hundredths = MultiplayerController::Instance().InternetProblemDelta() / 10;
    _textTimer->SetText(Join(hundredths / 100, Texts::Get("ID_ui_decimal_mark", "ui"), hundredths / 10 % 10,
                             hundredths % 10, ' ', Texts::Get("ID_weapons_upgrade_sec")));
}

void MultiplayerInternetProblemWidget::Fade(float share)
{
    const Camera* const camera = Camera::First();
    if (ColorGrading* colors = camera ? camera->Owner().Get<ColorGrading>() : nullptr)
        colors->overBlend = share;
}

DESCRIBE(MultiplayerWaitingInfoWidget, Component, words, spinner, rows, waits, ready, names, pings, Leave);
DESCRIBE(MultiplayerInternetProblemWidget, Component, _textTimer);

#include "hud/MultiplayerWaitingInfoWidget.h"

#include "engine/core/Object.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "framework/core/TimeInfo.h"
#include "hud/ShownName.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/RoomManager.h"

std::string SecondsText(std::int64_t milliseconds)
{
    const std::int64_t hundredths = std::max<std::int64_t>(milliseconds, 0) / 10;
    return Join(hundredths / 100, ',', hundredths / 10 % 10, hundredths % 10);
}

void MultiplayerWaitingInfoWidget::OnFrame()
{
    const std::int64_t start = MultiplayerController::Instance().StartRoundTimestamp();
    _textTimer->SetText(start ? SecondsText(start - Vek::TimeInfo::GlobalTimestamp()) : "");
    words->SetKey(start ? "starts_in" : "waiting");
    spinner->SetActive(!start);

    constexpr int longWay = 150; // ms: the others see it
    static const Color You = Color::Hex(0xFF9A3D), Warning = Color::Hex(0xFF7272), Plain;
    const auto& players = Dromvex::Client::RoomManager::Instance().Players.Players;
    for (std::size_t i = 0; i < rows.size(); ++i)
    {
        rows[i]->SetActive(i < players.size());
        if (i >= players.size())
            continue;
        const auto& player = players[i];
        names[i]->SetText(ShownName(player.Name));
        names[i]->color = player.PlayerId == MultiplayerController::Instance().myNetID() ? You : Plain;
        pings[i]->SetText(player.Ping ? Join(player.Ping, " ms") : "");
        pings[i]->color = player.Ping > longWay ? Warning : Plain;
        waits[i]->SetActive(!player.ReadyForBattle);
        ready[i]->SetActive(player.ReadyForBattle);
    }
}

void MultiplayerInternetProblemWidget::OnFrame()
{
    _textTimer->SetText(Join(SecondsText(MultiplayerController::Instance().InternetProblemDelta()), ' ',
                             Texts::Get("ID_weapons_upgrade_sec")));
}

void MultiplayerInternetProblemWidget::Fade(float share)
{
    const Camera* const camera = Camera::First();
    if (ColorGrading* colors = camera ? camera->Owner().Get<ColorGrading>() : nullptr)
        colors->overBlend = share;
}

DESCRIBE(MultiplayerWaitingInfoWidget, Component, _textTimer, words, spinner, rows, waits, ready, names, pings);
DESCRIBE(MultiplayerInternetProblemWidget, Component, _textTimer);

#include "hud/MultiplayerDebugWidget.h"

#include "engine/core/Object.h"
#include "engine/interface/Text.h"
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkEngine.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/TimeSyncManager.h"
#include "round/SharedObjectsController.h"

std::string_view MultiplayerDebugWidget::DelayBand(int milliseconds)
{
    constexpr std::pair<int, std::string_view> bands[] = {
        {50, "<50"}, {100, "50-100"}, {150, "100-150"}, {200, "150-200"}, {400, "200-400"}};
    for (const auto& [beyond, text] : bands)
        if (milliseconds < beyond)
            return text;
    return "400+";
}

void MultiplayerDebugWidget::OnEnabled()
{
    const auto onMessage = [this](auto&) { _lastServerRecievedTime = Vek::TimeInfo::RealSeconds(); };
    _onEvent.Subscribe({this, onMessage});
    _onResponse.Subscribe({this, onMessage});
    _msg->SetText("");
}

void MultiplayerDebugWidget::OnFrame()
{
    constexpr double period = 0.1, maximaLast = 2; // seconds
    const double now = Vek::TimeInfo::RealSeconds();
    if (!OnlineRound::Now() || now - _lastTimeUpdated < period)
        return;
    _lastTimeUpdated = now;
    if (now - _resetTimer > maximaLast)
        _resetTimer = now, _maxPing = _maxServerRecievedTime = 0;
    _ping = Dromvex::Client::TimeSyncManager::Instance().Ping();
    _delay = _lastServerRecievedTime > 0 ? int((now - _lastServerRecievedTime) * 1000) : 0;
    _maxPing = std::max(_maxPing, _ping);
    _maxServerRecievedTime = std::max(_maxServerRecievedTime, _delay);
    _msg->SetText(Line());
}

std::string MultiplayerDebugWidget::Line() const
{
    const auto padded = [](auto value, std::size_t width)
    {
        std::string text = Join(value);
        text.resize(std::max(text.size(), width), ' ');
        return text;
    };
    const MultiplayerController& online = MultiplayerController::Instance();
    std::string players, updated;
    int missing = -online.myNetID(); // sum of the missing ids; the player's own is never received
    for (const auto& player : online.players)
    {
        players += Join(player->networkID, ';');
        missing += player->networkID;
    }
    for (const int id : online.carIdsThatsUpdated)
    {
        updated += Join(id, ';');
        missing -= id;
    }
    return Join("P: ", padded(_ping, 4), "|MP: ", padded(_maxPing, 4), " |D: ", padded(DelayBand(_delay), 7),
                "|MD: ", padded(_maxServerRecievedTime, 6),
                "|M: ", padded(online.SharedObjects().MasterPlayerName(), 10), "|", missing != 0 ? "(!)" : "", "|",
                players, "|", updated);
}

DESCRIBE(MultiplayerDebugWidget, Component, _msg);

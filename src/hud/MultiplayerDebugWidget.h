#pragma once
#include "engine/core/Component.h"
#include "framework/core/Event.h"

class Text;
namespace Vek::Client
{
class NetworkEventReceived;
class NetworkResponseReceived;
}

// Connection statistics of an online round in one line:
// P ping, MP largest ping, D time since the last server message, MD longest such time, M player whose client simulates
// the ball, the treasure and the clock, (!) if some players have never sent an update, ids of all players, ids of those
// who have
class MultiplayerDebugWidget : public Component
{
public:
    static std::string_view DelayBand(int milliseconds);

private:
    void OnEnabled() override;
    void OnFrame() override;
    std::string Line() const;
    Ref<Text> _msg;
    double _lastServerRecievedTime = 0, _lastTimeUpdated = 0, _resetTimer = 0; // real time in seconds
    int _ping = 0, _maxPing = 0, _delay = 0, _maxServerRecievedTime = 0;       // ms; the maxima are reset every 2 s
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onEvent;
    Vek::EventObserver<Vek::Client::NetworkResponseReceived> _onResponse;
};

#pragma once
#include "engine/core/Component.h"
#include "framework/core/Event.h"

class Text;
namespace Vek::Client
{
class NetworkEventReceived;
class NetworkResponseReceived;
}

// Connection statistics of an online round in one line, for example:
//     P: 45  |MP: 120  |D: <50    |MD: 230   |M: Anna      |(!)|1;2;3;|2;
// P is the ping, D the time since the last server message, and MP and MD are their recent maxima, all in milliseconds.
// M is the player whose client simulates the ball, the treasure and the clock. At the end are the ids of all players,
// and of those who have sent an update. (!) means that some have never sent one.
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

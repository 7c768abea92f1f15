#pragma once
#include "engine/core/Component.h"
#include "framework/core/Event.h"

class Text;
namespace Vek::Client
{
class NetworkEventReceived;
class NetworkResponseReceived;
}

// One line about the connection of an online round, beside the other statistics:
//   P ping, MP its largest, D silence of the server, MD its longest, M who decides about ball and clock, ids of the
//   players, ids of those who were heard of; (!) when somebody never was
class MultiplayerDebugWidget : public Component
{
public:
    static std::string_view DelayBand(int milliseconds);

private:
    void OnEnabled() override;
    void OnFrame() override;
    std::string Line() const;
    Ref<Text> _msg;
    double _lastServerRecievedTime = 0, _lastTimeUpdated = 0, _resetTimer = 0; // s of real time
    int _ping = 0, _maxPing = 0, _delay = 0, _maxServerRecievedTime = 0;       // ms; of the last 2 s
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onEvent;
    Vek::EventObserver<Vek::Client::NetworkResponseReceived> _onResponse;
};

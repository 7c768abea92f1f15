#pragma once
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkTasks.h"

#include <deque>

namespace Dromvex::Client
{
class TimeSyncTask : public Vek::SubscribableTask<TimeSyncTask>
{
public:
    std::int64_t ReceivedTimestamp = 0; // ms on the server's clock, when it received the request
    void Activate() override;
};

// Synchronises the shared clock with the game server, once per second. Only the fastest exchanges count: if a request
// is lost and sent again, its round trip looks too long.
class TimeSyncManager : public Vek::BaseManager<TimeSyncManager>
{
public:
    TimeSyncManager();
    int Ping() const { return int(RoundTripTime() * 0.5); } // ms, one way
    int RoundTripTime() const { return int(_rtt); }         // ms
    bool IsReadyForSync() const { return _currentRoute.has_value(); }
    void ResetTimeSync();

private:
    struct RouteTimeData // ms
    {
        std::int64_t ClientSendTimestamp = 0, ServerReceivedTimestamp = 0;
    };
    struct Sample // ms
    {
        double rtt, offset;
    };
    void OnUpdate();
    void OnNetworkEvent(Vek::Client::NetworkEventReceived& received);
    void OnNetworkStatus(Vek::Client::NetworkEngineEvent& event);
    void OnApplication(Vek::ApplicationEvent& event);
    void AddSample(Sample sample);

    std::deque<Sample> _samples; // from the last minute
    double _rtt = 0;
    std::optional<RouteTimeData> _currentRoute; // of the latest request that got a response
    float _sendSyncTimer = 0;
    int _resets = 0;
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onNetworkEvent;
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _onStatus;
    Vek::EventObserver<Vek::ApplicationEvent> _onApplication;
    Vek::TimingUpdate _updateTiming;
};
}

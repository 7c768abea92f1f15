#pragma once
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkTasks.h"

#include <deque>

namespace Dromvex::Client
{
// Asks the server what time it is.
class TimeSyncTask : public Vek::SubscribableTask<TimeSyncTask>
{
public:
    std::int64_t ReceivedTimestamp = 0; // ms of its clock, when the question came
    void Activate() override;
};

// Keeps the shared clock close to the game server's: one exchange a second. The fastest ones tell the truth: a request
// that was lost on its way looks like a long one.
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

    std::deque<Sample> _samples; // of the last minute
    double _rtt = 0;
    std::optional<RouteTimeData> _currentRoute; // the last one that was answered
    float _sendSyncTimer = 0;
    int _resets = 0;
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onNetworkEvent;
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _onStatus;
    Vek::EventObserver<Vek::ApplicationEvent> _onApplication;
    Vek::TimingUpdate _updateTiming;
};
}

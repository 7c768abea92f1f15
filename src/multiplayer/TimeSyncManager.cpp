#include "multiplayer/TimeSyncManager.h"

#include "multiplayer/AuthManager.h"
#include "protocol/Messages.h"

#include <algorithm>
#include <numeric>

namespace Dromvex::Client
{
using namespace Network;

static constexpr float _sendSyncPeriod = 1; // seconds
static constexpr std::size_t KeptSamples = 60;

void TimeSyncTask::Activate()
{
    using Vek::Client::SendRequestTask;
    SubscribableTask::Activate();
    const auto request = std::make_shared<TimeSyncRequest>();
    request->Timestamp.SetValue(Vek::TimeInfo::GlobalTimestamp());
    const auto send = std::make_shared<SendRequestTask>(
        request,
        SendRequestTask::ResponseHandler{this, [this](INetworkResponse& response)
                                         {
                                             ReceivedTimestamp =
                                                 static_cast<const TimeSyncResponse&>(response).ServerTimestamp.Value();
                                             Complete();
                                         }});
    send->AddOnFail({this, [this](SendRequestTask& failed) { Fail(failed.FailReason()); }});
    send->Launch();
}

TimeSyncManager::TimeSyncManager()
{
    _onNetworkEvent.Subscribe({this, &TimeSyncManager::OnNetworkEvent});
    _onStatus.Subscribe({this, &TimeSyncManager::OnNetworkStatus});
    _onApplication.Subscribe({this, &TimeSyncManager::OnApplication});
    _updateTiming = Vek::TimingUpdate([this] { OnUpdate(); });
}

void TimeSyncManager::OnUpdate()
{
    if (!AuthManager::Instance().AuthValid())
        return;
    _sendSyncTimer -= Vek::TimingManager::DeltaTime();
    if (_sendSyncTimer >= 0)
        return;
    _sendSyncTimer = _sendSyncPeriod;
    const RouteTimeData _preparingRoute{Vek::TimeInfo::LocalTimestamp()};
    const auto sync = std::make_shared<TimeSyncTask>();
    sync->AddOnComplete({this, [this, _preparingRoute, asked = _resets](TimeSyncTask& task)
                         {
                             if (asked == _resets) // otherwise the response may have waited while the game was paused
                                 _currentRoute = {_preparingRoute.ClientSendTimestamp, task.ReceivedTimestamp};
                         }});
    sync->Launch();
}

void TimeSyncManager::OnNetworkEvent(Vek::Client::NetworkEventReceived& received)
{
    if (received.NetworkEvent->OperationCode() != Event::TimeSync || !_currentRoute)
        return;
    const std::int64_t sent = static_cast<const TimeSyncEvent&>(*received.NetworkEvent).ServerTimestamp.Value();
    const std::int64_t local = Vek::TimeInfo::LocalTimestamp();
    const std::int64_t all = local - _currentRoute->ClientSendTimestamp;
    const std::int64_t rtt = std::clamp<std::int64_t>(all - (sent - _currentRoute->ServerReceivedTimestamp), 0, all);
    constexpr int handling = 4; // ms
    AddSample({double(rtt), double(sent + rtt / 2 - handling - local)});
}

void TimeSyncManager::AddSample(Sample sample)
{
    _samples.push_back(sample);
    if (_samples.size() > KeptSamples)
        _samples.pop_front();
    std::vector<Sample> fastest(_samples.begin(), _samples.end());
    std::ranges::sort(fastest, {}, &Sample::rtt);
    fastest.resize((fastest.size() + 3) / 4);
    double offset = 0, rtt = 0;
    for (const Sample& one : fastest)
        offset += one.offset, rtt += one.rtt;
    _rtt = rtt / double(fastest.size());
    Vek::TimeInfo::SetGlobalTimestamp(
        std::int64_t(offset / double(fastest.size()) + double(Vek::TimeInfo::LocalTimestamp())));
}

void TimeSyncManager::ResetTimeSync()
{
    ++_resets;
    _sendSyncTimer = 0;
    _samples.clear();
    _currentRoute.reset();
}

void TimeSyncManager::OnNetworkStatus(Vek::Client::NetworkEngineEvent& event)
{
    if (event.Status == Vek::Client::NetworkEngine::Status::Disconnected)
        ResetTimeSync();
}

void TimeSyncManager::OnApplication(Vek::ApplicationEvent& event)
{
    using Type = Vek::ApplicationEvent::Type;
    if (event.EventType == Type::ApplicationResumed || event.EventType == Type::ApplicationFocused)
        ResetTimeSync();
}
}

#include "multiplayer/RoundTimer.h"

#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkEngine.h"
#include "protocol/Messages.h"
#include "round/OnlineRound.h"

bool RoundTimer::IsFollowing() const
{
    const OnlineRound* const online = OnlineRound::Now();
    return _handlingSync && online && online->HeroSlave();
}

void RoundTimer::SetValue(float seconds)
{
    if (!IsFollowing())
        _value = seconds;
}

void RoundTimer::OnMasterRecievedTime(float seconds, std::int64_t timestamp)
{
    if (IsFollowing())
        _value = seconds - float(Vek::TimeInfo::GlobalTimestamp() - timestamp) / 1000;
}

void RoundTimer::Report()
{
    constexpr double interval = 0.1; // seconds
    if (Vek::TimeInfo::RealSeconds() - _lastTimeStateWasSent < interval)
        return;
    _lastTimeStateWasSent = Vek::TimeInfo::RealSeconds();
    Dromvex::Network::RoundTimerSetRequest request;
    request.Time.SetValue(_value);
    request.Timestamp.SetValue(Vek::TimeInfo::GlobalTimestamp());
    request.SetTemporaryIdentifier(0);
    Vek::Client::NetworkEngine::Instance().Send(request);
}

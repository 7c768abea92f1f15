#include "round/RoundTimer.h"

#include "framework/core/TimeInfo.h"
#include "round/OnlineRound.h"
#include "round/SendTasks.h"

void RoundTimer::Enable()
{
    _updateTiming = Vek::TimingUpdate([this] { OnUpdate(); });
}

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

void RoundTimer::OnUpdate()
{
    constexpr double _networkSendInterval = 0.1; // seconds
    if (!OnlineRound::Now() || Vek::TimeInfo::RealSeconds() - _lastTimeStateWasSent < _networkSendInterval)
        return;
    _lastTimeStateWasSent = Vek::TimeInfo::RealSeconds();
    Dromvex::Client::Launch<Dromvex::Client::SendRoundTimerInfoTask>(_value);
}

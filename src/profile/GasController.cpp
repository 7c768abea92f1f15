#include "profile/GasController.h"

#include "app/Constants.h"
#include "app/RealTimeManager.h"
#include "engine/storage/Record.h"

int GasController::gasNow()
{
    UpdateTimeRefill();
    return nowCount;
}

void GasController::SetFull()
{
    nowCount = std::max(nowCount, Constants::instance().kGasMax);
}

void GasController::UpdateTimeRefill()
{
    const Constants& constants = Constants::instance();
    if (!RealTimeManager::ready() || nowCount >= constants.kGasMax)
        return;
    const std::int64_t now = RealTimeManager::Now().ToFileTime();
    lastUpdateTime = std::min(lastUpdateTime, now); // the clock may have been ahead
    const auto unitTime = float(constants.kGasRefillTimeSeconds);
    const auto elapsed = float(InSeconds(now - lastUpdateTime));
    const float units = elapsed / unitTime;
    // The units are limited, because lastUpdateTime is 0, the year 1601, until the first refill.
    const int whole = Truncate(std::min(units, float(constants.kGasMax)));
    if (whole <= 0)
    {
        if (units > 0)
            secondsBeforeOneGas = (1 - units) * unitTime;
        return;
    }
    nowCount += whole;
    if (nowCount >= constants.kGasMax)
    {
        nowCount = constants.kGasMax;
        secondsBeforeOneGas = 0;
        lastUpdateTime = now;
        return;
    }
    lastUpdateTime += whole * constants.kGasRefillTimeSeconds * OneSecond;
    secondsBeforeOneGas = unitTime - (elapsed - float(whole) * unitTime);
}

STORED(GasController, nowCount, lastUpdateTime, secondsBeforeOneGas);

#pragma once
#include "combat/PowerUpsManager.h"

// What helps the own car.

// A push forward, and a harder nose while it lasts.
class PowerUpsManager::AgresivNitro : public PowerUp
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
    static void ApplyNitro(CarScript& car, float power); // m/s that it brings

private:
    float NitroPower = 0;
};

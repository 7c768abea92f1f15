#pragma once
#include "combat/PowerUpsManager.h"
#include "engine/core/Component.h"

// A single power-up as a component, for scenes that need only one. To use it:
//     if (const std::string text = skill.slot->TryFire(car); text != PowerUpsManager::kUnavaible)
//         skill.slot->Action(car, text);
class Skill : public Component
{
public:
    void SetData(const ShopPowerUp& data, Driver& driver, int upgradeLevel);
    std::unique_ptr<PowerUpsManager::PowerUp> slot; // null before SetData

private:
    void OnFrame() override;
};

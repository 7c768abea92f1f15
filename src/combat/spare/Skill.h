#pragma once
#include "combat/PowerUpsManager.h"
#include "engine/core/Component.h"

// One power-up as a component, for scenes that want it without the other two. Who drives uses it as any slot:
//     if (const std::string text = skill.slot->TryFire(car); text != PowerUpsManager::kUnavaible)
//         skill.slot->Action(car, text);
class Skill : public Component
{
public:
    void SetData(const ShopPowerUp& data, Driver& driver, int upgradeLevel);
    std::unique_ptr<PowerUpsManager::PowerUp> slot; // none before it has data

private:
    void OnFrame() override;
};

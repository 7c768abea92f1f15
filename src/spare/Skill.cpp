#include "spare/Skill.h"

void Skill::SetData(const ShopPowerUp& data, Driver& driver, int upgradeLevel)
{
    slot = PowerUpsManager::GetPowerUp(data, upgradeLevel);
    slot->myDriver = &driver;
}

void Skill::OnFrame()
{
    if (slot)
        slot->Update();
}

DESCRIBE(Skill, Component);

#include "combat/BoosterManager.h"

#include "profile/Library.h"
#include "profile/PlayerScript.h"

float BoosterManager::GetBoosterValue(BoosterType)
{
    return enabledBooster ? enabledBooster->value : 1;
}

bool BoosterManager::BuyBooster(BoosterType type)
{
    const std::vector<Booster>& all = Library::instance().boosters;
    const auto booster = std::ranges::find(all, type, &Booster::boosterType);
    if (booster == all.end() || !PlayerScript::playerScript().data.ConsumeBooster(type))
        return false;
    enabledBooster = &*booster;
    return true;
}

void BoosterManager::CheckBoostersNow()
{
    LogInfo("CheckBoostersNow");
    if (const Booster* chosen = std::exchange(picked, nullptr))
        BuyBooster(chosen->boosterType);
}

#pragma once
#include "profile/Booster.h"

// The booster that the player uses in an offline round: selected during the briefing, consumed when the briefing ends,
// active until the player's finish.
class BoosterManager
{
public:
    static inline const Booster* picked = nullptr; // selected in the HUD, not consumed yet

    static bool IsBoosterEnabled(BoosterType type) { return enabledBooster && enabledBooster->boosterType == type; }
    static float GetBoosterValue(BoosterType); // value of the active booster, whatever its type; 1 if there is none
    // Consumes and activates a booster of this type; false if the player has none.
    static bool BuyBooster(BoosterType type);
    static void CheckBoostersNow();
    static void BoosterConsumed() { enabledBooster = nullptr; }

private:
    static inline const Booster* enabledBooster = nullptr;
};

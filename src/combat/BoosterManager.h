#pragma once
#include "profile/Booster.h"

// The booster that the player spends on a round: picked during the briefing, paid with the first tap, over with the
// round.
class BoosterManager
{
public:
    static inline const Booster* picked = nullptr; // on the HUD's panel

    static bool IsBoosterEnabled(BoosterType type) { return enabledBooster && enabledBooster->boosterType == type; }
    static float GetBoosterValue(BoosterType); // of the enabled one, whatever is asked for; 1 without
    static bool BuyBooster(BoosterType type);  // takes one of the player's; false when there is none
    static void CheckBoostersNow();
    static void BoosterConsumed() { enabledBooster = nullptr; }

private:
    static inline const Booster* enabledBooster = nullptr;
};

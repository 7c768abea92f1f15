#pragma once
#include "engine/core/Component.h"

// Analytics events. There is no analytics service: they are at most logged. XP is also added to the player's
// statistics.
class PluginsManagerTracker : public Component
{
public:
    // --- currencies and resources
    static constexpr const char *kMoney = "Money", *kCrystals = "Crystals", *kXP = "XP", *kResSteel = "Steel",
                                *kResCuprum = "Cuprum", *kResTitan = "Titan", *kResUranium = "Uranium",
                                *kResGold = "Gold";
    static constexpr const char* kKeyUniqueBuyWas = "kKeyUniqueBuyWas"; // preference key; never set

    static void FirstLaunch() {}
    static void Login() {}
    static void Income(std::string_view currency, int count, bool incomeSourceInApp);
    static void StartCampainLevel(int /*cup*/, int /*con*/, int /*subcon*/, int /*atLevel*/,
                                  std::string_view /*carName*/)
    {
    }
    static void GamePurchaseItemAtLevel(std::string_view cat, std::string_view item, int level);
    static void PurchaseMade(std::string_view transID, std::string_view name, std::string_view sku,
                             std::string_view category, float price, std::string_view currencyCode,
                             std::string_view receipt, int quantity);
    static void DownloadBegin();
    static void DownloadEnd();
    static std::string CampainCode(int cupID, int contractID, int subContractID);
    static bool isWasBuying();
};

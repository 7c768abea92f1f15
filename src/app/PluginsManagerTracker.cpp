#include "app/PluginsManagerTracker.h"

#include "app/ProfileStatistic.h"
#include "app/TextTools.h"
#include "engine/storage/Preferences.h"

void PluginsManagerTracker::Income(std::string_view currency, int count, bool)
{
    if (currency == kXP)
        ProfileStatistic::AddStatisticForKey("ID_KeyXP", count);
}

void PluginsManagerTracker::GamePurchaseItemAtLevel(std::string_view cat, std::string_view item, int level)
{
    LogInfo("GamePurchaseItemAtLevel ", cat, ' ', item, ' ', level);
}

void PluginsManagerTracker::PurchaseMade(std::string_view transID, std::string_view name, std::string_view /*sku*/,
                                         std::string_view /*category*/, float price, std::string_view currencyCode,
                                         std::string_view /*receipt*/, int /*quantity*/)
{
    LogInfo("Try Send Log\t", transID, '\t', name, '\t', WithDecimals(price, 2), ' ', currencyCode);
}

void PluginsManagerTracker::DownloadBegin()
{
    LogInfo("  -- DownloadBegin");
}

void PluginsManagerTracker::DownloadEnd()
{
    LogInfo("  -- DownloadEnd");
}

std::string PluginsManagerTracker::CampainCode(int cupID, int contractID, int subContractID)
{
    return Join("cup", cupID, "con", contractID, "subCon", subContractID);
}

bool PluginsManagerTracker::isWasBuying()
{
    return Preferences::GetInt(kKeyUniqueBuyWas) == 1;
}

DESCRIBE(PluginsManagerTracker, Component);

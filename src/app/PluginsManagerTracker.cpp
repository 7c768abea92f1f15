#include "app/PluginsManagerTracker.h"

#include "app/ProfileStatistic.h"
#include "engine/storage/Preferences.h"

void PluginsManagerTracker::Income(std::string_view currency, int count, bool)
{
    if (currency == kXP)
        ProfileStatistic::AddStatisticForKey("ID_KeyXP", count);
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

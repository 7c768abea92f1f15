#include "Fuzz.h"

#include "profile/AndroidCloudSave.h"
#include "profile/Campaign.h"

// Players can copy and edit the files with their profile. The checksum only detects accidental damage, so the reader is
// tested without it.
static std::vector<FuzzInput> Profiles()
{
    AndroidCloudSave::SaveItem item{std::make_unique<PlayerScriptData>(), std::make_unique<PlayerScriptCariera>()};
    item.data->inventory.cars.emplace_back(3).carPersonalItems.emplace_back(ShopItemTypes::decal, 1);
    item.data->inventory.powerUps.emplace_back(ShopItemTypes::powerUpFire, 2);
    item.data->boosterCounts[BoosterType::reload] = 2;
    item.carriera->tutorials = {true, false, true};
    item.carriera->cups.emplace_back().contractSaves.push_back(std::make_unique<ContractSave>(1, 2));
    const std::string bytes = WriteGraph(item);
    return {{bytes.begin(), bytes.end()}};
}

FUZZ(Profiles, Profiles)
{
    AndroidCloudSave::SaveItem item;
    ReadGraph({reinterpret_cast<const char*>(data.data()), data.size()}, item);
}

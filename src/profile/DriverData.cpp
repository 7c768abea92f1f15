#include "profile/DriverData.h"

#include "app/TextTools.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"

static constexpr std::size_t LoadoutStart = 8;
static constexpr std::uint8_t End = 255; // marks the end of the loadout, so all values must be below 255

// The levels of gears and wheels follow the end mark, where older versions ignore them. Without the levels, upgraded
// gears and wheels would be as weak as new ones in online rounds.
static constexpr std::size_t LevelsStart = 20;
static constexpr int CarCustomization::* levels[] = {
    &CarCustomization::usedFrontGearLvl, &CarCustomization::usedSideGearLvl, &CarCustomization::usedBackGearLvl,
    &CarCustomization::usedWheelLvl};

DriverData DriverData::OfPlayer(bool truck)
{
    PlayerScriptData& player = PlayerScript::playerScript().data;
    DriverData driver;
    driver.name = player.name;
    driver.customization = player.GetCurrentCarCustomization();
    if (truck)
    {
        driver.carModel = -1;
        driver.fireWeapIndex = 3, driver.dropWeapIndex = 4, driver.buffWeapIndex = 3;
        return driver;
    }
    const auto levelOf = [&player](ShopItemTypes type, int index)
    {
        const Inventory::PowerUp* powerUp = player.inventory.GetPowerUp(type, index);
        return powerUp ? powerUp->upgradeLevel : 0;
    };
    driver.carModel = player.currentCar;
    driver.fireWeapIndex = player.weaponSkill, driver.dropWeapIndex = player.dropSkill;
    driver.buffWeapIndex = player.supportSkill;
    driver.fireWeapLvl = levelOf(ShopItemTypes::powerUpFire, player.weaponSkill);
    driver.dropWeapLvl = levelOf(ShopItemTypes::powerUpDrop, player.dropSkill);
    driver.buffWeapLvl = levelOf(ShopItemTypes::powerUpBuff, player.supportSkill);
    return driver;
}

DriverData::Bytes DriverData::ToByteArray() const
{
    Bytes bytes;
    bytes.fill(End);
    const int first[] = {carModel,    fireWeapIndex, fireWeapLvl, dropWeapIndex,
                         dropWeapLvl, buffWeapIndex, buffWeapLvl, carModel};
    std::transform(std::begin(first), std::end(first), bytes.begin(), [](int value) { return std::uint8_t(value); });
    const auto loadout = customization.ToArray();
    std::transform(loadout.begin(), loadout.end(), bytes.begin() + LoadoutStart,
                   [](int value) { return std::uint8_t(value); });
    for (std::size_t i = 0; i < std::size(levels); ++i)
        if (const int level = customization.*levels[i]; level > 0)
            bytes[LevelsStart + i] = std::uint8_t(level);
    return bytes;
}

DriverData DriverData::Parse(std::span<const std::uint8_t> bytes)
{
    DriverData data;
    if (bytes.size() < LoadoutStart)
    {
        LogError("a driver's data ends after ", bytes.size(), " bytes");
        return data;
    }
    int* const first[] = {&data.carModel,    &data.fireWeapIndex, &data.fireWeapLvl, &data.dropWeapIndex,
                          &data.dropWeapLvl, &data.buffWeapIndex, &data.buffWeapLvl, &data.carModel};
    for (std::size_t i = 0; i < LoadoutStart; ++i)
        *first[i] = bytes[i];
    const auto loadout = bytes.subspan(LoadoutStart);
    data.customization =
        CarCustomization(std::vector<int>(loadout.begin(), std::find(loadout.begin(), loadout.end(), End)));
    for (std::size_t i = 0; i < std::size(levels) && LevelsStart + i < bytes.size(); ++i)
        if (const std::uint8_t level = bytes[LevelsStart + i]; level != End)
            data.customization.*levels[i] = level;
    return data;
}

std::string DriverData::ToString() const
{
    std::string text = Join(carModel, separator, fireWeapIndex, separator, fireWeapLvl, separator, dropWeapIndex,
                            separator, dropWeapLvl, separator, buffWeapIndex, separator, buffWeapLvl);
    for (const int value : customization.ToArray())
        text += Join(separator, value);
    return text;
}

DriverData DriverData::Parse(std::string_view text)
{
    std::vector<int> values;
    for (const std::string_view part : Split(text, separator))
        values.push_back(ToNumber<int>(part).value_or(0));
    DriverData data;
    if (values.size() < 7)
        return data;
    data.carModel = values[0];
    data.fireWeapIndex = values[1], data.fireWeapLvl = values[2];
    data.dropWeapIndex = values[3], data.dropWeapLvl = values[4];
    data.buffWeapIndex = values[5], data.buffWeapLvl = values[6];
    data.customization = CarCustomization(std::span(values).subspan(7));
    return data;
}

void DriverData::Validate()
{
    Library& library = Library::instance();
    const int highest = LootBoxLibrary::instance().MaxLevel();
    const auto check = [&](ShopItemTypes type, int& index, int* level = nullptr)
    {
        if (!library.GetShopItemOfTypeByIndex(type, index))
            index = 0;
        if (level)
            *level = std::clamp(*level, 0, highest);
    };
    CarCustomization& loadout = customization;
    check(ShopItemTypes::car, carModel, &loadout.upgradeLvl);
    check(ShopItemTypes::powerUpFire, fireWeapIndex, &fireWeapLvl);
    check(ShopItemTypes::powerUpDrop, dropWeapIndex, &dropWeapLvl);
    check(ShopItemTypes::powerUpBuff, buffWeapIndex, &buffWeapLvl);
    check(ShopItemTypes::frontGear, loadout.usedFrontGear, &loadout.usedFrontGearLvl);
    check(ShopItemTypes::sideGear, loadout.usedSideGear, &loadout.usedSideGearLvl);
    check(ShopItemTypes::backGear, loadout.usedBackGear, &loadout.usedBackGearLvl);
    check(ShopItemTypes::wheels, loadout.usedWheel, &loadout.usedWheelLvl);
    check(ShopItemTypes::color, loadout.usedColor);
    if (loadout.usedDecal < 0 || loadout.usedDecal >= int(library.GetCar(carModel).decals.size()))
        loadout.usedDecal = 0;
}

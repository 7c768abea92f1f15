#include "profile/TestDriveOffer.h"

#include "app/TextTools.h"
#include "engine/storage/Preferences.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include <numeric>

namespace
{
constexpr int Numbers = 17, CarAt = 0, DecalAt = 1, FrontAt = 6, SidesAt = 7, BackAt = 8, WheelsAt = 9, ColorAt = 16;
constexpr std::array<int, TestDriveOffer::Count> PriceAt{10, 11, 12, 14, 13, 15};
constexpr std::array<int, TestDriveOffer::Count> NewPrices{10, 10, 10, 10, 5, 80}; // crystals, multiplied by rarity + 1
}

std::array<ShopItemObj*, TestDriveOffer::Count> TestDriveOffer::Items() const
{
    const Library& library = Library::instance();
    const auto item = [&](ShopItemTypes type)
    { return library.GetShopItemOfTypeByIndex(type, loadout.GetIndexByType(type)); };
    ShopItemObj* whole = library.GetShopItemOfTypeByIndex(ShopItemTypes::car, car);
    ShopItemObj* decal = nullptr;
    if (whole)
        if (auto& decals = static_cast<ShopCar*>(whole)->decals;
            loadout.usedDecal >= 0 && loadout.usedDecal < int(decals.size()))
            decal = &decals[std::size_t(loadout.usedDecal)];
    return {item(ShopItemTypes::frontGear),
            item(ShopItemTypes::sideGear),
            item(ShopItemTypes::backGear),
            item(ShopItemTypes::wheels),
            decal,
            whole};
}

int TestDriveOffer::FullPrice() const
{
    return std::accumulate(prices.begin(), prices.end(), 0);
}

int TestDriveOffer::Price() const
{
    return int(float(FullPrice()) * 0.6f);
}

// Gears and wheels are shared by all cars, colour and decal belong to the car.
void TestDriveOffer::Grant() const
{
    PlayerScriptData& data = PlayerScript::playerScript().data;
    const auto items = Items();
    for (int part = Count - 1; part >= 0; --part) // the car first: its decal requires it
        if (part == Car || prices[std::size_t(part)] > 0)
            items[std::size_t(part)]->AddCards(1);
    for (int part = Front; part <= Wheels; ++part)
        if (items[std::size_t(part)]->IsOwned())
            data.currentCustomization.SetItemCustomization(*items[std::size_t(part)]);
    if (Inventory::OwnedCar* own = data.inventory.GetCar(car))
    {
        own->customization.usedDecal = loadout.usedDecal;
        own->customization.usedColor = loadout.usedColor;
        data.currentCar = car;
    }
}

void TestDriveOffer::Begin(int car, const CarCustomization& loadout)
{
    TestDriveOffer offer{car, loadout, {}};
    std::array<int, Numbers> numbers{};
    numbers[CarAt] = car, numbers[DecalAt] = loadout.usedDecal, numbers[ColorAt] = loadout.usedColor;
    numbers[FrontAt] = loadout.usedFrontGear, numbers[SidesAt] = loadout.usedSideGear;
    numbers[BackAt] = loadout.usedBackGear, numbers[WheelsAt] = loadout.usedWheel;
    const auto items = offer.Items();
    for (std::size_t part = 0; part < Count; ++part)
        if (items[part] && !items[part]->IsOwned())
            numbers[std::size_t(PriceAt[part])] = NewPrices[part] * (1 + int(items[part]->rarity()));
    std::string record;
    for (const int number : numbers)
        record += (record.empty() ? "" : "&") + std::to_string(number);
    Preferences::SetText(Record, record);
    Preferences::SetInt(IsNew, 1);
    Preferences::SetInt(IsRunning, 1);
    Preferences::Save(); // in case the game is closed during the test drive
}

std::optional<TestDriveOffer> TestDriveOffer::Read()
{
    const std::string record = Preferences::GetText(Record);
    std::vector<int> numbers;
    for (const std::string_view part : Split(record, '&'))
        numbers.push_back(ToNumber<int>(part).value_or(-1));
    if (numbers.size() != Numbers || std::ranges::min(numbers) < 0)
        return std::nullopt;
    TestDriveOffer offer;
    offer.car = numbers[CarAt];
    offer.loadout.usedDecal = numbers[DecalAt], offer.loadout.usedColor = numbers[ColorAt];
    offer.loadout.usedFrontGear = numbers[FrontAt], offer.loadout.usedSideGear = numbers[SidesAt];
    offer.loadout.usedBackGear = numbers[BackAt], offer.loadout.usedWheel = numbers[WheelsAt];
    for (std::size_t part = 0; part < Count; ++part)
        offer.prices[part] = numbers[std::size_t(PriceAt[part])];
    const bool isKnown = std::ranges::count(offer.Items(), nullptr) == 0 &&
                         Library::instance().GetShopItemOfTypeByIndex(ShopItemTypes::color, offer.loadout.usedColor);
    return isKnown ? std::optional(offer) : std::nullopt;
}

void TestDriveOffer::End()
{
    for (const char* key : {Record, IsNew, IsRunning, Until})
        Preferences::Remove(key);
}

#include "profile/CarCustomization.h"

#include "engine/storage/Record.h"
#include "profile/Library.h"
#include <nlohmann/json.hpp>

CarCustomization::CarCustomization(std::span<const int> array)
{
    if (array.size() != std::tuple_size_v<Array>)
    {
        LogError("CarCustomization Array Error");
        return;
    }
    usedFrontGear = array[0];
    usedSideGear = array[1];
    usedBackGear = array[2];
    usedDecal = array[3];
    usedColor = array[4];
    boldWheels = array[5] == 1;
    usedWheel = array[6];
    upgradeLvl = array[7];
}

CarCustomization::CarCustomization(const CarCustomization& from, int carIndex) : CarCustomization(from.ToArray())
{
    UpdatePerkList(carIndex);
}

CarCustomization::Array CarCustomization::ToArray() const
{
    return {
        usedFrontGear, usedSideGear, usedBackGear, usedDecal, usedColor, boldWheels, usedWheel, upgradeLvl, 0, 0, 0};
}

std::string CarCustomization::ToSJONArray() const
{
    return nlohmann::json(ToArray()).dump();
}

CarCustomization CarCustomization::FromJSON(std::string_view array)
{
    std::vector<int> values;
    for (const nlohmann::json& value : nlohmann::json::parse(array, nullptr, /*allow_exceptions=*/false))
        if (value.is_number_integer())
            values.push_back(value.get<int>());
    return CarCustomization(values);
}

static int CarCustomization::* SlotOf(ShopItemTypes type)
{
    switch (type)
    {
    case ShopItemTypes::frontGear:
        return &CarCustomization::usedFrontGear;
    case ShopItemTypes::sideGear:
        return &CarCustomization::usedSideGear;
    case ShopItemTypes::backGear:
        return &CarCustomization::usedBackGear;
    case ShopItemTypes::decal:
        return &CarCustomization::usedDecal;
    case ShopItemTypes::color:
        return &CarCustomization::usedColor;
    case ShopItemTypes::wheels:
        return &CarCustomization::usedWheel;
    default:
        return nullptr;
    }
}

int CarCustomization::GetIndexByType(ShopItemTypes type) const
{
    const auto slot = SlotOf(type);
    return slot ? this->*slot : -1;
}

void CarCustomization::SetItemCustomization(const ShopItemObj& item)
{
    if (const auto slot = SlotOf(item.type))
        this->*slot = item.index;
}

void CarCustomization::UpdatePerkList(int carIndex)
{
    perks.clear();
    Library& library = Library::instance();
    const ShopItemObj* car = library.GetShopItemOfTypeByIndex(ShopItemTypes::car, carIndex);
    if (!car)
        return;
    const auto add = [this](const ShopItemObj* item) // unknown items have no perks
    {
        if (item)
            perks.insert(perks.end(), item->perks.begin(), item->perks.end());
    };
    for (const auto gear : {ShopItemTypes::frontGear, ShopItemTypes::sideGear, ShopItemTypes::backGear})
        add(library.GetShopItemOfTypeByIndex(gear, GetIndexByType(gear)));
    const std::vector<ShopDecal>& decals = static_cast<const ShopCar*>(car)->decals;
    add(usedDecal >= 0 && usedDecal < int(decals.size()) ? &decals[std::size_t(usedDecal)] : nullptr);
    add(library.GetShopItemOfTypeByIndex(ShopItemTypes::color, usedColor));
    add(library.GetShopItemOfTypeByIndex(ShopItemTypes::wheels, usedWheel));
}

const Perk* CarCustomization::GetPerk(Perk::BonusType type) const
{
    const auto found = std::ranges::find(perks, type, &Perk::perkType);
    return found == perks.end() ? nullptr : &*found;
}

int CarCustomization::GetPerkValue(Perk::BonusType type) const
{
    int sum = 0;
    for (const Perk& perk : perks)
        sum += perk.perkType == type ? perk.value : 0;
    return sum;
}

int CarCustomization::GetPerkUpgradeByIndex(int index, int carIndex)
{
    static constexpr Perk::BonusType types[] = {Perk::BonusType::BonusSpeed, Perk::BonusType::BonusAccel,
                                                Perk::BonusType::BonusDurability, Perk::BonusType::BonusHandling};
    if (perks.empty())
        UpdatePerkList(carIndex);
    return index >= 0 && index < int(std::size(types)) ? GetPerkValue(types[index]) : 0;
}

float CarCustomization::GetGearsPower() const
{
    Library& library = Library::instance();
    return library.GetFrontGear(usedFrontGear).GetDamage(usedFrontGearLvl) +
           library.GetSideGear(usedSideGear).GetDamage(usedSideGearLvl) +
           library.GetBackGear(usedBackGear).GetDamage(usedBackGearLvl);
}

float CarCustomization::GetGearsArmor() const
{
    Library& library = Library::instance();
    return library.GetFrontGear(usedFrontGear).GetArmor(usedFrontGearLvl) +
           library.GetSideGear(usedSideGear).GetArmor(usedSideGearLvl) +
           library.GetBackGear(usedBackGear).GetArmor(usedBackGearLvl) +
           library.shop_Whells.at(std::size_t(usedWheel)).Armor(usedWheelLvl);
}

STORED(CarCustomization, usedFrontGear, usedSideGear, usedBackGear, usedFrontGearLvl, usedSideGearLvl, usedBackGearLvl,
       usedDecal, usedColor, boldWheels, usedWheel, usedWheelLvl, upgradeLvl);

DESCRIBE_RECORD(CarCustomization, usedFrontGear, usedSideGear, usedBackGear, usedDecal, usedColor, boldWheels,
                usedWheel, upgradeLvl);

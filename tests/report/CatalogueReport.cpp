#include "Report.h"

#include "engine/storage/Texts.h"
#include "loot/LootBoxLibrary.h"
#include "profile/Library.h"
#include <cstdio>

static void PrintName(const ShopItemObj& item) // padded by letters, not bytes
{
    std::string name = Texts::Get(item.itemName);
    const auto letters = std::count_if(name.begin(), name.end(), [](char c) { return (c & 0xC0) != 0x80; });
    name.append(std::size_t(std::max<std::ptrdiff_t>(1, 20 - letters)), ' ');
    std::fputs(name.c_str(), stdout);
}

REPORT(weapons, "ability of each power-up by level; cooldown and charges, new and at its last level")
{
    const Library& library = Library::instance();
    std::printf("%-20s%8s%16s%12s  %s\n", "", "league", "cooldown", "charges", "ability");
    for (const auto* slot : {&library.shop_PowerUpFire, &library.shop_PowerUpDrop, &library.shop_PowerUpBuff})
        for (const ShopPowerUp& item : *slot)
        {
            const int last = item.GetMaxLevel();
            PrintName(item);
            std::printf("%8d%8.1f%8.1f%6d%6d", item.league(), double(item.GetCooldown(0)),
                        double(item.GetCooldown(last)), item.GetCount(0), item.GetCount(last));
            for (int level = 0; level <= last; ++level)
                std::printf("%7.1f", double(item.GetAbility(level)));
            std::printf("\n");
        }
}

REPORT(gears, "armour and ram damage of each gear by level")
{
    Library& library = Library::instance();
    for (const auto& gears : {library.GetFrontGears(), library.GetSideGears(), library.GetBackGears()})
        for (const ShopGear* gear : gears)
        {
            PrintName(*gear);
            for (int level = 0; level <= gear->GetMaxLevel(); ++level)
                std::printf("%4.0f/%-4.0f", double(gear->GetArmor(level)), double(gear->GetDamage(level)));
            std::printf("\n");
        }
}

REPORT(wheels, "the wheels in shop order, with the bonus that each brings")
{
    for (const ShopItemObj* wheel : Library::instance().GetShopItemsByTypeFiltered(ShopItemTypes::wheels))
    {
        PrintName(*wheel);
        std::printf("%4d", wheel->index);
        if (!wheel->perks.empty())
            std::printf(
                "   %s %d",
                std::string(Describing::enumNames<Perk::BonusType>[std::size_t(wheel->perks[0].perkType)]).c_str(),
                wheel->perks[0].value);
        std::printf("\n");
    }
}

REPORT(decals, "the decals of each car in shop order")
{
    for (ShopCar& car : Library::instance().shop_Cars)
    {
        std::vector<ShopItemObj*> decals;
        for (ShopDecal& decal : car.decals)
            if (decal.enabled)
                decals.push_back(&decal);
        for (const ShopItemObj* decal : Library::SortByShop(decals))
        {
            PrintName(car);
            std::printf("%4d   %s\n", decal->index, Texts::Get(decal->itemName).c_str());
        }
    }
}

REPORT(power, "how much power, of a thousand, each level adds to every item that boxes hold")
{
    for (const auto& card : LootBoxLibrary::instance().listOfAll())
    {
        const ShopItemObj& item = *card->target();
        PrintName(item);
        std::printf("%4d%10s", item.league(),
                    std::string(Describing::enumNames<Rarity>[std::size_t(item.rarity())]).c_str());
        float before = 0;
        for (int level = 0; level < 10; ++level)
        {
            const float power = LootBoxLibrary::CalculatePower(item.rarity(), item.league(), level);
            std::printf("%6.0f", double(power - std::exchange(before, power)) * 1000);
        }
        std::printf("\n");
    }
}

#include "Report.h"

#include "engine/storage/Texts.h"
#include "profile/GlobalCalculator.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include <cstdio>

static void PrintName(const ShopItemObj& item) // padded by characters, not bytes
{
    std::string name = Texts::Get(item.itemName);
    const auto letters = std::count_if(name.begin(), name.end(), [](char c) { return (c & 0xC0) != 0x80; });
    name.append(std::size_t(std::max<std::ptrdiff_t>(1, 20 - letters)), ' ');
    std::fputs(name.c_str(), stdout);
}

REPORT(weapons, "cooldown and charges of each power-up at the first and last level, and its ability at every level")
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

REPORT(gears, "armour and ram damage of each gear at every level")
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

REPORT(wheels, "bonus of each set of wheels")
{
    std::puts(Library::instance().calculator().LogWheelsPerks().c_str());
}

REPORT(decals, "decals of each car, in shop order")
{
    std::puts(Library::instance().calculator().DecalsExport().c_str());
}

REPORT(power, "power that each level adds to an item, in thousandths, for all items from loot boxes")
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

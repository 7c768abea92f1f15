#pragma once
// Records the player's progress day by day: owned items, weapons with additional charges, unlocked maps and what has
// been achieved.
#include "engine/storage/Texts.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include <algorithm>
#include <set>
#include <string>
#include <vector>

class Diary
{
public:
    int boxes = 0; // boxes filled by wins and MVP titles; counted by the caller when it opens one
    std::vector<std::vector<std::string>> days;

    const std::vector<std::string>& EndDay() // returns what is new since the day before
    {
        const std::set<std::string> now = Known();
        std::vector<std::string> fresh;
        std::ranges::set_difference(now, known, std::back_inserter(fresh));
        known = now;
        return days.emplace_back(std::move(fresh));
    }
    int EmptyAmong(int first) const
    {
        return int(std::count_if(days.begin(), days.begin() + std::min(first, int(days.size())),
                                 [](const auto& news) { return news.empty(); }));
    }
    int LongestEmpty() const // days in a row
    {
        int longest = 0, length = 0;
        for (const auto& news : days)
            longest = std::max(longest, length = news.empty() ? length + 1 : 0);
        return longest;
    }

private:
    std::set<std::string> Known() const
    {
        PlayerScript& player = PlayerScript::playerScript();
        std::set<std::string> all;
        const auto count = [&](const std::string& what, int number)
        {
            if (number > 0)
                all.insert(Join(what, " ", number));
        };
        const Library& library = Library::instance();
        for (const auto type : {ShopItemTypes::frontGear, ShopItemTypes::sideGear, ShopItemTypes::backGear,
                                ShopItemTypes::car, ShopItemTypes::wheels, ShopItemTypes::powerUpFire,
                                ShopItemTypes::powerUpDrop, ShopItemTypes::powerUpBuff})
            for (const ShopItemObj* item : library.GetShopItemsByType(type))
                if (item->IsOwned())
                {
                    all.insert(item->itemNameTranslated());
                    const auto* weapon = dynamic_cast<const ShopPowerUp*>(item);
                    if (const int charges = weapon ? weapon->GetCount(item->GetLevel()) : 0; charges > 1)
                        all.insert(Join(item->itemNameTranslated(), " with ", charges, " charges"));
                }
        for (const ShopCar& car : library.shop_Cars)
            for (const ShopDecal& decal : car.decals)
                if (car.IsOwned() && decal.index > 0 && decal.IsOwned())
                    all.insert(Join(car.itemNameTranslated(), " with ", decal.itemNameTranslated()));
        const MapsHolderData& maps = MapsHolderData::instance();
        for (const QuickRaceMap& map : maps.quickRaceMaps)
            if (player.IsQuickRaceOpened(map.nameDecorative))
                all.insert(Texts::Get(map.nameDecorative));
        for (int i = 0; i < int(maps.cups[0].contracts.size()); ++i)
            if (player.cariera.IsContractCompeted(0, i))
                all.insert(Join("contract ", i + 1));
        if (const auto& week = MissionManager::instance().timeEventWeek; week && week->IsCompleted())
            all.insert(Join("event of the week: ", week->GetDescription()));
        count("level", player.level());
        count("league", player.cariera.leagueMax());
        count("mission", player.data.missionsCompleted);
        count("full box", boxes);
        return all;
    }

    std::set<std::string> known;
};

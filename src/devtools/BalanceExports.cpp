// GlobalCalculator's tables for spreadsheets. They are implemented here because some also need rounds and bots, which
// src/profile must not include.
#include "ai/AI_Generator.h"
#include "app/Constants.h"
#include "engine/maths/Maths.h"
#include "modes/GameMissionController.h"
#include "profile/Campaign.h"
#include "profile/GlobalCalculator.h"
#include "profile/Library.h"

// Formats a number with a decimal comma, as the spreadsheets expect it.
static std::string replaceComa(float number)
{
    std::string text = Join(number);
    std::replace(text.begin(), text.end(), '.', ',');
    return text;
}

static std::string Names(ShopItemTypes type)
{
    std::string text;
    for (const ShopItemObj* item : Library::instance().GetShopItemsByTypeFiltered(type))
        text += Join("\n", item->itemNameTranslated(), "\t", item->index);
    return text;
}

std::string GlobalCalculator::CarExport() const
{
    return Names(ShopItemTypes::car);
}

std::string GlobalCalculator::WheelsExport() const
{
    return Names(ShopItemTypes::wheels);
}

std::string GlobalCalculator::LogWheelsPerks() const
{
    std::string text;
    for (const ShopItemObj* wheel : Library::SortByShop(Library::instance().GetShopItemsByType(ShopItemTypes::wheels)))
        if (!wheel->perks.empty())
            text += Join(wheel->index, "\t", wheel->itemNameTranslated(), "\t",
                         Describing::enumNames<Perk::BonusType>[std::size_t(wheel->perks[0].perkType)], "\t",
                         wheel->perks[0].value, "\n");
    return text;
}

std::string GlobalCalculator::DecalsExport() const
{
    std::string text;
    for (ShopCar& car : Library::instance().shop_Cars)
    {
        std::vector<ShopItemObj*> decals;
        for (ShopDecal& decal : car.decals)
            if (decal.enabled)
                decals.push_back(&decal);
        for (const ShopItemObj* decal : Library::SortByShop(std::move(decals)))
            text += Join("\n", car.itemNameTranslated(), "\t", decal->index, "\t", decal->itemNameTranslated());
    }
    return text;
}

// ------------------------------------------------------------------------------------------------------------- weapons

template <class Row>
static void EachLevel(const ShopItemObj& item, const Row& row)
{
    for (int level = 0; level <= item.GetMaxLevel(); ++level)
        row(level, static_cast<const ShopPowerUp&>(item).ProfileAtLevel(level));
}

std::string GlobalCalculator::WeaponsExport() const
{
    const Library& library = Library::instance();
    return "Fire" + WeaponExport(library.GetShopItemsByType(ShopItemTypes::powerUpFire)) + "\nDrop" +
           WeaponExport(library.GetShopItemsByType(ShopItemTypes::powerUpDrop)) + "\nBuff" +
           WeaponExport(library.GetShopItemsByType(ShopItemTypes::powerUpBuff));
}

std::string GlobalCalculator::WeaponExport(const std::vector<ShopItemObj*>& list) const
{
    std::string text;
    for (const ShopItemObj* item : Library::SortByShop(list))
        if (item->enabled)
        {
            text += Join("\n\t", item->itemNameTranslated(), "\t", item->index);
            EachLevel(*item,
                      [&](int level, const PowerUpProfile& at)
                      {
                          text += Join("\n\t\t\t\t\t", level, "\t", at.count, "\t", replaceComa(at.cooldown), "\t",
                                       replaceComa(at.ability));
                      });
        }
    return text;
}

std::string GlobalCalculator::PowerUpsExport() const
{
    const Library& library = Library::instance();
    return "\n Fire PowerUps" + LogPowUpsFor(library.GetShopItemsByType(ShopItemTypes::powerUpFire)) +
           LogPowUpsFor(library.GetShopItemsByType(ShopItemTypes::powerUpDrop)) +
           LogPowUpsFor(library.GetShopItemsByType(ShopItemTypes::powerUpBuff));
}

std::string GlobalCalculator::LogPowUpsFor(const std::vector<ShopItemObj*>& pows) const
{
    std::string text;
    for (const ShopItemObj* item : pows)
        if (item->enabled)
            EachLevel(*item,
                      [&](int level, const PowerUpProfile& at)
                      {
                          text += Join("\n", item->itemNameTranslated(), " ", level, "\t", at.ability, "\t", at.count,
                                       "\t", at.cooldown);
                      });
    return text;
}

// ------------------------------------------------------------------------------------------------------------- rewards

std::string GlobalCalculator::MatsForKills() const
{
    std::string text;
    for (int power = 60; power <= 400; power += 10)
        text += Join("\n", power, "\t", Driver::GetMaterialsCountForKill(float(power)));
    return text;
}

std::vector<int> GlobalCalculator::CalculateGoldRewardsForLevels(int levelCount) const
{
    std::vector<int> gold(std::size_t(levelCount), 0);
    for (int level = 3; level <= levelCount; ++level)
    {
        const auto bot = AI_Generator::CreateDriverForLevel(nullptr, level);
        const int botReward = GameMissionController::KillScoreToGoldReward(AI_Generator::GetDriverCost(*bot));
        ContractData contract;
        contract.contractLevel = level;
        const int span = Constants::StartOfLevel(level) - Constants::StartOfLevel(level - 1);
        const int subXP = contract.rewardXPforSubContract();
        const int subMoney = Truncate(float(MoneyOfLevelContractSingle(level)) * 0.1f);
        const int perRace = Truncate((float(level) * 0.1f + 2) * float(botReward) + float(subMoney));
        const int races = subXP == 0 ? 0 : (span - 5 * subXP) / subXP;
        gold[std::size_t(level) - 1] = races * perRace;
        LogInfo("Level: ", level, "PerRace :", perRace, " ---- Races Count: ", races, " subContractReward: ", subMoney,
                " botReward: ", botReward);
    }
    return gold;
}

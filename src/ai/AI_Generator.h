#pragma once
#include "ai/AI_BotData.h"
#include "engine/storage/Dictionary.h"
#include "round/DriverPower.h"
#include <memory>

class Driver;

// Equips bots to match a player, and measures how strong a participant is.
class AI_Generator : public DriverPower
{
public:
    static AI_BotData GenerateBotData(int tropies); // without a name
    static BotLineUp ForChallenge();                // to match this player's trophies

    // As good as the player's league, whatever the map; in races as good as his car and his last results. Five names
    // and six different toys for each round.
    static BotLineUp ForQuickRace(GameType type);
    static void Dress(BotLineUp& lineUp); // other looks, the same power

    // One of the items that suit a power from x to y, or that a player of that league may find, and its level.
    struct Choice
    {
        int index = 0, level = 0;
    };
    static Choice GenerateFromList(const std::vector<ShopItemObj*>& list, Vector2 powerRange, int minLeague);
    static int GetWorstItem(const std::vector<ShopItemObj*>& list); // its index

    // From 0 to 1; without a driver a new one is made.
    static std::unique_ptr<Driver> CreateDriverForRate(std::unique_ptr<Driver> driver, float playerRate);
    static std::unique_ptr<Driver> CreateDriverForLevel(std::unique_ptr<Driver> driver, int playerLevel);

    // --- for balancing
    static int RateToScore(int rate);   // points for a bot, by a player's XP
    static int LevelToScore(int level); // the same, by the player's level
    static void CalculateStatistic();   // logs how many of them buy a car, for each level
    // The key of the last upgrade whose value lies within that share of the range.
    static int GetGearByVals(const Dictionary<int, float>& upgrades, float min, float max, float percents);
    static int RandomDowngrade(int now, int max); // sometimes one up, else down by chance

private:
    static constexpr int kOn1Rate = 120, kOn50Rate = 400;
};

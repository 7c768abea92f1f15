#pragma once
#include "ai/AI_BotData.h"
#include "engine/storage/Dictionary.h"
#include "round/DriverPower.h"
#include <memory>

class Driver;

// Creates and equips bots that match the player.
class AI_Generator : public DriverPower
{
public:
    static AI_BotData GenerateBotData(int tropies); // without a name
    static BotLineUp ForChallenge();                // for the local player's trophies

    // In races, the bots match the player's car and recent results. In other modes, they match the player's league.
    // Each round has new names and looks.
    static BotLineUp ForQuickRace(GameType type);
    // Races ignore `lineUp`: their bots match the player as in quick races.
    static BotLineUp ForCampaign(GameType type, int lineUp);
    static void ChooseLooks(BotLineUp& lineUp); // changes the looks but not the power

    struct Choice
    {
        int index = 0, level = 0;
    };
    // Returns a random item and its level: either with a power from powerRange.x to y, or at level 0 and from a league
    // up to `minLeague`.
    static Choice GenerateFromList(const std::vector<ShopItemObj*>& list, Vector2 powerRange, int minLeague);
    static int GetWorstItem(const std::vector<ShopItemObj*>& list); // returns the index of the weakest item

    // playerRate: 0 for the weakest cars and power-ups, 1 for all cars. Creates a new driver if `driver` is null.
    static std::unique_ptr<Driver> CreateDriverForRate(std::unique_ptr<Driver> driver, float playerRate);
    static std::unique_ptr<Driver> CreateDriverForLevel(std::unique_ptr<Driver> driver, int playerLevel);

    // --- balancing
    static int RateToScore(int rate);   // points for a bot, by the player's XP
    static int LevelToScore(int level); // points for a bot, by the player's level
    static void CalculateStatistic();   // logs how many points bots spend on a car, for each player level
    // Returns the key of the last upgrade before the values exceed a fraction of the range from min to max. `percents`
    // is that fraction, from 0 to 1.
    static int GetGearByVals(const Dictionary<int, float>& upgrades, float min, float max, float percents);
    static int RandomDowngrade(int now, int max); // one level up, the same level, or some levels down

private:
    static constexpr int kOn1Rate = 120, kOn50Rate = 400;
};

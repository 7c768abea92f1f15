#pragma once
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include "profile/GameType.h"
#include "profile/Inventory.h"

// Who a bot is and what it brings to a round.
struct AI_BotData
{
    std::string botName = "botName";
    int generatedPower = 100;
    Inventory::OwnedCar carProfile;                       // with its loadout
    int weaponSkill = 0, dropSkill = 0, supportSkill = 0; // its power-ups, by index in the catalogue
    int LVLweaponSkill = 0, LVLdropSkill = 0, LVLsupportSkill = 0;
    int looseCount = 0; // rounds that it finished last
    int globalLooseCount = 0;
};

// Six bots for a round. The first one stands in for the player and never drives.
struct BotLineUp
{
    float botFavoriteSpeedMin = 1; // share of its top speed that the third bot uses
    float perStartPlace = 0;       // so much more for each place further back, and less further ahead
    float SpeedOf(int bot) const { return botFavoriteSpeedMin + float(bot - 3) * perStartPlace; }
    std::vector<AI_BotData> bots;
};

// How strong bots are, in percent, over the rounds that a player has behind him.
struct BotBalance
{
    static constexpr int kRacesCount = 90, kMaxPower = 100;
    struct PowerSpike // a breather
    {
        int race = 0;
        float dropPower = 0;
    };
    std::vector<PowerSpike> listOfSpikes;
    Curve globalCurve = Curve::Linear(0, 0, 1, 1), finalCurve = Curve::Linear(1, 0, 90, 100);

    static const BotBalance& instance();
    static float GetRelativePowerForRace(int race) { return instance().finalCurve.At(float(race)); }
};

// data/tables/bots.json
struct BotTable
{
    static const BotTable& instance();
    std::vector<BotLineUp> lineUps;     // for each league; the last for all further ones, too
    std::vector<BotLineUp> raceLineUps; // the same, for races
    const std::vector<BotLineUp>& LineUpsFor(GameType type) const
    {
        return type == GameType::race ? raceLineUps : lineUps;
    }
    std::vector<std::string> botNames;
    Curve raceLineUpOfPower;   // over the RelativePower of what the player drives
    float raceLineUpPerWin;    // so much more for each win, and less for each race lost
    Curve raceLineOfGap;       // how much a bot cuts bends or leaves them, over metres to the player
    Curve botDropSpeedOnStart; // over trophies / 100
    ::BotBalance BotBalance;
};

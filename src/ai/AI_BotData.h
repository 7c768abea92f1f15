#pragma once
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include "profile/GameType.h"
#include "profile/Inventory.h"

// A bot's identity and loadout.
struct AI_BotData
{
    std::string botName = "botName";
    int generatedPower = 100;
    Inventory::OwnedCar carProfile;
    int weaponSkill = 0, dropSkill = 0, supportSkill = 0; // power-ups, index into the catalogue
    int LVLweaponSkill = 0, LVLdropSkill = 0, LVLsupportSkill = 0;
    int looseCount = 0;       // times finished last; not carried over to the next round, and not used
    int globalLooseCount = 0; // not used
};

// Six bots for a round. Players replace the first ones, so bots[0] never drives.
struct BotLineUp
{
    float botFavoriteSpeedMin = 1; // fraction of the top speed that bots[3] uses
    float perStartPlace = 0;       // each bot's speed minus that of the previous one, which starts ahead of it in races
    float SpeedOf(int bot) const { return botFavoriteSpeedMin + float(bot - 3) * perStartPlace; }
    std::vector<AI_BotData> bots;
};

// Strength of bots in percent, by the number of races that the player has driven. Not used by any mode.
struct BotBalance
{
    static constexpr int kRacesCount = 90, kMaxPower = 100;
    struct PowerSpike // an easier race
    {
        int race = 0;
        float dropPower = 0;
    };
    std::vector<PowerSpike> listOfSpikes;
    Curve globalCurve = Curve::Linear(0, 0, 1, 1), finalCurve = Curve::Linear(1, 0, 90, 100);

    static const BotBalance& instance();
    static float GetRelativePowerForRace(int race) { return instance().finalCurve.At(float(race)); }
};

// Contents of data/tables/bots.json.
struct BotTable
{
    static const BotTable& instance();
    // Weakest line-up first. Hunts and matches of the campaign name an index, which applies until all their stars are
    // won. In other rounds, AI_Generator chooses.
    std::vector<BotLineUp> lineUps; // all modes except races
    std::vector<BotLineUp> raceLineUps;
    const std::vector<BotLineUp>& LineUpsFor(GameType type) const
    {
        return type == GameType::race ? raceLineUps : lineUps;
    }
    std::vector<std::string> botNames;
    Curve raceLineUpOfPower;   // index into raceLineUps, by the average RelativePower of the player's recent cars
    float raceLineUpPerWin;    // added to the index into raceLineUps for each win, subtracted for each loss
    Curve raceLineOfGap;       // how much bots behind the player cut corners and others go wide, by the gap in metres
    Curve botDropSpeedOnStart; // bots' speed in a beginner's challenges, 0 slowest, 1 normal; by trophies / 100
    ::BotBalance BotBalance;
};

#pragma once
// Central balancing values. These are the defaults; data/tables/gameConstants.json overrides them. Unless
// stated otherwise, lengths are in metres, times in seconds and angles in degrees.
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include <array>

struct Achievement
{
    const char* id; // id used by LocalPlatform
    int need = 1;
};

// Drawing order of flat objects, from the ground up.
enum class SortingLayers
{
    basic,
    road,
    decals,
    trails,
    shadow,
    particles,
    mist,
    title,
    flags
};

class Constants
{
public:
    static Constants& instance(); // loaded on first use

    // --- cars: an item's power, 0 to 1, interpolates from Min to Max
    float CarSpeedMin = 27, CarSpeedMax = 39.3f;
    float CarAccelerationMin = 7, CarAccelerationMax = 10.1f;
    float CarHandlingMin = 0.6f, CarHandlingMax = 0.72f;
    float carDurabilityMin = 128, carDurabilityMax = 2400; // armour; weapon damage is based on the same range
    float carRamPowerMin = 30, carRamPowerMax = 750;
    float gearDmgDurabBalance = 0.6f; // below 1, front gears get more damage and back gears more armour
    int kCarUpgradeStepsCount = 100;
    Curve carSpeedCurve = Curve::Linear(0, 0, 1, 1); // x: 1 - speed / top speed, y: engine power factor

    // --- driving
    float StartEffect = 0.8f;                           // engine power factor at low speed, except in driving lessons
    float StartEffectSpeed = 0.3f;                      // fraction of the top speed below which StartEffect applies
    float CarWheelMaxAngle = 25;                        // maximum steering angle of the front wheels, except in a drift
    float whealYawSpeed = 30;                           // rate (1/s) at which a wheel approaches its target angle
    float ArrowsControllSpeed = 20;                     // added to the steering angle per second while a key is held
    float KeyboardControlRotation = 0;                  // steering angle at the moment a key is pressed
    Curve handlingCurve = Curve::Linear(0, 1, 1, 0.5f); // only for GetHandling, which isn't called anywhere
    float WheelAntiRoll = 15000;
    bool isDriftAlowed = true;
    bool isNormalDriftExit = true; // a drift ends if the car is slow, drives straight or lifts a wheel
    bool isHovedDrift = false;     // a drifting car has the same friction in all directions, scaled by hoverMultipler
    float hoverMultipler = 0.2f;
    float maxDriftWheellAngle = 90;
    float driftExitVelocity = 0.2f; // fraction of the top speed below which a drift ends
    float driftExitAngle = 15;      // a drift ends if motion and heading differ less than this for driftExitAngleTime
    float driftExitAngleTime = 0.5f;

    // --- air control and landing
    bool isWheelLandingFix = true;
    bool isEnableAirControl = true;
    float rollPower = 20;      // turns an overturned car back onto its wheels
    float landingFixForce = 5; // levels the car before landing
    float airControlPower = 2.5f;
    float airControlAngle = 30; // deviation from the target heading at which air control reaches full strength
    float spoilerPower = 1;     // extra downward acceleration while only some wheels touch the ground
    float quickSpeedDown = 5;   // extra downward acceleration while falling

    // --- collisions
    float Collision_minimalSpeed = 10;  // collisions below this speed cause no damage
    float Collision_BumperToBumper = 1; // damage factor if the car that causes the damage hits with its front
    float Collision_FleshToBumper = 0;  // damage factor if only the damaged car hits with its front
    float Collision_FleshToFlesh = 0;   // damage factor if neither car hits with its front
    float Collision_WallToBumper = 0;   // damage factor of walls, multiplied by the square of DefaultCollisionDamage
    float DefaultCollisionDamage = 30;
    float DecorationSecondDamage = 0.14f; // healing restores one lost part per this fraction of the hit points

    // --- death and respawn
    float carRespawnTime = 3;
    float InvulLifeTime = 3;
    float InvulSpeed = 0.16f;           // interval of the blinking
    float lastDamageTimer = 1.5f;       // after a hit, how long the attacker can still get the kill; tripled for falls
    float wreckLifeTime = 3;            // until a wreck starts to burn up
    float wreckColliderLifeTime = 1.5f; // first part of wreckLifeTime, in which a wreck blocks cars; 0 in team modes
    float trashClearLifeTime = 2;

    // --- weapons and pick-ups
    float timeRespawnWeapons = 2.5f; // delay before a spawner creates its next pick-up
    float RocketDistance = 900;      // squared reach, also of gatling guns and Teslas
    int RocketAngle = 45;            // to each side
    float RocketSpeed = 60, RocketLifeTime = 1;
    float RocketPushPower = 4; // m/s; for rockets, Teslas and mines. Also scales the spin of lost wheels
    int GultingFireAngle = 18; // gatling gun, to each side
    float GatlingPushPower = 1.2f;
    float TeslaDistance = 225; // squared reach of a jump to another car
    float mineLifeTime = 35;
    float mineSplashAreaSizeSQR = 50;
    float RadiusSplash = 8;
    float detonationSplashPower = 10;
    float SlowDebuffPower = 10;       // drag
    float PowerUpArmor = 0;           // fraction of the damage that passes through a shield
    float PowerUpNitroTime = 0.7f;    // duration of the nitro and stealth effects
    float AgresiveNitroDamage = 1.5f; // ram damage factor during a nitro
    float RagePower = 25;             // m/s, sideways shove of the delivery truck
    float barrelFireTime = 1;
    float CameraShakeDistance = 1800; // squared

    // --- delivery: heat of the trailer, 0 to 1
    float addBarrelTemp = 0.05f; // each hit adds four times this
    float waterPipeTemp = 0.2f;  // cooling by a water pipe

    // --- bots in trashball; the first three are probabilities
    float kFootballAI_HuntOrPowerUp = 0.9f, kFootballAI_ContinueAction = 0.98f, kFootballAI_RunToPowerUp = 0.95f;
    float kFootballAI_SpeedExtrapolate = 0.15f;
    int kFootballAI_MoveBallDelayMax = 10;

    // --- scores and rewards
    float DeathMatch_RoundTime = 180;
    // Score for causing 25%, 50% and 75% damage; no mode awards it.
    float DeathMatch_Damage1bonus = 15, DeathMatch_Damage2bonus = 30, DeathMatch_Damage3bonus = 75;
    int OverpickPowerups = 15;
    int TreasureGoldRewardPoints = 100, FootballGoldRewardPoints = 500;
    // Gold for a kill: Min + (Max - Min) * DriverPower::RelativePower(victim), which can be far above 1.
    int rewardCarMin = 100, rewardCarMax = 500;
    float rewardCarXPmin = 50, rewardCarXPmax = 250;
    int kMaterialsForKillAtBigLvl = 6;
    int kScrapsForJunk = 10;
    int trophiesWin = 30, trophiesFail = 25;

    // --- fuel
    int kGasMax = 30;
    int kGasRefillTimeSeconds = 100; // per unit
    int kGasPerRace = 2;
    int kGasFullRefillCost = 5; // crystals
    int kGasRefillHardCount = 20, kGasRefillAdCount = 10;

    // --- appearance
    bool isLowWuality = false;
    Color rarityColorCommon{0, 0, 0, 0}, rarityColorRare{0, 0, 0, 0}, rarityColorMythic{0, 0, 0, 0};
    const Color& GetRarityColor(int rarity) const;
    float GetHandling(float speed) const { return handlingCurve.At(Clamp01(speed)); }

    // XP at which each level begins; index 0 is level 1.
    static const std::array<int, 70> LevelRate;
    static int StartOfLevel(int level) // beyond the last level: same as the last one
    {
        return LevelRate[std::size_t(std::clamp(level, 1, int(LevelRate.size())) - 1)];
    }
    static constexpr float deepDeathHight = -5; // height below which a car has fallen off the map

    static constexpr int LayerDefault = 0, LayerGUI = 8, LayerTerrain = 9, LayerFrontWheels = 11, LayerTrashInMap = 12,
                         LayerPlayerCars = 13, LayerInvul = 14, LayerMinimap = 15, LayerObjectives = 16,
                         LayerExplosions = 18, LayerColliderSelf = 19, LayerWheels = 20, LayerWalls = 22,
                         LayerColliderNotImport = 23, LayerNitro = 26, LayerFootball = 27, LayerDeathCar = 29;
    static constexpr const char *TagMusicSource = "MusicSource", *TagUntagged = "Untagged";

    // Text keys of the messages during a round.
    static constexpr const char *MultikillMessage = "ID_message_Multikill",
                                *CollectedMessage = "ID_message_Hunt_Collected",
                                *TreasureStolenMassage = "ID_message_Hunt_Treasure_Stolen",
                                *RocketKillMassage = "ID_message_Rocket_kill",
                                *TeslaKillMassage = "ID_message_Tesla_kill", *mineKillMassage = "ID_message_Mine_kill",
                                *SmashKillMassage = "ID_message_Smash", *GatlingKillMassage = "ID_message_Gatling_kill",
                                *RamKillMassage = "ID_message_Ram_kill", *BarrelKilllMassage = "ID_message_Barell_kill",
                                *OverpickPowerupsMassage = "ID_message_Overpick",
                                *DeepDeathMassage = "ID_message_Deep_death",
                                *SplashDeathMassage = "ID_message_Splash_kill",
                                *EMPDeathMassage = "ID_message_EMPMine_kill";

    // Achievements and the amounts needed to reach them.
    static constexpr int kAchGearsNeed1 = 5, kAchGearsNeed2 = 10, kAchGearsNeed3 = 14, kAchEarnCryNeed1 = 50,
                         kAchSpendCryNeed1 = 35, kAchWinRaceNeed1 = 100, kAchWinHuntNeed1 = 20, kAchDestroyNeed1 = 50,
                         kAchDestroyNeed2 = 200, kAchDestroyNeed3 = 500, kAchOpenMapNeed = 8, kAchBuyDecolsNeed1 = 5,
                         kAchBuyDecolsNeed2 = 18, kAchWinContractNeed1 = 5, kAchWinContractNeed2 = 15,
                         kAchGetLevelNeed1 = 5, kAchGetLevelNeed2 = 15, kAchGetLevelNeed3 = 30, kAchDeepDeathNeed = 50;
    static constexpr Achievement kAchTutorial{"tutorial"}, kAchWinContract{"win_contract"},
        kAchGears1{"gears_1", kAchGearsNeed1}, kAchGears2{"gears_2", kAchGearsNeed2},
        kAchGears3{"gears_3", kAchGearsNeed3}, kAchEarnCry1{"earn_crystals", kAchEarnCryNeed1},
        kAchSpendCry1{"spend_crystals", kAchSpendCryNeed1}, kAchWinRace1{"win_races", kAchWinRaceNeed1},
        kAchWinHunt1{"win_hunts", kAchWinHuntNeed1}, kAchDestroy1{"destroy_1", kAchDestroyNeed1},
        kAchDestroy2{"destroy_2", kAchDestroyNeed2}, kAchDestroy3{"destroy_3", kAchDestroyNeed3},
        kAchOpenMap{"open_maps", kAchOpenMapNeed}, kAchBuyDecols1{"decals_1", kAchBuyDecolsNeed1},
        kAchBuyDecols2{"decals_2", kAchBuyDecolsNeed2}, kAchWinContract1{"contract_stars_1", kAchWinContractNeed1},
        kAchWinContract2{"contract_stars_2", kAchWinContractNeed2}, kAchGetLevel1{"level_1", kAchGetLevelNeed1},
        kAchGetLevel2{"level_2", kAchGetLevelNeed2}, kAchGetLevel3{"level_3", kAchGetLevelNeed3},
        kAchDeepDeath{"deep_deaths", kAchDeepDeathNeed};
};

#pragma once
// The values that the whole game is tuned with. Here stand the defaults; data/tables/gameConstants.json holds what
// differs. Lengths in metres, times in seconds, angles in degrees, unless a line says otherwise.
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include <array>

struct Achievement
{
    const char* id; // for the local stand-in of the games service
    int need = 1;
};

enum class SortingLayers // flat things over each other, from the ground up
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

    // --- cars: an item's power, 0 to 1, leads from the lowest to the highest value
    float CarSpeedMin = 27, CarSpeedMax = 39.3f;
    float CarAccelerationMin = 7, CarAccelerationMax = 10.1f;
    float CarHandlingMin = 0.6f, CarHandlingMax = 0.72f;
    float carDurabilityMin = 128, carDurabilityMax = 2400; // armour; also what weapon damage is a share of
    float carRamPowerMin = 30, carRamPowerMax = 750;
    float gearDmgDurabBalance = 0.6f; // front gears ram more, back gears protect more
    int kCarUpgradeStepsCount = 100;
    Curve carSpeedCurve = Curve::Linear(0, 0, 1, 1); // drive force, over what is missing to the top speed

    // --- driving
    float StartEffect = 0.8f;                           // engine power while a car gets going
    float StartEffectSpeed = 0.3f;                      // share of the top speed up to which it does
    float CarWheelMaxAngle = 25;                        // of the front wheels, outside of a drift
    float whealYawSpeed = 30;                           // how fast a wheel turns to its angle
    float ArrowsControllSpeed = 20;                     // how fast a held key steers more, a second
    float KeyboardControlRotation = 0;                  // what each key press steers at once
    Curve handlingCurve = Curve::Linear(0, 1, 1, 0.5f); // over speed
    float WheelAntiRoll = 15000;
    bool isDriftAlowed = true;
    bool isNormalDriftExit = true; // a drift ends by speed, angle and in the air
    bool isHovedDrift = false;     // a drifting car slides on a cushion instead of on its side friction
    float hoverMultipler = 0.2f;
    float maxDriftWheellAngle = 90;
    float driftExitVelocity = 0.2f; // share of the top speed below which a drift ends
    float driftExitAngle = 15;      // between motion and heading; ends a drift after the time below
    float driftExitAngleTime = 0.5f;

    // --- in the air and landing
    bool isWheelLandingFix = true;
    bool isEnableAirControl = true;
    float rollPower = 20;      // turns a car back onto its wheels
    float landingFixForce = 5; // levels it
    float airControlPower = 2.5f;
    float airControlAngle = 30; // off the wanted heading: full strength from there on
    float spoilerPower = 1;     // downward m/s each second while some wheels are in the air
    float quickSpeedDown = 5;   // the same while it falls

    // --- collisions
    float DefaultCollisionDamage = 30;  // against what cannot be damaged
    float Collision_minimalSpeed = 10;  // below it nothing breaks
    float Collision_BumperToBumper = 1; // share of the damage when the other one hits with its front
    float Collision_FleshToBumper = 0;  // when only the own front hits
    float Collision_FleshToFlesh = 0;   // side to side
    float Collision_WallToBumper = 0;
    float DecorationSecondDamage = 0.14f; // share of the hit points that brings a lost part back

    // --- death and return
    float carRespawnTime = 3;
    float InvulLifeTime = 3;
    float InvulSpeed = 0.16f;           // of its blinking
    float lastDamageTimer = 1.5f;       // so long a hit earns the kill; three times as long in deep water
    float wreckLifeTime = 3;            // until a wreck burns out
    float wreckColliderLifeTime = 1.5f; // of that, in the way of others
    float trashClearLifeTime = 2;

    // --- weapons and what they leave
    float timeRespawnWeapons = 2.5f; // between two orbs of a spawner
    float RocketDistance = 900;      // squared
    int RocketAngle = 45;            // to each side
    float RocketSpeed = 60, RocketLifeTime = 1;
    float RocketPushPower = 4; // of every explosion
    int GultingFireAngle = 18; // of the gatling gun, to each side
    float GatlingPushPower = 1.2f;
    float TeslaDistance = 225; // squared, of a jump
    float mineLifeTime = 35;
    float mineSplashAreaSizeSQR = 50;
    float RadiusSplash = 8;
    float detonationSplashPower = 10;
    float SlowDebuffPower = 10;       // drag
    float PowerUpArmor = 0;           // share of a hit that goes through a shield
    float PowerUpNitroTime = 0.7f;    // that a pick-up adds
    float AgresiveNitroDamage = 1.5f; // ram damage with it
    float RagePower = 25;             // m/s of the truck's shoves
    float barrelFireTime = 1;
    float CameraShakeDistance = 1800; // squared

    // --- delivery: heat of the trailer, 0 to 1
    float addBarrelTemp = 0.05f; // a hit brings four times that
    float waterPipeTemp = 0.2f;

    // --- bots in trashball: of ten decisions, so many go that way
    float kFootballAI_HuntOrPowerUp = 0.9f, kFootballAI_ContinueAction = 0.98f, kFootballAI_RunToPowerUp = 0.95f;
    float kFootballAI_SpeedExtrapolate = 0.15f;
    int kFootballAI_MoveBallDelayMax = 10;

    // --- scores and rewards
    float DeathMatch_RoundTime = 180;
    float DeathMatch_Damage1bonus = 15, DeathMatch_Damage2bonus = 30, DeathMatch_Damage3bonus = 75; // by quarters
    int OverpickPowerups = 15;
    int TreasureGoldRewardPoints = 100, FootballGoldRewardPoints = 500;
    int rewardCarMin = 100, rewardCarMax = 500; // gold for the weakest and the strongest bot
    float rewardCarXPmin = 50, rewardCarXPmax = 250;
    int kMaterialsForKillAtBigLvl = 6;
    int kScrapsForJunk = 10;
    int trophiesWin = 30, trophiesFail = 25;

    // --- fuel
    int kGasMax = 30;
    int kGasRefillTimeSeconds = 100; // a unit
    int kGasPerRace = 2;
    int kGasFullRefillCost = 5; // crystals
    int kGasRefillHardCount = 20, kGasRefillAdCount = 10;

    // --- looks
    bool isLowWuality = false;
    Color rarityColorCommon{0, 0, 0, 0}, rarityColorRare{0, 0, 0, 0}, rarityColorMythic{0, 0, 0, 0};
    const Color& GetRarityColor(int rarity) const;
    float GetHandling(float speed) const { return handlingCurve.At(Clamp01(speed)); }

    // XP at which each level begins: entry 0 is level 1.
    static const std::array<int, 70> LevelRate;
    static int StartOfLevel(int level) // after the last one comes none: then it is the same
    {
        return LevelRate[std::size_t(std::clamp(level, 1, int(LevelRate.size())) - 1)];
    }
    static constexpr float deepDeathHight = -5; // a car below that has fallen

    static constexpr int LayerDefault = 0, LayerGUI = 8, LayerTerrain = 9, LayerFrontWheels = 11, LayerTrashInMap = 12,
                         LayerPlayerCars = 13, LayerInvul = 14, LayerMinimap = 15, LayerObjectives = 16,
                         LayerExplosions = 18, LayerColliderSelf = 19, LayerWheels = 20, LayerWalls = 22,
                         LayerColliderNotImport = 23, LayerNitro = 26, LayerFootball = 27, LayerDeathCar = 29;
    static constexpr const char *TagMusicSource = "MusicSource", *TagUntagged = "Untagged";

    // Text keys of what is called out during a round.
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

    // What the games service counts, and how much of it is asked for.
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

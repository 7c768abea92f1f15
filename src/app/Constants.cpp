#include "app/Constants.h"

#include "engine/core/Templates.h"

const std::array<int, 70> Constants::LevelRate{
    0,        100,      1100,     2300,     3800,     5700,     8200,     11500,    15800,    21400,
    28500,    37500,    48700,    62400,    79100,    99100,    123000,   151100,   184000,   222300,
    266400,   317000,   374700,   440100,   513900,   596800,   689600,   792900,   907600,   1034500,
    1174400,  1328200,  1496800,  1681100,  1882100,  2100700,  2338000,  2594900,  2872600,  3172100,
    3494600,  3841200,  4213100,  4611500,  5037600,  5492700,  5978000,  6494900,  7044700,  7628800,
    8248600,  8905600,  9601100,  10336700, 11113900, 11934200, 12799200, 13710400, 14669500, 15678200,
    16738100, 17851000, 19018500, 20242500, 21524700, 22867000, 24271200, 25739100, 27272700, 28873900};

Constants& Constants::instance()
{
    static Constants loaded = []
    {
        Constants constants;
        ReadTable("tables/gameConstants.json", constants);
        return constants;
    }();
    return loaded;
}

const Color& Constants::GetRarityColor(int rarity) const
{
    return rarity == 2 ? rarityColorMythic : rarity == 1 ? rarityColorRare : rarityColorCommon;
}

DESCRIBE_RECORD(Constants, CarSpeedMin, CarSpeedMax, CarAccelerationMin, CarAccelerationMax, CarHandlingMin,
                CarHandlingMax, carDurabilityMin, carDurabilityMax, carRamPowerMin, carRamPowerMax, gearDmgDurabBalance,
                kCarUpgradeStepsCount, carSpeedCurve, StartEffect, StartEffectSpeed, CarWheelMaxAngle, whealYawSpeed,
                ArrowsControllSpeed, KeyboardControlRotation, handlingCurve, WheelAntiRoll, isDriftAlowed,
                isNormalDriftExit, isHovedDrift, hoverMultipler, maxDriftWheellAngle, driftExitVelocity, driftExitAngle,
                driftExitAngleTime, isWheelLandingFix, isEnableAirControl, rollPower, landingFixForce, airControlPower,
                airControlAngle, spoilerPower, quickSpeedDown, DefaultCollisionDamage, Collision_minimalSpeed,
                Collision_BumperToBumper, Collision_FleshToBumper, Collision_FleshToFlesh, Collision_WallToBumper,
                DecorationSecondDamage, carRespawnTime, InvulLifeTime, InvulSpeed, lastDamageTimer, wreckLifeTime,
                wreckColliderLifeTime, trashClearLifeTime, timeRespawnWeapons, RocketDistance, RocketAngle, RocketSpeed,
                RocketLifeTime, RocketPushPower, GultingFireAngle, GatlingPushPower, TeslaDistance, mineLifeTime,
                mineSplashAreaSizeSQR, RadiusSplash, detonationSplashPower, SlowDebuffPower, PowerUpArmor,
                PowerUpNitroTime, AgresiveNitroDamage, RagePower, barrelFireTime, CameraShakeDistance, addBarrelTemp,
                waterPipeTemp, kFootballAI_HuntOrPowerUp, kFootballAI_ContinueAction, kFootballAI_RunToPowerUp,
                kFootballAI_SpeedExtrapolate, kFootballAI_MoveBallDelayMax, DeathMatch_RoundTime,
                DeathMatch_Damage1bonus, DeathMatch_Damage2bonus, DeathMatch_Damage3bonus, OverpickPowerups,
                TreasureGoldRewardPoints, FootballGoldRewardPoints, rewardCarMin, rewardCarMax, rewardCarXPmin,
                rewardCarXPmax, kMaterialsForKillAtBigLvl, kScrapsForJunk, trophiesWin, trophiesFail, kGasMax,
                kGasRefillTimeSeconds, kGasPerRace, kGasFullRefillCost, kGasRefillHardCount, kGasRefillAdCount,
                isLowWuality, rarityColorCommon, rarityColorRare, rarityColorMythic);

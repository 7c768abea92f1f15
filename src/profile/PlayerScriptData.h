#pragma once
// The profile record, stored in "save.txt". Money, XP, items: what changes it for the player goes by PlayerScript.
// Every field is stored under its name.
#include "app/AdManager.h"
#include "profile/BlackMarketSave.h"
#include "profile/Booster.h"
#include "profile/CarCustomization.h"
#include "profile/GasController.h"
#include "profile/Inventory.h"

class PlayerScriptData
{
public:
    static constexpr int BOT_DOWNGRADE_RACES = 6;
    // Rounds until the special offer shows: for a new player, and after one was taken or a car has come.
    static constexpr int kRacesBeforeShowSpecialOfferOnStart = 1, kRacesBeforeShowSpecialOffer = 3;
    static constexpr const char *kStarterPack = "starter_pack", *kRemoveAdPack = "remove_ads"; // both end all videos
    static constexpr float BOT_DOWNGRADE_SPEED = 0.15f, BOT_DOWNGRADE_HP = 0.15f;

    std::optional<GasController> gasController;
    int gold = 0, crystal = 0; // copies of the masked amounts
    bool isNameEntered = false;
    int rate = 0;            // XP, a copy too
    int lastCheckedRate = 0; // XP when a new level was shown last
    int cachesRateVal = 0;
    std::string name = "Player X";
    bool isDisableAds = false;
    std::vector<std::string> nonConsumbleItemsBuyed; // product keys
    bool isRated = false;
    int currentCar = 0;
    CarCustomization currentCustomization;                // gears and wheel of all cars
    int weaponSkill = 0, dropSkill = 0, supportSkill = 0; // the chosen power-ups
    int& ChosenPowerUp(ShopItemTypes type);               // the one of these that holds that kind
    int typeControll = 0;
    int missionsCompleted = 0; // also the number of the next one
    std::string missionsSaveString, timeLimitedEventsSaveString;
    int keyEveryDayRewardCount = 0; // day in a row, 1 to 5
    std::string keyEveryDayRewardDate;
    Dictionary<BoosterType, int> boosterCounts;
    int scrapsCount = 0;
    int racesBeforeSpecialInApp = kRacesBeforeShowSpecialOfferOnStart;
    std::int64_t timeToSwitchSpecialInApp = -1; // file time; -1 none
    bool isSpecialInAppCar = false;
    std::string lastSpecialInAppShowed;
    int versionUpdate = 0;
    std::int64_t blackMarketLastCheck = 0; // file time
    std::vector<BlackMarketSave> blackMarketSaves;
    std::vector<int> blackMarketBlackList;
    int gameStarsRate = 0;
    int everydayNotificationID = 0;
    Dictionary<std::string, int> stepAchivLib;
    int starsRateShowed = 0;
    std::optional<AdManager> _adManager;
    Inventory inventory;
    int _botDowngrade = 0; // rounds left with weakened bots

    void UseDefaultSettings(); // a new player's
    void Validate();           // for the catalogue of this game
    GasController& gas();
    AdManager& adManager();

    // Nothing is written while this is off: a new profile is saved only when a lesson is done.
    bool isSavesEnabled() const { return __isSavesEnabled; }
    void SetSavesEnabled(bool enabled);

    CarCustomization GetCurrentCarCustomization() { return GetCarCustomization(currentCar); }
    CarCustomization GetCarCustomization(int carIndex); // as it would drive, with its levels

    int GetBoosterCount(BoosterType type) const { return boosterCounts.Get(type); }
    void AddBooster(BoosterType type);
    bool ConsumeBooster(BoosterType type);

    int AddAchivVal(const std::string& key, int inc); // steps of an achievement that is counted here; gives their sum

    bool IsNonConsumbleBuyed(std::string_view key) const;
    void AddNonConsumbleItem(const std::string& key);
    bool IsAdsDisabled() const;
    void NeedShowCar(); // as the next special offer

    void BotDowngrade();
    void PlayGameWithBots();
    float RelativeBotDowngrade() const; // 1 right after, 0 when it is over
    float BotDowngradeSpeedMultipler() const;
    float BotDowngradeHealthMultipler() const;

private:
    bool __isSavesEnabled = false;
};

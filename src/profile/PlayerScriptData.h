#pragma once
// The profile data: money, XP, items and settings. Stored in "save.txt"; the field names are part of the file format.
// To change anything that the player sees, use PlayerScript.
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
    // Rounds until the special offer is shown: for a new player, and after an offer was bought or a car was received.
    static constexpr int kRacesBeforeShowSpecialOfferOnStart = 1, kRacesBeforeShowSpecialOffer = 3;
    static constexpr const char *kStarterPack = "starter_pack", *kRemoveAdPack = "remove_ads"; // product keys
    static constexpr float BOT_DOWNGRADE_SPEED = 0.15f, BOT_DOWNGRADE_HP = 0.15f;

    std::optional<GasController> gasController;
    int gold = 0, crystal = 0; // copies of the masked values in the preferences
    bool isNameEntered = false;
    int rate = 0;            // copy of the masked XP in the preferences
    int lastCheckedRate = 0; // XP up to which level-ups have been announced
    int cachesRateVal = 0;
    std::string name = "Player X";
    bool isDisableAds = false;
    std::vector<std::string> nonConsumbleItemsBuyed; // product keys
    bool isRated = false;
    int currentCar = 0;
    CarCustomization currentCustomization;                // gears and wheels, shared by all cars
    int weaponSkill = 0, dropSkill = 0, supportSkill = 0; // selected power-ups
    int& ChosenPowerUp(ShopItemTypes type);
    int typeControll = 0;
    int missionsCompleted = 0; // also the index of the current mission
    std::string missionsSaveString, timeLimitedEventsSaveString;
    int keyEveryDayRewardCount = 0; // days in a row, up to 5
    std::string keyEveryDayRewardDate;
    Dictionary<BoosterType, int> boosterCounts;
    int scrapsCount = 0;
    int racesBeforeSpecialInApp = kRacesBeforeShowSpecialOfferOnStart;
    std::int64_t timeToSwitchSpecialInApp = -1; // file time at which the special offer ends, -1 for none
    bool isSpecialInAppCar = false;             // the special offer is a car, otherwise money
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
    int _botDowngrade = 0; // remaining rounds with weaker bots

    void UseDefaultSettings();
    void Validate(); // replaces mounted items that the catalogue lacks or has disabled
    GasController& gas();
    AdManager& adManager();

    // While this is false, PlayerScript::Save() does nothing. It is false during the tutorials until a step lets the
    // player use the whole garage.
    bool isSavesEnabled() const { return __isSavesEnabled; }
    void SetSavesEnabled(bool enabled);

    CarCustomization GetCurrentCarCustomization() { return GetCarCustomization(currentCar); }
    CarCustomization GetCarCustomization(int carIndex); // complete loadout of that car, including levels

    int GetBoosterCount(BoosterType type) const { return boosterCounts.Get(type); }
    void AddBooster(BoosterType type);
    bool ConsumeBooster(BoosterType type);

    // Adds steps to an achievement that the game counts itself, and returns the new total.
    int AddAchivVal(const std::string& key, int inc);

    bool IsNonConsumbleBuyed(std::string_view key) const;
    void AddNonConsumbleItem(const std::string& key);
    bool IsAdsDisabled() const;
    void NeedShowCar(); // makes the next special offer a car, if one suits the player

    void BotDowngrade();
    void PlayGameWithBots();
    float RelativeBotDowngrade() const; // 1 right after a new car, falling to 0
    float BotDowngradeSpeedMultipler() const;
    float BotDowngradeHealthMultipler() const;

private:
    bool __isSavesEnabled = false;
};

#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/storage/SavedRecord.h"
#include "profile/PlayerScriptCariera.h"
#include "profile/PlayerScriptData.h"
#include "profile/ResourceCost.h"

class CarScript;
class ShopGear;

// The player's profile. The rest of the game reads and changes it through playerScript().
class PlayerScript : public Component
{
public:
    static PlayerScript& playerScript(); // created and loaded on first use

    PlayerScriptData data;       // money, XP, items and settings
    PlayerScriptCariera cariera; // tutorials, campaign, challenges and trophies
    Inventory& inventory() { return data.inventory; }

    // Requests a save of the whole profile. All requests of a frame are combined and written at its end. Requests are
    // ignored while data.isSavesEnabled() is false.
    void Save();

    static inline Signal<> onMoneyChange;
    static inline Signal<int, int> onRateChange; // XP before and after
    static inline Signal<> onNameChange;

    // --- money: gold (coins) and crystals
    static int playerCoins(); // 0 if no profile is loaded
    static int playerCry();
    int GetGold();
    int GetCry();
    void AddGold(int amount, bool isFromShop);
    void AddCry(int amount, bool isFromShop);
    // BuyBy... returns false and takes nothing if there is too little money. The caller saves the profile.
    bool BuyByGold(int price);
    bool BuyByCrystals(int price);
    // SetGold and SetCry don't call Save() or onMoneyChange. They return the masked value that is stored in the
    // preferences.
    int SetGold(int value);
    int SetCry(int value);

    // --- XP, level, league
    static int playerLevel(); // 1 if no profile is loaded
    static int playerLeague();
    static int playerTrophies();
    int GetRate(); // XP
    void AddRate(int amount);
    int level();
    int league() const { return cariera.league(); }
    static int GetLevelByRate(int rate);
    void Reset_wasRateCalculated(); // call after changing the stored XP

    // --- name, items and cars
    void SetNewName(std::string_view newName);
    Inventory::OwnedCar* GetCurrentCar() { return inventory().GetCar(data.currentCar); }
    int GetCustomizationByType(ShopItemTypes type); // index of the mounted item, -1 for types without a slot
    static bool IsBuyed(ShopItemTypes type, int index, int parentCarIndex);
    static bool isUsed(ShopItemTypes type, int index);
    CarScript& GetCarInstance(int carIndex = -1); // a new car with the default look; -1: current car
    CarScript& GetCar(int carIndex = -1);         // a new car with the player's loadout

    // --- campaign and records
    int GetTotalContractStarsCount() const;
    ContractSave* GetContractSave(int contract, int cup); // null if no level of the contract was finished
    void SetContractMapComplete(int contract, int subContract, int cup, int place);
    void SetCupOpen(int cup);
    bool IsCupCompleted(int cup) const { return cariera.IsCupCompleted(cup); }
    bool IsCupOpened(int cup) const;
    bool IsQuickRaceOpened(std::string_view quickRaceName) const; // takes QuickRaceMap::nameDecorative
    void CarrierVisited(int cup, int contract, int subContract);
    bool IsCarrierVisited(int cup, int contract, int subContract) const;
    static int PackContractCode(int cup, int contract, int subContract);
    void SetNewMapRecord(std::string_view mapName, int newRecord, int place);
    int GetMapPosition(std::string_view mapName) const; // 1000 if there is no result
    int GetMapRecord(std::string_view mapName) const;
    static std::string FormatTimeString(TimeSpan time); // 01:05.67

    // --- bots are weaker for a few rounds after the player got a new car
    void BotDowngrade() { data.BotDowngrade(); }
    void PlayGameWithBots() { data.PlayGameWithBots(); }
    float BotDowngradeSpeedMultipler() const { return data.BotDowngradeSpeedMultipler(); }
    float BotDowngradeHealthMultipler() const { return data.BotDowngradeHealthMultipler(); }

    // --- messages between the garage and the rounds. They aren't saved.
    bool winSubContract = false, winSubContractFirstTime = false; // set by the last round
    static constexpr int OnlineMenu = 3;
    int returningFromGame = -1; // page of the play menu that the older garage opens, -1 for none
    bool isJustStarted = true;  // true until the garage is opened for the first time
    bool testDrive = false;     // the next race is a test drive of testCarIndex
    int testCarIndex = 0;
    CarCustomization testCustomization;
    bool FindTestCar(); // picks the first car in shop order after all that the player owns; false if there is none

    // --- files
    void SaveNow(); // writes a requested save immediately, for when the game may not run another frame
    void Replace(PlayerScriptData newData, PlayerScriptCariera newCariera);
    void ClearSavesAndAlly(); // resets everything to a new profile
    static void ClearCache(); // deletes all files and preferences, but not the cloud save
    static constexpr const char *KeyInventory = "save.txt", *KeyCariera = "cariera.txt";
    static inline std::string specialKey; // prefix of the profile's file names; cleared by the next save
    bool LoadCariera();
    bool LoadData();
    void KillSave();
    static std::string SaveDataPath(std::string_view filename);
    template <class T>
    static bool SaveDFile(std::string_view name, const T& record)
    {
        return SaveRecord(SaveDataPath(name), record);
    }
    template <class T>
    static bool LoadFromFile(std::string_view name, T& record) // false if missing or broken
    {
        return LoadFromFileFullPath(SaveDataPath(name), record);
    }
    template <class T>
    static bool LoadFromFileFullPath(const std::string& path, T& record)
    {
        return LoadRecord(path, record);
    }

    static std::string ID();                // identifies this device and run of the game
    static std::string saveIdentificator(); // for cloud saves; the device ID unless it was changed

    // --- not used by the game
    static void SetSaveIdentificator(std::string_view value);
    bool isLocalSaves() const;
    void SetIsLocalSaves(bool on);
    // Last error of an online round. Reading it clears it.
    std::string lastGlobalMultiplayerError();
    void SetDisconnectGMPError(std::string_view newError); // key in the sheet "mp", or plain text
    bool IsGlobalMultiplayerError() const { return !_lastGlobalMultiplayerError.empty(); }
    FullCost myMoneyAndRes() { return {GetGold(), false}; }
    // Returns the index of the next gear to buy in shop order, or `my` if none is left.
    static int SearchGear(std::span<const ShopGear> gears, int my);
    // Returns the next index after `cur` whose flag is set, or -1 if there is none. Wraps around; with useNull, returns
    // -1 at the end of the list instead.
    static int GetNextAvaibleProperty(int cur, const std::vector<bool>& arr, bool useNull);
    static std::string reverseWithXOR(std::string value, char key);
    static int ConvertValue(std::string_view inputValue); // 0 if it isn't an integer
    static std::string GetDesktopDocumentsPath();         // folder of the game's files
    static std::string GetiPhoneDocumentsPath();
    static void ClearSave(std::string_view wasKey); // deletes that file

private:
    static constexpr const char *KeyBots = "bots.txt", *KeySaveID = "SaveIdentificator",
                                *kICLOUDSYNC = "iCloudSyncCompleteNew";
    void OnStarted() override;
    void OnPaused(bool paused) override;
    void OnQuit() override { SaveNow(); }
    void Init();
    void SkipTutorials();
    Routine SaveRoutine();
    bool WriteNow();
    void TakeAmounts();

    static inline Ref<PlayerScript> inst;
    RoutineHandle _saveRoutine;
    bool isLoaded = false;
    bool isRateWasAdded = true; // XP must be reloaded
    int _level = 0;
    int _wasRateCalculated = -1; // XP that _level was computed for
    std::string _lastGlobalMultiplayerError;
};

#pragma once
// The one owner of the player's state, and the one door to it: money, XP and level, items and loadout, campaign and
// maps.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/storage/SavedRecord.h"
#include "profile/DriverData.h"
#include "profile/PlayerScriptCariera.h"
#include "profile/PlayerScriptData.h"
#include "profile/ResourceCost.h"

class CarScript;
class ShopGear;

class PlayerScript : public Component
{
public:
    static PlayerScript& playerScript(); // made, and loaded, on first use

    PlayerScriptData data;
    PlayerScriptCariera cariera;
    Inventory& inventory() { return data.inventory; }

    static inline Signal<> onMoneyChange;
    static inline Signal<int, int> onRateChange; // XP before and after
    static inline Signal<> onNameChange;

    // --- money. Buying answers false and takes nothing when there is too little; it does not save.
    int GetGold();
    int GetCry();
    int SetGold(int value); // neither saved nor told to anybody; gives the masked number
    int SetCry(int value);
    void AddGold(int amount, bool isFromShop);
    void AddCry(int amount, bool isFromShop);
    bool BuyByGold(int price);
    bool BuyByCrystals(int price);
    FullCost myMoneyAndRes() { return {GetGold(), false}; }
    static int playerCoins(); // 0 while there is no profile
    static int playerCry();

    // --- XP, level, league
    int GetRate();
    void AddRate(int amount);
    int level();
    static int GetLevelByRate(int rate);
    void Reset_wasRateCalculated();
    int league() const { return cariera.league(); }
    static int playerLevel(); // 1 while there is no profile
    static int playerLeague();
    static int playerTrophies();

    // --- items and loadout
    Inventory::OwnedCar* GetCurrentCar() { return inventory().GetCar(data.currentCar); }
    int GetCustomizationByType(ShopItemTypes type); // index in use, -1 for other kinds
    static bool IsBuyed(ShopItemTypes type, int index, int parentCarIndex);
    static bool isUsed(ShopItemTypes type, int index);
    void SetNewName(std::string_view newName);
    static int SearchGear(std::span<const ShopGear> gears,
                          int my); // the next to buy, in shop order; `my` if none is left

    CarScript& GetCarInstance(int carIndex = -1); // a new one, as it leaves the works; -1 the current car
    CarScript& GetCar(int carIndex = -1);         // the same, dressed as the player has it
    DriverData GetDriverData(bool truck); // as the player enters a round; the delivery truck has its own weapons

    // --- a drive in a car that the player does not have
    bool testDrive = false; // granted, and not driven yet
    CarCustomization testCustomization;
    int testCarIndex = 0;
    bool FindTestCar(); // false when there is none
    DriverData TakeTestDrive();

    // --- campaign
    bool winSubContract = false, winSubContractFirstTime = false; // in the last round
    static constexpr int OnlineMenu = 3;
    int returningFromGame = -1; // play menu to open in the garage, -1 none
    bool isJustStarted = true;  // he has not been in the garage since
    int GetTotalContractStarsCount() const;
    ContractSave* GetContractSave(int contract, int cup); // none when never played
    void SetContractMapComplete(int contract, int subContract, int cup, int place);
    void SetCupOpen(int cup);
    bool IsCupCompleted(int cup) const { return cariera.IsCupCompleted(cup); }
    bool IsCupOpened(int cup) const;
    bool IsQuickRaceOpened(std::string_view quickRaceName) const; // by the name that players read
    void CarrierVisited(int cup, int contract, int subContract);
    bool IsCarrierVisited(int cup, int contract, int subContract) const;
    static int PackContractCode(int cup, int contract, int subContract);
    void SetNewMapRecord(std::string_view mapName, int newRecord, int place);
    int GetMapPosition(std::string_view mapName) const; // 1000 when never played
    int GetMapRecord(std::string_view mapName) const;
    static std::string FormatTimeString(TimeSpan time); // 01:05.67

    // --- bots that go easy on a player with a new car
    void BotDowngrade() { data.BotDowngrade(); }
    void PlayGameWithBots() { data.PlayGameWithBots(); }
    float BotDowngradeSpeedMultipler() const { return data.BotDowngradeSpeedMultipler(); }
    float BotDowngradeHealthMultipler() const { return data.BotDowngradeHealthMultipler(); }

    // --- the last error of an online round, for the garage to show once
    std::string lastGlobalMultiplayerError();
    void SetDisconnectGMPError(std::string_view newError); // a key of the sheet "mp", or a text
    bool IsGlobalMultiplayerError() const { return !_lastGlobalMultiplayerError.empty(); }

    // --- saving: all requests of a frame are one write at its end; none while data.isSavesEnabled() is off
    void Save();
    void SaveNow();                       // there may be no further frame
    static inline std::string specialKey; // in front of the names of the profile files, for one save
    static constexpr const char *KeyInventory = "save.txt", *KeyCariera = "cariera.txt";
    bool LoadCariera();
    bool LoadData();
    void Replace(PlayerScriptData newData, PlayerScriptCariera newCariera); // by another profile, and saves it
    void KillSave();
    static std::string SaveDataPath(std::string_view filename);
    template <class T>
    static bool SaveDFile(std::string_view name, const T& record)
    {
        return SaveRecord(SaveDataPath(name), record);
    }
    template <class T>
    static bool LoadFromFile(std::string_view name, T& record) // false when it is missing or broken
    {
        return LoadFromFileFullPath(SaveDataPath(name), record);
    }
    template <class T>
    static bool LoadFromFileFullPath(const std::string& path, T& record)
    {
        return LoadRecord(path, record);
    }
    static void ClearCache(); // every file and preference
    void ClearSavesAndAlly(); // begins anew

    static std::string ID();        // of this device and run
    static std::string DeviceUID(); // made once for this device
    static std::string saveIdentificator();
    static void SetSaveIdentificator(std::string_view value);
    bool isLocalSaves() const; // the profile is no longer looked for elsewhere
    void SetIsLocalSaves(bool on);

    // --- asked by nobody
    // The next one behind `cur` that is there, round past the end; -1 for none. With useNull the end is a place, too.
    static int GetNextAvaibleProperty(int cur, const std::vector<bool>& arr, bool useNull);
    static std::string reverseWithXOR(std::string value, char key); // twice gives the text again
    static int ConvertValue(std::string_view inputValue);           // 0 for what is no whole number
    static std::string GetDesktopDocumentsPath();                   // the folder of the game's files
    static std::string GetiPhoneDocumentsPath();
    static void ClearSave(std::string_view wasKey); // the file of that name there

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
    bool isRateWasAdded = true; // XP must be read anew
    int _level = 0;
    int _wasRateCalculated = -1; // the XP that _level stands for
    std::string _lastGlobalMultiplayerError;
};

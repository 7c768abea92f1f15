#pragma once
// The career record, stored in "cariera.txt": lessons, campaign, challenges, wins and trophies.
// Every field is stored under its name.
#include "engine/core/Signal.h"
#include "engine/storage/Dictionary.h"
#include "profile/CampaignSaves.h"
#include "profile/CollectibleBoxSave.h"
#include "profile/GameType.h"
#include <optional>

class MapsHolderData;

class PlayerScriptCariera
{
public:
    enum class Tutorials // the first run goes from Intro to Race
    {
        Intro,
        EmptyRace,
        PowerUps,
        UpgradeCar,
        Race1,
        Lootbox,
        Race2,
        Recolor,
        Race3,
        Race,
        NewModes,
        ShowMVP,
        Delivery,
        Hunt
    };

    static inline Signal<> onTrophysChange;
    static inline Signal<int> onGetNewLeague; // the highest trophies so far have reached it

    std::deque<bool> tutorials; // done; a missing one is not
    std::deque<CupSave> cups;
    std::deque<MapInfoSave> mapInfos;            // of quick races, by name
    std::vector<int> contractVisited;            // cup x 10000 + contract x 100 + level
    std::vector<std::deque<bool>> challengeSave; // done tasks of each challenge slot
    std::deque<ChallengeSave> currentChallengeMaps;
    std::optional<CollectibleBoxSave> mvpBox, winsBox;
    Dictionary<GameType, int> gameWins;
    int currentCup = 0, currentContract = 0, currentSubContract = 0; // of the last campaign round
    int raceForm = 0;    // races won against bots, less those lost: how hard the next one is
    float racePower = 0; // of the cars that he drove in them, the last ones most; 0 before the first
    int m_trophies = 0, m_trophiesMax = 0;
    int m_gameCount = 0, m_winGames = 0; // rounds that counted for trophies

    void UseDefaultSettings();

    void CompleateTutorial(Tutorials tutorial); // and saves it
    void SaveLesson();                          // saves the profile, also while saving is off between two lessons
    bool CheckTutorial(Tutorials tutorial) const;
    void CompleteAllTutorials(); // as after the lessons, for whoever starts without them

    bool isOnGame() const { return _isOnGame; } // a round has begun and is not yet paid
    void SetOnGame(bool onGame) { _isOnGame = onGame; }

    CollectibleBoxSave& GetMVPbox();
    CollectibleBoxSave& GetWINbox();
    bool TryReciveMVP(std::string_view mapName);
    bool TryReciveWin();
    bool IsRecivedMVP(std::string_view mapName) const;
    void AddGameTypeWin(GameType type);
    void CountRace(bool isWon, float power); // against bots, in a car of that power: they come to know him
    int GetGameTypeWins(GameType type) { return gameWins[type]; }

    // --- campaign; what was never played reads as nothing done
    bool IsCupCompleted(int cup) const;
    bool IsCupOpened(int cup) const { return IsContractOpened(cup, 0); }
    bool IsContractOpened(int cup, int contract) const;
    bool IsContractCompeted(int cup, int contract) const; // with eleven stars
    int SubContractStarsCount(int cup, int contract, int subContract) const;
    std::deque<bool> GetTaskCompleteList(int cup, int contract, int subContract) const;
    bool IsSubContractTaskComplete(int cup, int contract, int subContract, int task) const;
    void SetContractTaskComplete(int cup, int contract, int subContract, int task);

    // --- challenges: three slots, each with its own time to live
    const std::deque<ChallengeSave>& GetCurrentChallengeMaps(const MapsHolderData& data);
    void CompleteChallengeTawk(int slot, int task);
    bool IsChallengeComplete(int slot, int task) const;
    std::deque<bool> GetChallengeCompleteList(int slot) const;

    // --- trophies
    int trophies() const { return m_trophies; }
    int trophiesMax() const { return m_trophiesMax; }
    int winGames() const { return m_winGames; }
    int league() const;
    int leagueMax() const;
    int CostOfLosing() const;    // trophies that the last place takes in the next round
    int CostOfLeaving() const;   // trophies that the running round takes from whoever does not end it
    int AddTrophys(float value); // 1 for a win, -1 for a loss, a fraction between; gives the change
    static int TrophysChange(float value, int plays, int wins);
    std::array<int, 4> GetTrophySet() const { return {m_trophies, m_trophiesMax, m_gameCount, m_winGames}; }
    void SetTrophys(const std::array<int, 4>& values);

private:
    const MapInfoSave* FindSave(int cup, int contract, int subContract) const;
    bool _isOnGame = false;
};

#pragma once
// The player's career: tutorials, campaign, challenges, wins and trophies. Stored in "cariera.txt". The field names are
// part of the file format.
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
    // New players go through Intro to Race3, then NewModes. Race, Delivery and Hunt are comics that explain a
    // mode.
    enum class Tutorials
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
    static inline Signal<int> onGetNewLeague; // new highest league, by the player's trophy record

    std::deque<bool> tutorials; // by lesson, true if completed; missing entries count as false
    std::deque<CupSave> cups;
    std::deque<MapInfoSave> mapInfos;            // results outside the campaign, found by name
    std::vector<int> contractVisited;            // as packed by PlayerScript::PackContractCode
    std::vector<std::deque<bool>> challengeSave; // completed tasks of each challenge slot
    std::deque<ChallengeSave> currentChallengeMaps;
    std::optional<CollectibleBoxSave> mvpBox, winsBox;
    Dictionary<GameType, int> gameWins;
    int currentCup = 0, currentContract = 0, currentSubContract = 0; // last campaign round; the third is unused
    // Rises with wins and falls with defeats in offline races, from LowestForm to 4. Sets the difficulty of the next
    // one.
    int raceForm = 0;
    static constexpr int LowestForm = -8;
    // Average power of the player's cars in offline races. Recent races count most. 0 before the first one.
    float racePower = 0;
    int m_trophies = 0, m_trophiesMax = 0;
    int m_gameCount = 0, m_winGames = 0; // only rounds that counted for trophies

    void UseDefaultSettings();

    void CompleateTutorial(Tutorials tutorial); // saves the profile
    // Saves the profile, even while saving is disabled during the tutorials.
    void SaveTutorialProgress();
    bool CheckTutorial(Tutorials tutorial) const;
    void CompleteAllTutorials(); // except the introductions to Delivery and Hunt

    bool isOnGame() const { return _isOnGame; } // a round is unfinished, and leaving it costs trophies
    void SetOnGame(bool onGame) { _isOnGame = onGame; }

    CollectibleBoxSave& GetMVPbox();
    CollectibleBoxSave& GetWINbox();
    bool TryReciveMVP(std::string_view mapName);
    bool TryReciveWin();
    bool IsRecivedMVP(std::string_view mapName) const;
    void AddGameTypeWin(GameType type);
    // Records the place in an offline race, from 0, and the power of the player's car, so that the bots adapt to the
    // player.
    void CountRace(int place, float power);
    int GetGameTypeWins(GameType type) { return gameWins[type]; }

    // --- campaign; levels that were never finished have no stars and no completed tasks
    bool IsCupCompleted(int cup) const;
    bool IsCupOpened(int cup) const { return IsContractOpened(cup, 0); }
    bool IsContractOpened(int cup, int contract) const;
    bool IsContractCompeted(int cup, int contract) const; // needs 11 stars
    int SubContractStarsCount(int cup, int contract, int subContract) const;
    std::deque<bool> GetTaskCompleteList(int cup, int contract, int subContract) const;
    bool IsSubContractTaskComplete(int cup, int contract, int subContract, int task) const;
    void SetContractTaskComplete(int cup, int contract, int subContract, int task);

    // --- challenges: three slots, each with its own expiry time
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
    int CostOfLosing() const; // trophies lost for the last place in the next round
    int CostOfLeaving() const;
    // value: 1 for a win, -1 for a loss, or in between. Returns the computed change. Trophies never fall below 0, so
    // the player can lose less than that.
    int AddTrophys(float value);
    static int TrophysChange(float value, int plays, int wins);
    std::array<int, 4> GetTrophySet() const { return {m_trophies, m_trophiesMax, m_gameCount, m_winGames}; }
    void SetTrophys(const std::array<int, 4>& values);

private:
    const MapInfoSave* FindSave(int cup, int contract, int subContract) const;
    bool _isOnGame = false;
};

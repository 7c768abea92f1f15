#pragma once
// Simulates a player's progress. Results of rounds are assumed, but all rules are those of the game.
#include "../Diary.h"
#include "engine/storage/Dictionary.h"
#include <functional>
#include <string>
#include <vector>

class LootBoxUnopened;
class ShopItemObj;

class Career
{
public:
    Career(int roundsADay, int seed);              // replaces the current profile with that of a new player
    void PlayUntil(int round);                     // continues until this number of rounds has been played
    void Play(const std::function<void()>& round); // plays one round like this, instead of assuming its results

    int Day() const { return rounds == 0 ? 1 : 1 + (rounds - 1) / roundsADay; }
    static std::vector<ShopItemObj*> Mounted();
    int upgrades = 0, boxes = 0, refused = 0; // refused: won while all four slots were full
    double gold = 0, crystals = 0;            // received in total; gold includes what was bought with crystals
    double pay = 0, fromBoxes = 0;            // gold from rounds, and from boxes won in them
    Diary diary;

private:
    void CountIncome();
    void BeginDay();
    void PlayRound();
    void ReceivePay(int place, int knockOuts);
    static int GetPlace();
    static void EarnStars(const Dictionary<std::string, float>& events, int place);
    void AddBox(int type);
    void OpenWon(const LootBoxUnopened& box);
    void InTheGarage();
    void PayForTasks();
    static void Mount();
    void Upgrade();

    int roundsADay, rounds = 0;
    int lastGold = 0, lastCrystals = 0, lastLevel = 1;
};

#pragma once
// What profile, catalogue and loot ask of the rooms above them. Only Neighbours.cpp includes those rooms. As long as
// one of them does not stand, what is said there holds: nothing is lost, it is only not shown.
#include <memory>
#include <string_view>
#include <vector>

class LootBoxUnopened;
class TaskReward;
struct Achievement;

namespace Neighbours
{
// --- where the player is
bool IsInGarage();
int RoundCup();      // the campaign cup of the running round, -1 outside the campaign, 100 without a round
float ScreenShape(); // height / width

// --- what is to be seen
void MoneyChanged();
void OfferChanged();
void StarsChanged();
void CheckWindows();
void ShowAlertIcon(bool shown);
void ShowDailyReward(int day);
void ShowDone(std::string_view title, std::string_view text, std::string_view icon, int missionNumber,
              const TaskReward* reward);
void OpenBox(const LootBoxUnopened& box); // a box that is in no inventory

// --- services outside the game
void AddAchivment(const Achievement& achievement, int value);    // so much more
void SubmitAchivment(const Achievement& achievement, int value); // so much in all
void SubmitScore(int rate);
void DeleteNotification(int key);

// --- counters of the profile window, as key~value#key~value
void CountXP(int amount);
void CountForProfile(std::string_view key, int amount);
void SaveStatistic();
std::string GetStatistic();
void MergeStatistic(std::string_view text);
void ApplyAudioSettings();
}

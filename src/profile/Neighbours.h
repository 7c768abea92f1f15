#pragma once
// What profile, catalogue and loot ask of the rooms above them. Only Neighbours.cpp includes those rooms. As long as
// one of them does not stand, what is said there holds: nothing is lost, it is only not shown.
#include <memory>
#include <string_view>
#include <vector>

class LootBoxUnopened;
class TaskReward;

namespace Neighbours
{
void OfferChanged();
void StarsChanged();
void CheckWindows();
void ShowAlertIcon(bool shown);
void ShowDailyReward(int day);
void ShowDone(std::string_view title, std::string_view text, std::string_view icon, int missionNumber,
              const TaskReward* reward);
void PreloadBoxes();                      // and the junk yard, so that they open at once
void OpenBox(const LootBoxUnopened& box); // a box that is in no inventory

void ApplyAudioSettings();
}

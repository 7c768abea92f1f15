#pragma once
// What profile, catalogue and loot ask of the rooms above them. Only hud/ProfileNeighbours.cpp includes those rooms.
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

class LootBoxUnopened;
class TaskReward;

namespace ProfileNeighbours
{
void OfferChanged();
void StarsChanged();
void CheckWindows();
void GoalsChanged(); // there may be something to collect
void ShowDailyReward(int day);
void ShowDone(std::string_view title, std::string_view text, std::string_view icon, int missionNumber,
              const TaskReward* reward);
void GiveBox(const LootBoxUnopened& box); // that is in no inventory, and opens at once
std::optional<int> CurrentCup();          // of the round that is driven; -1 outside the campaign

bool TellUnsaved(); // false in a round, where nobody has time to read it

void ApplyAudioSettings();
}

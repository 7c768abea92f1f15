#pragma once
// Callbacks from the profile, catalogue and loot code into higher-level modules such as the interface. They are
// implemented in hud/ProfileServices.cpp, so that src/profile doesn't have to include those modules.
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

class LootBoxUnopened;
class TaskReward;

namespace ProfileServices
{
void OfferChanged();
void StarsChanged();
void CheckWindows();
void GoalsChanged(); // updates the "new" badges of missions and events
void ShowDailyReward(int day);
void ShowDone(std::string_view title, std::string_view text, std::string_view icon, int missionNumber,
              const TaskReward* reward);
void GiveBox(const LootBoxUnopened& box); // opens a box that isn't in the inventory
std::optional<int> CurrentCup();          // cup of the current round: -1 outside the campaign, empty outside of rounds

// Warns the player that the profile can't be saved. Returns false during a round: the player has no time to read it.
bool WarnUnsaved();

void ApplyAudioSettings();
}

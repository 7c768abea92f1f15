#include "profile/Neighbours.h"

#include "boxes/UI_BoxOpenTimer.h"
#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "modes/GameMissionController.h"
#include "profile/Inventory.h"
#include "ui/PopUpManager.h"
#include "ui/UI_EveryDayRewardsWindow.h"
#include "ui/UI_MissionCompleteMessage.h"
#include "ui/UI_MissionWindow.h"
#include "ui/UI_PromoStarterPack.h"
#include "ui/UI_SettingsPanel.h"

namespace Neighbours
{
void CheckWindows()
{
    PopUpManager::CheckWindows();
}
void OfferChanged()
{
    UI_PromoAnimatedBannerInAppSpecial::UpdateBanner();
}
void GoalsChanged()
{
    GoalsAlert::onChange();
}
void StarsChanged()
{
    UI_ShowStarfForLootbox::UpdateText();
}
void ShowDailyReward(int day)
{
    PopUpManager::Window<UI_EveryDayRewardsWindow>().Announce(day);
}
void ShowDone(std::string_view title, std::string_view text, std::string_view icon, int missionNumber,
              const TaskReward* reward)
{
    UI_MissionCompleteMessage::MessageStack(title, text, icon, missionNumber, reward);
}
void PreloadBoxes()
{
    UI_LootBoxWindowSoloCard::PreloadLootboxReciver();
}
void OpenBox(const LootBoxUnopened& box)
{
    UI_LootBoxWindowSoloCard::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(box));
}
std::optional<int> CurrentCup()
{
    const GameMissionController* const round = GameMissionController::Instance();
    return round ? std::optional(round->cupIndex()) : std::nullopt;
}

void ApplyAudioSettings()
{
    UI_SettingsPanel::ApplyAudioSettings();
}
}

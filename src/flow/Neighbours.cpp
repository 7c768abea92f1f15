#include "profile/Neighbours.h"

#include "boxes/UI_BoxOpenTimer.h"
#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "engine/storage/Texts.h"
#include "profile/Inventory.h"
#include "profile/MissionManager.h"
#include "ui/PopUpManager.h"
#include "ui/UI_MissionCompleteMessage.h"
#include "ui/UI_MissionWindow.h"
#include "ui/UI_Profile.h"
#include "ui/UI_SettingsPanel.h"

// Functions that only tell of something name whom they will tell.
namespace Neighbours
{
void MoneyChanged() {} // ShopGUIController::UpdateMoney
void CheckWindows()
{
    PopUpManager::CheckWindows();
}
void OfferChanged() {} // UI_PromoAnimatedBannerInAppSpecial::UpdateBanner
void ShowAlertIcon(bool)
{
    GoalsAlert::onChange();
}
void StarsChanged()
{
    UI_ShowStarfForLootbox::UpdateText();
}
void ShowDailyReward(int day)
{
    const std::string text = Join(Texts::Get("ID_sh2_day_rew"), " ", day);
    ShowDone(Texts::Get("ID_ui_daily_reward", "ui"), text, "calendar", UI_MissionCompleteMessage::NoNumber,
             &MissionManager::EveryDayReward().at(std::size_t(day) - 1));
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

void CountForProfile(std::string_view key, int amount)
{
    UI_Profile::AddStatisticForKey(key, amount);
}
std::string GetStatistic()
{
    return UI_Profile::GetSaveString();
}
void MergeStatistic(std::string_view text)
{
    UI_Profile::SetLoadString(text);
}

void ApplyAudioSettings()
{
    UI_SettingsPanel::ApplyAudioSettings();
}
}

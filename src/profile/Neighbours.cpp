#include "profile/Neighbours.h"

#include "app/AudioSystemManager.h"
#include "loot/LootBoxController.h"
#include "profile/Inventory.h"
#include "ui/PopUpManager.h"
#include "ui/UI_MissionCompleteMessage.h"

// Functions that only tell of something name whom they will tell.
namespace Neighbours
{
void MoneyChanged() {} // ShopGUIController::UpdateMoney
void CheckWindows()
{
    PopUpManager::CheckWindows();
}
void OfferChanged() {}       // UI_PromoAnimatedBannerInAppSpecial::UpdateBanner
void StarsChanged() {}       // UI_ShowStarfForLootbox::UpdateText
void ShowAlertIcon(bool) {}  // ShopGUIController::SetChalengesAlertIconVisible
void ShowDailyReward(int) {} // ShopGUIControllerGamma::DailyRewardWindow
void ShowDone(std::string_view title, std::string_view text, std::string_view icon, int missionNumber,
              const TaskReward* reward)
{
    UI_MissionCompleteMessage::MessageStack(title, text, icon, missionNumber, reward);
}
void OpenBox(const LootBoxUnopened& box) // UI_LootBoxWindowSoloCard::ShowLootboxReciver
{
    LootBoxController::Recive(LootBoxController::OpenBox(box.boxIndx(), box.league()));
}

void CountForProfile(std::string_view, int) {} // UI_Profile::AddStatisticForKey
void SaveStatistic() {}                        // UI_Profile::SaveStatistic
std::string GetStatistic()                     // UI_Profile::GetSaveString
{
    return {};
}
void MergeStatistic(std::string_view) {} // UI_Profile::SetLoadString
void ApplyAudioSettings()                // UI_SettingsPanel::ApplyAudioSettings
{
    AudioSystemManager::InitAudio();
    AudioSystemManager::musicManager->ApplyAudioSettings();
}
}

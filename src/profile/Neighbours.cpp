#include "profile/Neighbours.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "app/PluginsManagerTracker.h"
#include "app/Preloader.h"
#include "engine/app/Screen.h"
#include "loot/LootBoxController.h"
#include "modes/GameMissionController.h"
#include "profile/Inventory.h"
#include "ui/PopUpManager.h"
#include "ui/UI_MissionCompleteMessage.h"

// Functions that only tell of something name whom they will tell.
namespace Neighbours
{
bool IsInGarage()
{
    return Preloader::isInBoxhold();
}
int RoundCup()
{
    const GameMissionController* round = GameMissionController::Instance();
    return round ? round->cupIndex() : 100;
}
float ScreenShape()
{
    return float(Screen::height) / float(Screen::width);
}

void MoneyChanged() {}       // ShopGUIController::UpdateMoney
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

void AddAchivment(const Achievement& achievement, int value)
{
    PluginsManager::AddAchivment(achievement.id, achievement.need, value);
}
void SubmitAchivment(const Achievement& achievement, int value)
{
    PluginsManager::SubmitAchivment(achievement.id, achievement.need, value);
}
void SubmitScore(int rate)
{
    if (PluginsManager* services = PluginsManager::instance())
        services->GameCenterLeaderBoardSubmitScore(rate);
}
void DeleteNotification(int key)
{
    PluginsManager::PushLocalNotificationDelete(key);
}

void CountXP(int amount)
{
    PluginsManagerTracker::Income(PluginsManagerTracker::kXP, amount, false);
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

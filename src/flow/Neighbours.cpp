#include "profile/Neighbours.h"

#include "app/TextTools.h"
#include "boxes/UI_BoxOpenTimer.h"
#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "profile/Inventory.h"
#include "profile/MissionManager.h"
#include "ui/PopUpManager.h"
#include "ui/UI_MissionCompleteMessage.h"
#include "ui/UI_SettingsPanel.h"

// Functions that only tell of something name whom they will tell.
namespace Neighbours
{
void MoneyChanged() {} // ShopGUIController::UpdateMoney
void CheckWindows()
{
    PopUpManager::CheckWindows();
}
void OfferChanged() {}      // UI_PromoAnimatedBannerInAppSpecial::UpdateBanner
void ShowAlertIcon(bool) {} // ShopGUIController::SetChalengesAlertIconVisible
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

// Each is a preference of its name, and is written with the next save of the profile.
static constexpr std::string_view counters[] = {
    "ID_race_results_Kills",      "ID_race_results_Deaths",          "ID_KeyXP",      "ID_Race_Welcome_Pop_up",
    "ID_Delivery_Welcome_Pop_up", "ID_Treasure_Hunt_Welcome_Pop_up", "ID_sh2_tbWins", "ID_sh2_tbGoals"};

static bool IsCounter(std::string_view key)
{
    return std::find(std::begin(counters), std::end(counters), key) != std::end(counters);
}

void CountForProfile(std::string_view key, int amount)
{
    if (!IsCounter(key))
        return LogError("Wrong Statistic Key: ", key);
    Preferences::SetInt(key, Preferences::GetInt(key) + amount);
}

std::string GetStatistic()
{
    std::string text;
    for (const std::string_view key : counters)
        text += Join(text.empty() ? "" : "#", key, "~", Preferences::GetInt(key));
    return text;
}

void MergeStatistic(std::string_view text)
{
    for (const std::string_view part : Split(text, '#'))
    {
        const auto pair = Split(part, '~');
        const auto value = pair.size() == 2 && IsCounter(pair[0]) ? ToNumber<int>(pair[1]) : std::nullopt;
        if (value)
            Preferences::SetInt(pair[0], std::max(*value, Preferences::GetInt(pair[0])));
    }
}

void ApplyAudioSettings()
{
    UI_SettingsPanel::ApplyAudioSettings();
}
}

#include "profile/ProfileServices.h"

#include "engine/storage/Files.h"
#include "engine/storage/FolderFix.h"
#include "engine/storage/Texts.h"
#include "garage/boxes/UI_BoxOpenTimer.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/PopUpManager.h"
#include "garage/UI_EveryDayRewardsWindow.h"
#include "garage/UI_MissionWindow.h"
#include "garage/UI_PromoStarterPack.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/UI_MissionCompleteMessage.h"
#include "modes/GameMissionController.h"
#include "ui/ModalWindows.h"

namespace ProfileServices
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
void GiveBox(const LootBoxUnopened& box)
{
    UI_LootBoxWindowSoloCard::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(box));
}
std::optional<int> CurrentCup()
{
    const GameMissionController* const round = GameMissionController::Instance();
    return round ? std::optional(round->cupIndex()) : std::nullopt;
}

bool WarnUnsaved()
{
    if (GameMissionController::Instance())
        return false;
    const std::string fix = FindFolderFix(Files::Private("")); // empty if the disk is full, for example
    ModalWindows::Message(Texts::Get("ID_ui_unsaved", "ui"),
                          Texts::Get("ID_ui_unsaved_desc", "ui") + (fix.empty() ? "" : "\n<b>" + fix + "</b>"));
    return true;
}

void ApplyAudioSettings()
{
    UI_SettingsPanel::ApplyAudioSettings();
}
}

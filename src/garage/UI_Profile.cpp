#include "garage/UI_Profile.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "app/ProfileStatistic.h"
#include "app/TextTools.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Text.h"
#include "engine/maths/Maths.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "garage/DromvexShopController.h"
#include "profile/AndroidCloudSave.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "ui/ModalWindows.h"

using namespace BoxholdUI;

void UI_StatisticLine::Show(std::string_view key, std::string_view sprite, int value)
{
    const std::string name = Texts::Get(key);
    keyText->SetText(name.find(':') == std::string::npos ? name + ":" : name);
    icon->sprite = sprite;
    StopRoutines();
    StartRoutine(Count(value));
}

Routine UI_StatisticLine::Count(int to)
{
    constexpr float countTime = 0.5f; // seconds
    for (float t = 0; t < countTime; t += Clock::FrameTime())
    {
        valueText->SetText(MoneyFormater::IntToMoneyString(Truncate(float(to) * t / countTime)));
        co_yield NextFrame();
    }
    valueText->SetText(MoneyFormater::IntToMoneyString(to));
}

// -------------------------------------------------------------------------------------------------------------- window
void UI_Profile::SetVisible(bool isVisible)
{
    if (isVisible && !IsVisible())
        RefreshWindow();
    BoxholdWindow::SetVisible(isVisible);
}

void UI_Profile::RefreshWindow()
{
    const int league = PlayerScript::playerLeague();
    leagueName->SetKeyOf(LootBoxLibrary::GetLeagueName(league), "MainMenu");
    leagueText->SetText(Join(LootBoxLibrary::LeagueTitle(league), " · ",
                             MoneyFormater::IntToMoneyString(PlayerScript::playerTrophies())));
    const std::size_t rows = statisticPanel->Children().size(), perRow = ProfileStatistic::all.size() / rows;
    while (listsOfStatistics.size() < ProfileStatistic::all.size())
    {
        Object* row = statisticPanel->Children()[listsOfStatistics.size() / perRow];
        listsOfStatistics.emplace_back(Copy(*statisticLine, row).Get<UI_StatisticLine>());
    }
    for (std::size_t i = 0; i < ProfileStatistic::all.size(); ++i)
        listsOfStatistics[i]->Show(ProfileStatistic::all[i].key, ProfileStatistic::all[i].icon,
                                   Preferences::GetInt(ProfileStatistic::all[i].key));
}

void UI_Profile::ClickRename()
{
    AudioSystemManager::ClickSound();
    ModalWindows::Confirm(Texts::Get("ID_sh2_change_name"), "", &UI_Profile::RenameConfirmed);
}

void UI_Profile::RenameConfirmed()
{
    ModalWindows::Rename();
}

void UI_Profile::ClickSettings()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClearStack();
    Push(BoxholdCommands::settings);
}

// -------------------------------------------------------------------------------------------------------------- backup
void UI_Profile::iCloudSave()
{
    AudioSystemManager::ClickSound();
    ModalWindows::Confirm(Texts::Get("ID_ui_save", "ui"), Texts::Get("ID_sh2_msg_save_icloud"),
                          [this] { iCloudSaveConfirmed(); });
}

void UI_Profile::iCloudSaveConfirmed()
{
    Interface::Block(*this);
    PlayerScript::playerScript().Save();
    AndroidCloudSave::Save([this](bool ok) { EndSave(ok); });
}

void UI_Profile::iCloudLoad()
{
    AudioSystemManager::ClickSound();
    ModalWindows::Warn(Texts::Get("ID_ui_load", "ui"), Texts::Get("ID_sh2_msg_load_icloud"),
                       [this] { iCloudLoadConfirmed(); });
}

void UI_Profile::iCloudLoadConfirmed()
{
    Interface::Block(*this);
    AndroidCloudSave::Load([this](bool ok) { EndLoad(ok); });
}

void UI_Profile::EndSave(bool ok)
{
    Interface::Unblock(*this);
    ModalWindows::Message(ok ? Texts::Get("ID_sh2_load_icloud_suc") : Texts::Get("ID_ui_save_failed", "ui"), "");
}

// Returns to the main screen, which then shows the car and the boxes of the loaded profile.
void UI_Profile::EndLoad(bool ok)
{
    Interface::Unblock(*this);
    if (!ok)
        return ModalWindows::Message(Texts::Get("ID_ui_load_failed", "ui"), "");
    GoToRoot();
    Boxhold::DromvexShopController::CarCustomizationChanged();
    Boxhold::DromvexShopController::GivePendingRewards();
}

// ---------------------------------------------------------------------------------------------------- name and version
void NameShower::OnEnabled()
{
    PlayerScript::onNameChange.Add(this, &NameShower::Refresh);
    Refresh();
}

void NameShower::OnDisabled()
{
    PlayerScript::onNameChange.RemoveAll(this);
}

void NameShower::Refresh()
{
    Owner().Get<Text>()->SetText(PlayerScript::playerScript().data.name);
}

void UI_VersionGetter::OnStarted()
{
    const std::string& version = Library::instance().versionControl;
    Owner().Get<Text>()->SetText(version);
    LogInfo("Builded at: ", version);
}

DESCRIBE(UI_VersionGetter, Component);
DESCRIBE(UI_StatisticLine, Component, keyText, valueText, icon);
DESCRIBE(UI_Profile, BoxholdWindow, leagueName, leagueText, statisticPanel, statisticLine, ClickRename, iCloudSave,
         iCloudLoad, ClickSettings);
DESCRIBE(NameShower, Component);

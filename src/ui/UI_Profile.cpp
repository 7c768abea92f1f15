#include "ui/UI_Profile.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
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
#include "loot/LootBoxLibrary.h"
#include "profile/AndroidCloudSave.h"
#include "ui/ModalWindows.h"
#include "ui/UI_MissionCompleteMessage.h"

using namespace BoxholdUI;

// -------------------------------------------------------------------------------------------------------- the counters
const std::array<UI_Profile::Counter, 8> UI_Profile::statistics{{{"ID_race_results_Kills", "aim"},
                                                                 {"ID_race_results_Deaths", "skull"},
                                                                 {"ID_KeyXP", "xp"},
                                                                 {"ID_Race_Welcome_Pop_up", "flag"},
                                                                 {"ID_Delivery_Welcome_Pop_up", "truck"},
                                                                 {"ID_Treasure_Hunt_Welcome_Pop_up", "chest"},
                                                                 {"ID_sh2_tbWins", "trophy"},
                                                                 {"ID_sh2_tbGoals", "ball"}}};

static bool IsCounter(std::string_view key)
{
    return std::ranges::find(UI_Profile::statistics, key, &UI_Profile::Counter::key) != UI_Profile::statistics.end();
}

void UI_Profile::AddStatisticForKey(std::string_view key, int count)
{
    if (!IsCounter(key))
        return LogError("Wrong Statistic Key: ", key);
    Preferences::SetInt(key, Preferences::GetInt(key) + count);
}

std::string UI_Profile::GetSaveString()
{
    std::string text;
    for (const auto& [key, icon] : statistics)
        text += Join(text.empty() ? "" : "#", key, "~", Preferences::GetInt(key));
    return text;
}

void UI_Profile::SetLoadString(std::string_view text)
{
    for (const std::string_view part : Split(text, '#'))
    {
        const auto pair = Split(part, '~');
        const auto value = pair.size() == 2 && IsCounter(pair[0]) ? ToNumber<int>(pair[1]) : std::nullopt;
        if (value)
            Preferences::SetInt(pair[0], std::max(*value, Preferences::GetInt(pair[0])));
    }
}

void UI_StatisticLine::Show(std::string_view key, std::string_view sprite, int value)
{
    keyText->SetKeyOf(key, "default");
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

// ---------------------------------------------------------------------------------------------------------- the window
void UI_Profile::OnCreated()
{
    if (!KeepFirst(instance, this))
        return;
    Owner().Survive();
    AddWindow(*this);
}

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
    leagueText->SetText(Join(Texts::Get("ID_league", "MainMenu"), " ", league, " · ",
                             MoneyFormater::IntToMoneyString(PlayerScript::playerTrophies())));
    const std::size_t rows = statisticPanel->Children().size(), perRow = statistics.size() / rows;
    while (listsOfStatistics.size() < statistics.size())
    {
        Object* row = statisticPanel->Children()[listsOfStatistics.size() / perRow];
        listsOfStatistics.emplace_back(Copy(*statisticLine, row).Get<UI_StatisticLine>());
    }
    for (std::size_t i = 0; i < statistics.size(); ++i)
        listsOfStatistics[i]->Show(statistics[i].key, statistics[i].icon, Preferences::GetInt(statistics[i].key));
}

void UI_Profile::ClickRename()
{
    AudioSystemManager::ClickSound();
    ModalWindows::Confirm(Texts::Get("ID_sh2_change_name"), "", [] { ModalWindows::Rename(); });
}

void UI_Profile::ClickSettings()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClearStack();
    Push(BoxholdCommands::settings);
}

// ----------------------------------------------------------------------------------------------------- the copy outside
void UI_Profile::iCloudSave()
{
    AudioSystemManager::ClickSound();
    ModalWindows::Confirm(Texts::Get("ID_ui_save", "ui"), Texts::Get("ID_sh2_msg_save_icloud"),
                          [this]
                          {
                              Interface::Block(*this);
                              PlayerScript::playerScript().Save();
                              AndroidCloudSave::Save([this](bool ok) { EndSave(ok); });
                          });
}

void UI_Profile::iCloudLoad()
{
    AudioSystemManager::ClickSound();
    ModalWindows::Confirm(Texts::Get("ID_ui_load", "ui"), Texts::Get("ID_sh2_msg_load_icloud"),
                          [this]
                          {
                              Interface::Block(*this);
                              AndroidCloudSave::Load([this](bool ok) { EndLoad(ok); });
                          });
}

static void Tell(std::string_view text, std::string_view icon)
{
    UI_MissionCompleteMessage::MessageStack(text, "", icon, UI_MissionCompleteMessage::NoNumber, nullptr);
}

void UI_Profile::EndSave(bool ok)
{
    Interface::Unblock(*this);
    if (ok)
        Tell(Texts::Get("ID_sh2_load_icloud_suc"), "cloud");
    else
        Tell(Texts::Get("ID_ui_save_failed", "ui"), "wrong");
}

// The garage itself shows what has come: another car, other boxes.
void UI_Profile::EndLoad(bool ok)
{
    Interface::Unblock(*this);
    if (!ok)
        return Tell(Texts::Get("ID_ui_load_failed", "ui"), "wrong");
    GoToRoot();
    Boxhold::DromvexShopController::CarCustomizationChanged();
}

// ------------------------------------------------------------------------------------------------------------- the name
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

DESCRIBE(UI_StatisticLine, Component, keyText, valueText, icon);
DESCRIBE(UI_Profile, BoxholdWindow, leagueName, leagueText, statisticPanel, statisticLine, ClickRename, iCloudSave,
         iCloudLoad, ClickSettings);
DESCRIBE(NameShower, Component);

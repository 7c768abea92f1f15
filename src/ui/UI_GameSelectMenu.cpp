#include "ui/UI_GameSelectMenu.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Templates.h"
#include "engine/interface/Widgets.h"
#include "flow/Preloader.h"
#include "modes/GameMissionController.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"
#include "ui/KeyMenu.h"
#include "ui/UI_ChallengePanel.h"
#include "ui/UI_Cup.h"
#include "ui/UI_PlayMenuMap.h"

using namespace BoxholdUI;

// --------------------------------------------------------------------------------------------------------- quick races
// The plain stadium is only for the campaign.
std::vector<const GameMissionController*> UI_GameSelectMenu::QuickRaces()
{
    std::vector<const GameMissionController*> maps;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.levelName != "Football_00")
            maps.push_back(GameMissionController::GetQuickRace(map.levelName, map.postFix));
    return maps;
}

void UI_GameSelectMenu::InitThisPanel()
{
    if (std::exchange(_isInited, true))
        return;
    instance = this;
    Preloader::CacheSplashScreens();
    for (std::size_t i = 0; i < topButtons.size(); ++i)
        topButtons[i]->onTap.Add(this, [this, i] { SelectMode(int(i)); });
    singleMaps = ConfigMaps(*scrollContentSingle, *mapPanelPrefab, QuickRaces());
    const PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    cup->SetCup(cariera.currentCup);
    cup->ScrollToContract(cariera.currentContract);
}

void UI_GameSelectMenu::OnEnabled()
{
    GameMissionController::onMissionComplete.Add(this, &UI_GameSelectMenu::UpdateMapButton);
}

void UI_GameSelectMenu::OnDisabled()
{
    GameMissionController::onMissionComplete.RemoveAll(this);
}

void UI_GameSelectMenu::UpdateMapButton(int, int, int)
{
    if (_isInited)
        cup->CheckContracts();
}

std::vector<Ref<UI_PlayMenuMap>> UI_GameSelectMenu::ConfigMaps(Object& parent, const Object& prefab,
                                                               const std::vector<const GameMissionController*>& maps)
{
    std::vector<Ref<UI_PlayMenuMap>> tiles;
    for (const GameMissionController* map : maps)
    {
        Object& tile = Copy(prefab, &parent);
        tile.SetName(map->levelName);
        tiles.emplace_back(tile.Get<UI_PlayMenuMap>());
        tiles.back()->SetGameMissionController(*map);
        tiles.back()->SetSelected(false);
    }
    return tiles;
}

void UI_GameSelectMenu::UpdateQuickRaces()
{
    int open = 0;
    for (const Ref<UI_PlayMenuMap>& tile : singleMaps)
    {
        const bool isOpen = PlayerScript::playerScript().IsQuickRaceOpened(tile->levelName());
        tile->SetLocked(!isOpen); // shows also what the player has done since
        open += isOpen;
    }
    PluginsManager::SubmitAchivment(Achievements::OpenMap, open);
}

Button* UI_GameSelectMenu::FirstChoice() const
{
    if (currentSelectMod == kChallenges)
        return challengePanel->FirstChoice();
    const UI_PlayMenuMap& first = currentSelectMod == kCampaign ? cup->FirstMap() : *singleMaps.at(0);
    return first.Owner().Get<Button>();
}

void UI_GameSelectMenu::SetCurrentSingleMapSelected(std::string_view levelName)
{
    for (std::size_t i = 0; i < singleMaps.size(); ++i)
        if (singleMaps[i]->levelName() == levelName)
            return SetCurrentSingleMapSelected(int(i));
}

void UI_GameSelectMenu::SetCurrentSingleMapSelected(int index)
{
    singleMaps.at(std::size_t(currentSelectedSingleMap))->SetSelected(false);
    singleMaps.at(std::size_t(index))->SetSelected(true);
    currentSelectedSingleMap = index;
}

void UI_GameSelectMenu::SelectMode(int index)
{
    if (index != std::exchange(currentSelectMod, index))
        AudioSystemManager::ClickSound("ui_tab");
    for (std::size_t i = 0; i < modePanels.size(); ++i)
        modePanels[i]->SetActive(int(i) == index);
    for (std::size_t i = 0; i < topButtons.size(); ++i)
        topButtons[i]->interactable = int(i) != index;
    if (index == kCampaign)
        cup->CheckContracts();
    else if (index == kQuickRace)
        UpdateQuickRaces();
    else if (index == kChallenges)
        challengePanel->LoadItems();
    Owner().GetAbove<KeyMenu>()->first = FirstChoice();
}

// ---------------------------------------------------------------------------------------------------------- the screen
void UI_SelectModePanel::OnCreated()
{
    if (!KeepFirst(instance, this))
        return;
    Owner().Survive();
    AddWindow(*this);
}

void UI_SelectModePanel::SelectCampain()
{
    Push(BoxholdCommands::campain);
}

void UI_SelectModePanel::ApplyComand(BoxholdCommands command)
{
    if (command != BoxholdCommands::selectGame)
        return BoxholdWindow::ApplyComand(command);
    gameSelectMenu->InitThisPanel();
    gameSelectMenu->SelectMode(gameSelectMenu->CurrentMode());
    SetVisible(true);
    AnimationPlayer& way = *Owner().Get<AnimationPlayer>();
    way.Restart(way.clip);
}

DESCRIBE(UI_GameSelectMenu, Component, topButtons, modePanels, mapPanelPrefab, scrollContentSingle, cup, challengePanel,
         SelectMode);
DESCRIBE(UI_SelectModePanel, BoxholdWindow, carrieraBtn, gameSelectMenu, SelectCampain);

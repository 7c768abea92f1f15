#include "flow/UI_MultiplayerMode.h"

#include "app/AudioSystemManager.h"
#include "engine/core/Object.h"
#include "engine/interface/Widgets.h"
#include "flow/UI_GameSelectMenu.h"
#include "flow/UI_GlobalMultiplayerLobyPanel.h"
#include "flow/UI_PlayMenuMap.h"
#include "modes/GameMissionController.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"

void UI_MultiplayerMode::OnEnabled()
{
    PrepareServerMaps();
    ShowPage(selectModePanel);
}

void UI_MultiplayerMode::ShowPage(const Ref<Object>& page)
{
    _selectedGame = -1;
    createServerButton->SetActive(false);
    for (const Ref<Object>& one : {selectModePanel, createServerPanel, serverSelectPanel, lobbyPanel})
        one->SetActive(one == page);
}

void UI_MultiplayerMode::CreateServerAction()
{
    AudioSystemManager::ClickSound();
    for (const Ref<UI_PlayMenuMap>& map : multiplayerMaps)
        map->SetSelected(false);
    ShowPage(createServerPanel);
}

void UI_MultiplayerMode::ConnectToHotSpot()
{
    ConnectAction();
    lookingForServersLabel->SetActive(false);
}

void UI_MultiplayerMode::ConnectAction()
{
    AudioSystemManager::ClickSound();
    ShowPage(serverSelectPanel);
    lookingForServersLabel->SetActive(true);
}

bool UI_MultiplayerMode::Back()
{
    if (selectModePanel->IsActive())
        return false;
    ShowPage(selectModePanel);
    return true;
}

// ---------------------------------------------------------------------------------------------------------------- maps
// Leaves out the default stadium, as the quick race page does, and deliveries, which are for one player.
std::vector<const GameMissionController*> UI_MultiplayerMode::GetFilteredGMC()
{
    std::vector<const GameMissionController*> maps;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.levelName != "Football_00" && !map.IsDeliveryWay())
            maps.push_back(GameMissionController::GetQuickRace(map.levelName, map.postFix));
    return maps;
}

void UI_MultiplayerMode::PrepareServerMaps()
{
    if (multiplayerMaps.empty())
    {
        multiplayerMaps = UI_GameSelectMenu::ConfigMaps(*levelsContent, *mapPrefab, GetFilteredGMC());
        for (int i = 0; i < int(multiplayerMaps.size()); ++i)
            multiplayerMaps[std::size_t(i)]->Owner().Get<Button>()->onTap.Add(this, [this, i] { ReciveClick(i); });
    }
    for (const Ref<UI_PlayMenuMap>& map : multiplayerMaps)
        map->SetLocked(!PlayerScript::playerScript().IsQuickRaceOpened(map->levelName()));
}

void UI_MultiplayerMode::ReciveClick(int tile)
{
    LogInfo("Recive Click Multiplayer Mode ", tile);
    if (_selectedGame >= 0)
        multiplayerMaps.at(std::size_t(_selectedGame))->SetSelected(false);
    multiplayerMaps.at(std::size_t(tile))->SetSelected(true);
    _selectedGame = tile;
    createServerButton->SetActive(true);
}

// --------------------------------------------------------------------------------------------------------------- lobby
void UI_MultiplayerMode::ShowLobby(bool isShow)
{
    ShowPage(isShow ? lobbyPanel : selectModePanel);
    UI_LobbyPlayer::ShowRound(wasPlayersInLobby, /*state*/ "");
}

DESCRIBE(UI_MultiplayerMode, Component, selectModePanel, createServerPanel, serverSelectPanel, lobbyPanel, mapPrefab,
         levelsContent, createServerButton, lookingForServersLabel, wasPlayersInLobby, CreateServerAction,
         ConnectToHotSpot, ConnectAction, Back);

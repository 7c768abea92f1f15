#pragma once
#include "engine/core/Component.h"

class GameMissionController;
class UI_LobbyPlayer;
class UI_PlayMenuMap;

// Games on the same network: the pages to open one or to find one. Nothing opens or finds any yet, so no button leads
// here.
class UI_MultiplayerMode : public Component
{
public:
    void CreateServerAction(); // to the choice of a map
    void ConnectToHotSpot();
    void ConnectAction(); // to the games nearby
    void ReciveClick(int tile);
    bool Back(); // false: this was the first page
    void ShowLobby(bool isShow);
    const std::vector<Ref<UI_PlayMenuMap>>& MultiplayerMaps() const { return multiplayerMaps; }
    static std::vector<const GameMissionController*> GetFilteredGMC(); // what can be played against others
    int selectedGame() const { return _selectedGame; }                 // -1: none

private:
    void OnEnabled() override;
    void PrepareServerMaps();
    void ShowPage(const Ref<Object>& page);

    Ref<Object> selectModePanel, createServerPanel, serverSelectPanel, lobbyPanel;
    Ref<Object> mapPrefab, levelsContent;
    std::vector<Ref<UI_PlayMenuMap>> multiplayerMaps;
    int _selectedGame = -1;
    Ref<Object> createServerButton, lookingForServersLabel;
    std::vector<Ref<UI_LobbyPlayer>> wasPlayersInLobby;
};

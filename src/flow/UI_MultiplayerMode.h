#pragma once
#include "engine/core/Component.h"

class GameMissionController;
class UI_LobbyPlayer;
class UI_PlayMenuMap;

// Pages to host or to find a game on the local network. Neither is possible yet, so no button opens them.
class UI_MultiplayerMode : public Component
{
public:
    void CreateServerAction(); // opens the map selection
    void ConnectToHotSpot();
    void ConnectAction(); // opens the list of games nearby
    void ReciveClick(int tile);
    bool Back(); // returns false on the first page
    void ShowLobby(bool isShow);
    const std::vector<Ref<UI_PlayMenuMap>>& MultiplayerMaps() const { return multiplayerMaps; }
    static std::vector<const GameMissionController*> GetFilteredGMC(); // maps for several players
    int selectedGame() const { return _selectedGame; }                 // index of the map, or -1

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

#pragma once
#include "engine/core/Component.h"
#include "framework/core/Event.h"
#include "profile/DriverData.h"
#include "profile/ShopItemTypes.h"

class Text;
namespace Dromvex::Client
{
class MatchMakerEvent;
}

// Selects an item of one type from the catalogue.
class UI_ItemSwitcher : public Component
{
public:
    int index() const { return _index; }
    void SetIndex(int newIndx);
    void SelectNext(bool isForward);

private:
    void OnStarted() override { UpdateItem(); }
    void UpdateItem();
    ShopItemTypes shopType = ShopItemTypes::car;
    Ref<Text> shopTypeText, shopItemName, shopItemIndex;
    int _index = 0;
};

// A minimal client for the online lobby: edits a loadout and shows the group that this client is in.
class UI_ProxyPlayerCustomizer : public Component
{
public:
    void LobbyGame();
    void ShowLoadout() { ShowPanel(selectCarPanel); }
    void BackFromLobby();
    std::string GetMyCarSpecialization(); // the loadout as text, see DriverData::ToString
    void ShowMessage(const std::string& mess);
    void CopyLoadout(); // shows the loadout as text

private:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void ShowPanel(const Ref<Object>& panel);
    void UpdateLobby();
    void UpdateCustomization();
    Routine Message();
    Ref<UI_ItemSwitcher> car, frontGear, sideGear, backGear, wheel, color;
    Ref<UI_ItemSwitcher> weap1, weap2, weap3; // fire, drop, buff
    Ref<Object> selectCarPanel, selectModePanel, lobbyPanel, lobbyTrashballPanel;
    std::vector<Ref<Object>> listOfPanels;
    Ref<Text> systemMessageText;
    DriverData ddata;
    RoutineHandle messageRoutine;
    Vek::EventObserver<Dromvex::Client::MatchMakerEvent> _matchMakerEventObserver;
};

class UI_ProxyLobbyPanel;

// A row in the player list.
class UI_ProxyLobbyPlayer : public Component
{
public:
    void SetStatus(int index, const std::string& name, const std::string& stat);

private:
    Ref<Text> indexText, nameText, statusText;
};

// One option of a vote.
class UI_ProxyLobbyMap : public Component
{
public:
    void Click();
    void SetIndexAndName(int newID, const std::string& nam);
    void SetCheckers(int votedCount);
    int index = 0;
    int voteIndex = 1; // 1: votes for a map, otherwise for a duration

private:
    void OnCreated() override;
    Ref<UI_ProxyLobbyPanel> lobbyPanel;
    Ref<Text> mapName;
    std::vector<Ref<Object>> checkers;
};

// Shows the players of a group and their votes.
class UI_ProxyLobbyPanel : public Component
{
public:
    static void VoteClick(int voteType, int voteIndx);
    void AddLogMessage(const std::string& logString);
    void Back();

protected:
    using Rows = std::vector<Ref<UI_ProxyLobbyPlayer>>;
    virtual void UpdateLobby();
    virtual void UpdatePlayers();
    static void ProcessTeam(const Rows& rows, std::size_t team, std::size_t teams); // players alternate between teams

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Rows players;
    Ref<Text> logPanel;
    std::vector<Ref<UI_ProxyLobbyMap>> maps, durations;
    Ref<UI_ProxyPlayerCustomizer> controller;
    std::vector<std::string> logList;
    Vek::EventObserver<Dromvex::Client::MatchMakerEvent> _matchMakerEventObserver;
};

// Shows the players of a trashball group, with one list per team.
class UI_ProxyLobbyTrashballPanel : public UI_ProxyLobbyPanel
{
    void UpdatePlayers() override;
    Rows team1, team2;
};

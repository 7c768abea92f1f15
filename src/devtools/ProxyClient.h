#pragma once
#include "engine/core/Component.h"
#include "framework/core/Event.h"
#include "profile/DriverData.h"
#include "profile/ShopItemTypes.h"

class Text;
namespace Dromvex::Client
{
class MatchMakerEvent;
struct MatchMakerModel;
}

class UI_ItemSwitcher : public Component // steps through one kind of the catalogue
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

// A bare client of the online lobby: puts a loadout together, and shows the group that this game is in.
class UI_ProxyPlayerCustomizer : public Component
{
public:
    void LobbyGame();
    void ShowLoadout() { ShowPanel(selectCarPanel); }
    void BackFromLobby();
    std::string GetMyCarSpecialization(); // the loadout as peers exchange it
    void ShowMessage(const std::string& mess);
    void CopyLoadout(); // shows it, to be copied into a test

private:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void ShowPanel(const Ref<Object>& panel);
    void UpdateLobby();
    void UpdateCustomization();
    Routine Message();
    std::vector<Ref<UI_ItemSwitcher>> switchers; // car, front, side, back, wheel, color, fire, drop, buff
    Ref<Object> selectCarPanel, selectModePanel, lobbyPanel, lobbyTrashballPanel;
    Ref<Text> systemMessageText;
    DriverData ddata;
    RoutineHandle messageRoutine;
    Vek::EventObserver<Dromvex::Client::MatchMakerEvent> _matchMakerEventObserver;
};

class UI_ProxyLobbyMap : public Component // one choice of a vote
{
public:
    void Click();
    void SetIndexAndName(int newID, const std::string& nam);
    void SetCheckers(int votedCount);
    int index = 0;
    int voteIndex = 1; // for a map; any other: for a duration

private:
    Ref<Text> mapName;
    std::vector<Ref<Object>> checkers;
};

class UI_ProxyLobbyPanel : public Component // a group: who is there, and what they vote for
{
public:
    static void VoteClick(int voteType, int voteIndx);
    void AddLogMessage(const std::string& logString);
    void Back();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void UpdateLobby();
    virtual void UpdatePlayers(const Dromvex::Client::MatchMakerModel& group);
    Ref<Text> players, logPanel; // players: a line each, team by team
    std::vector<Ref<UI_ProxyLobbyMap>> maps, durations;
    Ref<UI_ProxyPlayerCustomizer> controller;
    std::vector<std::string> logList;
    Vek::EventObserver<Dromvex::Client::MatchMakerEvent> _matchMakerEventObserver;
};

class UI_ProxyLobbyTrashballPanel : public UI_ProxyLobbyPanel // with a list for each team
{
    void UpdatePlayers(const Dromvex::Client::MatchMakerModel& group) override;
    Ref<Text> team1, team2;
};

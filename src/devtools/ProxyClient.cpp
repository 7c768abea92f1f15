#include "devtools/ProxyClient.h"

#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/UI_SettingsPanel.h"
#include "multiplayer/LobbyManager.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include <set>

using namespace Dromvex::Client;

// ------------------------------------------------------------------------------------------------------------- loadout
void UI_ItemSwitcher::SetIndex(int newIndx)
{
    _index = newIndx;
    UpdateItem();
}

void UI_ItemSwitcher::SelectNext(bool isForward)
{
    const Library& library = Library::instance();
    SetIndex(isForward ? library.GetNextValid(shopType, _index) : library.GetPrevValid(shopType, _index));
}

void UI_ItemSwitcher::UpdateItem()
{
    const ShopItemObj* const item = Library::instance().GetShopItemOfTypeByIndex(shopType, _index);
    shopTypeText->SetText(Describing::enumNames<ShopItemTypes>[std::size_t(shopType)]);
    shopItemIndex->SetText(Join(_index));
    shopItemName->SetText(item ? item->itemNameTranslated() : "");
}

void UI_ProxyPlayerCustomizer::UpdateCustomization()
{
    CarCustomization& worn = ddata.customization;
    ddata.carModel = car->index();
    worn.usedFrontGear = frontGear->index(), worn.usedSideGear = sideGear->index(),
    worn.usedBackGear = backGear->index();
    worn.usedColor = color->index(), worn.usedWheel = wheel->index();
    ddata.fireWeapIndex = weap1->index(), ddata.dropWeapIndex = weap2->index(), ddata.buffWeapIndex = weap3->index();
}

std::string UI_ProxyPlayerCustomizer::GetMyCarSpecialization()
{
    UpdateCustomization();
    return ddata.ToString();
}

void UI_ProxyPlayerCustomizer::CopyLoadout()
{
    ShowMessage(GetMyCarSpecialization());
}

// ------------------------------------------------------------------------------------------------------------ messages
void UI_ProxyPlayerCustomizer::ShowMessage(const std::string& mess)
{
    systemMessageText->SetText(mess);
    messageRoutine.Stop();
    messageRoutine = StartRoutine(Message());
}

Routine UI_ProxyPlayerCustomizer::Message()
{
    systemMessageText->Owner().SetActive(true);
    co_yield Seconds(3);
    systemMessageText->Owner().SetActive(false);
}

// -------------------------------------------------------------------------------------------------------------- panels
void UI_ProxyPlayerCustomizer::OnStarted()
{
    UI_SettingsPanel::SetControlType(UI_SettingsPanel::ControlType::wheel); // same controls for all testers
    UI_SettingsPanel::SetIsAutoMoving(false);
    listOfPanels = {selectCarPanel, selectModePanel, lobbyPanel, lobbyTrashballPanel};
    ShowLoadout();
    systemMessageText->Owner().SetActive(false);
}

void UI_ProxyPlayerCustomizer::OnEnabled()
{
    _matchMakerEventObserver.Subscribe({this, [this](MatchMakerEvent&) { UpdateLobby(); }});
}

void UI_ProxyPlayerCustomizer::OnDisabled()
{
    _matchMakerEventObserver.Unsubscribe();
}

void UI_ProxyPlayerCustomizer::ShowPanel(const Ref<Object>& panel)
{
    for (const Ref<Object>& one : listOfPanels)
        one->SetActive(one == panel.Get());
}

void UI_ProxyPlayerCustomizer::LobbyGame()
{
    ShowPanel(selectModePanel);
}

void UI_ProxyPlayerCustomizer::BackFromLobby()
{
    LobbyManager::Instance().ReturnToLobby();
    ShowLoadout();
}

// Chooses the panel for the game mode. The group data doesn't contain the mode, so it is derived from the maps. If the
// maps have different modes, the panel doesn't change.
void UI_ProxyPlayerCustomizer::UpdateLobby()
{
    const MatchMakerManager& matchMaker = MatchMakerManager::Instance();
    if (!matchMaker.ActiveMatchMaker())
        return;
    std::set<std::string> modes;
    for (const MatchMakerModel::Map& map : matchMaker.Model()->Maps)
        if (const QuickRaceMap* known = MapsHolderData::instance().Find(map.MapName, map.MapPrefix))
            modes.insert(known->mode);
    if (modes.size() == 1)
        ShowPanel(modes.contains("trashball") ? lobbyTrashballPanel : lobbyPanel);
}

// --------------------------------------------------------------------------------------------------------------- votes
void UI_ProxyLobbyMap::OnCreated()
{
    lobbyPanel = Owner().GetAbove<UI_ProxyLobbyPanel>();
}

void UI_ProxyLobbyMap::Click()
{
    lobbyPanel->VoteClick(voteIndex, index);
}

void UI_ProxyLobbyMap::SetIndexAndName(int newID, const std::string& nam)
{
    index = newID;
    mapName->SetText(nam);
}

void UI_ProxyLobbyMap::SetCheckers(int votedCount)
{
    for (std::size_t i = 0; i < checkers.size(); ++i)
        checkers[i]->SetActive(int(i) < votedCount);
}

void UI_ProxyLobbyPanel::VoteClick(int voteType, int voteIndx)
{
    using VoteType = VoteMapTask::VoteType;
    std::make_shared<VoteMapTask>(voteType == 1 ? VoteType::Map : VoteType::Duration, voteIndx)->Launch();
}

// --------------------------------------------------------------------------------------------------------------- group
void UI_ProxyLobbyPanel::OnEnabled()
{
    _matchMakerEventObserver.Subscribe({this, [this](MatchMakerEvent&) { UpdateLobby(); }});
    UpdateLobby();
}

void UI_ProxyLobbyPanel::OnDisabled()
{
    _matchMakerEventObserver.Unsubscribe();
}

void UI_ProxyLobbyPlayer::SetStatus(int index, const std::string& name, const std::string& stat)
{
    indexText->SetText(Join(index + 1));
    nameText->SetText(name);
    statusText->SetText(stat);
}

void UI_ProxyLobbyPanel::ProcessTeam(const Rows& rows, std::size_t team, std::size_t teams)
{
    const std::vector<MatchMakerModel::Player> here = MatchMakerManager::Instance().Model()->AllPlayers();
    for (std::size_t i = 0; i < rows.size(); ++i)
    {
        const std::size_t place = i * teams + team;
        rows[i]->Owner().SetActive(place < here.size());
        if (place < here.size())
            rows[i]->SetStatus(int(i), here[place].Name, Join("id ", here[place].UserId));
    }
}

void UI_ProxyLobbyPanel::UpdatePlayers()
{
    ProcessTeam(players, 0, 1);
}

void UI_ProxyLobbyTrashballPanel::UpdatePlayers()
{
    ProcessTeam(team1, 0, 2);
    ProcessTeam(team2, 1, 2);
}

void UI_ProxyLobbyPanel::UpdateLobby()
{
    const std::optional<MatchMakerModel>& group = MatchMakerManager::Instance().Model();
    if (!group)
        return;
    UpdatePlayers();
    for (std::size_t i = 0; i < maps.size() && i < group->Maps.size(); ++i)
    {
        maps[i]->SetIndexAndName(group->Maps[i].MapId, group->Maps[i].MapName);
        maps[i]->SetCheckers(group->VotesForMap(group->Maps[i].MapId));
    }
    const std::vector<MatchMakerModel::Player> here = group->AllPlayers();
    for (const Ref<UI_ProxyLobbyMap>& length : durations)
        length->SetCheckers(int(std::ranges::count(here, length->index, &MatchMakerModel::Player::VoteDuration)));
    AddLogMessage(Join("status ", int(group->Status), ", ", here.size(), " players, ", group->ActiveTimer, " s"));
}

void UI_ProxyLobbyPanel::AddLogMessage(const std::string& logString)
{
    constexpr std::size_t most = 14;
    logList.push_back(logString);
    if (logList.size() > most)
        logList.erase(logList.begin());
    std::string text;
    for (const std::string& line : logList)
        text += "\n" + line;
    logPanel->SetText(text);
}

void UI_ProxyLobbyPanel::Back()
{
    controller->BackFromLobby();
}

DESCRIBE(UI_ItemSwitcher, Component, shopType, shopTypeText, shopItemName, shopItemIndex, SelectNext);
DESCRIBE(UI_ProxyPlayerCustomizer, Component, car, frontGear, sideGear, backGear, wheel, color, weap1, weap2, weap3,
         selectCarPanel, selectModePanel, lobbyPanel, lobbyTrashballPanel, systemMessageText, LobbyGame, ShowLoadout,
         BackFromLobby, CopyLoadout);
DESCRIBE(UI_ProxyLobbyPlayer, Component, indexText, nameText, statusText);
DESCRIBE(UI_ProxyLobbyMap, Component, index, voteIndex, mapName, checkers, Click);
DESCRIBE(UI_ProxyLobbyPanel, Component, players, logPanel, maps, durations, controller, Back);
DESCRIBE(UI_ProxyLobbyTrashballPanel, UI_ProxyLobbyPanel, team1, team2);

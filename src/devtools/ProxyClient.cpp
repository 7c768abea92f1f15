#include "devtools/ProxyClient.h"

#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "multiplayer/LobbyManager.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "ui/UI_SettingsPanel.h"

#include <set>

using namespace Dromvex::Client;

// --------------------------------------------------------------------------------------------------------- the loadout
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
    int* const targets[] = {&ddata.carModel,      &worn.usedFrontGear,  &worn.usedSideGear,
                            &worn.usedBackGear,   &worn.usedWheel,      &worn.usedColor,
                            &ddata.fireWeapIndex, &ddata.dropWeapIndex, &ddata.buffWeapIndex};
    for (std::size_t i = 0; i < std::size(targets); ++i)
        *targets[i] = switchers.at(i)->index();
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
    UI_SettingsPanel::SetControlType(UI_SettingsPanel::ControlType::wheel); // all who test drive alike
    UI_SettingsPanel::SetIsAutoMoving(false);
    systemMessageText->Owner().SetActive(false);
    ShowLoadout();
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
    for (const Ref<Object>& one : {selectCarPanel, selectModePanel, lobbyPanel, lobbyTrashballPanel})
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

// The group doesn't tell what it will play, but its maps do. Where anything may come, nothing changes.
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
void UI_ProxyLobbyMap::Click()
{
    UI_ProxyLobbyPanel::VoteClick(voteIndex, index);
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

// ----------------------------------------------------------------------------------------------------------- the group
void UI_ProxyLobbyPanel::OnEnabled()
{
    _matchMakerEventObserver.Subscribe({this, [this](MatchMakerEvent&) { UpdateLobby(); }});
    UpdateLobby();
}

void UI_ProxyLobbyPanel::OnDisabled()
{
    _matchMakerEventObserver.Unsubscribe();
}

void UI_ProxyLobbyPanel::UpdatePlayers(const MatchMakerModel& group)
{
    std::string lines;
    for (const MatchMakerModel::Team& team : group.Teams)
        for (const MatchMakerModel::Player& player : team.Players)
            lines += Join(team.Index, "  ", player.UserId, "  ", player.Name, "\n");
    players->SetText(lines);
}

void UI_ProxyLobbyTrashballPanel::UpdatePlayers(const MatchMakerModel& group)
{
    std::string lines[2];
    int place = 0; // the match deals them out in turn
    for (const MatchMakerModel::Player& player : group.AllPlayers())
        lines[place++ % 2] += Join(player.UserId, "  ", player.Name, "\n");
    team1->SetText(lines[0]);
    team2->SetText(lines[1]);
}

void UI_ProxyLobbyPanel::UpdateLobby()
{
    const std::optional<MatchMakerModel>& group = MatchMakerManager::Instance().Model();
    if (!group)
        return;
    UpdatePlayers(*group);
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
DESCRIBE(UI_ProxyPlayerCustomizer, Component, switchers, selectCarPanel, selectModePanel, lobbyPanel,
         lobbyTrashballPanel, systemMessageText, LobbyGame, ShowLoadout, BackFromLobby, CopyLoadout);
DESCRIBE(UI_ProxyLobbyMap, Component, index, voteIndex, mapName, checkers, Click);
DESCRIBE(UI_ProxyLobbyPanel, Component, players, logPanel, maps, durations, controller, Back);
DESCRIBE(UI_ProxyLobbyTrashballPanel, UI_ProxyLobbyPanel, team1, team2);

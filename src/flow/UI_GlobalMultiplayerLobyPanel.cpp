#include "flow/UI_GlobalMultiplayerLobyPanel.h"

#include "app/AudioSystemManager.h"
#include "app/TextTools.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/app/Screen.h"
#include "engine/core/Templates.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "multiplayer/AuthManager.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/RoomManager.h"
#include "profile/Campaign.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "ui/ShownName.h"

using namespace Dromvex::Client;
using VoteType = VoteMapTask::VoteType;

// -------------------------------------------------------------------------------------------------------------- parts
void UI_Votes::SetVotes(int count)
{
    while (int(vots.size()) < count)
        vots.emplace_back(Copy(*etalon, &Owner()));
    const auto width = [](Object& object) { return Rectangle::Of(object).OwnSize().x; };
    const float between = count > 1 ? std::min(step, (width(Owner()) - width(*vots[0])) / float(count - 1)) : 0;
    for (int i = 0; i < int(vots.size()); ++i)
    {
        vots[std::size_t(i)]->SetActive(i < count);
        Rectangle::Of(*vots[std::size_t(i)]).SetAnchoredX(between * float(i));
    }
}

void UI_LobbyPlayer::Show(int number, const std::string& name, bool isMe, std::string_view state)
{
    plate->color = Color::Hex(isMe ? 0xFF9A3D : 0x2A3247);
    plate->bottom = isMe ? Color::Hex(0xFF8A1F) : Color(0, 0, 0, -1);
    plate->ground = isMe ? Ground::Orange : Ground::Dark;
    indexText->SetText(Join(number));
    nameText->SetText(ShownName(name));
    ipText->SetText(state);
    ipText->color = isMe ? Color() : Color::Hex(0x6CD65E);
    waits->SetActive(false);
    if (!std::exchange(isTaken, true))
        Owner().Get<AnimationPlayer>()->Restart("Pop");
}

void UI_LobbyPlayer::ShowFree()
{
    isTaken = false;
    plate->color = Color::Hex(0x141A28);
    plate->bottom = Color(0, 0, 0, -1);
    for (const Ref<Text>& text : {indexText, nameText, ipText})
        text->SetText("");
    waits->SetActive(true);
}

void UI_LobbyPlayer::ShowRound(const std::vector<Ref<UI_LobbyPlayer>>& rows, std::string_view state)
{
    const auto drivers = RoundView::Now().Drivers();
    for (std::size_t i = 0; i < rows.size(); ++i)
        if (i < drivers.size())
            rows[i]->Show(int(i) + 1, drivers[i]->name, drivers[i]->IsHero(), state);
        else
            rows[i]->ShowFree();
}

void UI_VoteTile::Show(int count, Choice choice)
{
    votes->SetVotes(count);
    Show(choice);
}

void UI_VoteTile::Show(Choice choice)
{
    button->interactable = choice != Choice::Others;
    selected->SetActive(choice == Choice::Mine);
    Owner().Get<Fade>()->alpha = choice == Choice::Others ? 0.55f : 1;
    if (picture)
        picture->grey = choice == Choice::Others ? 1 : 0;
}

// chosen: negative if there is no vote yet
static UI_VoteTile::Choice ChoiceOf(int tile, int chosen)
{
    using Choice = UI_VoteTile::Choice;
    return chosen < 0 ? Choice::Open : chosen == tile ? Choice::Mine : Choice::Others;
}

// -------------------------------------------------------------------------------------------------------------- panel
void UI_GlobalMultiplayerLobyPanel::OnEnabled()
{
    LogInfo("The screen never sleeps");
    Screen::neverSleeps = true;
    _shownSecond = -1;
    _wereThere = 0;
}

void UI_GlobalMultiplayerLobyPanel::OnDisabled()
{
    Screen::neverSleeps = RoomManager::Instance().IsInMultiplayerRace(); // rounds also keep the screen on
}

void UI_GlobalMultiplayerLobyPanel::UpdateLobby()
{
    const std::optional<MatchMakerModel>& group = MatchMakerManager::Instance().Model();
    if (!group)
        return;
    const std::vector<MatchMakerModel::Player> here = group->AllPlayers();
    const int me = AuthManager::Instance().UserId;
    const auto self = std::ranges::find(here, me, &MatchMakerModel::Player::UserId);
    ShowMaps(*group, self == here.end() ? MatchMakerModel::NoVote : self->VoteMap);
    ShowDurations(*group, self == here.end() ? MatchMakerModel::NoVote : self->VoteDuration);
    for (std::size_t i = 0; i < createdPlayers.size(); ++i)
        if (i < here.size())
            createdPlayers[i]->Show(int(i) + 1, here[i].Name, here[i].UserId == me,
                                    Texts::Get("ID_mp_connected", "mp"));
        else
            createdPlayers[i]->ShowFree();
    if (const std::size_t were = std::exchange(_wereThere, here.size()); were && here.size() > were)
        AudioSystemManager::ClickSound("ui_toast");
    ShowTimer(*group);
}

static const QuickRaceMap* Find(const MatchMakerModel::Map& map)
{
    return MapsHolderData::instance().Find(map.MapName, map.MapPrefix);
}

static int Count(const MatchMakerModel& group, std::string_view mode)
{
    return int(std::ranges::count_if(group.Maps,
                                     [=](const auto& map)
                                     {
                                         const QuickRaceMap* const known = Find(map);
                                         return known && known->mode == mode;
                                     }));
}

static bool IsAll(const MatchMakerModel& group, std::string_view mode)
{
    return Count(group, mode) == int(group.Maps.size());
}

void UI_GlobalMultiplayerLobyPanel::ShowMaps(const MatchMakerModel& group, int chosen)
{
    static constexpr std::pair<std::string_view, std::string_view> modeNames[] = {
        {"race", "ID_mode_Race"}, {"hunt", "ID_mode_Hunt"}, {"trashball", "ID_mode_Football"}};
    const auto only = std::ranges::find_if(modeNames, [&](const auto& mode) { return IsAll(group, mode.first); });
    if (only != std::end(modeNames))
        title->SetKeyOf(only->second, "MainMenu");
    else
        title->SetKey("any_mode");
    for (std::size_t i = 0; i < createdMaps.size(); ++i)
    {
        createdMaps[i]->Owner().SetActive(i < group.Maps.size());
        if (i >= group.Maps.size())
            continue;
        const MatchMakerModel::Map& map = group.Maps[i];
        const QuickRaceMap* const known = Find(map);
        createdMaps[i]->label->SetText(known ? Texts::Get(known->nameDecorative) : std::string_view(map.MapName));
        const std::string picture = Join("maps/", map.MapName, map.MapPrefix);
        const char* const sign = known && known->mode == "trashball" ? "ball" : "flag";
        if (createdMaps[i]->picture->sprite != picture)
            createdMaps[i]->picture->sprite = Sprites::Exists(picture) ? picture : sign;
        createdMaps[i]->Show(group.VotesForMap(map.MapId), ChoiceOf(map.MapId, chosen));
    }
}

// Races are measured in laps, other modes in minutes. If both are possible: short, medium and long.
void UI_GlobalMultiplayerLobyPanel::ShowDurations(const MatchMakerModel& group, int chosen)
{
    constexpr std::array minutes = {"3:00", "5:00", "8:00"};
    constexpr std::array lengths = {"ID_ui_short", "ID_ui_medium", "ID_ui_long"};
    constexpr int leastLaps = 2;
    const std::vector<MatchMakerModel::Player> here = group.AllPlayers();
    const bool isRace = IsAll(group, "race"), mayBeRace = Count(group, "race") > 0;
    for (int i = 0; i < int(durationButtons.size()); ++i)
    {
        UI_VoteTile& tile = *durationButtons[std::size_t(i)];
        tile.label->icon = isRace ? "flag" : "clock";
        tile.label->SetText(isRace      ? WithNumber(Texts::Get("ID_ui_laps", "ui"), Join(leastLaps + i))
                            : mayBeRace ? std::string(Texts::Get(lengths.at(std::size_t(i)), "ui"))
                                        : minutes.at(std::size_t(i)));
        tile.Show(int(std::ranges::count(here, i, &MatchMakerModel::Player::VoteDuration)), ChoiceOf(i, chosen));
    }
}

void UI_GlobalMultiplayerLobyPanel::ShowTimer(const MatchMakerModel& group)
{
    constexpr int countedAloud = 5;
    using Status = Dromvex::MatchMakerGroupStatus;
    const bool isGathering = group.Status == std::uint8_t(Status::Gathering);
    if (group.Status <= std::uint8_t(Status::Starting))
    {
        gathers->SetActive(isGathering);
        countdown->SetActive(!isGathering);
    }
    const int second = std::max(group.ActiveTimer, 0);
    startTimer->SetText(Join(second));
    if (std::exchange(_shownSecond, second) != second && !isGathering && second <= countedAloud)
        AudioSystemManager::ClickSound("ui_timer");
}

// -------------------------------------------------------------------------------------------------------------- votes
void UI_GlobalMultiplayerLobyPanel::SetVoted(int mapIndex, int durationIndex)
{
    for (int i = 0; i < int(createdMaps.size()); ++i)
        createdMaps[std::size_t(i)]->Show(ChoiceOf(i, mapIndex));
    for (int i = 0; i < int(durationButtons.size()); ++i)
        durationButtons[std::size_t(i)]->Show(ChoiceOf(i, durationIndex));
}

void UI_GlobalMultiplayerLobyPanel::VoteMap(int tile)
{
    const std::optional<MatchMakerModel>& group = MatchMakerManager::Instance().Model();
    if (!group || tile >= int(group->Maps.size()))
        return;
    AudioSystemManager::ClickSound();
    std::make_shared<VoteMapTask>(VoteType::Map, group->Maps[std::size_t(tile)].MapId)->Launch();
}

DESCRIBE(UI_Votes, Component, etalon, step);
DESCRIBE(UI_LobbyPlayer, Component, plate, indexText, nameText, ipText, waits);
DESCRIBE(UI_VoteTile, Component, picture, label, button, selected, votes);
DESCRIBE(UI_GlobalMultiplayerLobyPanel, Component, title, startTimer, gathers, countdown, createdMaps, durationButtons,
         createdPlayers, VoteMap);

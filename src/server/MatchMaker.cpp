#include "server/MatchMaker.h"

#include <algorithm>
#include <utility>

namespace Dromvex::Server
{
using Client::MatchMakerModel;
using Gameplay::RoomType;
using Status = MatchMakerGroupStatus;

static constexpr std::size_t OfferedMaps = 3; // as many as the matchmaking window can show
static constexpr int StartingSeconds = 3;     // last part of the countdown, after the vote
static constexpr int Durations = 3;

MatchMaker::MatchMaker(const Settings& settings, MessageSender& messageSender, StartRound startRound)
    : _settings(settings), _messageSender(messageSender), _startRound(std::move(startRound))
{
}

bool MatchMaker::Fits(const OfferedMap& map, RoomType mode)
{
    return mode == RoomType::Random || map.mode == mode;
}

bool MatchMaker::HasMaps(RoomType mode) const
{
    return std::any_of(_settings.maps.begin(), _settings.maps.end(),
                       [&](const OfferedMap& map) { return Fits(map, mode); });
}

void MatchMaker::Join(Player& player, RoomType mode, std::int64_t now)
{
    Leave(player);
    player.wish = mode;
    player.waitsSince = now;
    Enter(FindGroup(mode), player, now);
}

void MatchMaker::Enter(Group& group, Player& player, std::int64_t now)
{
    // The first player with a preferred mode decides the mode of the group.
    if (group.mode == RoomType::Random && player.wish != RoomType::Random)
    {
        group.mode = player.wish;
        OfferMaps(group);
    }
    player.group = &group;
    group.players.push_back(&player);
    group.model.Teams[0].Players.push_back({player.userId, player.name});
    if (Status(group.model.Status) == Status::Gathering && int(group.players.size()) >= _settings.smallestGroup)
        SetStatus(group, Status::Preparation, _settings.voteSeconds + StartingSeconds, now);
    group.hasNews = true;
}

static bool IsOpen(const Group& group)
{
    return !group.players.empty() && Status(group.model.Status) <= Status::Preparation;
}

static bool Suits(const Group& group, RoomType mode)
{
    return mode == RoomType::Random || group.mode == RoomType::Random || group.mode == mode;
}

// Like Suits(), but after the vote: a group without a mode can't get one any more, because its maps would change.
static bool KeepsMode(const Group& group, RoomType mode)
{
    return mode == RoomType::Random || mode == group.mode;
}

bool MatchMaker::Takes(const Group& group, RoomType mode, std::size_t players) const
{
    // In the last second nobody can join, because the start was already announced.
    const bool isLate = Status(group.model.Status) == Status::Starting && group.model.ActiveTimer > 1;
    return (isLate ? KeepsMode(group, mode) : IsOpen(group) && Suits(group, mode)) && !group.players.empty() &&
           int(group.players.size() + players) <= _settings.largestGroup;
}

Group& MatchMaker::FindGroup(RoomType mode)
{
    // Prefer groups that are still too small to start.
    for (const bool isTooSmall : {true, false})
        for (Group& group : _groups)
            if (Takes(group, mode, 1) && (int(group.players.size()) < _settings.smallestGroup) == isTooSmall)
                return group;
    Group& group = _groups.emplace_back();
    group.mode = mode;
    group.model.Teams.resize(1);
    OfferMaps(group);
    return group;
}

// Moves the players of a group that is too small to another group. Two small groups can exist at the same time, for
// example if the second was created while the first was full, and then players left the first.
void MatchMaker::JoinOthers(Group& group, std::int64_t now)
{
    const std::vector<Player*> players = group.players;
    const auto takesAll = [&](const Group& other)
    {
        return &other != &group && std::ranges::all_of(players, [&](const Player* player)
                                                       { return Takes(other, player->wish, players.size()); });
    };
    const auto other = std::ranges::find_if(_groups, takesAll);
    if (other == _groups.end())
        return;
    for (Player* player : players)
    {
        Leave(*player);
        Enter(*other, *player, now);
    }
}

// Closes a group before the round starts. Players in groups that are still too small join it if its mode suits them and
// they have waited longer than its newest member, whose slot they take if the group is full. Otherwise others could
// keep taking the free slots and leaving, and these players would wait forever.
void MatchMaker::Close(Group& group, std::int64_t now)
{
    group.model.Status = std::uint8_t(Status::Starting);
    const auto since = [](const Player* player) { return player->waitsSince; };
    const auto keepsMode = [&](const Player* player) { return KeepsMode(group, player->wish); };
    for (;;)
    {
        std::vector<Player*> others;
        for (const Group& other : _groups)
            // Groups in the other states start soon, and may need their players.
            if (Status(other.model.Status) == Status::Gathering)
                std::ranges::copy_if(other.players, std::back_inserter(others), keepsMode);
        const auto first = std::ranges::min_element(others, {}, since);
        Player* const last = *std::ranges::max_element(group.players, {}, since);
        if (first == others.end() || since(*first) >= since(last))
            return;
        Leave(**first);
        Enter(group, **first, now);
        if (int(group.players.size()) > _settings.largestGroup)
        {
            Leave(*last);
            Enter(FindGroup(last->wish), *last, now);
        }
    }
}

// Fills up groups that are too small: seven friends play as five and two, instead of six playing and one waiting for a
// whole round.
void MatchMaker::Share(Group& group, std::int64_t now)
{
    const int smallest = _settings.smallestGroup;
    for (Group& other : _groups)
    {
        const int missing = smallest - int(other.players.size());
        if (!IsOpen(other) || missing <= 0 ||
            int(group.players.size()) < std::max(_settings.largestGroup, smallest + missing))
            continue;
        std::vector<Player*> candidates;
        std::ranges::copy_if(group.players, std::back_inserter(candidates),
                             [&](const Player* player) { return Suits(other, player->wish); });
        if (int(candidates.size()) < missing)
            continue;
        std::ranges::sort(candidates, std::greater(), &Player::waitsSince);
        candidates.resize(std::size_t(missing));
        for (Player* player : candidates) // the newest members
        {
            Leave(*player);
            Enter(other, *player, now);
        }
    }
}

void MatchMaker::OfferMaps(Group& group)
{
    std::vector<const OfferedMap*> fitting;
    for (const OfferedMap& map : _settings.maps)
        if (Fits(map, group.mode))
            fitting.push_back(&map);
    std::shuffle(fitting.begin(), fitting.end(), _dice);
    fitting.resize(std::min(fitting.size(), OfferedMaps));
    group.model.Maps.clear();
    for (const OfferedMap* map : fitting)
        group.model.Maps.push_back({map->id, map->name, map->prefix});
    for (MatchMakerModel::Player& player : group.model.Teams[0].Players)
        player.VoteMap = MatchMakerModel::NoVote;
}

void MatchMaker::Leave(Player& player)
{
    if (!player.group)
        return;
    Group& group = *std::exchange(player.group, nullptr);
    std::erase(group.players, &player);
    std::erase_if(group.model.Teams[0].Players,
                  [&](const MatchMakerModel::Player& one) { return one.UserId == player.userId; });
    group.hasNews = true;
}

bool MatchMaker::MayVote(const Player& player, Network::VoteMapRequest::VoteType type, int value) const
{
    if (!player.group || Status(player.group->model.Status) > Status::Preparation)
        return false;
    const std::vector<MatchMakerModel::Map>& maps = player.group->model.Maps;
    switch (type)
    {
    case Network::VoteMapRequest::VoteType::Map:
        return std::any_of(maps.begin(), maps.end(), [&](const auto& map) { return map.MapId == value; });
    case Network::VoteMapRequest::VoteType::Duration:
        return value >= 0 && value < Durations;
    }
    return false;
}

void MatchMaker::Vote(Player& player, Network::VoteMapRequest::VoteType type, int value)
{
    for (MatchMakerModel::Player& voter : player.group->model.Teams[0].Players)
        if (voter.UserId == player.userId)
            (type == Network::VoteMapRequest::VoteType::Map ? voter.VoteMap : voter.VoteDuration) = value;
    player.group->hasNews = true;
}

void MatchMaker::SetStatus(Group& group, Status status, int timer, std::int64_t now)
{
    group.model.Status = std::uint8_t(status);
    group.model.ActiveTimer = timer;
    group.nextSecond = now + 1000;
}

void MatchMaker::Tick(std::int64_t now)
{
    for (Group& group : _groups)
    {
        // Checked here and not in Leave(), because another player might join in time.
        if (int(group.players.size()) < _settings.smallestGroup)
            SetStatus(group, Status::Gathering, -1, 0);
        if (std::exchange(group.hasNews, false))
            NotifyGroup(group);
        if (Status(group.model.Status) == Status::Gathering)
            JoinOthers(group, now);
        else if (now >= group.nextSecond)
            CountDown(group, now);
    }
    _groups.remove_if([](const Group& group) { return group.players.empty(); });
}

void MatchMaker::CountDown(Group& group, std::int64_t now)
{
    group.nextSecond += 1000;
    if (--group.model.ActiveTimer <= 0)
        return Start(group);
    if (group.model.ActiveTimer <= StartingSeconds && IsOpen(group))
    {
        Close(group, now);
        Share(group, now);
    }
    NotifyGroup(group);
}

void MatchMaker::Start(Group& group)
{
    const OfferedMap& map = ChosenMap(group);
    const int duration = ChosenDuration(group);
    const std::vector<Player*> players = std::move(group.players);
    for (Player* player : players)
        player->group = nullptr;
    _startRound(map, duration, players);
}

const OfferedMap& MatchMaker::ChosenMap(const Group& group)
{
    const MatchMakerModel& model = group.model;
    const MatchMakerModel::Map* chosen = &model.Maps[_dice() % model.Maps.size()];
    int most = 0;
    for (const MatchMakerModel::Map& map : model.Maps)
        if (const int votes = model.VotesForMap(map.MapId); votes > most)
            chosen = &map, most = votes;
    return _settings.maps[std::size_t(chosen->MapId - 1)];
}

int MatchMaker::ChosenDuration(const Group& group)
{
    std::array<int, Durations> votes{};
    for (const MatchMakerModel::Player& player : group.model.Teams[0].Players)
        if (player.VoteDuration != MatchMakerModel::NoVote)
            ++votes[std::size_t(player.VoteDuration)];
    return int(std::max_element(votes.begin(), votes.end()) - votes.begin());
}

void MatchMaker::NotifyGroup(const Group& group)
{
    Network::RefreshMatchMakerEvent event;
    event.GroupInfo.SetValue(Client::MatchMakerParser::Write(group.model));
    for (const Player* player : group.players)
        _messageSender.Send(*player, event);
}
}

#include "protocol/MatchMakerModel.h"

#include "framework/network/BinaryCacheWriter.h"
#include "framework/network/BufferedBinaryReader.h"
#include "protocol/Messages.h"

namespace Dromvex::Client
{
std::vector<MatchMakerModel::Player> MatchMakerModel::AllPlayers() const
{
    std::vector<Player> all;
    for (const Team& team : Teams)
        all.insert(all.end(), team.Players.begin(), team.Players.end());
    return all;
}

int MatchMakerModel::TotalPlayersCount() const
{
    std::size_t count = 0;
    for (const Team& team : Teams)
        count += team.Players.size();
    return int(count);
}

int MatchMakerModel::VotesForMap(int mapId) const
{
    int votes = 0;
    for (const Team& team : Teams)
        for (const Player& player : team.Players)
            votes += player.VoteMap == mapId;
    return votes;
}

std::optional<MatchMakerModel> MatchMakerParser::ParseMatchMakerGroupInfo(std::span<const std::uint8_t> bytes)
{
    if (bytes.empty())
        return {};
    Vek::Network::TransmitProtocol::BufferedBinaryReader reader(bytes, Network::RecordBufferSize);
    reader.FillBuffer();
    MatchMakerModel model;
    model.Status = reader.ReadByte();
    model.ActiveTimer = reader.ReadInt16();
    for (int maps = reader.ReadByte(); maps > 0; --maps)
    {
        MatchMakerModel::Map& map = model.Maps.emplace_back();
        map.MapId = reader.ReadInt16();
        map.MapName = reader.ReadString();
        map.MapPrefix = reader.ReadString();
    }
    for (int teams = reader.ReadByte(); teams > 0; --teams)
    {
        MatchMakerModel::Team& team = model.Teams.emplace_back();
        team.Index = reader.ReadInt16();
        for (int players = reader.ReadByte(); players > 0; --players)
        {
            MatchMakerModel::Player& player = team.Players.emplace_back();
            player.UserId = reader.ReadInt16();
            player.Name = reader.ReadUTF8();
            player.VoteMap = reader.ReadInt16();
            player.VoteDuration = reader.ReadInt16();
        }
    }
    return model;
}

std::vector<std::uint8_t> MatchMakerParser::Write(const MatchMakerModel& model)
{
    Vek::Network::TransmitProtocol::BinaryCacheWriter writer(Network::RecordMaxSize);
    const auto number = [&](int value) { writer.Write(std::int16_t(value)); };
    const auto count = [&](std::size_t value) { writer.Write(std::uint8_t(value)); };
    writer.Write(model.Status);
    number(model.ActiveTimer);
    count(model.Maps.size());
    for (const auto& [id, name, prefix] : model.Maps)
        number(id), writer.Write(name), writer.Write(prefix);
    count(model.Teams.size());
    for (const auto& [index, players] : model.Teams)
    {
        number(index), count(players.size());
        for (const MatchMakerModel::Player& player : players)
            number(player.UserId), writer.WriteUTF8(player.Name), number(player.VoteMap), number(player.VoteDuration);
    }
    return {writer.Data().begin(), writer.Data().end()};
}
}

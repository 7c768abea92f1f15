#include "protocol/RoomConfig.h"

#include "framework/network/BinaryCacheWriter.h"
#include "framework/network/BufferedBinaryReader.h"
#include "protocol/Messages.h"

namespace Dromvex::Client
{
RoomConfig RoomConfigParser::ParseRoomConfig(std::span<const std::uint8_t> bytes)
{
    Vek::Network::TransmitProtocol::BufferedBinaryReader reader(bytes, Network::RecordBufferSize);
    reader.FillBuffer();
    RoomConfig config;
    config.MapConfig.MapId = reader.ReadInt16();
    config.MapConfig.Name = reader.ReadString();
    config.MapConfig.Prefix = reader.ReadString();
    config.MapConfig.Duration = reader.ReadInt16();
    for (int players = reader.ReadByte(); players > 0; --players)
    {
        RoomConfig::Player& player = config.Players.emplace_back();
        player.UserId = reader.ReadInt16();
        player.Name = reader.ReadUTF8();
        player.IsHero = reader.ReadByte() == 1;
        player.VehicleConfig.SetFromByteArray(reader.ReadArray(VehicleConfig::DataSize));
    }
    return config;
}

std::vector<std::uint8_t> RoomConfigParser::Write(const RoomConfig& config)
{
    Vek::Network::TransmitProtocol::BinaryCacheWriter writer(Network::RecordMaxSize);
    writer.Write(std::int16_t(config.MapConfig.MapId));
    writer.Write(config.MapConfig.Name);
    writer.Write(config.MapConfig.Prefix);
    writer.Write(std::int16_t(config.MapConfig.Duration));
    writer.Write(std::uint8_t(config.Players.size()));
    for (const RoomConfig::Player& player : config.Players)
    {
        writer.Write(std::int16_t(player.UserId));
        writer.WriteUTF8(player.Name);
        writer.Write(std::uint8_t(player.IsHero));
        writer.Write(std::span<const std::uint8_t>(player.VehicleConfig.GetByteArray()));
    }
    return {writer.Data().begin(), writer.Data().end()};
}
}

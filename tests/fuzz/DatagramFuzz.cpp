#include "../framework/network/TestMessages.h"
#include "Fuzz.h"

#include "framework/core/Encryptor.h"
#include "framework/network/BufferedBinaryReader.h"

using namespace TestMessages;

static FuzzInput Datagram(std::initializer_list<const INetworkOperation*> operations)
{
    BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
    for (const INetworkOperation* operation : operations)
        NetworkOperationFactory().Serialize(writer, *operation);
    return {writer.Data().begin(), writer.Data().end()};
}

static std::vector<FuzzInput> Datagrams()
{
    RegisterAll();
    NumberEvent number;
    number.number.SetValue(7);
    EchoResponse response;
    response.SetTemporaryIdentifier(1);
    response.text.SetValue("hello");
    WorldEvent world;
    for (int i = 0; i < 3; ++i)
    {
        world.cars.Params().emplace_back().Set(i);
        world.names.Params().emplace_back().SetValue("driver");
    }
    world.blob.SetValue(ByteArray(50, 1));
    EverythingEvent everything;
    everything.flag.SetValue(true);
    everything.small.SetValue(3);
    everything.real.SetValue(1);
    everything.text.SetValue("text");
    everything.shortBytes.SetValue({1, 2});
    everything.longBytes.SetValue({1, 2, 3});
    everything.block.SetValue(ByteArray(25));
    everything.turn.SetValue(NoTurn);
    everything.vector.SetValue({1, 2, 3});
    everything.rotation.SetValue(NoTurn);
    everything.platform.SetValue(PlatformType::Android);
    everything.inner.SetValue(1);
    return {Datagram({&number}), Datagram({&response, &number}), Datagram({&world, &number}), Datagram({&everything})};
}

FUZZ(Datagrams, Datagrams)
{
    const NetworkOperationFactory factory;
    BinaryCacheReader reader(data);
    while (!reader.IsEndOfData())
        factory.Deserialize(reader);
}

FUZZ(PackedRecords, [] { return std::vector<FuzzInput>{{3, 0, 'a', 'b', 'c', 3, 'a', 'b', 'c', 1, 2, 9, 0}}; })
{
    BufferedBinaryReader reader(data, 256);
    reader.FillBuffer();
    while (reader.NumBytesAvailable() > 0)
    {
        reader.ReadUTF8();
        reader.ReadString();
        reader.ReadArray(reader.ReadInt16());
        reader.Read7BitEncodedInt();
        reader.ReadSingle();
    }
}

FUZZ(EncipheredReplies,
     []
     {
         const std::string text = Vek::XOR("key").Encrypt("{\"Name\": \"Гонка 🚗\"}");
         return std::vector<FuzzInput>{{text.begin(), text.end()}};
     })
{
    const std::string_view text(reinterpret_cast<const char*>(data.data()), data.size());
    Vek::XOR("key").Decrypt(text);
    Vek::XOR("key").Encrypt(text);
}

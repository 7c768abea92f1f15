#include "protocol/Messages.h"
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkOperationFactory.h"
#include "protocol/GameConfig.h"
#include "protocol/MatchMakerModel.h"
#include "protocol/RoomConfig.h"

#include "../framework/FrameworkTest.h"

using namespace Dromvex;
using namespace Dromvex::Network;
using testing::ElementsAre;

// Records a letter for each value that is read, or the size of a byte array.
struct NotingReader : IReader
{
    std::string notes;
    void Read(bool& value) override { notes += 'b', value = true; }
    void Read(std::int64_t& value) override { notes += 'l', value = 1; }
    void Read(float& value) override { notes += 'f', value = 1; }
    void Read(std::int32_t& value) override { notes += 'i', value = 1; }
    void Read(std::int16_t& value) override { notes += 's', value = 1; }   // lists have one element
    void Read(std::uint8_t& value) override { notes += 'c', value = 255; } // all optional values are present
    void Read(std::string&) override { notes += 't'; }
    void Read(ByteArray&, std::size_t size) override { notes += Join(size); }
    std::size_t Position() const override { return 0; }
    void SetPosition(std::size_t) override {}
    std::size_t Remaining() const override { return 1000; }
    void Reset() override {}
};

class MessagesTest : public FrameworkTest
{
protected:
    static ByteArray Frame(const INetworkOperation& operation)
    {
        BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
        NetworkOperationFactory().Serialize(writer, operation);
        return {writer.Data().begin(), writer.Data().end()};
    }
    static ByteArray Bytes(std::shared_ptr<ActionInfoParam::MainParam> main)
    {
        ActionInfoParam action;
        action.SetMainParam(std::move(main));
        BinaryCacheWriter writer(200);
        action.Write(writer);
        return {writer.Data().begin(), writer.Data().end()};
    }
};

TEST_F(MessagesTest, AreSerializedAsRemoteClientsExpect)
{
    AuthRequest login;
    login.SetTemporaryIdentifier(9);
    login.PlatformUid.SetValue("ab");
    login.PlatformType.SetValue(PlatformType::Android);
    login.BillingType.SetValue(BillingType::NoBilling);
    login.SocialNetworkType.SetValue(SocialNetworkType::Undefined);
    login.IsBot.SetValue(false);
    EXPECT_THAT(Frame(login), ElementsAre(11, 0, 0, 0, 6, 9, 2, 'a', 'b', 1, 0, 255, 0));

    VoteMapResponse refusal;
    refusal.SetTemporaryIdentifier(7);
    refusal.SetErrorCode(3);
    EXPECT_THAT(Frame(refusal), ElementsAre(5, 0, 1, 52, 1, 7, 3));

    PlayerLeftRoomEvent left;
    left.PlayerId.SetValue(258);
    EXPECT_THAT(Frame(left), ElementsAre(7, 0, 2, 103, 0, 2, 1, 0, 0));
    EXPECT_THAT(Frame(WorldUpdateEvent()), ElementsAre(9, 0, 2, 100, 0, 0, 0, 0, 0, 0, 0));

    const auto jump = std::make_shared<TeslaSplashParam>();
    jump->FromCarId.SetValue(7), jump->ToNonCarId.SetValue(12), jump->DamageOwner.SetValue(7),
        jump->Damage.SetValue(15);
    EXPECT_THAT(Bytes(jump), ElementsAre(1, 9, 7, 0, 0, 0, 12, 0, 0, 0, 7, 0, 0, 0, 0, 0, 0x70, 0x41));
    EXPECT_THAT(Bytes(std::make_shared<HuntingEndGameParam>()), ElementsAre(15));
}

TEST_F(MessagesTest, MatchTheProtocolVersion)
{
    RegisterMessages();
    std::string all;
    const auto note = [&](int code, auto read)
    {
        NotingReader reader;
        try
        {
            read(reader);
        }
        catch (const std::out_of_range&) // actions in a list have an unknown type here
        {
        }
        all += Join(code % 10 ? ' ' : '\n', code, ':', reader.notes);
    };
    testing::internal::CaptureStderr(); // most codes have no message
    for (const auto create : {&NetworkOperationFactory::CreateRequest, &NetworkOperationFactory::CreateEvent})
        for (int code = 0; code < 256; code = std::max(code + 1, 50)) // other tests use the codes in between
            if (const auto message = (NetworkOperationFactory().*create)(std::uint8_t(code)))
                note(code, [&](IReader& reader) { message->Deserialize(reader); });
    all += '\n';
    for (int type = 1; const auto action = ActionInfoParam::CreateMainParam(ActionInfoParam::Type(type)); ++type)
        note(type, [&](IReader& reader) { action->Params().Read(reader); });
    testing::internal::GetCapturedStderr();

    CarInfoParam car;
    car.Id.SetValue(5), car.Position.SetValue({100, 10, -50}), car.Rotation.SetValue({0, 90, 0});
    car.LinearVelocity.SetValue({20, 0, -5}), car.AngularVelocity.SetValue({1, 2, 3}), car.Timestamp.SetValue(1);
    car.SetAcceleration(-1), car.TargetSteeringAngle.SetValue(30);
    BinaryCacheWriter writer(100);
    car.Write(writer);
    using Round = Gameplay::GameConfig::Round;
    for (const ByteArray& bytes :
         {Client::MatchMakerParser::Write({1, 9, {{7, "A", "B"}}, {{3, {{5, "C", 7, 2}}}}}),
          Client::RoomConfigParser::Write({{7, "A", "B", 2}, {{5, "C", {}, true}}}),
          ByteArray(writer.Data().begin(), writer.Data().end()), ByteArray(Round::Laps.begin(), Round::Laps.end()),
          ByteArray(Round::Minutes.begin(), Round::Minutes.end())})
    {
        all += '\n';
        for (const std::uint8_t byte : bytes)
            all += Join(' ', byte);
    }
    EXPECT_EQ(all, R"(
0:cctcctcb
50:cst25c 51:c 52:ccs 53:cs
100:cisssssssssssslcs 101:cissssssssssssl 102:cc 103:c 104:ccsssssssssssssl 105:ccbl 106:cfl
200:cl
0:cci
50:ccs1
100:ccsisssssssssssslcssisssssssssssslsc 101:ccs1 102:cclsi 103:cci 104:ccbscsssssssssssssl 105:ccbt 106:ccsissb 107:ccfl
200:cc 201:cccs1 202:ccl
 1:ciiiiifii 2:icl 3:cliitsss 4:ii 5:iii 6:iist 7:iifc 8:isssssss 9:iiffc
10:i 11:ii 12:fffffff 13:ffffff 14:i 15: 16:fffi 17:ii 18:fff 19:if
20:i 21:if 22:if
 1 9 0 1 7 0 1 65 1 66 1 3 0 1 5 0 1 0 67 7 0 2 0
 7 0 1 65 1 66 2 0 1 5 0 1 0 67 1 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255 255
 5 0 0 0 204 12 71 1 153 249 0 128 255 191 0 128 142 2 255 255 91 255 163 0 142 2 235 1 1 0 0 0 0 0 0 0 2 113 220
 2 3 4
 3 5 8)")
        << "The format has changed, so older games and servers would misread it: raise the number in "
           "protocol/Version.h, then update the text above.";
}

TEST_F(MessagesTest, CarStatesHaveTheAgreedSizeAndSurviveARoundTrip)
{
    CarInfoParam car;
    car.Id.SetValue(5);
    car.Position.SetValue({1000, -1000, 0});
    car.Rotation.SetValue({0, -90, 0});
    car.LinearVelocity.SetValue({}), car.AngularVelocity.SetValue({});
    car.Timestamp.SetValue(1);
    car.SetAcceleration(-1);
    car.TargetSteeringAngle.SetValue(0);
    BinaryCacheWriter writer(100);
    car.Write(writer);
    EXPECT_EQ(writer.Position(), 39u);
    EXPECT_EQ(writer.Data()[36], 2);
    BinaryCacheReader reader(writer.Data());
    CarInfoParam read;
    read.Read(reader);
    EXPECT_EQ(read.Position.Value().x, 1000);
    EXPECT_NEAR(read.Position.Value().z, -0.0153f, 0.0001f);
    EXPECT_NEAR(read.Rotation.Value().y, 270, 0.01f);
    EXPECT_EQ(read.Acceleration(), -1);
    EXPECT_NEAR(read.TargetSteeringAngle.Value(), 0, 0.001f);
    EXPECT_TRUE(read.IsSound());
    ByteArray wild(writer.Data().begin(), writer.Data().end());
    wild[36] = 3;
    BinaryCacheReader wildReader(wild);
    read.Read(wildReader);
    EXPECT_FALSE(read.IsSound());
}

TEST_F(MessagesTest, InvalidTimestampsAreReplaced)
{
    RegisterMessages();
    const std::int64_t now = Vek::TimeInfo::LocalTimestamp();
    for (const std::int64_t sent : {INT64_MIN, std::int64_t(0), now - 7, INT64_MAX})
    {
        RoundTimerGetEvent clock;
        clock.Time.SetValue(1), clock.Timestamp.SetValue(sent);
        const ByteArray frame = Frame(clock);
        BinaryCacheReader reader(frame);
        const auto read = std::static_pointer_cast<RoundTimerGetEvent>(NetworkOperationFactory().Deserialize(reader));
        const std::int64_t seconds = (now - read->Timestamp.Value()) / 1000;
        EXPECT_LT(std::abs(seconds), INT32_MAX / 2) << sent;
        EXPECT_EQ(read->Timestamp.Value() == sent, sent == now - 7) << sent;
    }
}

TEST_F(MessagesTest, UnknownActionsSkipOnlyTheirFrame)
{
    RegisterMessages();
    ByteArray datagram{4, 0, 0, 102, 1, 99}; // no action has this type
    datagram.insert(datagram.end(), {3, 0, 0, 51, 1});
    BinaryCacheReader reader(datagram);
    EXPECT_FALSE(NetworkOperationFactory().Deserialize(reader));
    EXPECT_TRUE(NetworkOperationFactory().Deserialize(reader));
    EXPECT_THAT(errors, testing::Contains("Unknown type in CreateMainParam 99"));
}

TEST_F(MessagesTest, MatchMakerGroupsSurviveARoundTripAndTolerateBadData)
{
    using Client::MatchMakerParser;
    const ByteArray nobody{0, 0xFF, 0xFF, 0, 0};
    EXPECT_EQ(MatchMakerParser::ParseMatchMakerGroupInfo(nobody)->ActiveTimer, -1);
    EXPECT_EQ(MatchMakerParser::ParseMatchMakerGroupInfo(nobody)->TotalPlayersCount(), 0);
    EXPECT_FALSE(MatchMakerParser::ParseMatchMakerGroupInfo({}));
    Client::MatchMakerModel model;
    model.Maps = {{7, "Wüste", ""}};
    model.Teams = {{0, {{1, "Ann", 7, 2}, {2, "Ben", 7}}}, {1, {{3, "Cat", 3}}}};
    const ByteArray bytes = MatchMakerParser::Write(model);
    const auto read = MatchMakerParser::ParseMatchMakerGroupInfo(bytes);
    EXPECT_EQ(read->Maps[0].MapName, "Wüste");
    EXPECT_EQ(read->AllPlayers()[2].Name, "Cat");
    EXPECT_EQ(read->VotesForMap(7), 2);
    EXPECT_EQ(read->VotesForMap(0), 0);
    const ByteArray promising{0, 0, 0, 0, 1, 0, 0, 200};
    EXPECT_EQ(MatchMakerParser::ParseMatchMakerGroupInfo(promising)->TotalPlayersCount(), 200); // all without a name
}

#include "protocol/Messages.h"
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkOperationFactory.h"
#include "protocol/MatchMakerModel.h"

#include "../framework/FrameworkTest.h"

using namespace Dromvex;
using namespace Dromvex::Network;
using testing::ElementsAre;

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

TEST_F(MessagesTest, StandOnTheWireAsPeersExpect)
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

TEST_F(MessagesTest, CarsAreAsLongAsAgreedAndComeBackTheSame)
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

TEST_F(MessagesTest, TimesFromNowhereCanBeCountedWith)
{
    RegisterMessages();
    const std::int64_t now = Vek::TimeInfo::LocalTimestamp();
    for (const std::int64_t told : {INT64_MIN, std::int64_t(0), now - 7, INT64_MAX})
    {
        RoundTimerGetEvent clock;
        clock.Time.SetValue(1), clock.Timestamp.SetValue(told);
        const ByteArray frame = Frame(clock);
        BinaryCacheReader reader(frame);
        const auto read = std::static_pointer_cast<RoundTimerGetEvent>(NetworkOperationFactory().Deserialize(reader));
        const std::int64_t seconds = (now - read->Timestamp.Value()) / 1000;
        EXPECT_LT(std::abs(seconds), INT32_MAX / 2) << told;
        EXPECT_EQ(read->Timestamp.Value() == told, told == now - 7) << told;
    }
}

TEST_F(MessagesTest, AnUnknownActionCostsItsFrameOnly)
{
    RegisterMessages();
    ByteArray datagram{4, 0, 0, 102, 1, 99}; // no action has this type
    datagram.insert(datagram.end(), {3, 0, 0, 51, 1});
    BinaryCacheReader reader(datagram);
    EXPECT_FALSE(NetworkOperationFactory().Deserialize(reader));
    EXPECT_TRUE(NetworkOperationFactory().Deserialize(reader));
    EXPECT_THAT(errors, testing::Contains("Unknown type in CreateMainParam 99"));
}

TEST_F(MessagesTest, AGroupSurvivesTheWayAndABrokenOneIsEmpty)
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

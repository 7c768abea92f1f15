#include "TestMessages.h"

#include "../FrameworkTest.h"
#include "framework/network/BufferedBinaryReader.h"

#include <cmath>

using namespace TestMessages;
using testing::ElementsAre;

class WireTest : public FrameworkTest
{
protected:
    WireTest() { RegisterAll(); }
    static ByteArray Bytes(const IWriter& writer) { return {writer.Data().begin(), writer.Data().end()}; }
    static ByteArray Written(const BaseParam& param)
    {
        BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
        param.Write(writer);
        return Bytes(writer);
    }
    template <class Param>
    static void ReadInto(Param& param, const ByteArray& bytes)
    {
        BinaryCacheReader reader(bytes);
        param.Read(reader);
    }
    template <class Code>
    static std::string ErrorOf(Code code)
    {
        try
        {
            code();
        }
        catch (const std::exception& error)
        {
            return error.what();
        }
        return "no error";
    }
    NetworkOperationFactory factory;
};

TEST_F(WireTest, ValuesAreLittleEndianAndStringsHaveALengthPrefix)
{
    BinaryCacheWriter writer(300);
    writer.Write(std::int16_t(-2));
    writer.Write(true);
    writer.Write(1);
    writer.Write("abc");
    EXPECT_THAT(Bytes(writer), ElementsAre(0xFE, 0xFF, 1, 1, 0, 0, 0, 3, 'a', 'b', 'c'));
    writer.SetPosition(2);
    writer.WriteUTF8("é");
    EXPECT_THAT(Bytes(writer), ElementsAre(0xFE, 0xFF, 2, 0, 0xC3, 0xA9));

    writer.Reset();
    EXPECT_TRUE(writer.Data().empty());
    const std::string longText(200, 'x');
    writer.Write(longText);
    writer.Write(0.5f);
    writer.Write(std::int64_t(-5));
    EXPECT_EQ(writer.Data()[0], 0xC8);
    EXPECT_EQ(writer.Data()[1], 0x01);

    BinaryCacheReader reader(writer.Data());
    std::string text;
    float real = 0;
    std::int64_t whole = 0;
    reader.Read(text);
    reader.Read(real);
    reader.Read(whole);
    EXPECT_EQ(text, longText);
    EXPECT_EQ(real, 0.5f);
    EXPECT_EQ(whole, -5);
    EXPECT_TRUE(reader.IsEndOfData());
    EXPECT_THROW(reader.Read(real), EndOfDataError);
}

TEST_F(WireTest, WritingToAFullBufferThrows)
{
    BinaryCacheWriter writer(8192);
    writer.Write(std::span<const std::uint8_t>(ByteArray(8191)));
    EXPECT_THROW(writer.Write(1), std::length_error);
    EXPECT_THROW(writer.Write(std::int16_t(1)), std::length_error);
    EXPECT_EQ(writer.Position(), 8191u);
}

TEST_F(WireTest, InvalidUtf8IsReplaced)
{
    const std::pair<ByteArray, std::string> texts[] = {
        {{'a', 0xC3, 0xA9, 0xF0, 0x9F, 0x9A, 0x97}, "aé🚗"},
        {{0xC0, 0x80}, "\uFFFD\uFFFD"},                               // overlong encoding of zero
        {{0xED, 0xA0, 0x80}, "\uFFFD\uFFFD\uFFFD"},                   // lone surrogate
        {{0xF4, 0x90, 0x80, 0x80, '!'}, "\uFFFD\uFFFD\uFFFD\uFFFD!"}, // beyond the last code point
        {{'a', 0xE2, 0x82}, "a\uFFFD\uFFFD"},                         // truncated
    };
    for (const auto& [bytes, text] : texts)
        EXPECT_EQ(DecodeUTF8(bytes), text);
}

TEST_F(WireTest, BufferedReaderReturnsZeroPastTheEndOfData)
{
    const ByteArray blob{3, 0, 'a', 'b', 'c', 3, 'a', 'b', 'c', 0xAC, 0x02, 5};
    BufferedBinaryReader reader(blob, 20);
    EXPECT_FALSE(reader.FillBuffer());
    EXPECT_EQ(reader.NumBytesAvailable(), 12);
    EXPECT_EQ(reader.ReadUTF8(), "abc");
    EXPECT_EQ(reader.ReadString(), "abc");
    EXPECT_EQ(reader.Read7BitEncodedInt(), 300u);
    EXPECT_EQ(reader.ReadInt16(), 5);
    EXPECT_EQ(reader.ReadByte(), 0);
    EXPECT_EQ(reader.NumBytesAvailable(), 0);
    EXPECT_EQ(reader.ReadArray(6).size(), 6u);
    EXPECT_THROW(reader.ReadByte(), std::out_of_range);

    const ByteArray negative{0xFF, 0xFF, 1};
    BufferedBinaryReader hostile(negative, 20);
    hostile.FillBuffer();
    EXPECT_THROW(hostile.ReadUTF8(), std::out_of_range);

    ByteArray stream(10);
    for (std::size_t i = 0; i < stream.size(); ++i)
        stream[i] = std::uint8_t(i);
    BufferedBinaryReader pieces(stream, 4);
    EXPECT_TRUE(pieces.FillBuffer());
    EXPECT_EQ(pieces.ReadArray(3).back(), 2);
    EXPECT_TRUE(pieces.FillBuffer());
    EXPECT_THAT(pieces.ReadArray(4), ElementsAre(3, 4, 5, 6));
}

TEST_F(WireTest, ParametersAreValidWithinTheirBounds)
{
    IntParam bounded(0, 10, Required);
    EXPECT_FALSE(bounded.IsValid());
    bounded.SetValue(11);
    EXPECT_THAT(errors, ElementsAre("Parameter is not valid"));
    EXPECT_THAT(Written(bounded), ElementsAre(11, 0, 0, 0));
    bounded.SetValue(10);
    EXPECT_TRUE(bounded.IsValid());
    FloatParam real(0, 1, Required);
    real.SetValue(NAN);
    EXPECT_FALSE(real.IsValid());

    StringParam text;
    text.SetValue(std::nullopt);
    EXPECT_FALSE(text.IsInitialized());
    text.SetValue("");
    EXPECT_TRUE(text.IsValid());
}

TEST_F(WireTest, VectorsAndAnglesArePacked)
{
    ShortAngle3Param angles;
    angles.SetValue({-90, 360, 725});
    EXPECT_EQ(angles.Value(), Vector3(270, 0, 5));
    EXPECT_EQ(Written(angles).size(), 6u);

    ShortQuaternionParam turn;
    turn.SetValue(Quaternion(1, 0, 0, 0)); // w, x, y, z
    const ByteArray packed = Written(turn);
    EXPECT_THAT(packed, ElementsAre(0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0x7F));
    ShortQuaternionParam read;
    ReadInto(read, packed);
    EXPECT_TRUE(read.IsInitialized());
    EXPECT_EQ(read.Value().w, 1);
    EXPECT_NEAR(read.Value().x, 0, 1e-4);

    ShortVector3Param position(place, place, place, Required);
    EXPECT_FALSE(position.IsInitialized());
    position.SetValue({0, 2000, 0});
    EXPECT_EQ(errors.size(), 2u); // one for the component and one for the vector
    ReadInto(position, Written(position));
    EXPECT_EQ(position.Value().y, 1000);
}

TEST_F(WireTest, ByteArraysEnforceTheirMaximumSize)
{
    for (const auto& [maxSize, prefix] :
         {std::pair(254, 1u), std::pair(255, 2u), std::pair(32766, 2u), std::pair(32767, 4u)})
    {
        DynamicByteArrayParam bytes(maxSize, Required);
        bytes.SetValue({1, 2, 3});
        const ByteArray written = Written(bytes);
        EXPECT_EQ(written.size(), prefix + 3) << maxSize;
        ReadInto(bytes, written);
        EXPECT_THAT(bytes.Value(), ElementsAre(1, 2, 3));
    }
    DynamicByteArrayParam bytes(300, Required);
    bytes.SetValue(ByteArray(301));
    EXPECT_EQ(ErrorOf([&] { Written(bytes); }), "Wrong array size");
    for (const ByteArray& hostile : {ByteArray{0xFF, 0xFF, 1}, ByteArray{0x2D, 0x01}, ByteArray{0x2C, 0x01, 1, 2}})
        EXPECT_NE(ErrorOf([&] { ReadInto(bytes, hostile); }), "no error");

    FixedByteArrayParam block(25, Required);
    block.SetValue(ByteArray(24));
    EXPECT_TRUE(block.IsInitialized());
    EXPECT_EQ(ErrorOf([&] { Written(block); }), "Wrong array size");
    block.SetValue(ByteArray(25, 7));
    block.SetValue(ByteArray(26));
    EXPECT_EQ(Written(block), ByteArray(25, 7));
    EXPECT_THROW(ReadInto(block, ByteArray(24)), EndOfDataError);
}

TEST_F(WireTest, TypedArraysReadAndValidateTheirElements)
{
    DynamicTypedArrayParam<ByteParam> list;
    EXPECT_THAT(Written(list), ElementsAre(0, 0));
    EXPECT_TRUE(list.IsInitialized() && list.IsValid());
    ReadInto(list, {3, 0, 1, 2, 3});
    ASSERT_EQ(list.Params().size(), 3u);
    EXPECT_EQ(list.Params()[2].Value(), 3);
    ReadInto(list, {0xFF, 0xFF});
    EXPECT_TRUE(list.Params().empty());
    EXPECT_THROW(ReadInto(list, {0xFF, 0x7F, 1}), EndOfDataError);
    list.SetParams(std::vector<ByteParam>(1));
    EXPECT_FALSE(list.IsInitialized());
    EXPECT_THAT(errors.back(),
                testing::HasSubstr("Param is not initialized Vek::Network::TransmitProtocol::ByteParam"));
}

TEST_F(WireTest, TimestampsAreTakenFromTheClocks)
{
    TimestampParam now;
    now.SetValue(5);
    BinaryCacheWriter writer(8);
    now.Write(writer);
    TimestampParam read;
    ReadInto(read, Bytes(writer));
    EXPECT_EQ(read.Value(), Vek::TimeInfo::LocalTimestamp());

    ShortTimestampParam recent;
    recent.SetValue(12345);
    EXPECT_THAT(Written(recent), ElementsAre(2345 & 0xFF, 2345 >> 8));
    Vek::TimeInfo::SetGlobalTimestamp(41000);
    EXPECT_EQ(recent.Value(), 42345);
    Vek::TimeInfo::SetGlobalTimestamp(Vek::TimeInfo::LocalTimestamp());
}

TEST_F(WireTest, MaskMarksWhichOptionalParametersAreSent)
{
    ByteParam number;
    IntParam first(Optional), second(Optional);
    ParamsCollection params;
    params.Add(number), params.Add(first), params.Add(second);
    EXPECT_EQ(ErrorOf([&] { Written(params); }),
              "Param is not initialized Vek::Network::TransmitProtocol::ByteParam data = ");
    number.SetValue(5);
    second.SetValue(1);
    const ByteArray written = Written(params);
    EXPECT_THAT(written, ElementsAre(2, 5, 1, 0, 0, 0));

    ByteParam number2;
    IntParam first2(Optional), second2(Optional);
    ParamsCollection copy;
    copy.Add(number2), copy.Add(first2), copy.Add(second2);
    ReadInto(copy, written);
    EXPECT_FALSE(first2.IsInitialized());
    EXPECT_EQ(second2.Value(), 1);

    std::array<BoolParam, 9> flags;
    ParamsCollection many;
    for (BoolParam& flag : flags)
    {
        flag = BoolParam(Optional);
        flag.SetValue(false);
        many.Add(flag);
    }
    EXPECT_EQ(Written(many)[0], 0xFF);
    EXPECT_EQ(Written(many)[1], 1);
    EXPECT_EQ(Written(many).size(), 11u);
}

TEST_F(WireTest, OperationsSurviveARoundTrip)
{
    BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
    EchoResponse response;
    response.SetTemporaryIdentifier(3);
    response.SetErrorCode(5);
    response.text.SetValue("");
    factory.Serialize(writer, response);
    EXPECT_THAT(Bytes(writer), ElementsAre(6, 0, 1, 7, 1, 3, 5, 0));
    NumberEvent event;
    event.number.SetValue(1);
    factory.Serialize(writer, event);
    EXPECT_THAT(std::vector(writer.Data().begin() + 8, writer.Data().end()), ElementsAre(7, 0, 2, 8, 0, 1, 0, 0, 0));

    BinaryCacheReader reader(writer.Data());
    const auto first = factory.Deserialize(reader), second = factory.Deserialize(reader);
    EXPECT_TRUE(reader.IsEndOfData());
    ASSERT_EQ(first->Type(), NetworkOperationType::Response);
    EXPECT_TRUE(static_cast<EchoResponse&>(*first).HasError());
    EXPECT_EQ(static_cast<EchoResponse&>(*first).ErrorCode(), 5);
    EXPECT_EQ(static_cast<EchoResponse&>(*first).TemporaryIdentifier(), 3);
    ASSERT_EQ(second->OperationCode(), 8);
    EXPECT_FALSE(static_cast<NumberEvent&>(*second).HasError());
    EXPECT_EQ(static_cast<NumberEvent&>(*second).number.Value(), 1);
}

TEST_F(WireTest, CarStatesTake39Bytes)
{
    CarStateRequest request;
    request.SetTemporaryIdentifier(0);
    request.car.Set(42);
    BinaryCacheWriter writer(100);
    factory.Serialize(writer, request);
    EXPECT_EQ(writer.Position(), 5u + 39);
    BinaryCacheReader reader(writer.Data());
    const auto read = factory.Deserialize(reader);
    const CarStateParam& car = static_cast<CarStateRequest&>(*read).car;
    EXPECT_EQ(car.id.Value(), 42);
    EXPECT_NEAR(car.position.Value().z, -300, 0.031);
    EXPECT_NEAR(car.rotation.Value().y, 270, 0.006);
    EXPECT_TRUE(errors.empty());
}

TEST_F(WireTest, DamagedFramesAreSkippedOrEndTheDatagram)
{
    const ByteArray number{7, 0, 2, 8, 0, 1, 0, 0, 0};
    const auto read = [&](const ByteArray& middle)
    {
        ByteArray data = number;
        data.insert(data.end(), middle.begin(), middle.end());
        data.insert(data.end(), number.begin(), number.end());
        errors.clear();
        BinaryCacheReader reader(data);
        int operations = 0;
        while (!reader.IsEndOfData())
            operations += factory.Deserialize(reader) != nullptr;
        return operations;
    };
    EXPECT_EQ(read({4, 0, 2, 99, 1, 2}), 2); // unknown operation code
    EXPECT_THAT(errors,
                ElementsAre("Cannot create network event", "Invalid network protocol, change the reader position"));
    EXPECT_EQ(read({9, 0, 2, 8, 0, 1, 0, 0, 0, 77, 77}), 3); // longer than its parameters
    EXPECT_THAT(errors, ElementsAre("Invalid network protocol, change the reader position"));
    EXPECT_EQ(read({3, 0, 2, 8, 0}), 3); // shorter

    EXPECT_EQ(ErrorOf([&] { read({2, 0, 3, 0}); }), "Unknown network operation type = 3");
    for (const ByteArray& hostile :
         {ByteArray{0xFE, 0xFF, 2, 8}, ByteArray{0, 0}, ByteArray{1, 0, 2}, ByteArray{0xFF, 0x7F, 2, 8}})
        EXPECT_THAT(ErrorOf([&] { read(hostile); }), testing::StartsWith("Invalid frame length = "));
}

TEST_F(WireTest, FailedMessagesLeaveNoPartialData)
{
    BinaryCacheWriter writer(22);
    NumberEvent event;
    event.number.SetValue(1);
    factory.Serialize(writer, event);
    EchoRequest unset;
    unset.SetTemporaryIdentifier(1);
    EXPECT_THROW(factory.Serialize(writer, unset), std::invalid_argument);
    EXPECT_EQ(writer.Position(), 9u);

    WorldEvent large; // ends in a 16-bit length that does not fit any more
    StringParam name;
    name.SetValue("");
    large.names.SetParams(std::vector<StringParam>(3, name));
    large.blob.SetValue({});
    EXPECT_THROW(factory.Serialize(writer, large), std::length_error);
    EXPECT_EQ(writer.Position(), 9u);
    factory.Serialize(writer, event);
    EXPECT_EQ(writer.Position(), 18u);
}

TEST_F(WireTest, FactoryCreatesRegisteredOperations)
{
    EchoRequest request;
    request.SetTemporaryIdentifier(9);
    EXPECT_EQ(factory.CreateResponse(request)->TemporaryIdentifier(), 9);
    EXPECT_EQ(factory.CreateRequest(7)->OperationCode(), 7);
    EXPECT_EQ(factory.CreateEvent(99), nullptr);
    EXPECT_THAT(errors, ElementsAre("Cannot create event operation code 99"));
    NetworkOperationFactory::CheckExistingEvent(8);
    EXPECT_EQ(errors.size(), 2u);
    NetworkOperationFactory::RegisterEvent(8, &NumberEvent::Create);
    EXPECT_EQ(errors.size(), 2u);
}

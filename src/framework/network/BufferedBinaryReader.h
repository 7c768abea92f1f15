#pragma once
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <vector>

namespace Vek::Network::TransmitProtocol
{
// Reads the packed records inside byte array parameters. Fill the buffer once, then read. Values missing at the end of
// a record read as zero, but reading past the buffer throws.
class BufferedBinaryReader
{
public:
    BufferedBinaryReader(std::span<const std::uint8_t> stream, int bufferSize); // the stream must outlive the reader
    bool FillBuffer(); // returns false if the stream ends before the buffer is full, which is normal
    int NumBytesAvailable() const;

    std::uint8_t ReadByte();
    std::int16_t ReadInt16() { return ReadNumber<std::int16_t>(); }
    std::int32_t ReadInt32() { return ReadNumber<std::int32_t>(); }
    std::int64_t ReadInt64() { return ReadNumber<std::int64_t>(); }
    float ReadSingle() { return ReadNumber<float>(); }
    std::vector<std::uint8_t> ReadArray(int size);
    std::uint32_t Read7BitEncodedInt();
    std::string ReadString(); // with a 7-bit encoded length before the text
    std::string ReadUTF8();   // with a 16-bit length before the text

private:
    template <class T>
    T ReadNumber()
    {
        T value;
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
        return value;
    }
    std::span<const std::uint8_t> Take(std::int64_t size);
    std::span<const std::uint8_t> stream; // not buffered yet
    std::vector<std::uint8_t> buffer;     // padded with zeros
    int bufferOffset;
    int numBufferedBytes = 0;
};
}

#pragma once
#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>
#include <vector>

namespace Vek::Network::TransmitProtocol
{
// Writes values in the format of the network protocol: little-endian; strings are UTF-8 after a 7-bit encoded length.
class IWriter
{
public:
    virtual ~IWriter() = default;
    virtual void Write(bool value) = 0; // a byte: 1 or 0
    virtual void Write(float value) = 0;
    virtual void Write(std::int64_t value) = 0;
    virtual void Write(std::int32_t value) = 0;
    virtual void Write(std::int16_t value) = 0;
    virtual void Write(std::uint8_t value) = 0;
    virtual void Write(std::string_view text) = 0;
    virtual void Write(std::span<const std::uint8_t> bytes) = 0;    // without a length
    void Write(const char* text) { Write(std::string_view(text)); } // would otherwise convert to bool
    virtual void Reset() = 0;
    virtual std::size_t Position() const = 0;
    virtual void SetPosition(std::size_t position) = 0;
    virtual std::span<const std::uint8_t> Data() const = 0; // up to the position; valid until the next write
};

// Writes into a buffer of fixed size, which can be reused after Reset(). Throws if a value doesn't fit.
class BinaryCacheWriter final : public IWriter
{
public:
    explicit BinaryCacheWriter(std::size_t capacity) : _buffer(capacity) {}
    using IWriter::Write;
    void Write(bool value) override { Put(std::uint8_t(value)); }
    void Write(float value) override { Put(value); }
    void Write(std::int64_t value) override { Put(value); }
    void Write(std::int32_t value) override { Put(value); }
    void Write(std::int16_t value) override { Put(value); }
    void Write(std::uint8_t value) override { Put(value); }
    void Write(std::string_view text) override;
    void Write(std::span<const std::uint8_t> bytes) override;
    void WriteUTF8(std::string_view text); // with a 16-bit length before the text
    void Reset() override { SetPosition(0); }
    std::size_t Position() const override { return _position; }
    void SetPosition(std::size_t position) override;
    std::span<const std::uint8_t> Data() const override { return {_buffer.data(), _position}; }

private:
    template <class T>
    void Put(T value)
    {
        std::memcpy(Take(sizeof value), &value, sizeof value);
    }
    std::uint8_t* Take(std::size_t size); // reserves this many bytes; throws if they don't fit
    std::vector<std::uint8_t> _buffer;
    std::size_t _position = 0;
};
}

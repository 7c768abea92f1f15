#pragma once
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

namespace Vek::Network::TransmitProtocol
{
struct EndOfDataError : std::out_of_range
{
    EndOfDataError() : out_of_range("unexpected end of data") {}
};

// Reads values written by an IWriter. The data comes from the network, so no length in it can be trusted.
class IReader
{
public:
    virtual ~IReader() = default;
    virtual void Read(bool& value) = 0; // any byte but 0 is true
    virtual void Read(std::int64_t& value) = 0;
    virtual void Read(float& value) = 0;
    virtual void Read(std::int32_t& value) = 0;
    virtual void Read(std::int16_t& value) = 0;
    virtual void Read(std::uint8_t& value) = 0;
    virtual void Read(std::string& text) = 0;
    virtual void Read(std::vector<std::uint8_t>& bytes, std::size_t size) = 0; // fewer if the data ends
    virtual std::size_t Position() const = 0;
    virtual void SetPosition(std::size_t position) = 0;
    virtual std::size_t Remaining() const = 0; // bytes
    virtual void Reset() = 0;
};

// Reads a datagram without copying it. The data must outlive the reader.
class BinaryCacheReader final : public IReader
{
public:
    explicit BinaryCacheReader(std::span<const std::uint8_t> data) : _data(data) {}
    void Read(bool& value) override;
    void Read(std::int64_t& value) override { TakeNumber(value); }
    void Read(float& value) override { TakeNumber(value); }
    void Read(std::int32_t& value) override { TakeNumber(value); }
    void Read(std::int16_t& value) override { TakeNumber(value); }
    void Read(std::uint8_t& value) override { TakeNumber(value); }
    void Read(std::string& text) override;
    void Read(std::vector<std::uint8_t>& bytes, std::size_t size) override;
    std::size_t Position() const override { return _position; }
    void SetPosition(std::size_t position) override;
    std::size_t Remaining() const override { return _data.size() - _position; }
    void Reset() override { _position = 0; }
    bool IsEndOfData() const { return _position >= _data.size(); }

private:
    template <class T>
    void TakeNumber(T& value)
    {
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
    }
    std::span<const std::uint8_t> Take(std::size_t size);
    std::span<const std::uint8_t> _data;
    std::size_t _position = 0;
};

// Decodes UTF-8. Invalid bytes become U+FFFD, so the result is always valid.
std::string DecodeUTF8(std::span<const std::uint8_t> bytes);
}

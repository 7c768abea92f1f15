#pragma once
#include "framework/network/NumberParams.h"

#include <optional>
#include <string>
#include <vector>

namespace Vek::Network::TransmitProtocol
{
class StringParam : public BaseParam
{
public:
    explicit StringParam(bool isOptional = Required) : BaseParam(isOptional) {}
    const std::string& Value() const { return _value; }
    void SetValue(std::optional<std::string> text); // null is ignored
    bool IsValid() const override { return IsOptional() || IsInitialized(); }
    void Write(IWriter& writer) const override { writer.Write(std::string_view(_value)); }
    void Read(IReader& reader) override
    {
        reader.Read(_value);
        SetInitialized(true);
    }

private:
    std::string _value;
};

using ByteArray = std::vector<std::uint8_t>;

// An array of bytes, sent after its length. Both sides must use the same maximum size, because it determines whether
// the length takes one, two or four bytes.
class DynamicByteArrayParam : public BaseParam
{
public:
    DynamicByteArrayParam(int maxSize, bool isOptional) : BaseParam(isOptional), _maxSize(maxSize) {}
    const ByteArray& Value() const { return _value; }
    void SetValue(ByteArray bytes);
    bool IsValid() const override { return IsOptional() || IsInitialized(); }
    void Write(IWriter& writer) const override; // throws if there are too many bytes
    void Read(IReader& reader) override;

private:
    int ReadSize(IReader& reader) const;
    int _maxSize;
    ByteArray _value;
};

// An array of bytes whose length both sides know. SetValue ignores arrays of any other length.
class FixedByteArrayParam : public BaseParam
{
public:
    FixedByteArrayParam(int size, bool isOptional) : BaseParam(isOptional), _size(std::size_t(size)) {}
    const ByteArray& Value() const { return _value; }
    void SetValue(ByteArray bytes);
    bool IsValid() const override { return IsOptional() || IsInitialized(); }
    void Write(IWriter& writer) const override; // throws if no array of the right length was set
    void Read(IReader& reader) override;

private:
    std::size_t _size;
    ByteArray _value;
};

void LogNotInitialized(const BaseParam& element);

// A list of parameters, sent after their 16-bit count. Elements are written even if they aren't set.
template <class T>
class DynamicTypedArrayParam : public BaseParam
{
public:
    explicit DynamicTypedArrayParam(bool isOptional = Required) : BaseParam(isOptional) {}
    std::vector<T>& Params() { return _params; }
    const std::vector<T>& Params() const { return _params; }
    void SetParams(std::vector<T> params) { _params = std::move(params); }

    bool IsInitialized() const override
    {
        for (const T& param : _params)
            if (!param.IsOptional() && !param.IsInitialized())
            {
                LogNotInitialized(param);
                return false;
            }
        return true;
    }
    bool IsValid() const override
    {
        for (const T& param : _params)
            if (!param.IsValid())
                return false;
        return true;
    }
    void Write(IWriter& writer) const override
    {
        writer.Write(std::int16_t(_params.size()));
        for (const T& param : _params)
            param.Write(writer);
    }
    void Read(IReader& reader) override
    {
        std::int16_t paramsAmount = 0;
        reader.Read(paramsAmount);
        _params.clear();
        for (int i = 0; i < paramsAmount; ++i) // without reserving memory, because the count can't be trusted
            _params.emplace_back().Read(reader);
    }

private:
    std::vector<T> _params;
};

}

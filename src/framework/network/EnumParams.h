#pragma once
#include "framework/network/NumberParams.h"

namespace Vek::Network::TransmitProtocol
{
// A value of the enum T, sent as an integer.
template <class T, class Wire>
class GenericParam : public BaseParam
{
public:
    GenericParam(T defaultValue, bool isOptional) : BaseParam(isOptional), _value(defaultValue) {}
    T Value() const { return _value; }
    void SetValue(T value)
    {
        _value = value;
        SetInitialized(true);
        CheckValid();
    }
    bool IsValid() const override { return IsOptional() || IsInitialized(); }
    void Write(IWriter& writer) const override { writer.Write(Convert(_value)); }
    void Read(IReader& reader) override
    {
        Wire value{};
        reader.Read(value);
        SetValue(Convert(value));
    }

protected:
    virtual Wire Convert(T value) const { return Wire(value); }
    virtual T Convert(Wire value) const { return T(value); }

private:
    T _value;
};
template <class T>
using GenericByteParam = GenericParam<T, std::uint8_t>;
template <class T>
using GenericShortParam = GenericParam<T, std::int16_t>;
template <class T>
using GenericIntParam = GenericParam<T, std::int32_t>;

enum class BillingType : std::uint8_t
{
    NoBilling = 0,
    TestStore = 1,
    AndroidStore = 2,
    AppleStore = 3,
    SteamStore = 4, // 5 to 7 are the stores of the social networks
    TypesAmount = 8,
    Undefined = 255
};

enum class PlatformType : std::uint8_t
{
    Editor = 0,
    Android = 1,
    iOS = 2,
    Standalone = 3,
    Gameroom = 4,
    WebGL = 5,
    Undefined = 255
};

enum class SocialNetworkType : std::uint8_t // 0 to 2 are networks that the game doesn't support
{
    TypesAmount = 3,
    Undefined = 255
};

struct BillingTypeParam : GenericByteParam<BillingType>
{
    explicit BillingTypeParam(bool isOptional = Required) : GenericParam(BillingType::Undefined, isOptional) {}
};
struct PlatformTypeParam : GenericByteParam<PlatformType>
{
    explicit PlatformTypeParam(bool isOptional = Required) : GenericParam(PlatformType::Undefined, isOptional) {}
};
struct SocialNetworkTypeParam : GenericByteParam<SocialNetworkType>
{
    explicit SocialNetworkTypeParam(bool isOptional = Required) : GenericParam(SocialNetworkType::Undefined, isOptional)
    {
    }
};

struct Platform
{
    static constexpr PlatformType Type = PlatformType::Android; // the game sends this on every platform
};
}

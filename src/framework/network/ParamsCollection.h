#pragma once
// A message is an ordered list of typed parameters: members of the message, added in the order of the wire.
#include "framework/network/BinaryCacheReader.h"
#include "framework/network/BinaryCacheWriter.h"

#include <array>
#include <string>
#include <typeinfo>

namespace Vek::Network::TransmitProtocol
{
inline constexpr bool Optional = true, Required = false; // what parameters are made with

std::string ClassName(const std::type_info& type); // for the log

class BaseParam
{
public:
    const char* DebugData = ""; // for error messages
    explicit BaseParam(bool isOptional) : _isOptional(isOptional) {}
    virtual ~BaseParam() = default;

    bool IsOptional() const { return _isOptional; }               // a message may leave it out
    virtual bool IsInitialized() const { return _isInitialized; } // it has been set or read
    virtual void SetInitialized(bool value) { _isInitialized = value; }
    virtual bool IsValid() const = 0;
    virtual void Write(IWriter& writer) const = 0;
    virtual void Read(IReader& reader) = 0;
    std::string Description() const; // its class, and its debug data

protected:
    BaseParam(const BaseParam&) = default;
    BaseParam& operator=(const BaseParam&) = default;
    void CheckValid() const; // logs; the value stays

private:
    bool _isOptional;
    bool _isInitialized = false;
};

// Its optional parameters travel only when they are set: a mask in front tells which.
class ParamsCollection final : public BaseParam
{
public:
    explicit ParamsCollection(bool isOptional = Required) : BaseParam(isOptional) {}
    ParamsCollection(const ParamsCollection&) = delete; // it points at its owner's members
    ParamsCollection& operator=(const ParamsCollection&) = delete;

    void Add(BaseParam& param);
    int OptionalParamsCount() const { return _optionalParamsCount; }
    bool IsInitialized() const override;
    bool IsValid() const override;
    void Write(IWriter& writer) const override; // throws when a required parameter is not set
    void Read(IReader& reader) override;        // what the message leaves out stays as it was

private:
    static constexpr std::size_t MaxParams = 24; // no message of the game has more than ten
    template <class Action>
    void ForEach(Action action) const; // with the number among the optional ones, or -1
    int MaskSize() const { return (_optionalParamsCount + 7) / 8; }
    static void LogInvalidParam(const BaseParam& param);
    std::array<BaseParam*, MaxParams> _params{};
    int _count = 0, _optionalParamsCount = 0;
};
}

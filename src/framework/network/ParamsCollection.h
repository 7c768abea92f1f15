#pragma once
// A message is a list of typed parameters. They are members of the message, and are added in wire order.
#include "framework/network/BinaryCacheReader.h"
#include "framework/network/BinaryCacheWriter.h"

#include <array>
#include <string>
#include <typeinfo>

namespace Vek::Network::TransmitProtocol
{
inline constexpr bool Optional = true, Required = false; // for the constructors of parameters

std::string ClassName(const std::type_info& type);

class BaseParam
{
public:
    const char* DebugData = "";
    explicit BaseParam(bool isOptional) : _isOptional(isOptional) {}
    virtual ~BaseParam() = default;

    bool IsOptional() const { return _isOptional; }               // messages may omit it
    virtual bool IsInitialized() const { return _isInitialized; } // has been set or read
    virtual void SetInitialized(bool value) { _isInitialized = value; }
    virtual bool IsValid() const = 0;
    virtual void Write(IWriter& writer) const = 0;
    virtual void Read(IReader& reader) = 0;
    std::string Description() const;

protected:
    BaseParam(const BaseParam&) = default;
    BaseParam& operator=(const BaseParam&) = default;
    void CheckValid() const; // logs invalid values, but keeps them

private:
    bool _isOptional;
    bool _isInitialized = false;
};

// Optional parameters are only written if they are set. A bit mask at the start shows which ones follow.
class ParamsCollection final : public BaseParam
{
public:
    explicit ParamsCollection(bool isOptional = Required) : BaseParam(isOptional) {}
    ParamsCollection(const ParamsCollection&) = delete; // points to members of its owner
    ParamsCollection& operator=(const ParamsCollection&) = delete;

    void Add(BaseParam& param);
    int OptionalParamsCount() const { return _optionalParamsCount; }
    bool IsInitialized() const override;
    bool IsValid() const override;
    void Write(IWriter& writer) const override; // throws if a required parameter isn't set
    void Read(IReader& reader) override;        // parameters that the message omits keep their values

private:
    static constexpr std::size_t MaxParams = 24; // no message of the game has more than ten
    template <class Action>
    void ForEach(Action action) const; // action(param, index among the optional parameters or -1)
    int MaskSize() const { return (_optionalParamsCount + 7) / 8; }
    static void LogInvalidParam(const BaseParam& param);
    std::array<BaseParam*, MaxParams> _params{};
    int _count = 0, _optionalParamsCount = 0;
};
}

#include "framework/network/ParamsCollection.h"

#include "engine/core/Log.h"
#include "framework/core/Log.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>
#include <stdexcept>

namespace Vek::Network::TransmitProtocol
{
std::string ClassName(const std::type_info& type)
{
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                           std::free);
    return name ? name.get() : type.name();
}

std::string BaseParam::Description() const
{
    return Join(ClassName(typeid(*this)), " data = ", DebugData);
}

void BaseParam::CheckValid() const
{
    if (!IsValid())
        Log::Error("Parameter is not valid");
}

void ParamsCollection::Add(BaseParam& param)
{
    if (_count == int(MaxParams))
        throw std::length_error("a message has too many parameters");
    _params[std::size_t(_count++)] = &param;
    _optionalParamsCount += param.IsOptional();
}

// Each byte of the mask covers eight optional parameters, lowest bit first.
static constexpr std::array<std::uint8_t, 8> ParamExistingFlag{1, 2, 4, 8, 16, 32, 64, 128};

template <class Action>
void ParamsCollection::ForEach(Action action) const
{
    int optional = 0;
    for (int i = 0; i < _count; ++i)
    {
        BaseParam& param = *_params[std::size_t(i)];
        action(param, param.IsOptional() ? optional++ : -1);
    }
}

bool ParamsCollection::IsInitialized() const
{
    bool all = true;
    ForEach([&](const BaseParam& param, int) { all = all && (param.IsOptional() || param.IsInitialized()); });
    return all;
}

bool ParamsCollection::IsValid() const
{
    for (int i = 0; i < _count; ++i)
    {
        if (_params[std::size_t(i)]->IsValid())
            continue;
        LogInvalidParam(*_params[std::size_t(i)]);
        return false;
    }
    return true;
}

void ParamsCollection::LogInvalidParam(const BaseParam& param)
{
    Log::Error("Param is invalid " + param.Description());
}

void ParamsCollection::Write(IWriter& writer) const
{
    std::array<std::uint8_t, (MaxParams + 7) / 8> mask{};
    ForEach(
        [&](const BaseParam& param, int optional)
        {
            if (optional >= 0 && param.IsInitialized())
                mask[std::size_t(optional / 8)] |= ParamExistingFlag[std::size_t(optional % 8)];
        });
    writer.Write(std::span<const std::uint8_t>(mask.data(), std::size_t(MaskSize())));
    ForEach(
        [&](const BaseParam& param, int optional)
        {
            if (param.IsInitialized())
                param.Write(writer);
            else if (optional < 0)
                throw std::invalid_argument("Param is not initialized " + param.Description());
        });
}

void ParamsCollection::Read(IReader& reader)
{
    std::array<std::uint8_t, (MaxParams + 7) / 8> mask{};
    for (int i = 0; i < MaskSize(); ++i)
        reader.Read(mask[std::size_t(i)]);
    ForEach(
        [&](BaseParam& param, int optional)
        {
            if (optional < 0 || (mask[std::size_t(optional / 8)] & ParamExistingFlag[std::size_t(optional % 8)]))
                param.Read(reader);
        });
}
}

#include "protocol/ActionInfoParam.h"

#include "engine/core/Log.h"
#include "framework/core/Log.h"

#include <algorithm>
#include <stdexcept>

namespace Dromvex::Network
{
template <class T>
static std::shared_ptr<ActionInfoParam::MainParam> Make()
{
    return std::make_shared<T>();
}

std::shared_ptr<ActionInfoParam::MainParam> ActionInfoParam::CreateMainParam(Type type)
{
    using Maker = std::shared_ptr<MainParam> (*)();
    static constexpr Maker makers[] = {nullptr, // Undefined; in the order of Type
                                       Make<TeslaSplashParam>,
                                       Make<CheckpointParam>,
                                       Make<NonCarMessageParam>,
                                       Make<NonCarOwnerParam>,
                                       Make<DropEnterParam>,
                                       Make<AbilityParam>,
                                       Make<SendDamageParam>,
                                       Make<RespawnParam>,
                                       Make<DamageReceivedParam>,
                                       Make<DeathParam>,
                                       Make<FootballGoalParam>,
                                       Make<FootballKickExplosionParam>,
                                       Make<FootballKickParam>,
                                       Make<FootballCatchParam>,
                                       Make<HuntingEndGameParam>,
                                       Make<HuntingSpawnParam>,
                                       Make<HuntingCatchParam>,
                                       Make<HuntingDeathDropParam>,
                                       Make<HuntingOwnerChangeParam>,
                                       Make<HuntingCollectParam>,
                                       Make<DriverFinishedGameParam>,
                                       Make<ServerFinishedGameParam>};
    const std::size_t index = std::size_t(type);
    if (index < std::size(makers) && makers[index])
        return makers[index]();
    Vek::Log::Error(Join("Unknown type in CreateMainParam ", int(type)));
    return nullptr;
}

bool ActionInfoParam::IsInitialized() const
{
    if (!_mainParam)
    {
        Vek::Log::Error("_actionTypeParam.IsInitialized is not inited");
        return false;
    }
    const MainParam& param = *_mainParam;
    if (param.Params().IsInitialized())
        return true;
    Vek::Log::Error(Join("_mainParam.IsInitialized is not inited : ", ClassName(typeid(param))));
    return false;
}

void ActionInfoParam::Write(IWriter& writer) const
{
    if (!_mainParam)
        throw std::invalid_argument("an action without fields");
    writer.Write(std::uint8_t(_mainParam->ActionType()));
    _mainParam->Params().Write(writer);
}

void ActionInfoParam::Read(IReader& reader)
{
    std::uint8_t type = 0;
    reader.Read(type);
    _mainParam = CreateMainParam(Type(type));
    if (!_mainParam)
        throw std::out_of_range("unknown action");
    _mainParam->Params().Read(reader);
}

// ---------- Validation

static bool IsSoundDamage(const FloatParam& value, int kind)
{
    constexpr int kinds = 11;
    return value.Value() >= 0 && kind < kinds;
}

static bool IsSoundAbility(const AbilityParam& ability)
{
    constexpr std::size_t texts = 8, length = 256;
    const auto& params = ability.PowerupParams.Params();
    const int slot = ability.PowerupId.Value();
    return slot >= 0 && slot <= 2 && !params.empty() && params.size() <= texts &&
           std::all_of(params.begin(), params.end(),
                       [](const StringParam& param) { return param.Value().size() <= length; });
}

bool IsSound(const ActionInfoParam::MainParam& action)
{
    constexpr std::size_t messageLength = 256;
    if (!action.Params().IsValid())
        return false;
    switch (action.ActionType())
    {
    case ActionInfoParam::Type::TeslaSplash:
        return As<TeslaSplashParam>(action).Damage.Value() >= 0;
    case ActionInfoParam::Type::NonCarMessage:
        return As<NonCarMessageParam>(action).Message.Value().size() <= messageLength;
    case ActionInfoParam::Type::Ability:
        return IsSoundAbility(As<AbilityParam>(action));
    case ActionInfoParam::Type::SendDamage:
        return IsSoundDamage(As<SendDamageParam>(action).DamageValue, As<SendDamageParam>(action).DamageType.Value());
    case ActionInfoParam::Type::DamageReceived:
        return IsSoundDamage(As<DamageReceivedParam>(action).DamageValue,
                             As<DamageReceivedParam>(action).DamageType.Value());
    default:
        return true;
    }
}
}

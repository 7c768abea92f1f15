#pragma once
// Messages with every kind of parameter, for tests, benchmarks and the fuzzer.
#include "framework/network/EnumParams.h"
#include "framework/network/ListParams.h"
#include "framework/network/NetworkOperationFactory.h"
#include "framework/network/VectorParams.h"

namespace TestMessages
{
using namespace Vek::Network::TransmitProtocol;

inline const Vek::ShortFloatConverter place(-1000, 1000), spin(-200, 200), steering(-360, 720);

class CarStateParam : public BaseParam // 39 bytes, as a car sends them 30 times a second
{
public:
    IntParam id;
    ShortVector3Param position{place, place, place, Required};
    ShortAngle3Param rotation;
    ShortVector3Param linearVelocity{place, place, place, Required};
    ShortVector3Param angularVelocity{spin, spin, spin, Required};
    LongParam timestamp;
    ByteParam acceleration;
    ShortFloatParam targetSteeringAngle{steering, Required};

    CarStateParam() : BaseParam(Required) {}
    bool IsInitialized() const override { return id.IsInitialized() && targetSteeringAngle.IsInitialized(); }
    bool IsValid() const override { return id.IsValid() && targetSteeringAngle.IsValid(); }
    void Write(IWriter& writer) const override
    {
        Each(*this, [&](const BaseParam& param) { param.Write(writer); });
    }
    void Read(IReader& reader) override
    {
        Each(*this, [&](BaseParam& param) { param.Read(reader); });
    }
    void Set(int number)
    {
        id.SetValue(number);
        position.SetValue({12.5f, 0.5f, -300});
        rotation.SetValue({0, -90, 2});
        linearVelocity.SetValue({20, 0, -4});
        angularVelocity.SetValue({0, 1.5f, 0});
        timestamp.SetValue(63'900'000'000'000);
        acceleration.SetValue(1);
        targetSteeringAngle.SetValue(270);
    }

private:
    template <class Self, class Action>
    static void Each(Self& self, Action action)
    {
        action(self.id), action(self.position), action(self.rotation), action(self.linearVelocity),
            action(self.angularVelocity), action(self.timestamp), action(self.acceleration),
            action(self.targetSteeringAngle);
    }
};

class CarStateRequest : public NetworkRequest<CarStateRequest>
{
public:
    CarStateParam car;
    CarStateRequest() : NetworkRequest(100)
    {
        IsReliable = false;
        AddParam(car);
    }
};

class WorldEvent : public NetworkEvent<WorldEvent>
{
public:
    DynamicTypedArrayParam<CarStateParam> cars;
    DynamicTypedArrayParam<StringParam> names;
    DynamicByteArrayParam blob{2048, Required};
    WorldEvent() : NetworkEvent(100) { AddParam(cars), AddParam(names), AddParam(blob); }
};

class EchoRequest : public NetworkRequest<EchoRequest>
{
public:
    StringParam text;
    EchoRequest() : NetworkRequest(7) { AddParam(text); }
};
class EchoResponse : public NetworkResponse<EchoResponse>
{
public:
    StringParam text;
    EchoResponse() : NetworkResponse(7) { AddParam(text); }
};

class NumberEvent : public NetworkEvent<NumberEvent>
{
public:
    IntParam number;
    NumberEvent() : NetworkEvent(8) { AddParam(number); }
};

// Has optional parameters, and the parameter types that the other messages don't use.
class EverythingEvent : public NetworkEvent<EverythingEvent>
{
public:
    BoolParam flag;
    ShortParam small{-5, 5, Optional};
    FloatParam real{Optional};
    StringParam text{Optional};
    DynamicByteArrayParam shortBytes{10, Optional}, longBytes{40000, Optional};
    FixedByteArrayParam block{25, Optional};
    ShortQuaternionParam turn{Optional};
    FloatVector3Param vector{Optional};
    QuaternionParam rotation{Optional};
    TimestampParam timestamp;
    ShortTimestampParam recent;
    PlatformTypeParam platform{Optional};
    BillingTypeParam billing{Optional};
    SocialNetworkTypeParam network{Optional};
    ParamsCollection nested;
    ShortParam inner{Optional};
    EverythingEvent() : NetworkEvent(9)
    {
        nested.Add(inner);
        for (BaseParam* param :
             {(BaseParam*)&flag, (BaseParam*)&small, (BaseParam*)&real, (BaseParam*)&text, (BaseParam*)&shortBytes,
              (BaseParam*)&longBytes, (BaseParam*)&block, (BaseParam*)&turn, (BaseParam*)&vector, (BaseParam*)&rotation,
              (BaseParam*)&timestamp, (BaseParam*)&recent, (BaseParam*)&platform, (BaseParam*)&billing,
              (BaseParam*)&network, (BaseParam*)&nested})
            AddParam(*param);
    }
};

inline void RegisterAll()
{
    NetworkOperationFactory::Init<CarStateRequest, WorldEvent, EchoRequest, EchoResponse, NumberEvent,
                                  EverythingEvent>();
}
}

#include "../framework/network/TestMessages.h"
#include "Allocations.h"

#include <benchmark/benchmark.h>

using namespace TestMessages;

static void CountAllocations(benchmark::State& state, int before)
{
    state.counters["allocations"] = double(Allocations() - before) / double(state.iterations());
}

static void CarStateThereAndBack(benchmark::State& state) // reuses the messages
{
    const NetworkOperationFactory factory;
    BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
    CarStateRequest sent, received;
    sent.SetTemporaryIdentifier(1);
    const int before = Allocations();
    for (int number = 0; auto _ : state)
    {
        sent.car.Set(++number);
        factory.Serialize(writer, sent);
        BinaryCacheReader reader(writer.Data());
        reader.SetPosition(4); // skips length, type and code
        received.Deserialize(reader);
        writer.Reset();
        if (received.car.id.Value() != number)
            state.SkipWithError("received a different car");
    }
    CountAllocations(state, before);
}
BENCHMARK(CarStateThereAndBack);

static void WorldOfSixCarsReceived(benchmark::State& state) // creates a new message each time, as the game does
{
    RegisterAll();
    const NetworkOperationFactory factory;
    WorldEvent world;
    for (int i = 0; i < 6; ++i)
        world.cars.Params().emplace_back().Set(i);
    world.blob.SetValue({});
    BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
    factory.Serialize(writer, world);
    const int before = Allocations();
    for (auto _ : state)
    {
        BinaryCacheReader reader(writer.Data());
        benchmark::DoNotOptimize(factory.Deserialize(reader));
    }
    CountAllocations(state, before);
}
BENCHMARK(WorldOfSixCarsReceived);

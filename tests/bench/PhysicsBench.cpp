#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <benchmark/benchmark.h>

namespace
{
constexpr LayerMask Ground = LayersOf(9, 24);

Object& Box(std::string_view name, Vector3 at, Vector3 size, int layer, Object* parent = nullptr)
{
    Object& object = NewObject(name, parent);
    object.SetLocalPosition(at);
    object.SetLayer(layer);
    object.Add<BoxCollider>().SetBox(Vector3(0), size);
    return object;
}

// A hilly field of 20,000 triangles, 400 m wide.
void MakeGround()
{
    constexpr std::uint32_t count = 100;
    std::vector<Vector3> points;
    std::vector<std::uint32_t> corners;
    for (std::uint32_t z = 0; z <= count; ++z)
        for (std::uint32_t x = 0; x <= count; ++x)
        {
            points.push_back({float(x) * 4 - 200, std::sin(float(x) * 0.2f) * 0.5f, float(z) * 4 - 200});
            const std::uint32_t at = z * (count + 1) + x;
            if (x < count && z < count)
                corners.insert(corners.end(), {at, at + count + 1, at + count + 2, at, at + count + 2, at + 1});
        }
    Object& ground = NewObject("ground");
    ground.SetLayer(9);
    ground.Add<MeshCollider>().SetTriangles(points, corners);
}

Body& MakeCar(Vector3 at)
{
    Object& car = NewObject("car");
    car.SetPosition(at);
    Box("hull", {0, 0.65f, 0}, {1.9f, 0.8f, 4}, 13, &car);
    for (int part = 0; part < 8; ++part)
        Box("part", {part % 2 ? 0.8f : -0.8f, 1, float(part) * 0.4f - 1.5f}, {0.4f, 0.4f, 0.4f}, 13, &car);
    Body& body = car.Add<Body>();
    body.SetMass(2000);
    body.SetInertia({1.5f, 1.2f, 0.6f});
    body.SetMassCenter({0, 0.4f, 0});
    body.angularDrag = 0.5f;
    return body;
}

std::vector<Ref<Body>> MakeRound()
{
    World::Reset();
    Physics::NewWorld();
    Dice::Seed(3);
    MakeGround();
    for (int i = 0; i < 200; ++i)
        Box("wall", {Dice::Float(-150, 150), 1, Dice::Float(-150, 150)}, {10, 4, 1}, 22);
    for (int i = 0; i < 60; ++i)
        Box("prop", {Dice::Float(-60, 60), 2, Dice::Float(-60, 60)}, {1, 1, 1}, 0).Add<Body>().SetMass(50);
    for (int i = 0; i < 40; ++i)
        Box("gate", {Dice::Float(-100, 100), 1, Dice::Float(-100, 100)}, {12, 4, 1}, 16)
            .Get<Collider>()
            ->SetTrigger(true);
    std::vector<Ref<Body>> cars;
    for (int i = 0; i < 8; ++i)
        cars.emplace_back(MakeCar({float(i) * 6 - 24, 2, 0}));
    return cars;
}
}

static void RoundOfEightCars(benchmark::State& state)
{
    const std::vector<Ref<Body>> cars = MakeRound();
    for (int i = 0; i < 250; ++i)
        World::RunFrame(Clock::Step);
    int step = 0;
    for (auto _ : state)
    {
        ++step; // the cars drive in circles
        for (const Ref<Body>& car : cars)
        {
            const Object& object = car->Owner();
            RayHit hit;
            for (const Vector3 wheel : {Vector3(-0.75f, 0.47f, 1.25f), Vector3(0.75f, 0.47f, 1.25f),
                                        Vector3(-0.75f, 0.47f, -1.25f), Vector3(0.75f, 0.47f, -1.25f)})
                if (const Vector3 at = object.ToWorld(wheel); Physics::Ray(at, -Up, 0.73f, Ground, hit))
                    car->AddAt(Up * (40 * (1 - hit.distance / 0.73f) - 2 * car->VelocityAt(at).y), at,
                               Push::Acceleration);
            const Vector3 wanted = FromEuler(0, float(step) * 0.7f, 0) * Forward * 20.f;
            car->Add((wanted - car->Velocity()) * Vector3(1, 0, 1), Push::Acceleration);
        }
        World::RunFrame(Clock::Step);
    }
    World::Reset();
}
BENCHMARK(RoundOfEightCars)->Unit(benchmark::kMicrosecond);

static void WheelRay(benchmark::State& state)
{
    const std::vector<Ref<Body>> cars = MakeRound();
    World::RunFrame(Clock::Step);
    RayHit hit;
    const float length = float(state.range(0));
    for (auto _ : state)
        benchmark::DoNotOptimize(Physics::Ray({3.3f, 0.9f, 7.7f}, -Up, length, Ground, hit));
    World::Reset();
}
BENCHMARK(WheelRay)->Arg(1)->Arg(1000)->Unit(benchmark::kMicrosecond);

static void SphereOfSixMetres(benchmark::State& state)
{
    const std::vector<Ref<Body>> cars = MakeRound();
    World::RunFrame(Clock::Step);
    for (auto _ : state)
        benchmark::DoNotOptimize(Physics::Sphere({0, 1, 9}, 6, LayersOf(13)));
    World::Reset();
}
BENCHMARK(SphereOfSixMetres)->Unit(benchmark::kMicrosecond);

static void CarTeleported(benchmark::State& state)
{
    const std::vector<Ref<Body>> cars = MakeRound();
    World::RunFrame(Clock::Step);
    float x = 0;
    for (auto _ : state)
    {
        cars[0]->Owner().SetPosition({x += 0.001f, 5, 0});
        benchmark::DoNotOptimize(cars[0]->Velocity());
    }
    World::Reset();
}
BENCHMARK(CarTeleported)->Unit(benchmark::kMicrosecond);

static void ColliderOffAndOn(benchmark::State& state)
{
    const std::vector<Ref<Body>> cars = MakeRound();
    World::RunFrame(Clock::Step);
    Object& part = cars[0]->Owner().Child(3);
    for (auto _ : state)
        for (const bool on : {false, true})
        {
            part.SetActive(on);
            benchmark::DoNotOptimize(cars[0]->Velocity());
        }
    World::Reset();
}
BENCHMARK(ColliderOffAndOn)->Unit(benchmark::kMicrosecond);

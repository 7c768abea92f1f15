#include "devtools/TestDrive.h"

#include "ai/Graph.h"
#include "app/LaunchOptions.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "modes/MapInfo.h"
#include "profile/Library.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"

void TestDrive::OnCreated()
{
    RoundView::Begin(*this, *this);
}

void TestDrive::OnStarted()
{
    for (int number = 0; number < launchOptions.cars; ++number)
        AddCar(number);
    if (launchOptions.drive)
        for (PlayerInputReciver* controls : World::FindAll<PlayerInputReciver>())
            controls->SetOn(false);
    if (!cars.empty())
        Copy(Template<CameraCar>("CarCamera")).target = cars[0];
}

void TestDrive::AddCar(int number)
{
    const std::vector<Ref<Object>>& places = MapInfo::instance()->respawns;
    const std::vector<ShopCar>& models = Library::instance().shop_Cars;
    const Object& place = *places.at(std::size_t(number) % places.size());
    const ShopCar& model = models.at(std::size_t(number) % models.size());
    const Vector3 row = place.Forward() * -6.f * float(number / int(places.size()));
    CarScript& car = Copy(Template<CarScript>(model.ModelName()), place.Position() + row, place.Rotation());
    CarCustomization loadout;
    loadout.usedFrontGear = loadout.usedSideGear = loadout.usedBackGear = number % 6;
    loadout.usedWheel = number % 6;
    loadout.usedColor = model.defaultColor;
    loadout.usedDecal = number % 3;
    car.Owner().Get<CarCustomizer>()->SetCustomization(&model, loadout, number % 3, /*onlyWheel=*/false);
    if (launchOptions.drive)
        car.Owner().Add<SimpleDriver>().speed = 1 - 0.02f * float(number);
    cars.emplace_back(car);
}

CarScript* TestDrive::MyCar() const
{
    return cars.empty() ? nullptr : cars[0].Get();
}

void TestDrive::RespawnCar(CarScript& car)
{
    Vector3 position = car.Owner().Position();
    Quaternion rotation = car.Owner().Rotation();
    if (const Graph* roads = World::FindOne<Graph>())
        if (const WayPoint* nearest = roads->Point(roads->FindClosestPoint(position)))
        {
            position = nearest->Owner().Position();
            rotation = nearest->Owner().Rotation();
        }
    car.HideNitroParticles();
    car.CarReborn(false);
    car.NetRespawnSync(position, rotation);
    car.DropBodyRoll();
}

// --- the simple driver

void SimpleDriver::OnStarted()
{
    car = Owner().Get<CarScript>();
    roads = World::FindOne<Graph>();
}

void SimpleDriver::OnFrame()
{
    constexpr float reached = 12, slow = 1.5f; // metres, m/s
    if (!roads || car->isDestroyed)
        return;
    const Vector3 position = Owner().Position();
    const WayPoint* point = next < 0 ? nullptr : roads->Point(next);
    if (!point || Distance(point->Owner().Position(), position) > 60)
        point = roads->Point(next = roads->FindClosestPoint(position + Owner().Forward() * reached));
    while (point && !point->OutWays().empty() &&
           LengthSquared(Flat(point->Owner().Position() - position)) < reached * reached)
        point = roads->Point(next = point->OutWays()[0].bIndex);
    if (!point)
        return;

    const float heading = ::Heading(point->Owner().Position() - position);
    const float off = std::abs(DeltaAngle(car->currentRotation(), heading));
    car->SetTargetAngle(heading);
    const float time = Clock::FrameTime();
    stuck = Length(car->cachedRigidBody()->Velocity()) < slow && backs <= 0 ? stuck + time : 0;
    if (stuck > 1.2f)
        backs = 1.3f;
    backs -= time;
    const float wanted = speed * (off > 60 ? 0.45f : off > 30 ? 0.7f : 1);
    const bool tooFast = car->relativeSpeed() > wanted;
    car->SetAcceleration(backs > 0 || !tooFast, backs > 0);
}

DESCRIBE(TestDrive, Component);
DESCRIBE(SimpleDriver, Component, speed);

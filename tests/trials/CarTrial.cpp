#include "CarTrial.h"

#include "app/LaunchOptions.h"
#include "devtools/TestDrive.h"
#include "devtools/Trial.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "profile/Library.h"
#include "RaceDrivers.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"

using namespace Trial;

static constexpr float LongestLap = 90; // seconds

static CarScript& PlaceCar(int model, int level, Vector3 at, const Quaternion& rotation)
{
    const ShopCar& entry = Library::instance().GetCar(model);
    CarScript& car = Copy(Template<CarScript>(entry.ModelName()), at, rotation);
    CarCustomization loadout;
    loadout.upgradeLvl = level;
    car.Owner().Get<CarCustomizer>()->SetCustomization(&entry, loadout, 0, /*onlyWheel=*/false);
    return car;
}

static void Clean()
{
    World::Reset();
    Physics::NewWorld();
    Dice::Seed(1);
}

CarTrial CarTrial::Drive(int model, int level, Who who, int laps)
{
    Clean();
    World::waitsForLoads = true;
    launchOptions.cars = 0;
    World::Load("TestTrack");
    World::RunFrame(Frame);
    TestDrive& drive = *World::FindOne<TestDrive>();
    CarScript& car = PlaceCar(model, level, drive.StartPlace(0).Position(), drive.StartPlace(0).Rotation());
    drive.cars = {car};

    TestDriver* driver;
    if (who == Who::Newcomer)
        driver = &car.Owner().Add<NewcomerDriver>();
    else
    {
        SimpleDriver& practised = car.Owner().Add<SimpleDriver>();
        practised.nitro = who == Who::PractisedOnNitro ? Library::instance().shop_PowerUpBuff[0].GetAbility(0) : 0;
        World::Find("GameGUI_edit")->SetActive(false);
        driver = &practised;
    }
    RunUntil([&] { return driver->laps >= laps; }, LongestLap * float(laps));
    const CarTrial result{driver->lapTimes, driver->wallHits};
    Clean();
    return result;
}

float CarTrial::Best() const
{
    return laps.empty() ? LongestLap : *std::ranges::min_element(laps);
}

CarStart CarStart::Measure(int model, int level)
{
    Clean();
    constexpr float wide = 1000;
    Object& ground = NewObject("ground");
    ground.SetLayer(9);
    ground.Add<MeshCollider>().SetTriangles({{-wide, 0, -wide}, {-wide, 0, wide}, {wide, 0, wide}, {wide, 0, -wide}},
                                            {0, 1, 2, 0, 2, 3});
    CarScript& car = PlaceCar(model, level, Vector3(0), NoTurn);
    constexpr float longest = 10; // seconds
    const auto never = [] { return false; };
    RunUntil(never, 0.5f);

    CarStart result;
    car.SetAcceleration(true, false);
    result.toHalfSpeed = RunUntil([&] { return car.relativeSpeed() >= 0.5f; }, longest);
    RunUntil(never, 4);
    car.SetTargetAngle(90);
    result.quarterTurn = RunUntil([&] { return std::abs(DeltaAngle(car.currentRotation(), 90)) < 8; }, longest);
    Clean();
    return result;
}

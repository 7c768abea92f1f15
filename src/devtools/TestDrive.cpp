#include "devtools/TestDrive.h"

#include "ai/Graph.h"
#include "app/LaunchOptions.h"
#include "devtools/TestArea.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "hud/GUIinGame2.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "profile/Library.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"

void TestDrive::OnCreated()
{
    if (GameMissionController::Instance())
        return Owner().Destroy(); // rounds have their own cars
    RoundView::Begin(*this, *this);
}

void TestDrive::OnStarted()
{
    Copy(Template("GameGUI_edit"));
    for (int number = 0; number < launchOptions.cars; ++number)
        AddCar(number);
    ShowControls();
    if (!cars.empty())
        Copy(Template<CameraCar>("CarCamera")).target = cars[0];
}

// Shows the driving controls, or hides the whole HUD if the cars drive by themselves.
void TestDrive::ShowControls()
{
    GUIinGame2& hud = *GUIinGame2::instance;
    hud.LeaveBriefing();
    hud.DisableTopPanels();
    hud.RigtBotPanel->SetActive(false); // these cars can't use weapons
    hud.Owner().SetActive(!launchOptions.drive);
}

const Object& TestDrive::StartPlace(int number) const
{
    const std::vector<Ref<Object>>& places = MapInfo::instance()->respawns;
    return *places.at(std::size_t(number) % places.size());
}

void TestDrive::AddCar(int number)
{
    const std::vector<ShopCar>& models = Library::instance().shop_Cars;
    const Object& place = StartPlace(number);
    const ShopCar& model = models.at(std::size_t(number) % models.size());
    const Vector3 row = place.Forward() * -6.f * float(number / int(MapInfo::instance()->respawns.size()));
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
    TestArea::RespawnCar(car, position, rotation);
}

DESCRIBE(TestDrive, Component);

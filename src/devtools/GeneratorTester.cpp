#include "devtools/GeneratorTester.h"

#include "ai/AI_Generator.h"
#include "app/Constants.h"
#include "app/TextTools.h"
#include "combat/PowerUpsManager.h"
#include "devtools/TestArea.h"
#include "engine/interface/Widgets.h"
#include "older/Infographics.h"
#include "vehicle/CarScript.h"

void GeneratorTester::OnCreated()
{
    for (OneCar& place : carPlaces)
        place.infoPanel = Copy(*panelPrefab, place.interfacePlace.Get()).Child(0).Get<UI_infographicsCarMain>();
}

void GeneratorTester::GenerateAll()
{
    LogInfo("GenerateAll");
    const int level = ToNumber<int>(Trim(levelField->GetText())).value_or(0);
    if (level < 1 || level > int(Constants::LevelRate.size()))
        return LogWarning("there is no level ", levelField->GetText());
    for (OneCar& place : carPlaces)
    {
        const std::unique_ptr<Driver> bot = AI_Generator::CreateDriverForLevel(nullptr, level);
        if (place.currentCar)
            place.currentCar->Owner().Destroy();
        place.currentCar = PlaceCar(*place.respawnPoint, bot->carModel, bot->customization,
                                    bot->powerups->powUpsIndexes[std::size_t(PowerUpType::Fire)]);
        place.infoPanel->SetValues(*place.currentCar, Inventory::OwnedCar(bot->carModel), -1, -1, -1);
    }
}

DESCRIBE_RECORD(GeneratorTester::OneCar, respawnPoint, interfacePlace);
DESCRIBE(GeneratorTester, Component, panelPrefab, levelField, carPlaces, GenerateAll);

#pragma once
#include "ai/AI_BotData.h"
#include "engine/core/Component.h"
#include "round/Driver.h"
#include "round/RoundView.h"

class CameraCar;
class UI_CarConfigPanel;
class UI_CarDirectParams;

CarScript& PlaceCar(const Object& place, int model, const CarCustomization& loadout, int weapon);

// One car with weapons on an open area. Its loadout and driving parameters can be changed while driving.
class TestArea : public Component, public RoundView
{
public:
    Driver& me();
    AI_BotData currentCarConfig;
    void OpenCarParams();      // edits the driving parameters
    void OpenPlayerCarPanel(); // edits the loadout
    void UpdateCar();          // replaces the car with a new one
    void CarActivateAnility(int abilIndex, int driverIndex);
    using RoundView::RespawnCar;
    static void RespawnCar(CarScript& car, Vector3 position, const Quaternion& rotation); // also repairs the car

    CarScript* MyCar() const override;
    Driver* GetDriverByCar(const CarScript* car) const override;

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    Routine Start();
    Routine RespawnWait();

    Ref<Object> guiPrefab; // template of the HUD
    Ref<CameraCar> cameraCar;
    Ref<UI_CarConfigPanel> carPanel;
    Ref<UI_CarDirectParams> carDirectPanel;
    std::vector<std::unique_ptr<Driver>> players;
    RoutineHandle respawnWait;
};

// Compares cars: each one drives straight ahead for 10 seconds.
class DragPlace : public Component
{
public:
    struct DragCarConfig
    {
        int carIndex = 0, upgrade = 0;
    };
    void Run();

private:
    void OnStarted() override;
    Routine Push(Ref<CarScript> car);
    std::vector<DragCarConfig> cars;
};

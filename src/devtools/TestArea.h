#pragma once
#include "ai/AI_BotData.h"
#include "engine/core/Component.h"
#include "round/Driver.h"
#include "round/RoundView.h"

class CameraCar;
class UI_CarConfigPanel;
class UI_CarDirectParams;

CarScript& PlaceCar(const Object& place, int model, const CarCustomization& loadout, int weapon);

// One car on free ground, with weapons. All that it brings, and how it drives, can be changed on the way.
class TestArea : public Component, public RoundView
{
public:
    Driver& me(); // made on first use
    AI_BotData currentCarConfig;
    void OpenCarParams();      // how it drives
    void OpenPlayerCarPanel(); // what it brings
    void UpdateCar();          // builds it anew, in its place
    void CarActivateAnility(int abilIndex, int driverIndex);
    using RoundView::RespawnCar;
    static void RespawnCar(CarScript& car, Vector3 position, const Quaternion& rotation); // whole again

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

// A start line for comparing cars: each drives straight ahead for ten seconds.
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

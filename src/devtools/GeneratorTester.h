#pragma once
#include "engine/core/Component.h"

class CarScript;
class TextInput;
class UI_infographicsCarMain;

// The cars that bots would bring against a player of some level, side by side.
class GeneratorTester : public Component
{
public:
    struct OneCar
    {
        Ref<Object> respawnPoint, interfacePlace;
        Ref<UI_infographicsCarMain> infoPanel; // made at the start
        Ref<CarScript> currentCar;
    };
    void GenerateAll();

private:
    void OnCreated() override;
    Ref<Object> panelPrefab; // its first child is the card
    Ref<TextInput> levelField;
    std::vector<OneCar> carPlaces;
};

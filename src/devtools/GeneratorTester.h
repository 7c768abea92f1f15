#pragma once
#include "engine/core/Component.h"

class CarScript;
class TextInput;
class UI_infographicsCarMain;

// Shows cars that AI_Generator creates for a player level, side by side.
class GeneratorTester : public Component
{
public:
    struct OneCar
    {
        Ref<Object> respawnPoint, interfacePlace;
        Ref<UI_infographicsCarMain> infoPanel;
        Ref<CarScript> currentCar;
    };
    void GenerateAll();

private:
    void OnCreated() override;
    Ref<Object> panelPrefab; // its first child is the info panel
    Ref<TextInput> levelField;
    std::vector<OneCar> carPlaces;
};

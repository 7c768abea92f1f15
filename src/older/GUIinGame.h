#pragma once
#include "vehicle/ButtonClickReciver.h"

class AbilityButton;
class Camera;
class CarScript;
class SpeedButton;
class SpriteButton;
class SteeringWheelBeta;
class Text;

// Older HUD for driving a single car, drawn by an orthographic camera. Only the test room uses it; rounds use
// GUIinGame2.
class GUIinGame : public ButtonClickReciver
{
public:
    void SetPlayer(CarScript& player);
    CarScript* GetPlayerCar() const;
    void SetPlayerPosition(int pos, int allCount, const std::string& name);
    void showWrongWay(); // for 3 s
    void SetControlsEnabled(bool enabl);
    static void ShowAbilityButton(AbilityButton& btn); // plays its pop-up animation
    static float BtnAbilSize(const AbilityButton& btn);
    bool showFPS = true;

private:
    void ReciveClick(Component& sender) override;
    void OnStarted() override;
    void OnFrame() override;
    void CountFrame();

    Ref<Camera> cam; // the HUD fills its view
    Ref<Object> restart, openShop, pause_;
    Ref<Object> pausePrefab;
    Ref<SpeedButton> gas, tormoz;
    Ref<SteeringWheelBeta> steering;
    Ref<SpriteButton> fire; // fires the car's gun, if it has one
    Ref<AbilityButton> rocket, mine, teleport;
    Ref<Text> fpsIndicator, lapsCounter, positionCounter, wrongWayMessage;
    Ref<Object> pause;      // the open pause menu, or null
    float wrongWayTime = 0; // seconds left
    int frames = 0, rates = 0;
};

#pragma once
// The older garage: its car, its cameras, and what happens when the player enters it. Its base class, the newer garage,
// handles the selection of cars and items.
#include "engine/maths/Maths.h"
#include "garage/DromvexShopController.h"

class Camera;
class CameraShopRotator;
class CarScript;
class ShopGUIControllerGamma;
class Text;

class ShopController : public Boxhold::DromvexShopController
{
public:
    static ShopController* instance(); // null outside the older garage
    static void DestroyController();
    ShopGUIControllerGamma* shopGUIcontroler() const;
    void SetShopGUIController(ShopGUIControllerGamma& controller);
    static void ResetProgress(bool reload = true); // resets all progress, and the control settings

    // --- selected car
    CarScript* car() const;
    int currentCar() const { return selectedCar(); } // index in the catalogue
    void InitNewCar();                               // shows the selected car, from the next frame on
    void SetPlayerColor(int color);
    std::vector<Ref<Object>> airGUIanchors; // points at the front, both sides, the back, a wheel and the roof

    // --- cameras
    Ref<CameraShopRotator> cameraRotator;
    std::vector<Ref<Camera>> inBoxholdCameras;
    void SetBoxholdCamerasActive(bool active);
    void SetMainCameraEnabled(bool enabled); // can't be switched on again in the frame in which it was switched off

    // --- other
    Routine ErrorInfo(std::string text); // shows a message for two seconds
    void AddFakeRate();                  // adds 4999 XP, to test levels

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFocus(bool focused) override;
    void OpenInitWindow() override {} // ShopGUIController::StartUp() opens it
    void Enter() override;
    int CarToShow() const;
    Routine ShowCar();
    void UpdateAirGUIanchors(CarScript& shown);
    Routine ForgetDisabled();
    Ref<ShopGUIControllerGamma> gui;
    Ref<Text> errorText;
    RoutineHandle initCar;
    bool isDesabledThisFrame = false;
};

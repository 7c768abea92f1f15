#pragma once
// The older garage: its car, its cameras, and what happens whenever the player comes in. What the newer one knows and
// does with cars and items holds here, too.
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
    static ShopController* instance(); // none where the newer garage runs
    static void DestroyController();
    ShopGUIControllerGamma* shopGUIcontroler() const; // its screens
    void SetShopGUIController(ShopGUIControllerGamma& controller);
    static void ResetProgress(bool reload = true); // all that the player has; his settings stay

    // --- the car that is looked at
    CarScript* car() const;
    int currentCar() const { return selectedCar(); } // its place in the catalogue
    void InitNewCar();                               // in the next frame, when it is settled what is looked at
    void SetPlayerColor(int color);
    std::vector<Ref<Object>> airGUIanchors; // beside front, right, left, back and a wheel; then the roof

    // --- cameras
    Ref<CameraShopRotator> cameraRotator;
    std::vector<Ref<Camera>> inBoxholdCameras;
    void SetBoxholdCamerasActive(bool active);
    void SetMainCameraEnabled(bool enabled); // on only from the frame after it was switched off

    // --- the rest
    Routine ErrorInfo(std::string text); // a short line, for two seconds
    void AddFakeRate();                  // almost 5000 XP, to try levels

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFocus(bool focused) override;
    void OpenInitWindow() override {} // its screens do
    void Enter() override;
    int CarToShow() const;
    Routine ShowCar();
    Routine PlaceAnchors();
    void UpdateAirGUIanchors(CarScript& shown);
    Routine ForgetDisabled();
    Ref<ShopGUIControllerGamma> gui;
    Ref<Text> errorText;
    RoutineHandle initCar;
    bool isDesabledThisFrame = false;
};

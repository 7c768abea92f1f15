#pragma once
// The older garage: its car, its cameras, and what happens whenever the player comes in. Where the newer garage runs,
// there is none: instance() answers none, and whoever asks does without.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemTypes.h"

class Camera;
class CameraShopRotator;
class CarScript;
class ShopGUIControllerGamma;
class ShopItemObj;
class Text;
class UI_ShopScroler;

class ShopController : public Component
{
public:
    static ShopController* instance();
    static void DestroyController(); // a round has begun

    ShopGUIControllerGamma* shopGUIcontroler() const;
    void SetShopGUIController(ShopGUIControllerGamma* controller);

    // --- the car that is looked at
    CarScript* car() const;
    int currentCar = -1; // its place in the catalogue
    void InitNewCar(bool nextCar = false);
    bool IsBuildingCar() const { return initCar.IsRunning(); }
    void UpdateAirGUIanchors(CarScript& car);
    void SetPlayerColor(int color);
    std::vector<Ref<Object>> airGUIanchors; // where labels stand: front, right, left, back, wheel
    float carScale = 1;

    // --- cameras
    Ref<Camera> guiCamera;
    Ref<CameraShopRotator> cameraRotator;
    std::vector<Ref<Camera>> inBoxholdCameras;
    void SetBoxholdCamerasActive(bool active);
    void SetMainCameraEnabled(bool enabled); // not in the frame in which it was switched off

    // --- the rest
    Ref<UI_ShopScroler> rightScroller;
    void ShowShopItems(const std::vector<const ShopItemObj*>& items);
    void ShowError(std::string text) { StartRoutine(ErrorInfo(std::move(text))); } // two seconds
    void UpdateNotificationForEveryDay();
    void AddFakeRate(); // almost 5000 XP, to try levels
    static void ResetProgress(bool reload = true);

private:
    void OnCreated() override;
    void OnDestroyed() override;
    void OnFocus(bool focused) override;
    Routine EnterGarage();
    Routine ShowCar();
    Routine ScaleCar();
    Routine ForgetDisabled();
    Routine ErrorInfo(std::string text);
    int CarToShow() const;
    Ref<ShopGUIControllerGamma> gui;
    Ref<CarScript> shownCar;
    Ref<Text> errorText;
    RoutineHandle initCar;
    bool isDesabledThisFrame = false;
    static inline Ref<ShopController> cached;
};

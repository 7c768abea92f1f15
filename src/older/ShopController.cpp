#include "older/ShopController.h"

#include "app/AudioSystemManager.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "flow/Preloader.h"
#include "garage/BoxholdCarController.h"
#include "garage/BoxholdWindow.h"
#include "garage/CameraShopRotator.h"
#include "garage/GarageBar.h"
#include "garage/UI_CarChanger.h"
#include "garage/UI_SettingsPanel.h"
#include "older/ShopGUIControllerGamma.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

using namespace Boxhold;
using BoxholdUI::BoxholdWindow;

ShopController* ShopController::instance()
{
    const DromvexShopController* garage = DromvexShopController::instance.Get();
    return garage ? garage->Owner().Get<ShopController>() : nullptr;
}

void ShopController::DestroyController()
{
    if (ShopController* garage = instance())
        garage->Owner().Destroy();
}

ShopGUIControllerGamma* ShopController::shopGUIcontroler() const
{
    return gui.Get();
}

void ShopController::SetShopGUIController(ShopGUIControllerGamma& controller)
{
    gui = controller;
}

void ShopController::ResetProgress(bool reload)
{
    for (const char* key : {"Gold", "Cry", "ResourceCost", "Rate"})
        Preferences::Remove(key);
    UI_SettingsPanel::SetControlType(UI_SettingsPanel::ControlType::arrows);
    UI_SettingsPanel::SetIsAutoMoving(true);
    MissionManager::instance().ClearSaves();
    ShopGUIController::RefreshKesh();
    if (reload)
        Preloader::LoadBoxhold();
}

// ------------------------------------------------------------------------------------------------- entering the garage
void ShopController::Enter()
{
    GarageBar::ShowAll(false); // the shared windows have loaded the newer garage's bars
    BoxholdWindow::ClearStack();
    BoxholdCarController::instance().ShowCar(PlayerScript::playerScript().data.currentCar);
    AudioSystemManager::musicManager->PlayShopMusic();
    GivePendingRewards();
    gui->StartUp();
}

void ShopController::OnEnabled()
{
    onCarChanged.Add(this,
                     [this](int)
                     {
                         if (CarScript* shown = car())
                             UpdateAirGUIanchors(*shown);
                     });
}

void ShopController::OnDisabled()
{
    onCarChanged.RemoveAll(this);
    GarageBar::ShowAll(true); // rounds need the bars
}

void ShopController::OnFocus(bool focused)
{
    if (!focused && gui)
        gui->CheckWindows();
}

void ShopController::AddFakeRate()
{
    PlayerScript::playerScript().AddRate(4999);
    gui->CheckWindows();
}

// ----------------------------------------------------------------------------------------------------------------- car
CarScript* ShopController::car() const
{
    return BoxholdCarController::instance().currentCar();
}

int ShopController::CarToShow() const
{
    const ShopItemTypes category = gui ? gui->currentCategory : ShopItemTypes::error;
    const bool isLookedAt = category == ShopItemTypes::car || category == ShopItemTypes::special;
    return isLookedAt && gui->lastSelected >= 0 ? gui->lastSelected : PlayerScript::playerScript().data.currentCar;
}

void ShopController::InitNewCar()
{
    initCar.Stop();
    initCar = StartRoutine(ShowCar());
}

Routine ShopController::ShowCar()
{
    co_yield NextFrame();
    const int index = CarToShow();
    const bool isAnother = !car() || index != currentCar();
    UI_CarChanger::SilentSetCarStatic(Library::instance().GetCar(index)); // also shows the car's name and level
    if (!isAnother)
        co_return;
    co_yield NextStep(); // wait until the new car's wheels have started
    gui->ShakeCar();
}

void ShopController::UpdateAirGUIanchors(CarScript& shown)
{
    const CarCustomizer& places = *shown.Owner().Get<CarCustomizer>();
    const Object* const at[] = {places.gearFront.placePoints.at(0).Get(), places.gearSide.placePoints.at(1).Get(),
                                places.gearSide.placePoints.at(0).Get(), places.gearBack.placePoints.at(0).Get(),
                                shown.Wheels.at(1)->visualModel.Get()};
    const Vector3 middle = shown.Owner().Position();
    for (std::size_t i = 0; i < std::min(airGUIanchors.size(), std::size(at)); ++i)
        airGUIanchors[i]->SetPosition(middle + 1.1f * (at[i]->Position() - middle));
}

void ShopController::SetPlayerColor(int color)
{
    Inventory::OwnedCar* own = PlayerScript::playerScript().inventory().GetCar(currentCar());
    if (!own)
        return;
    own->customization.usedColor = color;
    BoxholdCarController::instance().UpdateCustomization();
}

// ------------------------------------------------------------------------------------------------------------- cameras
void ShopController::SetBoxholdCamerasActive(bool active)
{
    for (const Ref<Camera>& camera : inBoxholdCameras)
        if (camera)
            camera->SetOn(active);
}

void ShopController::SetMainCameraEnabled(bool enabled)
{
    if (enabled && isDesabledThisFrame)
        return;
    if (!enabled && !std::exchange(isDesabledThisFrame, true))
        StartRoutine(ForgetDisabled());
    cameraRotator->cam->SetOn(enabled);
}

Routine ShopController::ForgetDisabled()
{
    co_yield EndOfFrame();
    isDesabledThisFrame = false;
}

Routine ShopController::ErrorInfo(std::string text)
{
    errorText->SetText(text);
    errorText->Owner().SetActive(true);
    co_yield Seconds(2);
    errorText->Owner().SetActive(false);
}

DESCRIBE(ShopController, DromvexShopController, airGUIanchors, cameraRotator, inBoxholdCameras, errorText, AddFakeRate);

#include "garage/UI_ReciveItemWindow.h"

#include "app/AdManager.h"
#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "engine/core/Clock.h"
#include "engine/core/FirstCopy.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Model.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/UI_AdVideoUniversal.h"
#include "garage/BoxholdCarController.h"
#include "garage/GarageItems.h"
#include "garage/InfoPanel.h"
#include "garage/PopUpManager.h"
#include "garage/UI_MoneysPanel.h"
#include "garage/UI_Shop.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"

UI_ReciveItemWindow& UI_ReciveItemWindow::Window()
{
    return FirstCopy(__instance, "ReciveItemWindow", /*active*/ false);
}

void UI_ReciveItemWindow::Open(WindowType type)
{
    for (const Ref<Object>& part :
         {headerGameObj, buttonGameObj, upgradeArrow, removeAdsMessage, moneysOnFloor, Ref<Object>(values->Owner()),
          Ref<Object>(playerRateShower->Owner()), Ref<Object>(spriteItemImage->Owner())})
        part->SetActive(false);
    itemName->SetText("");
    upgradeArrow->SetActive(type == WindowType::weapUpgrade || type == WindowType::carUpgrade);
    headerRegular->SetKeyOf("ID_popup_congrats_you_bought", "MainMenu");
    for (Object* old : holderToRotate->Children())
        old->Destroy();
    holderToRotate->SetLocalScale(Vector3(1));
    holderToRotate->SetLocalRotation(FromEuler(0, startAngle, 0)); // reset before the next model is measured
    if (!Owner().IsActive())
        HideOtherViews();
    Owner().SetActive(true);
    if (adButton)
        BoxholdUI::UI_Shop::OfferVideo(*adButton);
    StartRoutine(ShowButton());
}

void UI_ReciveItemWindow::InitAd()
{
    UI_ReciveItemWindow& own = Window();
    if (!own.adButton)
        own.adButton = UI_AdVideoUniversal::InstallAdButton(
            *own.adPlace, [] { BoxholdUI::UI_Shop::ReciveAdReward(); }, Texts::Get("ID_sh2_extra_currency"), nullptr,
            AdManager::kShopCry);
}

// The model is in the 3D scene, so other windows would cover it.
void UI_ReciveItemWindow::HideOtherViews()
{
    const auto hide = [this](Component& component)
    {
        component.SetOn(false);
        hidden.emplace_back(component);
    };
    for (Camera* camera : std::vector(Camera::All()))
    {
        LogInfo(camera->Owner().Name());
        hide(*camera);
    }
    for (Canvas* canvas : World::FindAll<Canvas>())
        if (canvas->IsOn() && !canvas->Owner().GetAbove<PopUpManager>())
            hide(*canvas);
}

void UI_ReciveItemWindow::ShowReciveItemWindow(WindowType type, const ShopItemObj& item)
{
    UI_ReciveItemWindow& own = Window();
    own.Open(type);
    own.ShowModel(item);
    own.itemName->SetText(item.itemNameTranslated());
    const int level = item.GetLevel();
    const bool isUpgrade = type == WindowType::weapUpgrade || type == WindowType::carUpgrade;
    if (isUpgrade)
        own.headerRegular->SetText(Join(Texts::Get("ID_button_condition_Upgraded", "ListOneTest"),
                                        type == WindowType::carUpgrade ? "!" : Join(" ", level + 1)));
    own.values->Owner().SetActive(true);
    own.values->ShowStep(item, level, isUpgrade ? level - 1 : level);
    AudioSystemManager::ClickSound(isUpgrade ? "ui_upgrade" : "ui_buy");
    if (isUpgrade)
        own.StartRoutine(own.CountXP(LootBoxLibrary::instance().GetXPReward(level, item.rarity())));
}

void UI_ReciveItemWindow::ShowReciveInAppWindow(int carIndex, bool isShowRemoveAD, int crystals, int coins)
{
    UI_ReciveItemWindow& own = Window();
    own.Open(WindowType::inApp);
    LogInfo(" >>> Recive Item Window inApp\tcarIndex: ", carIndex);
    if (carIndex >= 0)
    {
        const ShopCar& car = Library::instance().GetCar(carIndex);
        own.ShowModel(car);
        own.itemName->SetText(car.itemNameTranslated());
    }
    own.moneysOnFloor->SetActive(true);
    own.moneysOnFloor->SetLocalScale(Vector3(carIndex >= 0 ? 0.28f : 1)); // below the car, or in its place
    for (const auto& [text, count] : {std::pair(own.crystalCount, crystals), std::pair(own.coinCount, coins)})
    {
        text->Owner().SetActive(count > 0);
        text->SetText(MoneyFormater::IntToMoneyString(count));
    }
    own.removeAdsMessage->SetActive(isShowRemoveAD);
    AudioSystemManager::ClickSound("ui_buy");
}

void UI_ReciveItemWindow::InitAndShopInAppMonetPack()
{
    ShowReciveInAppWindow(kCryPack, /*isShowRemoveAD*/ false, /*crystals*/ 0, /*coins*/ 0);
    Window().crystalCount->Owner().SetActive(true);
    Window().crystalCount->SetText("");
}

void UI_ReciveItemWindow::ShowModel(const ShopItemObj& item)
{
    if (item.type == ShopItemTypes::decal)
    {
        spriteItemImage->sprite = item.ModelName();
        return spriteItemImage->Owner().SetActive(true);
    }
    Object& model = item.type == ShopItemTypes::car ? Boxhold::BoxholdCarController::MakeDisplayCar(item.index)
                                                    : NewObject("Model");
    model.SetParent(holderToRotate.Get(), /*keepWorldPose*/ false);
    model.SetLocalPosition({0, 0, 0});
    if (item.type != ShopItemTypes::car)
        model.Add<Model>().SetMesh(item.ModelName());
    if (item.type == ShopItemTypes::wheels)
        NewObject("Tyre", &model).Add<Model>().SetMesh(GarageItems::Tyre);
    FitToView(model);
}

// Scales the model to fill its space, and centres it on the rotation axis.
void UI_ReciveItemWindow::FitToView(Object& model)
{
    Vector3 low(INFINITY), high(-INFINITY);
    for (const Model* part : model.GetAllBelow<Model>())
    {
        const Bounds bounds = part->WorldBounds();
        low = glm::min(low, bounds.low), high = glm::max(high, bounds.high);
    }
    if (low.x > high.x)
        return;
    const Vector3 size = high - low, middle = (low + high) * 0.5f;
    const float width = std::max(0.2f, std::hypot(size.x, size.z)), height = std::max(size.y, 0.2f);
    model.SetLocalPosition(model.LocalPosition() - holderToRotate->ToLocal(middle));
    holderToRotate->SetLocalScale(Vector3(std::min(4.6f / width, 1.95f / height)));
}

Routine UI_ReciveItemWindow::ShowButton()
{
    co_yield NextFrame();
    co_yield NextFrame();
    headerGameObj->SetActive(true);
    buttonGameObj->SetActive(true);
    Button& claim = *buttonGameObj->Get<Button>();
    claim.acceptsFastTaps = false;
    co_yield Seconds(float(Interface::DoubleClick));
    claim.acceptsFastTaps = true; // now that the player has seen the item
}

Routine UI_ReciveItemWindow::CountXP(int xp)
{
    playerRateShower->Owner().SetActive(true); // the display slides in when it is activated
    const int now = XPshower::currentPlayerRate();
    playerRateShower->OnRateChangedAnimation(now - xp, now - xp);
    co_yield Seconds(0.3f);
    playerRateShower->OnRateChangedAnimation(now - xp, now);
}

void UI_ReciveItemWindow::OnFrame()
{
    const float turn = -360 / secondsToRotate * Clock::FrameTime();
    holderToRotate->SetLocalRotation(holderToRotate->LocalRotation() * FromEuler(0, turn, 0));
}

void UI_ReciveItemWindow::OnDisabled()
{
    for (const Ref<Component>& one : std::exchange(hidden, {}))
        if (one)
            one->SetOn(true);
}

void UI_ReciveItemWindow::Claim()
{
    AudioSystemManager::ClickSound();
    Hide();
    onHide();
    PopUpManager::CheckWindows();
}

DESCRIBE(UI_ReciveItemWindow, Component, holderToRotate, headerGameObj, buttonGameObj, upgradeArrow, removeAdsMessage,
         moneysOnFloor, headerRegular, itemName, crystalCount, coinCount, values, itemCamera, spriteItemImage, adPlace,
         playerRateShower, secondsToRotate, startAngle, Claim);

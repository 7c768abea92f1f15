#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class Camera;
class Image;
class ShopItemObj;
class Text;
class UI_AdVideoUniversal;
class XPshower;
namespace BoxholdUI
{
class ItemValues;
}

// Shows an upgraded item with the XP that the upgrade earned, or the contents of a special offer. The older garage also
// uses it for items that were bought.
class UI_ReciveItemWindow : public Component
{
public:
    enum class WindowType
    {
        buy,
        weapUpgrade,
        carUpgrade,
        inApp
    };
    static void ShowReciveItemWindow(WindowType type, const ShopItemObj& item);
    static constexpr int kMoneyPack = -1, kCryPack = -2; // carIndex of offers without a car
    static void ShowReciveInAppWindow(int carIndex, bool isShowRemoveAD, int crystals, int coins);
    static void InitAndShopInAppMonetPack(); // shows crystals without an amount; only tests call it
    static void InitAd();                    // adds a button that offers money for a video; only tests call it
    static inline Signal<> onHide;
    static bool IsOpen() { return __instance && __instance->Owner().IsActive(); }
    void Claim();
    void Hide() { Owner().SetActive(false); }

private:
    static UI_ReciveItemWindow& Window();
    void OnFrame() override;
    void OnDisabled() override;
    void Open(WindowType type);
    void HideOtherViews();
    void ShowModel(const ShopItemObj& item);
    void FitToView(Object& model);
    Routine ShowButton();
    Routine CountXP(int xp);

    Ref<Object> holderToRotate, headerGameObj, buttonGameObj, upgradeArrow, removeAdsMessage, moneysOnFloor;
    Ref<Text> headerRegular, itemName, crystalCount, coinCount;
    Ref<BoxholdUI::ItemValues> values;
    Ref<Camera> itemCamera;
    Ref<Image> spriteItemImage; // for decals, which have no model
    Ref<Object> adPlace;
    Ref<UI_AdVideoUniversal> adButton;
    Ref<XPshower> playerRateShower;
    std::vector<Ref<Component>> hidden;          // cameras and canvases hidden by this window
    float secondsToRotate = 5, startAngle = 215; // seconds for a full turn; degrees
    static inline Ref<UI_ReciveItemWindow> __instance;
};

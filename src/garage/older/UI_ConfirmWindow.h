#pragma once
// The older garage's questions: whether to buy or to upgrade, what is missing, and what has gone wrong. Where there is
// no older garage, ModalWindows asks and tells the same.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <array>
#include <functional>
#include <string>

class FullCost;
class Image;
class ShopItemObj;
class ShopPowerUp;
class Text;
class UI_FullCostPanel;

class UI_ConfirmWindow : public Component
{
public:
    using CallBack = std::function<void()>;
    static void ShowConfirmBuyItem(const FullCost& costConfirm, const std::string& descriptionText, CallBack ifBuy,
                                   const ShopItemObj* item = nullptr);
    // Tells which money and materials are missing, not how much of them.
    static void ShowNotEnothMoney(const std::string& description, CallBack onOk, const FullCost& needsMats);
    static void ShowConfirmUpgrade(const FullCost& cost, CallBack ifBuy, int cryPrice);

    // Heads and bodies are keys, or texts.
    static void ShowErrorInfo(const std::string& head, const std::string& body, const std::string& errorCode = "");
    static void ShowInfoRename(const std::string& head, const std::string& body, CallBack onOk); // its body is a text
    static void ShowInfoWithCall(const std::string& head, const std::string& body, CallBack onOk);
    static void ShowAddInfo(const std::string& head, const std::string& body, CallBack onOk); // for a video
    static void ShowWeaponsUpgradeInfo(const ShopPowerUp& item, int lvl, CallBack onOk);
    static std::string UpgradeMessageForWeapon(const ShopPowerUp& item, int lvl);

    void YESPressed();
    void NOPressed();

private:
    enum Mod // what it shows
    {
        ModConfirmBuy,
        ModUpgradeAdd,
        ModInfo, // only this one has a single button
        ModAdd,
        ModNotEnoth
    };
    static UI_ConfirmWindow* Open(Mod mod, const std::string& head, const std::string& body, CallBack onOk = {});
    void ShowPicture(const ShopItemObj& item);
    Ref<Text> infoFirstText, infoSecondaryText, upgradeNewCryCost;
    Ref<UI_FullCostPanel> buyCostPanel;
    Ref<Object> ask, tell; // its buttons: yes and no, or only one
    Ref<Object> missing, notEnothGoldIcon, notEnothCryIcon;
    std::vector<Ref<Object>> notEnothMaterials; // the five resources
    Ref<Object> buyPanel, itemBack;
    Ref<Image> icon;
    std::string keyOfCarSprite = "key";      // instead of a car's picture
    std::array<Color, 3> weaponBackColors{}; // fire, drop, buff
    CallBack okAction;
};

#pragma once
// Dialogs of the older garage. Everywhere else, ModalWindows shows them instead.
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
    // Shows which money and materials are missing, but not how much.
    static void ShowNotEnothMoney(const std::string& description, CallBack onOk, const FullCost& needsMats);
    static void ShowConfirmUpgrade(const FullCost& cost, CallBack ifBuy, int cryPrice);

    // `head` and `body` are text keys or plain texts.
    static void ShowErrorInfo(const std::string& head, const std::string& body, const std::string& errorCode = "");
    static void ShowInfoRename(const std::string& head, const std::string& body, CallBack onOk); // body: plain text
    static void ShowInfoWithCall(const std::string& head, const std::string& body, CallBack onOk);
    static void ShowAddInfo(const std::string& head, const std::string& body, CallBack onOk); // offers a video
    static void ShowWeaponsUpgradeInfo(const ShopPowerUp& item, int lvl, CallBack onOk);
    static std::string UpgradeMessageForWeapon(const ShopPowerUp& item, int lvl);

    void YESPressed();
    void NOPressed();

private:
    enum Mod // type of dialog
    {
        ModConfirmBuy,
        ModUpgradeAdd,
        ModInfo, // the only one with a single button
        ModAdd,
        ModNotEnoth
    };
    static UI_ConfirmWindow* Open(Mod mod, const std::string& head, const std::string& body, CallBack onOk = {});
    void ShowPicture(const ShopItemObj& item);
    Ref<Text> infoFirstText, infoSecondaryText, upgradeNewCryCost;
    Ref<UI_FullCostPanel> buyCostPanel;
    Ref<Object> ask, tell; // button groups: `ask` has yes and no, `tell` has OK
    Ref<Object> missing, notEnothGoldIcon, notEnothCryIcon;
    std::vector<Ref<Object>> notEnothMaterials; // the five materials
    Ref<Object> buyPanel, itemBack;
    Ref<Image> icon;
    std::string keyOfCarSprite = "key";      // icon, shown instead of a car's image
    std::array<Color, 3> weaponBackColors{}; // fire, drop, buff
    CallBack okAction;
};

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
class Shape;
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
    // Only tells which money and materials are missing, not how much of them.
    static void ShowNotEnothMoney(const std::string& description, CallBack onOk, const FullCost& needsMats);
    static void ShowConfirmUpgrade(const FullCost& cost, CallBack ifBuy, int cryPrice);

    // Heads and bodies are keys, or texts.
    static void ShowErrorInfo(const std::string& head, const std::string& body, const std::string& errorCode = "");
    static void ShowInfoRename(const std::string& head, const std::string& body, CallBack onOk); // the body is a text
    static void ShowInfoWithCall(const std::string& head, const std::string& body, CallBack onOk);
    static void ShowAddInfo(const std::string& head, const std::string& body, CallBack onOk); // there is a video for it
    static void ShowWeaponsUpgradeInfo(const ShopPowerUp& item, int lvl, CallBack onOk);
    static std::string UpgradeMessageForWeapon(const ShopPowerUp& item, int lvl);

    void YESPressed();
    void NOPressed();

private:
    enum class Mod // which of its panels and buttons are seen
    {
        ConfirmBuy,
        UpgradeAdd,
        Info,
        Add,
        NotEnoth
    };
    static UI_ConfirmWindow* Window();
    void Open(Mod mod, const std::string& head, const std::string& body);
    void ShowMissing(const FullCost& needs);
    void ShowPicture(const ShopItemObj* item);
    void Answer(CallBack action);
    Ref<Object> infoPanel, buyPanel, upgradePanel, missing;
    Ref<Text> infoFirstText, infoSecondaryText, butText, upgradeNewCryCost;
    Ref<UI_FullCostPanel> buyCostPanel, upgradeCostLine;
    std::vector<Ref<Object>> Buttons;       // no, yes, and a single one
    std::vector<Ref<Object>> notEnothIcons; // gold, crystals, steel, copper, titanium, uranium, gold to craft with
    Ref<Object> alertIcon, addIcon;
    Ref<Shape> itemBack; // as bright as what lies on it needs
    Ref<Image> icon;
    std::array<Color, 3> weaponBackColors{}; // fire, drop, buff
    CallBack okAction, cancelAction;
};

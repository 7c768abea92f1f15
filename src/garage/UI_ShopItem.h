#pragma once
// The tiles of the shop. Contents and prices are set in data/templates/Shop.txt, and for special offers also in
// data/tables/shop.json.
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"
#include "profile/ShopItemTypes.h"
#include <string>
#include <variant>

class Button;
class Image;
class ShopItemObj;
class Text;

class UI_ShopItem : public Component
{
public:
    const std::string& uID() const { return _uid; }
    // The tile's values as a row of a tab-separated table (ShopItemRows.cpp). SetConfig changes nothing and returns
    // false if the row has another id or an invalid value.
    std::string GetSaveHeader();
    std::string GetSaveString();
    bool SetConfig(std::vector<std::string_view> cells);

    virtual void VisualUpdate();
    virtual std::string GetCost() const { return {}; }
    virtual std::string GetRecive() const { return {}; }
    virtual void ClickIt() {}

protected:
    struct Column
    {
        const char* title;
        std::variant<int*, std::string*, ShopItemTypes*> value;
    };
    virtual std::vector<Column> Columns() { return {}; }
    virtual bool HasId() const { return true; } // whether the row starts with the id
    void OnEnabled() override { VisualUpdate(); }
    std::string _uid = "error";
    Ref<Text> cost, recive;
};

// --- free, but with a waiting time
class UI_ShopFreeItem : public UI_ShopItem
{
public:
    void VisualUpdate() override;
    void ClickIt() override;
    bool CanClaim() const { return Left() <= 0; }
    virtual const char* GetKey() const { return "key"; }
    virtual void ClaimAction() {}

protected:
    std::vector<Column> Columns() override { return {{"Refresh Time in Seconds", &delaySeconds}}; }
    Ref<Button> btn;
    Ref<Text> text; // time until the item can be claimed
    int delaySeconds = 300;

private:
    Routine Countdown();
    TimeSpan Left() const;
    RoutineHandle countdown;
};

class UI_TimeBox : public UI_ShopFreeItem
{
    std::string GetRecive() const override;
    const char* GetKey() const override;
    void ClaimAction() override;
};

class UI_TimeCoins : public UI_ShopFreeItem
{
public:
    int addCoins() const;
    std::string GetRecive() const override;

private:
    const char* GetKey() const override;
    void ClaimAction() override;
    std::vector<Column> Columns() override;
    int coinsCount = 10;
};

class UI_TimeCrys : public UI_ShopFreeItem
{
public:
    int addCry() const;
    std::string GetRecive() const override;

private:
    const char* GetKey() const override;
    void ClaimAction() override;
    std::vector<Column> Columns() override;
    int cryCount = 5;
};

// --- for crystals
class UI_BuyByCryItem : public UI_ShopItem
{
public:
    void VisualUpdate() override;
    void ClickIt() override;
    virtual void Recive() {}
    virtual std::string What() const { return {}; }   // name of the goods, for the confirmation
    virtual bool ShowsThanks() const { return true; } // boxes open immediately instead

protected:
    std::vector<Column> Columns() override { return {{"Cry Cost", &cryCost}}; }
    int cryCost = 1;
};

class UI_BuyGoldItem : public UI_BuyByCryItem
{
    std::string GetRecive() const override;
    std::string What() const override;
    void Recive() override;
    std::vector<Column> Columns() override;
    int moneyRecive = 2000;
};

class UI_BuyBoxCryItem : public UI_BuyByCryItem
{
protected:
    std::string GetRecive() const override;
    void Recive() override;

private:
    std::string What() const override;
    bool ShowsThanks() const override { return false; }
    std::vector<Column> Columns() override;
    int boxIndx = 0;
};

class UI_InAppBuyBoxes : public UI_BuyBoxCryItem // a box and coins
{
    std::string GetRecive() const override;
    void Recive() override;
    int coinsBonus = 0;
};

struct ConvertPair
{
    int cry = 0, couins = 0;
    std::string name; // text key
};

class UI_BuyGoldItemMulti : public UI_BuyByCryItem // the player chooses one of several amounts
{
public:
    void Less() { Step(-1); }
    void More() { Step(1); }

private:
    void VisualUpdate() override;
    std::string GetRecive() const override;
    std::string What() const override;
    void Recive() override;
    void SetVals();
    void Step(int by);
    std::vector<ConvertPair> items;
    std::vector<Ref<Image>> dots;
    int indx = 0;
    std::vector<Ref<Object>> piles; // one per amount
    Ref<Object> minB, maxB;
    Ref<Text> title;
};

class UI_InAppBoosterPack : public UI_BuyByCryItem
{
public:
    UI_InAppBoosterPack() { cryCost = 20; }

private:
    std::string GetRecive() const override;
    std::string What() const override;
    void Recive() override;
    int packSize = 5; // boosters of each type
};

// --- special offers
class UI_InAppPurchaseItem : public UI_ShopItem
{
public:
    void VisualUpdate() override;
    std::string GetCost() const override;
    void ClickIt() override;
    virtual void ReciveItem() {}

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnBuyItem(const std::string& key);
    std::vector<Column> Columns() override;
    std::string inAppItemKeyAndroid, inAppItemKeyIOS; // only the Android key is used
    Ref<Text> title;
    Ref<Button> btn;
};

class UI_InAppPurchaseCrystals : public UI_InAppPurchaseItem // not used in any scene
{
    std::string GetRecive() const override;
    void ReciveItem() override;
    std::vector<Column> Columns() override;
    int reciveCryCount = 100;
};

// A box that opens immediately, and coins. Not used in any scene.
class UI_InAppBuyBoxesSetReal : public UI_InAppPurchaseItem
{
    std::string GetRecive() const override;
    void ReciveItem() override;
    std::vector<Column> Columns() override;
    int boxType = 0, bonusCoins = 0;
};

class UI_InAppPurchaseItemPack : public UI_InAppPurchaseItem
{
    void VisualUpdate() override;
    std::string GetRecive() const override;
    void ReciveItem() override;
    ShopItemObj* Item() const;
    std::vector<Column> Columns() override;
    ShopItemTypes itemType = ShopItemTypes::sideGear;
    int itemIndex = 0, cardsCount = 20, bonusCoins = 1000;
    Ref<Image> itemIcon;
};

class UI_InAppPurchaseItemDisableAd : public UI_InAppPurchaseItem // not used in any scene: there are no ads
{
    void VisualUpdate() override;
    void ReciveItem() override;
    bool HasId() const override { return false; }
};

// The special offer that alternates between a car and money.
class UI_InAppPurchaseStarterPack : public UI_ShopItem
{
public:
    void VisualUpdate() override;
    void ClickIt() override;

private:
    void OnEnabled() override;
    Routine Watch();
    std::string thisID;
    Ref<Text> title, timer, car, crystals, coins, discontImg;
    Ref<Image> bigIcon;
    Ref<Object> offer, nothing, noService, smallPack, carPlace, disableAdsText;
    Ref<Button> button;
};

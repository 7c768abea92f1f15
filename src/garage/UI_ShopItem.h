#pragma once
// The tiles of the shop. Each knows what it gives and what it costs; its values stand in data/templates/Shop.txt.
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
    // ShopItemRows.cpp: its values as a row of a table, between tabs, and what stands above such rows. The cells of
    // another id, or with a value that is none, change nothing.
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
    virtual bool HasId() const { return true; } // before its columns
    void OnEnabled() override { VisualUpdate(); }
    std::string _uid = "error";
    Ref<Text> cost, recive;
};

// --- for nothing, each time after a while
class UI_ShopFreeItem : public UI_ShopItem
{
public:
    void VisualUpdate() override;
    void ClickIt() override;
    bool IsWaiting() const { return Left() <= 0; } // to be taken
    virtual const char* GetKey() const { return "key"; }
    virtual void ClaimAction() {}

protected:
    std::vector<Column> Columns() override { return {{"Refresh Time in Seconds", &delaySeconds}}; }
    Ref<Button> btn;
    Ref<Text> text; // the time left, while it has to wait
    int delaySeconds = 300;

private:
    void OnEnabled() override;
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
    virtual std::string What() const { return {}; } // is bought, as the question names it
    virtual bool IsThanked() const { return true; } // a box thanks by itself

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
    bool IsThanked() const override { return false; }
    std::vector<Column> Columns() override;
    int boxIndx = 0;
};

class UI_InAppBuyBoxes : public UI_BuyBoxCryItem // with coins on top
{
    std::string GetRecive() const override;
    void Recive() override;
    int coinsBonus = 0;
};

struct ConvertPair
{
    int cry = 0, couins = 0;
    std::string name; // its key
};

class UI_BuyGoldItemMulti : public UI_BuyByCryItem // one of several amounts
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
    std::vector<Ref<Object>> piles; // one for each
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
    int packSize = 5; // of each kind
};

// --- offers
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
    std::string inAppItemKeyAndroid, inAppItemKeyIOS; // the first one counts
    Ref<Text> title;
    Ref<Button> btn;
};

class UI_InAppPurchaseCrystals : public UI_InAppPurchaseItem // placed by nobody
{
    std::string GetRecive() const override;
    void ReciveItem() override;
    std::vector<Column> Columns() override;
    int reciveCryCount = 100;
};

class UI_InAppBuyBoxesSetReal : public UI_InAppPurchaseItem // a box, opened at once, and coins; placed by nobody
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

class UI_InAppPurchaseItemDisableAd : public UI_InAppPurchaseItem // placed by nobody: there are no ads
{
    void VisualUpdate() override;
    void ReciveItem() override;
    bool HasId() const override { return false; } // there is only one
};

// The offer that changes by itself: a car, or money.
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

#pragma once
// Strips of items, and buttons to buy with, of the older garage.
#include "engine/core/Component.h"
#include "ui/UI_Scroller.h"

class Button;
class Image;
class ScrollView;
class ShopItemObj;
class Text;

// A car for less: both prices.
class UI_BuyWithDiscontButton : public Component
{
public:
    void SetPrice(int full, int discont, bool isCry);
    void ClickIt();

private:
    void OnEnabled() override { ShowBanner(true); }
    void OnDisabled() override { ShowBanner(false); }
    static void ShowBanner(bool isShown);
    Ref<Text> fullPrice, discontPrice;
    int _discontPrice = 0; // 0: not for sale
    bool _isCry = false;
};

// Leads from one tile of the strip to the next, and lets the strip rest on whole ones.
class UI_ShopItemScroller : public Component
{
public:
    static constexpr float Tile = 203; // units from one to the next
    int allItemCount = 0;
    float startPosition = 0; // of the strip, where its first tile is seen
    int nowPosition() const { return _nowPosition; }
    void SetNowPosition(int position); // from 1
    void Next() { Select(_nowPosition + 1); }
    void Prew() { Select(_nowPosition - 1); }
    void Scroll(); // the selected tile comes into the middle

private:
    void OnStarted() override { UpdateBtnsEnables(); }
    void OnFrame() override;
    void UpdateBtnsEnables();
    void Select(int position);
    void GlideTo(float position);
    Routine Settle(float position);
    Ref<ScrollView> content;
    Ref<Button> btnPrev, btnNext;
    int _nowPosition = 1;
    bool isLoose = false; // a finger has moved it, and it has not come to rest
    RoutineHandle settling;
};

// Icons of items, for a finger to go through.
class UI_ShopScroler : public UI_Scroller // placed by nobody
{
public:
    std::vector<const ShopItemObj*> shopItems;
    void AddShopItem(const ShopItemObj* item);
    void Clear() override;
    void IndexChanded() override;

private:
    Ref<Image> currentSelectedItemSprite; // the chosen one again, elsewhere
};

// The player's money, and the way to more.
class UI_ShopBtnComponent : public Component
{
public:
    void OpenShop();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void UpdateMoneys();
    Ref<Text> coinsCount, cryCount;
};

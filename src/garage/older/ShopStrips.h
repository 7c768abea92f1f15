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
    void SetPrice(int fullPrice, int discontPrice, bool isCry);
    void ClickIt();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Ref<Text> fullPrice, discontPrice;
    int _discontPrice = 0; // 0: not for sale
    bool _isCry = false;
};

// Leads the strip of tiles from one to the next, and lets it rest on a whole tile.
class UI_ShopItemScroller : public Component
{
public:
    int allItemCount = 0;
    float startPosition = 0; // of the strip, at the first tile
    int nowPosition() const { return _nowPosition; }
    void SetNowPosition(int position); // from 1
    void Next();
    void Prew();
    void Scroll();
    void UpdateBtnsEnables();

private:
    static constexpr float Tile = 203; // units from one to the next
    void OnStarted() override { UpdateBtnsEnables(); }
    void OnFrame() override;
    void OnDisabled() override;
    void Select(int position);
    float X() const;
    void SnapTo(float velocity);
    Routine Settle();
    Routine Glide(float way, float speed);
    Ref<ScrollView> content;
    Ref<Button> btnPrev, btnNext;
    int _nowPosition = 1;
    float currentPosition = 0; // where the strip is going
    RoutineHandle velosityLerp, settling;
};

// Icons of items, for a finger to go through.
class UI_ShopScroler : public UI_Scroller
{
public:
    std::vector<const ShopItemObj*> shopItems;
    void AddShopItem(const ShopItemObj* item);
    void Clear() override;
    void IndexChanded() override;

private:
    Ref<Image> currentSelectedItemSprite;
};

// The player's money, and the way to more.
class UI_ShopBtnComponent : public Component
{
public:
    void UpdateMoneys();
    void OpenShop();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Ref<Text> coinsCount, cryCount;
};

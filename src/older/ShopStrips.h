#pragma once
// Item strips and buy buttons of the older garage.
#include "engine/core/Component.h"
#include "older/UI_Scroller.h"

class Button;
class Image;
class ScrollView;
class ShopItemObj;
class Text;

// Buys a car at a discount, and shows the full and the reduced price.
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
    int _discontPrice = 0; // 0 if not for sale
    bool _isCry = false;
};

// Selects the previous or next tile of the strip, and snaps the strip to whole tiles.
class UI_ShopItemScroller : public Component
{
public:
    static constexpr float Tile = 203; // units between the starts of two tiles
    int allItemCount = 0;
    float startPosition = 0; // position of the strip before it is scrolled, units
    int nowPosition() const { return _nowPosition; }
    void SetNowPosition(int position); // counted from 1
    void Next() { Select(_nowPosition + 1); }
    void Prew() { Select(_nowPosition - 1); }
    void Scroll(); // centres the selected tile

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
    bool isLoose = false; // the player has dragged the strip, and it is still gliding
    RoutineHandle settling;
};

// Icons of items that the player can swipe through.
class UI_ShopScroler : public UI_Scroller // not used in any scene
{
public:
    std::vector<const ShopItemObj*> shopItems;
    void AddShopItem(const ShopItemObj* item);
    void Clear() override;
    void IndexChanded() override;

private:
    Ref<Image> currentSelectedItemSprite; // a second icon of the selected item
};

// The player's money, with a button to the shop.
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

#include "older/ShopStrips.h"

#include "app/MoneyFormater.h"
#include "engine/core/Clock.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "garage/GarageItems.h"
#include "older/Gui.h"
#include "profile/PlayerScript.h"
#include "profile/ResourceCost.h"
#include "profile/ShopItemObj.h"

// ------------------------------------------------------------------------------------------------------------ discount
void UI_BuyWithDiscontButton::SetPrice(int full, int discont, bool isCry)
{
    _discontPrice = discont, _isCry = isCry;
    for (const Ref<Text>& price : {fullPrice, discontPrice})
        price->icon = isCry ? "crystal" : "coin";
    fullPrice->SetText(MoneyFormater::IntToMoneyString(full));
    discontPrice->SetText(MoneyFormater::IntToMoneyString(discont));
}

void UI_BuyWithDiscontButton::ClickIt()
{
    LogInfo("TryBuy");
    if (_discontPrice > 0)
        Gui()->BuyForFixedCost(FullCost(_discontPrice, _isCry));
}

void UI_BuyWithDiscontButton::ShowBanner(bool isShown)
{
    if (const ShopGUIControllerGamma* gui = Gui(); gui && gui->specialOfferBanner)
        gui->specialOfferBanner->SetActive(isShown);
}

// ---------------------------------------------------------------------------------------------------------- item strip
void UI_ShopItemScroller::SetNowPosition(int position)
{
    _nowPosition = position;
    UpdateBtnsEnables();
}

void UI_ShopItemScroller::UpdateBtnsEnables()
{
    btnNext->interactable = _nowPosition < allItemCount;
    btnPrev->interactable = _nowPosition > 1;
}

void UI_ShopItemScroller::Select(int position)
{
    SetNowPosition(std::clamp(position, 1, std::max(1, allItemCount)));
    Gui()->ShopScrollerClick(_nowPosition - 1);
    Scroll();
}

void UI_ShopItemScroller::Scroll()
{
    const float middle = Rectangle::Of(content->Owner()).Width() / 2;
    GlideTo(startPosition + middle - (float(_nowPosition) - 0.5f) * Tile);
}

void UI_ShopItemScroller::GlideTo(float position)
{
    const float hidden = std::max(0.f, content->content->Width() - Rectangle::Of(content->Owner()).Width());
    content->velocity = {0, 0};
    settling.Stop();
    settling = StartRoutine(Settle(std::clamp(position, startPosition - hidden, startPosition)));
}

Routine UI_ShopItemScroller::Settle(float position)
{
    constexpr float speed = 5, arrived = 0.1f; // fraction of the distance per second; units
    Rectangle& strip = *content->content;
    while (std::abs(strip.AnchoredPosition().x - position) > arrived)
    {
        strip.SetAnchoredX(Lerp(strip.AnchoredPosition().x, position, Clock::FrameTime() * speed));
        co_yield NextFrame();
    }
}

// When a strip has slowed down, it glides on to the next whole tile. Strips of up to eight tiles don't snap to tiles.
void UI_ShopItemScroller::OnFrame()
{
    constexpr float slow = 200, still = 1; // units per second
    constexpr int few = 8;
    if (content->IsDragged())
    {
        settling.Stop();
        isLoose = true;
    }
    else if (const float speed = content->velocity.x; isLoose && std::abs(speed) < slow)
    {
        isLoose = false;
        if (allItemCount <= few)
            return;
        const float tiles = (content->content->AnchoredPosition().x - startPosition) / Tile;
        const float rest = speed > still ? std::ceil(tiles) : speed < -still ? std::floor(tiles) : std::round(tiles);
        GlideTo(startPosition + rest * Tile);
    }
}

// --------------------------------------------------------------------------------------------------------------- icons
void UI_ShopScroler::AddShopItem(const ShopItemObj* item)
{
    if (!item)
        return;
    Object& icon = NewObject(item->itemName, &Owner());
    Rectangle::Of(icon).SetSize({160, 160});
    icon.Add<Image>().sprite = GarageItems::PictureOf(*item);
    AddSpriteRenderer(&icon);
    shopItems.push_back(item);
}

void UI_ShopScroler::Clear()
{
    shopItems.clear();
    UI_Scroller::Clear();
}

void UI_ShopScroler::IndexChanded()
{
    if (!currentSelectedItemSprite || currentObject >= int(objects.size()))
        return;
    const Image& current = *objects[std::size_t(currentObject)]->Get<Image>();
    currentSelectedItemSprite->sprite = current.sprite;
    currentSelectedItemSprite->color = current.color;
    currentSelectedItemSprite->second = current.second;
}

// --------------------------------------------------------------------------------------------------------------- money
void UI_ShopBtnComponent::OnEnabled()
{
    PlayerScript::onMoneyChange.Add(this, &UI_ShopBtnComponent::UpdateMoneys);
    UpdateMoneys();
}

void UI_ShopBtnComponent::OnDisabled()
{
    PlayerScript::onMoneyChange.RemoveAll(this);
}

void UI_ShopBtnComponent::UpdateMoneys()
{
    coinsCount->SetText(MoneyFormater::IntToMoneyString(PlayerScript::playerCoins()));
    cryCount->SetText(MoneyFormater::IntToMoneyString(PlayerScript::playerCry()));
}

void UI_ShopBtnComponent::OpenShop()
{
    Gui()->OpenShop();
}

DESCRIBE(UI_BuyWithDiscontButton, Component, fullPrice, discontPrice, ClickIt);
DESCRIBE(UI_ShopItemScroller, Component, content, btnPrev, btnNext, Next, Prew);
DESCRIBE(UI_ShopScroler, UI_Scroller, currentSelectedItemSprite);
DESCRIBE(UI_ShopBtnComponent, Component, coinsCount, cryCount, OpenShop);

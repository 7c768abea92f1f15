#include "garage/UI_InventarPanel.h"

#include "app/AudioSystemManager.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/interface/ItemTile.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "garage/ClickCommands.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageItems.h"
#include "garage/UI_ShopItemInfo.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

using namespace BoxholdUI;
using Boxhold::DromvexShopController;

// ---------------------------------------------------------------------------------------------------------------- tile
void UI_InentarItem::OnEnabled()
{
    DromvexShopController::onSelectObject.Add(this, &UI_InentarItem::CheckUpdate);
}

void UI_InentarItem::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
}

void UI_InentarItem::CheckUpdate(const ShopItemObj*)
{
    if (currentObj)
        UpdateVisual();
}

void UI_InentarItem::SetObject(const ShopItemObj* item)
{
    hasPicture = hasPicture && currentObj == item;
    currentObj = item;
    UpdateVisual();
}

bool UI_InentarItem::ShowPicture()
{
    if (std::exchange(hasPicture, true))
        return false;
    UpdateVisual();
    return true;
}

void UI_InentarItem::UpdateVisual()
{
    if (!currentObj)
        return LogError("no item");
    GarageItems::ShowOnTile(*currentObj, *Owner().Get<ItemTile>(), hasPicture);
    GetButton()->interactable = !GarageItems::IsLocked(*currentObj);
}

Button* UI_InentarItem::GetButton() const
{
    return Owner().Get<Button>();
}

void UI_InentarItem::Click()
{
    AudioSystemManager::ClickSound("ui_tab");
    if (currentObj->IsOwned() || currentObj->type == ShopItemTypes::decal)
        DromvexShopController::ObjectSelected(currentObj);
    else
        UI_ShopItemInfo::ShopItemInfo(*currentObj);
    onClicked();
}

void UI_InentarItem::OnPressAnimation()
{
    LogInfo("Try Animate");
    if (AnimationPlayer* myAnimation = Owner().Get<AnimationPlayer>())
        myAnimation->Play();
}

// ----------------------------------------------------------------------------------------------------------- tile pool
UI_InentarItem& UI_InventarItemsCache::Make()
{
    return *Copy(*itemPrefab, initRoot.Get(), /*active*/ false).Get<UI_InentarItem>();
}

void UI_InventarItemsCache::InitCache()
{
    constexpr std::size_t count = 30;
    while (listOfHided.size() + listOfShowed.size() < count)
        listOfHided.emplace_back(Make());
}

void UI_InventarItemsCache::HideAll()
{
    for (const Ref<UI_InentarItem>& tile : std::exchange(listOfShowed, {}))
    {
        tile->Owner().SetActive(false);
        listOfHided.push_back(tile);
    }
}

UI_InentarItem& UI_InventarItemsCache::Get(Object& newParent)
{
    if (listOfHided.empty())
        listOfHided.emplace_back(Make());
    const Ref<UI_InentarItem> tile = listOfHided.front();
    listOfHided.erase(listOfHided.begin());
    listOfShowed.push_back(tile);
    tile->Owner().SetParent(&newParent, /*keepWorldPose*/ false);
    tile->Owner().SetSiblingIndex(newParent.ChildCount());
    tile->Owner().SetActive(true);
    return *tile;
}

// ----------------------------------------------------------------------------------------------------------- item list
void UI_InventarPanel::OnEnabled()
{
    DromvexShopController::onSelectObject.Add(this, &UI_InventarPanel::UpdateSelected);
    UI_InentarItem::onClicked.Add(this, &UI_InventarPanel::ClickAnimation);
}

void UI_InventarPanel::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
    UI_InentarItem::onClicked.RemoveAll(this);
}

void UI_InventarPanel::Build()
{
    const ShopItemObj* item = ClickCommands::selectedObj();
    if (!item)
        return;
    if (IsGear(item->type))
        SetSubCats(*subCatBtnsGears);
    else if (IsPowerUp(item->type))
        SetSubCats(*subCatBtnsWeapons);
    else
        HideSubCatBtns();
    ShowList(GarageItems::ListOf(item->type));
    UpdateSelected(item);
}

void UI_InventarPanel::HideSubCatBtns()
{
    subCatBtnsGears->SetActive(false);
    subCatBtnsWeapons->SetActive(false);
}

void UI_InventarPanel::SetSubCats(const Object& row)
{
    subCatBtnsGears->SetActive(subCatBtnsGears == &row);
    subCatBtnsWeapons->SetActive(subCatBtnsWeapons == &row);
}

void UI_InventarPanel::Refresh()
{
    Build();
    isNew = isScrollDue = false;
}

void UI_InventarPanel::ShowList(const std::vector<const ShopItemObj*>& list)
{
    std::vector<const ShopItemObj*> own, available, unavailable;
    for (const ShopItemObj* item : list)
        if (item->IsOwned() || item->type == ShopItemTypes::decal)
            own.push_back(item);
        else
            (GarageItems::IsLocked(*item) ? unavailable : available).push_back(item);
    cache->HideAll();
    libOfItems.clear();
    const auto owned = std::ranges::count_if(list, [](const ShopItemObj* item) { return item->IsOwned(); });
    ownedCount->SetText(Join("<b>", owned, "</b> / ", list.size()));
    AddItems(headerOwned, ownedLits, std::move(own));
    AddItems(headerNotOwned, notOwned, std::move(available));
    AddItems(headerLocked, locked, std::move(unavailable));
    if (!list.empty() && list.front()->type == ShopItemTypes::decal) // this group also contains decals for sale
        headerOwned->SetActive(false);
    isNew = true;
}

void UI_InventarPanel::AddItems(const Ref<Object>& header, const Ref<Object>& parent,
                                std::vector<const ShopItemObj*> items)
{
    header->SetActive(!items.empty());
    parent->SetActive(!items.empty());
    std::ranges::stable_sort(items, {}, [](const ShopItemObj* item)
                             { return std::tuple(item->league(), item->rarity(), item->showInShopIndex); });
    for (const ShopItemObj* item : items)
    {
        UI_InentarItem& tile = cache->Get(*parent);
        tile.Owner().SetName(std::string(item->ModelName()));
        tile.SetObject(item);
        libOfItems.emplace_back(tile);
    }
}

UI_InentarItem* UI_InventarPanel::GetItemByIndex(int index) const
{
    return index >= 0 && index < int(libOfItems.size()) ? libOfItems[std::size_t(index)].Get() : nullptr;
}

UI_InentarItem* UI_InventarPanel::TileOf(const ShopItemObj* item) const
{
    for (const Ref<UI_InentarItem>& tile : libOfItems)
        if (tile->currentObj == item)
            return tile.Get();
    return nullptr;
}

void UI_InventarPanel::UpdateSelected(const ShopItemObj* item)
{
    selected = item;
    isScrollDue = true;
    selectedFoot->SetActive(item && item->IsOwned() && item->isUsed());
}

void UI_InventarPanel::ClickAnimation()
{
    AnimationPlayer& frame = *selectedItem->Get<AnimationPlayer>();
    frame.Restart(frame.clip);
}

// Uses the positions of the previous frame's layout. New tiles get theirs after this call, so scrolling to the selected
// one waits a frame.
void UI_InventarPanel::OnLateFrame()
{
    for (const Ref<UI_InentarItem>& one : libOfItems) // one image per frame, because new ones take a while
        if (one->ShowPicture())
            break;
    const UI_InentarItem* tile = TileOf(selected);
    selectedItem->SetActive(tile);
    if (!tile)
        return;
    Rectangle& frame = Rectangle::Of(*selectedItem);
    const Rectangle &place = Rectangle::Of(tile->Owner()), &content = Rectangle::Of(*selectedItem->Parent());
    const float unit = content.PixelsPerUnit();
    const Vector2 corner = {(place.Pixels().x - content.Pixels().x) / unit,
                            (content.Pixels().y + content.Pixels().height - place.Pixels().y - place.Pixels().height) /
                                unit};
    frame.SetSlot(corner, place.Size());
    if (std::exchange(isNew, false))
        Owner().Get<ScrollView>()->SetVertical(1);
    else if (std::exchange(isScrollDue, false))
        UpdateScrollIsNeeded();
}

void UI_InventarPanel::UpdateScrollIsNeeded()
{
    const bool isDecal = selected && selected->type == ShopItemTypes::decal;
    // Units that stay visible around the tile: the header above, and part of the next row below. Decals have only one
    // row.
    const float above = 60, below = isDecal ? 10 : 110;
    const ScrollView* view = Owner().Get<ScrollView>();
    const UI_InentarItem* tile = TileOf(selected);
    if (!view || !tile)
        return;
    const Rect window = Rectangle::Of(Owner()).Pixels(), place = Rectangle::Of(tile->Owner()).Pixels();
    const float unit = view->content->PixelsPerUnit();
    const float over = (place.y + place.height - window.y - window.height) / unit + above,
                under = (window.y - place.y) / unit + below;
    const float y = view->content->AnchoredPosition().y;
    if (under > 0)
        view->content->SetAnchoredY(y + under);
    else if (over > 0)
        view->content->SetAnchoredY(y - over);
}

DESCRIBE(UI_InentarItem, Component, Click, OnPressAnimation);
DESCRIBE(UI_InventarItemsCache, Component, itemPrefab, initRoot);
DESCRIBE(UI_InventarPanel, Component, headerOwned, headerNotOwned, headerLocked, ownedLits, notOwned, locked,
         subCatBtnsGears, subCatBtnsWeapons, cache, selectedItem, selectedFoot, ownedCount);

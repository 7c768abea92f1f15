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

// --------------------------------------------------------------------------------------------------------------- a tile
void UI_InentarItem::OnEnabled()
{
    DromvexShopController::onSelectObject.Add(this, &UI_InentarItem::CheckUpdate);
}

void UI_InentarItem::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
}

void UI_InentarItem::CheckUpdate(const ShopItemObj* item)
{
    if (currentObj && (item == currentObj || wasInUse))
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
    wasInUse = currentObj->IsOwned() && currentObj->isUsed();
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

// ------------------------------------------------------------------------------------------------------------- the list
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
    ShowList(GarageItems::ListOf(item->type));
    UpdateSelected(item);
}

void UI_InventarPanel::Refresh()
{
    Build();
    isNew = isScrollDue = false;
}

void UI_InventarPanel::ShowList(const std::vector<const ShopItemObj*>& list)
{
    std::vector<const ShopItemObj*> groups[3];
    for (const ShopItemObj* item : list)
        groups[item->IsOwned() || item->type == ShopItemTypes::decal ? 0
               : GarageItems::IsLocked(*item)                        ? 2
                                                                     : 1]
            .push_back(item);
    for (const Ref<UI_InentarItem>& tile : shownTiles)
    {
        tile->Owner().SetActive(false);
        freeTiles.push_back(tile);
    }
    shownTiles.clear();
    const auto owned = std::ranges::count_if(list, [](const ShopItemObj* item) { return item->IsOwned(); });
    ownedCount->SetText(Join("<b>", owned, "</b> / ", list.size()));
    AddItems(headerOwned, ownedLits, std::move(groups[0]));
    AddItems(headerNotOwned, notOwned, std::move(groups[1]));
    AddItems(headerLocked, locked, std::move(groups[2]));
    if (!list.empty() && list.front()->type == ShopItemTypes::decal) // some are still for sale
        headerOwned->SetActive(false);
    isNew = true;
}

void UI_InventarPanel::AddItems(const Ref<Object>& header, const Ref<Object>& parent,
                                std::vector<const ShopItemObj*> items)
{
    header->SetActive(!items.empty());
    parent->SetActive(!items.empty());
    std::ranges::stable_sort(items, {},
                             [](const ShopItemObj* item)
                             { return std::tuple(item->league(), item->rarity(), item->showInShopIndex); });
    for (const ShopItemObj* item : items)
    {
        if (freeTiles.empty())
            freeTiles.emplace_back(Copy(*itemPrefab, parent.Get(), /*active*/ false).Get<UI_InentarItem>());
        const Ref<UI_InentarItem> tile = freeTiles.back();
        freeTiles.pop_back();
        tile->Owner().SetParent(parent.Get(), /*keepWorldPose*/ false);
        tile->Owner().SetName(std::string(item->ModelName()));
        tile->Owner().SetSiblingIndex(parent->ChildCount());
        tile->Owner().SetActive(true);
        tile->SetObject(item);
        shownTiles.push_back(tile);
    }
}

UI_InentarItem* UI_InventarPanel::GetItemByIndex(int index) const
{
    return index >= 0 && index < int(shownTiles.size()) ? shownTiles[std::size_t(index)].Get() : nullptr;
}

UI_InentarItem* UI_InventarPanel::TileOf(const ShopItemObj* item) const
{
    for (const Ref<UI_InentarItem>& tile : shownTiles)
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

// The tiles have their places by now.
void UI_InventarPanel::OnLateFrame()
{
    for (const Ref<UI_InentarItem>& one : shownTiles) // one in each frame, while the panel slides in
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
    const bool isDecal = selected && selected->type == ShopItemTypes::decal; // there are few of them
    const float above = 60, below = isDecal ? 10 : 110; // room for the header, and for what follows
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
DESCRIBE(UI_InventarPanel, Component, headerOwned, headerNotOwned, headerLocked, ownedLits, notOwned, locked,
         itemPrefab, selectedItem, selectedFoot, ownedCount);

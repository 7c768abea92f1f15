#include "garage/ItemsCollection.h"

#include "app/AudioSystemManager.h"
#include "engine/drawing/BuiltModel.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/BoxholdCarController.h"
#include "garage/ClickCommands.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageItems.h"
#include "profile/ShopItemObj.h"
#include "ui/PriceTag.h"
#include "ui/ScrollHelpers.h"
#include "ui/SmallPieces.h"
#include "ui/UI_RadioButtonTopPanel.h"
#include "vehicle/CarMaterialManager.h"

using namespace BoxholdUI;
using namespace Boxhold;

// ---------------------------------------------------------------------------------------------------------------- cell
void ItemsCollectionOne::SetItem(const ShopItemObj& item)
{
    target = &item;
    Owner().SetName(item.ModelName());
    Shape& paint = *Owner().Find("Paint")->Get<Shape>();
    if (item.type == ShopItemTypes::color)
        paint.color = static_cast<const ShopColor&>(item).color;
    else
    {
        if (const ShopItemObj* worn = GarageItems::InUse(ShopItemTypes::color))
            paint.color = static_cast<const ShopColor*>(worn)->color;
        Image& picture = *Owner().Find("Paint/Picture")->Get<Image>();
        picture.sprite = item.ModelName();
        picture.color = CarMaterialManager::ContrastingColor(paint.color, static_cast<const ShopDecal&>(item).color);
        if (const BuiltModel* car = BuiltModel::Find(item.parentCar->ModelName()))
            picture.second = CarMaterialManager::ContrastingColor(paint.color, car->accent2);
    }
}

bool ItemsCollectionOne::IsUsed() const
{
    return GarageItems::InUse(target->type) == target;
}

void ItemsCollectionOne::SetSelected(bool value)
{
    isSelected = value;
    UpdateVisual();
}

void ItemsCollectionOne::UpdateVisual()
{
    buyed->SetActive(IsUsed());
    selectedFrame->SetActive(isSelected);
    if (!price)
        return;
    const bool isOwned = target->IsOwned();
    PriceTag::Show(*price, isOwned ? 0 : static_cast<const ShopDecal*>(target)->buyCostCoins(), /*isCrystals*/ false);
    if (isOwned)
        price->icon = "check", price->SetText("");
}

void ItemsCollectionOne::ClickIt()
{
    AudioSystemManager::ClickSound("ui_tab");
    DromvexShopController::ObjectSelected(target);
}

// --------------------------------------------------------------------------------------------------------------- strip
void ItemsCollection::OnEnabled()
{
    DromvexShopController::onSelectObject.Add(this, &ItemsCollection::UpdateStates);
    DromvexShopController::onCarCustomizationChanged.Add(this, &ItemsCollection::UpdateCust);
}

void ItemsCollection::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
    DromvexShopController::onCarCustomizationChanged.RemoveAll(this);
}

void ItemsCollection::PreAnimShow(BoxholdCommands command)
{
    itemName->Owner().SetActive(IsVisibleOnMode(command)); // the name is outside the strip, beside the car's rarity
    // Keep the selection after a visit to the shop: the player might have bought coins for that item.
    const bool isBack = OpensOnTop(std::exchange(lastCommand, command));
    if (IsVisibleOnMode(command))
    {
        if (isBack || IsVisible())
            DromvexShopController::ObjectSelected(DromvexShopController::instance->selectedObject());
        else
            BtnSelectedClick(int(ShopItemTypes::color));
    }
    BoxholdWindowAnimated::PreAnimShow(command);
}

void ItemsCollection::SetTriangle(int type)
{
    AudioSystemManager::ClickSound("ui_tab");
    BtnSelectedClick(type);
}

Object* ItemsCollection::GetItemByIndx(int index) const
{
    const std::size_t place = std::size_t(index);
    return place < listOfItems.size() ? &listOfItems[place]->Owner() : nullptr;
}

void ItemsCollection::SelectItemStatic(const ShopItemObj& item)
{
    if (!instance || (item.type != ShopItemTypes::color && item.type != ShopItemTypes::decal))
        return;
    instance->BtnSelectedClick(int(item.type));
    instance->SelectItem(item);
}

void ItemsCollection::SelectItem(const ShopItemObj& item)
{
    DromvexShopController::ObjectSelected(&item);
}

void ItemsCollection::SelectCat(int type)
{
    constexpr int columns[] = {0, 0, 1, 2, 0, 0, 1, 2, 0, 1, 2, 0}; // indexed by ShopItemTypes
    LogInfo("Select cat ", columns[type]);
}

void ItemsCollection::BtnSelectedClick(int type)
{
    const ShopItemTypes kind{type};
    std::vector<const ShopItemObj*> items;
    if (kind == ShopItemTypes::color || kind == ShopItemTypes::decal)
        items = GarageItems::ListOf(kind);
    if (kind == ShopItemTypes::color)
        std::ranges::stable_sort(items, {}, &ShopItemObj::showInShopIndex);
    SetItems(items);
}

int ItemsCollection::SetItems(const std::vector<const ShopItemObj*>& items)
{
    constexpr float wave = 0.2f; // seconds from the first cell to the last
    strip->StopMovaAnim();       // the previous list might still be scrolling
    for (const Ref<ItemsCollectionOne>& cell : std::exchange(listOfItems, {}))
        cell->Owner().Destroy();
    if (items.empty())
        return -1;
    const ShopItemTypes type = items.front()->type;
    const bool isDecals = type == ShopItemTypes::decal;
    tabs->SetActiveButton(isDecals ? 0 : 1);
    for (const ShopItemObj* item : items)
    {
        Object& cell = Copy(isDecals ? *decalPrefab : *colourPrefab, content.Get());
        listOfItems.emplace_back(cell.Get<ItemsCollectionOne>());
        listOfItems.back()->SetItem(*item);
        cell.Get<UI_AppearAnimation>()->delatTime = wave * float(listOfItems.size() - 1) / float(items.size());
    }
    const ShopItemObj* worn = GarageItems::InUse(type);
    // `worn` is null if the player doesn't own the car: then select what the displayed car has.
    const int index = worn ? worn->index : BoxholdCarController::instance().currentCustomization.GetIndexByType(type);
    const auto chosen = std::ranges::find(items, index, &ShopItemObj::index);
    if (chosen == items.end())
        LogError("Select Item Error");
    else
    {
        SelectItem(**chosen);
        SelectCat(int(type));
    }
    StartRoutine(ScrollTo(int(chosen - items.begin())));
    return index;
}

Routine ItemsCollection::ScrollTo(int place)
{
    constexpr int before = 3; // cells that stay visible to the left of the selected one
    co_yield NextFrame();     // wait for the layout
    strip->SetCount(int(listOfItems.size()));
    strip->SetIndex(float(std::max(0, place - before)));
}

void ItemsCollection::UpdateStates(const ShopItemObj* item)
{
    currentSelectedItem = item;
    UpdateSel();
    if (!item || (item->type != ShopItemTypes::color && item->type != ShopItemTypes::decal))
        return;
    itemName->SetText(item->itemNameTranslated());
    worn->SetActive(GarageItems::InUse(item->type) == item);
    gain->Owner().SetActive(!item->perks.empty());
    gain->SetText(
        Join(GarageItems::PerksOf(*item), "\n<color=#9AA7B5>", Texts::Get("ID_ui_every_decal", "ui"), "</color>"));
}

void ItemsCollection::UpdateSel()
{
    for (const Ref<ItemsCollectionOne>& cell : listOfItems)
        cell->SetSelected(cell->target == currentSelectedItem);
}

void ItemsCollection::UpdateCust()
{
    for (const Ref<ItemsCollectionOne>& cell : listOfItems)
        cell->CheckUsed();
}

// A paint swatch, lighter at the top and darker at the bottom.
class PaintCard : public Shape
{
    void Draw(Painter& paint, const Rect& r) const override
    {
        Shape::Draw(paint, r);
        const float corner = std::round(cut * paint.unit);
        paint.Polygon({{r.x, r.Top() - 0.4f * r.height},
                       {r.Right(), r.Top() - corner},
                       {r.Right() - corner, r.Top()},
                       {r.x, r.Top()}},
                      Color(1, 1, 1, 0.28f));
        paint.Polygon(
            {{r.x, r.y}, {r.Right(), r.y}, {r.Right(), r.y + 0.43f * r.height}, {r.x, r.y + 0.08f * r.height}},
            Color(0, 0, 0, 0.28f));
    }
};
DESCRIBE(PaintCard, Shape);

DESCRIBE(ItemsCollectionOne, Component, buyed, selectedFrame, price, ClickIt);
DESCRIBE(ItemsCollection, BoxholdWindowAnimated, tabs, strip, content, colourPrefab, decalPrefab, itemName, gain, worn,
         SetTriangle);

#include "older/ShopGUI_Item.h"

#include "engine/interface/Image.h"
#include "engine/interface/ItemTile.h"
#include "garage/GarageItems.h"
#include "older/Gui.h"
#include "profile/ShopItemObj.h"

void ShopGUI_Item::SetLibraryItem(const ShopItemObj& newItem)
{
    item = &newItem;
    Owner().SetName(item->ModelName());
    Rebuild();
}

int ShopGUI_Item::index() const
{
    return item ? item->index : -1;
}

void ShopGUI_Item::Rebuild()
{
    if (!item)
        return;
    const auto* color = dynamic_cast<const ShopColor*>(item);
    GarageItems::ShowOnTile(*item, *tile, /*hasPicture*/ !color);
    tile->selectedMark->SetActive(isDressed);
    paint->Owner().SetActive(color);
    if (color)
    {
        paint->color = color->color;
        tile->inUseMark->SetActive(IsUsed());
    }
    Gui()->checkAlert();
}

bool ShopGUI_Item::IsUsed() const
{
    return item && GarageItems::InUse(item->type) == item;
}

void ShopGUI_Item::Select(bool isSelect)
{
    if (isSelect != std::exchange(isDressed, isSelect))
        Rebuild();
}

void ShopGUI_Item::ClickIt()
{
    controller->ShopItemClicked(index(), item->type);
    controller->SetShopScroller();
}

DESCRIBE(ShopGUI_Item, Component, tile, paint, ClickIt);

#include "garage/SelectCategoryBtn.h"

#include "app/AudioSystemManager.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "garage/ClickCommands.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageItems.h"
#include "garage/UI_InventarPanel.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

using namespace BoxholdUI;
using Boxhold::DromvexShopController;

const ShopItemObj* SelectCategoryBtn::currentItem() const
{
    const bool isPaint = itemType == ShopItemTypes::decal || itemType == ShopItemTypes::color; // these have no slot
    return isPaint ? nullptr : GarageItems::InUse(itemType);
}

void SelectCategoryBtn::OnEnabled()
{
    DromvexShopController::onSelectObject.Add(this, &SelectCategoryBtn::UpdateVisual);
    Owner().Find("Title")->Get<Text>()->SetText(GarageItems::GetTitle(itemType));
    SetItem();
}

void SelectCategoryBtn::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
    SetSelected(false);
}

// All buttons share these lines: the next selected button draws them again.
void SelectCategoryBtn::SetSelected(bool isSel)
{
    if (std::exchange(isSelected, isSel) && !isSel)
        for (const Ref<Object>& line : {horisontalLine, verticalLine, end})
            if (line)
                line->SetActive(false);
}

void SelectCategoryBtn::SetItem()
{
    const ShopItemObj *item = currentItem(), *lookedAt = ClickCommands::selectedObj();
    if (!item)
        return;
    SetSelected(lookedAt && lookedAt->type == itemType);
    Owner().Get<Accent>()->color = item->rarityColor();
    Owner().Find("Picture")->Get<Image>()->sprite = GarageItems::PictureOf(*item);
    Owner().Get<Button>()->interactable = !isSelected; // TabFace draws a disabled button as the open tab
    const int news = PlayerScript::playerScript().inventory().GetAlertsForType(itemType);
    Object& badge = *Owner().Find("Badge");
    badge.SetActive(news > 0);
    badge.Get<Text>()->SetText(Join(news));
}

void SelectCategoryBtn::ClickIt()
{
    const ShopItemObj* item = currentItem();
    if (isSelected || !item)
        return;
    AudioSystemManager::ClickSound("ui_tab");
    DromvexShopController::ObjectSelected(item);
    parentPanel->Build();
}

void SelectCategoryBtn::OnLateFrame()
{
    if (isSelected && targetPoint && watchCamera)
        UpdateLines();
}

// The line starts horizontally if the item is far to the side, otherwise vertically.
void SelectCategoryBtn::UpdateLines()
{
    const Rectangle &own = Rectangle::Of(Owner()), &root = Rectangle::Of(*screenRootSize);
    const float unit = root.PixelsPerUnit();
    const Vector2 corner(root.Pixels().x, root.Pixels().y);
    const Vector2 from = (Vector2(own.Pixels().Middle().x, own.Pixels().y) - corner) / unit,
                  to = (Vector2(watchCamera->ToScreen(targetPoint->Position())) - corner) / unit;
    const bool isFar = std::abs(from.x - to.x) > own.Width() / 2;
    const Vector2 bend = isFar ? Vector2(to.x, from.y) : Vector2(from.x, to.y);
    DrawLine(isFar ? *horisontalLine : *verticalLine, from, bend);
    DrawLine(isFar ? *verticalLine : *horisontalLine, bend, to);
    DrawLine(*end, to - Vector2(8), to + Vector2(8));
}

void SelectCategoryBtn::DrawLine(Object& shape, Vector2 from, Vector2 to)
{
    constexpr float thick = 3; // units
    shape.SetActive(true);
    Rectangle& line = Rectangle::Of(shape);
    const Vector2 low = glm::min(from, to), size = glm::max(glm::abs(to - from), Vector2(thick));
    line.SetAnchors({0, 0});
    line.SetPivot({0, 0});
    line.SetSizeDelta(size);
    line.SetAnchoredPosition(low);
}

DESCRIBE(SelectCategoryBtn, Component, itemType, parentPanel, watchCamera, targetPoint, screenRootSize, horisontalLine,
         verticalLine, end, ClickIt);

#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemTypes.h"

class Camera;
class ShopItemObj;

namespace BoxholdUI
{
class UI_InventarPanel;

// Button for an item slot, showing the equipped item. While the button is selected, a line connects it with the item on
// or beside the car.
class SelectCategoryBtn : public Component
{
public:
    ShopItemTypes itemType = ShopItemTypes::frontGear;
    const ShopItemObj* currentItem() const;
    void ClickIt();
    void UpdateVisual(const ShopItemObj*) { SetItem(); }
    void SetItem();
    // Coordinates in units, from the lower left corner of the line's parent.
    static void DrawLine(Object& line, Vector2 from, Vector2 to);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void SetSelected(bool isSel);
    void UpdateLines();
    Ref<UI_InventarPanel> parentPanel;
    Ref<Camera> watchCamera;
    Ref<Object> targetPoint;    // position of the item
    Ref<Object> screenRootSize; // parent of the lines and of the marker at their end
    Ref<Object> horisontalLine, verticalLine, end;
    bool isSelected = false;
};
}

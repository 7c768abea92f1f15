#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemTypes.h"

class Camera;
class ShopItemObj;

namespace BoxholdUI
{
class UI_InventarPanel;

// A place on the car with what the car wears there. The open one has a line to that place, which follows the camera.
class SelectCategoryBtn : public Component
{
public:
    ShopItemTypes itemType = ShopItemTypes::frontGear;
    const ShopItemObj* currentItem() const;
    void ClickIt();
    void UpdateVisual(const ShopItemObj*) { SetItem(); }
    void SetItem();
    static void DrawLine(Object& line, Vector2 from, Vector2 to); // units from the lower left corner of what it lies on

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void SetSelected(bool isSel);
    void UpdateLines();
    Ref<UI_InventarPanel> parentPanel;
    Ref<Camera> watchCamera;
    Ref<Object> targetPoint;    // on the car
    Ref<Object> screenRootSize; // the lines and the plate at their end lie on it
    Ref<Object> horisontalLine, verticalLine, end;
    bool isSelected = false;
};
}

#include "spare/ShowroomPieces.h"

#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Rectangle.h"
#include "engine/physics/Body.h"
#include "garage/DromvexShopController.h"
#include "profile/ShopItemObj.h"

void CarShopAnim::OnFrame()
{
    constexpr float speed = 30; // m/s
    const Vector3 way = GoToPos - Owner().Position();
    const float left = Length(way), step = speed * Clock::FrameTime();
    if (left > step)
        return Owner().SetPosition(Owner().Position() + way / left * step);
    Owner().SetPosition(GoToPos);
    if (Body* body = Owner().Get<Body>())
    {
        body->SetVelocity({0, 0, 0});
        body->SetFrozen(Body::MoveX | Body::MoveZ | Body::TurnY);
    }
    Owner().Destroy(*this);
}

void LookAtObjectShop::OnFrame()
{
    if (const Vector3 way = target->Position() - Owner().Position(); Length(way) > 0)
        Owner().SetRotation(LookAlong(way));
}

void UI_ShowOnWeapon::OnEnabled()
{
    Boxhold::DromvexShopController::onSelectObject.Add(this, &UI_ShowOnWeapon::Check);
}

void UI_ShowOnWeapon::OnDisabled()
{
    Boxhold::DromvexShopController::onSelectObject.RemoveAll(this);
}

void UI_ShowOnWeapon::Check(const ShopItemObj* item)
{
    target->SetActive((item && IsPowerUp(item->type)) == isShowOnPowerUp);
}

void SelectCategoryRootScroller::OnFrame()
{
    const float share = targetCamera->ToPart(lookPos->Position()).x;
    Rectangle::Of(Owner()).SetAnchoredPosition({share * Rectangle::Of(*screenSizeRectTransform).Width(), 0});
}

DESCRIBE(CarShopAnim, Component, GoToPos);
DESCRIBE(LookAtObjectShop, Component, target);
DESCRIBE(UI_ShowOnWeapon, Component, isShowOnPowerUp, target);
DESCRIBE(SelectCategoryRootScroller, Component, targetCamera, screenSizeRectTransform, lookPos);

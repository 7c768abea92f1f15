#include "older/AirGUIController.h"

#include "engine/drawing/Camera.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "garage/CameraShopRotator.h"
#include "garage/GarageItems.h"
#include "garage/SelectCategoryBtn.h"
#include "older/Gui.h"
#include "profile/ShopItemObj.h"

void AirGUIController::UpdateIcon()
{
    const ShopItemObj* item = GarageItems::InUse(type);
    const bool isPaint = item && item->type == ShopItemTypes::color;
    sizedText->SetText(GarageItems::GetTitle(type));
    icon->sprite = isPaint                         ? "colour"
                   : item                          ? GarageItems::PictureOf(*item)
                   : type == ShopItemTypes::wheels ? Gui()->disabledWheelsSprite
                                                   : GarageItems::IconOf(type);
    icon->color = icon->second = isPaint ? static_cast<const ShopColor*>(item)->color : Color(1, 1, 1, 1);
    if (!isPaint)
        icon->second.a = 0; // keeps the image's own colours
    if (!item)
        button->interactable = false;
}

void AirGUIController::SetChosen(bool isChosen)
{
    button->interactable = !isChosen && GarageItems::InUse(type);
    iconBackSide->color = isChosen ? Color::Hex(0xFF8A1F) : Color::Hex(0x8494B5);
    for (const Ref<Object>& line : lines)
        line->SetActive(isChosen);
}

void AirGUIController::ClickIt()
{
    constexpr int settled = 3; // frames to wait in views that the player can rotate
    CameraShopRotator& rig = *ShopController::instance()->cameraRotator;
    Gui()->SelectShopItemCategory(type);
    rig.RotateTo(int(type), /*isShiftOnly*/ false, rig.targetPreset.isCanRotate ? settled : 0);
}

const Object* AirGUIController::Target() const
{
    if (type == ShopItemTypes::backGear) // shares its button with the wheels
        return targetTransforms[0].Get();
    if (type == ShopItemTypes::wheels)
        return targetTransforms[1].Get();
    const auto distance = [this](const Ref<Object>& place)
    { return Length(place->Position() - mainCamera->Owner().Position()); };
    const auto nearest = std::ranges::min_element(targetTransforms, {}, distance);
    return nearest == targetTransforms.end() ? nullptr : nearest->Get();
}

AirGUIController::Path AirGUIController::PathTo(Vector2 place, Vector2 button, float radius, bool isDefaultHorisontal)
{
    const Vector2 way = button - place, far = glm::abs(way);
    const Vector2 edge = button - Vector2(std::copysign(radius, way.x), std::copysign(radius, way.y));
    if (Length(way) < radius)
        return {place, place, place, place}; // the point is behind the button
    if (isDefaultHorisontal ? far.x > radius : far.y < radius)
        return {place, {place.x, button.y}, {edge.x, button.y}, {edge.x, button.y}};
    const float climb = std::abs(edge.y - place.y);
    if (far.x >= climb / 2)
        return {place, {button.x, place.y}, {button.x, edge.y}, {button.x, edge.y}};
    const float half = (place.y + edge.y) / 2;
    return {place, {place.x, half}, {button.x, half}, {button.x, edge.y}};
}

void AirGUIController::OnLateFrame()
{
    const Object* target = mainCamera ? Target() : nullptr;
    if (!target || !lines[0]->IsSwitchedOn())
        return;
    const Rectangle& own = Rectangle::Of(Owner());
    const Vector2 corner(own.Pixels().x, own.Pixels().y),
        place = (Vector2(mainCamera->ToScreen(target->Position())) - corner) / own.PixelsPerUnit();
    const Path path = PathTo(place, own.Size() / 2.f, own.Width() / 2, isDefaultHorisontal);
    for (std::size_t i = 0; i < lines.size(); ++i)
        BoxholdUI::SelectCategoryBtn::DrawLine(*lines[i], path[i], path[i + 1]);
}

void AirGUIControllerInstaller::OnStarted()
{
    const ShopController& garage = *ShopController::instance();
    AirGUIController& button = *Owner().Get<AirGUIController>();
    button.mainCamera = garage.cameraRotator->cam;
    for (const int place : targets)
        button.targetTransforms.push_back(garage.airGUIanchors.at(std::size_t(place)));
}

DESCRIBE(AirGUIController, Component, type, button, iconBackSide, icon, sizedText, lines, isDefaultHorisontal, ClickIt);
DESCRIBE(AirGUIControllerInstaller, Component, targets);

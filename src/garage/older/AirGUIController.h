#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemTypes.h"
#include <array>

class Button;
class Camera;
class Image;
class Rectangle;
class Shape;
class Text;

// A round button that floats beside the part of the car it stands for, and shows what the car wears there. While that
// kind is looked at, a thin line leads from the button to the part.
class AirGUIController : public Component
{
public:
    ShopItemTypes type = ShopItemTypes::error;
    std::vector<Ref<Object>> targetTransforms; // places on the car
    Ref<Camera> mainCamera;
    Ref<Button> button; // off while its kind is looked at
    void UpdateIcon();
    void ClickIt();

private:
    static constexpr float kLineWidth = 4;
    void OnLateFrame() override;
    const Object* Anchor() const;
    void DrawLines(Vector2 from, Vector2 to);
    Ref<Image> icon;
    Ref<Shape> iconBackSide;
    Ref<Text> sizedText;
    Ref<Object> arroOn;
    std::array<Ref<Rectangle>, 3> lines;
    bool isDefaultHorisontal = true; // the line arrives from the side
};

// Gives the button beside it the camera, and its places on the car.
class AirGUIControllerInstaller : public Component
{
    void OnStarted() override;
    std::vector<int> targets; // among ShopController::airGUIanchors
};

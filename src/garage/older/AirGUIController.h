#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemTypes.h"
#include <array>

class Button;
class Camera;
class Image;
class Ring;
class Text;

// A round button that floats beside the part of the car that it stands for, and shows what the car wears there. While
// that kind is looked at, a thin line leads from the part to the button.
class AirGUIController : public Component
{
public:
    ShopItemTypes type = ShopItemTypes::error;
    std::vector<Ref<Object>> targetTransforms; // places on the car
    Ref<Camera> mainCamera;
    void UpdateIcon();
    void ClickIt();
    void SetChosen(bool isChosen); // then it can't be pressed

    // From the place on the car to the edge of the button, by right angles; the last corners may be the same.
    using Path = std::array<Vector2, 4>;
    static Path PathTo(Vector2 place, Vector2 button, float radius, bool isDefaultHorisontal);

private:
    void OnLateFrame() override;
    const Object* Target() const;
    Ref<Button> button;
    Ref<Ring> iconBackSide;
    Ref<Image> icon;
    Ref<Text> sizedText;              // the kind's name
    std::array<Ref<Object>, 3> lines; // below the button, and counted from its corner
    bool isDefaultHorisontal = true;  // where there is room, the line arrives from the side
};

// Gives the button beside it the camera, and its places on the car.
class AirGUIControllerInstaller : public Component
{
    void OnStarted() override;
    std::vector<int> targets; // among those of the garage
};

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

// A round button that floats beside a part of the car and shows the item equipped there. While that item type is
// selected, a thin line connects the part and the button.
class AirGUIController : public Component
{
public:
    ShopItemTypes type = ShopItemTypes::error;
    std::vector<Ref<Object>> targetTransforms; // slots on the car
    Ref<Camera> mainCamera;
    void UpdateIcon();
    void ClickIt();
    void SetChosen(bool isChosen); // a chosen button can't be pressed

    // Right-angled path from a slot on the car to the edge of the button. The last corners may be equal.
    using Path = std::array<Vector2, 4>;
    static Path PathTo(Vector2 place, Vector2 button, float radius, bool isDefaultHorisontal);

private:
    void OnLateFrame() override;
    const Object* Target() const;
    Ref<Button> button;
    Ref<Ring> iconBackSide;
    Ref<Image> icon;
    Ref<Text> sizedText;              // name of the item type
    std::array<Ref<Object>, 3> lines; // children of the button, placed from its lower left corner
    bool isDefaultHorisontal = true;  // if there is room, the line arrives from the side
};

// Gives the button on the same object its camera and its slots on the car.
class AirGUIControllerInstaller : public Component
{
    void OnStarted() override;
    std::vector<int> targets; // indices into ShopController::airGUIanchors
};

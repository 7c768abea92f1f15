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

// A round button beside the car that shows the equipped item of one type. While that type is selected, a thin line
// connects the button with the item's place on the car.
class AirGUIController : public Component
{
public:
    ShopItemTypes type = ShopItemTypes::error;
    std::vector<Ref<Object>> targetTransforms;
    Ref<Camera> mainCamera;
    void UpdateIcon();
    void ClickIt();
    void SetChosen(bool isChosen); // a chosen button can't be pressed

    // Corners of a right-angled line from a point on the car to the edge of the button, in units. The last two can be
    // equal.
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
    bool isDefaultHorisontal = true;  // if there is room, the line reaches the button from the side
};

// Gives the button on the same object its camera and its points on the car.
class AirGUIControllerInstaller : public Component
{
    void OnStarted() override;
    std::vector<int> targets; // indices into ShopController::airGUIanchors
};

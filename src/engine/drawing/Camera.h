#pragma once
#include "engine/core/Component.h"

enum class CameraClear : std::uint8_t
{
    Background, // clears color and depth
    Depth,      // clears the depth only: draws on top of earlier cameras
    Nothing
};

// Renders the world from its object's position, looking along the object's forward direction.
class Camera : public Component
{
public:
    int order = 0;              // cameras with lower values draw first
    std::uint32_t layers = ~0u; // layers that it shows; in data: layers=[ground cars]
    Vector4 part{0, 0, 1, 1};   // viewport as fractions of the screen: left, bottom, width, height
    CameraClear clear = CameraClear::Background;
    Color background{0, 0, 0, 0}; // transparent: the theme's background
    float fieldOfView = 47;       // vertical, in degrees
    bool flat = false;            // orthographic
    float size = 5;               // orthographic cameras: half the visible height in metres
    float near = 0.5f, far = 200;
    float fogScale = 1;  // factor for the distance of the theme's fog
    bool smooth = false; // for calm scenes: on fast machines, draws at high quality even if medium is set

    static const std::vector<Camera*>& All(); // enabled cameras in drawing order
    static Camera* First();                   // null if no camera is enabled

    Rect Pixels() const;                // viewport, from the lower left corner of the screen
    Rect PixelsOf(Vector2 whole) const; // viewport on an image of another size
    Matrix4 ToCamera() const;           // world to camera space, without the object's scale
    Matrix4 Projection() const;
    // Returns pixels from the lower left corner of the screen, and metres in front of the camera (negative behind it).
    Vector3 ToScreen(Vector3 place) const;
    Vector3 ToPart(Vector3 place) const; // like ToScreen, but x and y go from 0 to 1 across the viewport
    void RayThrough(Vector2 pixel, Vector3& from, Vector3& direction) const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

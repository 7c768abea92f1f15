#pragma once
#include "engine/core/Component.h"

enum class CameraClear : std::uint8_t
{
    Background, // a picture of its own
    Depth,      // over what is there, and nothing of that covers it
    Nothing
};

// Shows the world from its object's place, along its forward direction. Several draw one after another.
class Camera : public Component
{
public:
    int order = 0;              // lower ones draw first
    std::uint32_t layers = ~0u; // that it shows; in data layers=[ground cars]
    Vector4 part{0, 0, 1, 1};   // of the screen: left, bottom, width, height
    CameraClear clear = CameraClear::Background;
    Color background{0, 0, 0, 0}; // clear: the place's own
    float fieldOfView = 47;       // degrees, from the lower to the upper edge
    bool flat = false;            // no perspective: far things are as large as near ones
    float size = 5;               // half the height that a flat one shows, in metres
    float near = 0.5f, far = 200;
    bool smooth = false; // edges, at medium quality too, if the machine keeps up: for calm pictures

    static const std::vector<Camera*>& All(); // that draw, in their order
    static Camera* First();                   // none: nothing of the world is drawn

    Rect Pixels() const;                // its part of the screen, from the lower left corner
    Rect PixelsOf(Vector2 whole) const; // the same of a picture with another size
    Matrix4 ToCamera() const;           // from the world, without any scale of its object
    Matrix4 Projection() const;
    // Pixels from the lower left corner of the screen, and how many metres in front of the camera; below 0: behind it.
    Vector3 ToScreen(Vector3 place) const;
    Vector3 ToPart(Vector3 place) const; // the same, with 0 to 1 across its part
    // Where a line into the world begins, and where it goes, that seems to lie under one pixel.
    void Through(Vector2 pixel, Vector3& from, Vector3& direction) const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

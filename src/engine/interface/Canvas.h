#pragma once
#include "engine/core/Component.h"

class Camera;

enum class CanvasSpace : uint8_t
{
    World,  // in the scene; the object's scale converts reference units to metres
    Camera, // on top of its camera's image, but covered by later cameras
    Over    // on top of the finished frame
};

// Root of a tree of interface elements. While this component is off, the tree can't be seen or touched, but its
// components keep running. A canvas within another canvas can hide its own part of the tree in the same way; its
// `space`, `camera` and `order` have no effect.
class Canvas : public Component
{
public:
    CanvasSpace space = CanvasSpace::Over;
    // If null, a World canvas is shown by all cameras that see its layer, and a Camera canvas behaves like Over.
    Ref<Camera> camera;
    int order = 0; // higher values are on top, among canvases with the same space and camera

    // Size of the screen in reference units: at least 1920 x 1080, more on wide or tall screens. Object::Position() of
    // elements on the screen uses the same units, from the lower left corner, unless a parent of the canvas was moved.
    static Vector2 ScreenSize();
    static float PixelsPerUnit();
    static Vector2 ToUnits(Vector2 pixels) { return pixels / PixelsPerUnit(); }
    static Vector2 ToPixels(Vector2 units) { return units * PixelsPerUnit(); }
};

// While this component is off, its object and everything below it can't be touched.
class Raycaster : public Component
{
};

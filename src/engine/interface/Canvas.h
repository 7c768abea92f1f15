#pragma once
#include "engine/core/Component.h"

class Camera;

enum class CanvasSpace : uint8_t
{
    World,  // in the scene; the object's scale converts reference units to metres
    Camera, // on top of its camera's image, but covered by later cameras
    Over    // on top of the finished frame
};

// The root of a part of the interface. Switched off, it can't be seen or touched, but its components keep running.
// Canvases inside other canvases do the same for their part.
class Canvas : public Component
{
public:
    CanvasSpace space = CanvasSpace::Over;
    Ref<Camera> camera; // null: World is shown by all cameras that see its layer, and Camera is the same as Over
    int order = 0;      // higher values are on top, among canvases with the same space and camera

    // Size of the screen in reference units: at least 1920 x 1080, more on wide or tall screens. Object::Position()
    // uses the same units for everything on the screen, from the lower left corner.
    static Vector2 ScreenSize();
    static float PixelsPerUnit();
    static Vector2 ToUnits(Vector2 pixels) { return pixels / PixelsPerUnit(); }
    static Vector2 ToPixels(Vector2 units) { return units * PixelsPerUnit(); }
};

// On the object of a canvas: while it is switched off, nothing on the canvas can be touched.
class Raycaster : public Component
{
};

// On the object of an orthographic camera: makes it see the interface's coordinates, so that ToScreen works for them.
class InterfaceCamera : public Component
{
    void OnCreated() override { Fit(); }
    void OnLateFrame() override { Fit(); }
    void Fit();
};

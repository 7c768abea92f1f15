#pragma once
#include "engine/core/Component.h"

class Camera;

enum class CanvasSpace : uint8_t
{
    World,  // in the scene; the object's scale makes reference units metres
    Camera, // on the screen, with the picture of its camera: what later cameras draw covers it
    Over    // over the finished picture
};

// The root of a part of the interface. Switched off, it is neither drawn nor touched, while everything in it goes on.
// Canvases inside canvases are such switches too.
class Canvas : public Component
{
public:
    CanvasSpace space = CanvasSpace::Over;
    Ref<Camera> camera; // of the first two spaces; none: every camera that sees its layer, or over the picture
    int order = 0;      // higher ones cover lower ones

    // The screen in reference units: at least 1920 x 1080, more on long and on high ones. Object::Position() of
    // everything on it counts in them too, from the lower left corner.
    static Vector2 ScreenSize();
    static float PixelsPerUnit();
    static Vector2 ToUnits(Vector2 pixels) { return pixels / PixelsPerUnit(); }
    static Vector2 ToPixels(Vector2 units) { return units * PixelsPerUnit(); }
};

// Beside a canvas: switched off, nothing in it can be touched.
class Raycaster : public Component
{
};

// Beside a flat camera: makes it see the interface's own space, so that its ToScreen answers for everything on a
// canvas.
class InterfaceCamera : public Component
{
    void OnCreated() override { Fit(); }
    void OnLateFrame() override { Fit(); }
    void Fit();
};

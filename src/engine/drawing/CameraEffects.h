#pragma once
// What changes a camera's whole picture. Each sits on the camera's object and can be switched off.
#include "engine/core/Component.h"

class Camera;

// Recolors the picture by another one, data/pictures/colors/NAME.png: 16 squares of 16 x 16 colors side by side.
// Red grows to the right, green downward, blue from square to square.
class ColorGrading : public Component
{
public:
    std::string picture;
    float blend = 0;  // 0: the place's own colors, 1: only the picture's
    std::string over; // another picture that takes its place meanwhile: the game stands still
    float overBlend = 0;
    void SetBlend(float share) { blend = share; }
};

// Beside a ColorGrading: what is on these layers keeps its colors.
class ColorMask : public Component
{
public:
    Ref<Camera> camera;       // of a template that brings its own for them; it draws no picture
    std::uint32_t layers = 0; // layers=[cars]

private:
    void OnStarted() override;
};

// The camera's picture out of focus. While it is fully blurred the world behind it is drawn only now and then.
class ScreenBlur : public Component
{
public:
    float blend = 0; // 0 sharp, 1 blurred
    void SetBlend(float share) { blend = share; }

private:
    friend class Drawing;
    double taken = -1; // when, on the unscaled clock
};

// Darkens the picture toward its edges, on top of what the place does.
class DarkEdge : public Component
{
public:
    float power = 0.5f; // 0 to 6
};

// A polished floor: what moves on it is seen in it, upside down.
class FloorShine : public Component
{
public:
    float power = 0.25f; // 0 to 1
};

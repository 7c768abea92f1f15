#pragma once
// Effects on a camera's image. Each is a component of the camera's object.
#include "engine/core/Component.h"

class Camera;

// Recolors the image with the lookup table data/pictures/colors/NAME.png: 16 squares of 16 x 16 colors side by side.
// Red increases to the right, green downward, blue from square to square.
class ColorGrading : public Component
{
public:
    std::string picture;
    float blend = 0;  // how strongly the lookup table is applied, after the theme's grading: 0 to 1
    std::string over; // lookup table that replaces `picture` while overBlend > 0, for example during a pause
    float overBlend = 0;
};

// Excludes layers from the ColorGrading of the same camera, but not from its `over`.
class ColorMask : public Component
{
public:
    // Can be null. This effect doesn't need a second camera, so it switches the camera off.
    Ref<Camera> camera;
    std::uint32_t layers = 0; // in data: layers=[cars]

private:
    void OnStarted() override;
};

// Blurs the image. While it is fully blurred, the world is only redrawn every half second.
class ScreenBlur : public Component
{
public:
    float blend = 0; // 0 sharp, 1 blurred

private:
    friend class Drawing;
    double taken = -1; // unscaled time of the current blurred copy
};

// Darkens the image toward its edges, in addition to the theme's vignette.
class DarkEdge : public Component
{
public:
    float power = 0.5f; // 0 to 6
};

// Reflects models in the ground, like a polished floor. Has no effect at low quality.
class FloorShine : public Component
{
public:
    float power = 0.25f; // 0 to 1
};

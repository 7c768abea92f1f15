#pragma once
// What changes a camera's whole picture. Each sits on the camera's object and can be switched off.
#include "engine/core/Component.h"

class Camera;
class GlTexture;

// Recolors the picture by another one: 16 x 16 x 16 colors side by side, red to the right, green downward, blue from
// square to square. data/pictures/luts/NAME.png
class ColorGrading : public Component
{
public:
    std::string picture;
    float blend = 0; // 0: the place's own colors, 1: only the picture's
    void SetBlend(float share) { blend = share; }

private:
    friend class Drawing;
    const GlTexture* Find() const;
};

// Beside a ColorGrading: what is on these layers keeps its colors.
class ColorMask : public Component
{
public:
    Ref<Camera> camera; // shows only what is masked, and draws no picture of its own
    std::uint32_t layers = 0;
};

// The picture of this camera, out of focus. Once it is fully blurred it stands still, and costs nothing more.
class ScreenBlur : public Component
{
public:
    float blend = 0; // 0 sharp, 1 blurred
    void SetBlend(float share) { blend = share; }
};

// Darker toward the edges.
class DarkEdge : public Component
{
public:
    float power = 0.5f; // on top of the place's own; 0 to 6
};

#pragma once
// Light, fog and color grading of a place.
#include "engine/maths/Maths.h"

inline Vector3 Rgb(const Color& color)
{
    return {color.r, color.g, color.b};
}

struct Grading // steps of color grading, in this order
{
    float contrast = 1, pivot = 0.5f; // brightness at the pivot doesn't change
    float saturation = 1;
    Vector3 shadows{0, 0, 0}; // added to dark colors
    Vector3 lights{1, 1, 1};  // multiplied with bright colors
    float edge = 0;           // vignette: how much darker the corners of the image are

    Vector3 Apply(Vector3 color) const; // without the vignette
};

struct Theme
{
    Vector3 toSun = {-0.49f, 0.68f, -0.54f};
    Vector3 sun{1, 0.93f, 0.78f}; // colors times intensity
    Vector3 sky{0.4f, 0.43f, 0.53f};
    Vector3 ground{0.46f, 0.34f, 0.24f}; // light reflected from below
    float ownLight = 0.06f; // extra light for models, but not for levels, so that cars stand out in dark worlds
    Color fog{0.96f, 0.82f, 0.64f};
    float fogFrom = 30, fogTo = 92; // metres from the camera
    float glow = 0.45f;             // visible fraction of the light of lamps
    Color background{0.96f, 0.82f, 0.64f};
    Color dust{1, 1, 1}; // tint of dust and smoke
    Grading grading;

    Vector3 ShadowTint() const; // color that multiplies flat ground in shadow
};

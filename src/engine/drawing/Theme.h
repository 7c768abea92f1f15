#pragma once
// The light, the air and the mood of a place.
#include "engine/maths/Maths.h"

struct Grading // of the finished colors, in this order
{
    float contrast = 1, pivot = 0.5f; // colors at the pivot stay
    float saturation = 1;
    Vector3 shadows{0, 0, 0}; // added to what is dark
    Vector3 lights{1, 1, 1};  // multiplies what is bright
    float edge = 0;           // how much darker the corners of the picture are

    Vector3 Apply(Vector3 color) const; // without the edge
};

struct Theme
{
    Vector3 toSun = {-0.49f, 0.68f, -0.54f};
    Vector3 sun{1, 0.93f, 0.78f}; // colors times their power
    Vector3 sky{0.4f, 0.43f, 0.53f};
    Vector3 ground{0.46f, 0.34f, 0.24f}; // thrown back from below
    float ownLight = 0.06f;              // lifts what moves out of dark worlds
    Color fog{0.96f, 0.82f, 0.64f};
    float fogFrom = 30, fogTo = 92; // metres from the camera
    float glow = 0.45f;             // share of the light of lamps that is seen: all of it at night
    Color background{0.96f, 0.82f, 0.64f};
    Color dust{1, 1, 1}; // what clouds that do not burn are dipped in: darker at night
    Grading grading;

    Vector3 ShadowTint() const; // what a shadow multiplies flat ground with
};

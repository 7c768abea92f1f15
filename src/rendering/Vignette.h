#pragma once
#include "engine/core/Component.h"

class DarkEdge;
class Model;

// Darkens a camera's picture toward its edges.
class Vignette : public Component
{
public:
    float VignettePower = 0.5f; // 0 to 6

private:
    void OnFrame() override;
    void OnDisabled() override;
    Ref<DarkEdge> edge;
};

// Beside a vignette: closes in for a moment when the player's car is hurt, the more the harder.
class HurtVignette : public Component
{
public:
    float strongest = 2.4f; // power, at half of the car's health lost at once
    float steady = 0.35f;   // seconds that it stays: a gun hits five times in one, and the picture must not flicker
    float fade = 0.7f;      // seconds
    float calm = 0;         // power while nothing hurts

private:
    void OnFrame() override;
    float health = -1, power = 0, rest = 0;
};

// Makes the flat model beside it as wide as the picture of a camera that shows 10 m from top to bottom, once.
class FullScreenSprite : public Component // placed by nobody
{
public:
    Ref<Model> sr; // none until the size has been set

private:
    void OnEnabled() override;
};

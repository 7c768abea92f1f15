#pragma once
#include "engine/interface/Graphic.h"
#include "hud/PursuitDelay.h"

class CarScript;

// Arrow for a car, on the map or, if the car is out of view, at the screen edge. Points up unless it is rotated.
class MapArrow : public Graphic
{
public:
    Color color;
    Color rim = Color::Hex(0x0E121B);
    void Draw(Painter& paint, const Rect& r) const override;
};

// Diamond that marks the treasure, or the car that carries it.
class MapDiamond : public Graphic
{
public:
    Color color = Color::Hex(0xA04DFF);
    void Draw(Painter& paint, const Rect& r) const override;
};

// Map marker, created as a child of the object that it follows. Destroyed with that object.
class MinimapTokenScript : public PursuitDelay
{
public:
    static void Add(CarScript& car, bool isMe);
    static void Remove(CarScript& car);

    void BuffHunt(bool tokens); // tokens: the car carries the treasure
    Ref<Graphic> token, huntToken, huntTokenCristal;
    bool covers = false; // drawn on top of the other markers

private:
    void OnStarted() override;
    void OnLateFrame() override;
};

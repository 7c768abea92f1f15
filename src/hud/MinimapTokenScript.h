#pragma once
#include "engine/interface/Graphic.h"
#include "hud/PursuitDelay.h"

class CarScript;

class MapArrow : public Graphic // points upward
{
public:
    Color color;
    Color rim = Color::Hex(0x0E121B);
    void Draw(Painter& paint, const Rect& r) const override;
};

class MapDiamond : public Graphic // a treasure, or under the arrow of whoever has it
{
public:
    Color color = Color::Hex(0xA04DFF);
    void Draw(Painter& paint, const Rect& r) const override;
};

// Whatever it hangs on is shown on the map, and turns there with it. It ends with that thing.
class MinimapTokenScript : public PursuitDelay
{
public:
    static void Add(CarScript& car, bool isMe);
    static void Remove(CarScript& car);

    void BuffHunt(bool tokens); // it carries the treasure
    Ref<Graphic> token, huntToken, huntTokenCristal;
    bool covers = false; // lies on all others

private:
    void OnStarted() override;
    void OnLateFrame() override;
};

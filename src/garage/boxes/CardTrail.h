#pragma once
#include "engine/interface/Graphic.h"
#include <optional>

class Rectangle;

// The light that a card draws behind it while it flies in.
class CardTrail : public Graphic
{
public:
    void Begin(const Color& rarity); // the card is about to start
    void End();
    void Draw(Painter& paint, const Rect& r) const override;

private:
    Routine Follow();
    Ref<Rectangle> card;
    float lag = 0.3f; // seconds that its end is behind the card
    Color color;
    std::optional<Vector2> end; // pixels; none until the card lies where it starts
    RoutineHandle follow;
};

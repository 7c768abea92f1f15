#pragma once
#include "engine/interface/Graphic.h"
#include <optional>

class Rectangle;

// The trail of light behind a card that flies in.
class CardTrail : public Graphic
{
public:
    void Begin(const Color& rarity); // call it in the frame in which the card starts to fly
    void End();
    void Draw(Painter& paint, const Rect& r) const override;

private:
    Routine Follow();
    Ref<Rectangle> card;
    float lag = 0.3f; // seconds by which the tail lags behind the card
    Color color;
    std::optional<Vector2> end; // tail, in pixels; empty until the card is at its start position
    RoutineHandle follow;
};

#include "garage/boxes/CardTrail.h"

#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/interface/Rectangle.h"

void CardTrail::Begin(const Color& rarity)
{
    End();
    color = rarity;
    follow = StartRoutine(Follow());
}

void CardTrail::End()
{
    follow.Stop();
    end.reset();
}

Routine CardTrail::Follow()
{
    co_yield EndOfFrame(); // until then, the card is still where its previous flight ended
    end = card->Middle();
    for (;;)
    {
        co_yield EndOfFrame();
        end = Lerp(card->Middle(), *end, std::exp(-Clock::FrameTime() / lag));
    }
}

void CardTrail::Draw(Painter& paint, const Rect&) const
{
    const Vector2 from = card->Middle(), head = Lerp(from, end.value_or(from), 0.25f);
    const Vector2 way = head - end.value_or(from);
    if (Length(way) < 1)
        return;
    const float half = card->Width() * card->Owner().LocalScale().x * paint.unit * 0.48f;
    const Transform2 before = paint.transform; // gradients are always vertical: draw upright, then rotate
    paint.transform = before * Transform2::About(head, {1, 1}, std::atan2(-way.x, way.y) * ToDegrees);
    paint.Polygon({head + Vector2(half, 0), head - Vector2(half, 0), head - Vector2(0, Length(way))},
                  {color, color.WithAlpha(0)});
    paint.transform = before;
}

DESCRIBE(CardTrail, Graphic, card, lag);

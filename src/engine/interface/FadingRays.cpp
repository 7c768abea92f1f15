#include "engine/interface/Graphic.h"
#include "engine/interface/Painter.h"

// Rays of light that fade out towards their ends.
class FadingRays : public Graphic
{
public:
    int count = 16;
    float width = 11;         // degrees
    float reach = 900;        // units
    Vector2 from{0.5f, 0.5f}; // origin of the rays in the rectangle, 0 to 1
    Color color{1, 1, 1, 0.5f};

    void Draw(Painter& paint, const Rect& r) const override
    {
        const Vector2 middle = Vector2(r.x, r.y) + from * Vector2(r.width, r.height);
        const float far = reach * paint.unit, half = std::tan(width / 2 * ToRadians) * far;
        const Transform2 before = paint.transform;
        // Gradients are always vertical, so each ray is drawn upright and then rotated.
        for (int i = 0; i < count; ++i)
        {
            paint.transform = before * Transform2::About(middle, {1, 1}, 360 * float(i) / float(count));
            paint.Polygon({middle, middle + Vector2(half, far), middle + Vector2(-half, far)},
                          {color.WithAlpha(0), color});
        }
        paint.transform = before;
    }
};
DESCRIBE(FadingRays, Graphic, count, width, reach, from, color);

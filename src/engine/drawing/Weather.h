#pragma once
#include "engine/drawing/Effect.h"
#include "engine/maths/Maths.h"

// Rain around the point on the ground at which the camera looks.
class Rain : public Effect
{
public:
    int drops = 900;
    float rings = 0.3f; // fraction of the drops that leave a ring on the ground
    float speed = 16;   // m/s
    Vector2 wind{2.5f, 0};
    Color color{0.86f, 0.92f, 1, 0.4f};

private:
    void AddTo(Blends& blends) const override;
};

// The reflection of a lamp on wet ground: a streak toward the camera. Its object is the lamp.
class Reflection : public Effect
{
public:
    Color color{1, 0.2f, 0.15f, 1};
    float strength = 0.45f;
    float width = 0.26f, length = 1.5f; // metres

private:
    void AddTo(Blends& blends) const override;
};

// The light of a headlamp on the ground ahead. It stays steady while the car pitches.
class HeadLight : public Effect
{
public:
    Color color{1, 0.94f, 0.8f, 1};
    float strength = 0.3f;
    float width = 0.4f, endWidth = 4.2f, reach = 10; // metres

private:
    void AddTo(Blends& blends) const override;
};

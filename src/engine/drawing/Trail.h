#pragma once
#include "engine/drawing/Effect.h"

// What its object leaves behind where it moves: tyre marks, the smoke of a rocket, the trace of a bullet.
class Trail : public Effect
{
public:
    float width = 0.3f, endWidth = 0.3f; // metres, at the object and at the far end
    float life = 4;                      // seconds until a piece has faded
    Color color{0.12f, 0.1f, 0.1f, 0.5f}, endColor{0.12f, 0.1f, 0.1f, 0};
    float light = 0;      // 0 covers what is behind, 1 only adds light
    bool onGround = true; // lies flat; else it always shows its broad side
    bool emits = true;
    float step = 0.4f; // metres between its corners
    float longest = 3; // the same where it runs straight over the ground
    float joins = 0;   // seconds; a shorter break, as of a wheel that grips for a moment, is drawn over

    void SetEmission(bool on) { emits = on; }
    void Cut();                          // what is drawn so far fades where it is, the next piece begins anew
    void Clear();                        // nothing is left of it
    void Draw(Vector3 from, Vector3 to); // one straight piece, for what is gone before it is seen

private:
    struct Point
    {
        Vector3 place, side; // half its width to the right
        float age;
        float way;   // metres from where its piece begins
        bool begins; // a new piece
    };
    void OnEnabled() override;
    void Move(float seconds) override;
    void AddTo(Blends& blends) const override;
    void AddPiece(Blends& blends, std::size_t first, std::size_t last) const;
    std::vector<Point> points; // from old to new
    bool cut = true;
};

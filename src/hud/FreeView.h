#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// The part of the screen through which the driver sees the road. Plates and buttons cover the rest, wherever the player
// has put them.
class FreeView : public Component
{
public:
    static inline Ref<FreeView> current; // the newest

    std::vector<Ref<Object>> covers;
    Ref<Object> trafficLight; // one of them, while there is one

    bool Contains(const Rect& pixels) const;         // all of it is on the screen, and nothing covers it
    Vector2 Beside(Vector2 place, float room) const; // the nearest one with room around, in reference units

private:
    void OnCreated() override { current = this; }
    void OnFrame() override;
    std::vector<Rect> Covered() const; // in pixels
};

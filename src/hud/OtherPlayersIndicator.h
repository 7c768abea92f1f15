#pragma once
#include "engine/core/Component.h"

class CarScript;

// Arrows at the screen edge that point to nearby cars out of view. The camera shows little of what comes from behind.
class OtherPlayersIndicator : public Component
{
public:
    static inline Ref<OtherPlayersIndicator> current; // the newest
    void AddTarget(CarScript& newTarget);
    void RemoveTarget(const CarScript& remTarget); // not needed if the car's object is deleted

    Ref<Object> arrowSprite; // template of an arrow
    float farthest = 35;     // metres; cars further away are only on the map
    float inset = 56;        // units from the edge, and from panels and buttons

private:
    struct Pair
    {
        Ref<Object> target, arrow;
    };
    void OnCreated() override;
    void OnLateFrame() override;
    bool Point(Object& arrow, const Object& target) const; // returns false if the arrow must be hidden

    std::vector<Pair> targets;
};

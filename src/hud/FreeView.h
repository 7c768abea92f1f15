#pragma once
#include "engine/interface/Groups.h"
#include "engine/maths/Maths.h"

#include <optional>

// The part of the screen through which the driver sees the road, and his car in it. Plates and buttons cover the rest,
// wherever the player has put them; all that comes and goes asks here where it may stand. All areas are in pixels.
class FreeView : public Component
{
public:
    static inline Ref<FreeView> current; // the newest

    std::vector<Ref<Object>> covers;
    Ref<Object> trafficLight; // one of them, while there is one

    Rect myName;                              // over the player's car
    const Rect& MyCar() const { return car; } // the player's own, with his name; empty: not to be seen
    bool Contains(const Rect& r) const;       // all of it is on the screen, and nothing covers it
    // The nearest free place of its size below the ceiling, rather at the side of the car than before or behind it.
    // What fits nowhere leaves the car free at least. who: one of the signs
    Rect Beside(Rect r, const Object* who = nullptr, float ceiling = INFINITY, bool leavesArrow = false);

private:
    friend class SignColumn;
    struct Sign
    {
        Ref<Object> object;
        Rect area;
        std::optional<float> shownAt; // a band's lower edge, on its way to the area
    };
    void OnCreated() override { current = this; }
    void OnLateFrame() override;
    Rect Place(Object& sign, const Rect& home); // stays where it is until the car comes, or has gone
    Rect car, arrow;                            // that points where the race goes
    std::vector<Rect> covered;                  // by `covers`
    std::vector<Sign> signs;

    bool FindNearest(Rect& r, float ceiling); // beside `taken`
    std::vector<Rect> taken;                  // scratch, kept with its memory
    std::vector<float> columns, rows;         // the same
};

// Signs one below the other. None lies on the player's car: it makes way, and comes back when the car has gone.
class SignColumn : public Column
{
    void Arrange(Object& owner, Vector2 size) override;
};

// On a text that stands in the world, beside a Fade: hidden while a plate covers some of it, since what looks out would
// be read as a part of the plate, and while it lies on the player's car.
class GroundText : public Component
{
    void OnLateFrame() override;
};

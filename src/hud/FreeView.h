#pragma once
#include "engine/interface/Groups.h"
#include "engine/maths/Maths.h"

#include <optional>

// Knows which parts of the screen are free, without panels, buttons or the player's car. Elements that appear for a
// while ask it for a position. All areas are in pixels.
class FreeView : public Component
{
public:
    static inline Ref<FreeView> current; // the newest

    std::vector<Ref<Object>> covers; // panels and buttons
    Ref<Object> trafficLight;        // one of the covers, hidden while there is no traffic light

    Rect myName;                              // name above the player's car, set by TitleScript
    const Rect& MyCar() const { return car; } // with its name; empty if signs needn't avoid it
    bool Contains(const Rect& r) const;       // true if all of r is on the screen, and no panel or sign covers it
    // Returns the nearest free area of the same size below the ceiling, preferably at the same height. If nothing is
    // free, it avoids at least the car. who: the sign to place; avoidsArrow: also avoid the arrow on the road
    Rect FindFreeArea(Rect r, const Object* who = nullptr, float ceiling = INFINITY, bool avoidsArrow = false);

private:
    friend class SignColumn;
    struct Sign
    {
        Ref<Object> object;
        Rect area;
        std::optional<float> shownAt; // bands only: current lower edge while moving to the area
    };
    void OnCreated() override { current = this; }
    void OnLateFrame() override;
    Rect Place(Object& sign, const Rect& home); // moves a sign out of the car's way, and back again
    Rect car, arrow;                            // arrow: the one on the road
    std::vector<Rect> covered;                  // areas of `covers`
    std::vector<Sign> signs;

    bool FindNearest(Rect& r, float ceiling); // avoids `taken`; false if there is no room
    // Buffers of FindNearest, members only to avoid allocations.
    std::vector<Rect> taken;
    std::vector<float> columns, rows;
};

// Column of signs that make way for the player's car and return when it has gone.
class SignColumn : public Column
{
    void Arrange(Object& owner, Vector2 size) override;
};

// For a text in the world, beside its Fade. Hides it while it overlaps the player's car or a panel covers part of it,
// as the rest would look like part of the panel.
class GroundText : public Component
{
    void OnLateFrame() override;
};

#pragma once
#include "engine/interface/Groups.h"
#include "engine/maths/Maths.h"

#include <optional>

// Finds free space on the screen for signs and other elements that appear temporarily, so that they don't cover panels,
// buttons or the player's car. All areas are in pixels.
class FreeView : public Component
{
public:
    static inline Ref<FreeView> current; // the newest

    std::vector<Ref<Object>> covers; // panels and buttons
    Ref<Object> trafficLight;        // one of `covers`: reserves the space of the traffic light while there is one

    Rect myName;                              // name above the player's car, set by TitleScript
    const Rect& MyCar() const { return car; } // including the name tag; empty if signs needn't avoid the car
    bool Contains(const Rect& r) const;       // true if all of r is on the screen, and no panel or sign covers it
    // Returns the free area nearest to `r`, with the same size and preferably at the same height. If there is none, it
    // only tries to avoid the car. sign: the one to place, if any; pushes: signs below it in its column will make way
    Rect FindFreeArea(Rect r, const Object* sign = nullptr, bool pushes = false);

private:
    friend class SignColumn;
    struct Sign
    {
        Ref<Object> object;
        Rect area;
        std::optional<float> shownAt; // only for signs as wide as the screen: current lower edge while moving to `area`
    };
    void OnCreated() override { current = this; }
    void OnLateFrame() override;
    Rect Place(Object& sign, const Rect& home); // moves a sign out of the car's way, and back again
    Rect car, arrow;                            // arrow: the one on the road
    std::vector<Rect> covered;                  // areas of `covers`
    std::vector<Sign> signs;

    bool FindNearest(Rect& r); // avoids `taken`; returns false if there is no room
    // Buffers of FindFreeArea and FindNearest. They are members to avoid allocations.
    std::vector<Rect> taken;
    std::vector<float> columns, rows;
};

// Column of signs that make way for the player's car and return when it has gone.
class SignColumn : public Column
{
    void Arrange(Object& owner, Vector2 size) override;
};

// Attached to a text in the world that has a Fade. Fades out the text while it overlaps the player's car or a panel. A
// half-covered text would look like part of the panel.
class GroundText : public Component
{
    void OnLateFrame() override;
};

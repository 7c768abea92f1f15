#pragma once
// Where something stands on the screen, in reference units: 1920 x 1080 on an ordinary screen, more on long or high
// ones. Data writes it as the object's own words:
//     /Play  at=40,24 anchor=BottomRight size=396,160       40 and 24 away from the lower right corner
//     /Panel at=40,152 size=692,-24                         reaches down to 24 above the lower side
//     /Dark                                                 no words: as large as its parent
// Code reads and moves it with y upward. Objects in a canvas that have none get one by themselves.
#include "engine/core/Component.h"
#include "engine/interface/Anchor.h"
#include "engine/interface/Painter.h"

enum class Fit : uint8_t // where the size comes from the content instead
{
    None,
    Width,
    Height,
    Both
};

class Rectangle : public Component
{
public:
    static Rectangle& Of(Object& object); // adds one if there is none

    // --- the place. Anchors are shares of the parent: (0, 0) its lower left, (1, 1) its upper right corner.
    Vector2 AnchoredPosition() const; // of the pivot, from the anchor
    void SetAnchoredPosition(Vector2 position);
    void SetAnchoredX(float x) { SetAnchoredPosition({x, AnchoredPosition().y}); }
    void SetAnchoredY(float y) { SetAnchoredPosition({AnchoredPosition().x, y}); }
    Vector2 AnchorMin() const;
    Vector2 AnchorMax() const;
    void SetAnchors(Vector2 min, Vector2 max); // keeps the numbers, so it moves
    void SetAnchors(Vector2 both) { SetAnchors(both, both); }
    Vector2 SizeDelta() const; // the size, or what it is larger than the part of the parent between its anchors
    void SetSizeDelta(Vector2 delta);
    void SetSize(Vector2 size); // the whole size, wherever its anchors are
    Vector2 Pivot() const { return pivot; }
    void SetPivot(Vector2 share) { pivot = share; }
    // From the upper left corner of the parent, y downward: how rows, columns and grids place their children.
    void SetSlot(Vector2 place, Vector2 size);
    Vector2 OwnSize() const { return size; } // as asked for; 0: none
    bool Fits(int axis) const { return int(fit) >> axis & 1; }
    void SetOffsets(Vector2 lower,
                    Vector2 upper); // distances of its lower left and upper right corner from the anchors
    void Fill() { SetAnchors({0, 0}, {1, 1}), SetOffsets({0, 0}, {0, 0}); }

    // --- as it was laid out last
    float Width() const { return laid.width; }
    float Height() const { return laid.height; }
    Vector2 Size() const { return {laid.width, laid.height}; }
    const Rect& Local() const { return laid; }                 // its corner counts from the pivot
    const Rect& Pixels() const { return pixels; }              // on the screen, before anything turns or scales it
    Vector2 Middle() const { return turned(pixels.Middle()); } // on the screen
    Vector2 ToFlat(Vector2 pixel) const { return turned.Inverse()(pixel); } // to compare with Pixels()
    float PixelsPerUnit() const { return unit; }
    bool Contains(Vector2 pixel) const; // also not cut off by a mask
    bool IsShown() const;               // drawn in the last frame, and not fully faded
    void Apply(Painter& paint) const;   // what follows is drawn in here

    // --- in a row, column or grid
    bool ignoreLayout = false; // keeps its own place
    bool grow = false;         // takes what the others leave
    Vector2 least{0, 0};       // no smaller than this

    Vector2 reach{0, 0}; // can be touched so far outside of it, for small things

    Vector2 shift{0, 0};        // away from its place, for movements
    Vector2 contentShift{0, 0}; // moves all that lies on it, for buttons that go down

private:
    friend class Layout;
    void OnCreated() override { Settle(); }
    struct Numbers
    {
        Vector2 anchorMin{0, 0}, anchorMax{0, 0}, position{0, 0}, delta{0, 0};
    };
    Numbers FromWords() const;
    void Settle();

    // As written in data. They end in the numbers below when the object comes to life, or is first asked.
    Anchor anchor = Anchor::TopLeft;
    Vector2 at{0, 0}, size{0, 0}, pivot{0.5f, 0.5f};
    Fit fit = Fit::None;

    Vector2 anchorMin{0, 0}, anchorMax{1, 1}, anchoredPosition{0, 0}, sizeDelta{0, 0};
    bool settled = false;
    Vector2 written{0, 0}; // the object's place as layout left it: another one now means that somebody moved it

    // Of the last layout.
    Rect laid, pixels, clip;
    Transform2 turned;
    float unit = 1, alpha = 1;
    float lastScale = 1;                 // a scale that stands still is drawn sharply
    uint64_t shownIn = 0, slottedIn = 0; // frames
};

#pragma once
// Position and size on a canvas, in reference units. An ordinary screen has 1920 x 1080 of them, a wide or tall one has
// more.
// Data files write its fields directly at the object:
//     /Play  at=40,24 anchor=BottomRight size=396,160       40 and 24 away from the lower right corner
//     /Panel at=40,152 size=692,-24                         reaches down to 24 above the lower side
//     /Dark                                                 without fields: as large as its parent
// In code, y points upward. Objects on a canvas get a Rectangle automatically.
#include "engine/core/Component.h"
#include "engine/interface/Anchor.h"
#include "engine/interface/Painter.h"

enum class Fit : uint8_t // directions in which the rectangle is as large as its content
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

    // --- position. Anchors are fractions of the parent: (0, 0) is its lower left, (1, 1) its upper right corner.
    // Position of the pivot, relative to the anchor. If the two anchors differ, it is relative to the point in the area
    // between them that corresponds to the pivot.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    void SetAnchoredX(float x) { SetAnchoredPosition({x, AnchoredPosition().y}); }
    void SetAnchoredY(float y) { SetAnchoredPosition({AnchoredPosition().x, y}); }
    Vector2 AnchorMin() const;
    Vector2 AnchorMax() const;
    void SetAnchors(Vector2 min, Vector2 max); // keeps the anchored position, so the rectangle moves
    void SetAnchors(Vector2 both) { SetAnchors(both, both); }
    Vector2 SizeDelta() const; // how much larger it is than the area between its anchors
    void SetSizeDelta(Vector2 delta);
    void SetSize(Vector2 size); // the whole size, whatever the anchors are
    Vector2 Pivot() const { return pivot; }
    void SetPivot(Vector2 share) { pivot = share; }
    // For layout groups: places it relative to the upper left corner of the parent, with y downward.
    void SetSlot(Vector2 place, Vector2 size);
    Vector2 OwnSize() const { return size; } // as set in data or code; 0 or negative: depends on parent or content
    bool Fits(int axis) const { return int(fit) >> axis & 1; }
    // Sets the distances of its lower left and upper right corner from the anchors.
    void SetOffsets(Vector2 lower, Vector2 upper);
    void Fill() { SetAnchors({0, 0}, {1, 1}), SetOffsets({0, 0}, {0, 0}); }

    // --- results of the last layout. On a World canvas, pixels are the canvas's own units.
    float Width() const { return laid.width; }
    float Height() const { return laid.height; }
    Vector2 Size() const { return {laid.width, laid.height}; }
    const Rect& Local() const { return laid; }    // in units, relative to the pivot
    const Rect& Pixels() const { return pixels; } // on the screen, before rotation and animated or uneven scaling
    Vector2 Middle() const { return turned(pixels.Middle()); }              // on the screen
    Vector2 ToFlat(Vector2 pixel) const { return turned.Inverse()(pixel); } // from screen to Pixels()
    float PixelsPerUnit() const { return unit; }
    bool Contains(Vector2 pixel) const; // false where a mask cuts it off
    bool IsShown() const;               // active, on an enabled canvas and not fully faded in the last layout
    void Apply(Painter& paint) const;   // makes `paint` draw in this rectangle

    // --- for children of a row, column or grid
    bool ignoreLayout = false; // keeps its own position
    bool grow = false;         // takes the space that is left in a row or column
    Vector2 minSize{0, 0};     // also works without a row, column or grid

    Vector2 reach{0, 0}; // how far outside it still reacts to touches, in units

    Vector2 shift{0, 0};        // offset for animations
    Vector2 contentShift{0, 0}; // offset of the content, which moves down with a pressed button

private:
    friend class Layout;
    void OnCreated() override { Settle(); }
    struct Numbers
    {
        Vector2 anchorMin{0, 0}, anchorMax{0, 0}, position{0, 0}, delta{0, 0};
    };
    Numbers FromWords() const;
    void Settle();

    // As written in data. Settle() converts `anchor`, `at` and `size` to the values below.
    Anchor anchor = Anchor::TopLeft;
    Vector2 at{0, 0}, size{0, 0}, pivot{0.5f, 0.5f};
    Fit fit = Fit::None;

    Vector2 anchorMin{0, 0}, anchorMax{1, 1}, anchoredPosition{0, 0}, sizeDelta{0, 0};
    bool settled = false;
    // Last local position that the interface has given the object. If the object is elsewhere, other code has moved it.
    Vector2 written{0, 0};

    // Results of the last layout.
    Rect laid, pixels, clip;
    Transform2 turned;
    float unit = 1, alpha = 1;
    float lastScale = 1;                 // in the previous layout; a scale that doesn't change is drawn sharply
    uint64_t shownIn = 0, slottedIn = 0; // frame numbers
};

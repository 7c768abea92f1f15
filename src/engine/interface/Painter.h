#pragma once
// Everything flat: shapes, rings, lines, letters, icons and pictures, in pixels from the lower left corner.
// Calls only collect corners; `Show` sends them to the screen in as few draws as their overlaps allow.
//
//     paint.Shape(r, {.topRight = 28 * paint.unit}, panel);                  // a panel; two colours give a sheen
//     paint.Ring(r.Middle(), inner, outer, 12, 0, loaded, colour);           // a dial, clockwise from the top
#include "engine/maths/Maths.h"
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class GlTexture;
struct Glyph;
struct Ink;
struct IconShape;
struct TextLines;

struct Cuts // straight corners, pixels
{
    float topLeft = 0, topRight = 0, bottomRight = 0, bottomLeft = 0;
};

struct Fill // one colour, or one that runs into another
{
    Color top, bottom;
    Fill(const Color& color) : top(color), bottom(color) {}
    Fill(const Color& above, const Color& below) : top(above), bottom(below) {}
};

struct Transform2 // turns, scales and moves finished corners
{
    Vector2 x{1, 0}, y{0, 1}, move{0, 0};
    Vector2 operator()(Vector2 p) const { return x * p.x + y * p.y + move; }
    Transform2 operator*(const Transform2& inner) const;
    bool IsMove() const { return x == Vector2(1, 0) && y == Vector2(0, 1); }
    Transform2 Inverse() const;
    static Transform2 About(Vector2 pivot, Vector2 scale, float degrees); // anticlockwise
};

struct PictureLook // how a picture differs from what its file shows
{
    Color tint;
    float grey = 0;   // 1: without colour
    float cutOff = 0; // 1: dissolved
    bool operator==(const PictureLook&) const = default;
};

class Painter
{
public:
    Painter();
    ~Painter();

    // --- what applies to all that follows; whoever changes one puts it back
    float unit = 1; // pixels a reference unit
    float alpha = 1;
    Rect clip;
    Transform2 transform;
    const Ink* ink = nullptr; // for texts and icons, see Graphic.h
    Color accent;             // see Groups.h

    static Rect Cut(const Rect& clip, const Rect& r, const Transform2& turned);

    // --- shapes
    void Shape(const Rect& r, const Fill& fill) { Shape(r, {}, fill); }
    void Shape(const Rect& r, const Cuts& cuts, const Fill& fill);
    void Polygon(std::span<const Vector2> corners, const Fill& fill); // bulges outward everywhere; 64 corners at most
    void Polygon(std::initializer_list<Vector2> corners, const Fill& fill)
    {
        Polygon(std::span(corners.begin(), corners.size()), fill);
    }
    void Line(std::span<const Vector2> points, float width, const Color& color, bool closed = false);
    // A ring with straight sides, filled from one part of the way round to another. `offset` turns its first corner
    // away from the top, in parts of a side: a half makes the top flat.
    void Ring(Vector2 middle, float inner, float outer, int sides, float from, float to, const Color& color,
              float offset = 0);

    // --- letters, icons, pictures
    void Text(const TextLines& lines, Vector2 lowerLeft, const Color* allInOne = nullptr);
    void Icon(const IconShape* icon, Vector2 middle, float size, const Color& first, const Color& second);
    // The part counts from its lower left corner, 0 to 1. An outline lets only what lies in it be seen.
    void Picture(const GlTexture& texture, const Rect& part, const Rect& r, const Cuts& cuts = {},
                 const PictureLook& look = {});
    void Picture(const GlTexture& texture, const Rect& part, const Rect& r, std::span<const Vector2> outline,
                 const PictureLook& look = {});

    // --- a frame
    void Begin(int width, int height); // forgets everything, shows the whole screen
    void SetView(const Matrix4* view); // what follows lies in the world; none: on the screen
    void Show();                       // draws it all over what is there
    void Show(const Rect& viewport);
    void LeaveCard(); // before the context goes; the next Show begins anew
    int Corners() const { return int(corners.size()); }
    int Draws() const { return drawCount; }

private:
    enum class Kind : uint8_t
    {
        Plain,
        Glyph,
        Picture
    };
    struct Corner // as the graphics card reads it
    {
        Vector2 place;
        uint16_t u, v;
        uint32_t color; // multiplied by its alpha
    };
    using Face = std::array<uint16_t, 3>; // a triangle of `points`
    struct Cells;
    struct Cover;
    struct Draw;
    struct Card; // what lives on the graphics card
    // `points` hold one shape that bulges outward everywhere.
    void AddShape(Kind kind, const GlTexture* texture = nullptr, const PictureLook& look = {});
    void AddStrip(const Color& color, bool closed);                       // between `left` and `right`
    void AddGlyph(const Glyph& glyph, Vector2 lowerLeft, uint32_t color); // to `points` and `faces`
    void AddFan(size_t first, size_t count);                              // to `faces`
    void AddQuad(size_t a, size_t b, size_t c, size_t d);
    void Turn();                                                             // `points`, as all is turned
    bool Join(Kind kind, const GlTexture* texture, const PictureLook& look); // false: nothing of them can be seen
    void Emit();                                                             // `points` and `faces`, as far as seen
    bool IsInside(std::span<const Corner> shape) const;                      // of the clip
    void CutFaces();
    Vector4 Shown(const Color& color) const;

    std::vector<Corner> points, whole, cut, other; // scratch, kept with their memory
    std::vector<Face> faces, wholeFaces;
    std::vector<Vector2> left, right;
    int width = 0, height = 0;
    bool inWorld = false;
    std::vector<Corner> corners;
    std::vector<uint32_t> indices;
    std::vector<Draw> draws; // kept with their memory from frame to frame
    std::vector<Matrix4> views;
    int drawCount = 0, firstOfView = 0;
    Draw* current = nullptr;
    std::unique_ptr<Card> card;
};

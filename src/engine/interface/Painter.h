#pragma once
// Draws shapes, rings, lines, texts, icons and images, in pixels from the lower left corner. Calls only collect
// vertices; `Show` draws them in as few draw calls as their overlaps allow.
//
//     paint.Shape(r, {.topRight = 28 * paint.unit}, panel);                  // a panel; two colors give a gradient
//     paint.Ring(r.Middle(), inner, outer, 12, 0, loaded, color);            // a dial, clockwise from the top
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

struct Cuts // size of each cut corner in pixels; 0: not cut
{
    float topLeft = 0, topRight = 0, bottomRight = 0, bottomLeft = 0;
};

struct Fill // one color, or a vertical gradient
{
    Color top, bottom;
    Fill(const Color& color) : top(color), bottom(color) {}
    Fill(const Color& above, const Color& below) : top(above), bottom(below) {}
};

struct Transform2 // rotation, scale and translation
{
    Vector2 x{1, 0}, y{0, 1}, move{0, 0};
    Vector2 operator()(Vector2 p) const { return x * p.x + y * p.y + move; }
    Transform2 operator*(const Transform2& inner) const;
    bool IsMove() const { return x == Vector2(1, 0) && y == Vector2(0, 1); }
    Transform2 Inverse() const;
    static Transform2 About(Vector2 pivot, Vector2 scale, float degrees); // counterclockwise
};

struct PictureLook // changes to an image
{
    Color tint;
    float grey = 0;   // 1: without color
    float cutOff = 0; // how much has dissolved, 0 to 1
    bool operator==(const PictureLook&) const = default;
};

class Painter
{
public:
    Painter();
    ~Painter();

    // --- state for all following calls; restore what you change
    float unit = 1; // pixels per reference unit
    float alpha = 1;
    Rect clip;
    Transform2 transform;
    const Ink* ink = nullptr; // for texts and icons, see Graphic.h
    Color accent;             // see Groups.h

    // --- shapes
    void Shape(const Rect& r, const Fill& fill) { Shape(r, {}, fill); }
    void Shape(const Rect& r, const Cuts& cuts, const Fill& fill);
    void Polygon(std::span<const Vector2> corners, const Fill& fill); // convex, at most 64 corners
    void Polygon(std::initializer_list<Vector2> corners, const Fill& fill)
    {
        Polygon(std::span(corners.begin(), corners.size()), fill);
    }
    void Line(std::span<const Vector2> points, float width, const Color& color, bool closed = false);
    // Draws a ring with straight sides between two angles, from 0 to 1, clockwise from the top. `offset` rotates the
    // corners by a fraction of a side: 0.5 makes the top flat.
    void Ring(Vector2 middle, float inner, float outer, int sides, float from, float to, const Color& color,
              float offset = 0);

    // --- letters, icons, images
    // `allInOne` replaces the colors of all letters.
    void Text(const TextLines& lines, Vector2 lowerLeft, const Color* allInOne = nullptr);
    void Icon(const IconShape* icon, Vector2 middle, float size, const Color& first, const Color& second);
    // `part` of the texture, from (0, 0) at its lower left to (1, 1) at its upper right corner, fills `r`. `outline` is
    // convex and clips the image.
    void Picture(const GlTexture& texture, const Rect& part, const Rect& r, const Cuts& cuts = {},
                 const PictureLook& look = {});
    void Picture(const GlTexture& texture, const Rect& part, const Rect& r, std::span<const Vector2> outline,
                 const PictureLook& look = {});

    // --- a frame
    void Begin(int width, int height); // discards everything; resets `clip`, `transform` and `alpha`
    void SetView(const Matrix4* view); // for drawing in the world; null: on the screen
    void Show();                       // draws everything on top of what is there
    void Show(const Rect& viewport);
    void FreeGraphics(); // frees graphics resources, before the context is destroyed; the next Show creates new ones
    int Draws() const { return drawCount; }

private:
    enum class Kind : uint8_t
    {
        Plain,
        Glyph,
        Picture
    };
    struct Vertex // as the graphics card reads it
    {
        Vector2 place;
        uint16_t u, v;
        uint32_t color; // premultiplied by its alpha
    };
    using Face = std::array<uint16_t, 3>; // triangle: indices into `points`
    struct Cells;
    struct Cover;
    struct Draw;
    struct Resources; // of the graphics context
    // Adds the convex shape in `points`.
    void AddShape(Kind kind, const GlTexture* texture = nullptr, const PictureLook& look = {});
    void AddStrip(const Color& color, bool closed);
    void AddGlyph(const Glyph& glyph, Vector2 lowerLeft, uint32_t color); // to `points` and `faces`
    void AddFan(size_t first, size_t count);                              // to `faces`
    void AddQuad(size_t a, size_t b, size_t c, size_t d);
    void Turn();                                                             // applies `transform` to `points`
    bool Join(Kind kind, const GlTexture* texture, const PictureLook& look); // returns false if `points` can't be seen
    void Emit();                                        // adds the visible part of `points` and `faces`
    bool IsInside(std::span<const Vertex> shape) const; // whether `clip` contains all of it
    void CutFaces();
    Vector4 Shown(const Color& color) const;

    std::vector<Vertex> points, whole, cut, other; // buffers, reused to avoid allocations
    std::vector<Face> faces, wholeFaces;
    std::vector<Vector2> left, right;
    int width = 0, height = 0;
    bool inWorld = false;
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Draw> draws; // only `drawCount` are in use; the others keep their memory
    std::vector<Matrix4> views;
    int drawCount = 0, firstOfView = 0;
    Draw* current = nullptr;
    std::unique_ptr<Resources> resources;
};

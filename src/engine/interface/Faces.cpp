#include "engine/interface/Faces.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/interface/Glyphs.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Widgets.h"

namespace
{
constexpr float lip = 8; // units; height of the lip below a button's face, and how far the face goes down

const Color orange = Color::Hex(0xFF8A1F), green = Color::Hex(0x5BD66F), ink = Color::Hex(0x0E121B);

Color White(float alpha)
{
    return {1, 1, 1, alpha};
}
Color Black(float alpha)
{
    return {0, 0, 0, alpha};
}

Cuts Two(float cut)
{
    return {.topLeft = cut, .bottomRight = cut};
}

void TopLine(Painter& paint, const Rect& face, float cut, float high, const Color& color)
{
    high = std::round(high);
    paint.Polygon({{face.x + std::max(0.0f, cut - high), face.Top() - high},
                   {face.Right(), face.Top() - high},
                   {face.Right(), face.Top()},
                   {face.x + cut, face.Top()}},
                  color);
}

void DrawBar(Painter& paint, const Rect& r, float fill, float gain, const Color& color, const Color& track)
{
    const float cut = std::round(6 * paint.unit), bright = std::round(r.height * 0.3f);
    paint.Shape(r, Two(cut), track);
    const float end = std::round(r.width * Clamp01(fill)), more = std::round(r.width * Clamp01(fill + gain));
    const auto piece = [&](float from, float to, const Color& shade)
    {
        if (to <= from)
            return;
        const float left = from > 0 ? 0 : std::min(cut, to), right = to < r.width ? 0 : cut;
        paint.Shape({r.x + from, r.y, to - from, r.height}, {.topLeft = left, .bottomRight = right}, shade);
        paint.Shape({r.x + from, r.Top() - bright, to - from, bright}, {.topLeft = std::min(left, bright)},
                    White(0.3f));
    };
    piece(0, end, color);
    piece(end, more, green);
}
}

// --- buttons and tabs

const Button* ButtonFace::Owned() const
{
    return Owner().GetAbove<Button>();
}

Ground ButtonFace::GroundNow() const
{
    if (const Button* button = Owned(); button && !button->interactable)
        return Ground::Off;
    constexpr Ground grounds[] = {Ground::Orange, Ground::Dark, Ground::Cyan, Ground::Red};
    return grounds[int(kind)];
}

void ButtonFace::OnLateFrame()
{
    const Button* const button = Owned();
    Rectangle::Of(Owner()).contentShift.y = lip / 2 - (button ? button->Depth() * lip : 0);
}

void ButtonFace::Draw(Painter& paint, const Rect& r) const
{
    struct Colors
    {
        Color face, lip;
    };
    static const Colors kinds[] = {{orange, Color::Hex(0xB8560A)},
                                   {Color::Hex(0x3D4967), Color::Hex(0x232C42)},
                                   {Color::Hex(0x35C9E0), Color::Hex(0x157C92)},
                                   {Color::Hex(0xFF4D4D), Color::Hex(0xA82730)}};
    const Colors off = {offColor, Lerp(offColor, ink, 0.35f)};

    const Button* const button = Owned();
    const bool usable = !button || button->interactable;
    const Colors& colors = usable ? kinds[int(kind)] : off;
    const float u = paint.unit, down = std::round(lip * u), depth = button ? button->Depth() : 0;
    const Cuts cuts = Two(std::round(cut * u));
    Rect face{r.x, r.y, r.width, r.height - down};
    paint.Shape(face, cuts, colors.lip);
    face.y += std::round(down * (1 - depth));
    paint.Shape(face, cuts, colors.face);
    if (!usable)
        return;
    if (depth > 0)
    {
        paint.Shape(face, cuts, Black(0.12f * depth));
        TopLine(paint, face, cuts.topLeft, 6 * u, Black(0.28f * depth));
    }
    if (depth < 1)
    {
        const float high = std::round(face.height * 0.55f);
        paint.Shape({face.x, face.Top() - high, face.width, high}, {.topLeft = cuts.topLeft},
                    {White(0.07f * (1 - depth)), White(0)});
        TopLine(paint, face, cuts.topLeft, 4 * u, White(0.26f * (1 - depth)));
    }
}

Ground TabFace::GroundNow() const
{
    const Button* const button = Owner().GetAbove<Button>();
    return button && !button->interactable ? Ground::Chosen : Ground::Quiet;
}

void TabFace::Draw(Painter& paint, const Rect& r) const
{
    paint.Shape(r, {.topRight = std::round(16 * paint.unit)},
                GroundNow() == Ground::Chosen ? orange : Color::Hex(0x232B3F));
}

// --- controls

void SwitchFace::Draw(Painter& paint, const Rect& r) const
{
    const Toggle* const toggle = Owner().GetAbove<Toggle>();
    const float on = toggle ? toggle->Place() : 0, u = paint.unit;
    const float high = std::round(48 * u), wide = std::round(64 * u), lipHigh = std::round(6 * u);
    const Cuts cuts = Two(std::round(10 * u));
    paint.Shape({r.x, std::round(r.Middle().y - high / 2), r.width, high}, cuts,
                Lerp(Color::Hex(0x0E1320), Color::Hex(0x2C8A45), on));
    Rect knob{std::round(r.x + (r.width - wide) * on), std::round(r.Middle().y - 32 * u), wide, std::round(58 * u)};
    paint.Shape(knob, cuts, Lerp(Color::Hex(0x3D4454), green, on));
    paint.Shape(knob, cuts, Black(0.3f * on));
    knob.y += lipHigh;
    paint.Shape(knob, cuts, Lerp(Color::Hex(0x6B7385), green, on));
    if (on > 0.5f)
        paint.Icon(Glyphs::Instance().FindIcon("check"), knob.Middle(), 40 * u, Color::Hex(0x0D2A14),
                   Color::Hex(0x1F6B34));
}

void SliderFace::Draw(Painter& paint, const Rect& r) const
{
    const Slider* const slider = Owner().GetAbove<Slider>();
    const bool isOff = slider && !slider->interactable;
    const float u = paint.unit, high = std::round(20 * u), wide = std::round(Slider::Knob * u);
    const float lipHigh = std::round(6 * u), end = std::round((r.width - wide) * (slider ? slider->Share() : 0));
    const Rect track{r.x, std::round(r.Middle().y - high / 2), r.width, high};
    DrawBar(paint, track, (end + wide / 2) / r.width, 0, isOff ? Color::Hex(0x343C4E) : orange, Color::Hex(0x0E1320));
    Rect knob{r.x + end, std::round(r.Middle().y - 36 * u), wide, std::round(66 * u)};
    paint.Shape(knob, Two(std::round(10 * u)), Color::Hex(isOff ? 0x4A5266 : 0x9AA7BF));
    knob.y += lipHigh;
    paint.Shape(knob, Two(std::round(10 * u)), Color::Hex(isOff ? 0x6B7385 : 0xF4F6FB));
}

// --- displays

void Bar::Draw(Painter& paint, const Rect& r) const
{
    DrawBar(paint, r, Clamp01(fill), gain, Colors(paint).top, track);
}

void Ring::Draw(Painter& paint, const Rect& r) const
{
    const float u = paint.unit, radius = r.Radius(), rimWide = rim * u;
    const float wide = thick > 0 ? thick * u : r.height / 10, offset = flatTop ? 0.5f : 0;
    if (inside.a > 0)
        paint.Ring(r.Middle(), 0, radius, sides, 0, 1, inside, offset);
    if (fill < 1 || rim > 0)
        paint.Ring(r.Middle(), radius - wide - 2 * rimWide, radius, sides, 0, 1, track, offset);
    paint.Ring(r.Middle(), radius - wide - rimWide, radius - rimWide, sides, 0, Clamp01(fill), Colors(paint).top,
               offset);
}

void Frame::Draw(Painter& paint, const Rect& r) const
{
    // A line along the middle of the border. `cut` is the size of the cut top right corner.
    const float u = paint.unit, wide = std::round(thick * u), half = wide / 2, size = std::round(cut * u);
    const float x = r.x + half, y = r.y + half, right = r.Right() - half, top = r.Top() - half;
    const float inner = std::max(0.0f, size - wide * 0.29f); // the cut gets a border as wide as the sides
    const Vector2 corners[] = {{x, y}, {right, y}, {right, top - inner}, {right - inner, top}, {x, top}};
    paint.Line(inner > 0 ? std::span<const Vector2>(corners)
                         : std::span<const Vector2>({{x, y}, {right, y}, {right, top}, {x, top}}),
               wide, Colors(paint).top, true);
}

namespace
{
struct Side // of the area in which rays are drawn
{
    Vector2 inward;
    float from;
    float Inside(Vector2 p) const { return p.x * inward.x + p.y * inward.y - from; } // negative: outside
};

struct RayShape
{
    std::array<Vector2, 8> corners; // a triangle that is clipped at five sides, each of which adds at most one corner
    size_t count = 0;
    void Add(Vector2 corner) { corners[count++] = corner; }
};

RayShape Clipped(const RayShape& whole, const Side& side)
{
    RayShape rest;
    for (size_t i = 0; i < whole.count; i++)
    {
        const Vector2 a = whole.corners[i], b = whole.corners[(i + 1) % whole.count];
        const float insideA = side.Inside(a), insideB = side.Inside(b);
        if (insideA >= 0)
            rest.Add(a);
        if ((insideA < 0) != (insideB < 0))
            rest.Add(LerpUnclamped(a, b, insideA / (insideA - insideB)));
    }
    return rest;
}
}

// Clips the rays itself, because the painter's clip rectangle doesn't rotate with a card.
void Rays::Draw(Painter& paint, const Rect& r) const
{
    const float corner = std::round(cut * paint.unit);
    const Side sides[] = {{{1, 0}, r.x},
                          {{0, 1}, r.y},
                          {{-1, 0}, -r.Right()},
                          {{0, -1}, -r.Top()},
                          {{-1, -1}, corner - r.Right() - r.Top()}};
    const Vector2 middle = Vector2(r.x, r.y) + from * Vector2(r.width, r.height);
    const float far = 2 * (r.width + r.height);
    for (int i = 0; i < count; i++)
    {
        const float angle = (turn + 360 * float(i) / float(count)) * ToRadians, half = width / 2 * ToRadians;
        const auto end = [&](float a) { return middle + Vector2(std::sin(a), std::cos(a)) * far; };
        RayShape ray{{middle, end(angle - half), end(angle + half)}, 3};
        for (const Side& side : sides)
            ray = Clipped(ray, side);
        if (ray.count > 2)
            paint.Polygon(std::span<const Vector2>(ray.corners.data(), ray.count), color);
    }
}

void PathLine::Draw(Painter& paint, const Rect& r) const
{
    static std::vector<Vector2> placed; // reused to avoid allocations
    placed.clear();
    for (const Vector2 point : points)
        placed.push_back(Vector2(r.x, r.y) + point * Vector2(r.width, r.height));
    paint.Line(placed, (thick + 2 * rim) * paint.unit, ink, closed);
    paint.Line(placed, thick * paint.unit, color, closed);
}

void Spinner::Draw(Painter& paint, const Rect& r) const
{
    constexpr int blocks = 8;
    constexpr float fainter = 0.115f, stepTime = 0.1f;
    const int first = int(std::fmod(Clock::UnscaledNow() / stepTime, blocks));
    const float part = r.Radius() / 36; // designed for a size of 72
    for (int i = 0; i < blocks; i++)
    {
        const float angle = float(first + i) / blocks * 2 * Pi, c = std::cos(angle), s = std::sin(angle);
        const auto at = [&](float x, float y) { return r.Middle() + Vector2(x * c + y * s, y * c - x * s) * part; };
        paint.Polygon({at(-10, 20), at(6, 20), at(10, 36), at(-6, 36)}, orange.WithAlpha(1 - float(i) * fainter));
    }
}

void WheelFace::Draw(Painter& paint, const Rect& r) const
{
    const Vector2 middle = r.Middle();
    const float u = r.Radius() / 186; // designed for a size of 372
    constexpr int round = 48;
    const Color ring = Color::Hex(0x39445F), spoke = Color::Hex(0x20283B, 0.92f), grip = Color::Hex(0xDCE3F3);
    paint.Ring(middle, 121 * u, 179 * u, round, 0, 1, ink.WithAlpha(0.75f));
    const auto polygon = [&](std::initializer_list<Vector2> points, const Color& color)
    {
        std::array<Vector2, 8> placed;
        size_t count = 0;
        for (const Vector2 p : points)
            placed[count++] = middle + Vector2(p.x, -p.y) * u;
        paint.Polygon(std::span(placed.data(), count), color);
    };
    polygon({{-127, -24}, {-60, -38}, {60, -38}, {127, -24}, {127, 24}, {62, 26}, {-62, 26}, {-127, 24}}, spoke);
    polygon({{-36, 26}, {36, 26}, {26, 126}, {-26, 126}}, spoke);
    paint.Ring(middle, 129 * u, 171 * u, round, 0, 1, ring);
    paint.Ring(middle, 129 * u, 171 * u, round, 0.19f, 0.31f, grip);
    paint.Ring(middle, 129 * u, 171 * u, round, 0.69f, 0.81f, grip);
    polygon({{-13, -171}, {13, -171}, {10, -125}, {-10, -125}}, orange);
    paint.Ring(middle, 0, 40 * u, round, 0, 1, ring);
    polygon({{0, 22}, {-21, 6}, {-14, -16}, {14, -16}, {21, 6}}, orange);
}

DESCRIBE(ButtonFace, Graphic, kind, cut, offColor);
DESCRIBE(TabFace, Graphic);
DESCRIBE(SwitchFace, Graphic);
DESCRIBE(SliderFace, Graphic);
DESCRIBE(Bar, Shape, gain, track);
DESCRIBE(Ring, Shape, sides, flatTop, thick, rim, track, inside);
DESCRIBE(Frame, Shape, thick);
DESCRIBE(Rays, Graphic, count, width, turn, from, cut, color);
DESCRIBE(PathLine, Graphic, points, closed, thick, rim, color);
DESCRIBE(Spinner, Graphic);
DESCRIBE(WheelFace, Graphic);

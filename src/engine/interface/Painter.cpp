#include "engine/interface/Painter.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/Noise.h"
#include "engine/interface/Glyphs.h"
#include "engine/interface/TextLines.h"

namespace
{
constexpr int gridColumns = 32, gridRows = 18;

constexpr const char* vertexProgram = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 color;
uniform mat4 view;
uniform vec2 look; // x: fraction of the color that is removed; y: fraction of the image that has dissolved
out vec4 vColor;
out vec2 vTexture;
flat out vec2 vLook;
void main()
{
    vColor = color;
    vTexture = texturePlace;
    vLook = look;
    gl_Position = view * vec4(place, 0.0, 1.0);
})";

constexpr const char* plainProgram = R"(
in vec4 vColor;
out vec4 o;
void main() { o = vColor; })";

constexpr const char* glyphProgram = R"(
uniform sampler2D picture;
in vec4 vColor;
in vec2 vTexture;
out vec4 o;
void main() { o = vColor * texture(picture, vTexture).r; })";

constexpr const char* pictureProgram = R"(
uniform sampler2D picture;
in vec4 vColor;
in vec2 vTexture;
flat in vec2 vLook;
out vec4 o;
#ifdef DISSOLVE
uniform sampler2D noise;
#endif
void main()
{
    vec4 c = texture(picture, vTexture); // premultiplied alpha
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), vLook.x);
#ifdef DISSOLVE
    float left = texture(noise, gl_FragCoord.xy / 256.0).r - vLook.y;
    if (left < 0.0)
        discard;
    // The image glows orange where it is about to dissolve.
    c.rgb += vec3(1.0, 0.55, 0.15) * c.a * smoothstep(0.05, 0.0, left) * step(0.001, vLook.y);
#endif
    o = c * vColor;
})";

uint32_t Packed(const Vector4& c)
{
    const auto byte = [](float f) { return uint32_t(Clamp01(f) * 255 + 0.5f); };
    return byte(c.x) | byte(c.y) << 8 | byte(c.z) << 16 | byte(c.w) << 24;
}

uint16_t Packed(float texturePlace)
{
    return uint16_t(texturePlace * 65535 + 0.5f);
}

bool IsWhole(float f) // faster than std::round, which is a library call
{
    return std::abs(f - float(int(f + (f < 0 ? -0.5f : 0.5f)))) < 0.01f;
}

// Horizontal and vertical sides on whole pixels need no antialiasing.
bool IsSharp(Vector2 a, Vector2 b)
{
    return (std::abs(a.x - b.x) < 0.001f && IsWhole(a.x)) || (std::abs(a.y - b.y) < 0.001f && IsWhole(a.y));
}

Vector2 Outward(Vector2 from, Vector2 to) // normal of a side, if the shape is counterclockwise
{
    return Normalized(Vector2(to.y - from.y, from.x - to.x));
}

float Cross(Vector2 a, Vector2 b)
{
    return a.x * b.y - a.y * b.x;
}

// Limits the shift of a corner to two pixels. At an acute angle, it would be much longer.
Vector2 Shortened(Vector2 by)
{
    const float length = glm::length(by);
    return length > 2 ? by * (2 / length) : by;
}

// Returns how far the corner between two sides moves if each side moves outward by its own distance.
Vector2 CornerShift(Vector2 normalA, float a, Vector2 normalB, float b)
{
    const float cross = Cross(normalA, normalB);
    if (std::abs(cross) < 0.02f) // nearly parallel
        return normalA * std::max(a, b);
    const Vector2 by = Vector2(a * normalB.y - b * normalA.y, b * normalA.x - a * normalB.x) / cross;
    return Shortened(by);
}
}

Transform2 Transform2::operator*(const Transform2& inner) const
{
    return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, (*this)(inner.move)};
}

Transform2 Transform2::Inverse() const
{
    const float size = x.x * y.y - x.y * y.x;
    if (size == 0)
        return {{0, 0}, {0, 0}, {0, 0}};
    Transform2 back{Vector2(y.y, -x.y) / size, Vector2(-y.x, x.x) / size, {0, 0}};
    back.move = -back(move);
    return back;
}

Transform2 Transform2::About(Vector2 pivot, Vector2 scale, float degrees)
{
    const float c = std::cos(degrees * ToRadians), s = std::sin(degrees * ToRadians);
    Transform2 t{Vector2(c, s) * scale.x, Vector2(-s, c) * scale.y, {0, 0}};
    t.move = pivot - t(pivot);
    return t;
}

struct Painter::Cells // cells of a grid over the screen that a shape might touch
{
    int from = 0, to = gridRows - 1; // rows
    uint32_t columns = ~0u;          // one bit each
};

struct Painter::Cover // all cells that a draw call touches
{
    std::array<uint32_t, gridRows> rows{};

    bool Meets(const Cells& cells) const
    {
        for (int row = cells.from; row <= cells.to; row++)
            if (rows[size_t(row)] & cells.columns)
                return true;
        return false;
    }
    void Add(const Cells& cells)
    {
        for (int row = cells.from; row <= cells.to; row++)
            rows[size_t(row)] |= cells.columns;
    }
};

struct Painter::Draw
{
    Kind kind = Kind::Plain;
    const GlTexture* texture = nullptr;
    PictureLook look;
    int view = 0;
    std::vector<uint32_t> indices;
    Cover cover;
};

struct Painter::Resources
{
    struct Program
    {
        GlProgram program;
        int view = -1, look = -1;
        Program(const char* name, const char* pixel, const char* defines = "")
            : program(name, vertexProgram, pixel, defines)
        {
            view = program.Find("view");
            look = program.Find("look");
            program.Use();
            GlProgram::Set(program.Find("noise"), 1);
        }
    };
    Program plain{"plain", plainProgram}, glyph{"glyph", glyphProgram}, picture{"picture", pictureProgram},
        dissolve{"dissolve", pictureProgram, "#define DISSOLVE\n"};
    GlGeometry geometry{sizeof(Vertex),
                        {{GlType::Float, 2, offsetof(Vertex, place)},
                         {GlType::Short, 2, offsetof(Vertex, u), true},
                         {GlType::Byte, 4, offsetof(Vertex, color), true}}};
    GlTexture atlas{{.width = Glyphs::Size, .height = Glyphs::Size, .format = GlFormat::Grey}};
    GlTexture noise{{.width = 256, .height = 256, .format = GlFormat::Grey, .repeat = true},
                    CloudyNoise(256, 256, 1, 32).data()};

    void TakeGlyphs();
};

void Painter::Resources::TakeGlyphs()
{
    int first, last;
    if (Glyphs::Instance().TakeChangedRows(first, last))
        atlas.Fill(0, first, Glyphs::Size, last - first,
                   Glyphs::Instance().Texels().data() + size_t(first) * Glyphs::Size);
}

Painter::Painter() = default;
Painter::~Painter() = default;

// --- a frame

void Painter::Begin(int wide, int high)
{
    width = wide;
    height = high;
    clip = {0, 0, float(wide), float(high)};
    transform = {};
    alpha = 1;
    vertices.clear();
    views.clear();
    drawCount = 0;
    current = nullptr;
    SetView(nullptr);
}

void Painter::FreeGraphics()
{
    resources.reset();
    Glyphs::Instance().SendAgain();
}

void Painter::SetView(const Matrix4* view)
{
    Matrix4 flat(1);
    flat[0][0] = 2 / float(width);
    flat[1][1] = 2 / float(height);
    flat[3] = {-1, -1, 0, 1};
    views.push_back(view ? *view : flat);
    inWorld = view != nullptr;
    firstOfView = drawCount;
}

void Painter::Show()
{
    Show({0, 0, float(width), float(height)});
}

void Painter::Show(const Rect& viewport)
{
    if (!drawCount)
        return;
    if (!resources)
        resources = std::make_unique<Resources>();
    resources->TakeGlyphs();
    indices.clear();
    for (int i = 0; i < drawCount; i++)
        indices.insert(indices.end(), draws[size_t(i)].indices.begin(), draws[size_t(i)].indices.end());
    resources->geometry.SetVertices(vertices.data(), vertices.size() * sizeof(Vertex), true);
    resources->geometry.SetIndices(std::span<const uint32_t>(indices), true);
    Gl::SetViewport(viewport);
    Gl::NoScissor();
    Gl::SetDepth(false, false);
    Gl::SetFaces(false);
    Gl::SetBlend(GlBlend::Over);

    size_t first = 0;
    for (int i = 0; i < drawCount; i++)
    {
        const Draw& draw = draws[size_t(i)];
        const Resources::Program& program = draw.kind == Kind::Plain   ? resources->plain
                                            : draw.kind == Kind::Glyph ? resources->glyph
                                            : draw.look.cutOff > 0     ? resources->dissolve
                                                                       : resources->picture;
        program.program.Use();
        GlProgram::Set(program.view, views[size_t(draw.view)]);
        if (draw.kind == Kind::Glyph)
            resources->atlas.Bind(0);
        if (draw.kind == Kind::Picture)
        {
            draw.texture->Bind(0);
            resources->noise.Bind(1);
            GlProgram::Set(program.look, Vector2(draw.look.grey, draw.look.cutOff));
        }
        resources->geometry.Draw(first, draw.indices.size());
        first += draw.indices.size();
    }
}

// Finds a draw call for `points`: an earlier one of the same kind, or a new one if something in between overlaps them.
bool Painter::Join(Kind kind, const GlTexture* texture, const PictureLook& look)
{
    if (points.empty())
        return false;
    Vector2 low = points[0].place, high = low;
    for (const Vertex& p : points)
    {
        low = glm::min(low, p.place);
        high = glm::max(high, p.place);
    }
    low = glm::max(low, Vector2(clip.x, clip.y));
    high = glm::min(high, Vector2(clip.Right(), clip.Top()));
    if (low.x >= high.x || low.y >= high.y || alpha <= 0)
        return false;

    Cells cells;
    if (!inWorld)
    {
        const auto cell = [](float at, int size, int count)
        { return std::clamp(int(at) * count / size, 0, count - 1); };
        const int left = cell(low.x - 1, width, gridColumns), right = cell(high.x + 1, width, gridColumns);
        cells = {cell(low.y - 1, height, gridRows), cell(high.y + 1, height, gridRows),
                 uint32_t((2ull << right) - (1ull << left))};
    }

    current = nullptr;
    for (int i = drawCount - 1; i >= firstOfView; i--)
    {
        Draw& draw = draws[size_t(i)];
        if (draw.kind == kind && draw.texture == texture && draw.look == look)
        {
            current = &draw;
            break;
        }
        if (draw.cover.Meets(cells))
            break;
    }
    if (!current)
    {
        if (drawCount == int(draws.size()))
            draws.emplace_back();
        current = &draws[size_t(drawCount++)];
        current->kind = kind;
        current->texture = texture;
        current->look = look;
        current->view = int(views.size()) - 1;
        current->indices.clear();
        current->cover = {};
    }
    current->cover.Add(cells);
    return true;
}

// --- vertices

Vector4 Painter::Shown(const Color& color) const
{
    const float a = color.a * alpha;
    return {color.r * a, color.g * a, color.b * a, a};
}

bool Painter::IsInside(std::span<const Vertex> shape) const
{
    bool inside = true;
    for (const Vertex& p : shape)
        inside &= p.place.x >= clip.x && p.place.y >= clip.y && p.place.x <= clip.Right() && p.place.y <= clip.Top();
    return inside;
}

void Painter::Emit()
{
    if (!IsInside(points))
        CutFaces();
    const auto first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), points.begin(), points.end());
    const size_t before = current->indices.size();
    current->indices.resize(before + 3 * faces.size());
    uint32_t* index = current->indices.data() + before;
    for (const Face& face : faces)
        for (const uint16_t corner : face)
            *index++ = first + corner;
}

void Painter::CutFaces()
{
    const auto between = [](const Vertex& a, const Vertex& b, float t)
    {
        const auto mix = [t](uint32_t from, uint32_t to)
        { return uint32_t(LerpUnclamped(float(from), float(to), t) + 0.5f); };
        Vertex mixed{LerpUnclamped(a.place, b.place, t), uint16_t(mix(a.u, b.u)), uint16_t(mix(a.v, b.v)), 0};
        for (int shift = 0; shift < 32; shift += 8)
            mixed.color |= mix(a.color >> shift & 255, b.color >> shift & 255) << shift;
        return mixed;
    };
    const auto keep = [&](int axis, float sign, float limit) // clips `cut` at one side
    {
        other.clear();
        for (size_t i = 0; i < cut.size(); i++)
        {
            const Vertex &a = cut[i], &b = cut[(i + 1) % cut.size()];
            const float da = sign * (a.place[axis] - limit), db = sign * (b.place[axis] - limit);
            if (da >= 0)
                other.push_back(a);
            if ((da < 0) != (db < 0))
                other.push_back(between(a, b, da / (da - db)));
        }
        cut.swap(other);
    };
    whole.swap(points);
    wholeFaces.swap(faces);
    points.clear();
    faces.clear();
    for (const Face& face : wholeFaces)
    {
        cut.clear();
        for (const uint16_t corner : face)
            cut.push_back(whole[corner]);
        if (!IsInside(cut))
        {
            keep(0, 1, clip.x);
            keep(0, -1, clip.Right());
            keep(1, 1, clip.y);
            keep(1, -1, clip.Top());
        }
        AddFan(points.size(), cut.size());
        points.insert(points.end(), cut.begin(), cut.end());
    }
}

void Painter::AddFan(size_t first, size_t count)
{
    for (size_t i = first + 2; i < first + count; i++)
        faces.push_back({uint16_t(first), uint16_t(i - 1), uint16_t(i)});
}

void Painter::AddQuad(size_t a, size_t b, size_t c, size_t d)
{
    faces.push_back({uint16_t(a), uint16_t(b), uint16_t(c)});
    faces.push_back({uint16_t(a), uint16_t(c), uint16_t(d)});
}

void Painter::Turn()
{
    if (!transform.IsMove() || transform.move != Vector2(0, 0))
        for (Vertex& p : points)
            p.place = transform(p.place);
}

// Sides that are slanted or between two pixels are antialiased: they get a strip, one pixel wide, that fades out.
void Painter::AddShape(Kind kind, const GlTexture* texture, const PictureLook& look)
{
    Turn();
    if (!Join(kind, texture, look))
        return;

    const size_t count = points.size();
    faces.clear();
    AddFan(0, count);
    uint64_t softSides = 0;
    float area = 0;
    for (size_t i = 0; i < count; i++)
    {
        const Vector2 a = points[i].place, b = points[(i + 1) % count].place;
        area += Cross(a, b);
        softSides |= uint64_t(!IsSharp(a, b)) << i;
    }
    if (softSides)
    {
        const float turn = area < 0 ? -1 : 1;
        const auto normal = [&](size_t side)
        { return turn * Outward(points[side].place, points[(side + 1) % count].place); };
        const auto shift = [&](size_t side) { return softSides >> side & 1 ? 0.5f : 0; };
        const Vector2 last = normal(count - 1);
        Vector2 a = last;
        points.resize(2 * count); // first the inner ones, then the outer ones
        for (size_t i = 0; i < count; i++)
        {
            const size_t before = (i + count - 1) % count, next = (i + 1) % count;
            const Vector2 b = next ? normal(i) : last;
            const Vector2 by = CornerShift(a, shift(before), b, shift(i));
            points[count + i] = {points[i].place + by, points[i].u, points[i].v, 0};
            points[i].place -= by;
            a = b;
            if (softSides >> i & 1)
                AddQuad(i, count + i, count + next, next);
        }
    }
    Emit();
}

// --- shapes

// Writes the corners of a rectangle to `to`, counterclockwise, two for each one that is cut. Returns their number.
static int CutCorners(const Rect& r, const Cuts& cuts, Vector2 (&to)[8])
{
    int count = 0;
    const auto add = [&](float cut, Vector2 corner, Vector2 before, Vector2 after)
    {
        to[count++] = corner + before * cut;
        if (cut > 0)
            to[count++] = corner + after * cut;
    };
    add(cuts.bottomLeft, {r.x, r.y}, {0, 1}, {1, 0});
    add(cuts.bottomRight, {r.Right(), r.y}, {-1, 0}, {0, 1});
    add(cuts.topRight, {r.Right(), r.Top()}, {0, -1}, {-1, 0});
    add(cuts.topLeft, {r.x, r.Top()}, {1, 0}, {0, -1});
    return count;
}

void Painter::Shape(const Rect& r, const Cuts& cuts, const Fill& fill)
{
    if (r.width <= 0 || r.height <= 0)
        return;
    Vector2 places[8];
    Polygon(std::span(places, size_t(CutCorners(r, cuts, places))), fill);
}

void Painter::Polygon(std::span<const Vector2> places, const Fill& fill)
{
    assert(places.size() >= 3 && places.size() <= 64);
    float low = places[0].y, high = low;
    for (const Vector2 p : places)
    {
        low = std::min(low, p.y);
        high = std::max(high, p.y);
    }
    points.clear();
    const Vector4 top = Shown(fill.top), bottom = Shown(fill.bottom);
    const uint32_t lowest = Packed(bottom);
    const bool even = top == bottom;
    for (const Vector2 p : places)
        points.push_back({p, 0, 0, even ? lowest : Packed(LerpUnclamped(bottom, top, InverseLerp(low, high, p.y)))});
    AddShape(Kind::Plain);
}

void Painter::Line(std::span<const Vector2> places, float wide, const Color& color, bool closed)
{
    const size_t count = places.size();
    if (count < 2)
        return;
    left.clear();
    right.clear();
    const auto normal = [&](size_t segment) { return Outward(places[segment], places[(segment + 1) % count]); };
    for (size_t i = 0; i < count; i++)
    {
        // The segments before and after this point. The ends of an open line have only one.
        const size_t before = i > 0 ? i - 1 : closed ? count - 1 : 0;
        const size_t after = closed || i + 1 < count ? i : i - 1;
        const Vector2 a = normal(before), b = normal(after);
        const Vector2 middle = Normalized(a + b);
        const Vector2 side = middle * (wide / 2 / std::max(0.3f, glm::dot(middle, a)));
        left.push_back(places[i] - side);
        right.push_back(places[i] + side);
    }
    AddStrip(color, closed);
}

void Painter::Ring(Vector2 middle, float innerRadius, float outerRadius, int sides, float from, float to,
                   const Color& color, float offset)
{
    to = std::min(to, from + 1);
    if (to <= from || outerRadius <= 0)
        return;
    left.clear();
    right.clear();
    const auto add = [&](float part) // angle, from 0 to 1
    {
        const float side = std::floor(part * float(sides) - offset + 0.0001f);
        const float angle = part * 2 * Pi, middleOfSide = (side + 0.5f + offset) / float(sides) * 2 * Pi;
        const float reach = std::cos(Pi / float(sides)) / std::cos(angle - middleOfSide); // 1 at the corners
        const Vector2 direction = Vector2(std::sin(angle), std::cos(angle)) * reach;
        left.push_back(middle + direction * outerRadius);
        right.push_back(middle + direction * innerRadius);
    };
    const bool closed = to - from >= 1;
    if (!closed)
        add(from);
    const float first = closed ? offset : std::floor(from * float(sides) - offset) + 1 + offset;
    for (float corner = first; corner / float(sides) < (closed ? 1 : to) - 0.0001f; corner++)
        add(corner / float(sides));
    if (!closed)
        add(to);
    if (closed && innerRadius <= 0)
        Polygon(left, color);
    else
        AddStrip(color, closed);
}

// Adds the area between `left` and `right`, with antialiased edges all around.
void Painter::AddStrip(const Color& color, bool closed)
{
    const size_t count = left.size();
    for (std::vector<Vector2>* const side : {&left, &right})
        for (Vector2& p : *side)
            p = transform(p);
    const auto shift = [&](const std::vector<Vector2>& side, size_t joint, Vector2 outward) // by half a pixel
    {
        const bool first = !closed && joint == 0, last = !closed && joint == count - 1;
        const size_t from = last ? joint - 1 : joint, to = from + 1 < count ? from + 1 : 0;
        const Vector2 along = Normalized(side[to] - side[from]);
        const float sine = std::abs(Cross(outward, along));
        if (sine < 0.02f) // this edge has no length
            return Vector2(0, 0);
        return Shortened((outward + along * float(last - first)) * (0.5f / sine));
    };
    points.resize(4 * count); // per joint: outside and inside the left edge, inside and outside the right one
    faces.clear();
    const uint32_t shown = Packed(Shown(color));
    for (size_t i = 0, at = 0; i < count; i++, at += 4)
    {
        const Vector2 across = Normalized(left[i] - right[i]);
        const Vector2 byLeft = shift(left, i, across), byRight = shift(right, i, -across);
        points[at] = {left[i] + byLeft, 0, 0, 0};
        points[at + 1] = {left[i] - byLeft, 0, 0, shown};
        points[at + 2] = {right[i] - byRight, 0, 0, shown};
        points[at + 3] = {right[i] + byRight, 0, 0, 0};
        const size_t next = i + 1 < count ? at + 4 : 0;
        if (next || closed)
            for (size_t side = 0; side < 3; side++)
                AddQuad(at + side, next + side, next + side + 1, at + side + 1);
        if (!closed && (i == 0 || !next))
            AddQuad(at, at + 1, at + 2, at + 3);
    }
    if (Join(Kind::Plain, nullptr, {}))
        Emit();
}

// --- letters, icons, images

void Painter::AddGlyph(const Glyph& glyph, Vector2 lowerLeft, uint32_t color)
{
    const float x = lowerLeft.x, y = lowerLeft.y, wide = glyph.width, high = glyph.height;
    constexpr float texel = 1.0f / Glyphs::Size;
    const uint16_t u = Packed(glyph.x * texel), v = Packed(glyph.y * texel);
    const uint16_t u2 = Packed((glyph.x + wide) * texel), v2 = Packed((glyph.y + high) * texel);
    const size_t first = points.size();
    points.insert(points.end(), {{{x, y}, u, v2, color},
                                 {{x + wide, y}, u2, v2, color},
                                 {{x + wide, y + high}, u2, v, color},
                                 {{x, y + high}, u, v, color}});
    AddQuad(first, first + 1, first + 2, first + 3);
}

void Painter::Text(const TextLines& lines, Vector2 lowerLeft, const Color* allInOne)
{
    lowerLeft = glm::round(lowerLeft);
    points.clear();
    faces.clear();
    for (const TextLines::Letter& letter : lines.letters)
        if (letter.glyph.width)
            AddGlyph(letter.glyph, lowerLeft + Vector2(letter.x, letter.y),
                     Packed(Shown(allInOne ? *allInOne : letter.color)));
    Turn();
    if (Join(Kind::Glyph, nullptr, {}))
        Emit();
}

void Painter::Icon(const IconShape* icon, Vector2 middle, float size, const Color& first, const Color& second)
{
    const int pixels = int(std::lround(size));
    if (!icon || pixels <= 0)
        return;
    const Vector2 lowerLeft = glm::round(middle - Vector2(float(pixels) / 2));
    for (size_t i = 0; i < icon->layers.size(); i++)
        if (const Glyph glyph = Glyphs::Instance().IconGlyph(*icon, int(i), pixels); glyph.width)
        {
            points.clear();
            faces.clear();
            AddGlyph(glyph, lowerLeft, Packed(Shown(icon->layers[i].tone == Tone::First ? first : second)));
            Turn();
            if (Join(Kind::Glyph, nullptr, {}))
                Emit();
        }
}

void Painter::Picture(const GlTexture& texture, const Rect& part, const Rect& r, const Cuts& cuts,
                      const PictureLook& look)
{
    Vector2 places[8];
    Picture(texture, part, r, std::span<const Vector2>(places, size_t(CutCorners(r, cuts, places))), look);
}

void Painter::Picture(const GlTexture& texture, const Rect& part, const Rect& r, std::span<const Vector2> outline,
                      const PictureLook& look)
{
    if (r.width <= 0 || r.height <= 0)
        return;
    const uint32_t tint = Packed(Shown(look.tint));
    points.clear();
    for (const Vector2 p : outline)
        points.push_back({p, Packed(part.x + (p.x - r.x) / r.width * part.width),
                          Packed(part.y + (p.y - r.y) / r.height * part.height), tint});
    AddShape(Kind::Picture, &texture, {{}, look.grey, look.cutOff});
}

#include "Renderer.h"
#include "engine/core/Log.h"
#include "Noise.h"
#include "SmoothEdges.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <ranges>
#include <string>

// --- programs

static constexpr const char* worldCorner = R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 normal;
layout(location = 2) in float slotAndPart;
layout(location = 3) in vec4 color;      // alpha: light of its own, 1 is unlit

uniform mat4 view;
uniform vec3 eye;
uniform vec3 toSun, sun, sky, ground;
uniform vec4 fog;                        // color, where it begins
uniform vec4 gradeA;                     // contrast, pivot, saturation, one by the depth of the fog
uniform vec4 gradeB, gradeC;             // shadows and edge, lights and blend of the lookup picture
uniform mat4 toShadows, toNear;
uniform sampler3D lookup;
#ifdef PARTS
uniform mat4 parts[16];
uniform vec3 slots[6];
uniform vec4 cover;                      // a color over everything, by its alpha
uniform vec3 look;                       // cutoff, alpha, own light
#endif
#if defined(PRESSED) || defined(MIRRORED)
uniform vec4 plane;                      // the ground below: direction up, height along it
#endif

vec3 Grade(vec3 c)
{
    c = (c - gradeA.y) * gradeA.x + gradeA.y;
    c = mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, gradeA.z);
    float light = clamp(dot(c, vec3(0.299, 0.587, 0.114)), 0.0, 1.0);
    c = max(c * mix(vec3(1.0), gradeC.rgb, light) + gradeB.rgb * (1.0 - light), 0.0);
#ifdef LOOKUP
    c = mix(c, textureLod(lookup, clamp(c, 0.0, 1.0) * (15.0 / 16.0) + 0.5 / 16.0, 0.0).rgb, gradeC.a);
#endif
    return c;
}
float Far(float depth) { return smoothstep(0.0, 1.0, (depth - fog.a) * gradeA.w); }
float Edge(vec4 clip)
{
    float away = clamp(length(clip.xy * vec2(1.1, 1.0)) / max(clip.w, 0.1) - 0.39, 0.0, 1.0);
    return 1.0 - gradeB.a * away * away * (3.0 - 2.0 * away);
}
)";

// The corner of a level or a model, in sunlight and in shade.
static constexpr const char* litCorner = R"(
out vec3 vLit;
#ifndef SUNNY
out vec3 vShade, vShadow;
#endif
#ifdef NEAR
out vec3 vNear;
#endif
#ifdef DISSOLVE
out vec4 vNoise;
#endif
#ifdef SEETHROUGH
out float vAlpha;
#endif
void main()
{
    vec4 world = vec4(place, 1.0);
    vec3 n = normal, c = color.rgb;
    float own = color.a;
#ifdef PARTS
    int both = int(slotAndPart);
    mat4 part = parts[both >> 4];
    world = part * world;
    n = normalize(mat3(part) * n);
    c = mix(c * slots[both & 15], cover.rgb, cover.a);
    own += look.z;
#endif
    gl_Position = view * world;
    vec3 around = mix(ground, sky, 0.5 + 0.5 * n.y) + own;
    vec3 shade = color.a > 0.998 ? c : c * around;
    vec3 lit = color.a > 0.998 ? c : c * (around + sun * max(dot(n, toSun), 0.0));
    float far = Far(gl_Position.w), edge = Edge(gl_Position);
#ifdef PARTS
    if ((both & 15) == 5) far = 0.0;     // sky
#endif
    vLit = Grade(min(mix(lit, fog.rgb, far), 1.0)) * edge;
#ifndef SUNNY
    vShade = Grade(min(mix(shade, fog.rgb, far), 1.0)) * edge;
    // A face never lies in its own shadow: an upright one is only a few texels wide in that picture.
    vShadow = (toShadows * (world + vec4(n * mix(0.19, 0.05, smoothstep(0.8, 0.97, abs(n.y))), 0.0))).xyz;
#endif
#ifdef NEAR
    float reach = 1.0 / length(vec3(toNear[0].x, toNear[1].x, toNear[2].x));
    vNear = (toNear * (world + vec4(n * (0.01 + 0.001 * reach), 0.0))).xyz; // a face is not in its own shadow
#endif
#ifdef DISSOLVE
    vNoise = vec4(place * 0.45, look.x);
#endif
#ifdef SEETHROUGH
    vAlpha = look.y;
#endif
#ifdef MIRRORED
    // Upside down below the ground, but as near as the ground is that shows it; what is deeper stays behind the rest.
    float high = max(dot(plane.xyz, world.xyz) - plane.w, 0.0), eyeHigh = dot(plane.xyz, eye) - plane.w;
    vec3 below = world.xyz - 2.0 * high * plane.xyz;
    vec3 onGround = mix(eye, below, eyeHigh / (eyeHigh + high));
    vec4 shown = view * vec4(onGround + normalize(eye - onGround) * 0.06, 1.0);
    gl_Position = view * vec4(below, 1.0);
    gl_Position.z = gl_Position.w * shown.z / shown.w + gl_Position.z * 0.001;
    vAlpha *= clamp(1.0 - high * 0.5, 0.0, 1.0);
#endif
}
)";

// 1 in the sun. Heights come in steps of 6 cm, and a face is not in its own shadow.
static constexpr const char* light = R"(
uniform sampler2D shadows;
float Light(vec3 at)
{
    vec2 above = texture(shadows, at.xy).rg; // how high, and how much of the place lies below it
    return clamp(max((at.z - above.r) * 100.0 + 0.9, (0.38 - above.g) * 7.0 + 0.5), 0.0, 1.0);
}
)";

static constexpr const char* litPixel = R"(
in vec3 vLit;
#ifndef SUNNY
in vec3 vShade, vShadow;
#endif
out vec4 o;
#ifdef NEAR
in vec3 vNear;
uniform sampler2DShadow nearest;
#endif
#ifdef DISSOLVE
in vec4 vNoise;
uniform sampler3D noise;
#endif
#ifdef SEETHROUGH
in float vAlpha;
#endif
void main()
{
#ifdef SUNNY
    vec3 c = vLit;
#else
    float light = Light(vShadow);
#ifdef NEAR
    vec3 aside = vec3(0.6, 0.6, 0.0) / float(textureSize(nearest, 0).x);
    light *= 0.5 * (texture(nearest, vNear + aside) + texture(nearest, vNear - aside));
#endif
    vec3 c = mix(vShade, vLit, light);
#endif
#ifdef DISSOLVE
    float left = texture(noise, vNoise.xyz).r - vNoise.w;
    if (left < 0.0)
        discard;
    c = mix(vec3(1.0, 0.72, 0.25), mix(vec3(0.95, 0.3, 0.06), c, smoothstep(0.05, 0.14, left)), smoothstep(0.0, 0.05, left));
#endif
#ifdef SEETHROUGH
    o = vec4(c * vAlpha, vAlpha);
#else
    o = vec4(c, 1.0);
#endif
}
)";

// What moves is drawn a second time, pressed flat onto the ground along the sunlight: first into a picture aside, which
// is finer than the view, then the box around it, which takes soft edges from there.
static constexpr const char* pressedCorner = R"(
uniform vec3 darkness;
out vec3 vDark, vShadow;
void main()
{
    int both = int(slotAndPart);
    vec3 world = (parts[both >> 4] * vec4(place, 1.0)).xyz;
    world -= toSun * ((dot(plane.xyz, world) - plane.w) / dot(plane.xyz, toSun));
    float eyeHigh = dot(plane.xyz, eye) - plane.w;
    gl_Position = view * vec4(mix(world, eye, min(0.14 / max(eyeHigh, 0.1), 0.5)), 1.0); // the same pixel, over kerbs
    vDark = mix(darkness, vec3(1.0), Far(gl_Position.w));
    vShadow = (toShadows * vec4(world + plane.xyz * 0.1, 1.0)).xyz; // as the ground there looks it up
}
)";

static constexpr const char* pressedPixel = "out vec4 o; void main() { o = vec4(1.0); }";

static constexpr const char* fallenPixel = R"(
in vec3 vDark, vShadow;
out vec4 o;
uniform sampler2D fallen;
uniform float finer; // than the view
void main()
{
    vec2 pixel = finer / vec2(textureSize(fallen, 0)), at = gl_FragCoord.xy * pixel, aside = 0.5 * pixel;
    float dark = texture(fallen, at + aside).r + texture(fallen, at - aside).r +
                 texture(fallen, at + vec2(aside.x, -aside.y)).r + texture(fallen, at + vec2(-aside.x, aside.y)).r;
    // Nothing darkens twice, and where both shadows have soft edges no lighter line is left between them.
    vec3 left = vDark / mix(vDark, vec3(1.0), Light(vShadow));
    o = vec4(mix(vec3(1.0), left, 0.25 * dark), 1.0);
}
)";

// What moves as the sun sees it: so its parts throw shadows on one another.
static constexpr const char* nearCorner = R"(
void main() { gl_Position = toNear * (parts[int(slotAndPart) >> 4] * vec4(place, 1.0)) * 2.0 - 1.0; }
)";

static constexpr const char* blendCorner = R"(
layout(location = 1) in vec4 tint;       // multiplied by its alpha; alpha 0 adds light
uniform float lift;                      // metres nearer to the camera, for what lies on the ground
uniform mat4 placed;                     // marks belong to a level, which may have been moved
#ifdef PAINT
uniform vec3 darkness;
out vec3 vDark, vShadow;
#endif
out vec4 vTint;
void main()
{
    vec3 world = (placed * vec4(place, 1.0)).xyz;
    gl_Position = view * vec4(world + normalize(eye - world) * lift, 1.0);
    float far = Far(gl_Position.w);
    vec3 c = tint.rgb;
#ifdef LOOKUP
    float full = max(max(tint.a, 0.02), max(max(c.r, c.g), c.b));
    c = mix(c, Grade(c / full) * full, gradeC.a);
#endif
    vTint = vec4(mix(c, fog.rgb * tint.a, far) * Edge(gl_Position), tint.a);
#ifdef PAINT
    vDark = tint.a > 0.0 ? mix(darkness, vec3(1.0), far) : vec3(1.0);
    vShadow = (toShadows * vec4(world + vec3(0.0, 0.1, 0.0), 1.0)).xyz; // as the ground there looks it up
#endif
}
)";

static constexpr const char* blendPixel = "in vec4 vTint; out vec4 o; void main() { o = vTint; }";

// What is painted on a level lies in its shadows, too.
static constexpr const char* paintPixel = R"(
in vec4 vTint;
in vec3 vDark, vShadow;
out vec4 o;
void main() { o = vec4(vTint.rgb * mix(vDark, vec3(1.0), Light(vShadow)), vTint.a); }
)";

// Behind everything, and darker toward the corners of the picture like the rest.
static constexpr const char* skyCorner = R"(
uniform vec4 background;
out vec4 vTint;
void main()
{
    gl_Position = vec4(place.xy, 1.0, 1.0);
    vTint = vec4(background.rgb * Edge(gl_Position), background.a);
}
)";

namespace
{
enum Variant : unsigned // of the program for levels and models; any sum of them
{
    WithParts = 1,
    WithLookup = 2,
    Dissolving = 4,
    SeeThrough = 8,
    Mirrored = 16, // in the ground
    Sunny = 32,    // without any shadows
    Near = 64,     // in the shadow of what moves
    VariantCount = 128
};

enum Unit // where the pictures are bound, for all programs
{
    ShadowUnit,
    NoiseUnit,
    LookupUnit,
    NearUnit,
    FallenUnit
};

struct Program
{
    GlProgram program;
    int view, eye, toSun, sun, sky, ground, fog, gradeA, gradeB, gradeC; // of the camera and the theme
    int toShadows, toNear;
    int parts, slots, cover, look; // of a model
    int plane, darkness, lift, placed;
    unsigned knows = 0; // the view whose values it has
    const DrawnLevel* level = nullptr;

    void Make(const char* name, const std::string& corner, std::string_view pixel, const std::string& defines)
    {
        program = GlProgram(name, corner, pixel, defines);
        const std::pair<int*, const char*> uniforms[] = {
            {&view, "view"},     {&eye, "eye"},           {&toSun, "toSun"},   {&sun, "sun"},
            {&sky, "sky"},       {&ground, "ground"},     {&fog, "fog"},       {&gradeA, "gradeA"},
            {&gradeB, "gradeB"}, {&gradeC, "gradeC"},     {&parts, "parts"},   {&toShadows, "toShadows"},
            {&slots, "slots"},   {&look, "look"},         {&cover, "cover"},   {&plane, "plane"},
            {&lift, "lift"},     {&darkness, "darkness"}, {&placed, "placed"}, {&toNear, "toNear"}};
        for (const auto& [place, uniform] : uniforms)
            *place = program.Find(uniform);
        program.Use();
        GlProgram::Set(program.Find("shadows"), int(ShadowUnit));
        GlProgram::Set(program.Find("noise"), int(NoiseUnit));
        GlProgram::Set(program.Find("lookup"), int(LookupUnit));
        GlProgram::Set(program.Find("fallen"), int(FallenUnit));
        GlProgram::Set(program.Find("nearest"), int(NearUnit));
    }
};

struct Frustum
{
    Vector4 planes[6];
    explicit Frustum(const Matrix4& toClip)
    {
        const Matrix4 rows = glm::transpose(toClip);
        for (int axis = 0; axis < 3; axis++)
        {
            planes[axis * 2] = rows[3] + rows[axis];
            planes[axis * 2 + 1] = rows[3] - rows[axis];
        }
    }
    bool Sees(const Bounds& bounds, float around) const
    {
        const Vector3 middle = bounds.Middle(), half = bounds.Size() * 0.5f + around;
        for (const Vector4& plane : planes)
            if (Dot(Vector3(plane), middle) + plane.w + Dot(glm::abs(Vector3(plane)), half) < 0)
                return false;
        return true;
    }
};
}

Matrix4 Perspective(float height, float widthToHeight, float near, float far)
{
    return glm::perspectiveLH_NO(height * ToRadians, widthToHeight, near, far);
}

Matrix4 Parallel(float height, float widthToHeight, float near, float far)
{
    const float y = height / 2, x = y * widthToHeight;
    return glm::orthoLH_NO(-x, x, -y, y, near, far);
}

// --- the renderer

struct Renderer::Parts
{
    std::array<Program, VariantCount> lit;
    Program pressed, fallen, nearest, blend, blendLookup, paint, paintLookup, sky;
    ShadowTools levelShadows;
    GlTexture fallenShadows; // of what moves
    GlTexture nearToSun;     // how near what moves is to it
    Matrix4 toNear{1};       // from the world into that picture
    int finer = 2;           // than the view
    GlGeometry box;          // from -1 to 1
    GlGeometry grid;         // all over the view
    GlTexture noise, noShadows;
    SmoothEdges edges;
    GlTarget smooth;  // several samples, the size of the window
    GlTexture joined; // them as one; the window may have another format, which only takes finished colors

    // of the view that is being drawn
    unsigned viewNumber = 0;
    const View* view = nullptr;
    const Theme* theme = nullptr;
    Matrix4 toClip{1};
    const GlTexture* boundShadows = nullptr;
    struct Seen
    {
        float depth;
        const DrawnModel* model;
        const DrawnLevel* level; // whose shadows fall on it
        bool hasGround = false;  // that it leaves its mark on
        Vector4 ground{0};       // direction up, height along it
    };
    std::vector<Seen> seen;
    std::vector<const DrawnLevel*> levels;
    struct SeenSquare
    {
        float depth;
        const DrawnMesh* square;
    };
    std::vector<SeenSquare> squares;
    std::array<Matrix4, MeshCorner::PartCount> placed;

    void Use(Program& program, const DrawnLevel* level);
    void SetShadows(Program& program, const DrawnLevel* level);
    Program& Lit(unsigned variant);
    void ShowSmooth(const View& view);
    int PlaceParts(const DrawnModel& model);
    void DrawModel(const DrawnModel& model, const DrawnLevel* level, const Vector4* mirror = nullptr);
    void FindGround(Seen& each) const;
    void DrawMirrored();
    void DrawLevel(const DrawnLevel& level, const Frustum& frustum);
    void DrawSky();
    void DrawMarks(const DrawnLevel& level, const Frustum& frustum);
    void PressShadows();
    void LookFromSun();
    void DrawShadows();
    void UseBlend(float lift, const Matrix4& placed, const DrawnLevel* shadows = nullptr);
};

constexpr int GridWidth = 20, GridHeight = 12;

static GlGeometry Grid() // from -1 to 1
{
    std::vector<Vector3> corners;
    for (int y = 0; y < GridHeight; y++)
        for (int x = 0; x < GridWidth; x++)
            for (const Vector2 corner :
                 {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(0, 1), Vector2(1, 0), Vector2(1, 1)})
                corners.emplace_back((Vector2(x, y) + corner) / Vector2(GridWidth, GridHeight) * 2.f - 1.f, 0);
    GlGeometry grid(sizeof(Vector3), {{GlType::Float, 3, 0}});
    grid.SetCorners(corners.data(), corners.size() * sizeof(Vector3));
    return grid;
}

Renderer::Renderer() : parts(std::make_unique<Parts>())
{
    const std::uint8_t low = 0;
    parts->noShadows = GlTexture({.width = 1, .height = 1, .format = GlFormat::Grey}, &low);
    parts->noise = GlTexture({.width = 32, .height = 32, .format = GlFormat::Grey, .depth = 32, .repeat = true},
                             CloudyNoise(32, 32, 32, 4).data());
    const std::string world = worldCorner;
    constexpr const char* isPressed = "#define PARTS\n#define PRESSED\n";
    parts->pressed.Make("pressed shadow", world + pressedCorner, pressedPixel, isPressed);
    parts->nearest.Make("seen from the sun", world + nearCorner, "void main() {}", "#define PARTS\n");
    parts->fallen.Make("fallen shadow", world + pressedCorner, Join(light, fallenPixel), isPressed);
    constexpr Vector3 corners[] = {{-1, -1, -1}, {1, -1, -1}, {-1, 1, -1}, {1, 1, -1},
                                   {-1, -1, 1},  {1, -1, 1},  {-1, 1, 1},  {1, 1, 1}};
    constexpr std::uint16_t sides[] = {0, 1, 3, 0, 3, 2, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4,
                                       2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 3, 7, 1, 7, 5};
    parts->box = GlGeometry(sizeof(Vector3), {{GlType::Float, 3, 0}});
    parts->box.SetCorners(corners, sizeof corners);
    parts->box.SetIndices(std::span(sides));
    // The second list of inputs belongs to another form of corner.
    const std::string blendWorld =
        Join("layout(location = 0) in vec3 place;\n", std::string_view(world).substr(world.find("uniform mat4 view")));
    parts->blend.Make("blends", blendWorld + blendCorner, blendPixel, "");
    parts->sky.Make("sky", blendWorld + skyCorner, blendPixel, "");
    parts->grid = Grid();
    parts->blendLookup.Make("blends, graded", blendWorld + blendCorner, blendPixel, "#define LOOKUP\n");
    const std::string paintedPixel = Join(light, paintPixel);
    parts->paint.Make("paint", blendWorld + blendCorner, paintedPixel, "#define PAINT\n");
    parts->paintLookup.Make("paint, graded", blendWorld + blendCorner, paintedPixel, "#define PAINT\n#define LOOKUP\n");
}

Renderer::~Renderer() = default;

void Renderer::WarmUp()
{
    parts->levelShadows.large = GlTexture(ShadowTools::Large);
}

Program& Renderer::Parts::Lit(unsigned variant)
{
    if (view->quality == Quality::Low)
        variant |= Sunny;
    Program& program = lit[variant];
    if (!program.program)
    {
        std::string defines;
        const std::pair<unsigned, const char*> words[] = {{WithParts, "#define PARTS\n"},
                                                          {WithLookup, "#define LOOKUP\n"},
                                                          {Dissolving, "#define DISSOLVE\n"},
                                                          {SeeThrough, "#define SEETHROUGH\n"},
                                                          {Mirrored, "#define MIRRORED\n"},
                                                          {Sunny, "#define SUNNY\n"},
                                                          {Near, "#define NEAR\n"}};
        for (const auto& [bit, word] : words)
            if (variant & bit)
                defines += word;
        program.Make("world", std::string(worldCorner) + litCorner, Join(light, litPixel), defines);
    }
    return program;
}

void Renderer::Parts::Use(Program& program, const DrawnLevel* level)
{
    program.program.Use();
    if (program.knows == viewNumber)
    {
        if (program.level != level)
            SetShadows(program, level);
        return;
    }
    program.knows = viewNumber;
    const Theme& t = *theme;
    const Grading& g = t.grading;
    GlProgram::Set(program.view, toClip);
    GlProgram::Set(program.eye, view->sight.eye);
    GlProgram::Set(program.toSun, t.toSun);
    GlProgram::Set(program.sun, t.sun);
    GlProgram::Set(program.sky, t.sky);
    GlProgram::Set(program.ground, t.ground);
    GlProgram::Set(program.fog, Vector4(t.fog.r, t.fog.g, t.fog.b, t.fogFrom));
    GlProgram::Set(program.gradeA,
                   Vector4(g.contrast, g.pivot, g.saturation, 1 / std::max(0.01f, t.fogTo - t.fogFrom)));
    GlProgram::Set(program.gradeB, Vector4(g.shadows, g.edge + view->edge));
    GlProgram::Set(program.gradeC, Vector4(g.lights, view->lookup ? view->lookupBlend : 0));
    GlProgram::Set(program.darkness, t.ShadowTint());
    GlProgram::Set(program.toNear, toNear);
    SetShadows(program, level);
}

void Renderer::Parts::SetShadows(Program& program, const DrawnLevel* level)
{
    program.level = level;
    const bool has = level && level->shadows;
    GlProgram::Set(program.toShadows, has ? level->toShadows : Matrix4(0));
    const GlTexture* wanted = has ? &level->shadows : &noShadows;
    if (wanted == boundShadows)
        return;
    boundShadows = wanted;
    wanted->Bind(ShadowUnit);
}

void Renderer::Parts::ShowSmooth(const View& view)
{
    if (view.into)
        return smooth.CopyTo(view.into, view.pixels, view.pixels);
    if (joined.Form().width != smooth.Width() || joined.Form().height != smooth.Height())
        joined = GlTexture({.width = smooth.Width(), .height = smooth.Height()});
    const GlTarget between(joined);
    smooth.CopyTo(&between, view.pixels, view.pixels);
    between.CopyTo(nullptr, view.pixels, view.pixels);
}

void Renderer::Draw(const View& view, const Theme& theme, std::span<DrawnLevel* const> levels,
                    std::span<const DrawnModel> models, const Blends* blends)
{
    Parts& p = *parts;
    const bool shadows = view.quality != Quality::Low;
    p.levels.clear();
    for (DrawnLevel* level : levels)
        if (level->layers & view.layers)
        {
            p.levels.push_back(level);
            if (shadows)
                level->PrepareShadows(p.levelShadows, theme.toSun, levels.size() == 1);
        }

    const GlTarget* into = view.into;
    if (view.quality == Quality::High)
    {
        const int width = int(view.pixels.Right()), height = int(view.pixels.Top());
        if (p.smooth.Width() < width || p.smooth.Height() < height)
            p.smooth = GlTarget(std::max(width, p.smooth.Width()), std::max(height, p.smooth.Height()), 4);
        into = &p.smooth;
    }
    // Not in a part of the window: what lies around it would run in.
    const bool smoothsEdges =
        view.quality == Quality::Medium && !view.into && view.background && view.pixels.x == 0 && view.pixels.y == 0;
    if (smoothsEdges)
        into = &p.edges.Into(view.pixels);

    p.viewNumber++;
    p.view = &view;
    p.theme = &theme;
    p.toClip = view.projection * view.toCamera;
    p.boundShadows = nullptr;
    p.noise.Bind(NoiseUnit);
    if (view.lookup)
        view.lookup->Bind(LookupUnit);

    const Frustum frustum(p.toClip);
    p.seen.clear();
    for (const DrawnModel& model : models)
    {
        constexpr float swing = 0.5f; // parts move, and shadows fall beside their model
        const Bounds bounds = Moved(model.mesh->bounds, model.place);
        if (!(model.layers & view.layers) || !frustum.Sees(bounds, swing))
            continue;
        const Vector3 middle = bounds.Middle();
        const DrawnLevel* level = nullptr;
        for (const DrawnLevel* candidate : p.levels)
            if (!level || candidate->Covers(middle))
                level = candidate;
        p.seen.push_back({Dot(middle - view.sight.eye, view.sight.forward), &model, level});
        if (shadows)
            p.FindGround(p.seen.back());
    }
    std::sort(p.seen.begin(), p.seen.end(), [](const auto& a, const auto& b) { return a.depth < b.depth; });
    if (shadows)
        p.PressShadows();
    if (view.quality == Quality::High && !p.seen.empty())
        p.LookFromSun();

    into ? into->Bind() : GlTarget::BindWindow();
    Gl::SetViewport(view.pixels);
    Gl::SetScissor(view.pixels);
    Gl::SetStencilOnce(false);
    Gl::SetBlend(GlBlend::Off);
    Gl::SetFaces(true);
    Gl::SetDepth(true, true);
    Gl::Clear(view.background, view.clearsDepth);

    for (const Parts::Seen& seen : p.seen)
        if (seen.model->alpha >= 1)
            p.DrawModel(*seen.model, seen.level);
    for (const DrawnLevel* level : p.levels)
        p.DrawLevel(*level, frustum);
    constexpr float onGround = 0.1f; // metres
    Gl::SetDepth(true, false);
    Gl::SetFaces(false);
    if (view.background && view.clearsDepth)
        p.DrawSky();
    Gl::SetBlend(GlBlend::Over);
    for (const DrawnLevel* level : p.levels)
        if (!level->markPieces.empty())
        {
            p.UseBlend(onGround, level->Placed(), shadows ? level : nullptr);
            p.DrawMarks(*level, frustum);
        }
    if (shadows)
        p.DrawShadows();
    if (view.shine > 0 && shadows)
        p.DrawMirrored();

    Gl::SetDepth(true, false);
    Gl::SetFaces(false);
    Gl::SetBlend(GlBlend::Over);
    if (blends)
    {
        p.UseBlend(onGround, Matrix4(1));
        blends->DrawGround();
    }
    Gl::SetFaces(true);
    for (auto seen = p.seen.rbegin(); seen != p.seen.rend(); ++seen)
        if (seen->model->alpha < 1)
            p.DrawModel(*seen->model, seen->level);
    Gl::SetFaces(false);
    if (blends)
    {
        p.UseBlend(0, Matrix4(1));
        blends->DrawAir();
    }
    Gl::SetBlend(GlBlend::Off);
    if (into == &p.smooth)
        p.ShowSmooth(view);
    if (smoothsEdges)
        p.edges.Show(view.pixels);
    GlTarget::BindWindow();
    Gl::NoScissor();
}

int Renderer::Parts::PlaceParts(const DrawnModel& model)
{
    const int count = model.mesh->parts;
    for (int i = 0; i < count; i++)
        placed[std::size_t(i)] = model.parts ? model.place * model.parts[i] : model.place;
    return count;
}

void Renderer::Parts::DrawModel(const DrawnModel& model, const DrawnLevel* level, const Vector4* mirror)
{
    unsigned variant = WithParts;
    if (view->lookup && view->lookupBlend > 0 && !(model.layers & view->ownColors))
        variant |= WithLookup;
    if (model.cutoff > 0)
        variant |= Dissolving;
    if (model.alpha < 1 || mirror)
        variant |= SeeThrough;
    if (mirror)
        variant |= Mirrored;
    else if (view->quality == Quality::High)
        variant |= Near;
    Program& program = Lit(variant);
    Use(program, level);
    if (mirror)
        GlProgram::Set(program.plane, *mirror);
    const int count = PlaceParts(model);
    GlProgram::Set(program.parts, std::span<const Matrix4>(placed.data(), std::size_t(count)));
    const Vector3 slots[6] = {Vector3(1),      model.colors[0], model.colors[1],
                              model.colors[2], model.colors[3], Vector3(1)};
    GlProgram::Set(program.slots, std::span<const Vector3>(slots));
    GlProgram::Set(program.cover, model.cover);
    GlProgram::Set(program.look,
                   Vector3(model.cutoff, mirror ? view->shine : model.alpha, model.ownLight + theme->ownLight));
    const bool turnedOver = glm::determinant(glm::mat3(model.place)) < 0; // some left parts are right ones
    if (mirror)
        Gl::SetFaces(false); // cars have no underside
    else if (turnedOver)
        Gl::SetFaces(true, true);
    model.mesh->geometry.Draw(0, model.mesh->indices);
    if (mirror || turnedOver)
        Gl::SetFaces(true);
}

void Renderer::Parts::DrawLevel(const DrawnLevel& level, const Frustum& frustum)
{
    squares.clear();
    for (const DrawnMesh& square : level.squares)
    {
        const Bounds bounds = Moved(square.bounds, level.Placed());
        if (frustum.Sees(bounds, 0))
            squares.push_back({Dot(bounds.Middle() - view->sight.eye, view->sight.forward), &square});
    }
    if (squares.empty())
        return;
    std::sort(squares.begin(), squares.end(), [](const auto& a, const auto& b) { return a.depth < b.depth; });

    const bool moved = level.Placed() != Matrix4(1);
    unsigned variant = moved ? unsigned(WithParts) : 0;
    if (view->lookup && view->lookupBlend > 0 && !(level.layers & view->ownColors))
        variant |= WithLookup;
    Program& program = Lit(variant);
    Use(program, &level);
    if (moved)
    {
        const Vector3 slots[6] = {Vector3(1), Vector3(1), Vector3(1), Vector3(1), Vector3(1), Vector3(1)};
        GlProgram::Set(program.parts, level.Placed());
        GlProgram::Set(program.slots, std::span<const Vector3>(slots));
        GlProgram::Set(program.cover, Vector4(0));
        GlProgram::Set(program.look, Vector3(0, 1, 0));
    }
    for (const SeenSquare& seen : squares)
        seen.square->geometry.Draw(0, seen.square->indices);
}

void Renderer::Parts::DrawSky()
{
    if (theme->grading.edge + view->edge <= 0)
        return; // it is there already
    Use(sky, nullptr);
    GlProgram::Set(sky.program.Find("background"), *view->background);
    grid.Draw(0, GridWidth * GridHeight * 6);
}

void Renderer::Parts::DrawMarks(const DrawnLevel& level, const Frustum& frustum)
{
    std::size_t from = 0, to = 0, begin = 0; // what is seen in a row is one draw
    for (const DrawnLevel::MarkPiece& piece : level.markPieces)
    {
        if (frustum.Sees(Moved(piece.bounds, level.Placed()), 0))
        {
            if (begin != to && to > from)
                level.marks.Draw(from, to - from);
            if (begin != to)
                from = begin;
            to = piece.end;
        }
        begin = piece.end;
    }
    if (to > from)
        level.marks.Draw(from, to - from);
}

void Renderer::Parts::FindGround(Seen& each) const
{
    constexpr float highest = 15; // above the ground, in metres
    const DrawnModel& model = *each.model;
    DrawnLevel::Ground below;
    if (!model.castsShadow || !model.mesh->casters || model.alpha < 1 || model.cutoff > 0.5f || !each.level)
        return;
    const Vector3 at(model.place[3]);
    if (!each.level->FindGround(at, below) || at.y > below.height + highest)
        return;
    each.hasGround = true;
    const Vector3 foot{at.x, below.height, at.z};
    each.ground = Vector4(below.up, Dot(below.up, foot));

    // In a low sun shadows reach far: that of a pole in the sand still lies on the road.
    constexpr float longest = 2, steepest = 0.3f;
    const float height = Moved(model.mesh->bounds, model.place).high.y - below.height;
    const Vector3 tip = foot - theme->toSun * (height / std::max(theme->toSun.y, 0.2f));
    const float length = Length(Flat(tip - foot));
    if (length < longest || !each.level->FindGround(tip, below))
        return;
    const Vector3 along = Vector3(tip.x, below.height, tip.z) - foot;
    if (std::abs(along.y) > length * steepest)
        return;
    const Vector3 up = Normalized(glm::cross(glm::cross(along, Vector3(each.ground)), along));
    each.ground = Vector4(up, Dot(up, foot));
}

// Twice: first only how near everything is, or parts would shine through one another.
void Renderer::Parts::DrawMirrored()
{
    Gl::SetDepth(true, true);
    Gl::SetBlend(GlBlend::Over);
    for (const bool colors : {false, true})
    {
        Gl::SetColorWriting(colors);
        for (const Seen& each : seen)
            if (each.hasGround)
                DrawModel(*each.model, each.level, &each.ground);
    }
}

void Renderer::Parts::PressShadows()
{
    if (std::ranges::none_of(seen, &Seen::hasGround))
        return;
    constexpr float large = 2048; // pixels: some cards take no pictures of twice that size
    finer = std::max(view->pixels.Right(), view->pixels.Top()) > large ? 1 : 2;
    const int width = int(view->pixels.Right()) * finer, height = int(view->pixels.Top()) * finer;
    const GlTextureForm& form = fallenShadows.Form();
    if (form.width < width || form.height < height)
        fallenShadows = GlTexture(
            {.width = std::max(width, form.width), .height = std::max(height, form.height), .format = GlFormat::Grey});
    const GlTarget intoShadows(fallenShadows);
    intoShadows.Bind();
    const float times = float(finer);
    const Rect pixels{view->pixels.x * times, view->pixels.y * times, view->pixels.width * times,
                      view->pixels.height * times};
    Gl::SetViewport(pixels);
    Gl::SetScissor(pixels);
    Gl::SetStencilOnce(false);
    Gl::SetBlend(GlBlend::Off);
    Gl::SetFaces(false);
    Gl::SetDepth(false, false);
    const Color nothing{0, 0, 0, 0};
    Gl::Clear(&nothing, false);
    for (const Seen& each : seen)
        if (each.hasGround)
        {
            Use(pressed, each.level);
            const int count = PlaceParts(*each.model);
            GlProgram::Set(pressed.parts, std::span<const Matrix4>(placed.data(), std::size_t(count)));
            GlProgram::Set(pressed.plane, each.ground);
            each.model->mesh->geometry.Draw(0, each.model->mesh->casters);
        }
}

void Renderer::Parts::LookFromSun()
{
    constexpr float farthest = 40; // metres: what is further away lies around the picture, in the light
    const Matrix4 turn = glm::lookAtLH(Vector3(0), -theme->toSun, std::abs(theme->toSun.y) > 0.99f ? Forward : Up);
    Bounds all{Vector3(1e9f), Vector3(-1e9f)};
    const auto casts = [](const Seen& each) {
        return each.depth < farthest && each.model->castsShadow && each.model->alpha >= 1 && each.model->cutoff <= 0.5f;
    };
    for (const Seen& each : seen | std::views::filter(casts))
    {
        const Bounds one = Moved(each.model->mesh->bounds, turn * each.model->place);
        all = {glm::min(all.low, one.low), glm::max(all.high, one.high)};
    }
    const Vector3 reach = glm::max(all.Size(), Vector3(0)) + 0.5f; // parts move
    toNear = glm::scale(Matrix4(1), 1.f / reach) * glm::translate(Matrix4(1), reach * 0.5f - all.Middle()) * turn;

    constexpr float single = 10; // metres: one car, in the garage
    const float size = std::max(reach.x, reach.y) < single ? 1024 : 2048;
    if (float(nearToSun.Form().width) != size)
        nearToSun = GlTexture({.width = int(size), .height = int(size), .format = GlFormat::Depth});
    const GlTarget intoNear(nearToSun);
    intoNear.Bind();
    const Rect pixels{0, 0, size, size};
    Gl::SetViewport(pixels);
    Gl::SetScissor(pixels);
    Gl::SetStencilOnce(false);
    Gl::SetBlend(GlBlend::Off);
    Gl::SetFaces(false);
    Gl::SetDepth(true, true);
    Gl::Clear(nullptr, true);
    Gl::SetDepthOffset(2, 4);
    for (const Seen& each : seen | std::views::filter(casts))
    {
        Use(nearest, each.level);
        const int count = PlaceParts(*each.model);
        GlProgram::Set(nearest.parts, std::span<const Matrix4>(placed.data(), std::size_t(count)));
        each.model->mesh->geometry.Draw(0, each.model->mesh->casters);
    }
    Gl::SetDepthOffset(0, 0);
    nearToSun.Bind(NearUnit);
}

void Renderer::Parts::DrawShadows()
{
    if (std::ranges::none_of(seen, &Seen::hasGround))
        return;
    Gl::SetDepth(true, false);
    Gl::SetFaces(false);
    Gl::SetBlend(GlBlend::Multiply);
    Gl::SetStencilOnce(true);
    fallenShadows.Bind(FallenUnit);
    constexpr float beside = 0.25f; // metres that parts may have moved out of the box
    fallen.program.Use();
    GlProgram::Set(fallen.program.Find("finer"), float(finer));
    for (const Seen& each : seen)
        if (each.hasGround)
        {
            Use(fallen, each.level);
            const Bounds& bounds = each.model->mesh->bounds;
            const Matrix4 around =
                glm::scale(glm::translate(each.model->place, bounds.Middle()), bounds.Size() * 0.5f + beside);
            GlProgram::Set(fallen.parts, around);
            GlProgram::Set(fallen.plane, each.ground);
            box.Draw(0, 36);
        }
    Gl::SetStencilOnce(false);
}

void Renderer::Parts::UseBlend(float lift, const Matrix4& placed, const DrawnLevel* shadows)
{
    const bool graded = view->lookup && view->lookupBlend > 0;
    Program& program = shadows ? graded ? paintLookup : paint : graded ? blendLookup : blend;
    Use(program, shadows);
    GlProgram::Set(program.lift, lift);
    GlProgram::Set(program.placed, placed);
}

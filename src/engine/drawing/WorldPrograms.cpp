#include "WorldPrograms.h"
#include "engine/core/Log.h"

static constexpr const char* worldCorner = R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 normal;
layout(location = 2) in float slotAndPart;
layout(location = 3) in vec4 color;      // alpha: emission; 1 ignores all light

uniform mat4 view;
uniform vec3 eye;
uniform vec3 toSun, sun, sky, ground;
uniform vec4 fog;                        // color, start distance
uniform vec4 gradeA;                     // contrast, contrast pivot, saturation, 1 / depth of the fog
uniform vec4 gradeB, gradeC;             // shadow tint and vignette, highlight tint and blend of the lookup table
uniform mat4 toShadows, toNear;
uniform sampler3D lookup;
#ifdef PARTS
uniform mat4 parts[16];
uniform vec3 slots[6];
uniform vec4 cover;                      // overlay color; alpha: opacity of the overlay
uniform vec3 look;                       // dissolve threshold, alpha, emission
#endif
#if defined(PRESSED) || defined(MIRRORED)
uniform vec4 plane;                      // of the ground: normal, distance from the origin
#endif

vec3 Recolor(vec3 c)
{
#ifdef LOOKUP
    c = mix(c, textureLod(lookup, clamp(c, 0.0, 1.0) * (15.0 / 16.0) + 0.5 / 16.0, 0.0).rgb, gradeC.a);
#endif
    return c;
}
vec3 Grade(vec3 c)
{
    c = (c - gradeA.y) * gradeA.x + gradeA.y;
    c = mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, gradeA.z);
    float light = clamp(dot(c, vec3(0.299, 0.587, 0.114)), 0.0, 1.0);
    return Recolor(max(c * mix(vec3(1.0), gradeC.rgb, light) + gradeB.rgb * (1.0 - light), 0.0));
}
float Far(float depth) { return smoothstep(0.0, 1.0, (depth - fog.a) * gradeA.w); }
float Edge(vec4 clip)
{
    float away = clamp(length(clip.xy * vec2(1.1, 1.0)) / max(clip.w, 0.1) - 0.39, 0.0, 1.0);
    return 1.0 - gradeB.a * away * away * (3.0 - 2.0 * away);
}
)";

// Vertex shader of levels and models. It computes their colors in sunlight and in shade.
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
    if ((both & 15) == 5) far = 0.0;     // slot 5: sky, which has no fog
#endif
    vLit = Grade(min(mix(lit, fog.rgb, far), 1.0)) * edge;
#ifndef SUNNY
    vShade = Grade(min(mix(shade, fog.rgb, far), 1.0)) * edge;
    // The offset along the normal keeps faces from shadowing themselves. Upright faces need a larger one, because they
    // cover only a few texels.
    vShadow = (toShadows * (world + vec4(n * mix(0.19, 0.05, smoothstep(0.8, 0.97, abs(n.y))), 0.0))).xyz;
#endif
#ifdef NEAR
    float reach = 1.0 / length(vec3(toNear[0].x, toNear[1].x, toNear[2].x));
    vNear = (toNear * (world + vec4(n * (0.01 + 0.001 * reach), 0.0))).xyz; // offset against self-shadowing
#endif
#ifdef DISSOLVE
    vNoise = vec4(place * 0.45, look.x);
#endif
#ifdef SEETHROUGH
    vAlpha = look.y;
#endif
#ifdef MIRRORED
    // Mirrors the model at the ground. It gets the depth of the ground, which would otherwise hide the reflection, plus
    // a little of its own depth, so that its parts hide each other correctly.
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

// Returns 1 in the sun and 0 in shade. Shadow maps store heights in steps of 6 cm, so the margins keep faces from
// shadowing themselves.
static constexpr const char* light = R"(
uniform sampler2D shadows;
float Light(vec3 at)
{
    vec2 above = texture(shadows, at.xy).rg; // height of the caster, and how much of the texel it covers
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

// Shadows of models take two passes. The first flattens models onto the ground along the sunlight, and draws them into
// a texture in screen space. The second flattens the box around each model in the same way. Inside it, the ground is
// darkened where the texture has a shadow, with soft edges.
static constexpr const char* pressedCorner = R"(
uniform vec3 darkness;
out vec3 vDark, vShadow;
void main()
{
    int both = int(slotAndPart);
    vec3 world = (parts[both >> 4] * vec4(place, 1.0)).xyz;
    world -= toSun * ((dot(plane.xyz, world) - plane.w) / dot(plane.xyz, toSun));
    float eyeHigh = dot(plane.xyz, eye) - plane.w;
    // Moves the shadow towards the camera, so that kerbs don't hide it.
    gl_Position = view * vec4(mix(world, eye, min(0.14 / max(eyeHigh, 0.1), 0.5)), 1.0);
    vDark = mix(darkness, vec3(1.0), Far(gl_Position.w));
    vShadow = (toShadows * vec4(world + plane.xyz * 0.1, 1.0)).xyz; // above the ground, against self-shadowing
}
)";

static constexpr const char* pressedPixel = "out vec4 o; void main() { o = vec4(1.0); }";

static constexpr const char* modelShadowPixel = R"(
in vec3 vDark, vShadow;
out vec4 o;
uniform sampler2D modelShadows;
uniform float finer; // resolution of modelShadows relative to the view
void main()
{
    vec2 pixel = finer / vec2(textureSize(modelShadows, 0)), at = gl_FragCoord.xy * pixel, aside = 0.5 * pixel;
    float dark = texture(modelShadows, at + aside).r + texture(modelShadows, at - aside).r +
                 texture(modelShadows, at + vec2(aside.x, -aside.y)).r + texture(modelShadows, at + vec2(-aside.x, aside.y)).r;
    // Don't darken ground that is already in shade, and leave no bright seam between two soft edges.
    vec3 left = vDark / mix(vDark, vec3(1.0), Light(vShadow));
    o = vec4(mix(vec3(1.0), left, 0.25 * dark), 1.0);
}
)";

// Depth of the models as seen from the sun, so that they cast shadows on themselves and each other.
static constexpr const char* nearCorner = R"(
void main() { gl_Position = toNear * (parts[int(slotAndPart) >> 4] * vec4(place, 1.0)) * 2.0 - 1.0; }
)";

static constexpr const char* blendCorner = R"(
layout(location = 1) in vec4 tint;       // premultiplied; alpha 0: additive
uniform float lift;                      // metres towards the camera, for marks on the ground
uniform mat4 placed;                     // level to world space for marks on a level; identity for effects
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
    vShadow = (toShadows * vec4(world + vec3(0.0, 0.1, 0.0), 1.0)).xyz; // above the ground, against self-shadowing
#endif
}
)";

static constexpr const char* blendPixel = "in vec4 vTint; out vec4 o; void main() { o = vTint; }";

// For marks on a level, which receive its shadows.
static constexpr const char* paintPixel = R"(
in vec4 vTint;
in vec3 vDark, vShadow;
out vec4 o;
void main() { o = vec4(vTint.rgb * mix(vDark, vec3(1.0), Light(vShadow)), vTint.a); }
)";

// The background behind everything. It darkens toward the corners of the image like everything else.
static constexpr const char* skyCorner = R"(
uniform vec4 background;
out vec4 vTint;
void main()
{
    gl_Position = vec4(place.xy, 1.0, 1.0);
    vTint = vec4(Recolor(background.rgb) * Edge(gl_Position), background.a);
}
)";

void Program::Make(const char* name, const std::string& corner, std::string_view pixel, const std::string& defines)
{
    program = GlProgram(name, corner, pixel, defines);
    const std::pair<int*, const char*> uniforms[] = {{&view, "view"},     {&eye, "eye"},
                                                     {&toSun, "toSun"},   {&sun, "sun"},
                                                     {&sky, "sky"},       {&ground, "ground"},
                                                     {&fog, "fog"},       {&gradeA, "gradeA"},
                                                     {&gradeB, "gradeB"}, {&gradeC, "gradeC"},
                                                     {&parts, "parts"},   {&toShadows, "toShadows"},
                                                     {&slots, "slots"},   {&look, "look"},
                                                     {&cover, "cover"},   {&plane, "plane"},
                                                     {&lift, "lift"},     {&darkness, "darkness"},
                                                     {&placed, "placed"}, {&toNear, "toNear"},
                                                     {&finer, "finer"},   {&background, "background"}};
    for (const auto& [place, uniform] : uniforms)
        *place = program.Find(uniform);
    program.Use();
    GlProgram::Set(program.Find("shadows"), int(ShadowUnit));
    GlProgram::Set(program.Find("noise"), int(NoiseUnit));
    GlProgram::Set(program.Find("lookup"), int(LookupUnit));
    GlProgram::Set(program.Find("modelShadows"), int(ModelShadowUnit));
    GlProgram::Set(program.Find("nearest"), int(NearUnit));
}

WorldPrograms::WorldPrograms()
{
    const std::string world = worldCorner;
    constexpr const char* isPressed = "#define PARTS\n#define PRESSED\n";
    pressed.Make("pressed shadow", world + pressedCorner, pressedPixel, isPressed);
    nearest.Make("seen from the sun", world + nearCorner, "void main() {}", "#define PARTS\n");
    modelShadow.Make("model shadows", world + pressedCorner, Join(light, modelShadowPixel), isPressed);
    // Blended geometry has other vertex attributes than those that worldCorner begins with.
    const std::string blendWorld =
        Join("layout(location = 0) in vec3 place;\n", std::string_view(world).substr(world.find("uniform mat4 view")));
    blend.Make("blends", blendWorld + blendCorner, blendPixel, "");
    sky.Make("sky", blendWorld + skyCorner, blendPixel, "");
    skyLookup.Make("sky, graded", blendWorld + skyCorner, blendPixel, "#define LOOKUP\n");
    blendLookup.Make("blends, graded", blendWorld + blendCorner, blendPixel, "#define LOOKUP\n");
    const std::string paintedPixel = Join(light, paintPixel);
    paint.Make("paint", blendWorld + blendCorner, paintedPixel, "#define PAINT\n");
    paintLookup.Make("paint, graded", blendWorld + blendCorner, paintedPixel, "#define PAINT\n#define LOOKUP\n");
}

Program& WorldPrograms::Lit(unsigned variant)
{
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

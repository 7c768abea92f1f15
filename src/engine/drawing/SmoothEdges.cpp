#include "SmoothEdges.h"

static constexpr const char* corner =
    "layout(location = 0) in vec2 place; void main() { gl_Position = vec4(place, 0.0, 1.0); }";

static constexpr const char* reading = R"(
uniform sampler2D picture;
out vec4 o;
float Light(vec3 color) { return dot(color, vec3(0.3, 0.55, 0.15)); }
float At(ivec2 place) // clamps to the border
{
    return Light(texelFetch(picture, clamp(place, ivec2(0), textureSize(picture, 0) - 1), 0).rgb);
}
bool IsEdge(float high, float low) { return high - low > max(0.045, high * 0.15); }
)";

// Copies the image, and writes a depth that limits the second pass to edges. With software rendering, this skips whole
// blocks of pixels, where `discard` would still run the entire shader.
static constexpr const char* finding = R"(
void main()
{
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec3 color = texelFetch(picture, p, 0).rgb;
    float here = Light(color), above = At(p + ivec2(0, 1)), below = At(p - ivec2(0, 1));
    float left = At(p - ivec2(1, 0)), right = At(p + ivec2(1, 0));
    float high = max(here, max(max(above, below), max(left, right)));
    float low = min(here, min(min(above, below), min(left, right)));
    o = vec4(color, 1.0);
    gl_FragDepth = IsEdge(high, low) ? 1.0 : 0.0;
}
)";

// Finds the direction of an edge, and the distance to its next step on both sides. Based on these, each pixel is
// blended with its neighbour across the edge, as if the edge ran straight from step to step.
static constexpr const char* smoothing = R"(
uniform vec2 texel;
void main()
{
    ivec2 p = ivec2(gl_FragCoord.xy);
    float here = At(p), above = At(p + ivec2(0, 1)), below = At(p - ivec2(0, 1));
    float left = At(p - ivec2(1, 0)), right = At(p + ivec2(1, 0));
    float high = max(here, max(max(above, below), max(left, right)));
    float low = min(here, min(min(above, below), min(left, right)));
    if (!IsEdge(high, low)) // the depth test should skip these pixels, but some GPUs run it after the shader
    {
        o = vec4(texelFetch(picture, p, 0).rgb, 1.0);
        return;
    }
    float leftAbove = At(p + ivec2(-1, 1)), rightAbove = At(p + ivec2(1, 1));
    float leftBelow = At(p - ivec2(1, 1)), rightBelow = At(p + ivec2(1, -1));
    float upright = abs(leftAbove + rightAbove - 2.0 * above) + 2.0 * abs(left + right - 2.0 * here) +
                    abs(leftBelow + rightBelow - 2.0 * below);
    float level = abs(leftAbove + leftBelow - 2.0 * left) + 2.0 * abs(above + below - 2.0 * here) +
                  abs(rightAbove + rightBelow - 2.0 * right);
    bool isLevel = level >= upright;

    float before = isLevel ? below : left, behind = isLevel ? above : right;
    float toBefore = abs(before - here), toBehind = abs(behind - here);
    vec2 along = isLevel ? vec2(texel.x, 0.0) : vec2(0.0, texel.y);
    vec2 across = (isLevel ? vec2(0.0, texel.y) : vec2(texel.x, 0.0)) * (toBefore > toBehind ? -1.0 : 1.0);
    float mean = 0.5 * (here + (toBefore > toBehind ? before : behind)), enough = 0.25 * max(toBefore, toBehind);

    // On the border to the pixel on the other side of the edge, texture filtering returns the mean of both pixels.
    vec2 middle = gl_FragCoord.xy * texel, edge = middle + across * 0.5;
    float back = 1.0, forth = 1.0, atBack = 0.0, atForth = 0.0;
    bool hasBack = false, hasForth = false;
    for (int i = 0; i < 4 && !(hasBack && hasForth); i++)
    {
        float further = i < 1 ? 2.0 : 4.0;
        if (!hasBack)
        {
            atBack = Light(textureLod(picture, edge - along * back, 0.0).rgb) - mean;
            hasBack = abs(atBack) >= enough;
            back += hasBack ? 0.0 : further;
        }
        if (!hasForth)
        {
            atForth = Light(textureLod(picture, edge + along * forth, 0.0).rgb) - mean;
            hasForth = abs(atForth) >= enough;
            forth += hasForth ? 0.0 : further;
        }
    }
    // True if the straight edge crosses this pixel, and false if it crosses the neighbour.
    bool isCut = ((back < forth ? atBack : atForth) < 0.0) != (here < mean);
    float share = isCut ? 0.5 - min(back, forth) / (back + forth) : 0.0;

    float around = (2.0 * (above + below + left + right) + leftAbove + rightAbove + leftBelow + rightBelow) / 12.0;
    float lonely = smoothstep(0.0, 1.0, abs(around - here) / (high - low)); // high for single dots and thin lines
    share = max(share, lonely * lonely * 0.75);
    o = vec4(textureLod(picture, middle + across * share, 0.0).rgb, 1.0);
}
)";

SmoothEdges::SmoothEdges()
    : find("edges", corner, Join(reading, finding)), smooth("smooth edges", corner, Join(reading, smoothing)),
      texel(smooth.Find("texel"))
{
}

const GlTarget& SmoothEdges::Into(const Rect& pixels)
{
    const int width = int(pixels.Right()), height = int(pixels.Top());
    if (picture.Form().width != width || picture.Form().height != height)
    {
        picture = GlTexture({.width = width, .height = height});
        intoPicture = GlTarget(picture, true);
    }
    return intoPicture;
}

void SmoothEdges::Show(const Rect& pixels)
{
    GlTarget::BindWindow();
    Gl::SetViewport(pixels);
    Gl::SetScissor(pixels);
    Gl::SetBlend(GlBlend::Off);
    Gl::SetFaces(false);
    picture.Bind(0);
    Gl::SetDepth(false, true);
    find.Use();
    all.Draw(0, 3);
    Gl::SetDepth(true, false);
    smooth.Use();
    GlProgram::Set(texel, Vector2(1 / float(picture.Form().width), 1 / float(picture.Form().height)));
    all.Draw(0, 3);
}

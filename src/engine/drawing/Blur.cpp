#include "Blur.h"

static constexpr const char* corner = "layout(location = 0) in vec2 place; out vec2 vAt;"
                                      "void main() { vAt = place * 0.5 + 0.5; gl_Position = vec4(place, 0.0, 1.0); }";

Blur::Blur()
    : spread("blur", corner, R"(
in vec2 vAt;
out vec4 o;
uniform sampler2D picture;
uniform vec2 step;
void main()
{
    vec3 sum = texture(picture, vAt).rgb * 0.29411765;
    sum += (texture(picture, vAt + step * 1.3333333).rgb + texture(picture, vAt - step * 1.3333333).rgb) * 0.35294118;
    o = vec4(sum, 1.0);
})"),
      show("blurred", corner,
           "in vec2 vAt; out vec4 o; uniform sampler2D picture; uniform float alpha;"
           "void main() { o = vec4(texture(picture, vAt).rgb, 1.0) * alpha; }"),
      step(spread.Find("step")), alpha(show.Find("alpha"))
{
}

void Blur::Take(const Rect& pixels)
{
    const int width = std::max(1, int(pixels.width / 4)), height = std::max(1, int(pixels.height / 4));
    if (first.Form().width != width || first.Form().height != height)
    {
        first = GlTexture({.width = width, .height = height});
        second = GlTexture({.width = width, .height = height});
        intoFirst = GlTarget(first);
        intoSecond = GlTarget(second);
    }
    const Rect small{0, 0, float(width), float(height)};
    GlTarget::CopyWindow(intoFirst, pixels, small);

    Gl::SetViewport(small);
    for (float reach = 1; reach < 4; reach++)
    {
        Pass(first, intoSecond, {reach / small.width, 0});
        Pass(second, intoFirst, {0, reach / small.height});
    }
    GlTarget::BindWindow();
}

void Blur::Pass(const GlTexture& from, const GlTarget& into, Vector2 reach) const
{
    into.Bind();
    Gl::NoScissor();
    Gl::SetDepth(false, false);
    Gl::SetFaces(false);
    Gl::SetBlend(GlBlend::Off);
    spread.Use();
    GlProgram::Set(step, reach);
    from.Bind(0);
    all.Draw(0, 3);
}

void Blur::Show(const Rect& pixels, float share) const
{
    Gl::SetViewport(pixels);
    Gl::SetScissor(pixels);
    Gl::SetDepth(false, false);
    Gl::SetFaces(false);
    Gl::SetBlend(share < 1 ? GlBlend::Over : GlBlend::Off);
    show.Use();
    GlProgram::Set(alpha, share);
    first.Bind(0);
    all.Draw(0, 3);
    Gl::SetBlend(GlBlend::Off);
    Gl::NoScissor();
}

#include "engine/drawing/Gl.h"
#include "engine/app/Window.h"
#include "engine/drawing/Picture.h"
#include <cstdio>
#include <gtest/gtest.h>

TEST(Gl, DrawsAndReadsPixelsBack)
{
    const auto window = Window::Open({.width = 64, .height = 32, .shown = false});
    ASSERT_TRUE(window);
    const GlProgram program("test",
                            "layout(location = 0) in vec2 place; layout(location = 1) in vec4 color; out vec4 v;"
                            "void main() { v = color; gl_Position = vec4(place, 0.0, 1.0); }",
                            "in vec4 v; out vec4 o; void main() { o = v; }");
    struct Corner
    {
        Vector2 place;
        std::uint8_t color[4];
    };
    const Corner corners[] = {{{-1, 0}, {255, 0, 0, 255}}, {{-1, 3}, {255, 0, 0, 255}}, {{3, 0}, {255, 0, 0, 255}}};
    GlGeometry geometry(sizeof(Corner), {{GlType::Float, 2, 0}, {GlType::Byte, 4, 8, true}});
    geometry.SetVertices(corners, sizeof corners);

    const Color blue{0, 0, 1, 1};
    GlTarget::BindWindow();
    Gl::SetViewport({0, 0, 64, 32});
    Gl::Clear(&blue, true);
    Gl::SetFaces(true);
    Gl::SetDepth(false, false);
    program.Use();
    geometry.Draw(0, 3);

    // The triangle covers the upper half; the rows of an image start at the top.
    const Picture screen = Picture::OfScreen(64, 32);
    const std::string file = testing::TempDir() + "dromvex-gl.png";
    ASSERT_TRUE(screen.Save(file));
    const Picture read = Picture::Load(file);
    std::remove(file.c_str());
    ASSERT_EQ(read.width, 64);
    EXPECT_EQ(read.At(5, 2)[0], 255);
    EXPECT_EQ(read.At(5, 2)[2], 0);
    EXPECT_EQ(read.At(5, 30)[0], 0);
    EXPECT_EQ(read.At(5, 30)[2], 255);
}

#include "engine/app/Window.h"
#include "engine/app/Screen.h"
#include <GLES3/gl3.h>
#include <gtest/gtest.h>

TEST(Window, WithoutADisplayThereIsStillAPicture)
{
    std::string why;
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false}, &why);
    ASSERT_TRUE(window) << why;
    EXPECT_EQ(Screen::width, 320);
    EXPECT_EQ(Screen::height, 200);

    int depth = 0, stencil = 0;
    glGetFramebufferAttachmentParameteriv(GL_FRAMEBUFFER, GL_DEPTH, GL_FRAMEBUFFER_ATTACHMENT_DEPTH_SIZE, &depth);
    glGetFramebufferAttachmentParameteriv(GL_FRAMEBUFFER, GL_STENCIL, GL_FRAMEBUFFER_ATTACHMENT_STENCIL_SIZE, &stencil);
    EXPECT_EQ(depth, 24);
    EXPECT_EQ(stencil, 8);

    glClearColor(1, 0.5f, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    uint8_t pixel[4] = {};
    glReadPixels(319, 199, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    EXPECT_EQ(pixel[0], 255);
    EXPECT_NEAR(pixel[1], 128, 1);
}

#include "engine/interface/Painter.h"
#include "engine/app/Window.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/Picture.h"
#include "engine/input/Input.h"
#include "engine/interface/Glyphs.h"
#include "engine/interface/Text.h"
#include "engine/interface/TextLines.h"
#include <gtest/gtest.h>

namespace
{
const Color red = Color::Hex(0xFF0000), green = Color::Hex(0x00FF00), blue = Color::Hex(0x0000FF);

class PainterTest : public testing::Test
{
protected:
    static constexpr int side = 128;
    std::unique_ptr<Window> window = Window::Open({.width = side, .height = side, .shown = false});
    Painter paint;
    Picture picture;

    void SetUp() override
    {
        ASSERT_TRUE(window);
        paint.Begin(side, side);
    }
    void Show()
    {
        const Color black{0, 0, 0, 1};
        GlTarget::BindWindow();
        Gl::Clear(&black, true);
        paint.Show();
        picture = Picture::OfScreen(side, side);
    }
    unsigned At(int x, int y) const // from the lower left corner, as 0xRRGGBB
    {
        const uint8_t* p = picture.At(x, side - 1 - y);
        return unsigned(p[0]) << 16 | unsigned(p[1]) << 8 | p[2];
    }
};

TextLines Lines(std::string_view text, TextForm form, Vector2 box)
{
    TextLines lines;
    lines.LayOut(text, form, box);
    return lines;
}
}

TEST_F(PainterTest, ShapesAreCutAndClipped)
{
    paint.Shape({10, 10, 40, 40}, {.topRight = 12}, red);
    paint.clip = {60, 0, 30, 128};
    paint.Polygon({{50, 80}, {110, 80}, {80, 120}}, green);
    Show();
    EXPECT_EQ(At(10, 10), 0xFF0000u);
    EXPECT_EQ(At(49, 10), 0xFF0000u);
    EXPECT_EQ(At(49, 49), 0u) << "the corner is cut off";
    EXPECT_EQ(At(9, 30), 0u) << "edges on whole pixels are sharp";
    EXPECT_EQ(At(60, 82), 0x00FF00u);
    EXPECT_EQ(At(59, 82), 0u);
    EXPECT_EQ(At(90, 82), 0u);
}

TEST_F(PainterTest, CyrillicLettersDoNotOverlap)
{
    constexpr int pixels = 100, serif = 4;
    Glyphs& glyphs = Glyphs::Instance();
    for (const Font font : {Font::Regular, Font::Bold})
        for (char32_t letter = U'А'; letter <= U'я'; ++letter)
        {
            const Glyph& drawn = glyphs.Letter(font, letter, pixels);
            EXPECT_LE(float(drawn.left + drawn.width), pixels * glyphs.Advance(font, letter) + serif)
                << "bold: " << int(font) << ", letter " << letter - U'А';
        }
}

TEST_F(PainterTest, BatchesDrawCallsButKeepsTheirOrder)
{
    const IconShape* icon = Glyphs::Instance().FindIcon("car");
    ASSERT_TRUE(icon);
    for (int i = 0; i < 3; i++)
    {
        const float x = float(i) * 40 + 2;
        paint.Shape({x, 2, 36, 36}, blue);
        paint.Icon(icon, {x + 18, 20}, 32, red, red);
    }
    EXPECT_EQ(paint.Draws(), 2) << "three shapes, three icons";
    paint.Shape({2, 2, 36, 36}, green); // covers an icon
    EXPECT_EQ(paint.Draws(), 3);
    paint.Shape({2, 90, 36, 36}, green); // of the same kind as the last batch, so it joins it
    EXPECT_EQ(paint.Draws(), 3);
    Show();
    EXPECT_EQ(At(20, 20), 0x00FF00u);
}

TEST_F(PainterTest, TransformsRotateScaleAndInvert)
{
    paint.transform = Transform2::About({64, 64}, {2, 1}, 90);
    paint.Shape({64, 64, 20, 10}, red); // becomes 10 wide and 40 high, to the upper left of the middle
    Show();
    EXPECT_EQ(At(60, 100), 0xFF0000u);
    EXPECT_EQ(At(66, 70), 0u);
    const Vector2 back = paint.transform.Inverse()(paint.transform({3, 7}));
    EXPECT_NEAR(back.x, 3, 0.001f);
    EXPECT_NEAR(back.y, 7, 0.001f);
}

TEST_F(PainterTest, TranslucentLinesAndRingsHaveNoVisibleSeams)
{
    constexpr Vector2 corners[] = {{20, 20}, {100, 30}, {90, 100}, {30, 90}};
    paint.Line(corners, 10, red.WithAlpha(0.5f), true);
    paint.Ring({64, 64}, 8, 18, 12, 0, 0.7f, red.WithAlpha(0.5f));
    Show();
    unsigned brightest = 0;
    for (int i = 0; i < side * side; i++)
        brightest = std::max(brightest, At(i % side, i / side) >> 16);
    EXPECT_NEAR(int(brightest), 0x80, 1);
    EXPECT_NEAR(int(At(60, 25) >> 16), 0x80, 1) << "on a side of the line";
    EXPECT_NEAR(int(At(77, 64) >> 16), 0x80, 1) << "on the ring";
    EXPECT_EQ(At(64, 64), 0u) << "inside the ring";
    EXPECT_EQ(At(52, 69), 0u) << "the gap in the ring";
}

TEST_F(PainterTest, TextIsDrawnEvenIfItsIconIsMissing) // otherwise a message box would be empty
{
    OverrideData("scenes/Test.txt", "/Words size=100,40 Text text=Cool icon=nobody");
    World::Load("Test");
    World::RunFrame(0.02f);
    const Ink ink;
    paint.ink = &ink;
    World::Find("Words")->Get<Text>()->Draw(paint, {0, 0, 100, 40});
    EXPECT_EQ(paint.Draws(), 1);
    OverrideData("scenes/Test.txt", std::nullopt);
    World::Reset();
}

TEST(TextLines, ShrinksBeforeItWraps)
{
    TextForm form;
    form.size = 40;
    const float full = MeasureText("Continue now", form).x;
    struct Case
    {
        float width;
        int lines, smallest, largest;
        bool fits;
    };
    for (const Case& c : {Case{full + 1, 1, 40, 40, true},
                          {full * 0.8f, 1, 30, 32, true},
                          {full * 0.7f, 2, 40, 40, true},
                          {full * 0.1f, 12, 15, 15, false}})
    {
        const TextLines lines = Lines("Continue now", form, {c.width, 0});
        EXPECT_LE(lines.lines, c.lines) << c.width;
        EXPECT_GE(lines.pixels, c.smallest) << c.width;
        EXPECT_LE(lines.pixels, c.largest) << c.width;
        EXPECT_EQ(lines.fits, c.fits) << c.width;
        EXPECT_LE(lines.size.x, c.width + 0.1f) << "words are broken only as a last resort";
    }
    EXPECT_FALSE(Lines("Continue now", form, {full / 2, 40}).fits) << "two lines are higher than the box";
    form.paragraph = true;
    EXPECT_EQ(Lines("Continue now", form, {full * 0.8f, 0}).lines, 2) << "paragraphs wrap instead of shrinking";
}

TEST(TextLines, ParsesTags)
{
    TextForm form;
    form.size = 40;
    const auto letters = [&](std::string_view text) { return Lines(text, form, {0, 0}).letters.size(); };
    EXPECT_EQ(letters("a<b>b</b>c"), 3u);
    EXPECT_EQ(letters("a<k>b"), 5u) << "unknown tags are printed";
    EXPECT_EQ(letters("3 < 4"), 3u);
    EXPECT_EQ(letters("<size=x>"), 8u);
    EXPECT_EQ(letters("<sprite=99>"), 11u);
    EXPECT_EQ(letters("</b></b>a"), 1u) << "extra closing tags are ignored";
    EXPECT_EQ(letters(WithoutTags("<color=red>me") + "<b>!</b>"), 14u) << "tags in a player's name are removed";

    const TextLines colored = Lines("<color=#FF000080>a</color>b", form, {0, 0});
    EXPECT_NEAR(colored.letters[0].color.a, 0.5f, 0.01f);
    EXPECT_EQ(colored.letters[1].color, form.color);
    EXPECT_GT(Lines("<sprite=coin>", form, {0, 0}).letters.size(), 1u) << "an icon has one glyph for each tone";
    EXPECT_NEAR(MeasureText("<size=80>a</size>", form).x, 2 * MeasureText("a", form).x, 0.01f);
}

TEST(TextLines, KeyNamesMatchThePlayersKeyboardLayout)
{
    const std::string american = std::exchange(Input::letters, "QBCDEFGHIJKL,NOPARSTUVZXYW");
    TextForm form;
    const auto width = [&](std::string_view text) { return MeasureText(text, form).x; };
    EXPECT_EQ(width("WASD: <key>WASD</key>, 1"), width("WASD: ZQSD, 1"));
    Input::letters = american;
    EXPECT_EQ(width("<key>WASD</key>"), width("WASD"));
}

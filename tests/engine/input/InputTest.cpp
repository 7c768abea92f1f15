#include "engine/input/Input.h"
#include <gtest/gtest.h>

struct InputTest : testing::Test
{
    void SetUp() override { Input::Reset(); }
    void TearDown() override { Input::Reset(); }

    // One letter for each frame: d went down, h held, u went up, - nothing.
    static std::string Frames(Key key, int count)
    {
        std::string seen;
        for (int i = 0; i < count; ++i)
        {
            Input::NextFrame();
            seen += Input::WentDown(key) ? 'd' : Input::WentUp(key) ? 'u' : Input::IsHeld(key) ? 'h' : '-';
            EXPECT_EQ(Input::IsHeld(key), seen.back() == 'd' || seen.back() == 'h');
        }
        return seen;
    }
};

TEST_F(InputTest, KeysArePressedHeldAndReleased)
{
    Input::SetKey(Key::Left, true);
    Input::SetKey(Key::Left, true); // key repeat is ignored
    EXPECT_EQ(Frames(Key::Left, 3), "dhh");
    Input::SetKey(Key::Left, false);
    EXPECT_EQ(Frames(Key::Left, 2), "u-");
    EXPECT_EQ(Frames(Key::Right, 1), "-");
}

TEST_F(InputTest, KeyPressesBetweenTwoFramesAreNotLost)
{
    for (const bool down : {true, false, true, false})
        Input::SetKey(Key::Space, down);
    EXPECT_EQ(Frames(Key::Space, 5), "dudu-");
}

TEST_F(InputTest, TouchesKeepTheirFingerIdAndReportMovement)
{
    Input::TouchDown(3, {100, 50});
    Input::TouchDown(7, {10, 10});
    Input::NextFrame();
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);

    Input::TouchMove(3, {110, 50});
    Input::TouchMove(3, {120, 60});
    Input::TouchUp(7);
    Input::NextFrame();
    EXPECT_EQ(Input::Touches()[0].moved, Vector2(20, 10));
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Moved);
    EXPECT_EQ(Input::Touches()[1].phase, TouchPhase::Ended);

    Input::NextFrame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].finger, 3);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Stationary);
}

TEST_F(InputTest, DoubleTapsBetweenTwoFramesStayTwoTaps)
{
    for (int i = 0; i < 2; ++i)
    {
        Input::TouchDown(0, {5.f + float(i), 5});
        Input::TouchMove(0, {9, 9});
        Input::TouchUp(0);
    }
    std::string seen;
    for (int i = 0; i < 5; ++i)
    {
        Input::NextFrame();
        seen += Input::Touches().empty() ? '-' : "bmsec"[int(Input::Touches()[0].phase)];
    }
    EXPECT_EQ(seen, "bebe-");
}

TEST_F(InputTest, FlicksBetweenTwoFramesAreNotTaps)
{
    Input::TouchDown(0, {5, 5});
    Input::TouchMove(0, {5, 300});
    Input::TouchUp(0);
    Input::NextFrame();
    EXPECT_EQ(Input::Touches()[0].position, Vector2(5, 5));
    Input::NextFrame();
    EXPECT_EQ(Input::Touches()[0].position, Vector2(5, 300));
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
}

TEST_F(InputTest, LosingFocusReleasesAllInput)
{
    Input::SetKey(Key::Up, true);
    Input::TouchDown(0, {1, 1});
    Input::SetAxis(Axis::Horizontal, 1);
    Input::NextFrame();
    Input::ReleaseAll();
    Input::NextFrame();
    EXPECT_TRUE(Input::WentUp(Key::Up));
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Cancelled);
    EXPECT_EQ(Input::GetAxis(Axis::Horizontal), 0);
}

TEST_F(InputTest, FindsKeysByTheirStoredNames)
{
    EXPECT_EQ(Input::KeyNamed("joystick button 10"), Input::PadButton(10));
    EXPECT_EQ(Input::KeyNamed("joystick button 20"), Key::None);
    EXPECT_EQ(Input::KeyNamed("m"), Key::M);
    EXPECT_EQ(Input::KeyNamed(""), Key::None);
}

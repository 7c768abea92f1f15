#include "engine/app/Screen.h"
#include <gtest/gtest.h>

// Tests that draw open windows of their own sizes; the next one finds the usual screen again.
class UsualScreen : public testing::EmptyTestEventListener
{
    void OnTestEnd(const testing::TestInfo&) override
    {
        Screen::width = 1280;
        Screen::height = 720;
    }
};

int main(int count, char** words)
{
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new UsualScreen);
    return RUN_ALL_TESTS();
}

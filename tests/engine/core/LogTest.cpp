#include "engine/core/Log.h"
#include <gtest/gtest.h>

TEST(Log, JoinsStringsNumbersAndBooleans)
{
    char name[20] = "Nova";
    EXPECT_EQ(Join("lap ", 2, " of ", 3.5f, ' ', true, ' ', name, std::string(".")), "lap 2 of 3.5 true Nova.");
}

#include "engine/app/CommandLine.h"

#include <gtest/gtest.h>

TEST(CommandLineTest, AcceptsTypographicDashes)
{
    bool log = false;
    int seconds = 0;
    std::string server, folder, picture;
    CommandLine line;
    line.Add("--log", &log);
    line.Add("--seconds", &seconds);
    line.Add("--server", &server);
    line.Add("--data-dir", &folder);
    line.Add("--picture", &picture);
    const char* const typed[] = {"—server", "annas-pc:8055",    "–log", "--data-dir=a=b", "--seconds",
                                 "-5",      "--picture=~/a.png"};
    EXPECT_EQ(line.Read(typed), "");
    EXPECT_EQ(server, "annas-pc:8055");
    EXPECT_EQ(folder, "a=b");
    EXPECT_TRUE(picture.starts_with('/')) << "~ must expand to the home folder";
    EXPECT_EQ(seconds, -5);
    EXPECT_TRUE(log);
    const char* const wrong[] = {"--log=yes"};
    EXPECT_EQ(line.Read(wrong), "unknown option yes");
}

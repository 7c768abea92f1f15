#include "framework/core/Log.h"

#include "../FrameworkTest.h"

#include <filesystem>
#include <fstream>
#include <unistd.h>

using namespace Vek;
using testing::ElementsAre;

class FrameworkLogTest : public FrameworkTest
{
protected:
    FrameworkLogTest() { Plain(); } // earlier tests may have changed the settings
    ~FrameworkLogTest() override { Plain(); }
    static void Plain()
    {
        Log::SetPrintPrefix(false);
        Log::SetPrintTimestamp(false);
        Log::SetPrintDate(false);
        Log::SetLogFile("");
    }
};

TEST_F(FrameworkLogTest, WritesToStandardOutputOrTheEngineConsole)
{
    Log::SetForceEngineLog(false);
    testing::internal::CaptureStdout();
    Log::Info("x", Log::Type::Client);
    Log::Error("y");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "x\n#ERROR: y\n");
    Log::SetPrintDate(true);
    testing::internal::CaptureStdout();
    Log::Error("z");
    EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::MatchesRegex("20..-..-.. ..:..:.. #ERROR: z\n"));
    Log::Info("always", Log::Type::EngineConsole);
    EXPECT_THAT(lines, ElementsAre("always"));
}

TEST_F(FrameworkLogTest, UnreadStandardOutputDoesNotBlockOrCrash)
{
    Log::SetForceEngineLog(false);
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    std::fflush(stdout);
    const int output = dup(STDOUT_FILENO);
    dup2(ends[1], STDOUT_FILENO);
    const std::string line(5000, 'x');
    for (int i = 0; i < 100; ++i) // far more than a pipe holds
        Log::Info(line);
    close(ends[0]);
    Log::Info("to nobody"); // writing to a closed pipe would normally kill the process
    dup2(output, STDOUT_FILENO);
    close(output), close(ends[1]);
}

TEST_F(FrameworkLogTest, LabelsConsoleLinesWithTheirType)
{
    Log::SetPrintPrefix(true);
    Log::Info("x", Log::Type::Server);
    Log::Test("t");
    Log::Info("plain");
    EXPECT_THAT(lines, ElementsAre("<color=blue>Server:</color> x", "<color=gray>Test:</color> t", "plain"));
    Log::Assert(true, "fine");
    Log::Assert(false, "m", Log::Type::Client);
    EXPECT_THAT(errors, ElementsAre("<color=green>Client:</color> m"));
}

TEST_F(FrameworkLogTest, ErrorsIncludeStackTracesAndNestedExceptions)
{
    Log::Error("where", Log::Type::Default, true);
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_TRUE(errors[0].starts_with("where\n    "));
    EXPECT_TRUE(errors[0].ends_with("\n"));
    EXPECT_GT(std::count(errors[0].begin(), errors[0].end(), ':'), 3);

    try
    {
        try
        {
            throw std::runtime_error("inner");
        }
        catch (...)
        {
            std::throw_with_nested(std::runtime_error("outer"));
        }
    }
    catch (...)
    {
        errors.clear();
        Log::Error(std::current_exception());
    }
    EXPECT_THAT(errors, ElementsAre("outer", "inner"));
}

TEST_F(FrameworkLogTest, WritesTimestampedLinesToAFile)
{
    const std::string path = testing::TempDir() + "framework-log-test.txt";
    std::filesystem::remove(path);
    Log::SetLogFile(path);
    Log::SetPrintPrefix(true);
    Log::SetPrintTimestamp(true);
    Log::Info("one", Log::Type::Server);
    Log::Info("two");
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    EXPECT_THAT(line, testing::MatchesRegex("\\[..:..:..\\....\\] one"));
    std::getline(file, line);
    EXPECT_TRUE(line.ends_with("] two"));
    std::filesystem::remove(path);
}

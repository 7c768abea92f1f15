// Starts the real program, as people and scripts do.
#include "engine/core/DataFolder.h"
#include "engine/storage/Files.h"
#include "engine/storage/FolderLock.h"
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

struct Result
{
    int code = -1;
    std::string output; // stdout and stderr
};

static Result Start(const std::string& options, const std::string& variables = "")
{
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    setenv("PROGRAM", (folder / "dromvex").c_str(), 1); // the path may contain spaces and quotes
    const std::string command = Join("env -u DISPLAY -u WAYLAND_DISPLAY -u SDL_VIDEODRIVER ", variables,
                                     " timeout 60 \"$PROGRAM\" ", options, " 2>&1 </dev/null");
    Result result;
    std::FILE* program = popen(command.c_str(), "r");
    char part[4096];
    while (const std::size_t size = std::fread(part, 1, sizeof part, program))
        result.output.append(part, size);
    result.code = WEXITSTATUS(pclose(program));
    static const std::regex unfinished("warning: [^\n]* texts are missing[^\n]*\n"); // translations in progress
    result.output = std::regex_replace(result.output, unfinished, "");
    return result;
}

static int Lines(const std::string& text)
{
    return int(std::count(text.begin(), text.end(), '\n'));
}

TEST(Program, InvalidOptionsPrintAShortError)
{
    for (const char* options : {"--secnods 3", "--seconds", "--seconds soon", "--size 12", "--size 5x5", "TestTrack"})
    {
        const Result result = Start(options);
        EXPECT_EQ(result.code, 2) << options;
        EXPECT_EQ(Lines(result.output), 1) << result.output;
        EXPECT_NE(result.output.find("--help"), std::string::npos) << result.output;
    }
}

TEST(Program, MissingDisplaySuggestsHeadlessMode)
{
    const std::string folder = Join("/tmp/dromvex-nobody-", getpid());
    for (const char* display : {"", "XDG_RUNTIME_DIR=/tmp DISPLAY=:9999"})
    {
        const Result result = Start("--seconds 1 --data-dir " + folder, display);
        std::filesystem::remove_all(folder);
        EXPECT_EQ(result.code, 1) << display;
        EXPECT_EQ(Lines(result.output), 1) << result.output;
        EXPECT_NE(result.output.find("--headless"), std::string::npos) << result.output;
    }
}

TEST(Program, ProfileFolderDoesNotDependOnTheWorkingFolder)
{
    const std::string home = Join("/tmp/dromvex-home-", getpid());
    Start("", "XDG_DATA_HOME=relative HOME=" + home);
    EXPECT_TRUE(std::filesystem::exists(home + "/.local/share/dromvex/lock"));
    EXPECT_FALSE(std::filesystem::exists("relative"));
    std::filesystem::remove_all(home);
}

TEST(Program, ClosedStreamsDoNotDamageOtherFiles)
{
    const std::string folder = Join("/tmp/dromvex-quiet-", getpid());
    Start("--headless --seconds 1 --picture /nowhere/it.png --data-dir " + folder + " >&- 2>&-; true");
    EXPECT_EQ(Files::Read(folder + "/lock"), "");
    std::filesystem::remove_all(folder);
}

TEST(Program, AcceptsEveryOptionOfItsHelp)
{
    // Unique names, because tests run in parallel.
    const std::string folder = Join("/tmp/dromvex-help-", getpid()), picture = folder + ".png";
    const std::map<std::string, std::string> values = {
        {"NAME", "drOMvex_test_empty"}, {"WxH", "320x200"}, {"DIR", folder}, {"FILE", picture}, {"N", "1"},
        {"ADDRESS", "localhost"}};
    std::istringstream help(*ReadData("help.txt"));
    std::string options;
    for (std::string line; std::getline(help, line);)
    {
        std::istringstream words(line);
        std::string option, value;
        words >> option >> value;
        if (!line.starts_with("  --") || option == "--online") // needs a server and other players
            continue;
        options += " " + option;
        if (const auto known = values.find(value); known != values.end())
            options += " " + known->second;
    }
    const Result result = Start(options);
    EXPECT_EQ(result.code, 0) << options << "\n" << result.output;
    EXPECT_NE(result.output.find("simulated 1.0 s in "), std::string::npos) << result.output;
    EXPECT_TRUE(std::filesystem::remove(picture));
    EXPECT_TRUE(std::filesystem::remove_all(folder));
}

TEST(Program, SecondInstanceOnTheSameFolderExits)
{
    const std::string folder = Join("/tmp/dromvex-shared-", getpid());
    ASSERT_TRUE(LockFolder(folder));
    const std::string saving = folder + "/unfinished.txt"; // exists while several files are being saved
    std::ofstream(saving) << "save.txt\n";
    const Result result = Start("--headless --seconds 1 --data-dir " + folder);
    EXPECT_TRUE(std::filesystem::exists(saving));
    EXPECT_EQ(result.code, 1);
    EXPECT_EQ(Lines(result.output), 1) << result.output;
    EXPECT_NE(result.output.find("--data-dir"), std::string::npos) << result.output;
    std::filesystem::remove_all(folder);
}

// A folder of another user gives the same result, but not when the tests run as root.
TEST(Program, UnusableDataFoldersAreReportedAndLeftAlone)
{
    const std::string taken = Join("/tmp/dromvex-taken-", getpid());
    std::ofstream(taken) << "mine";
    const Result result = Start("--headless --seconds 1 --data-dir " + taken);
    EXPECT_EQ(result.code, 1);
    EXPECT_EQ(Lines(result.output), 1) << result.output;
    EXPECT_NE(result.output.find("--data-dir"), std::string::npos) << result.output;
    EXPECT_EQ(Files::Read(taken), "mine");
    std::filesystem::remove_all(taken);
}

TEST(Program, UnknownScenesAreReported)
{
    const Result result = Start("--headless --seconds 1 --scene Nowhere");
    EXPECT_EQ(result.code, 1);
    EXPECT_NE(result.output.find("Nowhere"), std::string::npos) << result.output;
}

TEST(Program, PrintsRaceResultsInOrder)
{
    const Result result = Start("--headless --scene Desert_Race_03 --drive --seconds 15");
    EXPECT_EQ(result.code, 0);
    EXPECT_EQ(Lines(result.output), 7) << result.output;
    EXPECT_TRUE(result.output.starts_with("1. ")) << result.output;
    EXPECT_NE(result.output.find("\n6. "), std::string::npos) << result.output;

    const auto places = [](const std::string& output) { return output.substr(0, output.find("simulated")); };
    for (const int seed : {1, 2})
    {
        const Result other = Start(Join("--headless --scene Desert_Race_03 --drive --seconds 15 --seed ", seed));
        EXPECT_EQ(places(other.output) == places(result.output), seed == 1);
    }
}

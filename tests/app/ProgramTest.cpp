// The real program, as a person or a script starts it.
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

struct Ended
{
    int code = -1;
    std::string said; // both streams
};

static Ended Start(const std::string& options, const std::string& variables = "")
{
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    setenv("PROGRAM", (folder / "dromvex").c_str(), 1); // its path may have blanks and quotes
    const std::string command = Join("env -u DISPLAY -u WAYLAND_DISPLAY -u SDL_VIDEODRIVER ", variables,
                                     " timeout 60 \"$PROGRAM\" ", options, " 2>&1 </dev/null");
    Ended ended;
    std::FILE* program = popen(command.c_str(), "r");
    char part[4096];
    while (const std::size_t size = std::fread(part, 1, sizeof part, program))
        ended.said.append(part, size);
    ended.code = WEXITSTATUS(pclose(program));
    static const std::regex unfinished("warning: [^\n]* texts are missing[^\n]*\n"); // a language that grows
    ended.said = std::regex_replace(ended.said, unfinished, "");
    return ended;
}

static int Lines(const std::string& text)
{
    return int(std::count(text.begin(), text.end(), '\n'));
}

TEST(Program, WrongOptionsGetAShortAnswer)
{
    for (const char* options : {"--secnods 3", "--seconds", "--seconds soon", "--size 12", "--size 5x5", "TestTrack"})
    {
        const Ended ended = Start(options);
        EXPECT_EQ(ended.code, 2) << options;
        EXPECT_EQ(Lines(ended.said), 1) << ended.said;
        EXPECT_NE(ended.said.find("--help"), std::string::npos) << ended.said;
    }
}

TEST(Program, WithoutADisplayItSaysHowToPlayWithoutOne)
{
    const std::string folder = Join("/tmp/dromvex-nobody-", getpid());
    for (const char* display : {"", "XDG_RUNTIME_DIR=/tmp DISPLAY=:9999"})
    {
        const Ended ended = Start("--seconds 1 --data-dir " + folder, display);
        std::filesystem::remove_all(folder);
        EXPECT_EQ(ended.code, 1) << display;
        EXPECT_EQ(Lines(ended.said), 1) << ended.said;
        EXPECT_NE(ended.said.find("--headless"), std::string::npos) << ended.said;
    }
}

TEST(Program, KeepsTheProfileInTheSameFolderWhereverItIsStarted)
{
    const std::string home = Join("/tmp/dromvex-home-", getpid());
    Start("", "XDG_DATA_HOME=relative HOME=" + home);
    EXPECT_TRUE(std::filesystem::exists(home + "/.local/share/dromvex/lock"));
    EXPECT_FALSE(std::filesystem::exists("relative"));
    std::filesystem::remove_all(home);
}

TEST(Program, StartedWithoutStreamsItWritesItsLinesIntoNoOtherFile)
{
    const std::string folder = Join("/tmp/dromvex-quiet-", getpid());
    Start("--headless --seconds 1 --picture /nowhere/it.png --data-dir " + folder + " >&- 2>&-; true");
    EXPECT_EQ(Files::Read(folder + "/lock"), "");
    std::filesystem::remove_all(folder);
}

TEST(Program, KnowsEveryOptionOfItsHelp)
{
    const std::string folder = Join("/tmp/dromvex-help-", getpid()), picture = folder + ".png"; // others test too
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
        if (!line.starts_with("  --") || option == "--online") // that one needs a server and others to play with
            continue;
        options += " " + option;
        if (const auto known = values.find(value); known != values.end())
            options += " " + known->second;
    }
    const Ended ended = Start(options);
    EXPECT_EQ(ended.code, 0) << options << "\n" << ended.said;
    EXPECT_NE(ended.said.find("simulated 1.0 s in "), std::string::npos) << ended.said;
    EXPECT_TRUE(std::filesystem::remove(picture));
    EXPECT_TRUE(std::filesystem::remove_all(folder));
}

TEST(Program, ASecondGameOnTheSameFolderEndsAtOnce)
{
    const std::string folder = Join("/tmp/dromvex-shared-", getpid());
    ASSERT_TRUE(LockFolder(folder));
    const std::string saving = folder + "/unfinished.txt"; // as it is in the middle of each save
    std::ofstream(saving) << "save.txt\n";
    const Ended ended = Start("--headless --seconds 1 --data-dir " + folder);
    EXPECT_TRUE(std::filesystem::exists(saving));
    EXPECT_EQ(ended.code, 1);
    EXPECT_EQ(Lines(ended.said), 1) << ended.said;
    EXPECT_NE(ended.said.find("--data-dir"), std::string::npos) << ended.said;
    std::filesystem::remove_all(folder);
}

// One of root's looks the same, but not to a test that runs as root.
TEST(Program, WhatItMayNotOpenItNamesAndLeavesAlone)
{
    const std::string taken = Join("/tmp/dromvex-taken-", getpid());
    std::ofstream(taken) << "mine";
    const Ended ended = Start("--headless --seconds 1 --data-dir " + taken);
    EXPECT_EQ(ended.code, 1);
    EXPECT_EQ(Lines(ended.said), 1) << ended.said;
    EXPECT_NE(ended.said.find("--data-dir"), std::string::npos) << ended.said;
    EXPECT_EQ(Files::Read(taken), "mine");
    std::filesystem::remove_all(taken);
}

TEST(Program, AnUnknownSceneIsNoBlackWindow)
{
    const Ended ended = Start("--headless --seconds 1 --scene Nowhere");
    EXPECT_EQ(ended.code, 1);
    EXPECT_NE(ended.said.find("Nowhere"), std::string::npos) << ended.said;
}

TEST(Program, TellsHowARaceWentPlaceByPlace)
{
    const Ended ended = Start("--headless --scene Desert_Race_03 --drive --seconds 15");
    EXPECT_EQ(ended.code, 0);
    EXPECT_EQ(Lines(ended.said), 7) << ended.said;
    EXPECT_TRUE(ended.said.starts_with("1. ")) << ended.said;
    EXPECT_NE(ended.said.find("\n6. "), std::string::npos) << ended.said;

    const auto places = [](const std::string& said) { return said.substr(0, said.find("simulated")); };
    for (const int seed : {1, 2})
    {
        const Ended other = Start(Join("--headless --scene Desert_Race_03 --drive --seconds 15 --seed ", seed));
        EXPECT_EQ(places(other.said) == places(ended.said), seed == 1);
    }
}

#include "engine/storage/FolderFix.h"
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

namespace fs = std::filesystem;

// A player's home folder. Tests drop root privileges, because root may open everything.
struct FolderFixTest : testing::Test
{
    static constexpr uid_t Nobody = 65534;
    const bool isRoot = geteuid() == 0;
    const fs::path home = fs::temp_directory_path() / ("dromvex-home-" + std::to_string(getpid()));
    const std::string folder = home / "Ann's games/dromvex", quoted = "'" + home.native() + "/Ann'\\''s games/dromvex'";
    const std::string homeBefore = std::getenv("HOME") ? std::getenv("HOME") : "";

    void SetUp() override
    {
        setenv("HOME", home.c_str(), 1);
        fs::create_directories(folder);
        for (const fs::path& path : {home, fs::path(folder).parent_path(), fs::path(folder)})
            ASSERT_TRUE(!isRoot || chown(path.c_str(), Nobody, Nobody) == 0);
        std::ofstream(folder + "/roots") << "gold";
        fs::permissions(folder + "/roots", fs::perms::owner_read);
        ASSERT_TRUE(!isRoot || seteuid(Nobody) == 0);
        std::ofstream(folder + "/save.txt") << "gold";
    }
    void TearDown() override
    {
        EXPECT_TRUE(!isRoot || seteuid(0) == 0);
        setenv("HOME", homeBefore.c_str(), 1);
        fs::remove_all(home);
    }
};

TEST_F(FolderFixTest, SuggestsChownForFilesOwnedByRoot)
{
    if (!isRoot)
        GTEST_SKIP() << "creating files owned by root requires root";
    EXPECT_EQ(FindFolderFix(folder), "sudo chown -R \"$USER\" " + quoted);
    EXPECT_EQ(FindFolderFix(folder + "/"), FindFolderFix(folder));
    fs::remove(folder + "/roots");
    EXPECT_EQ(FindFolderFix(folder), "");
}

TEST_F(FolderFixTest, ChecksTheParentOfAMissingFolder)
{
    EXPECT_EQ(FindFolderFix(home / "new/dromvex"), "");
    fs::permissions(home / "Ann's games", fs::perms::owner_read | fs::perms::owner_exec);
    EXPECT_EQ(FindFolderFix(home / "Ann's games/other/dromvex"),
              "sudo chown -R \"$USER\" '" + home.native() + "/Ann'\\''s games'");
    fs::permissions(home / "Ann's games", fs::perms::owner_all);
    fs::create_symlink("cloud/dromvex", home / "link");
    EXPECT_EQ(FindFolderFix(home / "link"), "ls '" + home.native() + "/cloud/dromvex'")
        << "the link's target, with the profile, isn't mounted yet";
}

TEST_F(FolderFixTest, NeverSuggestsTakingOverSystemFolders)
{
    for (const char* place : {"/etc/dromvex/ann", "/dromvex", "/etc"})
        EXPECT_EQ(FindFolderFix(place), program_invocation_name + std::string(" --data-dir DIR")) << place;
}

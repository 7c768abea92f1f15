#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

static std::atomic<bool> isFull = false;
extern "C" int fsync(int file) // simulates a full network drive, which reports the error only here
{
    if (!isFull)
        return 0; // syncing can take seconds on a busy disk, and no test needs it
    const int lost = ftruncate(file, 0);
    errno = EDQUOT;
    return lost - 1;
}

struct StorageTest : testing::Test
{
    void SetUp() override
    {
        Files::SetPrivateFolder("");
        Preferences::Load();
    }
    static void Damage(const std::string& name, const char* bytes) { std::ofstream(Files::Private(name)) << bytes; }
    static bool Exists(const std::string& name) { return std::filesystem::exists(Files::Private(name)); }
};

TEST_F(StorageTest, PreferencesKeepTheirType)
{
    Preferences::SetInt("isMus", 1);
    Preferences::SetFloat("language", 2);
    Preferences::SetText("name", "Ann \"Öl\" Гайка");
    ASSERT_TRUE(Preferences::Save());
    Preferences::SetInt("isMus", 5); // never saved
    Preferences::Load();

    EXPECT_EQ(Preferences::GetInt("isMus"), 1);
    EXPECT_EQ(Preferences::GetFloat("isMus", 7), 7);
    EXPECT_EQ(Preferences::GetFloat("language"), 2);
    EXPECT_EQ(Preferences::GetInt("language", -1), -1);
    EXPECT_EQ(Preferences::GetText("name"), "Ann \"Öl\" Гайка");
    EXPECT_FALSE(Preferences::Has("volumeMusic"));
    EXPECT_EQ(Preferences::GetFloat("volumeMusic", 0.5f), 0.5f);

    Preferences::Remove("name");
    Preferences::Save();
    Preferences::Load();
    EXPECT_FALSE(Preferences::Has("name"));
}

TEST_F(StorageTest, DamagedFilesAreSetAsideAndThePreviousVersionIsRead)
{
    Preferences::SetInt("gold", 100);
    Preferences::Save();
    Preferences::SetInt("gold", 200);
    Preferences::Save();
    Damage("preferences.json", "{\"gold\": 2");
    Preferences::Load();
    EXPECT_EQ(Preferences::GetInt("gold"), 100);
    EXPECT_TRUE(Exists("preferences.json.broken"));

    Preferences::SetInt("gold", 300);
    Preferences::Save();
    Preferences::Load();
    EXPECT_EQ(Preferences::GetInt("gold"), 300);
}

TEST_F(StorageTest, UnreadableFilesAreSetAsideToo)
{
    Preferences::SetInt("gold", 100);
    Preferences::Save();
    const std::string path = Files::Private("preferences.json");
    std::filesystem::remove(path);
    std::filesystem::create_directory(path);
    Preferences::Load();
    EXPECT_TRUE(Exists("preferences.json.broken"));
    Preferences::SetInt("gold", 200);
    EXPECT_TRUE(Preferences::Save());
}

TEST_F(StorageTest, FilesThatBelongTogetherAreWrittenAtomically)
{
    Preferences::SetInt("saves", 1);
    ASSERT_TRUE(Preferences::SaveWith({{Files::Private("profile"), "first"}}));
    Preferences::SetInt("saves", 2);
    EXPECT_FALSE(
        Preferences::SaveWith({{Files::Private("profile"), "second"}, {Files::Private("no/such/folder"), "x"}}));

    EXPECT_EQ(Files::Read(Files::Private("profile")), "first");
    EXPECT_FALSE(Exists("profile.new"));
    EXPECT_TRUE(Preferences::Save()); // the failed changes are still pending
    Preferences::Load();
    EXPECT_EQ(Preferences::GetInt("saves"), 2);
}

TEST_F(StorageTest, LateWriteErrorsAreReportedAndKeepTheLastGoodFile)
{
    const std::string folder = std::filesystem::temp_directory_path() / Join("dromvex-full-", getpid());
    std::filesystem::remove_all(folder);
    Files::SetPrivateFolder(folder);
    const std::string gold = Files::Private("gold");
    while (!std::filesystem::exists(gold + ".old")) // a version becomes the backup only after it has been synced
    {
        ASSERT_TRUE(Files::Write(gold, "100"));
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    isFull = true;
    Files::Write(gold, "200");
    Files::Write(gold, "300"); // before fsync has returned
    for (int tries = 0; Files::Write(gold, "400"); tries++)
    {
        ASSERT_LT(tries, 1000);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(Files::Read(gold + ".old"), "100");

    isFull = false;
    EXPECT_TRUE(Files::Write(gold, "500"));
    EXPECT_EQ(Files::Read(gold), "500");
    Files::SetPrivateFolder("");
    std::filesystem::remove_all(folder);
}

TEST_F(StorageTest, InterruptedWritesAreCompletedAtTheNextStart)
{
    const std::string folder = std::filesystem::temp_directory_path() / Join("dromvex-interrupted-", getpid());
    std::filesystem::remove_all(folder);
    Files::SetPrivateFolder(folder);
    Files::Write(Files::Private("gold"), "100");
    Files::Write(Files::Private("goods"), "none");
    // The program was killed after it had replaced the first of two files.
    Damage("gold", "40");
    Damage("goods.new", "rocket");
    Damage("unfinished.txt", "gold\ngoods\n");

    Files::SetPrivateFolder(folder);
    EXPECT_EQ(Files::Read(Files::Private("gold")), "40");
    EXPECT_EQ(Files::Read(Files::Private("goods")), "rocket");
    EXPECT_FALSE(Exists("unfinished.txt"));

    // A new file that unfinished.txt doesn't list is ignored.
    Damage("goods.new", "half a rock");
    Files::SetPrivateFolder(folder);
    EXPECT_EQ(Files::Read(Files::Private("goods")), "rocket");
    Files::SetPrivateFolder("");
    std::filesystem::remove_all(folder);
}

TEST_F(StorageTest, TemporaryFoldersAreRemovedWhenReplaced)
{
    const std::string file = Files::Private("x");
    ASSERT_TRUE(Files::Write(file, "1"));
    Files::SetPrivateFolder("");
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(Files::Read(Files::Private("x")), std::nullopt);
}

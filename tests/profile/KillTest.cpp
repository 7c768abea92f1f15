#include "garage/Purchase.h"
#include "Player.h"
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

// A second process buys one thing after the other and saves each time, until it is killed in the middle of something.
// DROMVEX_KILLS=1000 takes longer and finds more.
struct KillTest : WithPlayer
{
    static constexpr int Price = 10, Purse = 10'000'000;
    static constexpr const char* FolderName = "DROMVEX_KILL_FOLDER";

    void SetUp() override
    {
        if (!std::getenv(FolderName)) // the buyer would leave a folder behind each time
            WithPlayer::SetUp();
    }
    static int Parts() { return Catalogue().shop_Whells[0].GetPartsCount(); }
};

TEST_F(KillTest, DISABLED_Buyer)
{
    const char* folder = std::getenv(FolderName);
    if (!folder)
        GTEST_SKIP() << "only run by the other test";
    Files::SetPrivateFolder(folder);
    Preferences::Load();
    Restart();
    for (;;)
    {
        Purchase::Pay(Price, [] { Catalogue().shop_Whells[0].AddCards(1); });
        Player().cariera.m_gameCount = Parts(); // each of the files holds the number
        Preferences::SetInt("bought", Parts());
        Player().Save();
        Frame();
        const int bought = Parts();
        if (write(STDIN_FILENO, &bought, sizeof bought) != sizeof bought)
            std::abort();
    }
}

// Gives what the buyer had said to be saved.
static int RunAndKill(const std::string& folder, int microseconds)
{
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0)
        return -1;
    const pid_t child = fork();
    if (child == 0)
    {
        setenv(KillTest::FolderName, folder.c_str(), 1);
        unsetenv("GTEST_TOTAL_SHARDS"); // or another share of the suite would have the buyer
        unsetenv("GTEST_SHARD_INDEX");
        dup2(ends[1], STDIN_FILENO);
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDOUT_FILENO);
        dup2(nowhere, STDERR_FILENO);
        execl("/proc/self/exe", "dromvex_tests", "--gtest_also_run_disabled_tests",
              "--gtest_filter=KillTest.DISABLED_Buyer", nullptr);
        _exit(1);
    }
    close(ends[1]);
    int bought = 0;
    if (read(ends[0], &bought, sizeof bought) != sizeof bought) // it has begun
        bought = -1;
    usleep(useconds_t(microseconds));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (read(ends[0], &bought, sizeof bought) == sizeof bought)
        ;
    close(ends[0]);
    return bought;
}

TEST_F(KillTest, NeitherGoodsNorMoneyAreLost)
{
    const std::string folder = std::filesystem::temp_directory_path() / Join("dromvex-kill-", getpid());
    std::filesystem::create_directories(folder);
    Files::SetPrivateFolder(folder);
    Preferences::Load();
    Restart();
    Player().cariera.CompleteAllTutorials();
    Player().SetCry(Purse - Price * Parts());
    Frame();

    const char* wanted = std::getenv("DROMVEX_KILLS");
    const int kills = wanted ? std::atoi(wanted) : 20;
    int mended = 0;
    for (int i = 0; i < kills && !HasFailure(); ++i)
    {
        const int saved = RunAndKill(folder, Dice::Int(0, 3000));
        mended += std::filesystem::exists(Files::Private("unfinished.txt"));
        Files::SetPrivateFolder(folder);
        Restart();
        ASSERT_GE(saved, 0);
        EXPECT_GE(Parts(), saved) << "a purchase that was saved is gone";
        EXPECT_LE(Parts(), saved + 1);
        EXPECT_EQ(Player().GetCry(), Purse - Price * Parts());
        EXPECT_EQ(Player().cariera.m_gameCount, Preferences::GetInt("bought"));
        EXPECT_EQ(Parts(), Preferences::GetInt("bought", Parts()));
    }
    std::cout << kills << " kills, " << mended << " between two files, " << Parts() << " purchases\n";
    Files::SetPrivateFolder("");
    std::filesystem::remove_all(folder);
}

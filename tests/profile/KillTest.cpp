#include "garage/Purchase.h"
#include "KilledGame.h"
#include "Player.h"
#include <filesystem>

// A second process buys one item after another, saving each time, until it is killed at a random moment.
struct KillTest : WithPlayer
{
    static constexpr int Price = 10, Purse = 10'000'000;

    void SetUp() override
    {
        if (!KilledGame::Folder()) // the killed process uses the folder of the test that starts it
            WithPlayer::SetUp();
    }
    static int Parts() { return Catalogue().shop_Whells[0].GetPartsCount(); }
};

TEST_F(KillTest, DISABLED_Buyer)
{
    const char* folder = KilledGame::Folder();
    if (!folder)
        GTEST_SKIP() << "only started by another test";
    Files::SetPrivateFolder(folder);
    Preferences::Load();
    Restart();
    for (;;)
    {
        Purchase::Pay(Price, [] { Catalogue().shop_Whells[0].AddCards(1); });
        Player().cariera.m_gameCount = Parts(); // every file stores this number
        Preferences::SetInt("bought", Parts());
        Player().Save();
        Frame();
        KilledGame::Tell(Parts());
    }
}

TEST_F(KillTest, KillingTheGameLosesNeitherGoodsNorMoney)
{
    const std::string folder = KilledGame::NewFolder();
    Files::SetPrivateFolder(folder);
    Preferences::Load();
    Restart();
    Player().cariera.CompleteAllTutorials();
    Player().SetCry(Purse - Price * Parts());
    Frame();

    const int kills = KilledGame::Kills(20);
    int mended = 0;
    for (int i = 0; i < kills && !HasFailure(); ++i)
    {
        int microseconds = Dice::Int(0, 3000);
        const std::vector<int> signals = KilledGame::Run("KillTest.DISABLED_Buyer", folder, microseconds);
        ASSERT_FALSE(signals.empty());
        const int saved = signals.back(); // at least this many purchases
        mended += std::filesystem::exists(Files::Private("unfinished.txt"));
        Files::SetPrivateFolder(folder);
        Restart();
        EXPECT_GE(Parts(), saved) << "a saved purchase is lost";
        EXPECT_LE(Parts(), saved + 1);
        EXPECT_EQ(Player().GetCry(), Purse - Price * Parts());
        EXPECT_EQ(Player().cariera.m_gameCount, Preferences::GetInt("bought"));
        EXPECT_EQ(Parts(), Preferences::GetInt("bought", Parts()));
    }
    std::cout << kills << " kills, " << mended << " between two files, " << Parts() << " purchases\n";
    Files::SetPrivateFolder("");
    std::filesystem::remove_all(folder);
}

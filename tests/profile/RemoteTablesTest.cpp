#include "framework/network/Httplib.h"

#include "Player.h"
#include "profile/LootBoxLibrary.h"
#include <thread>

struct RemoteTablesTest : WithPlayer
{
    httplib::Server server;
    std::thread thread;

    void SetUp() override
    {
        WithPlayer::SetUp();
        server.Get("/loot", [](const httplib::Request&, httplib::Response& response)
                   { response.set_content("type,,index,rarity,league\nwheel,,2,mythic,6", "text/csv"); });
        server.Get("/craft", [](const httplib::Request&, httplib::Response& response)
                   { response.set_content("level\n0,3,1,2,3,4,5,6\n1,7,1,2,3,4,5,6", "text/csv"); });
        const std::string address = Join("http://127.0.0.1:", server.bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running())
            std::this_thread::yield();
        Catalogue().lootBoxSettings.LootConfigCsv = address + "/loot";
        Catalogue().lootBoxSettings.CraftSettingsCsv = address + "/craft";
    }
    void TearDown() override
    {
        server.stop();
        thread.join();
        Catalogue().lootBoxSettings.LootConfigCsv.clear();
        Catalogue().lootBoxSettings.CraftSettingsCsv.clear();
        WithPlayer::TearDown();
    }
};

TEST_F(RemoteTablesTest, AreAppliedAndStored)
{
    ShopWheel& wheel = Catalogue().shop_Whells[2];
    const auto [rarity, league] = std::pair(wheel.rarity(), wheel.league());
    Restart();
    Player();
    for (int i = 0; i < 50'000 && LootBoxLibrary::instance().MaxLevel() != 1; ++i)
    {
        Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(LootBoxLibrary::instance().GetCraftCount(1), 7);
    EXPECT_EQ(std::pair(wheel.rarity(), wheel.league()), std::pair(Rarity::mythic, 6));

    server.stop(); // the next start is offline
    wheel.SetLootValues(rarity, league);
    Restart();
    Player();
    EXPECT_EQ(LootBoxLibrary::instance().MaxLevel(), 1);
    EXPECT_EQ(wheel.league(), 6);
    wheel.SetLootValues(rarity, league);
}

#include "app/GameConfig.h"
#include "../profile/Player.h"

using GameConfigTest = WithPlayer;

TEST_F(GameConfigTest, ReadsNumbersFromATextTable)
{
    GameConfig& config = GameConfig::instance();
    EXPECT_EQ(config.GetInt("CryShopAD"), 3);
    config.LoadFromString("p,9\np,1\np,2\nq,x\nr, 7\r\nkShopCoinsBig,0\n"); // the first line is skipped
    EXPECT_EQ(config.GetInt("p"), 1);
    EXPECT_EQ(config.GetInt("r"), 7);
    EXPECT_EQ(config.GetInt("q"), 0);
    config.Save();
    Restart();
    EXPECT_EQ(GameConfig::instance().GetInt("r"), 7);
    EXPECT_EQ(GameConfig::instance().GetInt("CryShopAD"), 3) << "added by a newer table";
    EXPECT_EQ(GameConfig::instance().GetInt("kShopCoinsBig"), 1) << "older versions saved 0 by mistake";
}

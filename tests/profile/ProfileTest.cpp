#include "Player.h"

using ProfileTest = WithPlayer;

TEST_F(ProfileTest, ANewPlayerHasWhatADriverNeeds)
{
    EXPECT_EQ(Player().GetGold(), 0);
    EXPECT_EQ(Player().level(), 1);
    EXPECT_EQ(Player().league(), 1);
    EXPECT_TRUE(Items().IsHaveCar(0));
    EXPECT_FALSE(Items().IsHaveCar(1));
    for (const auto type :
         {ShopItemTypes::frontGear, ShopItemTypes::sideGear, ShopItemTypes::backGear, ShopItemTypes::wheels,
          ShopItemTypes::powerUpFire, ShopItemTypes::powerUpDrop, ShopItemTypes::powerUpBuff, ShopItemTypes::car})
        EXPECT_EQ(Items().GetItem(type, 0)->cardsCount, 1) << int(type);
    EXPECT_TRUE(Catalogue().shop_Cars[0].decals[0].IsOwned());
}

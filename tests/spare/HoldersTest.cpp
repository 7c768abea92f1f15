#include "spare/Holders.h"
#include <gtest/gtest.h>

TEST(Holders, FindItemsByName)
{
    SomeItemsHolder& holder = NewObject("Holder").Add<SomeItemsHolder>();
    holder.items = {"Splash_ShopScene", "Splash_City"};
    EXPECT_EQ(holder.GetItemByName("splash_shopscene"), "Splash_ShopScene");
    EXPECT_EQ(holder.GetItemByName("Splash"), "");

    const auto find = [](const char* path, const char* name)
    {
        ResourceLinkSprite link;
        link.path = path;
        link.spriteName = name;
        return link.Get();
    };
    EXPECT_EQ(find("maps", "City_Race_01"), "maps/City_Race_01");
    EXPECT_EQ(find("maps", "City") + find("nowhere", "City_Race_01") + find("", "City_Race_01"), "");
    holder.Owner().Destroy();
}

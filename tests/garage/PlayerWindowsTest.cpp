// What the garage tells players about themselves.
#include "Garage.h"
#include "loot/LootBoxLibrary.h"

using namespace BoxholdUI;

TEST_F(GarageTest, LeaguesTellWhatTheyBringAndWhereThePlayerIs)
{
    Player().cariera.SetTrophys({340, 340, 0, 0});
    Enter();
    person.Tap("Counters/Trophies");
    person.Wait(1);
    Look("l1-leagues");
    EXPECT_EQ(person.Read("Mine/Now"), "340");
    EXPECT_EQ(person.Read("Mine/Begin"), "300");
    EXPECT_EQ(person.Read("Mine/Need"), "700");
    EXPECT_TRUE(person.Sees("Head/Here"));
    person.Press(Key::Enter);
    person.Wait(0.5f);
    Look("l2-item");
    EXPECT_TRUE(person.Sees("ItemWindow/Box/Close"));
    person.Press(Key::Escape);
    person.WaitUntilGone("ItemWindow/Box/Close");
    Player().cariera.SetTrophys({9000, 9000, 0, 0});
    PlayerScriptCariera::onTrophysChange();
    person.Press(Key::Escape);
    person.WaitFor("BotMenuWindow/Play");
    person.Tap("Counters/Trophies");
    person.Wait(1);
    Look("l3-highest");
    EXPECT_EQ(person.Read("Mine/Need"), "3500");
    person.Tap("BackWindow/Boxhold");
    person.WaitFor("BotMenuWindow/Play");
}

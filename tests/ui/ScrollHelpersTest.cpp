#include "ui/ScrollHelpers.h"
#include "../Person.h"
#include "engine/app/Screen.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Widgets.h"
#include "spare/InterfaceParts.h"
#include <gtest/gtest.h>

// Twelve items with a width of 100 in a window of 500, and buttons that turn its pages.
struct ScrollHelpersTest : testing::Test
{
    void SetUp() override
    {
        Screen::width = 1920, Screen::height = 1080;
        Input::Reset();
        std::string cells;
        for (int i = 0; i < 12; ++i)
            cells += Join("      /Cell", i, " size=100,100 Shape\n");
        OverrideData("scenes/Test.txt", Join(R"(
/Screen Canvas
  /List at=100,100 size=500,100 ScrollView horizontal=true vertical=false Mask EmptyGraphic
    /Content size=0,100 fit=Width Row
)",
                                             cells, R"(
  /Pages UI_ScrollerButtons scroll=List inRowCount=5 btnNext=Next btnPrev=Previous
    /Next at=100,300 size=100,100 Shape Button
    /Previous at=300,300 size=100,100 Shape Button
)"));
        World::Load("Test");
        person.Wait(1);
    }
    void TearDown() override
    {
        OverrideData("scenes/Test.txt", std::nullopt);
        World::Reset();
    }
    static Object& List() { return World::FindOne<ScrollView>()->Owner(); }
    Person person;
};

TEST_F(ScrollHelpersTest, ListsSnapToWholeItems)
{
    ScrollRectDescrer& snap = List().Add<ScrollRectDescrer>();
    snap.SetCount(12);
    for (const auto& [from, to] : {std::pair{3.3f, 3.f}, {5.9f, 6.f}, {6.8f, 7.f}, {0.2f, 0.f}})
    {
        snap.SetIndex(from);
        person.Wait(0.1f);
        person.Drag({300, 930}, {299, 930}, 0.5f); // hardly moves
        static_cast<PointerReceiver&>(snap).OnDragEnded({});
        person.Wait(1.5f);
        EXPECT_NEAR(snap.index(), to, 0.02f) << "from " << from;
    }
}

TEST_F(ScrollHelpersTest, PageButtonsStopAtTheEnds)
{
    UI_ScrollerButtons& pages = *World::FindOne<UI_ScrollerButtons>();
    const auto canPress = [&](const char* name) { return pages.Owner().Find(name)->Get<Button>()->interactable; };
    EXPECT_FALSE(canPress("Previous"));
    pages.Scroll(1);
    person.Wait(2);
    EXPECT_TRUE(canPress("Previous"));
    EXPECT_NEAR(List().Get<ScrollView>()->Position().x, 1 / 7.f, 0.01f);
    pages.Scroll(20);
    person.Wait(2);
    EXPECT_FALSE(canPress("Next"));
}

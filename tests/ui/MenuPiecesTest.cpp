// Menu components, in the scene that demonstrates them or in small scenes of their own.
#include "../Person.h"
#include "../profile/Player.h"
#include "engine/app/Screen.h"
#include "engine/core/DataFolder.h"
#include "engine/storage/Texts.h"
#include "spare/UI_dayTimer.h"
#include "spare/UI_MainMenu.h"

struct MenuPieces : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        Input::Reset();
        World::Load("Promotions");
        person.Wait(0.1f);
    }
    void TearDown() override
    {
        OverrideData("scenes/Test.txt", std::nullopt);
        WithPlayer::TearDown();
    }
    void Open(const std::string& scene)
    {
        OverrideData("scenes/Test.txt", scene);
        World::Load("Test");
        person.Wait(0.5f);
    }
    Person person;
};

TEST_F(MenuPieces, OnlyButtonsOfTheOpenWindowAreShown)
{
    person.Tap("Windows/Cars");
    EXPECT_EQ(person.Read("Set/ContextButton"), "Paint");
    person.Tap("Set/ContextButton");
    EXPECT_EQ(person.Read("Told"), "Paint");
    person.Tap("Windows/Boxes");
    EXPECT_EQ(Person::Shown().find("Sell"), std::string::npos);
    EXPECT_NE(Person::Shown().find("Swap"), std::string::npos);

    World::Find("Boxes")->Destroy(); // removes its buttons as well
    person.Wait(0.1f);
    EXPECT_EQ(Person::Shown().find("Swap"), std::string::npos);
    person.Tap("Windows/Cars");
    EXPECT_NE(Person::Shown().find("Sell"), std::string::npos);
}

TEST_F(MenuPieces, DayTimersStopAtZero)
{
    UI_dayTimer& timer = *World::FindOne<UI_dayTimer>();
    const std::string none = Join("00", Texts::Get("ID_sh2_day"), " 00:00");
    EXPECT_NE(person.Read("Until"), none);
    timer.year = 2016;
    person.Wait(10.1f);
    EXPECT_EQ(person.Read("Until"), none);
}

TEST_F(MenuPieces, DownKeyLeavesRowsOfUnevenButtons)
{
    Open("/Screen Canvas KeyMenu first=Open\n"
         "  /Open at=100,40 size=200,100 Shape Button\n"
         "  /Lower at=310,44 size=200,100 Shape Button\n"
         "  /Below at=300,500 size=400,100 Shape Button\n");
    person.Press(Key::Down);
    EXPECT_TRUE(World::Find("Below")->Find("ChosenByKeys"));
}

TEST_F(MenuPieces, KeysReachPartlyVisibleTiles)
{
    Open("/Screen Canvas KeyMenu first=One\n"
         "  /List at=100,100 size=400,500 ScrollView Mask\n"
         "    /Tiles size=400,1000\n"
         "      /One at=0,0 size=400,300 Shape Button\n"
         "      /Other at=0,400 size=400,300 Shape Button tap=Pressed:SetActive(true)\n"
         "/Pressed active=false\n");
    for (int press = 0; press < 2; ++press)
        person.Press(Key::Down);
    EXPECT_TRUE(World::Find("Other")->Find("ChosenByKeys"));
    person.Press(Key::Enter);
    EXPECT_TRUE(World::Find("Pressed"));
}

TEST_F(MenuPieces, FocusMovesOnWhenItsButtonDisappears)
{
    Open("/Screen Canvas KeyMenu\n"
         "  /Buy =ButtonPrimary at=100,500 size=200,100 Button\n"
         "  /Gift =ButtonSecondary at=500,500 size=200,100 Button tap=Gift:SetActive(false)\n");
    for (const Key key : {Key::Right, Key::Right, Key::Enter})
        person.Press(key);
    person.Wait(0.1f);
    EXPECT_FALSE(person.Sees("Gift"));
    EXPECT_TRUE(person.Sees("Buy/ChosenByKeys"));
}

TEST_F(MenuPieces, FocusIsHiddenBehindAQuestion)
{
    Open("/All\n"
         "  /Menu Canvas KeyMenu first=Leave\n"
         "    /Leave at=500,300 size=200,100 Shape Button\n"
         "  /Question active=false Canvas order=9 KeyMenu first=Yes\n"
         "    /Dark Shape\n"
         "    /Yes at=600,300 size=200,100 Shape Button\n");
    person.Press(Key::Down);
    EXPECT_TRUE(person.Sees("Leave/ChosenByKeys"));
    Object& question = *World::Find("All")->Find("Question");
    for (const bool isOpen : {true, false})
    {
        question.SetActive(isOpen);
        person.Wait(0.1f);
        EXPECT_EQ(person.Sees("Leave/ChosenByKeys"), !isOpen);
        person.Press(Key::Right); // selects the answer while the question is open
    }
}

TEST_F(MenuPieces, LeftKeyStaysInTheRow)
{
    Open("/Screen Canvas KeyMenu first=Next\n"
         "  /Next at=800,100 size=100,100 Shape Button\n"
         "  /Previous at=100,100 size=100,100 Shape Button\n"
         "  /Reset at=100,220 size=500,100 Shape Button\n");
    for (int press = 0; press < 2; ++press) // the first key only shows the focus
        person.Press(Key::Left);
    EXPECT_TRUE(World::Find("Previous")->Find("ChosenByKeys"));
}

TEST_F(MenuPieces, FocusIsOnlyHiddenOnTheOrangeButton)
{
    for (const bool isOrange : {true, false})
    {
        Open(Join("/Screen Canvas KeyMenu first=Next\n"
                  "  /Next =",
                  isOrange ? "ButtonPrimary" : "ButtonSecondary", " at=800,100 size=200,100 Button\n"));
        EXPECT_EQ(person.Sees("Next/ChosenByKeys"), !isOrange);
    }
}

TEST_F(MenuPieces, EnterLeadsFromTheOpenTabToTheMainAction)
{
    Open("/Screen Canvas KeyMenu first=Open leadsOn=true\n"
         "  /Tabs\n"
         "    /Open =Tab at=100,40 size=200,100 Button interactable=false\n"
         "    /Other =Tab at=320,40 size=200,100\n"
         "  /Buy =ButtonPrimary at=800,500 size=200,100 Button tap=Pressed:SetActive(true)\n"
         "/Pressed active=false\n");
    person.Press(Key::Down);
    ASSERT_TRUE(person.Sees("Open/ChosenByKeys"));
    person.Press(Key::Enter);
    EXPECT_TRUE(person.Sees("Buy/ChosenByKeys"));
    EXPECT_FALSE(World::Find("Pressed")) << "the player hasn't seen the focus there";
    person.Press(Key::Enter);
    EXPECT_TRUE(World::Find("Pressed"));
}

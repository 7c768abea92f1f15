#include "../Person.h"
#include "../profile/Player.h"
#include "engine/app/Screen.h"
#include "engine/storage/Preferences.h"
#include "profile/TestDriveOffer.h"
#include "spare/TestDriveWindow.h"

struct TestDriveWindowTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        Input::Reset();
        Preferences::SetInt(TestDriveOffer::LostRaces, 2);
        ASSERT_TRUE(Player().FindTestCar());
        TestDriveWindow::ShowTestDriveWindow([this] { ++drives; }, [this] { ++refusals; });
    }
    Person person;
    int drives = 0, refusals = 0;
};

TEST_F(TestDriveWindowTest, WatchingTheVideoGrantsOneRace)
{
    person.Tap("TestDriveWindow/Yes");
    person.WaitFor("Video/Screen");
    EXPECT_EQ(drives, 0);
    person.WaitUntilGone("Video/Screen");
    EXPECT_EQ(drives, 1);
    EXPECT_TRUE(Player().testDrive);
    EXPECT_EQ(Preferences::GetInt(TestDriveOffer::LostRaces), 0);
    EXPECT_FALSE(person.Sees("TestDriveWindow"));
}

TEST_F(TestDriveWindowTest, ClosingTheVideoGrantsNothing)
{
    person.Tap("TestDriveWindow/Yes");
    person.Tap("Video/Screen/Close");
    EXPECT_EQ(refusals, 1);
    EXPECT_FALSE(Player().testDrive);
}

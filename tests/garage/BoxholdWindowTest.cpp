#include "../profile/Player.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Rectangle.h"
#include "garage/BoxholdWindowAnimated.h"
#include "garage/BoxholdWindowTimer.h"
#include "garage/DromvexShopController.h"

using namespace BoxholdUI;
using enum BoxholdCommands;

// Two sliding windows, and the events of the window stack.
struct BoxholdWindowTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        BoxholdWindow::ClearStack();
        NewObject("Timer").Add<BoxholdWindowTimer>().curveAnim = Curve::Linear(0, 0, 1, 1);
        menu = Window("Menu");
        menu->root = true;
        bar = Window("Bar");
        bar->root = bar->shop = true;
        BoxholdWindow::onPush.Add(&*menu, [this](BoxholdCommands command) { log += Join("push ", int(command), " "); });
        BoxholdWindow::onClearStack.Add(&*menu, [this] { log += "clear "; });
        Boxhold::DromvexShopController::onEnterRoot.Add(&*menu, [this] { log += "root "; });
        BoxholdWindow::GoToRoot();
        Pass(1);
        log.clear();
    }
    static BoxholdWindowAnimated& Window(const char* name)
    {
        Object& object = NewObject(name);
        object.Add<Canvas>();
        BoxholdWindowAnimated& window = object.Add<BoxholdWindowAnimated>();
        window.onHideRect = {0, -100};
        return window;
    }
    static void Pass(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.05f)
            World::RunFrame(0.05f);
    }
    static float Height(const Ref<BoxholdWindowAnimated>& window)
    {
        return window->myRectTransorm().AnchoredPosition().y;
    }
    Ref<BoxholdWindowAnimated> menu, bar;
    std::string log;
};

TEST_F(BoxholdWindowTest, WindowsSlideOutAndInWithTheScreen)
{
    EXPECT_TRUE(menu->IsVisible());
    EXPECT_EQ(Height(menu), 0);
    BoxholdWindow::Push(shop);
    Pass(0.2f);
    EXPECT_NEAR(Height(menu), -50, 13);
    EXPECT_NEAR(Height(bar), -50, 13) << "it is visible on both screens, but slides anyway";
    Pass(0.3f);
    EXPECT_FALSE(menu->IsVisible());
    EXPECT_TRUE(bar->IsVisible());
    Pass(0.5f);
    EXPECT_EQ(Height(bar), 0);

    // The loading screen hides all of them.
    BoxholdWindow::Push(inGame);
    Pass(1);
    EXPECT_FALSE(bar->IsVisible());
}

TEST_F(BoxholdWindowTest, OpeningABoxHidesTheBarAtOnce)
{
    BoxholdWindow::Push(shop);
    Pass(1);
    EXPECT_TRUE(bar->IsVisible());
    BoxholdWindow::Push(lootBoxWindow);
    Pass(0.1f);
    EXPECT_FALSE(bar->IsVisible());
}

TEST_F(BoxholdWindowTest, BackFollowsTheWindowStack)
{
    BoxholdWindow::Push(cars);
    BoxholdWindow::Push(cars);
    BoxholdWindow::Push(shop);
    BoxholdWindow::Push(cars);
    EXPECT_EQ(log, "push 2 push 4 push 2 ") << "the top screen isn't opened again";
    EXPECT_EQ(BoxholdWindow::GetStackLenght(), 3);
    log.clear();
    BoxholdWindow::Push(root);
    EXPECT_EQ(log, "");
    EXPECT_EQ(BoxholdWindow::GetStackLenght(), 0);
    BoxholdWindow::Pop();
    EXPECT_EQ(log, "") << "the stack is empty";

    BoxholdWindow::Push(cars);
    log.clear();
    BoxholdWindow::Pop();
    EXPECT_EQ(log, "clear root ");
    EXPECT_EQ(BoxholdWindow::TopCommand(), root);
}

TEST_F(BoxholdWindowTest, InterruptedTransitionsContinueFromTheirPosition)
{
    BoxholdWindow::Push(shop);
    Pass(0.2f);
    BoxholdWindow::GoToRoot();
    Pass(1);
    EXPECT_TRUE(menu->IsVisible());
    EXPECT_EQ(Height(menu), 0);
}

TEST_F(BoxholdWindowTest, NewPlayersSeeNoNews)
{
    Object& object = NewObject("News");
    object.Add<Canvas>();
    BoxholdWindowNews& news = object.Add<BoxholdWindowNews>();
    news.root = true;
    EXPECT_TRUE(news.IsVisibleOnMode(root));
    Player().cariera.UseDefaultSettings();
    EXPECT_FALSE(news.IsVisibleOnMode(root));
}

// Every window can be closed by touch, keyboard and gamepad.
#include "flow/AdsController.h"
#include "Garage.h"
#include "garage/PopUpManager.h"
#include "garage/UI_GasRefillWindow.h"
#include "garage/UI_RateWindow.h"
#include "garage/UI_ReciveItemWindow.h"
#include "spare/TestDriveWindow.h"
#include "ui/ModalWindows.h"

using namespace BoxholdUI;

namespace
{
struct Station
{
    const char *name, *isThere, *close; // close: the button to tap
    std::vector<const char*> taps;      // starting from the garage
    void (*open)() = nullptr;           // called after the taps
};
}

static void ShowNewsAgain()
{
    Preferences::Remove("lastNews");
    PopUpManager::Arrive();
}

static const std::vector<Station>& Stations()
{
    static constexpr const char *back = "BackWindow/Boxhold", *backToo = "BackRoot/Back";
    static const std::vector<Station> all{
        {"cars", "Collection/Panel", back, {"Menu/Cars"}},
        {"gears", "Collection/Panel", back, {"Menu/Gears"}},
        {"weapons", "Collection/Panel", back, {"Menu/Weapons"}},
        {"item", "ItemWindow/Box", "ItemWindow/Box/Close", {"Menu/Gears", "NotOwnedItems/front_drill"}},
        {"decor", "Decor/Strip", back, {"Menu/Decor"}},
        {"missions", "MissionsWindow/Tasks", back, {"Menu/Missions"}},
        {"events", "EventsWindow/Both", back, {"Menu/Events"}},
        {"shop", "ShopWindow/Tabs", back, {"Menu/Shop"}},
        {"campaign", "Menu/Campaign", back, {"BotMenuWindow/Play"}},
        {"quick race", "Menu/SingleMaps", back, {"BotMenuWindow/Play", "Modes/QuickRace"}},
        {"challenges", "Menu/Challenges", back, {"BotMenuWindow/Play", "Modes/ChallengesTab"}},
        {"online", "OnlineWindow/Choose", back, {"Menu/Online"}},
        {"online and back to races", "Menu/SingleMaps", back, {"Menu/Online", "Ways/QuickRace"}},
        {"online by its tab", "OnlineWindow/Choose", back, {"BotMenuWindow/Play", "Modes/Online"}},
        {"profile", "ProfileWindow/Me", back, {"TopPanel/Player/Plate"}},
        {"rename",
         "Rename/Panel",
         "Rename/Panel/Answers/No",
         {"TopPanel/Player/Plate", "Called/Rename", "Confirm/Panel/Answers/Yes"}},
        {"leagues", "LeagueWindow/Mine", back, {"Counters/Trophies"}},
        {"settings", "SettingsWindow/Halves", backToo, {"SettingsButton/Settings"}},
        {"settings by start", "SettingsWindow/Halves", backToo, {}, [] { Person().Press(Input::PadButton(7)); }},
        {"leaderboard", "GameServices/Best", "GameServices/Close", {"SettingsButton/Settings", "Actions/Leaderboard"}},
        {"help", "Message/Panel", "Message/Panel/Answers/Yes", {"SettingsButton/Settings", "Actions/Help"}},
        {"credits", "CreditsWindow/Words", "CreditsWindow/Anywhere", {"SettingsButton/Settings", "Actions/Credits"}},
        {"news", "NewsWindow/Picture", "NewsWindow/Close", {"OfferPlace/Held"}},
        {"reset", "Confirm/Panel", "Confirm/Panel/Answers/No", {"SettingsButton/Settings", "Others/Reset"}},
        {"quit", "Confirm/Panel", "Confirm/Panel/Answers/No", {"SettingsButton/Settings", "Actions/Quit"}},
        {"box", "BoxWindow/Screen", "BoxWindow/Screen/Close", {"WinBoxes/WinBox"}},
        {"video", "Video/Screen", "Video/Screen/Close", {}, [] { AdsController::ShowRewardedVideo({}, {}, "any"); }},
        {"fuel", "GasRefill/Panel", "GasRefill/Panel/Answers/No", {}, [] { UI_GasRefillWindow::ShowWindow({}); }},
        {"message", "Message/Panel", "Message/Panel/Answers/Yes", {}, [] { ModalWindows::Message("One", "Two"); }},
        {"upgrade",
         "ReciveItemWindow/Screen",
         "Screen/Claim",
         {"Menu/Gears"},
         []
         {
             using Window = UI_ReciveItemWindow;
             const ShopItemObj* gear = Library::instance().GetShopItemOfTypeByIndex(ShopItemTypes::frontGear, 0);
             Window::ShowReciveItemWindow(Window::WindowType::weapUpgrade, *gear);
         }},
        {"test drive",
         "TestDriveWindow/Yes",
         "TestDriveWindow/Close",
         {},
         []
         {
             PlayerScript::playerScript().FindTestCar();
             TestDriveWindow::ShowTestDriveWindow({}, {});
         }},
        {"offer",
         "Offer/Show",
         "Offer/Close",
         {},
         []
         {
             PlayerScript& player = PlayerScript::playerScript();
             player.data.lastSpecialInAppShowed = "another one";
             player.data.racesBeforeSpecialInApp = 0;
             ShowNewsAgain();
         }},
        {"rating", "Rating/Ask", "Answers/Later", {}, [] { PopUpManager::Window<UI_RateWindow>().SetVisible(true); }},
    };
    return all;
}

TEST_F(GarageTest, EveryWindowClosesByTouchKeyboardAndGamepad)
{
    Player().AddRate(10);
    Player().data.racesBeforeSpecialInApp = 3; // no special offer yet, which would replace the news
    Player().data.versionUpdate = 1;
    Enter();
    for (const Station& station : Stations())
        for (const char* how : {"finger", "keyboard", "gamepad"})
        {
            SCOPED_TRACE(Join(station.name, " by ", how));
            for (const char* tap : station.taps)
                person.Tap(tap);
            if (station.open)
                station.open();
            person.WaitFor(station.isThere);
            person.Wait(0.8f);
            if (how[0] == 'f')
            {
                Look(station.name);
                person.Tap(station.close);
            }
            else
                person.Press(how[0] == 'k' ? Key::Escape : Input::PadButton(1));
            person.Wait(0.7f);
            EXPECT_FALSE(person.Sees(station.isThere));
            for (int steps = 0; steps < 3 && BoxholdWindow::GetStackLenght() > 0; ++steps)
                person.Press(Key::Escape), person.Wait(0.6f);
            person.WaitFor("BotMenuWindow/Play");
        }
}

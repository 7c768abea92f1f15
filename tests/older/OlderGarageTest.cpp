#include "../garage/Garage.h"
#include "app/Constants.h"
#include "app/GameConfig.h"
#include "app/LocalPlatform.h"
#include "engine/animation/Animator.h"
#include "engine/core/World.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "flow/Preloader.h"
#include "garage/UI_SettingsPanel.h"
#include "modes/GameMissionController.h"
#include "older/Gui.h"
#include "profile/Library.h"
#include "profile/TestDriveOffer.h"

using BoxholdUI::BoxholdCommands;
using BoxholdUI::BoxholdWindow;
using State = GUIAnimationStates;

struct OlderGarageTest : GarageTest
{
    static int Shown() { return Gui()->Owner().Get<Animator>()->GetInt(ShopGUIControllerGamma::kAnimStateMain); }
    void Open(const char* button)
    {
        person.Tap(button);
        person.Wait(1);
    }
    void Back()
    {
        person.Press(Key::Escape);
        person.Wait(1);
    }
};

TEST_F(OlderGarageTest, EveryScreenLeadsBackToTheMenu)
{
    struct Way
    {
        const char* button;
        State state;
        std::vector<const char*> inside; // can be opened without leaving the screen
    };
    EnterOlder();
    Look("main");
    EXPECT_EQ(person.Read("Main/CarName"), Catalogue().shop_Cars[0].itemNameTranslated());
    for (const Way& way : {Way{"Menu/Garage", State::customizatoin, {"OlderSelectCarPanel/Next"}},
                           Way{"Menu/Gears", State::customizatoin, {"Around/Two", "Around/Three", "Items/Next"}},
                           Way{"Menu/Arms", State::customizatoin, {"Weapons/Fire", "Weapons/Buff"}},
                           Way{"Menu/Decor", State::customizatoin, {"Around/Two", "Around/Three"}},
                           Way{"Menu/Missions", State::chellenges, {}}, Way{"Menu/Events", State::chellenges, {}},
                           Way{"Menu/Shop", State::shop, {}}, Way{"Main/Play", State::playMenu, {"QuickRace"}},
                           Way{"Waiting/Info", State::mainMenuWithNews, {}}, Way{"Player/Info", State::carInfo, {}},
                           Way{"Player/Plate", State::settings, {}}, Way{"Purse/Settings", State::settings, {}}})
    {
        SCOPED_TRACE(way.button);
        Open(way.button);
        const std::string name = std::string(way.button).substr(std::string(way.button).find('/') + 1);
        Look(name.c_str());
        EXPECT_EQ(Shown(), int(way.state));
        for (const char* button : way.inside)
        {
            Open(button);
            Look((name + std::string(button).substr(std::string(button).find('/') + 1)).c_str());
            EXPECT_EQ(Shown(), int(way.state));
        }
        Back();
        EXPECT_EQ(Shown(), int(State::mainMenu));
        EXPECT_EQ(ShopController::instance()->currentCar(), Player().data.currentCar);
    }
}

TEST_F(OlderGarageTest, LobbyIsClosedWithOneStep)
{
    EnterOlder();
    Open("Waiting/Info");
    for (const bool isTapped : {true, false})
    {
        Open("News/Ball");
        Look("lobby");
        isTapped ? Open("Top/Back") : Back();
        Look("after-lobby");
        EXPECT_FALSE(Preloader::isVisibleNow());
        EXPECT_TRUE(person.Sees("News/Ball"));
    }
}

TEST_F(OlderGarageTest, LocalNetworkLobbyIsClosedPageByPage)
{
    EnterOlder();
    GameMissionController& round = *Copy(Template("Desert_Race_03")).Get<GameMissionController>();
    round.NewDriverWasRegistered(Driver::CreateDriver(/*truck*/ false)); // opens the lobby, which lists the drivers
    person.WaitFor("SameNetwork/Lobby");
    Look("network-lobby");
    Open("Bar/OlderTopPanel/Back");
    EXPECT_TRUE(person.Sees("SameNetwork/Ways"));
    Back();
    EXPECT_EQ(Shown(), int(State::mainMenu));
    EXPECT_FALSE(person.Sees("SameNetwork/Ways"));

    Gui()->ShowLobby(true);
    person.WaitFor("SameNetwork/Lobby");
    Gui()->BackToRootBoxhold();
    person.Wait(1);
    EXPECT_EQ(Shown(), int(State::mainMenu)) << "the garage opens at once, without the pages in between";
}

TEST_F(OlderGarageTest, ShopReturnsToWhereItWasOpened)
{
    EnterOlder();
    Open("Menu/Gears");
    Open("Around/Two");
    Open("Counters/Coins");
    EXPECT_EQ(Shown(), int(State::shop));
    Back();
    EXPECT_EQ(Shown(), int(State::customizatoin));
    EXPECT_EQ(Gui()->currentCategory, ShopItemTypes::sideGear);
    Back();
    Open("Menu/Gears");
    Open("Purse/Settings");
    Gui()->OpenShop();
    person.Wait(1);
    Back();
    EXPECT_EQ(BoxholdWindow::TopCommand(), BoxholdCommands::profile);
    Open("ProfileWindow/Tabs/SettingsTab");
    Open("Actions/Credits");
    Look("credits");
    Back();
    EXPECT_EQ(Shown(), int(State::settings));
    Back();
    EXPECT_EQ(Shown(), int(State::mainMenu));
    Open("Menu/Gears");
    EXPECT_EQ(Shown(), int(State::customizatoin));
}

TEST_F(OlderGarageTest, RoundsReturnToTheOlderGarageWhileItExists)
{
    const auto drive = [this](bool isGarageKept)
    {
        person.Tap("Main/Play");
        person.Tap("QuickRace");
        person.Tap("Desert_Race_03");
        person.Tap("Lobby/Play");
        person.patience = 60;
        person.WaitUntil("the round has loaded",
                         [] { return !Preloader::isVisibleNow() && !Preloader::isInBoxhold(); });
        if (!isGarageKept)
            ShopController::DestroyController();
        person.Drag({640, 360}, {640, 360}, 0.1f);
        person.WaitUntil("the race begins", [] { return GameMissionController::Instance()->IsPlay(); });
        person.Tap("Screen/Pause");
        person.Wait(0.3f);
        person.Tap("Pause/Menu/Garage");
        person.WaitFor(isGarageKept ? "Main/Play" : "BotMenuWindow/Play");
        person.Wait(1);
    };
    EnterOlder();
    drive(true);
    EXPECT_EQ(Shown(), int(State::mainMenu));
    Open("Menu/Gears");
    EXPECT_EQ(Shown(), int(State::customizatoin));
    Back();
    drive(false);
    EXPECT_TRUE(person.Sees("TopPanel/Player/Plate"));
    EXPECT_FALSE(ShopController::instance());
}

TEST_F(OlderGarageTest, DecalsAreChargedOnceOrNotAtAll)
{
    EnterOlder();
    const ShopDecal& decal = Catalogue().GetCar(Player().data.currentCar).decals.at(1);
    const int price = decal.buyCostCoins();
    Player().SetGold(price - 1);
    Open("Menu/Decor");
    Gui()->ShopItemClicked(decal.index, ShopItemTypes::decal);
    Open("OlderRightPanel/Buy");
    Look("poor");
    EXPECT_FALSE(decal.IsOwned());
    EXPECT_EQ(Player().GetGold(), price - 1);
    Open("Message/Panel/Answers/Yes"); // leads to the shop
    Back();
    Player().SetGold(price + 5);
    Gui()->ShopItemClicked(decal.index, ShopItemTypes::decal);
    Open("OlderRightPanel/Buy");
    Look("bought");
    EXPECT_TRUE(decal.IsOwned());
    EXPECT_TRUE(decal.IsUsed());
    EXPECT_EQ(Player().GetGold(), 5);
    Gui()->UseSelected();
    EXPECT_EQ(Player().GetGold(), 5);
    EXPECT_EQ(LocalPlatform::Progress(Constants::kAchBuyDecols1.id), 20); // percent: one of five decals
}

TEST_F(OlderGarageTest, LostStarBoxesAreReported)
{
    EnterOlder();
    WinStarsWithoutAPlace();
    Open("Menu/Missions");
    Back();
    EXPECT_EQ(person.Read("ModalWindows/Message/Panel/Title"), "Box for ten stars");
    Look("box-lost");
}

TEST_F(OlderGarageTest, ItemsOfHigherLeaguesAreLocked)
{
    const auto& gears = Catalogue().GetShopItemsByType(ShopItemTypes::frontGear);
    const auto later = std::ranges::find_if(gears, [](const ShopItemObj* one) { return one->league() > 1; });
    EnterOlder();
    Open("Menu/Gears");
    Gui()->ShopItemClicked((*later)->index, ShopItemTypes::frontGear);
    person.Wait(0.1f);
    Look("locked");
    EXPECT_EQ(person.Read("OlderRightPanel/Buy/What"), Join("League ", (*later)->league()));
}

TEST_F(OlderGarageTest, DiscountedCarsAreChargedOnceOrNotAtAll)
{
    EnterOlder();
    const ShopCar& car = Catalogue().GetCar(2);
    const FullCost price(120, /*isCrystalCost*/ true);
    GameConfig::instance().LoadFromString(
        Join("key,value\nDiscontCarIndex,", car.index, "\nDiscontCarFullPrice,200\nDiscontCarPrice,120\n"));
    Open("Menu/Garage");
    Gui()->ShopItemClicked(car.index, ShopItemTypes::car);
    person.Wait(0.1f);
    EXPECT_TRUE(person.Sees("ForLess"));
    Player().SetCry(119);
    Gui()->BuyForFixedCost(price);
    person.Wait(0.5f);
    Look("too-few-crystals");
    person.Tap("Ask/No");
    Player().SetCry(300);
    Gui()->BuyForFixedCost(price);
    Gui()->BuyForFixedCost({0, true}); // no price is set
    person.Wait(0.5f);
    Look("buy-car");
    EXPECT_FALSE(car.IsOwned());
    EXPECT_EQ(Player().GetCry(), 300);
    person.Tap("Ask/Yes");
    person.Wait(3);
    Look("got-car");
    EXPECT_TRUE(car.IsOwned());
    EXPECT_EQ(Player().data.currentCar, car.index);
    EXPECT_EQ(Player().GetCry(), 180);
    person.Tap("ReciveItemWindow/Screen/Claim");
    person.Wait(0.5f);
    EXPECT_FALSE(person.Sees("ForLess")) << "the player owns it already";
    Gui()->BuyForFixedCost(price);
    EXPECT_EQ(Player().GetCry(), 180);
}

TEST_F(OlderGarageTest, WeaponUpgradesCountDownAndEndOnce)
{
    Inventory::PowerUp& weapon = Items().powerUps.front();
    const int before = weapon.upgradeLevel;
    weapon.upgradeEndTime = weapon.upgradeEndTimeGlobal = (DateTime::Now() + OneHour).ToFileTime();
    EnterOlder();
    Look("timer");
    EXPECT_EQ(person.Read("OlderUpgradeButton/Time"), "00:59:57");
    Pass(OneHour);
    person.Wait(2);
    EXPECT_EQ(weapon.upgradeLevel, before + 1);
    EXPECT_FALSE(person.Sees("OlderUpgradeButton/Time"));
    EXPECT_FALSE(Gui()->CheckWeapons());
}

TEST_F(OlderGarageTest, TestDrivenCarIsOfferedForHalfADay)
{
    ASSERT_TRUE(Player().FindTestCar());
    const int tried = Player().testCarIndex;
    TestDriveOffer::Begin(tried, Player().testCustomization);
    EnterOlder();
    Look("offer");
    EXPECT_EQ(Shown(), int(State::special));
    EXPECT_EQ(ShopController::instance()->currentCar(), tried);
    EXPECT_EQ(Worn().usedFrontGear, 2);
    Back();
    EXPECT_EQ(ShopController::instance()->currentCar(), Player().data.currentCar);
    Look("offer-waits");
    Player().SetCry(10000);
    Open("Waiting/TriedCar");
    person.Tap("OlderSpecialMenu/Buy");
    Open("Ask/Yes");
    Look("offer-taken");
    EXPECT_TRUE(Items().IsHaveCar(tried));
    EXPECT_EQ(Shown(), int(State::mainMenu));
    EXPECT_FALSE(person.Sees("Waiting/TriedCar"));
}

TEST_F(OlderGarageTest, ExpiredOffersCloseButOpenPurchasesComplete)
{
    ASSERT_TRUE(Player().FindTestCar());
    const int tried = Player().testCarIndex;
    EnterOlder();
    const auto endsWhile = [&](int crystals, bool wantsIt)
    {
        Player().SetCry(crystals);
        TestDriveOffer::Begin(tried, Player().testCustomization);
        Gui()->StartUp();
        person.Wait(1);
        if (wantsIt)
            Open("OlderSpecialMenu/Buy"); // without crystals, this opens the shop
        Gui()->specialCarTimer = OneSecond;
        person.Wait(2);
    };
    endsWhile(0, false);
    EXPECT_EQ(Shown(), int(State::mainMenu));
    endsWhile(0, true);
    Back();
    EXPECT_EQ(Shown(), int(State::mainMenu));
    endsWhile(10000, true);
    Open("Ask/Yes");
    EXPECT_EQ(Shown(), int(State::mainMenu));
    EXPECT_TRUE(Items().IsHaveCar(tried));
}

TEST_F(OlderGarageTest, OpenedBoxesReturnToTheShop)
{
    EnterOlder();
    Open("Menu/Shop");
    Open("Tabs/BoxesTab");
    person.Tap("FreeBox/FreeClaim");
    person.Wait(4);
    Look("box");
    EXPECT_FALSE(person.Sees("Counters/Coins"));
    for (int card = 0; card < 9 && !person.Sees("Cards/Great"); ++card)
        Open("LootBoxes/Root/Screen/All/Next");
    Open("Cards/Great");
    Look("after-box");
    EXPECT_EQ(Shown(), int(State::shop));
    Back();
    EXPECT_EQ(Shown(), int(State::mainMenu));
}

TEST_F(OlderGarageTest, KeysSelectItemsWhileTheMenuIsHidden)
{
    EnterOlder();
    Open("Menu/Gears");
    for (const Key key : {Key::Right, Key::Right, Key::Enter}) // the first key only shows the focus
    {
        person.Press(key);
        person.Wait(0.2f);
    }
    EXPECT_EQ(Gui()->ItemPosByIndex(Gui()->lastSelected), 1);
}

TEST_F(OlderGarageTest, KeysFocusOneButtonInOpenWindows)
{
    EnterOlder();
    for (const char* window : {"Menu/Missions", "Menu/Shop", "Purse/Settings"})
    {
        Open(window);
        for (const Key key : {Key::Up, Key::Right, Key::Down, Key::Left})
        {
            person.Press(key);
            person.Wait(0.2f);
            const auto isFrame = [](const Rectangle* place)
            { return place->Owner().Name() == "ChosenByKeys" && place->IsShown(); };
            EXPECT_LE(std::ranges::count_if(World::FindAll<Rectangle>(), isFrame), 1) << window;
        }
        Back();
    }
}

TEST_F(OlderGarageTest, BoxWindowBlocksOtherButtons)
{
    Items().AddLootBox();
    EnterOlder();
    Open("Boxes/Box1");
    EXPECT_FALSE(Interface::Tap("Purse/Settings")) << "the settings would open below the box";
    Back();
    EXPECT_TRUE(Interface::Tap("Purse/Settings"));
}

TEST_F(OlderGarageTest, ResettingProgressKeepsTheSettings)
{
    EnterOlder();
    Player().AddGold(500, false);
    Catalogue().shop_Cars[1].AddCards(1);
    UI_SettingsPanel::SetIsFlip(true);
    ShopController::ResetProgress(/*reload*/ false);
    EXPECT_EQ(Player().GetGold(), 0);
    EXPECT_EQ(Player().inventory().cars.size(), 1u);
    EXPECT_TRUE(UI_SettingsPanel::isFlip());
    UI_SettingsPanel::SetIsFlip(false);
}

TEST_F(OlderGarageTest, AlertsMarkCategoriesWithAvailableItems)
{
    EnterOlder();
    Object &decor = NewObject("Decor"), &weapons = NewObject("Weapons"), &cars = NewObject("Cars");
    Gui()->AlertCategories = {decor, weapons, cars};
    Open("Menu/Gears");
    EXPECT_FALSE(decor.IsSwitchedOn()) << "only while the category is open";
    EXPECT_TRUE(weapons.IsSwitchedOn());
    Open("Around/Two");
    Back();
    Open("Menu/Decor");
    EXPECT_TRUE(decor.IsSwitchedOn());
    const ShopPowerUp &rocket = Catalogue().shop_PowerUpFire[0], &horn = Catalogue().shop_PowerUpFire[3];
    EXPECT_TRUE(ShopGUIControllerGamma::checkCategories({&horn, &rocket}));
    EXPECT_FALSE(ShopGUIControllerGamma::checkCategories({&horn})) << "the item isn't available to anyone";
}

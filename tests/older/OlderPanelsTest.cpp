#include "../garage/Garage.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "garage/GarageItems.h"
#include "garage/UI_ReciveItemWindow.h"
#include "modes/GameMissionController.h"
#include "older/AirGUIController.h"
#include "older/GarageWidgets.h"
#include "older/Gui.h"
#include "older/Infographics.h"
#include "older/ParameterBars.h"
#include "older/RightPanelMod.h"
#include "older/ShopGUI_Item.h"
#include "older/ShopStrips.h"
#include "older/UI_ConfirmWindow.h"
#include "older/UI_LootBoxWindow.h"
#include "profile/Library.h"
#include "profile/TestDriveOffer.h"

struct OlderPanelsTest : GarageTest
{
};

TEST_F(OlderPanelsTest, ConfirmationsRunTheirOwnCallbackOnce)
{
    int bought = 0, next = 0;
    const auto ask = [&](const UI_ConfirmWindow::CallBack& ifYes)
    { UI_ConfirmWindow::ShowConfirmBuyItem(FullCost(5, true), "Really?", ifYes); };

    ask([&] { ++bought; }); // outside the older garage
    person.Tap("ModalWindows/Confirm/Panel/Answers/Yes");
    EXPECT_EQ(bought, 1);

    EnterOlder();
    ask([&] { ++bought; });
    UI_ConfirmWindow::ShowErrorInfo("error", "need more crystals"); // interrupts the question
    person.Tap("Tell/OK");
    EXPECT_EQ(bought, 1);
    ask([&] { ++bought; });
    person.Tap("Ask/No");
    EXPECT_EQ(bought, 1);
    ask([&] { ask([&] { ++next; }); });
    person.Tap("Ask/Yes");
    person.Tap("Ask/Yes");
    EXPECT_EQ(next, 1);
    EXPECT_FALSE(person.Sees("Ask/Yes"));
}

TEST_F(OlderPanelsTest, LongItemStripsSnapToWholeTiles)
{
    EnterOlder();
    person.Tap("Menu/Gears"); // six items
    person.Wait(1);
    const Rectangle& tiles = *World::FindOne<UI_ShopItemScroller>()->Owner().Find("Tiles")->Get<Rectangle>();
    person.Drag({600, 80}, {560, 80});
    person.Wait(3);
    EXPECT_GT(std::abs(std::remainder(tiles.AnchoredPosition().x, UI_ShopItemScroller::Tile)), 1)
        << "a short strip stays where it is released";
    Gui()->SelectShopItemCategory(ShopItemTypes::color); // twelve items
    person.Wait(1);
    float before = 0;
    for (const float to : {500.f, 100.f, 720.f})
    {
        person.Drag({600, 80}, {to, 80});
        person.Wait(3);
        EXPECT_NE(tiles.AnchoredPosition().x, before) << "it did not move";
        before = tiles.AnchoredPosition().x;
        const float scrolled = -tiles.AnchoredPosition().x,
                    end = tiles.Width() - tiles.Owner().Parent()->Get<Rectangle>()->Width();
        EXPECT_TRUE(std::abs(std::remainder(scrolled, UI_ShopItemScroller::Tile)) < 1 || std::abs(scrolled - end) < 1)
            << scrolled;
        EXPECT_LT(scrolled, end + 1);
    }
}

TEST_F(OlderPanelsTest, ItemsWithoutAStripAreArrangedInRowsOfThree)
{
    EnterOlder();
    person.Tap("Menu/Gears");
    person.Wait(1);
    ShopGUIControllerGamma& gui = *Gui();
    const auto items = gui.PrepareArray(GarageItems::ListOf(ShopItemTypes::frontGear));
    gui.ShopGUIController::ShowShopItemsAtContent(items);
    ASSERT_EQ(gui.shopItems.size(), items.size());
    const auto place = [&](std::size_t tile) { return Rectangle::Of(gui.shopItems[tile]->Owner()).AnchoredPosition(); };
    EXPECT_LT(place(0).x, place(1).x);
    EXPECT_EQ(place(3).x, place(0).x);
    EXPECT_LT(place(3).y, place(0).y - 200);
    EXPECT_EQ(place(5), Vector2(place(2).x, place(3).y));
    Look("rows");
}

TEST_F(OlderPanelsTest, DescriptionReservesSpaceForEachLine)
{
    EnterOlder();
    RightPanelMod& panel = Gui()->panelMod();
    panel.Owner().SetActive(true);
    panel.description->SetActive(true);
    panel.itemDescriptionTextForSize = &NewObject("Place", &panel.Owner()).Add<Text>();
    panel.itemDescriptionText->SetText("one\ntwo\nthree");
    Gui()->StartRoutine(Gui()->UpdateTextSize());
    person.Wait(0.1f);
    EXPECT_EQ(panel.itemDescriptionTextForSize->GetText(), "\n\n\n");
}

TEST_F(OlderPanelsTest, WeaponCardShowsThreeValues)
{
    using Kind = ShopPowerUp::ThirdPowerUpParameter;
    World::Load("GaragePieces");
    person.Wait(0.2f);
    UI_infographicsPowerUp& card = *World::FindOne<UI_infographicsPowerUp>();
    Look("pieces");
    card.SetValues(6, 4.58f, 120, Kind::damage);
    EXPECT_EQ(person.Read("Cooldown/Value"), "4,5");
    EXPECT_EQ(person.Read("Damage/Value"), "120");
    card.SetValues(6, 4.58f, 2.99f, Kind::lifetime);
    EXPECT_FALSE(person.Sees("Damage/Value"));
    EXPECT_EQ(person.Read("Time/Value"), "2,9");
}

TEST_F(OlderPanelsTest, HoldingABoxOpensIt)
{
    const int had = PlayerScript::playerCoins();
    World::Load("OlderBoxShow");
    person.WaitFor("OlderBoxes/Root/Screen/Help");
    person.PutFinger(1, "Screen/All");
    person.Wait(0.8f);
    Look("box-held");
    person.LiftFinger(1);
    person.Wait(1);
    EXPECT_EQ(Items().boxesCount(), 1) << "released too early";
    person.PutFinger(1, "Screen/All");
    person.Wait(1.4f);
    person.LiftFinger(1);
    person.Wait(1.3f);
    Look("box-cards");
    EXPECT_EQ(Items().boxesCount(), 0);
    EXPECT_GT(PlayerScript::playerCoins(), had);
    person.WaitFor("Screen/Claim");
    Look("box-open");
    person.Tap("Screen/Claim");
    EXPECT_FALSE(UI_LootBoxWindow::isOnShowBox());
}

TEST_F(OlderPanelsTest, ReceivedItemsMayOfferAVideo)
{
    Enter();
    const auto show = [&]
    {
        UI_ReciveItemWindow::ShowReciveItemWindow(UI_ReciveItemWindow::WindowType::buy, Catalogue().GetCar(1));
        person.WaitFor("ReciveItemWindow/Screen/Claim");
    };
    show();
    EXPECT_FALSE(person.Sees("Bonus/UniversalAdButton"));
    person.Tap("ReciveItemWindow/Screen/Claim");
    UI_ReciveItemWindow::InitAd();
    show();
    Look("received-with-video");
    EXPECT_TRUE(person.Sees("Bonus/UniversalAdButton"));
}

TEST_F(OlderPanelsTest, ResetStartsWithTheTutorialIfItWasNeverCompleted)
{
    EnterOlder();
    Gui()->StartZeroProgress(); // no effect: the player has completed the tutorial
    person.Wait(1);
    EXPECT_FALSE(GameMissionController::Instance());

    Player().AddGold(500, false);
    Player().cariera.UseDefaultSettings();
    Gui()->StartZeroProgress();
    person.WaitUntil("the first drive begins", [] { return GameMissionController::Instance(); });
    EXPECT_EQ(GameMissionController::Instance()->levelName, "City_Intro_00");
    EXPECT_EQ(PlayerScript::playerCoins(), 0);
}

TEST_F(OlderPanelsTest, InvalidOfferRecordsAreIgnored)
{
    const auto read = [](std::string_view record)
    {
        Preferences::SetText(TestDriveOffer::Record, record);
        return TestDriveOffer::Read();
    };
    const auto offer = read("1&0&0&0&0&0&1&2&3&1&100&200&0&0&50&1000&4");
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->FullPrice(), 1350);
    EXPECT_EQ(offer->Price(), 810);
    EXPECT_EQ(offer->loadout.usedBackGear, 3);
    for (const char* broken : {"", "1&0", "x&0&0&0&0&0&1&2&3&1&100&200&0&0&50&1000&4", // not a number
                               "99&0&0&0&0&0&1&2&3&1&100&200&0&0&50&1000&4",           // unknown car
                               "1&77&0&0&0&0&1&2&3&1&100&200&0&0&50&1000&4",           // unknown decal
                               "1&0&0&0&0&0&1&2&3&1&-100&200&0&0&50&1000&4"})          // negative price
        EXPECT_FALSE(read(broken)) << broken;
}

TEST(OlderBars, AnimateFromTheOldToTheNewValue)
{
    EXPECT_EQ(UI_parameterBarSqrtScaled::SQRTvalue(250, 1000), 500);
    EXPECT_EQ(UI_parameterBarSqrtScaled::SQRTvalue(0, 0), 0);
    UI_parameterBar& bar = Copy(Template<UI_parameterBar>("OlderBar"));
    const auto end = [&](const char* part) { return Rectangle::Of(*bar.Owner().Find(part)).AnchorMax().x; };
    const auto wait = [] // a quarter of a second
    {
        for (int frame = 0; frame < 5; ++frame)
            World::RunFrame(0.05f);
    };
    bar.SetValues(500, 200, 1000, 500);
    wait();
    EXPECT_FLOAT_EQ(end("Track/More"), 0.35f);
    wait();
    EXPECT_FLOAT_EQ(end("Track/More"), 0.5f);
    EXPECT_FLOAT_EQ(end("Track/Same"), 0.2f);
    World::Reset();
}

TEST_F(OlderPanelsTest, UnusedIconListsAndBarsWork)
{
    OverrideData("scenes/Test.txt", R"(
/Screen Canvas
  /Icons size=200,600 BoxCollider size=200,600,1 UI_ShopScroler currentSelectedItemSprite=Chosen
  /Chosen size=100,100 Image
  /Bar size=400,20 UI_parameterBarUpgrade lineAdd=Add lineRemove=Less lineNoChange=Same maxUpgradeBar=Most
    /Most Rectangle Shape
    /Add Rectangle Shape
    /Less Rectangle Shape
    /Same Rectangle Shape
)");
    World::Load("Test");
    person.Wait(0.1f);
    UI_ShopScroler& icons = *World::FindOne<UI_ShopScroler>();
    for (const ShopItemObj* item : Library::instance().GetShopItemsByType(ShopItemTypes::wheels))
        icons.AddShopItem(item);
    icons.AddShopItem(nullptr);
    EXPECT_EQ(icons.shopItems.size(), icons.objects.size());
    icons.SetCurrentItem(2);
    EXPECT_EQ(World::Find("Chosen")->Get<Image>()->sprite, GarageItems::PictureOf(*icons.shopItems[2]));
    icons.Clear();
    EXPECT_TRUE(icons.shopItems.empty() && icons.objects.empty());

    World::FindOne<UI_parameterBarUpgrade>()->SetUpgradeValues(100, 250, 810, 1000, 250);
    EXPECT_FLOAT_EQ(Rectangle::Of(*World::Find("Most")).AnchorMax().x, 0.9f); // square root of the share
    OverrideData("scenes/Test.txt", std::nullopt);
}

TEST(OlderTimes, ShowTheTwoLargestUnits)
{
    EXPECT_EQ(UI_WeaponsUpgrade::ConvertTime(24 * 3600 + 3660), "1 d 1 h");
    EXPECT_EQ(UI_WeaponsUpgrade::ConvertTime(3660), "1 h 1 min");
}

TEST(OlderAirButtons, HaveAConnectorUnlessTheyCoverTheirPart)
{
    const Vector2 button{0, 0};
    struct Case
    {
        Vector2 place, end; // end: where the line meets the button
    };
    for (const Case& c : {Case{{300, -200}, {50, 0}}, Case{{40, -300}, {0, -50}}, Case{{10, 20}, {10, 20}}})
    {
        const AirGUIController::Path path = AirGUIController::PathTo(c.place, button, 50, true);
        EXPECT_EQ(path.back(), c.end);
        for (std::size_t i = 1; i < path.size(); ++i)
            EXPECT_TRUE(path[i].x == path[i - 1].x || path[i].y == path[i - 1].y)
                << "segments are horizontal or vertical";
    }
}

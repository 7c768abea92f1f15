// A player in the garage: looks at what he has, fits it, makes it better, buys. With GARAGE_PICTURES=FOLDER every
// screen is drawn there, in the size SIZE=1920x1080 and the language LANGUAGE=0.
#include "../Person.h"
#include "../profile/Player.h"
#include "app/Constants.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/drawing/Drawing.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_Loader.h"
#include "garage/BoxholdCarController.h"
#include "garage/BoxholdWindow.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include <filesystem>

using namespace BoxholdUI;

struct GarageTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        if (const char* folder = std::getenv("GARAGE_PICTURES"))
        {
            pictures = folder;
            std::filesystem::create_directories(pictures);
            if (const char* size = std::getenv("SIZE"))
                std::sscanf(size, "%dx%d", &::Screen::width, &::Screen::height);
            window = Window::Open({.width = ::Screen::width, .height = ::Screen::height, .shown = false});
            Drawing::Start();
            if (const char* language = std::getenv("LANGUAGE_NUMBER"))
                Texts::SetLanguage(std::atoi(language));
        }
        UI_Loader::ResetUIs();
        Input::Reset();
        World::waitsForLoads = true;
        errorsBefore = LoggedErrors();
    }
    void TearDown() override
    {
        EXPECT_EQ(LoggedErrors(), errorsBefore);
        BoxholdWindow::ClearStack();
        World::waitsForLoads = false;
        WithPlayer::TearDown();
        UI_Loader::ResetUIs();
        if (window)
            Drawing::Stop();
    }
    void Enter()
    {
        World::Load("scene_UI_template");
        person.WaitFor("BotMenuWindow/Play");
        person.Wait(1);
    }
    void Look(const char* station)
    {
        if (!window)
            return;
        for (int frames = 0; frames < 3; ++frames)
            World::RunFrame(1 / 60.f, true);
        Drawing::TakePicture().Save(Join(pictures, "/", station, ".png"));
    }
    static CarCustomization Worn()
    {
        return Boxhold::BoxholdCarController::instance().currentCar()->Owner().Get<CarCustomizer>()->GetCustomization();
    }

    Person person;
    int errorsBefore = 0;
    std::string pictures;
    std::unique_ptr<Window> window;
};

TEST_F(GarageTest, APartIsFittedAndMadeBetterByTapping)
{
    ShopItemObj &ram = Catalogue().GetFrontGear(1), &first = Catalogue().GetFrontGear(0);
    ram.AddCards(ram.NeedUpgradePartsCount());
    first.AddCards(1);
    Player().AddGold(ram.NeedUpgradeCost(), false);
    const int price = ram.NeedUpgradeCost();
    Enter();
    const int coins = Player().GetGold(); // with the present of the day
    Look("1-garage");
    person.Tap("Menu/Gears");
    person.Wait(1.5f);
    Look("2-gears");
    person.Tap(Join("OwnedItems/", ram.ModelName()));
    person.Wait(1);
    Look("3-other-gear");
    EXPECT_EQ(Worn().usedFrontGear, 1) << "it is on the car at once";
    EXPECT_EQ(Player().data.currentCustomization.usedFrontGear, 0);
    person.Tap("Info/Act");
    EXPECT_EQ(Player().data.currentCustomization.usedFrontGear, 1);
    person.Wait(0.5f);
    Look("4-in-use");
    person.Tap("Info/Act");
    EXPECT_EQ(ram.GetLevel(), 1);
    EXPECT_EQ(Player().GetGold(), coins - price);
    person.Wait(1.5f);
    Look("5-upgraded");
    person.Tap("ReciveItemWindow/Screen/Claim");
    person.Wait(0.5f);
    Look("6-after");

    person.Tap("NotOwnedItems/front_drill");
    person.Wait(0.5f);
    Look("6-item");
    person.Tap("ItemWindow/Box/Close");
    person.Tap("Tabs/Cars");
    person.Wait(1);
    Look("7-cars");
    person.Tap("Tabs/Weapons");
    person.Wait(1);
    Look("8-weapons");
    person.Tap("Tabs/Wheels");
    person.Wait(1);
    Look("9-wheels");
    person.Press(Key::Escape);
    person.WaitFor("BotMenuWindow/Play");
}

TEST_F(GarageTest, TheShopSellsAndGivesPresents)
{
    Player().AddCry(100, false);
    Enter();
    person.Tap("Menu/Shop");
    person.Wait(1.5f);
    Look("s1-offers");
    Player().data.racesBeforeSpecialInApp = 0;
    person.Wait(2);
    Look("s1-special");
    person.Tap("Tabs/BoxesTab");
    person.Wait(1);
    Look("s2-boxes");
    person.Tap("Tabs/CoinsTab");
    person.Wait(1);
    Look("s3-coins");
    const int coins = Player().GetGold();
    person.Tap("Gold1/Buy");
    person.Wait(0.5f);
    Look("s4-question");
    person.Tap("Confirm/Panel/Answers/Yes");
    EXPECT_EQ(Player().GetGold(), coins + 1500);
    EXPECT_EQ(Player().GetCry(), 90);
    person.Tap("Message/Panel/Answers/Yes");
    person.Tap("FreeCoins/FreeClaim");
    EXPECT_GT(Player().GetGold(), coins + 1500);
    person.Wait(1);
    Look("s5-claimed");
    EXPECT_FALSE(person.Sees("FreeCoins/FreeClaim"));
}

TEST_F(GarageTest, PaintIsTriedOnAndADecalBought)
{
    const ShopDecal& decal = Catalogue().shop_Cars[0].decals[1];
    Player().AddGold(decal.buyCostCoins(), false);
    Enter();
    const int coins = Player().GetGold();
    person.Tap("Menu/Decor");
    person.Wait(1.5f);
    Look("d1-colours");
    person.Tap(Join("Content/", Catalogue().shop_Colors[5].ModelName()));
    EXPECT_EQ(Worn().usedColor, 5);
    EXPECT_NE(Player().data.GetCurrentCarCustomization().usedColor, 5) << "paint is only tried on";
    person.Wait(0.5f);
    Look("d2-other-colour");
    person.Tap("Decor/Act");
    person.WaitFor("Video/Screen");
    person.WaitUntilGone("Video/Screen");
    EXPECT_EQ(Player().data.GetCurrentCarCustomization().usedColor, 5);
    person.Tap("Kinds/Decals");
    person.Tap(Join("Content/", decal.ModelName()));
    person.Wait(0.5f);
    Look("d3-decals");
    person.Tap("Decor/Act");
    EXPECT_TRUE(decal.IsOwned());
    EXPECT_TRUE(decal.IsUsed());
    EXPECT_EQ(Player().GetGold(), coins - decal.buyCostCoins());
}

TEST_F(GarageTest, CarAndWeaponReachTheHighestLevel)
{
    ShopItemObj &car = Catalogue().shop_Cars[0], &gun = Catalogue().shop_PowerUpFire[0];
    for (ShopItemObj* item : {&car, &gun})
        item->AddCards(1000);
    Player().SetGold(1'000'000);
    Enter();
    for (const char* tab : {"Menu/Cars", "Menu/Weapons"})
    {
        person.Tap(tab);
        const ShopItemObj& item = tab == std::string_view("Menu/Cars") ? car : gun;
        while (!item.IsMaxLevel() && !HasFailure())
        {
            const int level = item.GetLevel();
            person.Tap("Info/Act");
            ASSERT_EQ(item.GetLevel(), level + 1);
            person.Tap("ReciveItemWindow/Screen/Claim");
            while (person.Sees("LevelUp/Panel/OK"))
            {
                person.Tap("LevelUp/Panel/OK");
                person.Wait(0.2f);
            }
        }
        person.Wait(0.2f);
        EXPECT_FALSE(person.Sees("Info/Act")) << "nothing is left to do";
        Look(tab == std::string_view("Menu/Cars") ? "t1-car" : "t2-gun");
        person.Press(Key::Escape);
        person.WaitFor("BotMenuWindow/Play");
    }
}

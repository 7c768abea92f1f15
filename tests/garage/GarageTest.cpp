// A player in the garage: browses, fits, upgrades and buys items.
#include "Garage.h"
#include "app/Constants.h"
#include "app/LocalPlatform.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/maths/Dice.h"
#include "flow/Preloader.h"
#include "garage/boxes/BlackMarketController.h"
#include "garage/ClickCommands.h"
#include "garage/GameServicesWindow.h"
#include "garage/GarageItems.h"
#include "garage/ItemsCollection.h"
#include "garage/ShopInAppPurchase.h"
#include "garage/UI_PromoStarterPack.h"
#include "garage/UI_ReciveItemWindow.h"
#include "garage/UI_Shop.h"
#include "garage/UI_ShopItemInfo.h"
#include "profile/LootBoxController.h"
#include "profile/LootBoxLibrary.h"
#include "ui/KeyMenu.h"
#include <chrono>
#include <ctime>

using namespace BoxholdUI;

TEST_F(GarageTest, PartsAreFittedAndUpgradedByTapping)
{
    ShopItemObj &ram = Catalogue().GetFrontGear(1), &first = Catalogue().GetFrontGear(0);
    ram.AddCards(ram.NeedUpgradePartsCount());
    first.AddCards(1);
    Player().AddGold(ram.NeedUpgradeCost(), false);
    const int price = ram.NeedUpgradeCost();
    Enter();
    const int coins = Player().GetGold(); // including the daily reward
    Look("1-garage");
    person.Tap("Menu/Gears");
    person.Wait(1.5f);
    Look("2-gears");
    person.Tap(Join("OwnedItems/", ram.ModelName()));
    person.Wait(1);
    Look("3-other-gear");
    EXPECT_EQ(Worn().usedFrontGear, 1) << "it is previewed on the car at once";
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

TEST_F(GarageTest, UpgradingDuringATransitionKeepsTheLayout)
{
    Catalogue().shop_Cars[0].AddCards(8);
    Player().AddGold(1000, false);
    Enter();
    person.Tap("Menu/Cars");
    person.Wait(0.5f);
    person.Press(Key::Enter);
    person.Tap("ReciveItemWindow/Screen/Claim");
    person.Wait(0.5f);
    EXPECT_EQ(Rectangle::Of(*Interface::FindShown("Windows/Collection")).AnchoredPosition(), Vector2(0, 0));
}

TEST_F(GarageTest, ItemWindowPreviewsTheNextLevel)
{
    const auto changes = [this](const ShopItemObj& item)
    {
        UI_ShopItemInfo::ShopItemInfo(item);
        return person.Read("ItemWindow/Box/Panel/Lines/Values/One/Now").find('+') != std::string::npos;
    };
    ShopItemObj& ram = Catalogue().GetFrontGear(1); // as good as the mounted one
    ram.AddCards(1);
    Enter();
    EXPECT_FALSE(changes(ram)) << "parts are missing";
    ram.AddCards(10);
    EXPECT_TRUE(changes(ram));
}

TEST_F(GarageTest, ItemWindowLeadsToWhereTheItemIsSold)
{
    const auto holds = [](const ShopItemObj& item)
    {
        const auto cards = LootBoxController::GetPossibleList(nullptr, Rarity::common, /*league*/ 1);
        return std::ranges::count(cards, LootBoxLibrary::instance().GetItemLootData(&item),
                                  [](const auto& card) { return card.get(); }) > 0;
    };
    const ShopItemObj &contraband = Catalogue().GetFrontGear(5), &ofLater = Catalogue().GetFrontGear(4);
    EXPECT_TRUE(holds(contraband));
    EXPECT_FALSE(holds(ofLater));
    Enter();
    const auto lead = [this](const ShopItemObj& item, const char* tab)
    {
        SCOPED_TRACE(item.itemName);
        UI_ShopItemInfo::ShopItemInfo(item);
        person.Wait(0.5f);
        Look(Join("where-", item.ModelName(), BlackMarketController::IsKnown()).c_str());
        person.Tap("Deeds/Boxes");
        person.Wait(1.5f);
        EXPECT_FALSE(World::Find(tab)->Get<Button>()->interactable) << "another page is open";
        person.Press(Key::Escape);
        person.Wait(1);
    };
    UI_ShopItemInfo::ShopItemInfo(ofLater);
    person.Wait(0.5f);
    Look("where-later");
    EXPECT_FALSE(person.Sees("Deeds/Boxes")) << "no box of this league contains it";
    person.Press(Key::Escape);
    person.Wait(1);
    lead(contraband, "BoxesTab"); // the black market isn't unlocked yet
    while (!BlackMarketController::IsKnown())
        LootBoxController::OpenBox(0, 1);
    lead(contraband, "MarketTab");
    person.Tap("Menu/Cars");
    person.Tap("CarArrows/Next");
    EXPECT_NE(person.Read("Info/Lines/Hint").find("league 2"), std::string::npos) << "no box contains it yet";
}

TEST_F(GarageTest, GarageWindowsOutliveARound)
{
    Enter();
    const std::size_t windows = World::FindAll<BoxholdWindow>().size();
    World::Load("TestTrack");
    person.Wait(0.5f);
    EXPECT_EQ(World::FindAll<BoxholdWindow>().size(), windows);
}

TEST_F(GarageTest, QuittingDuringARoundCostsTrophiesOnce)
{
    Player().cariera.SetTrophys({100, 100, 10, 5});
    Player().cariera.SetOnGame(true);
    const int cost = Player().cariera.CostOfLeaving();
    ASSERT_GT(cost, 0);
    const auto readsOfIt = [&] { return Person::Shown().find(Join("Trophies lost: ", cost)) != std::string::npos; };
    World::Load("scene_UI_template");
    person.WaitUntil("the loss is shown", readsOfIt);
    person.Tap("Message/Panel/Answers/Yes");
    Enter();
    EXPECT_FALSE(readsOfIt());
    EXPECT_EQ(Player().cariera.trophies(), 100 - cost);
}

TEST_F(GarageTest, DoubleClickOnUseDoesNotUpgrade)
{
    ShopItemObj& ram = Catalogue().GetFrontGear(1);
    ram.AddCards(1 + ram.NeedUpgradePartsCount());
    Player().AddGold(ram.NeedUpgradeCost(), false);
    Enter();
    person.Tap("Menu/Gears");
    person.Tap(Join("OwnedItems/", ram.ModelName()));
    person.DoubleTap("Info/Act"); // the button says "Upgrade" by then
    EXPECT_TRUE(ram.isUsed());
    EXPECT_EQ(ram.GetLevel(), 0);
}

TEST_F(GarageTest, QuickUpgradesWorkButDoubleTapsBuyNothing)
{
    constexpr const char *upgrade = "Info/Act", *great = "ReciveItemWindow/Screen/Claim";
    ShopItemObj& ram = Catalogue().GetFrontGear(1);
    ram.AddCards(1000);
    Player().AddGold(100000, false);
    Player().AddRate(Constants::StartOfLevel(20)); // far from the next level, whose window would interfere
    Player().data.lastCheckedRate = Player().GetRate();
    Enter();
    person.Tap("Menu/Gears");
    person.Tap(Join("OwnedItems/", ram.ModelName()));
    person.Tap(upgrade); // the button said "Use"
    person.Wait(1);
    const auto tap = [this](const char* button, float pause)
    {
        person.PutFinger(1, button);
        person.Wait(0.08f);
        person.LiftFinger(1);
        person.Wait(pause);
    };
    for (const int level : {1, 2})
    {
        tap(upgrade, 0.5f);
        EXPECT_EQ(ram.GetLevel(), level);
        tap(great, 0.5f);
        EXPECT_FALSE(person.Sees(great));
    }
    person.Wait(1);
    person.DoubleTap(upgrade);
    person.Wait(2);
    EXPECT_TRUE(person.Sees(great)) << "the window was open too briefly to be read";
    tap(great, 0.5f);
    tap(upgrade, 0.5f);
    EXPECT_EQ(ram.GetLevel(), 3) << "the tap was meant for the window that has just closed";
    for (int presses = 0; presses < 2; ++presses)
    {
        person.Wait(0.6f);
        person.Press(Key::Enter);
    }
    EXPECT_FALSE(person.Sees(great));
    EXPECT_EQ(ram.GetLevel(), 4) << "a key press triggers one button only";
}

TEST_F(GarageTest, GarageIsHiddenDuringTheIntroAfterAReset)
{
    Enter();
    person.Wait(2); // until the daily reward has been counted
    person.Tap("SettingsButton/Settings");
    person.Tap("Others/Reset");
    person.Tap("Confirm/Panel/Answers/Yes");
    person.Press(Key::Escape);
    person.Wait(4);
    for (const char* part : {"MoneysPanel/Counters", "SettingsButton/Settings", "TopPanel/Player"})
        EXPECT_FALSE(person.Sees(part)) << part;
}

TEST_F(GarageTest, ShopSellsItemsAndGivesFreeOnes)
{
    Player().AddCry(100, false);
    Enter();
    person.Tap("Menu/Shop");
    person.Wait(1.5f);
    Look("s1-offers");
    Player().data.racesBeforeSpecialInApp = 0;
    person.Wait(2);
    Look("s1-special");
    const int coinsBefore = Player().GetGold();
    person.Press(Key::Enter); // triggers the orange button
    EXPECT_TRUE(Catalogue().shop_Cars[2].IsOwned());
    EXPECT_TRUE(Catalogue().shop_Cars[2].IsAlert()) << "new, even if it can't be upgraded yet";
    person.Wait(1.5f);
    Look("s1-taken");
    EXPECT_EQ(person.ReadAmount("Money/Coins"), Player().GetGold() - coinsBefore);
    person.Tap("ReciveItemWindow/Screen/Claim");
    for (int frames = 0; frames < 40; ++frames) // a touch pad swipe leads to the next page, however long it takes
    {
        Input::TurnWheel({640, 300}, {0, -0.3f});
        person.Wait(1 / 60.f);
    }
    person.Wait(1);
    Look("s2-boxes");
    const auto top = [](const char* part) { return Interface::FindShown(part)->Get<Rectangle>()->Pixels().Top(); };
    EXPECT_NEAR(top("Content/Boxes"), top("ShopWindow/Pages"), 1) << "the page is aligned";
    const int drawn = Items().lootBoxSaves().cardsCount();
    person.Tap("Winner/Buy");
    person.Tap("Confirm/Panel/Answers/Yes");
    EXPECT_GT(Items().lootBoxSaves().cardsCount(), drawn) << "the cards are granted before they are shown";
    person.Wait(3);
    Look("s2-opened");
    for (int taps = 0; taps < 40 && !person.Sees("Cards/Great"); ++taps)
    {
        person.Tap("All/Next");
        person.Wait(1);
    }
    person.Tap("Cards/Great");
    person.Wait(1);
    person.Tap("Tabs/CoinsTab");
    person.Wait(1);
    Look("s3-coins");
    const int coins = Player().GetGold() + person.ReadAmount("Gold1/Amount");
    const int crystals = Player().GetCry() - person.ReadAmount("Gold1/Buy/Price");
    person.Tap("Gold1/Buy");
    person.Wait(0.5f);
    Look("s4-question");
    person.Tap("Confirm/Panel/Answers/Yes");
    EXPECT_EQ(Player().GetGold(), coins);
    EXPECT_EQ(Player().GetCry(), crystals);
    person.Tap("Message/Panel/Answers/Yes");
    person.Wait(1);
    person.Tap("FreeCoins/FreeClaim");
    EXPECT_GT(Player().GetGold(), coins);
    person.Wait(0.25f);
    Look("s5-flying");
    person.Wait(1);
    Look("s5-claimed");
    EXPECT_FALSE(person.Sees("FreeCoins/FreeClaim"));
}

TEST_F(GarageTest, UnaffordablePurchasesKeepTheShopPage)
{
    Enter();
    person.Tap("Menu/Shop");
    person.Tap("Tabs/BoxesTab");
    person.Wait(1);
    const auto isRed = [](const char* price) { return Interface::FindShown(price)->Get<Text>()->isWarning; };
    Player().SetCry(12);
    PlayerScript::onMoneyChange();
    EXPECT_FALSE(isRed("Winner/Buy/Price"));
    EXPECT_TRUE(isRed("Heavy/Buy/Price"));
    Player().SetCry(0);
    PlayerScript::onMoneyChange();
    EXPECT_TRUE(isRed("Winner/Buy/Price"));
    Look("s7-poor");
    person.Tap("Winner/Buy");
    person.Tap("Message/Panel/Answers/Yes");
    person.Wait(1);
    EXPECT_FALSE(Interface::FindShown("Tabs/BoxesTab")->Get<Button>()->interactable) << "its page is open";
}

TEST_F(GarageTest, SkippingWithoutCrystalsLeadsToFreeOnes)
{
    SkipQuickBoxes();
    Items().AddLootBox(2);
    Items().GetBox(0)->BeginOpen();
    Enter();
    Player().SetCry(0);
    person.Tap("Places/Box1");
    person.Tap("Buttons/Skip");
    person.Tap("FreeCrystals/FreeClaim");
    EXPECT_GT(Player().GetCry(), 0);
}

TEST_F(GarageTest, ReceivedItemsAlwaysAppearInTheSameSize)
{
    Enter();
    std::set<float> sizes;
    for (const float turned : {0.5f, 1.2f, 1.2f})
    {
        UI_ReciveItemWindow::ShowReciveInAppWindow(/*carIndex*/ 2, /*isShowRemoveAD*/ false, /*crystals*/ 2, 100);
        person.Wait(turned);
        sizes.insert(World::Find("ReciveItemWindow")->Find("Stage/Turn")->LocalScale().x);
        person.Tap("ReciveItemWindow/Screen/Claim");
    }
    EXPECT_EQ(sizes.size(), 1u) << "a larger one would cover the coins below it";
}

TEST_F(GarageTest, ShopReportsAMissingServiceAndRetries)
{
    LocalPlatform::behaviour.fails = true;
    Enter();
    EXPECT_EQ(person.Read("Menu/Shop/Free"), "3") << "box, coins, crystals";
    person.Tap("Menu/Shop");
    person.Tap("NoService/Retry");
    person.Wait(1);
    Look("s6-no-service");
    EXPECT_TRUE(person.Sees("NoService/Problem"));
    LocalPlatform::behaviour.fails = false;
    person.Tap("NoService/Retry");
    person.Wait(1);
    EXPECT_FALSE(Interface::FindShown("Tabs/CoinsTab")->Get<Button>()->interactable) << "its page has opened";
    person.Tap("Tabs/OffersTab");
    person.Tap("Nothing/Claim");
    EXPECT_FALSE(person.Sees("NoService"));

    using Service = ShopInAppPurchaseController;
    const int crystals = Player().GetCry();
    int paid = 0;
    for (const float late : {0.5f, 1.5f}) // an offer bought while the service starts
    {
        Service::currSate = Service::InAppPurchaseStateMy::Disabled;
        UI_Shop::instance->StartBuy("money_small");
        person.Wait(late);
        Service::currSate = Service::InAppPurchaseStateMy::Ready;
        person.Wait(0.2f);
        EXPECT_GT(Player().GetCry(), crystals);
        EXPECT_TRUE(paid == 0 || Player().GetCry() == crystals + paid) << "the purchase was granted too late";
        paid = Player().GetCry() - crystals;
    }
}

TEST_F(GarageTest, KeysScrollToHiddenColours)
{
    Enter();
    person.Tap("Menu/Decor");
    person.Wait(1.5f);
    const std::string last = Join("Content/", Catalogue().shop_Colors.back().ModelName(), "/ChosenByKeys");
    for (std::size_t press = 0; press < Catalogue().shop_Colors.size() + 2 && !person.Sees(last); ++press)
        person.Press(Key::Right);
    EXPECT_TRUE(person.Sees(last));
}

TEST_F(GarageTest, PaintIsPreviewedAndDecalsAreBought)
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
    EXPECT_NE(Player().data.GetCurrentCarCustomization().usedColor, 5) << "paint is only previewed";
    person.Wait(0.5f);
    Look("d2-other-colour");
    person.Tap("Decor/Act");
    person.WaitFor("Video/Screen");
    person.WaitUntilGone("Video/Screen");
    EXPECT_EQ(Player().data.GetCurrentCarCustomization().usedColor, 5);
    person.Tap("Kinds/Decals");
    person.Wait(0.5f); // until the decals have appeared
    person.Tap(Join("Content/", decal.ModelName()));
    person.Wait(0.5f);
    Look("d3-decals");
    person.Tap("Decor/Act");
    EXPECT_TRUE(decal.IsOwned());
    EXPECT_TRUE(decal.IsUsed());
    EXPECT_EQ(Player().GetGold(), coins - decal.buyCostCoins());
    const std::string next = Join("Content/", Catalogue().shop_Cars[0].decals[2].ModelName(), "/Price");
    EXPECT_TRUE(Interface::FindShown(next)->Get<Text>()->isWarning) << "the player can't afford another one";
    const ShopDecal& foreign = Catalogue().shop_Cars[1].decals[1];
    Player().SetGold(foreign.buyCostCoins());
    ClickCommands::Buy(&foreign);
    EXPECT_FALSE(foreign.IsOwned()) << "the player doesn't own that car";
    EXPECT_EQ(Player().GetGold(), foreign.buyCostCoins());
    ItemsCollection::SelectItemStatic(Catalogue().GetFrontGear(1));
    person.Wait(0.1f);
    EXPECT_TRUE(person.Sees(next)) << "gears don't belong to the decor list";
}

TEST_F(GarageTest, DecalListStartsAtItsFirstEntry)
{
    Enter();
    Player().inventory().GetCar(0)->customization.usedColor = int(Catalogue().shop_Colors.size()) - 1;
    person.Tap("Menu/Decor");
    person.Wait(1);
    person.Tap("Kinds/Decals");
    person.Wait(1);
    person.Tap(Join("Content/", Catalogue().shop_Cars[0].decals[0].ModelName()));
}

TEST_F(GarageTest, PartConnectorIsOnlyShownWithGears)
{
    Enter();
    for (const auto& [screen, hasLine] : {std::pair("Menu/Gears", true), {"Menu/Decor", false}, {"Menu/Cars", false}})
    {
        person.Tap(screen);
        person.Wait(1);
        EXPECT_EQ(person.Sees("Places/Down"), hasLine) << screen;
        person.Press(Key::Escape);
    }
}

TEST_F(GarageTest, UnmountedItemsCanBeUpgraded)
{
    Player().AddGold(5000, false);
    Catalogue().shop_Cars[1].AddCards(10);
    Catalogue().GetFrontGear(1).AddCards(10);
    Enter();
    for (const auto& [screen, item] : {std::pair<const char*, ShopItemObj*>{"Menu/Gears", &Catalogue().GetFrontGear(1)},
                                       {"Menu/Cars", &Catalogue().shop_Cars[1]}})
    {
        const int coins = Player().GetGold(), price = item->NeedUpgradeCost();
        person.Tap(screen);
        EXPECT_FALSE(person.Sees("Info/Improve"));
        person.Tap(Join("OwnedItems/", item->ModelName()));
        person.Wait(0.5f);
        Look(Join("b1-better-", item->ModelName()).c_str());
        person.Tap("Info/Improve");
        person.Tap("ReciveItemWindow/Screen/Claim");
        EXPECT_EQ(item->GetLevel(), 1);
        EXPECT_EQ(Player().GetGold(), coins - price);
        EXPECT_FALSE(item->isUsed());
        person.Wait(0.5f);
        person.Press(Key::Escape);
    }
}

TEST_F(GarageTest, UnaffordableUpgradesLoseTheirNewBadge)
{
    ShopItemObj &ram = Catalogue().GetFrontGear(1), &plough = Catalogue().GetFrontGear(2);
    const std::string ramTile = Join("OwnedItems/", ram.ModelName()),
                      ploughTile = Join("OwnedItems/", plough.ModelName());
    ram.AddCards(10), plough.AddCards(10);
    Enter();
    Player().SetGold(0);
    person.Tap("Menu/Gears");
    for (const std::string& tile : {ramTile, ploughTile})
        person.Tap(tile), person.Wait(0.5f);
    person.Press(Key::Escape);
    Player().AddGold(plough.NeedUpgradeCost(), false);
    person.Wait(1);
    person.Tap("Menu/Gears");
    person.WaitFor(ramTile + "/New");
    person.Tap(ploughTile);
    person.Tap("Info/Improve");
    person.Tap("ReciveItemWindow/Screen/Claim");
    person.WaitFor(ramTile);
    EXPECT_FALSE(person.Sees(ramTile + "/New"));
}

TEST_F(GarageTest, SelectionSurvivesAVisitToTheShop)
{
    ShopItemObj& ram = Catalogue().GetFrontGear(1);
    const ShopDecal& decal = Catalogue().shop_Cars[0].decals[1];
    ram.AddCards(1);
    Enter();
    const auto visitShop = [this]
    {
        person.Tap("Counters/Crystals");
        person.WaitFor("ShopWindow/Tabs");
    };
    person.Tap("Menu/Gears");
    person.Tap(Join("OwnedItems/", ram.ModelName()));
    visitShop();
    ram.AddCards(3);
    person.Tap("BackWindow/Boxhold");
    person.Wait(1);
    EXPECT_EQ(Worn().usedFrontGear, 1);
    EXPECT_EQ(person.Read(Join("OwnedItems/", ram.ModelName(), "/Foot/Count")),
              Join(ram.GetPartsCount(), "/", ram.NeedUpgradePartsCount()));
    person.Press(Key::Escape);

    person.Tap("Menu/Decor");
    person.Tap("Kinds/Decals");
    person.Wait(0.5f);
    person.Tap(Join("Content/", decal.ModelName()));
    visitShop();
    person.Tap("BackWindow/Boxhold");
    person.Wait(1);
    EXPECT_TRUE(person.Sees(Join("Content/", decal.ModelName(), "/Selected")));
    EXPECT_EQ(Worn().usedDecal, decal.index);
    person.Tap("Counters/Trophies");
    person.WaitFor("LeagueWindow/Mine");
    person.Press(Key::Escape);
    person.Wait(1);
    EXPECT_EQ(Worn().usedDecal, decal.index) << "the league screen doesn't remove it either";
}

TEST_F(GarageTest, CarShowsTheSelectedGun)
{
    for (ShopItemObj& gun : Catalogue().shop_PowerUpFire)
        gun.AddCards(1);
    Enter();
    person.Tap("Menu/Weapons");
    for (const int gun : {2, 0, 1})
    {
        person.Tap(Join("OwnedItems/", Catalogue().shop_PowerUpFire[std::size_t(gun)].ModelName()));
        const auto* car = Boxhold::BoxholdCarController::instance().currentCar();
        EXPECT_EQ(car->Owner().Get<CarCustomizer>()->weaponLoc.weaponIndex, gun);
    }
}

TEST_F(GarageTest, WeaponsAreComparedByTheirEffect)
{
    // Compares an item with the one that the player uses, the first of the list.
    const auto compare = [](const std::vector<ShopPowerUp>& list, std::size_t looked)
    { return GarageItems::ValuesOf(list[looked]); };
    const auto gatling = compare(Catalogue().shop_PowerUpFire, 2);
    EXPECT_EQ(gatling[0].now, "80") << "damage of all ten bullets";
    EXPECT_TRUE(gatling[0].isBetter);
    const auto tesla = compare(Catalogue().shop_PowerUpFire, 1);
    EXPECT_GT(gatling[2].share, tesla[2].share) << "faster reload: a longer bar";
    EXPECT_FALSE(tesla[2].isBetter) << "worse than the player's weapon";
    const auto teleport = compare(Catalogue().shop_PowerUpBuff, 2);
    EXPECT_EQ(teleport.size(), 2u) << "charges and reload; it has no damage";
}

TEST_F(GarageTest, CarsShowThePerksOfTheirDecals)
{
    const ShopCar& car = Catalogue().shop_Cars[4];
    EXPECT_NE(GarageItems::PerksOf(car), "");
    EXPECT_EQ(GarageItems::PerksOf(car), GarageItems::PerksOf(car.decals[2]));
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
        EXPECT_EQ(person.Read("Info/Act/What"), Texts::Get("ID_ui_more_boxes", "ui")) << "for the player's other items";
        EXPECT_EQ(person.Read("Info/Lines/Levels/PartsPlace/Parts"), Texts::Get("ID_ui_max_level", "ui"));
        Look(tab == std::string_view("Menu/Cars") ? "t1-car" : "t2-gun");
        person.Press(Key::Escape);
        person.WaitFor("BotMenuWindow/Play");
    }
}

TEST_F(GarageTest, OffersAlternateAndAreGrantedOnce)
{
    using Packs = ShopInAppPurchaseCarPacks;
    ShopInAppPurchaseController::StartInit();
    EXPECT_FALSE(Packs::IsNeedToShowSpecialOffer()) << "a new player has to drive first";
    Player().data.racesBeforeSpecialInApp = 0;
    ASSERT_TRUE(Packs::IsNeedToShowSpecialOffer());
    EXPECT_FALSE(Packs::IsTimeToShowCurrency());
    EXPECT_TRUE(Packs::GetCarPack());
    Catalogue().shop_Cars[2].enabled = false;
    EXPECT_FALSE(Packs::GetCarPack()) << "the car is disabled";
    Catalogue().shop_Cars[2].enabled = true;
    Pass(7 * OneMinute);
    ASSERT_TRUE(Packs::IsNeedToShowSpecialOffer());
    EXPECT_TRUE(Packs::IsTimeToShowCurrency());

    ShopInAppPurchaseController::InitBuyItem("money_small");
    ShopInAppPurchaseController::InitBuyItem("money_small");
    const int coins = Player().GetGold();
    EXPECT_GT(coins, 0);
    ShopInAppPurchaseController::InitBuyItem("money_small");
    EXPECT_EQ(Player().GetGold(), coins) << "two per day";
    EXPECT_FALSE(Packs::IsNeedToShowSpecialOffer()) << "not until three more rounds have been played";
    Pass(OneDay);
    ShopInAppPurchaseController::InitBuyItem("money_small");
    EXPECT_GT(Player().GetGold(), coins);

    ShopInAppPurchaseController::InitBuyItem("car_kickup");
    EXPECT_EQ(Catalogue().shop_Cars[2].GetPartsCount(), 1);
    Pass(OneDay);
    ShopInAppPurchaseController::InitBuyItem("car_kickup");
    EXPECT_EQ(Catalogue().shop_Cars[2].GetPartsCount(), 1) << "a car is granted only once";
}

TEST_F(GarageTest, OffersCloseWhenTheyExpire)
{
    Player().AddRate(200);
    Player().data.racesBeforeSpecialInApp = 0;
    Enter();
    PopUpWindow& offer = PopUpManager::Window<UI_PromoStarterPack>();
    offer.SetVisible(true);
    Pass(7 * OneMinute);
    ASSERT_TRUE(ShopInAppPurchaseCarPacks::IsNeedToShowSpecialOffer())
        << "the expired offer has been checked, and the next one has begun";
    Frame();
    EXPECT_FALSE(offer.Owner().IsActive());
}

TEST_F(GarageTest, OwnedCarsCanBeSelectedAndRepainted)
{
    for (const ShopItemTypes type : {ShopItemTypes::car, ShopItemTypes::frontGear, ShopItemTypes::powerUpFire})
        for (ShopItemObj* item : Catalogue().GetShopItemsByType(type))
            if (item->enabled)
                item->AddCards(1 + item->index * 7);
    Enter();
    person.Tap("Menu/Cars");
    person.Wait(1.5f);
    person.Tap("OwnedItems/car_maddog");
    person.Wait(1);
    Look("c1-cars");
    EXPECT_NE(Player().data.currentCar, 3);
    person.Tap("Info/Act");
    EXPECT_EQ(Player().data.currentCar, 3);
    person.Tap("Info/Repaint");
    person.Wait(1);
    Look("c2-decals");
    EXPECT_FALSE(person.Sees("Content/Owned")) << "some decals are still for sale";
    person.Press(Key::Escape);
    person.WaitFor("OwnedItems/car_maddog"); // not the main screen
    person.Press(Key::Escape);
    person.WaitFor("BotMenuWindow/Play");
    person.Wait(1);
    Look("c3-garage");
}

static const ShopCar* OnStage()
{
    return Boxhold::BoxholdCarController::instance().currentCar()->carData;
}

TEST_F(GarageTest, SelectedCarSurvivesOtherScreens)
{
    Enter();
    person.Tap("Menu/Cars");
    person.Tap("CarArrows/Next");
    person.Wait(1);
    Look("n1-later");
    const ShopCar* const looked = OnStage();
    ASSERT_GT(looked->league(), Player().cariera.league());
    for (const auto& [button, screen] : {std::pair("Info/Act", "LeagueWindow/Mine"), // no box contains it yet
                                         {"Counters/Trophies", "LeagueWindow/Mine"},
                                         {"SettingsButton/Settings", "SettingsWindow/Halves"}})
    {
        person.Tap(button);
        person.WaitFor(screen);
        person.Wait(1);
        person.Press(Key::Escape);
        person.Wait(1.5f);
        EXPECT_EQ(OnStage(), looked) << "after " << screen;
    }
}

TEST_F(GarageTest, SelectedCarSurvivesAnInterruptedShopVisit)
{
    Player().cariera.SetTrophys({100, 100, 0, 0}); // boxes of this league can contain the next car
    Enter();
    const auto* const own = OnStage();
    person.Tap("Menu/Cars");
    person.Tap("CarArrows/Next");
    person.Wait(1);
    const auto* const looked = OnStage();
    EXPECT_NE(looked, own);
    for (const float turnsBack : {0.1f, 0.3f, 0.6f, 2.f})
    {
        person.Tap("Info/Act"); // leads to the boxes
        person.Wait(turnsBack);
        person.Press(Key::Escape);
        person.Wait(1.5f);
        EXPECT_EQ(OnStage(), looked) << turnsBack;
        EXPECT_TRUE(person.Sees("CarArrows/Next"));
    }

    person.Tap("CarArrows/Before");
    person.Tap("Info/Repaint");
    person.Tap("Counters/Coins");
    person.WaitFor("ShopWindow/Tabs");
    person.Press(Key::Escape);
    person.Wait(1.5f);
    person.Press(Key::Escape);
    person.Wait(1);
    EXPECT_TRUE(person.Sees("CarArrows/Next")) << "back to the cars, not to the main screen";
}

// Measures the frame times while a screen opens for the first and for the second time. Only run by hand:
// GARAGE_PICTURES=FOLDER build/dromvex_tests --gtest_also_run_disabled_tests --gtest_filter=*GarageInTime*
struct DISABLED_GarageInTime : GarageTest
{
    static long ThreadTime() // microseconds
    {
        timespec now{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
        return now.tv_sec * 1'000'000 + now.tv_nsec / 1000;
    }
};

TEST_F(DISABLED_GarageInTime, ScreensOpenAtOnce)
{
    ASSERT_TRUE(bool(pictures)) << "needs GARAGE_PICTURES=FOLDER";
    Enter();
    Look("0-first"); // the first frame waits for the graphics driver
    for (const BoxholdCommands screen :
         {BoxholdCommands::cars, BoxholdCommands::weapon, BoxholdCommands::shop, BoxholdCommands::decor})
        for (int time = 1; time <= 2; ++time)
        {
            BoxholdWindow::Push(screen);
            double longest = 0, all = 0, work = 0; // work: CPU time of this thread only, independent of other load
            constexpr int frames = 60;
            for (int frame = 0; frame < frames; ++frame)
            {
                const auto start = std::chrono::steady_clock::now();
                const long busy = ThreadTime();
                World::RunFrame(1 / 60.f, true);
                work = std::max(work, double(ThreadTime() - busy) / 1000);
                Drawing::TakePicture(); // waits until the frame has been drawn
                const double took = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
                longest = std::max(longest, took);
                all += took;
            }
            std::printf("screen %d, time %d: longest frame %.0f ms (CPU %.0f ms), average %.1f ms\n", int(screen), time,
                        longest * 1000, work, all / frames * 1000);
            BoxholdWindow::GoToRoot();
            person.Wait(1);
        }
}

// Shows the main screens, changes the language, and compares all texts with a fresh start in that language.
TEST_F(GarageTest, AllTextsFollowALanguageChange)
{
    const auto readAll = [this]
    {
        std::set<std::string> lines;
        const auto note = [&]
        {
            person.Wait(1);
            std::istringstream shown(Person::Shown());
            for (std::string line; std::getline(shown, line);)
            {
                std::erase_if(line, [](char c) { return c >= '0' && c <= '9'; }); // timers change
                lines.insert(line);
            }
        };
        using enum BoxholdCommands;
        note();
        for (const BoxholdCommands screen :
             {cars, gears, weapon, decor, missions, events, selectGame, profile, leagueList, settings, shop})
        {
            BoxholdWindow::Push(screen);
            note();
            for (const char* tab : {"Tabs/BoxesTab", "Tabs/CoinsTab", "Modes/QuickRace", "Modes/ChallengesTab",
                                    "Modes/CampaignTab", "Kinds/Decals"})
                if (person.Sees(tab))
                {
                    person.Tap(tab);
                    note();
                }
            BoxholdWindow::GoToRoot();
            person.Wait(0.6f);
        }
        return lines;
    };
    const int before = Texts::Language(), other = (before + 1) % int(Texts::Languages().size());
    Player().data.racesBeforeSpecialInApp = 0;
    Player().AddCry(100, false);
    Player().inventory().AddLootBox(1);
    Enter();
    const std::set<std::string> old = readAll();
    Texts::SetLanguage(other);
    const std::set<std::string> changed = readAll();
    World::Reset();
    UI_Loader::ResetUIs();
    Pass(OneMinute); // the reset has turned the clock back, and an offer that began in the future would expire
    Enter();
    const std::set<std::string> fresh = readAll();
    std::string stale;
    for (const std::string& line : changed)
        if (old.contains(line) && !fresh.contains(line))
            stale += line + "\n";
    EXPECT_EQ(stale, "");
    Texts::SetLanguage(before);
}

TEST_F(GarageTest, NewsFollowALanguageChangeAtOnce)
{
    Player().AddRate(1); // new players see no news
    Enter();
    ASSERT_TRUE(person.Sees("News/Header")) << Person::Shown();
    const std::string old = person.Read("News/Header");
    const int before = Texts::Language();
    Texts::SetLanguage((before + 1) % int(Texts::Languages().size()));
    EXPECT_NE(person.Read("News/Header"), old);
    Texts::SetLanguage(before);
}

TEST_F(GarageTest, TapsOpenTheNewsThatWereVisible)
{
    Player().AddRate(1);
    Enter();
    const std::string seen = person.Read("News/Header");
    person.PutFinger(1, "OfferPlace/Held");
    person.Wait(7);
    EXPECT_EQ(person.Read("News/Header"), seen) << "news don't change while a finger is on them";
    person.LiftFinger(1);
    person.Tap("NewsWindow/Close");
    person.WaitUntil("the next news appear", [&] { return person.Read("News/Header") != seen; });
    person.Tap("OfferPlace/Held");
    EXPECT_EQ(person.Read("NewsWindow/Name"), seen) << "the news changed too late for the finger to react";
}

TEST_F(GarageTest, PopUpsWaitWhileNewsAreOpen)
{
    Player().AddRate(1);
    Enter();
    person.Tap("OfferPlace/Held");
    Player().AddRate(100); // a new level
    PopUpManager::CheckWindows();
    person.Wait(0.5f);
    EXPECT_FALSE(person.Sees("LevelUp/Panel/OK"));
    person.Tap("NewsWindow/Close");
    person.Tap("LevelUp/Panel/OK");
}

TEST_F(GarageTest, DoubleClickOnNewsStartsNoRound)
{
    Player().AddRate(1);
    Enter();
    person.Tap("OfferPlace/Held");
    person.Wait(1.2f); // it ignores taps before that
    person.DoubleTap("NewsWindow/Play");
    person.Wait(2);
    EXPECT_TRUE(person.Sees("Lobby/Play"));
}

TEST_F(GarageTest, ArrowKeysFocusAButtonOnEveryScreen)
{
    using enum BoxholdUI::BoxholdCommands;
    Enter();
    for (const auto screen :
         {cars, gears, decor, weapon, missions, events, shop, selectGame, profile, leagueList, settings})
    {
        BoxholdUI::BoxholdWindow::Push(screen);
        person.Wait(1);
        person.Press(Key::Right);
        person.Wait(0.1f);
        EXPECT_TRUE(person.Sees("ChosenByKeys")) << int(screen);
        BoxholdUI::BoxholdWindow::GoToRoot();
        person.Wait(1);
    }
}

TEST_F(GarageTest, GamepadFocusIsVisibleOnEveryScreen)
{
    using enum BoxholdUI::BoxholdCommands;
    Enter();
    person.Press(Input::PadButton(3)); // has no function here
    for (const auto screen : {cars, gears, decor, missions, events, shop, selectGame, profile, settings})
    {
        BoxholdUI::BoxholdWindow::Push(screen);
        person.Wait(1);
        EXPECT_TRUE(person.Sees("ChosenByKeys")) << int(screen);
        BoxholdUI::BoxholdWindow::GoToRoot();
        person.Wait(1);
        EXPECT_TRUE(person.Sees("BotMenuWindow/Play/ChosenByKeys")) << "after " << int(screen);
    }
    const auto goThrough = [&](const char* button)
    {
        for (int steps = 0; steps < 12 && !person.Sees(Join(button, "/ChosenByKeys")); ++steps)
            person.Press(Input::PadButton(15)), person.Wait(0.1f);
        person.Press(Input::PadButton(0));
        person.Wait(1);
        EXPECT_FALSE(person.Sees(button));
        person.Press(Input::PadButton(1));
        person.Wait(1);
        EXPECT_TRUE(person.Sees(Join(button, "/ChosenByKeys"))) << "focus returns to the same button";
    };
    goThrough("Menu/Shop");
    goThrough("Menu/Missions");
    for (const auto page : {BoxholdUI::ShopPages::coins, BoxholdUI::ShopPages::real})
    {
        BoxholdUI::UI_Shop::OpenShop(page);
        person.Wait(1);
        person.Press(Input::PadButton(12));
        EXPECT_TRUE(person.Sees("ChosenByKeys")) << "focus was on another page before";
        BoxholdUI::BoxholdWindow::GoToRoot();
        person.Wait(1);
    }
}

TEST_F(GarageTest, ArrowKeysChangeTheVolume)
{
    Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::settings);
    person.Wait(1);
    Slider& volume = *World::Find("SettingsWindow")->Find("Halves/Others/Sound/Volume")->Get<Slider>();
    for (const Key key : {Key::Right, Key::Right, Key::Up, Key::Up, Key::Up, Key::Up})
        if (!person.Sees("Sound/Volume/ChosenByKeys"))
            person.Press(key);
    ASSERT_TRUE(person.Sees("Sound/Volume/ChosenByKeys"));
    const float before = volume.Share();
    person.Press(Key::Left);
    person.Press(Key::Enter); // must not set the volume to the middle, as a tap would
    EXPECT_NEAR(volume.Share(), before - 0.1f, 0.01f);
    person.Press(Key::Right);
    EXPECT_NEAR(volume.Share(), before, 0.01f);
    person.Press(Key::Up);
    EXPECT_TRUE(person.Sees("Sound/Switch/ChosenByKeys")) << "focus moves on to the next control";
}

TEST_F(GarageTest, KeysScrollTheRecords)
{
    Enter();
    GameServicesWindow::Open();
    person.Wait(1);
    const ScrollView& list = *World::Find("GameServices")->Find("List")->Get<ScrollView>();
    for (int i = 0; i < 6; ++i)
        person.Press(Input::PadButton(12));
    EXPECT_EQ(list.Position().y, 0);
    person.Press(Key::Up);
    EXPECT_GT(list.Position().y, 0);
}

TEST_F(GarageTest, GamepadsReachAllButtons)
{
    using enum BoxholdUI::BoxholdCommands;
    Enter();
    for (const auto screen : {root, cars, gears, weapon, missions, events, shop, selectGame, profile, leagueList})
    {
        BoxholdUI::BoxholdWindow::Push(screen);
        person.Wait(1);
        std::set<const Object*> missing;
        for (const Button* button : World::FindAll<Button>())
            if (KeyMenu::CanBePressed(button))
                missing.insert(&button->Owner());
        for (int i = 0; i < 500; ++i)
        {
            constexpr std::array cross{11, 12, 15, 16};
            person.Press(Input::PadButton(cross[std::size_t(Dice::Int(0, 4))]));
            if (const Object* frame = World::Find("ChosenByKeys"))
                missing.erase(frame->Parent());
        }
        EXPECT_TRUE(missing.empty()) << int(screen) << ": " << (*missing.begin())->Path();
        BoxholdUI::BoxholdWindow::GoToRoot();
        person.Wait(1);
    }
}

TEST_F(GarageTest, ArrowsFocusTheNextButtonInTheRow)
{
    Enter();
    person.Press(Input::PadButton(3));
    constexpr int up = 11, left = 15, right = 16;
    const auto goTo = [&](const char* button, int way)
    {
        for (int steps = 0; steps < 10 && !person.Sees(Join(button, "/ChosenByKeys")); ++steps)
            person.Press(Input::PadButton(way)), person.Wait(0.1f);
    };
    goTo("Menu/Cars", left);
    goTo("Player/Plate", up);
    for (const char* next : {"Bonus/Present", "Counters/Trophies"}) // the second one is shared by several screens
    {
        person.Press(Input::PadButton(right));
        EXPECT_TRUE(person.Sees(Join(next, "/ChosenByKeys")));
    }
}

TEST_F(GarageTest, ShoulderButtonsSwitchTabs)
{
    Enter();
    person.Press(Input::PadButton(3));
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::shop);
    person.Wait(1);
    const auto isOpen = [&](const std::string& tab)
    { return !World::Find(tab)->Get<Button>()->interactable && person.Sees(tab + "/ChosenByKeys"); };
    constexpr int shoulderLeft = 4, shoulderRight = 5, right = 16, press = 0;
    for (const auto& [button, tab] : {std::pair{shoulderRight, "BoxesTab"},
                                      {shoulderRight, "CoinsTab"},
                                      {shoulderRight, "CoinsTab"},
                                      {press, "CoinsTab"},
                                      {shoulderLeft, "BoxesTab"}})
    {
        person.Press(Input::PadButton(button));
        person.Wait(1);
        EXPECT_TRUE(isOpen(tab)) << button;
    }
    person.Press(Input::PadButton(right));
    person.Press(Input::PadButton(press));
    person.Wait(1);
    EXPECT_TRUE(isOpen("CoinsTab"));
    for (const char* tab : {"BoxesTab", "OffersTab"})
    {
        person.Press(Input::PadButton(shoulderLeft));
        person.Wait(0.15f);
        EXPECT_TRUE(isOpen(tab)) << "also in quick succession";
    }
}

TEST_F(GarageTest, SelectingATileFocusesItsAction)
{
    Catalogue().shop_Cars[1].AddCards(10);
    Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::cars);
    person.Wait(1);
    const auto isOnTile = [&] { return person.Sees("OwnedItems/car_impaler/ChosenByKeys"); };
    constexpr std::array arrows{Key::Left, Key::Right, Key::Up, Key::Down};
    for (int i = 0; i < 500 && !isOnTile(); ++i)
        person.Press(arrows[std::size_t(Dice::Int(0, 4))]);
    ASSERT_TRUE(isOnTile());
    person.Press(Key::Enter);
    person.Wait(0.1f);
    EXPECT_TRUE(person.Sees("Info/Act/ChosenByKeys")) << World::Find("ChosenByKeys")->Path();
    person.Press(Key::Left);
    EXPECT_FALSE(person.Sees("Info/Act/ChosenByKeys"));
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::decor);
    person.Wait(1);
    for (int i = 0; i < 500 && !person.Sees("Strip/Content/color_ember/ChosenByKeys"); ++i)
        person.Press(arrows[std::size_t(Dice::Int(0, 4))]);
    person.Press(Key::Enter);
    person.Wait(0.1f);
    EXPECT_TRUE(person.Sees("Decor/Act/ChosenByKeys")) << "even if it costs a video";
}

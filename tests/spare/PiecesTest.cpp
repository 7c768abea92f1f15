// Parts of the garage, most of which its screens don't use.
#include "../Person.h"
#include "../Pictures.h"
#include "../profile/Player.h"
#include "app/TextTools.h"
#include "engine/core/DataFolder.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/physics/Physics.h"
#include "garage/BoxholdCarController.h"
#include "garage/DromvexShopController.h"
#include "garage/UI_ShopItem.h"
#include "garage/UI_ShopItemInfo.h"
#include "older/UI_Scroller.h"
#include "profile/LootBoxLibrary.h"
#include "spare/ChouseCarScr.h"
#include "spare/InterfaceParts.h"
#include "spare/ItemStatePanel.h"
#include "spare/ParamShow.h"
#include "spare/ParamSwitchers.h"

using namespace Boxhold;

struct GaragePieces : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        Input::Reset();
        Physics::NewWorld();
        NewObject("Garage").Add<DromvexShopController>().SetOn(false); // only its events are needed
        BoxholdCarController::instance().ShowCar(Player().data.currentCar);
        DromvexShopController::CarChanged(Player().data.currentCar);
    }
    void TearDown() override
    {
        OverrideData("scenes/Test.txt", std::nullopt);
        WithPlayer::TearDown();
    }
    void Show(const char* scene)
    {
        OverrideData("scenes/Test.txt", scene);
        World::Load("Test", /*additive*/ true);
        person.Wait(0.5f);
    }
    Person person;
};

TEST_F(GaragePieces, ValuesCountUpAndCompareWithThePlayersCar)
{
    Show("/Screen Canvas\n"
         "  /Speed size=200,60 Text UI_ParamShowNumeric param=speed valueText=.\n"
         "  /Reload at=0,80 size=200,60 Text UI_ParamShowNumeric param=powerUpReload valueText=.\n");
    const auto find = [](const char* name) { return World::Find(name)->Get<UI_ParamShowNumeric>(); };
    const Color equal = World::Find("Speed")->Get<Text>()->color;
    EXPECT_EQ(person.ReadAmount("Speed"),
              std::lround(Catalogue().shop_Cars[0].GetCarParamValue(CarParam::Speed, 0) * 4));
    CarCustomization better = Player().data.GetCurrentCarCustomization();
    better.upgradeLvl = 5;
    BoxholdCarController::instance().ShowCar(0, better);
    DromvexShopController::CarCustomizationChanged();
    person.Wait(0.5f);
    EXPECT_NE(World::Find("Speed")->Get<Text>()->color, equal) << "green: better";

    DromvexShopController::ObjectSelected(&Catalogue().shop_PowerUpFire[0]);
    person.Wait(0.5f);
    const std::string shown = person.Read("Reload");
    EXPECT_NE(shown.find(','), std::string::npos) << shown;
    EXPECT_EQ(find("Reload")->curValue, Catalogue().shop_PowerUpFire[0].GetCooldown(0));
}

TEST_F(GaragePieces, GearsCompareWithTheMountedOne)
{
    Show("/Screen Canvas\n"
         "  /Name size=200,60 Text ItemRateString\n"
         "  /Shift GearsPowerShift arm=Armour dmg=Damage\n"
         "    /Armour size=200,60 Text\n"
         "    /Damage at=0,80 size=200,60 Text\n");
    const auto look = [](const ShopItemObj& item) { DromvexShopController::ObjectSelected(&item); };
    ShopGear& mounted = Catalogue().shop_FrontGears[std::size_t(Player().data.currentCustomization.usedFrontGear)];
    look(mounted);
    EXPECT_EQ(person.Read("Name"), mounted.itemNameTranslated());
    EXPECT_EQ(person.Read("Armour"), "") << "the mounted gear itself";
    mounted.AddCards(mounted.NeedUpgradePartsCount());
    look(mounted);
    EXPECT_EQ(person.Read("Armour")[0], '+') << "its next level";
    Player().AddGold(1000, false);
    ASSERT_TRUE(mounted.Upgrade());
    look(mounted);
    EXPECT_EQ(person.Read("Name"), mounted.itemNameTranslated() + "+1");
    look(Catalogue().shop_FrontGears[std::size_t(mounted.index) + 1]);
    EXPECT_EQ(person.Read("Armour")[0], '-') << "a new gear against an upgraded one";
    look(Catalogue().shop_Cars[0]);
    EXPECT_EQ(person.Read("Armour"), "");
}

TEST_F(GaragePieces, ItemButtonsDependOnKindAndOwnership)
{
    Show("/Screen Canvas\n"
         "  /Panel size=600,400 ItemStatePanel topRate=Rate topLocked=Locked buyBtn=Buy useBtn=Use recolorBtn=Recolor "
         "upgradeBtn=Upgrade onUseBtn=OnUse moreLoot=More priceButtns=[{text=Price back=Upgrade}]\n"
         "    /Rate Rectangle\n"
         "    /Locked Rectangle\n"
         "    /Buy Rectangle\n"
         "    /Use Rectangle\n"
         "    /Recolor Rectangle\n"
         "    /Upgrade Shape\n"
         "      /Price Text\n"
         "    /OnUse Rectangle\n"
         "    /More Rectangle\n");
    BoxholdUI::ItemStatePanel& panel = *World::FindOne<BoxholdUI::ItemStatePanel>();
    const auto shown = [&panel]
    {
        std::string names;
        for (int i = 0; i < panel.Owner().ChildCount(); ++i)
            if (panel.Owner().Child(i).IsSwitchedOn())
                names += Join(names.empty() ? "" : " ", panel.Owner().Child(i).Name());
        return names;
    };
    Library& all = Catalogue();
    all.shop_FrontGears[1].AddCards(1);
    const auto seen = [&](auto set, const auto& item)
    {
        (panel.*set)(item);
        return shown();
    };
    using Panel = BoxholdUI::ItemStatePanel;
    EXPECT_EQ(seen(&Panel::SetCar, all.shop_Cars[0]), "Rate Upgrade");
    EXPECT_EQ(seen(&Panel::SetCar, all.shop_Cars[1]), "Locked More");
    EXPECT_EQ(seen(&Panel::SetWeapon, all.shop_PowerUpFire[0]), "Rate Upgrade");
    EXPECT_EQ(seen(&Panel::SetGear, all.shop_FrontGears[0]), "Rate OnUse");
    EXPECT_EQ(seen(&Panel::SetGear, all.shop_FrontGears[1]), "Rate Use");
    EXPECT_EQ(seen(&Panel::SetGear, all.shop_FrontGears[2]), "Locked");
    EXPECT_EQ(seen(&Panel::SetWheels, all.shop_Whells[0]), "Rate Use");
    EXPECT_EQ(seen(&Panel::SetWheels, all.shop_Whells[1]), "Locked More");
    EXPECT_EQ(seen(&Panel::SetDecal, all.shop_Cars[0].decals[0]), "Rate OnUse");
    EXPECT_EQ(seen(&Panel::SetDecal, all.shop_Cars[0].decals[1]), "Locked More");
    EXPECT_EQ(seen(&Panel::SetDecal, all.shop_Cars[1].decals[0]), "Locked");
    const int painted = Items().GetCar(0)->customization.usedColor;
    EXPECT_EQ(seen(&Panel::SetColor, all.shop_Colors[std::size_t(painted)]), "Locked OnUse") << "the header stays";
    EXPECT_EQ(seen(&Panel::SetColor, all.shop_Colors[std::size_t(painted) + 1]), "Locked Recolor");
}

TEST_F(GaragePieces, PaintSlotsOnlyShowTheirName)
{
    Show("/Screen Canvas\n"
         "  /Paint =CarPlace SelectCategoryBtn itemType=color\n");
    DromvexShopController::ObjectSelected(&Catalogue().shop_Colors[0]);
    EXPECT_EQ(person.Read("Paint/Title"), "Colour");
    EXPECT_EQ(World::Find("Paint")->Find("Picture")->Get<Image>()->sprite, "");
}

TEST_F(GaragePieces, SwitchersSkipUnownedItemsAndSave)
{
    Catalogue().shop_Whells[3].AddCards(1);
    Show("/Screen Canvas\n"
         "  /Wheels size=200,60 Text UI_ParamSwitcherWheel valueText=.\n"
         "  /Front at=0,80 size=200,60 Text UI_ParamSwitcher valueText=.\n"
         "  /Paint at=0,160 size=200,60 Text UI_ParamSwitcherDecal valueText=.\n");
    DromvexShopController::CarChanged(0);
    auto& wheels = *World::Find("Wheels")->Get<UI_ParamSwitcherWheel>();
    const auto worn = [] { return Items().GetCar(0)->customization.usedWheel; };
    wheels.MoveParam(true);
    EXPECT_EQ(worn(), 3);
    wheels.MoveParam(true);
    EXPECT_EQ(worn(), 3) << "no further wheels are owned";
    Frame();
    Restart();
    EXPECT_EQ(worn(), 3);
}

TEST_F(GaragePieces, ItemPanelsMatchTheItemAndPreviewItsNextLevel)
{
    Show("/Screen Canvas\n"
         "  /Weapon at=40,40 size=500,240 Column gap=10 UI_ShopItemInfoWeapons powerUp=true firstParamName=Name "
         "powerUpParamIcon=Icon powerText=Power backPower=Power countText=Count backCount=Count reloadText=Reload "
         "backReload=Reload\n"
         "    /Name size=0,40 Text\n"
         "    /Icon size=40,40 Image\n"
         "    /Power size=0,50 Shape Text size=36\n"
         "    /Count size=0,50 Shape Text size=36\n"
         "    /Reload size=0,50 Shape Text size=36\n"
         "  /Gear at=40,40 size=500,120 Column gap=10 UI_ShopItemInfoGears gear=true wheels=true dmgText=Ram "
         "backDmg=Ram durabText=Armour backDurab=Armour\n"
         "    /Ram size=0,50 Shape Text size=36\n"
         "    /Armour size=0,50 Shape Text size=36\n"
         "  /Parts at=600,40 size=300,50 PartsShower gear=true powerUp=true filler=. countText=. fullStack=Glow "
         "Shape Text size=36\n"
         "    /Glow\n"
         "  /XP at=600,100 size=300,50 RewardXPforCraft gear=true descriptionText=. Text size=36\n");
    ShopPowerUp& gun = Catalogue().shop_PowerUpFire[0];
    const Object& glow = *World::Find("Glow");
    BoxholdUI::UI_ShopItemInfo::onSetItem(&gun);
    EXPECT_FALSE(person.Sees("Gear/Ram"));
    EXPECT_EQ(person.Read("Weapon/Power").find('+'), std::string::npos) << "parts are missing for an upgrade";
    gun.AddCards(50);
    BoxholdUI::UI_ShopItemInfo::onSetItem(&gun);
    person.Wait(0.1f);
    EXPECT_NE(person.Read("Weapon/Power").find('+'), std::string::npos);
    EXPECT_NE(person.Read("Weapon/Reload").find(','), std::string::npos);
    const ShopWheel& wheel = Catalogue().shop_Whells[0];
    BoxholdUI::UI_ShopItemInfo::onSetItem(&wheel);
    person.Wait(0.1f);
    EXPECT_FALSE(person.Sees("Weapon/Power"));
    EXPECT_EQ(person.Read("Gear/Ram"), "0");
    EXPECT_EQ(person.Read("Gear/Armour"), Join(int(wheel.Armor(0))));

    const ShopGear& gear = Catalogue().GetFrontGear(1);
    BoxholdUI::UI_ShopItemInfo::onSetItem(&gear);
    DromvexShopController::ObjectSelected(&gear);
    EXPECT_EQ(person.Read("Parts"), Join("0/", gear.NeedUpgradePartsCount()));
    EXPECT_FALSE(glow.IsSwitchedOn());
    EXPECT_EQ(person.Read("XP"), Join("+ ", LootBoxLibrary::instance().GetXPReward(1, gear.rarity()), " XP"));
    DromvexShopController::ObjectSelected(&gun);
    EXPECT_TRUE(glow.IsSwitchedOn()) << "there are enough parts";
}

TEST_F(GaragePieces, SwitchersAreHiddenForUnownedCars)
{
    Show("/Screen Canvas\n  /Front size=200,60 Text UI_ParamSwitcher valueText=.\n");
    DromvexShopController::CarChanged(0);
    World::Find("Front")->Get<UI_ParamSwitcher>()->MoveParam(true);
    EXPECT_EQ(Items().GetCar(0)->customization.usedFrontGear, 0);
    DromvexShopController::CarChanged(3);
    person.Wait(0.1f);
    EXPECT_FALSE(person.Sees("Front"));
}

TEST_F(GaragePieces, ShopItemsAreConfiguredByTableRows)
{
    Show("/Screen Canvas\n"
         "  /Coins UI_TimeCoins _uid=coins btn=Button text=Wait recive=Wait coinsCount=10 delaySeconds=300\n"
         "    /Button size=100,100 Button\n"
         "    /Wait size=100,100 Text\n");
    UI_ShopItem& coins = *World::Find("Coins")->Get<UI_ShopItem>();
    EXPECT_EQ(coins.GetSaveHeader(), "ID\tCoinsCount\tRefresh Time in Seconds\tcomments");
    const std::string before = coins.GetSaveString();
    EXPECT_EQ(before, "coins\t10\t300\t");
    for (const char* wrong : {"other\t20\t60\t", "coins\t20\tsoon\t", "coins\t-5\t60\t", "coins\t20", ""})
        EXPECT_FALSE(coins.SetConfig(Split(wrong, '\t'))) << wrong;
    EXPECT_EQ(coins.GetSaveString(), before);
    EXPECT_TRUE(coins.SetConfig({"coins", "20", "60", "dearer"}));
    EXPECT_EQ(coins.GetSaveString(), "coins\t20\t60\t");
    // Its row has no id, because there is only one such item.
    UI_ShopItem& noAds = NewObject("NoAds").Add<UI_InAppPurchaseItemDisableAd>();
    EXPECT_TRUE(noAds.SetConfig({"noads.two", "noads", ""}));
    EXPECT_EQ(noAds.GetSaveString(), "noads.two\tnoads\t");
    UI_ShopItem& plain = NewObject("Plain").Add<UI_ShopItem>();
    EXPECT_EQ(plain.GetSaveHeader() + plain.GetSaveString(), "comments");
}

TEST_F(GaragePieces, UpToThreeCarsCanBeWrecked)
{
    Pictures pictures;
    pictures.Start("GARAGE_PICTURES");
    World::waitsForLoads = true;
    World::Load("GaragePieces");
    person.Wait(1);
    Player().AddCry(10, false);
    ChouseCarScr& picker = *World::FindOne<ChouseCarScr>();
    const auto tap = [&](const char* car)
    {
        const Vector3 place = Camera::First()->ToScreen(World::Find(car)->Position() + Up * 0.4f);
        person.Drag(Vector2(place), Vector2(place), 0.1f);
    };
    tap("Car2");
    EXPECT_EQ(picker.ChouseCar, 1);
    tap("Car1");
    EXPECT_EQ(picker.ChouseCar, 1) << "only one car can be selected";
    person.Tap("Screen/Apply");
    pictures.Take("z-pieces");
    person.Tap("Screen/Retry");
    person.Wait(0.3f);
    tap("Car2");
    EXPECT_EQ(picker.ChouseCar, 1) << "wrecks can't be selected";
    tap("Car1");
    person.Tap("Screen/Apply");
    person.Tap("Screen/Retry");
    person.Wait(0.3f);
    tap("Car3");
    person.Tap("Screen/Apply");
    EXPECT_FALSE(person.Sees("Screen/Retry"));

    const int coins = Player().GetGold();
    person.Tap("Bundle/Buy");
    person.Tap("Confirm/Panel/Answers/Yes");
    EXPECT_EQ(Player().GetGold(), coins + 500);
    EXPECT_EQ(Player().GetCry(), 0);
    person.Tap("Message/Panel/Answers/Yes");
    person.Tap("Screen/Watch");
    person.WaitFor("Video/Screen");
    person.WaitUntilGone("Video/Screen");
    EXPECT_EQ(Player().GetCry(), 1);
    pictures.Stop();
}

TEST_F(GaragePieces, NestedListsPassSidewaysDragsToTheOuterOne)
{
    Show("/Screen Canvas\n"
         "  /Outer size=1000,600 ScrollView horizontal=true vertical=false EmptyGraphic\n"
         "    /Wide size=3000,600\n"
         "      /Inner size=900,600 UI_SecondScroller OtherScrollRect=Outer ScrollView EmptyGraphic\n"
         "        /High size=900,3000\n");
    const auto moved = [](const char* name) { return World::Find(name)->Get<ScrollView>()->Position(); };
    const Vector2 outer = moved("Outer"), inner = moved("Inner");
    person.Drag({300, 500}, {310, 650});
    EXPECT_EQ(moved("Outer"), outer);
    EXPECT_NE(moved("Inner"), inner);
    person.Wait(3);
    const Vector2 rests = moved("Inner");
    person.Drag({400, 500}, {200, 510});
    EXPECT_NE(moved("Outer"), outer);
    EXPECT_EQ(moved("Inner"), rests);
    EXPECT_TRUE(World::Find("Inner")->Get<ScrollView>()->IsOn());
}

TEST_F(GaragePieces, ScrolledColumnsSnapToTheNearestItem)
{
    Show("/CameraGUI Camera flat=true size=5\n"
         "/List BoxCollider size=4,6,1 UI_Scroller\n");
    UI_Scroller& list = *World::Find("List")->Get<UI_Scroller>();
    for (int i = 0; i < 10; ++i)
        list.AddSpriteRenderer(&NewObject("Item"));
    const auto drag = [&](float items) // drags by this number of items, then releases
    {
        list.touchID = 1;
        list.DragScroll(items * 6 * 6);
        list.TouchUp({0, 0}, 1);
    };
    list.SetCurrentItem(2);
    drag(1.6f);
    EXPECT_EQ(list.currentObject, 4);
    EXPECT_NEAR(list.dragVal, -0.4f, 0.001f);
    list.SetCurrentItem(0);
    list.dragVal = 0;
    drag(-1.3f);
    EXPECT_EQ(list.currentObject, 0);
    EXPECT_NEAR(list.dragVal, -1.3f, 0.001f);
    person.Wait(2);
    EXPECT_EQ(list.dragVal, 0) << "it glides back";
    EXPECT_NEAR(list.objects[0]->LocalPosition().y, 0, 0.001f);
    list.SetCurrentItem(77);
    EXPECT_EQ(list.currentObject, 0);
}

TEST_F(GaragePieces, SmallHelpersWork)
{
    const float threshold = Interface::dragThreshold;
    ::Screen::width = 960, ::Screen::height = 720, ::Screen::fixedDensity = 480;
    Show("/Fitted DragFitter\n"
         "/Narrow UI_CanvasMiniScaler\n"
         "/First Camera UI_Camera\n"
         "/Second Camera UI_Camera\n"
         "/Hidden DisableOnStart\n"
         "/Beating AnimationPlayer clip=Pop UnscaledAnimator isLoop=true\n"
         "/Window Canvas space=Camera UI_CameraInstaller\n");
    EXPECT_EQ(Interface::dragThreshold, 30) << "3 times the usual pixel density";
    EXPECT_NEAR(World::Find("Narrow")->LocalScale().x, 0.75f, 0.001f);
    EXPECT_TRUE(World::Find("First"));
    EXPECT_FALSE(World::Find("Second"));
    EXPECT_FALSE(World::Find("Hidden")) << "searches only return active objects";
    World::RunFrame(1);
    const Object& beating = *World::Find("Beating");
    const float size = beating.LocalScale().x;
    person.Wait(0.05f);
    EXPECT_NE(beating.LocalScale().x, size) << "also after a frame that was longer than the clip";
    Interface::dragThreshold = threshold;
    ::Screen::fixedDensity = 0;
}

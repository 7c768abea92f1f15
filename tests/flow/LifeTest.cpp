// Plays for many days through the real menus: looks at everything new, opens boxes, accepts rewards, and returns every
// day for a few rounds. Prints what each day brought, and the progress after every tenth round. LIFE_ROUNDS (300) is
// the number of rounds, LIFE_DAY (6) the rounds per day; each LIFE_SEED plays differently.
#include "../Diary.h"
#include "../garage/Presents.h"
#include "app/Screens.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/storage/DateTime.h"
#include "engine/storage/Texts.h"
#include "flow/UI_PlayMenuMap.h"
#include "garage/BoxholdWindow.h"
#include "garage/ItemsCollection.h"
#include "garage/UI_InventarPanel.h"
#include "modes/GameMissionController.h"
#include "Road.h"
#include "ui/UI_StarCounter.h"

struct DISABLED_Life : Road
{
    static int FromEnvironment(const char* variable, int usual)
    {
        const char* number = std::getenv(variable);
        return number ? std::atoi(number) : usual;
    }
    void SetUp() override
    {
        Road::SetUp();
        Dice::Seed(std::uint64_t(FromEnvironment("LIFE_SEED", 1)));
        begin = DateTime::Of(2024, 5, 15, 18);
        Clock::SetCalendar(begin.Milliseconds());
    }
    void TearDown() override
    {
        Road::TearDown();
        Clock::UseSystemCalendar();
    }

    void ShowOnce(const char* what) // logs a screen and takes a screenshot when it is first seen
    {
        if (seen[what])
            return;
        std::printf("day %2d, round %3d: %s\n", day, round, what);
        std::fflush(stdout);
        Look(what);
        seen[what] = true;
    }

    void CloseWindows()
    {
        static constexpr std::pair<const char*, const char*> windows[] = {
            {"Daily/OK", "daily reward"},          {"ContractDone/Panel/OK", "contract done"},
            {"CupDone/Panel/OK", "cup"},           {"LevelUp/Panel/OK", "level up"},
            {"PopUps/Offer/Close", "an offer"},    {"ReciveItemWindow/Screen/Claim", "received"},
            {"NewsWindow/Close", "news"},          {"Message/Panel/Answers/Yes", "message"},
            {"Rating/Ask/Answers/Later", "rating"}};
        for (bool isAny = true; isAny;)
        {
            person.Wait(0.7f);
            isAny = false;
            for (const auto& [button, name] : windows)
                if (person.Sees(button))
                {
                    ShowOnce(name);
                    person.Tap(button);
                    isAny = true;
                }
        }
    }

    void OpenBoxes()
    {
        for (const char* box : {"Places/Box1", "Places/Box2", "Places/Box3", "Places/Box4"})
            if (person.Sees(Join(box, "/Held/Ready")))
            {
                person.Tap(box);
                TurnCards();
                return OpenBoxes(); // the remaining boxes have moved up
            }
        for (const char* box : {"WinBoxes/WinBox", "MvpBoxes/MvpBox"})
            if (person.Sees(Join(box, "/Bright")))
            {
                ShowOnce(box[0] == 'W' ? "a full win box" : "a full MVP box");
                person.Tap(box);
                TurnCards();
                ++diary.boxes;
            }
        if (person.Sees("Box1/Held/Waits") && !PlayerScript::playerScript().inventory().IsAnyLootBoxInOpening())
        {
            person.Tap("Places/Box1");
            person.Wait(0.5f);
            if (!person.Sees("Buttons/Unlock")) // the box has become ready in the meantime
                return TurnCards();
            ShowOnce("a box is unlocked");
            person.Tap("Buttons/Unlock");
            person.Wait(0.5f);
        }
        // Without a free slot the next box would be lost, so skip the wait with crystals.
        PlayerScript& player = PlayerScript::playerScript();
        if (!player.inventory().isCanAddLootBox() && player.GetCry() >= player.inventory().GetBox(0)->GetSkipCost())
        {
            person.Tap("Places/Box1");
            person.Wait(0.5f);
            if (person.Sees("Buttons/Skip"))
                person.Tap("Buttons/Skip");
            TurnCards();
            OpenBoxes();
        }
    }
    void TurnCards()
    {
        person.WaitFor("All/Next");
        ShowOnce("a box opens");
        while (!person.Sees("All/Cards"))
            person.Tap("All/Next"), person.Wait(0.2f);
        person.Wait(0.5f);
        ShowOnce("all its cards");
        person.Tap("Cards/Great");
        person.Wait(0.5f);
        GoHome();
    }
    void BuyBoxes() // to get missing parts
    {
        for (constexpr int purse = 40; PlayerScript::playerCry() > purse;)
        {
            Visit("Menu/Shop", "shop");
            person.Tap("Tabs/BoxesTab");
            person.Wait(1);
            person.Tap("Winner/Buy");
            person.Tap("Confirm/Panel/Answers/Yes");
            TurnCards();
        }
    }

    void Visit(const char* button, const char* name)
    {
        person.Tap(button);
        person.Wait(1);
        ShowOnce(name);
    }
    void GoHome()
    {
        for (int steps = 0; steps < 8 && BoxholdUI::BoxholdWindow::GetStackLenght() > 0; ++steps)
        {
            person.Press(Key::Escape);
            person.Wait(0.6f);
        }
        person.WaitFor("BotMenuWindow/Play");
        CloseWindows();
    }
    // Looks at new items, then buys upgrades: mounted items first, cheapest first. If the gold isn't enough for the
    // next upgrade, saves for it instead of buying another one. A decal that is due comes before all upgrades.
    void SpendMoney()
    {
        for (const Place& place : places)
            if (PlayerScript::playerScript().inventory().GetAlertsForType(place.type) > 0)
            {
                GoTo(place);
                MountTheBest(place.type);
                GoHome();
            }
        Decorate();
        for (const ShopItemObj* item = NextUpgrade(); item && !NextDecal() && item->IsGoldEnothToUpgrade();
             item = NextUpgrade())
        {
            const int level = item->GetLevel();
            const Place& place = *std::ranges::find(places, item->type, &Place::type);
            GoTo(place);
            TapOnTile(*item);
            Act(Texts::Get("ID_ui_use", "ui"));
            Act(Texts::Get("ID_sh2_upgrade"));
            ASSERT_EQ(item->GetLevel(), level + 1) << item->itemName << "\n" << Person::Shown();
            MountTheBest(place.type);
            GoHome();
        }
    }
    struct Place
    {
        ShopItemTypes type;
        const char *button, *name, *tab;
    };
    static constexpr Place places[] = {{ShopItemTypes::car, "Menu/Cars", "cars", ""},
                                       {ShopItemTypes::powerUpDrop, "Menu/Weapons", "weapons", "WeaponPlaces/Mines"},
                                       {ShopItemTypes::powerUpFire, "Menu/Weapons", "weapons", "WeaponPlaces/Guns"},
                                       {ShopItemTypes::powerUpBuff, "Menu/Weapons", "weapons", "WeaponPlaces/Support"},
                                       {ShopItemTypes::backGear, "Menu/Gears", "gears", "GearPlaces/Rear"},
                                       {ShopItemTypes::sideGear, "Menu/Gears", "gears", "GearPlaces/Sides"},
                                       {ShopItemTypes::frontGear, "Menu/Gears", "gears", "GearPlaces/Front"},
                                       {ShopItemTypes::wheels, "Menu/Gears", "wheels", "Tabs/Wheels"}};
    void GoTo(const Place& place)
    {
        person.Tap(place.button);
        person.Wait(0.7f);
        if (*place.tab && person.Sees(place.tab))
            person.Tap(place.tab), person.Wait(0.5f);
        ShowOnce(place.name);
    }
    static std::vector<const ShopItemObj*> Owned()
    {
        std::vector<const ShopItemObj*> items;
        for (const Place& place : places)
            for (const ShopItemObj* item : Library::instance().GetShopItemsByType(place.type))
                if (item->IsOwned())
                    items.push_back(item);
        return items;
    }
    static const ShopItemObj* NextUpgrade() // next item to upgrade, or null if none can be upgraded
    {
        const ShopItemObj* upgrade = nullptr;
        const auto rank = [](const ShopItemObj& item) { return std::pair(!item.isUsed(), item.NeedUpgradeCost()); };
        for (const ShopItemObj* item : Owned())
            if (item->IsCanUpgrade() && (!upgrade || rank(*item) < rank(*upgrade)))
                upgrade = item;
        return upgrade;
    }
    void TapOnTile(const ShopItemObj& item)
    {
        for (BoxholdUI::UI_InentarItem* tile : World::FindAll<BoxholdUI::UI_InentarItem>())
            if (tile->currentObj == &item)
            {
                for (int drags = 0; drags < 5 && !IsOpen(tile->Owner()); ++drags)
                    person.Drag({240, 500}, {240, 350}, 0.5f), person.Wait(0.7f);
                TapOn(tile->Owner());
                person.Wait(0.5f);
                return;
            }
        FAIL() << "no tile of " << item.itemName << "\n" << Person::Shown();
    }
    void MountTheBest(ShopItemTypes type)
    {
        const auto worth = [](const ShopItemObj& item)
        {
            if (const auto* car = dynamic_cast<const ShopCar*>(&item))
                return car->GetCarParamValue(CarParam::Speed, car->GetLevel());
            return float(4 * int(item.rarity()) +
                         (item.type == ShopItemTypes::wheels ? item.league() : item.GetLevel()));
        };
        const ShopItemObj* best = nullptr;
        for (const ShopItemObj* item : Owned())
            if (item->type == type && (!best || worth(*item) > worth(*best)))
                best = item;
        if (!best || best->isUsed())
            return;
        TapOnTile(*best);
        Act(Texts::Get("ID_ui_use", "ui"));
    }
    // Changes the colour every ten days, and buys the next decal once a week, saving for it if necessary.
    void Decorate()
    {
        PlayerScript& player = PlayerScript::playerScript();
        const Library& library = Library::instance();
        const int car = player.data.currentCar;
        const auto paint = std::size_t(7 * car + 5 * (day / 10)) % library.shop_Colors.size();
        if (player.data.GetCurrentCarCustomization().usedColor != int(paint))
        {
            Visit("Menu/Decor", "decor");
            TapOnCell(library.shop_Colors[paint]);
            person.Tap("Decor/Act");
            person.Wait(3); // until the video that pays for the paint has ended
            GoHome();
        }
        const ShopDecal* next = NextDecal();
        if (!next || next->buyCostCoins() > player.GetGold())
            return;
        Visit("Menu/Decor", "decor");
        person.Tap("Kinds/Decals");
        TapOnCell(*next);
        person.Tap("Decor/Act");
        ASSERT_TRUE(next->IsUsed()) << Person::Shown();
        lastDecalDay = day;
        GoHome();
    }
    void TapOnCell(const ShopItemObj& item)
    {
        person.Wait(0.5f);
        for (BoxholdUI::ItemsCollectionOne* cell : World::FindAll<BoxholdUI::ItemsCollectionOne>())
            if (cell->target == &item)
            {
                for (int drags = 0; drags < 10 && !IsOpen(cell->Owner()); ++drags)
                {
                    const bool isLeft = Rectangle::Of(cell->Owner()).Middle().x < 600;
                    person.Drag({isLeft ? 400.f : 700.f, 100}, {isLeft ? 700.f : 400.f, 100}, 0.5f);
                    person.Wait(0.7f);
                }
                return TapOn(cell->Owner());
            }
        FAIL() << "no cell of " << item.itemName << "\n" << Person::Shown();
    }
    const ShopDecal* NextDecal() const // null if none is due
    {
        constexpr int enough = 7; // days between two decals
        if (day < lastDecalDay + enough)
            return nullptr;
        for (const ShopDecal& decal :
             Library::instance().shop_Cars[std::size_t(PlayerScript::playerScript().data.currentCar)].decals)
            if (!decal.IsOwned())
                return &decal;
        return nullptr;
    }
    void Act(const std::string& deed) // taps the action button if it offers this action
    {
        if (!person.Sees("Info/Act") || person.Read("Info/Act/What") != deed)
            return;
        person.Tap("Info/Act");
        CloseWindows();
    }
    void TapOn(Object& thing)
    {
        const Vector2 place = Rectangle::Of(thing).Middle();
        person.Drag(place, place, 0.1f);
    }

    void LookAround() // visits screens with an alert, and a few others
    {
        const bool isLate = round % roundsPerDay == 0;
        if (person.Sees("Missions/Fresh") || isLate)
        {
            Visit("Menu/Missions", "missions");
            if (isLate)
                PayForTasks();
            GoHome();
        }
        if (person.Sees("Events/Fresh"))
            Visit("Menu/Events", "events"), GoHome();
        if (round == 3)
        {
            Visit("Menu/Shop", "shop");
            for (const char* tab : {"BoxesTab", "CoinsTab"})
                Visit(tab, tab);
            GoHome();
        }
        if (person.Sees("Shop/New"))
        {
            Visit("Menu/Shop", "shop again");
            if (person.Sees("MarketTab"))
                Visit("MarketTab", "black market");
            GoHome();
        }
        if (person.Sees("Held/Offer")) // free, and it ends in a few minutes
        {
            Visit("OfferPlace/Held", "the offer in the shop");
            if (person.Sees("Offer/Claim"))
                person.Tap("Offer/Claim"), CloseWindows();
            GoHome();
        }
        else if (round == 4 && person.Sees("Held/News"))
        {
            Visit("OfferPlace/Held", "news");
            person.Tap("NewsWindow/Close");
            GoHome();
        }
        if (round == 5)
        {
            Visit("TopPanel/Player/Plate", "profile");
            GoHome();
            Visit("Counters/Trophies", "leagues");
            GoHome();
        }
    }

    void PayForTasks() // skips remaining tasks of a started mission if they are cheap
    {
        const Mission* mission = MissionManager::instance().GetMission();
        if (!mission || std::ranges::none_of(mission->submissions(), &TaskItemSubMission::IsCompleted))
            return;
        for (const char* task : {"Task1/Skip", "Task2/Skip", "Task3/Skip"})
            if (person.Sees(task) && 3 * person.ReadAmount(Join(task, "/Price")) < PlayerScript::playerCoins())
            {
                person.Tap(task);
                CloseWindows(); // the last task completes the mission, whose XP may lead to the next level
            }
    }

    // Chooses a round: mostly the campaign, every third a quick race, every fifth a challenge.
    void Choose()
    {
        person.Tap("BotMenuWindow/Play");
        person.Wait(0.5f);
        if (round % 5 == 0)
        {
            Visit("ChallengesTab", "challenges");
            person.Tap("Challenges/Play");
        }
        else
        {
            const bool isCampaign = round % 3 != 0;
            Visit(isCampaign ? "Modes/CampaignTab" : "Modes/QuickRace", isCampaign ? "campaign" : "quick races");
            UI_PlayMenuMap* chosen = nullptr; // prefers missing stars, then the least played map
            std::pair<bool, int> least;
            int at = 0;
            for (int place = 0; UI_PlayMenuMap * map : World::FindAll<UI_PlayMenuMap>())
            {
                const UI_StarCounter* stars = map->Owner().GetBelow<UI_StarCounter>();
                const std::pair rank(!stars || std::ranges::all_of(stars->stars, &UI_StarOne::isOn),
                                     played[{isCampaign, place++}]);
                if (!map->Owner().Find("Locked")->IsActive() && (!chosen || rank < least))
                    chosen = map, least = rank, at = place - 1;
            }
            ASSERT_TRUE(chosen) << Person::Shown();
            ++played[{isCampaign, at}];
            for (int drags = 0; drags < 10 && !IsOpen(chosen->Owner()); ++drags)
            {
                const bool isBelow = Rectangle::Of(chosen->Owner()).Middle().y < 360;
                person.Drag({820, isBelow ? 250.f : 500.f}, {820, isBelow ? 500.f : 250.f}, 0.5f);
                person.Wait(1);
            }
            TapOn(chosen->Owner());
            person.WaitFor("Lobby/Play");
            person.Wait(0.5f);
            ShowOnce("lobby");
            person.Tap("Lobby/Play");
        }
        person.WaitUntil("the round has loaded", [] { return Preloader::isVisibleNow() && IsBriefing(); });
        person.WaitUntil("the level is visible", [] { return !Preloader::isVisibleNow(); });
        ShowOnce("briefing");
        // Comics have several pages.
        for (int pages = 0; pages < 6 && !GameMissionController::Instance()->IsPlay(); ++pages)
        {
            person.Drag({640, 360}, {640, 360}, 0.1f);
            person.Wait(1);
        }
        person.WaitUntil("the round begins", [] { return GameMissionController::Instance()->IsPlay(); });
    }
    static bool IsOpen(Object& thing) // true if nothing covers it
    {
        const Object* hit = Interface::ObjectAt(Rectangle::Of(thing).Middle());
        return hit && hit->IsBelow(thing);
    }

    void Play()
    {
        const GameMissionController& now = *GameMissionController::Instance();
        const std::string name = now.levelName;
        PlayerScript& player = PlayerScript::playerScript();
        const int gold = player.GetGold(), xp = player.GetRate(), boxes = player.inventory().boxesCount();
        GameMissionController::PlayerReciveAI();
        person.Wait(5);
        ShowOnce(Join("round on ", name).c_str());
        const DateTime start = DateTime::Now();
        while (!person.Sees("Next") && (DateTime::Now() - start) < 10 * OneMinute)
            person.Wait(0.5f);
        for (int pages = 0; pages < 6 && GameMissionController::Instance(); ++pages)
        {
            CloseWindows();
            if (!person.Sees("Next"))
                continue;
            person.Wait(2);
            ShowOnce(person.Sees("Rewards/Next") ? "rewards" : Join("result on ", name).c_str());
            CloseWindows();
            if (person.Sees("Rewards/Next"))
            {
                person.Wait(5); // until the rewards are counted
                CloseWindows();
                EXPECT_GE(player.GetGold() - gold, person.ReadAmount("Total/Gold")) << "missions may have paid as well";
                EXPECT_GE(player.GetRate() - xp, person.ReadAmount("Total/XP"));
                EXPECT_EQ(person.ReadAmount("Purse/Coins/Amount"), player.GetGold());
                const bool isWon = GameMissionController::Instance()->recivedLootBox >= 0;
                EXPECT_EQ(person.Sees("Panels/Box/New"), isWon);
                EXPECT_GE(player.inventory().boxesCount(), boxes + isWon) << "tasks may have paid a box as well";
            }
            person.Tap("Next");
            person.Wait(1);
        }
        BackInGarage();
    }

    void CompareWithProfile() // checks what the garage shows
    {
        PlayerScript& player = PlayerScript::playerScript();
        person.Wait(2); // until the money is counted
        EXPECT_EQ(person.ReadAmount("Coins/Amount"), player.GetGold());
        EXPECT_EQ(person.ReadAmount("Crystals/Amount"), player.GetCry());
        EXPECT_EQ(person.ReadAmount("Trophies/Amount"), player.cariera.trophies());
        EXPECT_EQ(person.ReadAmount("Plate/Level"), player.level());
        const CollectibleBoxSave& wins = player.cariera.GetWINbox();
        if (wins.GetStatus() == CollectibleBoxSave::Status::onCollect && person.Sees("WinBox/Plate/Words"))
        {
            EXPECT_EQ(person.Read("WinBox/Plate/Words"), Join(wins.count(), "/", wins.max()));
        }
        for (int box = 0; box < Inventory::MostLootBoxes; ++box)
        {
            const std::string place = Join("Places/Box", box + 1);
            const auto own = player.inventory().GetBox(box);
            EXPECT_EQ(person.Sees(place + "/Held"), bool(own)) << place;
            if (own && own->IsCanOpenNow() && !person.Sees(place + "/Held/Ready"))
                person.Wait(1.1f); // the slot updates once a second
            EXPECT_EQ(person.Sees(place + "/Held/Ready"), own && own->IsCanOpenNow()) << place;
        }
    }

    void PrintNews()
    {
        std::printf("day %2d brought", day);
        const auto& news = diary.EndDay();
        for (const std::string& thing : news)
            std::printf("%s %s", &thing == news.data() ? "" : ",", thing.c_str());
        std::printf(news.empty() ? " nothing new\n" : "\n");
        std::fflush(stdout);
    }
    void Sleep()
    {
        person.Press(Key::Escape); // no window is open, so the game asks whether to quit
        person.Tap("Confirm/Panel/Answers/No");
        Clock::SetCalendar((begin + ++day * OneDay).Milliseconds());
        person.Wait(1);
        CloseWindows();
        if (TakePresents(person))
            TurnCards();
        else
            GoHome();
    }
    void PrintProgress()
    {
        PlayerScript& player = PlayerScript::playerScript();
        std::printf("after %3d rounds, day %2d: level %d, league %d, %d gold, %d crystals, %d fuel, %d cars, %d stars, "
                    "mission %d, %d boxes; saw %d screens\n  owns",
                    round, day, player.level(), player.league(), player.GetGold(), PlayerScript::playerCry(),
                    player.data.gas().gasNow(), int(player.inventory().cars.size()),
                    player.GetTotalContractStarsCount(), player.data.missionsCompleted + 1,
                    player.inventory().boxesCount(), int(seen.size()));
        int ready = 0, lackGold = 0, lackParts = 0; // items that can be upgraded, lack gold, or lack parts
        for (const ShopItemObj* item : Owned())
        {
            std::printf(item->isUsed() ? " [%s %d]" : " %s %d", item->itemNameTranslated().c_str(),
                        item->GetLevel() + 1);
            if (!item->IsMaxLevel())
                ++(!item->IsCanUpgrade() ? lackParts : item->IsGoldEnothToUpgrade() ? ready : lackGold);
        }
        std::printf("\n  can upgrade %d items; %d lack gold, and %d lack parts", ready, lackGold, lackParts);
        if (const ShopItemObj* upgrade = NextUpgrade())
            std::printf("; next upgrade: %s for %d gold", upgrade->itemNameTranslated().c_str(),
                        upgrade->NeedUpgradeCost());
        std::printf("\n");
        std::fflush(stdout);
        Look(Join("after ", round, " rounds").c_str());
        person.Tap("BotMenuWindow/Play");
        person.Wait(0.5f);
        Visit("Modes/CampaignTab", "campaign");
        Look(Join("after ", round, " rounds, campaign").c_str());
        GoHome();
    }

    const int roundsPerDay = FromEnvironment("LIFE_DAY", 6);
    DateTime begin;
    int round = 0, day = 0, lastDecalDay = -1;
    Diary diary;
    std::map<std::pair<bool, int>, int> played; // key: whether the map belongs to the campaign, and its index
};

TEST_F(DISABLED_Life, OfANewPlayer)
{
    Start();
    CloseWindows();
    ShowOnce("garage");
    const int last = FromEnvironment("LIFE_ROUNDS", 300);
    for (round = 1; round <= last && !HasFailure(); ++round)
    {
        Choose();
        if (HasFailure())
            break;
        Play();
        if (HasFailure())
            break;
        CloseWindows();
        CompareWithProfile();
        OpenBoxes();
        if (round > 5)
            BuyBoxes();
        LookAround();
        SpendMoney();
        if (round % 10 == 0)
            PrintProgress();
        if (round % roundsPerDay == 0)
        {
            PrintNews();
            Sleep();
        }
    }
    EXPECT_EQ(diary.EmptyAmong(10), 0);
    EXPECT_LE(diary.LongestEmpty(), 2);
}

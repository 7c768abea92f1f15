// A life in the game, through the real menus: he taps what is new, opens what is ready, takes what comes by itself, and
// comes back every day for a few rounds. Tells when he met what, and how far he is after every tenth round. LIFE_ROUNDS
// are 300 if not given.
#include "app/Screens.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/storage/DateTime.h"
#include "engine/storage/Texts.h"
#include "garage/BoxholdWindow.h"
#include "garage/UI_InventarPanel.h"
#include "modes/GameMissionController.h"
#include "profile/Inventory.h"
#include "profile/Library.h"
#include "Road.h"
#include "ui/UI_PlayMenuMap.h"

struct DISABLED_Life : Road
{
    void SetUp() override
    {
        Road::SetUp();
        begin = DateTime::Of(2024, 5, 15, 18);
        Clock::SetCalendar(begin.Milliseconds());
    }
    void TearDown() override
    {
        Road::TearDown();
        Clock::UseSystemCalendar();
    }

    void Meet(const char* what) // the first time it is told, and drawn
    {
        if (seen[what])
            return;
        std::printf("day %2d, round %3d: %s\n", day, round, what);
        std::fflush(stdout);
        Look(what);
        seen[what] = true;
    }

    void TakeWhatComes()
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
                    Meet(name);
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
                return OpenBoxes(); // the others have moved up
            }
        for (const char* box : {"WinBoxes/WinBox", "MvpBoxes/MvpBox"})
            if (person.Sees(Join(box, "/Bright")))
            {
                Meet(box[0] == 'W' ? "a full win box" : "a full MVP box");
                person.Tap(box);
                TurnCards();
            }
        if (person.Sees("Box1/Held/Waits") && !PlayerScript::playerScript().inventory().IsAnyLootBoxInOpening())
        {
            person.Tap("Places/Box1");
            person.Wait(0.5f);
            if (!person.Sees("Buttons/Unlock")) // it has become ready meanwhile
                return TurnCards();
            Meet("a box is unlocked");
            person.Tap("Buttons/Unlock");
            person.Wait(0.5f);
        }
    }
    void TurnCards()
    {
        person.WaitFor("All/Next");
        Meet("a box opens");
        while (!person.Sees("All/Cards"))
            person.Tap("All/Next"), person.Wait(0.2f);
        person.Wait(0.5f);
        Meet("all its cards");
        person.Tap("Cards/Great");
        person.Wait(0.5f);
        Home();
    }
    void BuyBoxes() // parts are what he lacks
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
        Meet(name);
    }
    void Home()
    {
        for (int steps = 0; steps < 8 && BoxholdUI::BoxholdWindow::GetStackLenght() > 0; ++steps)
        {
            person.Press(Key::Escape);
            person.Wait(0.6f);
        }
        person.WaitFor("BotMenuWindow/Play");
        TakeWhatComes();
    }
    void SpendMoney() // where a sign tells that it helps
    {
        MakeBetter("Menu/Cars", "cars", {""});
        MakeBetter("Menu/Weapons", "weapons", {"WeaponPlaces/Mines", "WeaponPlaces/Guns", "WeaponPlaces/Support"});
        MakeBetter("Menu/Gears", "gears", {"GearPlaces/Rear", "GearPlaces/Sides", "GearPlaces/Front"});
    }
    void MakeBetter(const char* button, const char* name, std::initializer_list<const char*> places)
    {
        if (!person.Sees(Join(button, "/Badge")))
            return;
        Visit(button, name);
        for (const char* place : places)
        {
            if (*place && person.Sees(place)) // the open one cannot be pressed
                person.Tap(place), person.Wait(0.5f);
            FitTheBest();
            while (const int before = PlayerScript::playerCoins())
            {
                Act(Texts::Get("ID_sh2_upgrade"));
                if (before == PlayerScript::playerCoins())
                    break;
            }
        }
        Home();
    }
    void FitTheBest() // of those that lie open
    {
        BoxholdUI::UI_InentarItem* best = nullptr;
        const auto worth = [](const ShopItemObj& item) { return item.GetLevel() + 2 * int(item.rarity()); };
        for (BoxholdUI::UI_InentarItem* tile : World::FindAll<BoxholdUI::UI_InentarItem>())
            if (tile->currentObj && tile->currentObj->IsOwned() && IsOpen(tile->Owner()))
                if (!best || worth(*tile->currentObj) > worth(*best->currentObj))
                    best = tile;
        if (!best || best->currentObj->isUsed())
            return;
        TapOn(best->Owner());
        person.Wait(0.5f);
        Act(Texts::Get("ID_ui_use", "ui"));
    }
    void Act(const std::string& deed) // with the button of the panel, if that is what it does
    {
        if (!person.Sees("Info/Act") || person.Read("Info/Act/What") != deed)
            return;
        if (person.Sees("Info/Act/Price") && person.Read("Info/Act/Price").find('<') != std::string::npos)
            return; // red: too dear
        person.Tap("Info/Act");
        TakeWhatComes();
    }
    void TapOn(Object& thing)
    {
        const Vector2 place = Rectangle::Of(thing).Middle();
        person.Drag(place, place, 0.1f);
    }

    void LookAround() // at what calls for it
    {
        if (person.Sees("Missions/Fresh") || round % 5 == 1)
            Visit("Menu/Missions", "missions"), Home();
        if (person.Sees("Events/Fresh"))
            Visit("Menu/Events", "events"), Home();
        if (round == 3)
        {
            Visit("Menu/Shop", "shop");
            for (const char* tab : {"BoxesTab", "CoinsTab"})
                Visit(tab, tab);
            Home();
        }
        if (person.Sees("Shop/New"))
        {
            Visit("Menu/Shop", "shop again");
            if (person.Sees("MarketTab"))
                Visit("MarketTab", "black market");
            Home();
        }
        if (round == 4 && person.Sees("OfferPlace/Held"))
        {
            const bool isNews = person.Sees("Held/News");
            Visit("OfferPlace/Held", isNews ? "news" : "the offer in the shop");
            if (isNews)
                person.Tap("NewsWindow/Close");
            Home();
        }
        if (round == 5)
        {
            Visit("TopPanel/Player/Plate", "profile");
            Home();
            Visit("Counters/Trophies", "leagues");
            Home();
            Visit("Menu/Decor", "decor");
            Home();
        }
    }

    // The round that makes sense now: mostly the campaign, every third a quick race, every fifth a challenge.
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
            UI_PlayMenuMap* chosen = nullptr; // what he has played least
            int* least = nullptr;
            for (int place = 0; UI_PlayMenuMap * map : World::FindAll<UI_PlayMenuMap>())
            {
                int& times = played[{isCampaign, place++}];
                if (!map->Owner().Find("Locked")->IsActive() && (!least || times < *least))
                    chosen = map, least = &times;
            }
            ASSERT_TRUE(chosen) << Person::Shown();
            ++*least;
            for (int drags = 0; drags < 10 && !IsOpen(chosen->Owner()); ++drags)
            {
                const bool isBelow = Rectangle::Of(chosen->Owner()).Middle().y < 360;
                person.Drag({820, isBelow ? 250.f : 500.f}, {820, isBelow ? 500.f : 250.f}, 0.5f);
                person.Wait(1);
            }
            TapOn(chosen->Owner());
            person.WaitFor("Lobby/Play");
            person.Wait(0.5f);
            Meet("lobby");
            person.Tap("Lobby/Play");
        }
        person.WaitUntil("the round is there", [] { return Preloader::isVisibleNow() && IsBriefing(); });
        person.WaitUntil("the level is seen", [] { return !Preloader::isVisibleNow(); });
        Meet("briefing");
        for (int pages = 0; pages < 6 && !GameMissionController::Instance()->IsPlay(); ++pages) // a comic has some
        {
            person.Drag({640, 360}, {640, 360}, 0.1f);
            person.Wait(1);
        }
        person.WaitUntil("the round begins", [] { return GameMissionController::Instance()->IsPlay(); });
    }
    static bool IsOpen(Object& thing) // nothing lies over it
    {
        const Object* hit = Interface::ObjectAt(Rectangle::Of(thing).Middle());
        return hit && hit->IsBelow(thing);
    }

    void Play()
    {
        const GameMissionController& now = *GameMissionController::Instance();
        const std::string name = now.levelName;
        GameMissionController::PlayerReciveAI();
        person.Wait(5);
        Meet(Join("round on ", name).c_str());
        const DateTime start = DateTime::Now();
        while (!person.Sees("Next") && (DateTime::Now() - start) < 10 * OneMinute)
            person.Wait(0.5f);
        for (int pages = 0; pages < 6 && GameMissionController::Instance(); ++pages)
        {
            TakeWhatComes();
            if (!person.Sees("Next"))
                continue;
            person.Wait(2);
            Meet(person.Sees("Rewards/Next") ? "rewards" : Join("result on ", name).c_str());
            TakeWhatComes();
            person.Tap("Next");
            person.Wait(1);
        }
        BackInGarage();
    }

    void Sleep()
    {
        person.Press(Key::Escape); // nothing is open
        Clock::SetCalendar((begin + ++day * OneDay).Milliseconds());
        person.Wait(1);
        TakeWhatComes();
    }
    void TellHowFar()
    {
        PlayerScript& player = PlayerScript::playerScript();
        std::printf("after %3d rounds, day %2d: level %d, %d stars, %d gold, %d crystals, %d cars; met %d things\n",
                    round, day, player.level(), player.GetTotalContractStarsCount(), player.GetGold(),
                    PlayerScript::playerCry(), int(player.inventory().cars.size()), int(seen.size()));
        Look(Join("after ", round, " rounds").c_str());
        person.Tap("BotMenuWindow/Play");
        person.Wait(0.5f);
        Visit("Modes/CampaignTab", "campaign");
        Look(Join("after ", round, " rounds, campaign").c_str());
        Home();
    }

    DateTime begin;
    int round = 0, day = 0;
    std::map<std::pair<bool, int>, int> played; // maps: of the campaign or not, and their place there
};

TEST_F(DISABLED_Life, OfANewcomer)
{
    Start();
    TakeWhatComes();
    Meet("garage");
    const char* rounds = std::getenv("LIFE_ROUNDS");
    const int last = rounds ? std::atoi(rounds) : 300;
    for (round = 1; round <= last && !HasFailure(); ++round)
    {
        Choose();
        if (HasFailure())
            break;
        Play();
        if (HasFailure())
            break;
        TakeWhatComes();
        OpenBoxes();
        if (round > 5)
            BuyBoxes();
        SpendMoney();
        LookAround();
        if (round % 10 == 0)
            TellHowFar();
        if (round % 6 == 0)
            Sleep();
    }
}

// Forty rounds in the life of a newcomer, through the real menus: he taps what is new, opens what is ready and takes
// what comes by itself. Tells when he met what.
#include "app/Screens.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/storage/DateTime.h"
#include "engine/storage/Texts.h"
#include "garage/BoxholdWindow.h"
#include "modes/GameMissionController.h"
#include "profile/Inventory.h"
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
        const int minutes = int((DateTime::Now() - begin) / OneMinute);
        std::printf("minute %3d, round %2d: %s\n", minutes, round, what);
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
        person.WaitFor("BotMenuWindow/Play");
        TakeWhatComes();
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
        const std::string upgrade = Texts::Get("ID_sh2_upgrade");
        for (const char* place : places)
        {
            if (*place && person.Sees(place)) // the open one cannot be pressed
                person.Tap(place), person.Wait(0.5f);
            for (int before = -1; before != PlayerScript::playerCoins() && person.Sees("Info/Act") &&
                                  person.Read("Info/Act/What") == upgrade;)
            {
                if (person.Read("Info/Act/Price").find('<') != std::string::npos)
                    break; // red: too dear
                before = PlayerScript::playerCoins();
                person.Tap("Info/Act");
                TakeWhatComes();
            }
        }
        Home();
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
            std::vector<Vector2> open;
            for (UI_PlayMenuMap* map : World::FindAll<UI_PlayMenuMap>())
                if (IsOpen(map->Owner()))
                    open.push_back(Rectangle::Of(map->Owner()).Middle());
            ASSERT_FALSE(open.empty()) << Person::Shown();
            const Vector2 chosen = open[std::size_t(mapsChosen++) % open.size()];
            person.Drag(chosen, chosen, 0.1f);
            person.WaitFor("Lobby/Play");
            person.Wait(0.5f);
            Meet("lobby");
            person.Tap("Lobby/Play");
        }
        person.WaitUntil("the round is there", [] { return Preloader::isVisibleNow() && IsBriefing(); });
        person.WaitUntil("the level is seen", [] { return !Preloader::isVisibleNow(); });
        Meet("briefing");
        person.Drag({640, 360}, {640, 360}, 0.1f);
        person.WaitUntil("the round begins", [] { return GameMissionController::Instance()->IsPlay(); });
    }
    static bool IsOpen(Object& map)
    {
        const Object* hit = Interface::ObjectAt(Rectangle::Of(map).Middle());
        return hit && hit->IsBelow(map) && !map.Find("Locked")->IsActive();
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

    DateTime begin;
    int round = 0, mapsChosen = 0;
};

TEST_F(DISABLED_Life, OfANewcomer)
{
    Start();
    TakeWhatComes();
    Meet("garage");
    for (round = 1; round <= 40 && !HasFailure(); ++round)
    {
        Choose();
        if (HasFailure())
            break;
        Play();
        if (HasFailure())
            break;
        TakeWhatComes();
        OpenBoxes();
        SpendMoney();
        LookAround();
    }
    Look("after forty rounds");
}

// A new player who opens the boxes they win and spends the contents, only by tapping what is on the screen. The
// autopilot drives the races.
#include "engine/maths/Dice.h"
#include "flow/Preloader.h"
#include "Garage.h"
#include "modes/RaceMissionController.h"
#include "Presents.h"

struct Climb : GarageTest
{
    static constexpr int wanted = 3; // level as shown on the screen

    void ClearTheWay() // closes pop-ups
    {
        for (bool isClear = false; !isClear;)
        {
            isClear = true;
            for (const char* button : {"Daily/OK", "ContractDone/Panel/OK", "CupDone/Panel/OK", "LevelUp/Panel/OK",
                                       "ReciveItemWindow/Screen/Claim", "Message/Panel/Answers/Yes",
                                       "PopUps/Offer/Close", "NewsWindow/Close", "Rating/Ask/Answers/Later"})
                if (person.Sees(button))
                {
                    person.Tap(button);
                    person.Wait(0.5f);
                    isClear = false;
                }
        }
    }
    void Home()
    {
        while (person.Sees("BackWindow/Boxhold") && !HasFailure())
            person.Tap("BackWindow/Boxhold"), person.Wait(0.5f);
        person.WaitFor("BotMenuWindow/Play");
        ClearTheWay();
    }
    void Drive()
    {
        person.Tap("BotMenuWindow/Play");
        person.Tap("QuickRace");
        person.Tap("Desert_Race_03");
        person.Tap("Lobby/Play");
        person.WaitUntil("the race begins", []
                         { return GameMissionController::Instance() && GameMissionController::Instance()->IsPlay(); });
        RaceMissionController::PlayerReciveAI();
        person.patience = 300;
        person.WaitFor("EndRace/Next");
        person.patience = 20;
        person.Tap("EndRace/Next");
        person.WaitFor("Rewards/Next");
        person.Wait(5);
        ClearTheWay();
        person.Tap("Rewards/Next");
        person.WaitFor("BotMenuWindow/Play");
        person.Wait(1);
        ClearTheWay();
    }
    void SeeCards()
    {
        person.WaitFor("All/Next");
        while (!person.Sees("All/Cards") && !HasFailure())
            person.Tap("All/Next"), person.Wait(0.2f);
        person.Tap("Cards/Great");
        person.Wait(1);
        ClearTheWay();
    }
    void OpenBoxes()
    {
        while (person.Sees("Box1/Held/Ready") && !HasFailure())
        {
            person.Tap("Places/Box1");
            SeeCards();
        }
        if (person.Sees("Box1/Held/Waits"))
        {
            person.Tap("Places/Box1");
            person.Wait(0.3f);
            person.Tap(person.Sees("Buttons/Unlock") ? "Buttons/Unlock" : "BoxWindow/Screen/Close");
            person.Wait(0.3f);
        }
    }
    bool Says(const char* key)
    {
        const char* sheet = std::string_view(key).starts_with("ID_ui_") ? "ui" : "";
        return person.Sees("Info/Act") && person.Read("Info/Act/What") == Texts::Get(key, sheet);
    }
    void Upgrade() // as often as possible
    {
        for (int before = -1; Says("ID_sh2_upgrade") && before != Player().GetGold() && !HasFailure();)
        {
            before = Player().GetGold();
            person.Tap("Info/Act");
            person.Wait(0.5f);
            ClearTheWay();
            if (person.Sees("ShopWindow/Pages")) // the message about missing coins leads there
                person.Tap("BackWindow/Boxhold"), person.Wait(1);
        }
    }
    void MakeBetter(const char* menu, std::initializer_list<const char*> places)
    {
        person.Tap(menu);
        person.Wait(1);
        for (const char* place : places)
        {
            person.Tap(place);
            person.Wait(0.5f);
            Upgrade();
        }
        Home();
    }
    void MakeCarsBetter() // every car that can be upgraded
    {
        person.Tap("Menu/Cars");
        person.Wait(1);
        for (const ShopCar& car : Catalogue().shop_Cars)
        {
            if (!car.IsOwned() || !car.IsCanUpgrade())
                continue;
            person.Tap(Join("OwnedItems/", car.ModelName()));
            person.Wait(0.5f);
            if (Says("ID_ui_use"))
                person.Tap("Info/Act"), person.Wait(0.5f);
            Upgrade();
        }
        Home();
    }
    static int Best(std::initializer_list<ShopItemTypes> kinds)
    {
        int best = 0;
        for (const ShopItemTypes kind : kinds)
            for (const ShopItemObj* item : Catalogue().GetShopItemsByType(kind))
                best = std::max(best, item->IsOwned() ? item->GetLevel() + 1 : 0);
        return best;
    }
    static int CarLevel() { return Best({ShopItemTypes::car}); }
    static int WeaponLevel()
    {
        return Best({ShopItemTypes::powerUpFire, ShopItemTypes::powerUpDrop, ShopItemTypes::powerUpBuff});
    }
};

TEST_F(Climb, NewPlayersCanUpgradeCarAndWeapon)
{
    Dice::Seed(1);
    Enter();
    int rounds = 0;
    while ((CarLevel() < wanted || WeaponLevel() < wanted) && rounds < 20 && !HasFailure())
    {
        Drive();
        ++rounds;
        OpenBoxes();
        if (TakePresents(person))
            SeeCards();
        Home();
        MakeCarsBetter();
        MakeBetter("Menu/Weapons", {"WeaponPlaces/Mines", "WeaponPlaces/Guns", "WeaponPlaces/Support"});
        MakeBetter("Menu/Gears", {"GearPlaces/Rear", "GearPlaces/Sides", "GearPlaces/Front"});
        Pass(10 * OneMinute);
    }
    EXPECT_GE(CarLevel(), wanted);
    EXPECT_GE(WeaponLevel(), wanted);
}

// Hunts from the menu to the rewards and back to the garage.
#include "modes/PreloaderMapSet.h"
#include "modes/TreasureHuntGameController.h"
#include "Road.h"

struct HuntRoad : Road
{
    void Start()
    {
        Road::Start();
        PlayerScript& player = PlayerScript::playerScript();
        player.cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::Hunt);
        // Unlocks both maps.
        for (const auto& [contract, level] : {std::pair{0, 0}, {0, 1}, {1, 0}, {1, 1}, {2, 0}, {2, 1}})
        {
            player.SetContractMapComplete(contract, level, /*cup*/ 0, /*place*/ 2);
            for (int star = 0; star < 5; ++star)
                player.cariera.SetContractTaskComplete(0, contract, level, star);
        }
    }
};

TEST_F(HuntRoad, PlaysBothMaps)
{
    Start();
    for (const std::string ground : {"Desert_Hunt_00", "Works_Hunt_00"})
    {
        if (ground == "Desert_Hunt_00")
        {
            person.Tap("BotMenuWindow/Play");
            person.Tap("QuickRace");
            person.Wait(1);
            Look("30-hunts");
            person.Tap(ground);
        }
        else // further down in the list
            Preloader::LobbyForMap(PreloaderMapSet(*GameMissionController::GetQuickRace(ground, "")), true);
        person.WaitFor("Lobby/Play");
        person.Wait(0.5f);
        Look(("31-lobby-" + ground).c_str());
        person.Tap("Lobby/Play");
        LetItPlay("EndHunt/Next");
        Look(("32-result-" + ground).c_str());
        PlayerScript& player = PlayerScript::playerScript();
        const int gold = player.GetGold();
        person.Tap("EndHunt/Next");
        person.WaitFor("Rewards/Next");
        person.Wait(5);
        Look(("33-rewards-" + ground).c_str());
        EXPECT_EQ(player.GetGold(), gold) << "it was paid with the result";
        for (; person.Sees("LevelUp/Panel/OK"); person.Wait(4))
            person.Tap("LevelUp/Panel/OK");
        person.Tap("Rewards/Next");
        BackInGarage();
        if (person.Sees("PopUps/Offer/Show"))
            person.Press(Key::Escape), person.Wait(1);
    }
}

TEST_F(HuntRoad, ShowsTheLastTreasureBeingDelivered)
{
    Start();
    Preloader::LobbyForMap(PreloaderMapSet(*GameMissionController::GetQuickRace("Desert_Hunt_00", "")), false);
    person.Tap("Lobby/Play");
    person.patience = 60;
    person.WaitUntil("the round begins",
                     [] { return GameMissionController::Instance() && GameMissionController::Instance()->IsPlay(); });
    TreasureHuntGameController& hunt = *TreasureHuntGameController::Instance();
    hunt.gameTime.SetValue(0);
    hunt.CarCollectTreasure(*hunt.MyCar());
    person.Wait(1);
    EXPECT_EQ(hunt.gameState, GameMissionController::GameState::EndGame);
    EXPECT_EQ(person.Read("Toast/What"), "Treasure delivered") << Person::Shown();
    person.Press(Key::Escape);
    EXPECT_TRUE(person.Sees("Pause/Menu"));
    EXPECT_FALSE(person.Sees("Pause/Costs")) << "the player has already been paid and loses nothing";
    person.WaitFor("Finish/Shown");
}

TEST_F(HuntRoad, WorksWithKeysOnly)
{
    Start();
    const auto press = [&](std::initializer_list<Key> keys)
    {
        for (const Key key : keys)
            person.Press(key), person.Wait(0.5f);
    };
    person.Tap("BotMenuWindow/Play");
    person.Tap("QuickRace");
    person.Tap("Desert_Hunt_00");
    person.WaitFor("Lobby/Play");
    person.Wait(1);
    press({Key::Enter});
    LetItPlay("EndHunt/Next");
    press({Key::Enter});
    person.WaitFor("Rewards/Next");
    person.Wait(5);
    for (int i = 0; i < 10 && !person.Sees("BotMenuWindow/Play"); ++i)
        press({Key::Enter}), person.Wait(3);
    BackInGarage();
}

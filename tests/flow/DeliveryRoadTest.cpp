// Deliveries from the menu to the rewards and back to the garage.
#include "app/Constants.h"
#include "app/LocalPlatform.h"
#include "devtools/DeliveryTrial.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "modes/EndlessModeGameController.h"
#include "modes/PreloaderMapSet.h"
#include "profile/Campaign.h"
#include "Road.h"

struct DeliveryRoad : Road
{
    void Begin()
    {
        for (int page = 0; page < 3; ++page) // skips the comic before the first delivery
            person.Tap("Tutorial_Delivery/Next"), person.Wait(0.3f);
        person.WaitUntil("the countdown has ended", []
                         { return GameMissionController::Instance() && GameMissionController::Instance()->IsPlay(); });
        person.Wait(0.1f);
    }
    static void BoilOver()
    {
        for (int i = 0; i < 5; ++i)
            EndlessModeGameController::Instance()->HeatTrailer();
    }
    void Deliver(bool arrives, const std::string& window)
    {
        Begin();
        const CarScript& truck = *GameMissionController::Instance()->MyCar();
        const float heading = truck.currentRotation();
        person.PutFinger(1, "Arrows/Right");
        person.Wait(0.3f);
        person.LiftFinger(1);
        EXPECT_GT(DeltaAngle(heading, truck.currentRotation()), 3);
        person.Tap("Screen/Pause");
        person.Tap("Pause/Menu/Resume");
        DeliveryTrial::TakeWheel(DeliveryTrial::Who::Practised);
        person.Wait(20);
        Look("22-delivery");
        if (!arrives)
            BoilOver();
        person.patience = 200;
        person.WaitFor(window + "/Next");
        person.patience = 20;
        person.Wait(5);
        Look(("23-" + window).c_str());
        person.Tap(window + "/Next");
        if (!arrives) // the window already contains everything
            return BackInGarage();
        person.WaitFor("Rewards/Next");
        person.Wait(5);
        EXPECT_FALSE(person.Sees("Rewards/LevelUp")) << "the level-up window shows it";
        Look(("24-rewards-" + window).c_str());
        for (; person.Sees("LevelUp/Panel/OK"); person.Wait(4))
            person.Tap("LevelUp/Panel/OK");
        person.Tap("Rewards/Next");
        BackInGarage();
    }
};

TEST_F(DeliveryRoad, WinsAllStarsOfItsContract)
{
    constexpr int contract = 2, level = 0;
    Start();
    ASSERT_EQ(MapsHolderData::instance().Level(0, contract, level).missionController, "City_Delivery_00");
    PlayerScript::playerScript().cariera.SetTrophys({8, 8, 0, 0});
    Preloader::LobbyForMap(PreloaderMapSet::OfCampaign(0, contract, level), /*isAnimated*/ false);
    person.Wait(1);
    Look("21-contract");
    EXPECT_EQ(person.Read("Rule1/Words"), "Fire heats your trailer until it boils over.");
    EXPECT_EQ(person.Read("Stake/Words"), "Boiling over costs trophies: 8") << "trophies can't become negative";
    person.Tap("Lobby/Play");
    person.WaitFor("Plate1/Here/Picture");
    EXPECT_EQ(Interface::FindShown("Plate1/Here/Picture")->Get<Image>()->sprite, "models/truck+trailer");
    person.WaitFor("Tutorial_Delivery/Next");
    EXPECT_EQ(GameMissionController::Instance()->rewardMoney,
              MapsHolderData::instance().cups[0].contracts[contract].rewardMoneyforSubContract());
    Deliver(/*arrives*/ true, "DeliveryWin");
    EXPECT_EQ(PlayerScript::playerScript().GetTotalContractStarsCount(), 5);
    EXPECT_EQ(LocalPlatform::Progress(Constants::kAchWinContract1.id), 100)
        << "the achievement counts stars, not contracts";
}

TEST_F(DeliveryRoad, ContinuesAfterALostLoad)
{
    Start();
    PlayerScript& player = PlayerScript::playerScript();
    for (const auto& [contract, level] : {std::pair{0, 0}, {0, 1}, {1, 0}, {1, 1}})
    {
        player.SetContractMapComplete(contract, level, /*cup*/ 0, /*place*/ 2);
        for (int star = 0; star < 5; ++star)
            player.cariera.SetContractTaskComplete(0, contract, level, star);
    }
    person.Tap("BotMenuWindow/Play");
    person.Tap("QuickRace");
    person.Wait(1);
    Look("20-modes");
    person.Tap("City_Delivery_00");
    person.Tap("Lobby/Play");
    Deliver(/*arrives*/ false, "DeliveryFail");
}

TEST_F(DeliveryRoad, ReturnsToTheGarageWithoutEarnings)
{
    Start();
    Preloader::LobbyForMap(PreloaderMapSet(*GameMissionController::GetQuickRace("City_Delivery_00", "")), false);
    person.Tap("Lobby/Play");
    Begin();
    BoilOver();
    person.patience = 30;
    person.Tap("DeliveryFail/Next");
    BackInGarage();
}

// Matches from the menu to the rewards and back to the garage.
#include "Road.h"

struct FootballRoad : Road
{
    void HomeWithKeys()
    {
        person.WaitFor("Rewards/Next");
        person.Wait(5);
        for (int i = 0; i < 10 && !person.Sees("BotMenuWindow/Play"); ++i)
            person.Press(Key::Enter), person.Wait(3);
        BackInGarage();
    }
};

TEST_F(FootballRoad, PlaysHockeyWithTheMouseAndFootballWithKeys)
{
    Start();
    person.Tap("BotMenuWindow/Play");
    person.Tap("QuickRace");
    person.Wait(1);
    Look("40-matches");
    person.Tap("Football_01_Hockey");
    person.WaitFor("Lobby/Play");
    person.Wait(0.5f);
    Look("41-lobby-ice");
    person.Tap("Lobby/Play");
    LetItPlay("EndMatch/Next");
    Look("42-result-ice");
    person.Tap("EndMatch/Next");
    person.WaitFor("Rewards/Next");
    person.Wait(5);
    Look("43-rewards-ice");
    for (; person.Sees("LevelUp/Panel/OK"); person.Wait(4))
        person.Tap("LevelUp/Panel/OK");
    person.Tap("Rewards/Next");
    BackInGarage();
    if (person.Sees("PopUps/Offer/Show"))
        person.Press(Key::Escape), person.Wait(1);

    person.Tap("BotMenuWindow/Play");
    person.Wait(1);
    person.Tap("CampaignTab");
    person.Wait(1);
    person.Tap("ContractRow/Maps/Map2"); // Green Bowl
    person.WaitFor("Lobby/Play");
    person.Wait(1);
    Look("44-lobby-grass");
    person.Press(Key::Enter);
    LetItPlay("EndMatch/Next");
    Look("45-result-grass");
    person.Press(Key::Enter);
    HomeWithKeys();
}

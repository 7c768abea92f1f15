#pragma once
// Goes through the game like a player: launch, garage, lobby, round, and back to the garage. ROAD_PICTURES=FOLDER saves
// a screenshot of every screen: see Pictures.h.
#include "../Person.h"
#include "../Pictures.h"
#include "app/LaunchOptions.h"
#include "engine/storage/Preferences.h"
#include "flow/Preloader.h"
#include "flow/UI_Loader.h"
#include "modes/RaceMissionController.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"
#include "vehicle/CarScript.h"
#include <gtest/gtest.h>

struct Road : testing::Test
{
    void SetUp() override
    {
        Files::SetPrivateFolder("");
        Preferences::Load();
        UI_Loader::ResetUIs();
        World::waitsForLoads = true;
        launchOptions.tutorialsDone = true;
        errorsBefore = LoggedErrors();
        Screen::width = 1280, Screen::height = 720;
        pictures.Start("ROAD_PICTURES");
        World::Load("scene_Logo");
    }
    void TearDown() override
    {
        EXPECT_EQ(LoggedErrors(), errorsBefore);
        World::Reset();
        UI_Loader::ResetUIs();
        pictures.Stop();
    }

    void Look(const char* station) // saves a screenshot, once for each name
    {
        if (pictures && !std::exchange(seen[station], true))
            pictures.Take(station, 20);
    }

    void Start()
    {
        person.Wait(0.6f);
        Look("1-logo");
        person.WaitFor("Consent/Panel");
        Look("2-consent");
        person.Tap("Yes");
        person.WaitFor("BotMenuWindow/Play");
        person.Wait(1);
        Look("3-garage");
        if (person.Sees("Daily/OK"))
            person.Tap("Daily/OK");
    }
    void ClosePopUps()
    {
        for (bool isAny = true; isAny;)
        {
            person.Wait(0.7f);
            isAny = false;
            for (const char* button : {"Daily/OK", "LevelUp/Panel/OK", "PopUps/Offer/Close", "NewsWindow/Close"})
                if (person.Sees(button))
                    isAny = true, person.Tap(button);
        }
    }
    void IntoARound()
    {
        ClosePopUps();
        person.Tap("BotMenuWindow/Play");
        person.Tap("QuickRace");
        person.WaitFor("Desert_Race_03");
        person.Wait(0.5f);
        Look("4-play-menu");
        person.Tap("Desert_Race_03");
        person.WaitFor("Lobby/Play");
        person.Wait(0.3f);
        Look("5-lobby");
        person.Tap("Lobby/Play");
        person.Wait(0.8f);
        Look("6-players");
        person.WaitUntil("the round has loaded", [] { return Preloader::isVisibleNow() && IsBriefing(); });
        Look("7-dissolve");
        person.WaitUntil("the level is visible", [] { return !Preloader::isVisibleNow(); });
        Look("8-briefing");
    }
    static bool IsBriefing()
    {
        const GameMissionController* round = GameMissionController::Instance();
        return round && round->gameState == GameMissionController::GameState::Briffing;
    }
    void Drive()
    {
        person.Drag({640, 360}, {640, 360}, 0.1f);
        person.WaitUntil("the race begins", [] { return GameMissionController::Instance()->IsPlay(); });
        const CarScript& car = *GameMissionController::Instance()->MyCar();
        const float heading = car.currentRotation();
        person.Wait(1);
        person.PutFinger(1, "Arrows/Right");
        person.Wait(0.5f);
        EXPECT_GT(DeltaAngle(heading, car.currentRotation()), 10);
        person.LiftFinger(1);
        Look("9-race");
    }
    void LetItPlay(std::string_view results) // plays the last 15 seconds on autopilot
    {
        const auto isPlay = []
        { return GameMissionController::Instance() && GameMissionController::Instance()->IsPlay(); };
        person.WaitUntil("the round begins", isPlay);
        GameMissionController::Instance()->gameTime.SetValue(15);
        GameMissionController::PlayerReciveAI();
        person.patience = 300;
        person.WaitFor(results);
        person.patience = 20;
        person.Wait(1);
    }
    void Leave()
    {
        person.Tap("Screen/Pause");
        person.Wait(0.3f);
        Look("10-pause");
        person.Tap("Pause/Menu/Settings");
        person.Wait(0.3f);
        Look("10-settings");
        person.Press(Key::Escape);
        person.Wait(0.3f);
        person.Tap("Pause/Menu/Garage");
        if (ModalWindows::IsOpen()) // if the player would lose something
            person.Tap("Confirm/Panel/Answers/Yes");
        BackInGarage();
    }
    void DriveToTheEnd()
    {
        PlayerScript& player = PlayerScript::playerScript();
        const int gold = player.GetGold(), xp = player.GetRate();
        RaceMissionController::PlayerReciveAI();
        person.patience = 200;
        person.WaitFor("Finish/Shown");
        person.patience = 10;
        person.Wait(0.5f);
        Look("11-place");
        person.WaitFor("EndRace/Next");
        person.Wait(0.7f);
        Look("12-result");
        person.Tap("EndRace/Next");
        person.WaitFor("Rewards/Next");
        person.Wait(5);
        Look("13-rewards");
        for (; person.Sees("LevelUp/Panel/OK"); person.Wait(4))
        {
            Look("13-level");
            person.Tap("LevelUp/Panel/OK");
        }
        // Missions may pay at the same time.
        EXPECT_GE(player.GetGold() - gold, person.ReadAmount("Total/Gold"));
        EXPECT_GE(player.GetRate() - xp, person.ReadAmount("Total/XP"));
        person.Tap("Rewards/Next");
        BackInGarage();
    }
    void BackInGarage()
    {
        person.WaitFor("BotMenuWindow/Play");
        EXPECT_TRUE(Preloader::isInBoxhold());
        EXPECT_FALSE(Preloader::preloader().Owner().Find("Panel/Content/Map")->IsSwitchedOn())
            << "it would cover the garage";
        EXPECT_FALSE(GameMissionController::Instance());
        person.Wait(1);
    }

    Person person;
    int errorsBefore = 0;
    Pictures pictures;
    std::map<std::string, bool> seen;
};

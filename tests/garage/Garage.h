#pragma once
// A player in the garage. GARAGE_PICTURES=FOLDER saves screenshots: see Pictures.h.
#include "../Person.h"
#include "../Pictures.h"
#include "../profile/Player.h"
#include "flow/UI_Loader.h"
#include "garage/BoxholdCarController.h"
#include "garage/BoxholdWindow.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"

struct GarageTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        pictures.Start("GARAGE_PICTURES");
        UI_Loader::ResetUIs();
        Input::Reset();
        World::waitsForLoads = true;
        errorsBefore = LoggedErrors();
    }
    void TearDown() override
    {
        EXPECT_EQ(LoggedErrors(), errorsBefore);
        BoxholdUI::BoxholdWindow::ClearStack();
        World::waitsForLoads = false;
        WithPlayer::TearDown();
        UI_Loader::ResetUIs();
        pictures.Stop();
    }
    void Enter()
    {
        World::Load("scene_UI_template");
        person.WaitFor("BotMenuWindow/Play");
        person.Wait(1);
        if (person.Sees("Daily/OK"))
            person.Tap("Daily/OK");
    }
    void EnterOlder()
    {
        World::Load("OlderGarage");
        person.WaitFor("Purse/Settings");
        person.Wait(1.5f);
        if (person.Sees("Daily/OK"))
            person.Tap("Daily/OK");
        person.Wait(0.5f);
    }
    void WinStarsWithoutAPlace() // no slot is free, so the box for ten stars is lost
    {
        while (Items().AddLootBox())
            ;
        for (const int level : {0, 1})
        {
            Player().SetContractMapComplete(/*contract*/ 0, level, /*cup*/ 0, /*place*/ 0);
            for (int star = 0; star < 5; ++star)
                Player().cariera.SetContractTaskComplete(0, 0, level, star);
        }
    }
    void Look(const char* station) { pictures.Take(station); }
    static CarCustomization Worn()
    {
        return Boxhold::BoxholdCarController::instance().currentCar()->Owner().Get<CarCustomizer>()->GetCustomization();
    }

    Person person;
    int errorsBefore = 0;
    Pictures pictures;
};

#pragma once
// A player in the garage. With GARAGE_PICTURES=FOLDER every screen is drawn there, in the size SIZE=1920x1080 and the
// language LANGUAGE_NUMBER=0.
#include "../Person.h"
#include "../profile/Player.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/drawing/Drawing.h"
#include "engine/storage/Texts.h"
#include "flow/UI_Loader.h"
#include "garage/BoxholdCarController.h"
#include "garage/BoxholdWindow.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include <filesystem>

struct GarageTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        if (const char* folder = std::getenv("GARAGE_PICTURES"))
        {
            pictures = folder;
            std::filesystem::create_directories(pictures);
            if (const char* size = std::getenv("SIZE"))
                std::sscanf(size, "%dx%d", &::Screen::width, &::Screen::height);
            window = Window::Open({.width = ::Screen::width, .height = ::Screen::height, .shown = false});
            Drawing::Start();
            if (const char* language = std::getenv("LANGUAGE_NUMBER"))
                Texts::SetLanguage(std::atoi(language));
        }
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
        if (window)
            Drawing::Stop();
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
    void Look(const char* station)
    {
        if (!window)
            return;
        for (int frames = 0; frames < 3; ++frames)
            World::RunFrame(1 / 60.f, true);
        Drawing::TakePicture().Save(Join(pictures, "/", station, ".png"));
    }
    static CarCustomization Worn()
    {
        return Boxhold::BoxholdCarController::instance().currentCar()->Owner().Get<CarCustomizer>()->GetCustomization();
    }

    Person person;
    int errorsBefore = 0;
    std::string pictures;
    std::unique_ptr<Window> window;
};

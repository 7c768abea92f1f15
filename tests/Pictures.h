#pragma once
// Saves screenshots from tests for people to look at. Start() takes the name of an environment variable with the folder
// for them. If it isn't set, nothing is drawn. SIZE=1920x1080 and LANGUAGE_NUMBER=0 set the size and the language.
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include "engine/storage/Texts.h"
#include "garage/UI_SettingsPanel.h"
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

class Pictures
{
public:
    void Start(const char* variable)
    {
        const char* place = std::getenv(variable);
        if (!place)
            return;
        folder = place;
        std::filesystem::create_directories(folder);
        if (const char* size = std::getenv("SIZE"))
            std::sscanf(size, "%dx%d", &::Screen::width, &::Screen::height);
        if (const char* number = std::getenv("LANGUAGE_NUMBER"))
            UI_SettingsPanel::SetLanguage(std::atoi(number));
        window = Window::Open({.width = ::Screen::width, .height = ::Screen::height, .shown = false});
        Drawing::Start();
    }
    void Stop()
    {
        if (window)
            Drawing::Stop();
        window.reset();
    }
    explicit operator bool() const { return bool(window); }

    void Take(std::string_view station, int frames = 3)
    {
        if (!window)
            return;
        for (; frames > 0; --frames)
            World::RunFrame(1 / 60.f, true);
        Drawing::TakePicture().Save(Join(folder, "/", station, ".png"));
    }

private:
    std::string folder;
    std::unique_ptr<Window> window;
};

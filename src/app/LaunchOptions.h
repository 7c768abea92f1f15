#pragma once
#include <string>

// Command-line options of the game.
struct LaunchOptions
{
    int cars = 1;               // number of cars on the test track, or on any map with `fight`
    bool drive = false;         // the computer drives all cars, including the player's
    bool fight = false;         // endless race in which all cars use every power-up in turn, instead of the map's round
    bool tutorialsDone = false; // start with all tutorials completed
    std::string online;         // mode of an online round to play automatically
    std::string server;         // address of the master server; if empty, the one from the settings
};
inline LaunchOptions launchOptions;

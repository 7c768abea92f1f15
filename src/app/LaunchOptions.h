#pragma once
#include <string>

// Command-line options of the game.
struct LaunchOptions
{
    int cars = 1;               // number of cars on the test track
    bool drive = false;         // the test cars drive by themselves
    bool fight = false;         // the test cars also use all power-ups in turn
    bool tutorialsDone = false; // start with all tutorials completed
    std::string online;         // mode of an online round to play automatically
    std::string server;         // address of the master server; if empty, the one from the settings
};
inline LaunchOptions launchOptions;

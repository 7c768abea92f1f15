#pragma once
#include <string>

// What whoever started the program asked for; the game reads it where it matters.
struct LaunchOptions
{
    int cars = 1;               // on the test track
    bool drive = false;         // a simple driver steers them
    bool fight = false;         // and use all power-ups in turn
    bool tutorialsDone = false; // a new player who knows everything
    std::string online;         // mode of a round that is played online without a person
    std::string server;         // address of a master server for online play; empty: the one of the settings
};
inline LaunchOptions launchOptions;

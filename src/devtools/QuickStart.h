#pragma once
#include "engine/core/Component.h"

// Starts the game in the scene given by --scene. If that is a map, its round begins without the garage and the lobby.
class QuickStart : public Component
{
public:
    static bool Knows(std::string_view scene);
    static void Begin(std::string_view scene);

private:
    Routine Play(bool withAutopilot); // for --drive: starts the round without user input
    void OnQuit() override;           // prints the results of the round
};

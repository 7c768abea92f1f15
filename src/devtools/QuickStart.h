#pragma once
#include "engine/core/Component.h"

// Begins where --scene says, past the garage. A map begins with its round.
class QuickStart : public Component
{
public:
    static bool Knows(std::string_view scene);
    static void Begin(std::string_view scene);

private:
    Routine Play(bool withAutopilot); // with --drive, until somebody takes the wheel
    void OnQuit() override;           // prints how the round went, place by place
};

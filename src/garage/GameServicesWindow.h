#pragma once
#include "engine/core/Component.h"

class Text;

// Replaces the screen that a phone's game service would show: the player's score and achievements.
class GameServicesWindow : public Component
{
public:
    static void Open(); // shows a message instead if the player isn't signed in
    void Close();

private:
    void OnEnabled() override;
    Ref<Text> player, score;
    Ref<Object> list, line; // line: template with Name, Value, Progress and Done
    static inline Ref<GameServicesWindow> instance;
};

#pragma once
#include "engine/core/Component.h"

class Text;

// What the games service of a phone shows by itself: the player's score, and how far all achievements are.
class GameServicesWindow : public Component
{
public:
    static void Open(); // only for whoever is signed in
    void Close();

private:
    void OnEnabled() override;
    Ref<Text> player, score;
    Ref<Object> list, line; // line: template with Name, Value, Progress and Done
    static inline Ref<GameServicesWindow> instance;
};

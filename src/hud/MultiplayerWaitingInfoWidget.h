#pragma once
#include "engine/core/Component.h"

class Text;

// Shown before an online round begins: which players are ready, and their pings.
class MultiplayerWaitingInfoWidget : public Component
{
public:
    Ref<Text> words; // "Waiting for the others", then how long until the start
    Ref<Object> spinner;
    std::vector<Ref<Object>> rows, waits, ready; // one for each player
    std::vector<Ref<Text>> names, pings;
    void Leave(); // leaves without asking, as the round hasn't begun

private:
    void OnEnabled() override { OnFrame(); }
    void OnFrame() override;
};

// Shows how long the server has been silent. The scene loses some of its colour meanwhile.
class MultiplayerInternetProblemWidget : public Component
{
public:
    Ref<Text> _textTimer;

private:
    void OnEnabled() override { Fade(0.25f); }
    void OnDisabled() override { Fade(0); }
    void OnFrame() override;
    static void Fade(float share);
};

#pragma once
#include "engine/core/Component.h"
#include <cstdint>
#include <string>

class Text;

// "2.04" for 2045 ms, never below nothing.
std::string SecondsText(std::int64_t milliseconds);

// Before an online round begins: who is there already, and how long his way to the server is.
class MultiplayerWaitingInfoWidget : public Component
{
public:
    Ref<Text> words; // "Waiting for the others", then how long until the start
    Ref<Object> spinner;
    std::vector<Ref<Object>> rows, waits, ready; // one for each player
    std::vector<Ref<Text>> names, pings;
    void Leave(); // nothing has begun yet: the others go on without him

private:
    void OnEnabled() override { OnFrame(); }
    void OnFrame() override;
};

// Nothing is heard of the server: for how long. The colours fade while it lasts.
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

#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class Rectangle;
class Text;

// Pause menu. The round goes on behind it; only lessons really pause. In a race against bots an autopilot drives the
// player's car, so that an interruption doesn't cost the race. In other modes and online, the car rolls to a stop.
class PauseWindow : public Component
{
public:
    static PauseWindow& PauseInit(); // the shared instance

    void Pause();
    void Resume();
    void Restart(); // no round offers this at present, see isNeedToDisableRestart
    void EndGame(); // returns to the garage; asks first if that costs anything or skips lessons
    void BtnSettings();
    void HideSettings();
    // --- toggles for developers, without a button
    void Title();  // name tags above cars
    void Effect(); // colour grading of the level

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    // Trophies are deducted. Coins and XP earned so far are only forfeited.
    struct Costs
    {
        int trophies = 0, coins = 0, xp = 0;
        std::string Text() const; // empty if leaving is free
    };
    static Costs CostsOfLeaving();
    Routine DriveDuringPause();
    void ShowCosts();
    void Leave();
    Ref<Object> pauseRoot, buttonRestartObject, buttonSettings;
    std::vector<Ref<Rectangle>> allButtons;
    Ref<Text> title, GarageText, mapName;
    Ref<Object> costs, unpaid; // panel with the costs of leaving, and its part for coins and XP
    Ref<Object> padLost;       // message that the gamepad was disconnected
    Ref<Text> lostTrophies, lostCoins, lostXP;
    bool isMapShown = false; // the map was visible before the menu opened
    bool isAsking = false;
    RoutineHandle autopilot;
};

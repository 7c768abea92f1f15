#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class Rectangle;
class Text;

// The menu of a running round. It stops nothing: the others drive on behind it. In a race against bots the player's car
// goes on with them, so that nobody loses it to his doorbell. Elsewhere it rolls to a stop, also with a trailer. Only
// lessons stand still.
class PauseWindow : public Component
{
public:
    static PauseWindow& PauseInit(); // the one of the run

    void Pause();
    void Resume();
    void Restart(); // costs fuel; not online
    void EndGame(); // into the garage; asks first if that costs anything
    void BtnSettings();
    void HideSettings();
    // --- on and off, for developers; no button does
    void Title();  // names over cars
    void Effect(); // the place's light on all colors

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    struct Costs // trophies are taken from him; what he has earned on the way is only never paid
    {
        int trophies = 0, coins = 0, xp = 0;
        std::string Text() const; // empty: nothing
    };
    static Costs CostsOfLeaving();
    Routine DriveForHim();
    void ShowCosts();
    void Leave();
    Ref<Object> pauseRoot, buttonRestartObject, buttonSettings;
    std::vector<Ref<Rectangle>> allButtons;
    Ref<Text> title, GarageText, mapName;
    Ref<Object> costs, unpaid; // of giving up
    Ref<Object> padLost;       // why it has opened
    Ref<Text> lostTrophies, lostCoins, lostXP;
    bool isMapShown = false; // behind it
    bool isAsking = false;
    RoutineHandle crew;
};

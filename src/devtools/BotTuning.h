#pragma once
#include "ai/AI_Autonom.h"

class Text;

// A bot for the scene BotTuning. One of the cars is controlled by the player (CarForMe). The power-ups can be changed
// while driving; the keys D and F damage the player's car.
class AI_forTest : public AI_Autonom
{
public:
    static AI_forTest* instance(); // the one on the player's car
    bool CarForMe = false;
    CarCustomization cust;
    // Loads gears and power-ups from the preference named like the bot, which the game itself never writes.
    void LoadParam();
    void ApplyLoadout(); // applies `cust` and the power-ups to the car, and repairs it

    void DamageMassage(float damage) override;
    std::vector<Ref<Driver>> CompletePlayers() override;
    void OnFrame() override;
    void CheckSituation() override { CheckWayEnd(); }
    void LaunchRocket() override {} // bots don't shoot here; the player fires through the HUD
    void LaunchMine() override {}

private:
    void OnCreated() override;
    void OnStarted() override;
    std::vector<const Object*> PlacesToReturn() const override; // start places, except for the last one
    void TakeControls();
    void HurtByKeys();
    Ref<Object> guiPrefab; // template of the HUD
};

// Buttons that toggle parts of the interface during a round.
class PictureSwitches : public Component
{
public:
    void DisaebledAllcamera(); // toggles the whole interface; the game pauses while it is hidden
    void Title();              // toggles the names above the cars
    void Ways();               // toggles the paths of all bots
    // Makes the interface appear and disappear every 10 seconds, until called again.
    void OnOffer();

private:
    Routine Blink();
    RoutineHandle blinking;
};

// A window that shows one bot at a time, and edits its power-ups.
class BotSettingsWindow : public Component
{
public:
    void RebildTabl();
    void RebildBot(); // reads the mounted gears from the car
    static int NextLevel(int nowLevel);
    void UpPowerLevel(int type); // 0: drop, 1: fire, 2: buff
    void NextDrop(bool next);
    void NextFire(bool next);
    void NextBuff(bool next);
    void ApplyBot();
    void NextBot(bool next);
    void ShowHide(); // opens with the player's bot

private:
    void OnStarted() override;
    AI_forTest& Bot() const { return *allBot.at(std::size_t(currentBot)); }
    void Step(int& index, ShopItemTypes type, bool next);
    Ref<Object> panel;
    Ref<Text> nameBot, Armor, hp, damage, PUPsDrop, PUPsFire, PUPsBuff, PUPsDropLvl, PUPsFireLvl, PUPsBuffLvl;
    std::vector<Ref<AI_forTest>> allBot;
    int currentBot = 0, myBot = 0, lvlFire = 0, lvlDrop = 0, lvlBuff = 0;
};

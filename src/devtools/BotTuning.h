#pragma once
#include "ai/AI_Autonom.h"

class Text;

// A bot on a car of a scene that exists for trying it out; one of the cars is the player's. What it brings can be
// changed while it drives, D and F hurt the player's car.
class AI_forTest : public AI_Autonom
{
public:
    static AI_forTest* instance(); // at the player's car
    bool CarForMe = false;
    CarCustomization cust;
    void LoadParam();    // front, side and back gear and the power-ups, as a preference of its name has them
    void ApplyLoadout(); // cust and power-ups, on the car at once; it is whole again

    void DamageMassage(float damage) override;
    std::vector<Ref<Driver>> CompletePlayers() override;
    void OnFrame() override;
    void CheckSituation() override { CheckWayEnd(); }
    void LaunchRocket() override {} // its car's weapons are the round's to fire
    void LaunchMine() override {}

private:
    void OnCreated() override;
    void OnStarted() override;
    std::vector<const Object*> PlacesToReturn() const override; // where cars start
    void TakeControls();
    void HurtByKeys();
    Ref<Object> guiPrefab; // template of the HUD
};

// Takes away what lies over a round's picture, and brings it back.
class PictureSwitches : public Component
{
public:
    void DisaebledAllcamera(); // the whole interface; time stands meanwhile
    void Title();              // names over cars
    void Ways();               // of all bots
    void OnOffer();            // the interface comes and goes every ten seconds, until it's asked for again

private:
    Routine Blink();
    RoutineHandle blinking;
};

// Shows one bot at a time, and changes what it brings.
class BotSettingsWindow : public Component
{
public:
    void RebildTabl();
    void RebildBot(); // takes over what is mounted
    static int NextLevel(int nowLevel);
    void UpPowerLevel(int type); // 0 drop, 1 fire, 2 buff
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

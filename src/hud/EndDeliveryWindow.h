#pragma once
#include "engine/core/Component.h"

class EndlessModeGameController;
class HeatBar;
class Image;
class Shape;
class Text;

// How a delivery went: heat, time and knock-outs, what it pays, and how far that leads to the next level. All of it is
// the player's already. A lost trailer has a window of its own.
class EndDeliveryWindow : public Component
{
public:
    void InitThis(); // opens it for the running round
    void Next();     // on to the rewards

private:
    void FillFigures(const EndlessModeGameController& round);
    Routine RunBar(int rateInStart); // from the XP before the round
    void ShowBar(int rateInStart);

    Ref<Text> trophies;                                      // what the loss has cost
    Ref<Text> driver, place, mapName, timeEnd, kills, water; // water: the heat in percent
    Ref<Shape> medal;                                        // below the place
    Ref<HeatBar> heat;
    Ref<Text> coins, expirienc, coinsBonus, expiriencBonus, totalCoins, totalExpirienc;
    Ref<Object> bonusYelowLine, textLevelUp;
    Ref<Image> LvlCircle;
    Ref<Text> NumLevel, GetXP, NeedXP;
    int allRate = 0;       // XP of the round
    int get = 0, need = 0; // how much of it the ring has counted, and how much leads to the next level
    int lvl = 0;
};

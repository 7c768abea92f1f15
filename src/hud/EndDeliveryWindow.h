#pragma once
#include "engine/core/Component.h"

class EndlessModeGameController;
class HeatBar;
class Image;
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
    Routine RunBar(int from, int won);
    void ShowBar(int level, int from, float counted);

    Ref<Text> trophies;                                      // what the loss has cost
    Ref<Text> driver, place, mapName, timeEnd, kills, water; // water: the heat in percent
    Ref<HeatBar> heat;
    Ref<Text> coins, expirienc, coinsBonus, expiriencBonus, totalCoins, totalExpirienc;
    Ref<Object> bonusYelowLine, textLevelUp;
    Ref<Image> LvlCircle;
    Ref<Text> NumLevel, GetXP, NeedXP;
};

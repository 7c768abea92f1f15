#pragma once
#include "engine/core/Component.h"

class EndlessModeGameController;
class HeatBar;
class Image;
class Shape;
class Text;

// Result of a delivery: heat, time, knock-outs, pay, and progress to the next level. The pay has already been credited.
// Delivered and lost trailers have separate windows.
class EndDeliveryWindow : public Component
{
public:
    void InitThis(); // opens the window for the current round
    void Next();     // opens the rewards window if it has more to show; otherwise leaves the round

private:
    void FillFigures(const EndlessModeGameController& round);
    Routine RunBar(int rateInStart); // animates the level ring, starting at the XP before the round
    void ShowBar(int rateInStart);

    Ref<Text> trophies; // lost by the defeat; null in the window for delivered trailers
    Ref<Text> driver, place, mapName, timeEnd, kills, water; // water: the heat in percent
    Ref<Shape> medal;                                        // behind the place
    Ref<HeatBar> heat;
    Ref<Text> coins, expirienc, coinsBonus, expiriencBonus, totalCoins, totalExpirienc;
    Ref<Object> bonusYelowLine, textLevelUp;
    Ref<Image> LvlCircle;
    Ref<Text> NumLevel, GetXP, NeedXP;
    int allRate = 0;       // XP earned in the round
    int get = 0, need = 0; // XP from this round: already added to the ring, and needed to reach the next level
    int lvl = 0;
};

#pragma once
#include "garage/BoxholdWindowAnimated.h"

class AudioSource;
class Button;
class Image;
class Text;

// One coin or crystal on its way into the purse.
class UI_FlyingMoney : public Component
{
public:
    void Fly(Vector2 from, Vector2 to, float delay); // pixels, seconds

private:
    Routine Move(Vector2 from, Vector2 to, float delay);
};

// The player's coins and crystals. New amounts are counted up to; for that the panel comes in where it was hidden.
class UI_MoneysPanel : public BoxholdUI::BoxholdWindowAnimated
{
public:
    static inline Signal<> onPermanentChange; // look again, all of you
    void CheckState();
    void OpenCry(); // the shop, where there are some
    void OpenCoins();
    bool IsVisibleOnMode(BoxholdUI::BoxholdCommands command) const override;
    bool IsVisible() const override;
    void PreAnimShow(BoxholdUI::BoxholdCommands command) override;

private:
    void OnStarted() override { Owner().Survive(); }
    void OnFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Show(int coins, int crystals);
    Routine Count();
    bool Throw(const Text& counter, int won) const; // from where the player tapped
    Ref<Text> cointText, cryText;
    std::vector<Ref<Button>> buyButtons;
    Ref<AudioSource> sound; // of the counting
    int nowCry = 0, nowCoins = 0;
    bool isPermanetnShow = false; // slides in by itself, to show what was won
    RoutineHandle currentRout;
    Vector2 lastTap{0, 0}; // pixels
};

// The player's level, and how far the next one is.
class XPshower : public Component
{
public:
    static int currentPlayerRate(); // XP since this level began
    void OnRateChangedAnimation(int from, int to);
    void SetCurRate(int rate);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnRateChange(int from, int to);
    Routine Count(int from, int to);
    Ref<Text> levelText, rateText;
    Ref<Image> imageFiller, levelRing; // both show the way to the next level
};

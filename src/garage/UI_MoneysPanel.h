#pragma once
#include "garage/BoxholdWindowAnimated.h"

class AudioSource;
class Button;
class Image;
class Text;

// A coin or crystal that flies to the player's balance.
class UI_FlyingMoney : public Component
{
public:
    void Fly(Vector2 from, Vector2 to, float delay); // pixels; seconds

private:
    Routine Move(Vector2 from, Vector2 to, float delay);
};

// The player's coins and crystals. Counts up or down to a new balance. On garage screens where the panel is hidden, it
// slides in while it counts.
class UI_MoneysPanel : public BoxholdUI::BoxholdWindowAnimated
{
public:
    static inline Signal<> onPermanentChange; // makes all panels check the balance again; never sent
    void CheckState();
    void OpenCry();
    void OpenCoins();
    bool IsVisibleOnMode(BoxholdUI::BoxholdCommands command) const override;
    bool IsVisible() const override;
    void PreAnimShow(BoxholdUI::BoxholdCommands command) override;

private:
    void OnStarted() override { Owner().MakePersistent(); }
    void OnFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Show(int coins, int crystals);
    Routine Count();
    bool Throw(const Text& counter, int won) const; // lets money fly to the counter; returns false if nothing was won
    Ref<Text> cointText, cryText;
    std::vector<Ref<Button>> buyButtons;
    Ref<AudioSource> sound; // plays while counting
    int nowCry = 0, nowCoins = 0;
    bool isPermanetnShow = false; // temporarily visible to show a new balance
    RoutineHandle currentRout;
    Vector2 lastTap{0, 0}; // pixels
};

// The player's level and the progress to the next one.
class XPshower : public Component
{
public:
    static int currentPlayerRate(); // XP since the start of this level
    void OnRateChangedAnimation(int from, int to);
    void SetCurRate(int rate);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnRateChange(int from, int to);
    Routine Count(int from, int to);
    Ref<Text> levelText, rateText;
    Ref<Image> imageFiller, levelRing; // both show the progress to the next level
};

#pragma once
#include "garage/PopUpManager.h"
#include <vector>

class Button;
class Image;

// Asks the player to rate the game. PopUpManager never opens it, only the older garage does.
class UI_RateWindow : public PopUpWindow
{
public:
    void SetVisible(bool isVisible) override;
    void TakeStars(int mark);
    void Rate();
    void Later();

private:
    std::vector<Ref<Image>> stars;
    Ref<Button> rateNow;
    Ref<Object> rateWindow, thankWindow;
    int rate = 0;
};

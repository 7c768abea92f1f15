#pragma once
#include "ui/PopUpManager.h"
#include <vector>

class Button;
class Image;

// Asks once in a while how the game is liked, until there is an answer.
class UI_RateWindow : public PopUpWindow
{
public:
    bool IsNeedToShow() override;
    bool IsNews() const override { return true; }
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

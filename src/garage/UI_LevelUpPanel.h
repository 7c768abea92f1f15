#pragma once
#include "garage/PopUpManager.h"

class Text;

// A new level: as many crystals as its number.
class UI_LevelUpPanel : public PopUpWindow
{
public:
    bool IsNeedToShow() override; // one level at a time
    void SetVisible(bool isVisible) override;
    void ShowWithLevel(int cry); // as many as the level that he has reached
    void Close();

private:
    Ref<Text> levelText, cryText;
    int countOfCry = 0;
};

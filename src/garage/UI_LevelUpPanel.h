#pragma once
#include "garage/PopUpManager.h"

class Text;

// Announces a new level, and rewards it with as many crystals as its number.
class UI_LevelUpPanel : public PopUpWindow
{
public:
    bool IsNeedToShow() override; // rewards one level per call
    void SetVisible(bool isVisible) override;
    void ShowWithLevel(int cry); // cry: crystals, the same number as the new level
    void Close();

private:
    Ref<Text> levelText, cryText;
    int countOfCry = 0;
};

#pragma once
#include "garage/PopUpManager.h"

class Text;
struct CupData;

// Announces a cup that was won, and pays its crystals, or a cup that was unlocked.
class UI_CupWindow : public PopUpWindow
{
public:
    bool IsNeedToShow() override { return CupCompleteCheck() || CupOpenCheck(); }
    void SetVisible(bool isVisible) override;
    void SetCupWindow(const CupData& cup);
    void Close();

private:
    bool CupCompleteCheck(); // pays the crystals before it returns true
    bool CupOpenCheck();
    Ref<Text> title, cupName, cryReward;
    const CupData* currentCup = nullptr;
    bool isWon = false;
};

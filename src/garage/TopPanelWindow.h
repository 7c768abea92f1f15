#pragma once
#include "garage/BoxholdWindowAnimated.h"

class Text;

namespace BoxholdUI
{
// The top bar of the garage screens: the player's name and level on the main screen, a back button on the others.
class TopPanelWindow : public BoxholdWindowAnimated
{
public:
    static inline Ref<TopPanelWindow> instance;
    bool isOnGame = false; // the results of a round are shown; not read anywhere

    void BtnBoxhold(); // back by one screen; from a round into the garage
    void BtnProfile();
    void OpenShop();
    void OpenShopCoins();
    void OpenShopBoxes();
    void OpenBlackMarket();
    void BtnClearSaves(); // resets all progress, after a confirmation
    static void AskToQuit();
    Object* GetBoxholdBtn() const { return boxholdBtn.Get(); }

    // --- developer cheats, not called anywhere
    void BtnJunk();
    void AddGas();
    void BtnAdd77Looboxes();
    void AddLvl();
    void AddTrophs();
    void AddLootBox();

private:
    void OnCreated() override { KeepSingleInstance(instance); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void ShowPlayer();
    Ref<Object> boxholdBtn;
    Ref<Text> playerName;
};
}

#pragma once
#include "garage/BoxholdWindowAnimated.h"

class Text;

namespace BoxholdUI
{
// The bar above every screen of the garage: who the player is, what he has, and the way back.
class TopPanelWindow : public BoxholdWindowAnimated
{
public:
    static inline Ref<TopPanelWindow> instance;
    bool isOnGame = false; // the results of a round are shown

    void BtnBoxhold(); // one step up, and from a round into the garage
    void BtnProfile();
    void OpenShop();
    void OpenShopCoins();
    void OpenShopBoxes();
    void OpenBlackMarket();
    void BtnClearSaves(); // begins anew, if he really wants to
    static void AskToQuit();
    Object* GetBoxholdBtn() const { return boxholdBtn.Get(); }

    // --- for those who build the game; no button leads here by itself
    void BtnJunk();
    void AddGas();
    void BtnAdd77Looboxes();
    void AddLvl();
    void AddTrophs();
    void AddLootBox();

private:
    void OnCreated() override { StayAsOnly(instance); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void ShowPlayer();
    Ref<Object> boxholdBtn;
    Ref<Text> playerName;
};
}

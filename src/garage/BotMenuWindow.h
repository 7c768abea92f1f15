#pragma once
#include "garage/BoxholdWindowAnimated.h"

namespace BoxholdUI
{
// The menu at the bottom of the garage's main screen. Its buttons open other screens.
class BotMenuWindow : public BoxholdWindowAnimated
{
public:
    static inline Ref<BotMenuWindow> instance;
    Object* GetPlayBtn() const { return btnPlay.Get(); }

    void BtnPlay();
    void BtnMultiplayer() { Open(BoxholdCommands::multiplayer); }
    void BtnCar() { Open(BoxholdCommands::cars); }
    void BtnJumpToCar(); // also closes all other screens
    void BtnMissions() { Open(BoxholdCommands::missions); }
    void BtnEvents() { Open(BoxholdCommands::events); }
    void BtnGears() { Open(BoxholdCommands::gears); }
    void BtnWeapon() { Open(BoxholdCommands::weapon); }
    void BtnShop();
    void BtnDecor() { Open(BoxholdCommands::decor); }
    void PreAnimShow(BoxholdCommands command) override;

private:
    void OnStarted() override { instance = this; }
    static void Open(BoxholdCommands command);
    Ref<Object> btnPlay, btnShop;
};
}

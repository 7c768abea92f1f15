#pragma once
#include "garage/BoxholdWindowAnimated.h"

namespace BoxholdUI
{
// What lies over the car: its name and its panels, by the screen.
class CenterWindow : public BoxholdWindow
{
public:
    void ApplyComand(BoxholdCommands command) override;

private:
    Ref<Object> carPanel, blackMarket, infoPanel;
    Ref<Component> cameraRotateCanvas; // lets a finger turn the car
};

// Leads back from the settings of a running round.
class UI_BtnBackRoot : public BoxholdWindowAnimated
{
public:
    static inline Ref<UI_BtnBackRoot> instance;
    void ShowOnPause(bool isShow);

private:
    void OnCreated() override { StayAsOnly(instance); }
    void OnEnabled() override;
    void OnDisabled() override;
};
}

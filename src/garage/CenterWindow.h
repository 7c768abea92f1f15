#pragma once
#include "garage/BoxholdWindowAnimated.h"

namespace BoxholdUI
{
// Contains the car's name. When the main screen opens, the player's current car returns to the turntable.
class CenterWindow : public BoxholdWindow
{
public:
    void ApplyComand(BoxholdCommands command) override;

private:
    Ref<Object> carPanel, blackMarket, infoPanel; // optional; not set in any scene
    Ref<Component> cameraRotateCanvas;            // takes the drags that move the camera
};

// Back button of the settings, which open in the garage and from the pause menu of a round.
class UI_BtnBackRoot : public BoxholdWindowAnimated
{
public:
    static inline Ref<UI_BtnBackRoot> instance;
    void ShowOnPause(bool isShow);

private:
    void OnCreated() override { KeepSingleInstance(instance); }
    void OnEnabled() override;
    void OnDisabled() override;
};
}

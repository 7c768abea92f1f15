#pragma once
// Small UI components with one task each.
#include "engine/core/Component.h"
#include <string>

class AnimationPlayer;

// Raises the distance in pixels at which a tap becomes a drag on screens with a high pixel density.
class DragFitter : public Component
{
    void OnStarted() override;
};

// Changes the text on the same object to suit the input device in use.
class DeviceText : public Component
{
    void OnFrame() override;
    std::vector<std::string> keys; // text keys, indexed by `Device`; empty: no text. A mouse uses the keyboard's
    int shown = -1;
};

// Plays a clip when the button on the same object is tapped.
class UI_ClickAnimation : public Component
{
public:
    static constexpr const char* animName = "onClickAnim";
    void Init();
    void StartAnim();

private:
    void OnStarted() override;
    std::string clicAnim;
    bool isAutostart = false, isReady = false;
    Ref<AnimationPlayer> targAnim;
};

// Shows a button after a delay. It can't be pressed before that.
class UI_AppearAnimation : public Component
{
public:
    float delatTime = 0; // seconds

private:
    void OnEnabled() override;
    Routine Appear();
    std::string appearClip;
    bool isThere = false; // the button has appeared; copies inherit this and appear at once
};

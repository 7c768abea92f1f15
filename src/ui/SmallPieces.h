#pragma once
// Small things that screens are made of: each does one thing, most of them once.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include <string>

class AnimationPlayer;
class Animator;
class Camera;
class Text;

// --- fitting to the screen
class UI_CanvasMiniScaler : public Component // shrinks where the screen is narrower than 16 : 9; placed by nobody
{
    void OnStarted() override;
};

class DragFitter : public Component // a finger may tremble by the same distance on every screen
{
    void OnStarted() override;
};

class BackGroundMenuSprite : public Component // as wide as the screen, if it is 1 high; placed by nobody
{
    void OnStarted() override;
};

// --- the interface's own camera: the first one placed, for the whole run
class UI_Camera : public Component // placed by nobody
{
public:
    static Camera* mainCamera(); // none until it has started
    static inline Signal<> onInitAction;

private:
    void OnStarted() override;
    Ref<Camera> mainCam;
    static inline Ref<UI_Camera> _instance;
};

class UI_CameraInstaller : public Component // gives it to the canvas beside; placed by nobody
{
public:
    void InstalCamera();

private:
    void OnStarted() override;
};

// --- objects that come, go and show themselves
class UI_Installer : public Component // copies templates below itself; placed by nobody
{
    void OnStarted() override;
    std::vector<Ref<Object>> templates;
};

class DisableOnStart : public Component // placed by nobody
{
public:
    void DestroyYourself() { Owner().Destroy(*this); }

private:
    void OnStarted() override;
};

class EnableCanvas : public Component // placed by nobody
{
    void OnStarted() override;
};

class ButtonHold : public Component // beside a button: knows whether it is held; placed by nobody
{
public:
    void OnPointerDown() { _isHold = true; }
    void OnPointerUp() { _isHold = false; }
    bool isHold() const { return _isHold; }

private:
    bool _isHold = false;
};

class DeviceText : public Component // the text beside it speaks of what the player has in his hands
{
    void OnFrame() override;
    std::vector<std::string> keys; // by `Device`, or empty; with a mouse, that of the keyboard
    int shown = -1;
};

class RandomText : public Component // digits that never rest; placed by nobody
{
    void OnFrame() override;
    Ref<Text> fpsTextPro;
    int oldVal = 0;
};

// --- movement
class UI_LoadingRoundIcon : public Component // turns, also while time stands; placed by nobody
{
    void OnFrame() override;
    float rotationSpeed = -1; // turns a second
};

class UnscaledAnimator : public Component // plays the clip beside it, also while time stands; placed by nobody
{
    void OnEnabled() override;
    void OnDisabled() override { rout.Stop(); }
    Routine Play();
    bool isLoop = false;
    float animationSpeed = 1;
    Ref<AnimationPlayer> anim;
    RoutineHandle rout;
};

class UI_ClickAnimation : public Component // of the button beside it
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

class UI_AppearAnimation : public Component // comes after a while, and cannot be pressed before
{
public:
    float delatTime = 0; // seconds

private:
    void OnEnabled() override;
    Routine Appear();
    std::string appearClip;
    bool isThere = false; // and so are its copies
};

class SpeedScr : public Component // runs an animator up while the screen is touched, and down again; placed by nobody
{
public:
    enum class TouchState
    {
        nothing,
        start,
        wait,
        end
    };
    TouchState currentState = TouchState::nothing;

private:
    void OnStarted() override;
    void OnFrame() override;
    void Enter(TouchState state) { currentState = state, Timer = 0; }
    Ref<Animator> anim;
    Curve StartCurv = Curve::Linear(0, 0, 1, 1);
    float StartTimer = 1, StopTimer = 1; // seconds of the way up and down
    float actionTimer = 0, Timer = 0;
    bool willBeLoad = false; // touched again on the way down
};

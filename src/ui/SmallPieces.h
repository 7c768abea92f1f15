#pragma once
// Small UI components with one task each.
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

// Shrinks its object on screens narrower than 16:9. Not used in any scene.
class UI_CanvasMiniScaler : public Component
{
    void OnStarted() override;
};

// Raises the distance in pixels at which a tap becomes a drag on screens with a high pixel density.
class DragFitter : public Component
{
    void OnStarted() override;
};

// Makes a sprite of height 1 as wide as the screen. Not used in any scene.
class BackGroundMenuSprite : public Component
{
    void OnStarted() override;
};

// --- UI camera

// The first instance survives scene loads. Not used in any scene.
class UI_Camera : public Component
{
public:
    static Camera* mainCamera(); // null until the UI camera has started
    static inline Signal<> onInitAction;

private:
    void OnStarted() override;
    Ref<Camera> mainCam;
    static inline Ref<UI_Camera> _instance;
};

// Assigns the UI camera to the canvas on the same object. Not used in any scene.
class UI_CameraInstaller : public Component
{
public:
    void InstalCamera();

private:
    void OnStarted() override;
};

// --- showing and hiding

// Adds copies of templates below its object. Not used in any scene.
class UI_Installer : public Component
{
    void OnStarted() override;
    std::vector<Ref<Object>> templates;
};

class DisableOnStart : public Component // not used in any scene
{
public:
    void DestroyYourself() { Owner().Destroy(*this); }

private:
    void OnStarted() override;
};

class EnableCanvas : public Component // not used in any scene
{
    void OnStarted() override;
};

// Knows whether the button on the same object is held. Not used in any scene.
class ButtonHold : public Component
{
public:
    void OnPointerDown() { _isHold = true; }
    void OnPointerUp() { _isHold = false; }
    bool isHold() const { return _isHold; }

private:
    bool _isHold = false;
};

// Changes the text on the same object to suit the input device in use.
class DeviceText : public Component
{
    void OnFrame() override;
    std::vector<std::string> keys; // text keys, indexed by `Device`; empty: no text. A mouse uses the keyboard's
    int shown = -1;
};

// Shows a number that changes in every frame. Not used in any scene.
class RandomText : public Component
{
    void OnFrame() override;
    Ref<Text> fpsTextPro;
    int oldVal = 0;
};

// --- movement

// Rotates even while time is paused. Not used in any scene.
class UI_LoadingRoundIcon : public Component
{
    void OnFrame() override;
    float rotationSpeed = -1; // turns per second
};

// Plays a clip even while time is paused. Not used in any scene.
class UnscaledAnimator : public Component
{
    void OnEnabled() override;
    void OnDisabled() override { rout.Stop(); }
    Routine Play();
    bool isLoop = false;
    float animationSpeed = 1;
    Ref<AnimationPlayer> anim;
    RoutineHandle rout;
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

// Speeds an animator up while the screen is touched, and slows it down afterwards. Not used in any scene.
class SpeedScr : public Component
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
    float StartTimer = 1, StopTimer = 1; // seconds to speed up and to slow down
    float actionTimer = 0, Timer = 0;
    bool willBeLoad = false; // touched again while slowing down
};

#pragma once
// Small components for menus and windows.
#include "engine/maths/Curve.h"
#include "garage/CameraShopRotator.h"

class AnimationPlayer;
class Animator;
class Button;
class ScrollView;
class Text;
class UI_LobbyPlayer;

// Shrinks its object on screens narrower than 16:9.
class UI_CanvasMiniScaler : public Component
{
    void OnStarted() override;
};

// Makes a sprite of height 1 as wide as the screen.
class BackGroundMenuSprite : public Component
{
    void OnStarted() override;
};

// The first instance survives scene loads.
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

// Assigns the UI camera to the canvas on the same object.
class UI_CameraInstaller : public Component
{
public:
    void InstalCamera();

private:
    void OnStarted() override;
};

// Adds copies of templates below its object.
class UI_Installer : public Component
{
    void OnStarted() override;
    std::vector<Ref<Object>> templates;
};

class DisableOnStart : public Component
{
public:
    void DestroyYourself() { Owner().Destroy(*this); }

private:
    void OnStarted() override;
};

class EnableCanvas : public Component
{
    void OnStarted() override;
};

// Knows whether the button on the same object is held.
class ButtonHold : public Component
{
public:
    void OnPointerDown() { _isHold = true; }
    void OnPointerUp() { _isHold = false; }
    bool isHold() const { return _isHold; }

private:
    bool _isHold = false;
};

// Shows a number that changes in every frame.
class RandomText : public Component
{
    void OnFrame() override;
    Ref<Text> fpsTextPro;
    int oldVal = 0;
};

// Rotates even while time is paused.
class UI_LoadingRoundIcon : public Component
{
    void OnFrame() override;
    float rotationSpeed = -1; // turns per second
};

// Plays a clip even while time is paused.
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

// Speeds an animator up while the screen is touched, and slows it down afterwards.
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

// Attached to a mask: scrolls a single line of text that is wider than the mask.
class ScrolledText : public Component
{
public:
    float startWaitTime = 3, scrollSpeed = 10; // seconds; units per second
    const std::string& text() const;
    void SetText(std::string_view text);

private:
    void OnEnabled() override;
    void OnDisabled() override { StopRoutines(); }
    Routine Run();
    Ref<Text> textFiled;
};

// Two buttons that scroll a horizontal list by one item. Only created by UI_ScrollButtonsPopulator.
class UI_ScrollerButtons : public Component
{
public:
    int inRowCount = 4;
    void Scroll(int direction); // number of items; 0 snaps to the nearest
    void OnValueChanged() { fastLerp.Stop(); }
    void EndDrag() { Scroll(0); }

private:
    void OnStarted() override;
    Routine Glide(float to);
    Ref<ScrollView> scroll; // null: the parent's list
    Ref<Button> btnNext, btnPrev;
    RoutineHandle fastLerp;
};

// Adds a UI_ScrollerButtons to its object.
class UI_ScrollButtonsPopulator : public Component
{
    void OnStarted() override;
    int inRow = 4;
};

// Scrolls a list to the top whenever it is shown.
class UI_AutoScrollTop : public Component
{
    void OnEnabled() override;
};

class HideOnDragObject : public HideOnDrag
{
    void OnRotator(bool isRot) override;
    Ref<Object> target;
    bool isOnDrag = false, isActivOnStart = false;
};

// Text with the number of opened boxes (a quarter of the drawn cards) and of drawn cards.
class UI_OpenedBoxesCount : public Component
{
    void OnEnabled() override;
};

// Lists the drivers of the current round.
class UI_GlobalMultiplayerCollector : public Component
{
public:
    void UpdatePlayersList();

private:
    std::vector<Ref<UI_LobbyPlayer>> players;
};

// Starts a trashball round, alone or online. Only the test scene Promotions uses it.
class UI_BannerTrasbalSingleRace : public Component
{
public:
    void ClickIt();

private:
    bool isMultiplayer = false;
};

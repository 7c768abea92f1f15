#pragma once
#include "engine/core/Component.h"
#include <functional>

class ColorGrading;
class HurtVignette;

// Slows the game down while a lesson waits for the player: slow motion for some seconds, then a full stop, with less
// colour and lower-pitched sounds. The expected input resumes the game immediately. All times are in real time. The
// pause menu stops a lesson immediately.
class PauseTutorialSystem : public Component
{
public:
    void SetCamera(const Object& camera); // the camera whose effects are used

    void StartPause();
    void EndPause() { _isOnPause = false; }
    void Let(bool run); // true ends the pause, false begins one
    bool isOnPause() const { return _isOnPause; }
    bool IsMenuOpen() const { return isMenuOpen; }         // the pause menu
    static void FixAudio();                                // restores the normal pitch
    void SetTapToContinue(std::function<void()> onFinish); // shows "Tap to continue"
    void TapToContine();
    Routine WaitForTap(); // until the player has tapped to continue

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void SetSlowTime(float value);
    Routine Pause();
    static constexpr float Slowed = 0.05f;                                               // time scale
    static constexpr float SlideTime = 0.5f, HoldTime = 7, StopTime = 0.5f, Back = 0.1f; // seconds

    Ref<ColorGrading> colorCorrection;
    Ref<HurtVignette> edges;
    bool _isOnPause = false, isMenuOpen = false;
    float speed = 1; // time scale, except while the pause menu is open
    RoutineHandle pause;
    std::function<void()> onTapToContinue; // null: not waiting for a tap
};

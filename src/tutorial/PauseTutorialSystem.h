#pragma once
#include "engine/core/Component.h"
#include <functional>

class ColorGrading;
class HurtVignette;

// While a lesson waits for its pupil the game slides into slow motion, lingers there, and only then freezes; pictures
// lose colour and sounds drop. The right deed brings all back at once. All of it runs in real time. Behind the pause
// window a lesson stands still at once: nobody sees what it says.
class PauseTutorialSystem : public Component
{
public:
    void SetCamera(const Object& camera); // over the round

    void StartPause();
    void EndPause() { _isOnPause = false; }
    void Let(bool run); // true ends the pause, false begins one
    bool isOnPause() const { return _isOnPause; }
    bool IsResting() const { return rests; }               // behind the pause window
    static void FixAudio();                                // sounds as usual, whatever the time does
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
    bool _isOnPause = false, rests = false;
    float speed = 1; // of the lesson, when it doesn't rest
    RoutineHandle pause;
    std::function<void()> onTapToContinue; // none: no tap is awaited
};

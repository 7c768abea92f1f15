#include "tutorial/PauseTutorialSystem.h"

#include "engine/core/Clock.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/sound/Mixer.h"
#include "hud/GUIinGame2.h"
#include "hud/PauseWindow.h"
#include "rendering/Vignette.h"
#include "ui/KeyMenu.h"

static constexpr float DarkEdges = 1.3f;        // strength of the vignette
static constexpr const char* Memory = "lesson"; // colour grading while the game is slowed down or stopped

void PauseTutorialSystem::SetCamera(const Object& camera)
{
    colorCorrection = camera.GetBelow<ColorGrading>();
    edges = camera.GetBelow<HurtVignette>();
    colorCorrection->picture = Memory;
}

void PauseTutorialSystem::OnCreated()
{
    GUIinGame2::onTapToContinueTutor.Add(this, &PauseTutorialSystem::TapToContine);
}

void PauseTutorialSystem::OnDestroyed()
{
    if (std::exchange(isMenuOpen, false) || pause.IsRunning()) // the next scene must start at full speed
        SetSlowTime(1);
    FixAudio();
}

void PauseTutorialSystem::SetSlowTime(float value)
{
    speed = value;
    Clock::SetScale(isMenuOpen ? 0 : value);
    if (colorCorrection)
        colorCorrection->blend = Clamp01(1 - value);
    if (edges)
        edges->calm = DarkEdges * Clamp01(1 - value);
    Mixer::SetValue("InGamePitch", value * 0.9f + 0.1f);
}

void PauseTutorialSystem::FixAudio()
{
    Mixer::SetValue("InGamePitch", 1);
}

void PauseTutorialSystem::StartPause()
{
    LogInfo("START PAUSE");
    _isOnPause = true;
    pause.Stop();
    pause = StartRoutine(Pause());
}

void PauseTutorialSystem::Let(bool run)
{
    if (run)
        EndPause();
    else if (!_isOnPause)
        StartPause();
}

Routine PauseTutorialSystem::Pause()
{
    struct Phase
    {
        float seconds, from, to;
    };
    static constexpr Phase phases[] = {{SlideTime, 1, Slowed}, {HoldTime, Slowed, Slowed}, {StopTime, Slowed, 0}};
    for (const Phase& phase : phases)
        for (float t = 0; t < phase.seconds && _isOnPause; co_yield NextFrame())
        {
            t += Clock::UnscaledFrameTime();
            SetSlowTime(Lerp(phase.from, phase.to, Clamp01(t / phase.seconds)));
        }
    while (_isOnPause)
        co_yield NextFrame();

    const float start = Clock::Scale();
    for (float t = 0; t < Back; co_yield NextFrame())
    {
        t += Clock::UnscaledFrameTime();
        SetSlowTime(Lerp(start, 1.f, Clamp01(t / Back)));
    }
}

// ------------------------------------------------------------------------------------------------- "Tap to continue"
static Object* Prompt()
{
    const GUIinGame2* const hud = GUIinGame2::instance.Get();
    return hud ? hud->tapToContinueObject.Get() : nullptr;
}

static void ShowPrompt(bool isShown)
{
    if (Object* const prompt = Prompt())
        prompt->SetActive(isShown);
}

void PauseTutorialSystem::SetTapToContinue(std::function<void()> onFinish)
{
    onTapToContinue = std::move(onFinish);
    ShowPrompt(true);
}

Routine PauseTutorialSystem::WaitForTap()
{
    SetTapToContinue([] {});
    while (onTapToContinue)
        co_yield NextFrame();
}

void PauseTutorialSystem::TapToContine()
{
    ShowPrompt(false);
    if (const auto next = std::exchange(onTapToContinue, nullptr))
        next();
}

void PauseTutorialSystem::OnFrame()
{
    const bool isOpen = PauseWindow::PauseInit().Owner().IsActive();
    if (std::exchange(isMenuOpen, isOpen) != isOpen)
        SetSlowTime(speed);
    const Object* const prompt = Prompt();
    const bool isSeen = prompt && prompt->IsActive(); // false while the pause menu is open and gets the keys
    if (onTapToContinue && isSeen && KeyMenu::WantsToContinue())
        TapToContine();
}

DESCRIBE(PauseTutorialSystem, Component);
